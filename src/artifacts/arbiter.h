// The arbiter: a drone that fights for the Summoner. It is no character but her artifact, and marks on her tell its
// state: how high its output is, whether it is overclocked, and whether it rests.
#pragma once

#include "characters/words.h"

inline constexpr int fullOutput = 6; // from which it is overclocked

inline int Output() { return PlayerCharacter()->GetEffectValue(EffectID::Inv_오버클럭_스택); }
inline bool IsOverclocked() { return PlayerCharacter()->HasEffect(EffectID::Inv_오버클럭); }
inline bool ArbiterRests() { return PlayerCharacter()->HasEffect(EffectID::Inv_중재자_비활성); }

Node ArbiterActs(ActiveEntityType type, Who *target);
inline Node ArbiterActs(Who *target) { return ArbiterActs(ActiveEntityType::DataOnly, target); }
Node ArbiterRestsAfter(); // what wears it out

// Whom it hits when it shoots at somebody: taunts and the like take that for an attack of the hero.
Who *AimOfArbiter(Who *victim);

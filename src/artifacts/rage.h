// The stages of rage that the Berserker's axes bring: the nearer to death, the wilder.
#pragma once

#include "characters/words.h"

struct Rage {
	EffectID stage;
	int attackPower;
	float upTo; // of all hit points
};
inline constexpr Rage rages[] = {{EffectID::격분, 2, 0.7f}, {EffectID::흉포, 3, 0.5f}, {EffectID::광폭, 5, 0.3f}};
inline constexpr const Rage &wildestRage = rages[2];

const Rage *RageOf(const Who &who); // as it is now; null for none
const Rage *RageDueTo(Who &who);    // as its wounds make it

// Takes the one stage and gives the other, each with its attack power.
Node ChangeRage(const Node &action, const Rage *from, const Rage *to);

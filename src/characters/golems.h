// The golems of mana, which Jade calls into a fight.
#pragma once

#include "core/ids/character_id.h"
#include "core/ids/effect_id.h"
#include "core/ids/skill_id.h"

struct Golem {
	CharacterID id;
	EffectID left; // how many may still be called in this fight
	// What it has from whoever has learned to build better ones.
	EffectID trait = {};
	SkillID trick = {};
};

inline constexpr Golem alphaGolem{CharacterID::ManaGolem_Alpha, EffectID::Inv_골렘소환_알파, EffectID::마나공명_알파,
                                  SkillID::ManaGolem_Alpha_몸통박치기};
inline constexpr Golem betaGolem{CharacterID::ManaGolem_Beta, EffectID::Inv_골렘소환_베타, EffectID::마나공명_베타,
                                 SkillID::ManaGolem_Beta_마나웨이브};
inline constexpr Golem gammaGolem{CharacterID::ManaGolem_Gamma, EffectID::Inv_골렘소환_감마, EffectID::마나공명_감마,
                                  SkillID::ManaGolem_Gamma_초고열광선};
inline constexpr Golem omegaGolem{CharacterID::ManaGolem_Omega, EffectID::Inv_골렘소환_알파}; // a remodelled alpha
inline constexpr Golem golems[] = {alphaGolem, betaGolem, gammaGolem}; // as they stand, from the front

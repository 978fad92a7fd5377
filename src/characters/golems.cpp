/*
 * Builds the rows of the mana golems, which differ in id and innate effects alone, and hands them
 * over as a table when the program starts.
 */
#include "characters/golems.h"

#include "characters/character_row.h"

static CharacterRow ManaGolem(CharacterID id, std::vector<EffectID> innate)
{
	// The list was passed by value, so the caller's stays as it was. 마나동력 comes to stand before
	// the golem's own effects.
	innate.insert(innate.begin(), EffectID::마나동력);
	return {.id = id,
	        .species = SpeciesID::ManaGolem,
	        .cost = EffectID::마나,
	        .innate = std::move(innate),
	        .actionPoints = 3,
	        .playedByUser = true};
}

static const CharacterRow rows[] = {
    ManaGolem(CharacterID::ManaGolem_Alpha, {EffectID::방어형골렘}),
    ManaGolem(CharacterID::ManaGolem_Beta, {EffectID::지원형골렘}),
    ManaGolem(CharacterID::ManaGolem_Gamma, {EffectID::공격형골렘}),
    ManaGolem(CharacterID::ManaGolem_Omega,
              {EffectID::방어형골렘, EffectID::마나공명_오메가, EffectID::라이프포스베슬}),
};
static const Members<CharacterRow> added(rows);

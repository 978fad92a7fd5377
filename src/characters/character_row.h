// What makes a character this one: everything that its identifier fixes. Most characters need nothing else.
//
//     static void KnightBoar(Who &self)
//     {
//         if(self.TurnCount() % 3 == 1)
//             self.HandleAction(SkillID::KnightBoar_공격, self.GetSingleTarget_Auto());
//         else
//             self.HandleAction(SkillID::KnightBoar_짜증내기, &self);
//     }
//     static const CharacterRow rows[] = {{.id = CharacterID::KnightBoar, .turn = KnightBoar}};
//     static const Members<CharacterRow> added(rows);
//
// A fight that is continued after the game was closed is the same, blow by blow. Its enemies are made anew then, from
// their identifiers, hit points and titles alone. So nothing is drawn as they come into being, neither in onCreate nor
// as a rule is set up: onStartCombat may draw, and an effect's luck is seeded when it is first asked.
//
// characters/monsters.h has the turns that many share, and what else they have in common.
#pragma once

#include "core/ids/character_id.h"
#include "core/ids/effect_id.h"
#include "core/ids/species_id.h"
#include "core/members.h"

#include <optional>
#include <vector>

struct Data_Character;

struct EffectGrant {
	EffectID id;
	int amount = 1;
};

// What a companion has beyond that. Its stage stands in campaign/companion_lines.cpp.
struct CompanionTraits {
	bool usesExperience = true;
	bool countsAsCompanion = true;
	std::optional<int> tierValue = {}; // for rules that grow with the tier; the tier itself if not given
};

struct CharacterRow {
	using Rule = void (*)(Data_Character &self);

	CharacterID id;
	SpeciesID species = SpeciesID::None;
	std::optional<EffectID> cost = {}, secondaryCost = {}; // what its skills are paid with besides action points
	std::vector<EffectID> innate = {};
	std::vector<EffectGrant> atStart = {}; // given to itself in one action as a fight begins
	int actionPoints = 0;
	bool luck = false;            // its turns draw from a stream of their own
	bool playedByUser = false;    // through the action panel; the others play their turn themselves
	Rule turn = nullptr;          // one turn of its own
	Rule onCreate = nullptr;      // once it has its numbers and traits
	Rule onStartCombat = nullptr; // after what every character does
	Rule rule = nullptr;          // what it listens to
	Rule onGraphic = nullptr;     // once it has its figure
	Rule onDeadComplete = nullptr;
	std::vector<EffectID> bannedTitles = {};
	std::optional<CompanionTraits> companion = {};
	Data_Character *(*make)(const CharacterRow &row) = nullptr; // for the few that are a class of their own
};
extern template class Members<CharacterRow>;

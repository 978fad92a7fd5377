// The three heroes and their lines of classes.
#include "characters/character.h"

// Sets what no hero differs in: three action points and being played by the user. A row names only
// its id and species and, where it has them, its costs and a rule.
static CharacterRow Hero(CharacterID id, SpeciesID species, std::optional<EffectID> cost = {},
                         std::optional<EffectID> secondaryCost = {}, CharacterRow::Rule rule = nullptr)
{
	return {.id = id,
	        .species = species,
	        .cost = cost,
	        .secondaryCost = secondaryCost,
	        .actionPoints = 3,
	        .playedByUser = true,
	        .rule = rule};
}

// Some have their golems at hand from the start of each fight.
template <EffectID... golems> static void BringsGolems(Data_Character &self)
{
	// The rule only subscribes; the grants are made each time the event comes. The handler holds
	// self by reference, so it needs the character to be alive then.
	self.On(Bus::on전투시작, [&self] {
		// One action takes one grant for each template argument, in the order written, and is
		// applied once. The Summoner's three golems thus come in a single action.
		ActiveEntity::Node action = self.Act();
		(action->Add효과부여(golems, 1), ...);
		action->ApplyDataAndGraphic();
	});
}

// An empty {} holds the place of the second cost where a rule follows without one, as for the
// Magister.
static const CharacterRow rows[] = {
    Hero(CharacterID::Scarlett_Warrior, SpeciesID::Scarlett),
    Hero(CharacterID::Scarlett_Knight, SpeciesID::Scarlett, EffectID::수호),
    Hero(CharacterID::Scarlett_Lancer, SpeciesID::Scarlett),
    Hero(CharacterID::Scarlett_Paladin, SpeciesID::Scarlett, EffectID::수호, EffectID::신앙),
    Hero(CharacterID::Scarlett_ArchKnight, SpeciesID::Scarlett, EffectID::수호),
    Hero(CharacterID::Scarlett_Reaper, SpeciesID::Scarlett, EffectID::영혼),
    Hero(CharacterID::Scarlett_Berserker, SpeciesID::Scarlett),
    Hero(CharacterID::Jade_Mage, SpeciesID::Jade, EffectID::마나),
    Hero(CharacterID::Jade_Sorcerer, SpeciesID::Jade, EffectID::마나),
    Hero(CharacterID::Jade_Magister, SpeciesID::Jade, EffectID::마나, {}, BringsGolems<EffectID::Inv_골렘소환_알파>),
    Hero(CharacterID::Jade_ArchMage, SpeciesID::Jade, EffectID::마나),
    Hero(CharacterID::Jade_Druid, SpeciesID::Jade, EffectID::마나),
    Hero(CharacterID::Jade_Warlock, SpeciesID::Jade, EffectID::마나, EffectID::어둠원소,
         BringsGolems<EffectID::Inv_골렘소환_알파>),
    Hero(CharacterID::Jade_Summoner, SpeciesID::Jade, EffectID::마나, {},
         BringsGolems<EffectID::Inv_골렘소환_알파, EffectID::Inv_골렘소환_베타, EffectID::Inv_골렘소환_감마>),
    Hero(CharacterID::Iris_Ranger, SpeciesID::Iris),
    Hero(CharacterID::Iris_Hunter, SpeciesID::Iris),
    Hero(CharacterID::Iris_Engineer, SpeciesID::Iris, EffectID::전류),
};
// Must stay below rows: objects of one file are initialised in the order of their definition.
static const Members<CharacterRow> added(rows);

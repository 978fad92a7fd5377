/*
 * Builds the item row of a skill book and decides who may read it. The table of readers answers
 * who is fit, and both the text for the player and the refusal ask it through the party's list.
 * Reading ends in the same function in a fight and outside, which gives the skill to the hero's
 * skill tree or to a companion's own skill set. The talent in the row ties this together: aims,
 * text and refusal read it from there, and its presence is what marks an item as a book.
 */
#include "items/skill_book.h"

#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "characters/character.h"
#include "core/constants.h"
#include "core/scene_manager.h"
#include "core/tables/key.h"
#include "run/combat.h"
#include "skills/skill_set.h"

#include <algorithm>

namespace {

// A text key, not the text itself: the refusal hands it on as it is, while the description looks
// it up first.
constexpr std::string_view nobodyReads = "SKILLBOOK_NOMEMBER";

// Whole peoples, and single ones of others.
struct Readers {
	// Being on either list is enough; nobody needs to be on both.
	스킬북적성 book;
	std::vector<SpeciesID> species;
	std::vector<CharacterID> characters = {};
};

using enum SpeciesID;
// The search stops at the first row of a talent, so a talent belongs in one row. 공통 has none on
// purpose of the check below: a talent without a row is open to everybody.
const Readers readers[] = {
    {스킬북적성::근접, {Scarlett, Halfrin, Drokan, Zheral, Slave, Maid, ArchAngel, ChaosAngel}},
    {스킬북적성::마법, {Jade, Elf, ZheralArchon}, {CharacterID::Scarlett_Reaper}},
    {스킬북적성::자연, {Elf}, {CharacterID::Jade_Druid, CharacterID::Scarlett_ArchKnight}},
    {스킬북적성::어둠, {ZheralArchon, ChaosAngel}, {CharacterID::Jade_Warlock, CharacterID::Scarlett_Reaper}},
    {스킬북적성::신성, {ArchAngel}, {CharacterID::Scarlett_Paladin}},
    {스킬북적성::타락, {Zheral, Slave, ChaosAngel}},
    {스킬북적성::원거리, {Iris, Halfrin, Feline}},
    {스킬북적성::기술, {}, {CharacterID::Jade_Magister, CharacterID::Jade_Warlock, CharacterID::Jade_Summoner}},
    {스킬북적성::야만, {Zheral, Slave}, {CharacterID::Scarlett_Berserker}},
    {스킬북적성::투지, {Drokan, Slave, Maid}},
    {스킬북적성::영혼, {}, {CharacterID::Scarlett_Reaper}},
    {스킬북적성::기교,
     {Halfrin, Feline},
     {CharacterID::Scarlett_Lancer, CharacterID::Scarlett_Reaper, CharacterID::Scarlett_Berserker}},
    {스킬북적성::지혜, {Elf, ZheralArchon, Maid}},
    {스킬북적성::의지,
     {Drokan},
     {CharacterID::Scarlett_Knight, CharacterID::Scarlett_Paladin, CharacterID::Scarlett_ArchKnight}},
    {스킬북적성::마나, {Jade}},
    {스킬북적성::원소, {}, {CharacterID::Jade_Sorcerer, CharacterID::Jade_ArchMage, CharacterID::Jade_Druid}},
    {스킬북적성::은밀, {Halfrin}},
    {스킬북적성::수호,
     {},
     {CharacterID::Scarlett_Knight, CharacterID::Scarlett_Paladin, CharacterID::Scarlett_ArchKnight}},
    {스킬북적성::고위, {}, {CharacterID::Jade_ArchMage}},
};

}

bool SkillBook::is적성에맞음(const Data_Character *target, 스킬북적성 적성)
{
	const auto found = std::ranges::find(readers, 적성, &Readers::book);
	// The end must be ruled out before found is used. For 신성, the species ArchAngel passes by the
	// first list and Scarlett_Paladin by the second.
	return found == std::end(readers) || std::ranges::count(found->species, target->speciesID()) > 0 ||
	       std::ranges::count(found->characters, target->characterID()) > 0;
}

// A book numbered 12 teaches skill 5012. The link is pure arithmetic, so renumbering a book
// changes what it teaches.
static SkillID SkillIn(ConsumableID book) { return static_cast<SkillID>(static_cast<int>(book) + 5000); }

std::optional<SkillID> SkillBook::Taught(ConsumableID item)
{
	// Two ways to nothing: an item without a row, and a row without a talent. That a skill with
	// the resulting number exists is not checked.
	const ConsumableRow *row = Members<ConsumableRow>::Find(item);
	return row && row->suits ? std::optional(SkillIn(item)) : std::nullopt;
}

static std::vector<Data_Character *> ReadersInParty(스킬북적성 talent)
{
	// A list of its own, so striking out the unfit doesn't touch the party.
	std::vector<Data_Character *> party = Global_CampaignData::캐릭터::availableAllies();
	std::erase_if(party, [talent](Data_Character *each) { return !SkillBook::is적성에맞음(each, talent); });
	return party;
}

std::string SkillBook::Get적성Text(ConsumableID book)
{
	// Expects the number of a registered book; for others there is no row or no talent to read.
	// Taught is the one to ask first.
	const 스킬북적성 talent = *Members<ConsumableRow>::Find(book)->suits;
	std::string names;
	for(const Data_Character *each : ReadersInParty(talent))
		names += (names.empty() ? KeyExtension::GetText("SKILLBOOK_MEMBER") : ", ") +
		         EnumExtension::DataSheetName(each->characterID());
	return KeyExtension::GetText("SKILLBOOK_COMPATIBILITY") +
	       KeyExtension::GetText("SBC_" + std::to_string(static_cast<int>(talent))) + '\n' +
	       (names.empty() ? KeyExtension::GetText(nobodyReads) : names);
}

// Whoever knows it already has read the book in vain.
static void Teach(Consumable &self, Data_Character *reader)
{
	const SkillID skill = SkillIn(self.id());
	// The hero's skills live in the skill tree and a companion's in a set of his own. Both ways
	// look before they add, so no skill is learned twice, and a companion without a set learns
	// nothing.
	if(reader->IsPlayer()) {
		if(!Global_CampaignData::스킬트리::GetSkill(skill))
			Global_CampaignData::스킬트리::AddSingleSkill(skill, true);
	} else if(Data_SkillSet *skills = Global_CampaignData::캐릭터::동료스킬::GetAllySkillSet(reader);
	          skills && !skills->HasSkill(skill)) {
		skills->AddSkill(skill, true);
	}
}

static std::string_view WhyNotNow(const Consumable &self)
{
	// The combat scene outlasts the fight, so books open again once the fight is over, even before
	// the scene changes.
	if(Global_SceneManager::CurrentScene() == SceneType::Combat && !Master_Combat::Datas::IsCombatEnd())
		return CONSTKEY::MSG_전투중사용불가;
	return ReadersInParty(*self.row.suits).empty() ? nobodyReads : "";
}

ConsumableRow Book(ConsumableID id, 스킬북적성 suits)
{
	// The aims keep to those who fit the talent, so Teach doesn't ask again. In a fight it is
	// handed the single target.
	return {
	    .id = id,
	    .properties = ConsumableProperty::SkillBook,
	    .onWorld = Teach,
	    .onCombat = [](Consumable &self, Data_CombatTarget &target) { Teach(self, target.singleTarget); },
	    .aimOnWorld = [](Consumable &self) { return WorldSelectConstraint::SkillBookCompatible(*self.row.suits); },
	    .aimInCombat = [](Consumable &self) { return CombatSelectConstraint::SkillBookCompatible(*self.row.suits); },
	    .suits = suits,
	    .refusal = WhyNotNow};
}

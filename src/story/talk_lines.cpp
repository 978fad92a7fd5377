/*
 * Turns the written form of a talk into what the stage needs: its lines, the person who speaks
 * each, and the names or figures filled in. Talks go by number, and a people shifts the number by
 * hundreds, so one moment can have a row for each of them. Speakers are looked up among those who
 * are in the fight at that moment, so the answer can be null. The caller hands in the previous
 * speaker, as nothing is remembered here between calls.
 */
#include "story/talk_lines.h"

#include "artifacts/artifact.h"
#include "campaign/party.h"
#include "characters/character.h"
#include "core/format.h"
#include "core/ids/seed_type.h"
#include "core/tables/data_sheet_loader.h"
#include "core/text.h"
#include "core/ui_event_id.h"
#include "engine/parse.h"
#include "items/consumable.h"
#include "run/combat.h"
#include "run/fight_dialogue.h"
#include "run/trade.h"
#include "story/dialogue_loader.h"

#include <algorithm>
#include <charconv>
#include <cmath>

using Party = Global_CampaignData::캐릭터;
using Characters = Master_Combat::Datas::Characters;
namespace Datas = Master_Combat::Datas;

// --- lines

std::vector<std::string> TalkLines::LoadDialogs(std::string_view dlEventKey)
{
	const std::string begin = GetDLEventKey(Key::ExtractIndex(dlEventKey)) + "_";
	std::vector<std::string> lines;
	std::string line;
	// The count of lines so far is also the next index: DLEVENT_80010_0, then DLEVENT_80010_1.
	// Lines written after a gap are not reached.
	while(Global_DataSheetLoader::Instance().TryGetTextByKey(begin + std::to_string(lines.size()), line))
		lines.push_back(line);
	return lines;
}

// The rows of one moment lie 100 apart: people index 2 gives 200. Whoever has a negative index
// shares 600.
int TalkLines::SpeciesToIntModifier(SpeciesID species)
{
	const int people = IndexOfPeople(species);
	return 100 * (people < 0 ? 6 : people);
}

static bool TakesPart(const Data_Character &who)
{
	return who.Is동료로취급함() && who.speciesID() != SpeciesID::ZheralArchon && who.speciesID() != SpeciesID::Maid;
}

std::vector<std::string> TalkLines::DynamicLoadAllyReaction(std::string_view line)
{
	if(line.ends_with('>'))
		line.remove_suffix(1);
	const std::vector<std::string_view> parts = Split(line, '_');
	const Characters companions = Datas::GetSameSideAvailableWithCondition(CharacterSide::Ally, TakesPart);
	std::vector<std::string> talks;
	if(companions.size() > 2)
		return talks;
	// parts[0] is the tag, so the first companion takes parts[1]. At people index 1 that turns
	// 80010 into DLEVENT_80110. Companions beyond the numbers given stay silent.
	for(std::size_t i = 0; i < companions.size() && i + 1 < parts.size(); ++i) {
		const std::optional<int> moment = engine::ParseNumber<int>(parts[i + 1]);
		// One unreadable number discards the talks already gathered, too.
		if(!moment)
			return {};
		talks.push_back(GetDLEventKey(*moment + SpeciesToIntModifier(companions[i]->speciesID())));
	}
	return talks;
}

void LoadSimpleDLEvent(SimpleDLEventType type, Data_Character *talkStarter)
{
	const std::string key =
	    TalkLines::GetDLEventKey(static_cast<int>(type) + TalkLines::SpeciesToIntModifier(talkStarter->speciesID()));
	// Looked up first, so that a people without such a row raises no event.
	if(Global_DataSheetLoader::Instance().GetDLEventTableData(key))
		Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_LoadSimpleDLEvent, key, talkStarter);
}

// --- speakers

static Data_Character *First(const Characters &those) { return those.empty() ? nullptr : those.front(); }

// Among the enemies, of one people or of any.
static Data_Character *FindEnemy(char which, SpeciesID people, Data_Character *previous)
{
	const Characters enemies = Datas::GetSameSideAvailable(CharacterSide::Enemy);
	Characters ofPeople = enemies;
	if(people != SpeciesID::None)
		std::erase_if(ofPeople, [people](const Data_Character *each) { return each->speciesID() != people; });
	const bool wasOne = std::ranges::count(ofPeople, previous) > 0;
	switch(which) {
	// A digit names a story enemy whatever the people; 'l' and 'x' ignore the people, too.
	case '0':
	case '1':
	case '2':
		return StoryEnemy(which - '0');
	case 'a':
		return First(ofPeople);
	case 'e':
		return wasOne ? previous : First(ofPeople);
	case 'n': {
		const bool continues = previous && (people == SpeciesID::None || previous->speciesID() == people);
		const auto another = std::ranges::find_if(enemies, [previous](auto *each) { return each != previous; });
		return continues && another != enemies.end() ? *another : First(ofPeople);
	}
	case 'r': // nothing is drawn for the only one of a people
		// An empty list goes to First as well, which gives null. Without a people, even a single
		// enemy goes through Pick.
		if(ofPeople.size() < (people == SpeciesID::None ? 1 : 2))
			return First(ofPeople);
		return Global_Random::GetRandom(SeedType::랜덤캐릭터)->Pick(ofPeople);
	case 'l':
		return enemies.size() == 3 ? enemies[1] : First(enemies);
	case 'x':
		return First(enemies);
	default:
		return nullptr;
	}
}

Data_Character *TalkLines::단일화자추출() { return First(Datas::GetSameSideAvailable(CharacterSide::Enemy)); }

Data_Character *TalkLines::화자추출(std::string_view code, Data_Character *previous)
{
	// The letters at 1 and 3 are read below: in "<e_r>", e is the people and r picks one of them
	// by chance. A shorter code means the first enemy.
	if(code.size() < 4)
		return 단일화자추출();
	const char which = code[3];
	if(which == 's') // the same as before, who may have left the fight by now
		return previous;
	switch(code[1]) {
	case '0':
	case '1':
	case '2':
		return Datas::GetCutSceneCharacter(code[1] - '0');
	case 'c':
		return Datas::GetFirstAvailableWithCondition(CharacterSide::Ally, TakesPart);
	case 'v':
		return Datas::GetLastAvailableWithCondition(CharacterSide::Ally, TakesPart);
	case 'n':
		return Master_Combat::CombatInstance::_neutralCharacter.get();
	case 'p':
		return Party::PlayerCharacter();
	case 'h':
		return FindEnemy(which, SpeciesID::Halfrin, previous);
	case 'e':
		return FindEnemy(which, SpeciesID::Elf, previous);
	case 'd':
		return FindEnemy(which, SpeciesID::Drokan, previous);
	case 'f':
		return FindEnemy(which, SpeciesID::Feline, previous);
	case 'z':
		return FindEnemy(which, SpeciesID::Zheral, previous);
	case 's':
		return FindEnemy(which, SpeciesID::Slave, previous);
	default:
		return FindEnemy(which, SpeciesID::None, previous);
	}
}

// --- what is filled in

static std::string NameOfWished(char people)
{
	const Ref<Artifact> wished = people == 'd'   ? TradeMaker::GetPriorityArtifact_Drokan(true)
	                             : people == 'e' ? TradeMaker::GetPriorityArtifact_Elf(true)
	                             : people == 'h' ? TradeMaker::GetPriorityArtifact_Halfrin(true)
	                                             : nullptr;
	return wished ? EnumExtension::DataSheetName(wished->artifactID()) : "";
}

// How far the visitor has leaned, in percent; who has never leaned far is still measured.
static std::string Deviation()
{
	const auto draw = [](int from, int to) {
		return static_cast<float>(Global_Random::GetRandom(SeedType::랜덤다음이벤트)->Next(from, to)) / 100;
	};
	const auto leaning = static_cast<float>(Party::성향::PlayerVp());
	const int changes = Party::성향::성향변동횟수();
	// The leaning is squared, so its direction doesn't matter: 10 or -10 gives 25 + 20, give or
	// take 5. At 0 half the number of changes counts, rounded down, plus up to 1: 7 changes give 3
	// to 4, and 10 or more give 5 to 6.
	const float deviation = leaning != 0 ? 0.25f * leaning * leaning + 20 + draw(-500, 500)
	                                     : draw(0, 100) + static_cast<float>(changes < 10 ? changes / 2 : 5);
	if(deviation >= 100)
		return "100";
	// Only values under 100 come here, so even "100.00" after rounding up fits easily.
	char text[16];
	return {text, std::to_chars(text, std::end(text), deviation, std::chars_format::fixed, 2).ptr};
}

std::string TalkLines::Format(const std::string &line)
{
	const std::size_t begin = std::min(line.find('<'), line.size());
	const std::string_view head(line.data(), begin);
	const std::string text = line.substr(begin);
	// In "format1<d_x>" the letter after the bracket names both the speaker and the people whose
	// wish is filled in. The head is dropped from the result. The :: is needed to reach the free
	// function instead of this method.
	if(head == "format1")
		return ::Format(text, NameOfWished(text.size() > 1 ? text[1] : ' '));
	if(head == "format2") {
		const Ref<Consumable> wished = TradeMaker::GetPriorityConsumable_Gelrot(true);
		return ::Format(text, wished ? EnumExtension::DataSheetName(wished->id()) : "");
	}
	return head == "formatls" ? ::Format(text, Deviation()) : line;
}

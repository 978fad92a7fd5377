/*
 * Finds the row with which a talk begins or goes on. The first part of a key decides: DLEVENT
 * names a row, several others draw one at random by type, and END can finish the fight. For a
 * draw, LoadList turns the available enemies into list names and gathers the rows whose type and
 * conditions fit, and GetRandomData picks from them. The search state is static, so a new LoadList
 * replaces the last result.
 */
#include "story/talk_finder.h"

#include "artifacts/artifact.h"
#include "campaign/artifacts.h"
#include "campaign/companion_lines.h"
#include "campaign/consumables.h"
#include "campaign/party.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "core/ids/artifact_id.h"
#include "core/ids/seed_type.h"
#include "core/ids/tendency.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "core/text.h"
#include "core/ui_event_id.h"
#include "engine/log.h"
#include "items/consumable.h"
#include "run/combat.h"
#include "run/combat_set.h"
#include "run/condition_keys.h"
#include "run/trade.h"

#include <algorithm>
#include <map>

using Search = Global_PossibleDLEventFinder;
using Finder = Search::Finder;
using Row = const DLEventTableData *;
using Tokens = std::vector<std::string_view>;
using Party = Global_CampaignData::캐릭터;
using Standing = Party::성향;
using World = Global_CampaignData::월드;
using 유물 = Global_CampaignData::유물;
namespace Datas = Master_Combat::Datas;

// Whom the current search is about. LoadList sets it every time, to null as well, and then SEL_
// conditions fail.
Ref<Data_Character> Finder::_paramCharacter;

// --- who stands there

enum People { Halfrin = 1, Elf = 2, Drokan = 4, Slave = 8, Zheral = 16, Feline = 32, Alone = 256 };

int Finder::GetPartyCombi()
{
	static const std::map<SpeciesID, People> bits{{SpeciesID::Halfrin, Halfrin}, {SpeciesID::Elf, Elf},
	                                              {SpeciesID::Drokan, Drokan},   {SpeciesID::Slave, Slave},
	                                              {SpeciesID::Zheral, Zheral},   {SpeciesID::Feline, Feline}};
	const Datas::Characters enemies = Datas::GetSameSideAvailable(CharacterSide::Enemy);
	int combination = 0;
	for(const Data_Character *enemy : enemies)
		if(const auto bit = bits.find(enemy->speciesID()); bit != bits.end())
			combination |= bit->second;
	// A species without a bit adds nothing but still counts in the size: one elf gives 2 | 256 =
	// 258, an elf beside an unlisted species gives 2.
	return combination && enemies.size() == 1 ? combination | Alone : combination;
}

// The lists of rows that such a party draws from.
static std::vector<std::string_view> ListsFor(int combination, std::string_view searchType)
{
	struct List {
		int peoples;
		std::string_view name, alone;
	};
	// A party draws from each list whose peoples are all present: Halfrin and Elf, 3 together, get
	// h, e and he. The order matters, since an always row in an earlier list ends the search.
	static constexpr List lists[] = {{Halfrin, "h", "hs"},
	                                 {Elf, "e", "es"},
	                                 {Drokan, "d", "ds"},
	                                 {Halfrin | Elf, "he", ""},
	                                 {Halfrin | Drokan, "hd", ""},
	                                 {Elf | Drokan, "ed", ""},
	                                 {Halfrin | Elf | Drokan, "hed", ""}};
	static constexpr List others[] = {{Slave, "s", "ss"}, {Zheral, "z", "zs"}, {Feline, "f", "fs"}};
	const int peoples = combination & ~Alone;
	std::vector<std::string_view> found;
	// Also the case when no enemy is available or none has a listed species.
	if(combination == 0)
		return {"other"};
	for(const List &list : others)
		if(peoples == list.peoples)
			return {combination & Alone ? list.alone : list.name};
	// These peoples have lists only for themselves. Mixed with another they are logged and get no
	// list, so the draw finds nothing.
	if(peoples & (Slave | Zheral | Feline)) {
		engine::LogError("위에 정의되지 않은 토폴로지가 등장하면 안됨.");
		return {};
	}
	for(const List &list : lists) {
		if((peoples & list.peoples) != list.peoples)
			continue;
		// A lone figure has one people, so a single list fits and assigning found loses nothing.
		// TALK takes the general rows as well, other types just those for a lone one.
		if(!(combination & Alone))
			found.push_back(list.name);
		else if(searchType == "TALK")
			found = {list.name, list.alone};
		else
			found = {list.alone};
	}
	return found;
}

// --- what must hold

namespace {

// "SEL_H" asks for the people of whom the talk is about, "SEL_H1" for one of its three ranks.
bool IsOfPeople(const Data_Character *who, std::string_view wanted)
{
	static constexpr std::pair<char, SpeciesID> peoples[] = {{'H', SpeciesID::Halfrin}, {'E', SpeciesID::Elf},
	                                                         {'D', SpeciesID::Drokan},  {'F', SpeciesID::Feline},
	                                                         {'Z', SpeciesID::Zheral},  {'S', SpeciesID::Slave}};
	const auto *people = std::ranges::find(peoples, wanted.at(0), &std::pair<char, SpeciesID>::first);
	// More than one character after the letter is refused, so "H1" may hold and "H12" can't.
	if(!who || people == std::end(peoples) || wanted.size() > 2 || who->speciesID() != people->second)
		return false;
	return wanted.size() == 1 || CompanionLine::StageOf(who->characterID()) == wanted[1] - '0';
}

// Exactly 1 satisfies PSOLO and more than 1 PNSOLO; a value of 0 satisfies neither.
int PartyAtStart() { return Party::전역효과::Get효과Value(EffectID::Outer_Inv_전투시작파티원수); }
// 피냄새남 goes before the grade: while it holds, V0, V1 and V2 fail and V3 passes.
bool IsGrade(Tendency least, Tendency most)
{
	return !Standing::피냄새남() && least <= Standing::성향등급 && Standing::성향등급 <= most;
}
bool HasCaptive()
{
	const Data_CombatSet *fight = World::currentCombatSet();
	return fight && fight->backCharacter;
}
bool SomebodyIsHurt()
{
	return std::ranges::any_of(Datas::GetSameSideAvailable(CharacterSide::Ally), [](Data_Character *each) {
		// 65 of 100 counts as hurt, 75 doesn't.
		return static_cast<float>(each->현재생명력) <= 0.7f * static_cast<float>(each->최대생명력());
	});
}

// The functions run when a condition is checked, so the answer follows the state of that moment.
const std::map<std::string_view, bool (*)()> words{
    {"P0", Party::is스칼렛},
    {"P1", Party::is제이드},
    {"P2", Party::is아이리스},
    {"PSOLO", [] { return PartyAtStart() == 1; }},
    {"PNSOLO", [] { return PartyAtStart() > 1; }},
    {"V0", [] { return IsGrade(Tendency::냉혹한, Tendency::구원자); }},
    {"V1", [] { return IsGrade(Tendency::냉혹한, Tendency::상냥한); }},
    {"V2", [] { return IsGrade(Tendency::자비로운, Tendency::구원자); }},
    {"V3", Standing::피냄새남},
    {"V4", [] { return Standing::성향등급 <= Tendency::악질적인; }},
    {"HURT", SomebodyIsHurt},
    {"SELL", HasCaptive},
    {"NSELL", [] { return !HasCaptive(); }},
    {"NOPROM", [] { return !Global_CampaignData::소모품::Has계약서(); }},
    {"CATNIP", [] { return Standing::PlayerVp() >= -50 && 유물::Get유물Value(ArtifactID::캣닢) > 0; }},
    {"SEIRA", [] { return 유물::Has활성화된유물(ArtifactID::세이라의눈알); }},
    {"PYRON", [] { return 유물::Has활성화된유물(ArtifactID::파이론의반지_저주); }},
    {"GELOT", [] { return TradeMaker::GetPriorityConsumable_Gelrot(false) != nullptr; }},
    {"TRADE_PH", [] { return TradeMaker::GetPriorityArtifact_Halfrin(false) != nullptr; }},
    {"TRADE_PE", [] { return TradeMaker::GetPriorityArtifact_Elf(false) != nullptr; }},
    {"TRADE_PD", [] { return TradeMaker::GetPriorityArtifact_Drokan(false) != nullptr; }},
    {"TRADE_FAIL", [] { return TradeMaker::거래가능개수 == 0; }},
};

}

bool Finder::CheckCondition(std::string_view condition)
{
	// Seven characters leave room for one digit: PARAM_2 holds if the cached param is 2, and
	// PARAM_3 never does.
	if(condition.starts_with("PARAM_") && condition.size() == 7)
		return condition[6] >= '0' && condition[6] <= '2' && _cachedParam == condition[6] - '0';
	if(condition.starts_with("SEL_") && condition.size() > 4)
		return IsOfPeople(_paramCharacter.get(), condition.substr(4));
	// An empty answer from the delegate means that the condition holds.
	for(const std::string_view word : {"HASMAID", "HASNNC", "HAS2NNC", "HASMON"})
		if(condition == word)
			return ToConditionDelegate(word)().empty();
	// An unknown word counts as failed, so a row that asks for it isn't drawn.
	const auto word = words.find(condition);
	return word != words.end() && word->second();
}

bool Finder::CheckConditions(const std::vector<std::string> &conditions)
{
	return NullKeyExtension::IsNullKeyArray(conditions) || std::ranges::all_of(conditions, CheckCondition);
}

// --- searching

// True once a row that always wins has ended the search.
bool Finder::LoadFromExactTopology(std::string_view party)
{
	for(const Row row : Global_DataSheetLoader::Instance().GetPossibleDLEvent_PartyCombi(party)) {
		if(row->type != _searchType || !CheckConditions(row->conditions))
			continue;
		if(row->always) {
			// Throws out the candidates gathered so far, those of earlier lists too, so the draw
			// can only give this row.
			_possibleDatas = {row};
			return true;
		}
		_possibleDatas.push_back(row);
	}
	return false;
}

void Finder::LoadList(std::string_view searchType, Data_Character *paramCharacter)
{
	_searchType = searchType;
	_paramCharacter = paramCharacter;
	_possibleDatas.clear();
	for(const std::string_view party : ListsFor(GetPartyCombi(), searchType))
		if(LoadFromExactTopology(party))
			return;
}

Row Finder::GetRandomData()
{
	if(_possibleDatas.empty())
		return nullptr;
	return Global_Random::GetRandom(SeedType::랜덤다음이벤트)->Pick(_possibleDatas);
}

static Row Draw(std::string_view searchType, Data_Character *about = nullptr)
{
	Finder::LoadList(searchType, about);
	return Finder::GetRandomData();
}

// --- keys

static Row RowOf(std::string_view key) { return Global_DataSheetLoader::Instance().GetDLEventTableData(key); }

static Row AfterScreen(std::string_view screen, int param)
{
	if(screen == "TRADE") {
		// Has to come before the draw, whose PARAM_ conditions read it.
		Finder::SetParam(param);
		return Draw("TRADE");
	}
	if(screen == "FELINESHOP")
		return Draw("GOODBYE");
	if(screen == "BUYSTOLEN")
		return Draw(param != 0 ? "GOODBYE" : "NOTBUY");
	// The password screen reports a bool, which arrives here as 1 or 0.
	if(screen == "PASSWORDIRIS")
		return RowOf(param == 1 ? "DLEVENT_140007" : "DLEVENT_140008");
	return nullptr;
}

static void End(const Tokens &tokens)
{
	// tokens[1] exists, because GetDLEventTableData turns away shorter keys before it calls this.
	if(tokens[1] == "LEAVE") {
		Master_Combat::GlobalCommand::전투없이종료();
	} else if(tokens[1] == "RESULTKEY" && tokens.size() > 2) {
		Master_Combat::CombatInstance::_cutSceneResultKey = tokens[2];
		Master_Combat::GlobalCommand::SetForceCombatEnd(true);
	}
}

Row Search::GetDLEventTableData(std::string_view key, int param)
{
	const Tokens tokens = Split(key, '_');
	if(tokens[0] == "DLEVENT")
		return RowOf(key);
	// The whole key serves as the type, so the rows for one paper carry its full GETPROM_ key.
	if(tokens[0] == "GETPROM")
		return Draw(key);
	if(tokens.size() < 2)
		return nullptr;
	// param is the index that the target selection of the talk passed on.
	if(tokens[0] == "ESELECT")
		return Draw(tokens[1], Datas::GetCharacter(CharacterSide::Enemy, param));
	if(tokens[0] == "ASELECT")
		return Draw(tokens[1], Datas::GetCharacter(CharacterSide::Ally, param));
	if(tokens[0] == "NSELECT")
		return Draw(tokens[1], Master_Combat::CombatInstance::_neutralCharacter.get());
	if(tokens[0] == "RANDOM")
		return Draw(tokens[1]);
	if(tokens[0] == "UI")
		return AfterScreen(tokens[1], param);
	if(tokens[0] == "CUSTOM" && tokens[1] == "LETSTRADE") {
		// The trade is set up before the draw, since conditions such as TRADE_FAIL ask TradeMaker.
		TradeMaker::InitAndCreateTrade();
		return Draw("LETSTRADE");
	}
	// Acts at once and then falls through to null, as no row follows an end.
	if(tokens[0] == "END")
		End(tokens);
	return nullptr;
}

void Search::FindAndShowDLEvent_FromRootDL(std::string_view key)
{
	// Nobody has been chosen yet when a talk begins, hence -1. A missing row is logged, and the UI
	// still gets the null.
	const Row row = GetDLEventTableData(key, -1);
	if(!row)
		engine::LogError("RootDL이 발동했으나 로드될 이벤트가 없음: " + std::string(key) + " in " +
		                 World::CurrentCombatSetKey());
	Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_LoadDLEvent_FromRootDL, row);
}

void Search::FindAndShowDLEvent_FromPrevDLEvent(std::string_view key, int param)
{
	// A null row isn't logged here, because END keys lead to one as a matter of course.
	Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_LoadDLEvent_FromPrevDL, GetDLEventTableData(key, param));
}

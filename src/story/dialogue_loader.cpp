/*
 * Turns a moment and a speaker's people into text keys, and the keys into Data_Dialog lines with
 * their speaker. Talks go through LinesOf and come back to the caller as Lines, one companion
 * after another, while what is said at a death or with a skill is sent to the UI from here.
 * Variants are reached by adding to the first phase, so the order of the phase enums matters.
 * Nothing is kept between calls.
 */
#include "story/dialogue_loader.h"

#include "campaign/party.h"
#include "characters/ally_character.h"
#include "core/format.h"
#include "core/ids/ally_favorability.h"
#include "core/ids/consumable_id.h"
#include "core/ids/species_id.h"
#include "core/ids/tendency.h"
#include "core/ids/tile_type.h"
#include "core/tables/data_sheet_loader.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/chance.h"
#include "run/battle_event.h"
#include "run/combat.h"
#include "run/combat_set.h"

#include <algorithm>
#include <array>
#include <vector>

using Loader = Global_DialogueLoader;
using Keys = Loader::Keys;
using Lines = Loader::Lines;
using Phase = DialogPhase;
using Party = Global_CampaignData::캐릭터;
using UI = Global_UIEventSystem;
using engine::RandomBetween;

// --- keys

int IndexOfPeople(SpeciesID species)
{
	// The place in this array is the number in the text keys, so the order has to stay: Elf is 1,
	// Feline is 5. For a people that isn't listed, the callers here get -1 and stay silent.
	static constexpr std::array peoples{SpeciesID::Halfrin, SpeciesID::Elf,    SpeciesID::Drokan,
	                                    SpeciesID::Slave,   SpeciesID::Zheral, SpeciesID::Feline};
	const auto place = std::ranges::find(peoples, species);
	return place == peoples.end() ? -1 : static_cast<int>(place - peoples.begin());
}

template <class Enum> static std::string TwoDigits(Enum value)
{
	const int number = static_cast<int>(value);
	return (number < 10 ? "0" : "") + std::to_string(number);
}

static bool HasText(const std::string &key) { return Global_DataSheetLoader::Instance().HasTextKey(key); }

static Keys LinesOf(const std::string &moment)
{
	Keys keys;
	// After each push_back keys.size() is the number of the next line, so the search runs _0, _1,
	// _2 and ends at the first missing text.
	for(std::string key = moment + "_0"; HasText(key); key = moment + "_" + std::to_string(keys.size()))
		keys.push_back(key);
	return keys;
}

Keys Loader::DialogKeyGenerate(const Data_Character &speaker, DialogPhase phase)
{
	const int people = IndexOfPeople(speaker.speciesID());
	// Phase 7 said by an elf gives DIALOG_0701, with the lines DIALOG_0701_0, DIALOG_0701_1 and so
	// on.
	return people < 0 ? Keys() : LinesOf("DIALOG_" + TwoDigits(phase) + TwoDigits(people));
}

Keys Loader::DialogKeyGenerate(CutSceneDialog scene)
{
	const char *hero = Party::is스칼렛() ? "S" : Party::is제이드() ? "J" : Party::is아이리스() ? "I" : "A";
	// The inner brackets join hero to a std::string first; without them two character pointers
	// would be added, which doesn't compile.
	return LinesOf("DIALOG_" + (hero + TwoDigits(scene)));
}

std::string Loader::DialogKeyGenerate(const Data_Character &speaker, SimpleDialogPhase phase)
{
	const int people = IndexOfPeople(speaker.speciesID());
	const std::string key = "SDIALOG_" + TwoDigits(phase) + TwoDigits(people);
	// A bark is a single text, so its key has no line number. With people at -1 the key above is
	// malformed and isn't looked up.
	return people >= 0 && HasText(key) ? key : "";
}

static Lines SaidBy(Data_Character *speaker, const Keys &keys)
{
	Lines lines;
	for(const std::string &key : keys)
		lines.emplace_back(new Data_Dialog(speaker, key));
	return lines;
}

// That one or one of those after it.
template <class Enum> static Enum OneOf(Enum first, int count = 2)
{
	// The upper end isn't drawn, so a count of 2 gives first or the phase after it. Variants must
	// be neighbours in the enum.
	return static_cast<Enum>(static_cast<int>(first) + RandomBetween(0, count));
}

// --- at the camp

static std::vector<Data_AllyCharacter *> GetAllies()
{
	std::vector<Data_AllyCharacter *> companions;
	for(Data_Character *member : Party::availableAllies())
		if(auto *companion = dynamic_cast<Data_AllyCharacter *>(member); companion && !member->IsPlayer())
			companions.push_back(companion);
	return companions;
}

// Goes by enum order: 노예_구매 and whatever stands before it count as being in bonds.
static bool IsFree(const Data_AllyCharacter &companion) { return companion.친밀도() > AllyFavorability::노예_구매; }

// Six phases follow each other: plain, with a bond, the same two beside an evil hero, and two of somebody in bonds.
static Phase ByFavour(const Data_AllyCharacter &companion, Phase plain)
{
	if(!IsFree(companion))
		return OneOf(static_cast<Phase>(static_cast<int>(plain) + 4));
	// The flags count as 0 or 1: a companion with a bond beside an evil hero gets plain + 1 + 2,
	// the fourth phase. In bonds the hero's tendency doesn't matter.
	const bool bond = companion.친밀도() > AllyFavorability::일반, evil = Party::성향::성향등급 < Tendency::냉혹한;
	return static_cast<Phase>(static_cast<int>(plain) + bond + 2 * evil);
}

Lines Loader::LoadDialog_AllCharacter(const LoadCharacterDialog &loadFunc)
{
	Lines lines;
	for(Data_AllyCharacter *companion : GetAllies())
		std::ranges::move(SaidBy(companion, loadFunc(*companion)), std::back_inserter(lines));
	return lines;
}

// choosePhase runs anew for each companion, so two of them may draw different variants of the same
// moment.
template <class Choose> static Lines AllSay(Choose choosePhase)
{
	return Loader::LoadDialog_AllCharacter(
	    [&](Data_AllyCharacter &each) { return Loader::DialogKeyGenerate(each, choosePhase(each)); });
}
// Nobody speaks of these in bonds.
static Lines TheFreeSay(Phase first, int count = 2)
{
	return Loader::LoadDialog_AllCharacter([&](Data_AllyCharacter &each) {
		return IsFree(each) ? Loader::DialogKeyGenerate(each, OneOf(first, count)) : Keys();
	});
}

Lines Loader::LoadDialog_휴식_수련() { return TheFreeSay(Phase::휴식_수련_기본1, 3); }
Lines Loader::LoadDialog_휴식_만찬대기() { return TheFreeSay(Phase::휴식_만찬_대기1); }
Lines Loader::LoadDialog_휴식_만찬(ConsumableID foodID)
{
	return AllSay([foodID](const Data_AllyCharacter &each) {
		return foodID == ConsumableID::정체불명의고기 ? OneOf(Phase::특수_정체불명고기_만찬1)
		                                              : ByFavour(each, Phase::휴식_만찬_기본);
	});
}
Lines Loader::LoadDialog_휴식_만찬굶음()
{
	return AllSay([](const auto &) { return OneOf(Phase::휴식_만찬_굶음1); });
}
Lines Loader::LoadDialog_휴식_기도()
{
	return AllSay([](const auto &each) { return ByFavour(each, Phase::휴식_기도_기본); });
}
Lines Loader::LoadDialog_휴식_치료()
{
	return AllSay([](const auto &each) { return ByFavour(each, Phase::휴식_치료_기본); });
}

// Leaves with the first companion whose favour is exactly one of the two stages, so a call loads
// one event at most. An elf at 노예_굴복 gets "BATTLEEVENT_002" and "1", which makes BATTLEEVENT_0021.
void Loader::대화이벤트체크_휴식진입()
{
	for(Data_AllyCharacter *companion : GetAllies()) {
		const AllyFavorability favour = companion->친밀도();
		const int people = IndexOfPeople(companion->speciesID());
		if(people < 0 || (favour != AllyFavorability::노예_구매 && favour != AllyFavorability::노예_굴복))
			continue;
		const char *moment = favour == AllyFavorability::노예_구매 ? "BATTLEEVENT_001" : "BATTLEEVENT_002";
		const Ref<Data_RootBattleEvent> event = new Data_RootBattleEvent(moment + std::to_string(people));
		return event->EventLoadImmediately(companion);
	}
}

// --- in the story

Lines Loader::LoadDialog_스토리리액션(DialogPhase first)
{
	if(first == Phase::스토리_귀환리액션1)
		return TheFreeSay(first);
	// 스토리_닥터전송리액션 is taken as it is, without a second variant; other phases draw between first and
	// the next.
	return AllSay([first](const auto &) { return first == Phase::스토리_닥터전송리액션 ? first : OneOf(first); });
}
Lines Loader::LoadDialog_노예_도망결심(Data_Character *slave)
{
	return SaidBy(slave, DialogKeyGenerate(*slave, OneOf(Phase::노예도망결심1)));
}
Lines Loader::LoadDialog_컷씬_메인다이얼로그(Data_Character *mainChar, CutSceneDialog cutscene)
{
	return SaidBy(mainChar, DialogKeyGenerate(cutscene));
}

// --- in one breath

static void AddBark(Lines &lines, Data_Character *speaker, SimpleDialogPhase phase)
{
	if(const std::string key = Loader::DialogKeyGenerate(*speaker, phase); !key.empty())
		lines.emplace_back(new Data_Dialog(speaker, key));
}

Lines Loader::LoadSimpleDialog_봉인()
{
	Lines lines;
	for(Data_AllyCharacter *companion : GetAllies())
		AddBark(lines, companion, OneOf(SimpleDialogPhase::본인봉인당함1));
	return lines;
}

// Last words, and somebody beside them who answers.
static void ShowFarewell(Data_Character &dying)
{
	Lines lines;
	AddBark(lines, &dying, SimpleDialogPhase::본인사망);
	if(lines.empty())
		return;
	// The first one on the same side who isn't the hero is asked, and the loop ends there even if
	// AddBark finds no text for them.
	for(Data_Character *each : Master_Combat::Datas::GetSameSideAvailable(dying.characterSide))
		if(each != &dying && !each->IsPlayer()) {
			AddBark(lines, each, OneOf(SimpleDialogPhase::동료사망1));
			break;
		}
	UI::Call_UIEvent(UIEventID::Combat_ShowSimpleDialogChain, lines);
}

// The dying speak if they aren't enemies, or if the fight is on a People tile. For other enemies
// the killer may speak instead: whoever acted in the parent entity, if on the ally side, one time
// in three.
void Loader::LoadSimpleDialog_사망(const ActiveEntity &action)
{
	const Ref<Data_Character> dying = action.주체캐릭터;
	const Ref<Data_CombatSet> &fight = Master_Combat::CombatInstance::_combatSet;
	if(!dying)
		return;
	if(dying->characterSide != CharacterSide::Enemy || (fight && fight->tileType == TileType::People))
		return ShowFarewell(*dying);
	const Ref<Data_Character> killer = action.parentEntity ? action.parentEntity->주체캐릭터 : nullptr;
	if(!killer || killer->characterSide != CharacterSide::Ally || RandomBetween(0, 3) != 0)
		return;
	Lines lines;
	AddBark(lines, killer.get(), OneOf(SimpleDialogPhase::본인치명막타1));
	// The Ref is captured by value because lines is gone when the delayed call runs, and the UI
	// gets just a raw pointer.
	if(!lines.empty())
		Global_AsyncDelegate::InvokeDelay(
		    [line = lines[0]] { UI::Call_UIEvent(UIEventID::Combat_ShowSimpleDialog, line.get()); }, 1);
}

// --- with a skill

using Skills = Global_SkillDialogLoader;

// The text isn't looked up as in AddBark, so a line passed here needs its SDIALOG_SKILL_ text.
static void Say(Data_Character *speaker, const std::string &line)
{
	const Ref<Data_Dialog> dialog = new Data_Dialog(speaker, "SDIALOG_SKILL_" + line);
	UI::Call_UIEvent(UIEventID::Combat_ShowSimpleDialog, dialog.get());
}

void Skills::Load쿠엔주문(Data_Character *speaker, int spellIndex)
{
	Say(speaker, "QUEN" + std::to_string(spellIndex));
}
void Skills::Load닥터스킬(Data_Character *speaker, int type) { Say(speaker, "DOCTOR" + std::to_string(type)); }
void Skills::Load크로이덴봉인(Data_Character *speaker)
{
	Lines lines = SaidBy(speaker, {"SDIALOG_SKILL_CROYDON0"});
	std::ranges::move(Loader::LoadSimpleDialog_봉인(), std::back_inserter(lines));
	UI::Call_UIEvent(UIEventID::Combat_ShowSimpleDialogChain, lines);
}

void Skills::OnSkill(const ActiveEntity &action)
{
	const ActiveEntityType skill = action.type;
	Data_Character *speaker = action.주체캐릭터.get();
	using enum ActiveEntityType;
	// The version is drawn from first up to, but not including, first + count: the row with 3 and
	// 4 gives CROYDON3 to CROYDON6.
	struct Row {
		ActiveEntityType skill;
		int oneIn; // times that it is used
		const char *line;
		int first = 0, count = 2; // of its versions
	};
	static constexpr Row rows[] = {
	    {Halfrin_위험수당, 1, "H"},
	    {Elf_바람의격노, 2, "E"},
	    {Drokan_인상찌푸리기, 10, "D"},
	    {Slave_사슬당기기, 2, "S"},
	    {Zheral_피묻은기도, 3, "Z"},
	    {Zheral_믿음의방패, 3, "Z"},
	    {Feline_숨통끊기, 3, "F"},
	    {Feline_정조준일격, 3, "F"},
	    {Croydon_망각의파동, 1, "CROYDON", 3, 4},
	    {Quen_개안, 1, "QUEN", 0, 1},
	    {Doctor_자가수리, 1, "DOCTOR", 0, 1},
	    {Doctor_정지장발사, 1, "DOCTOR", 1, 1},
	    {Doctor_지지모듈, 1, "DOCTOR", 2, 1},
	    {Doctor_정비모듈, 1, "DOCTOR", 3, 1},
	};
	if(skill == Croydon_허무의감옥)
		return Load크로이덴봉인(speaker);
	// Without data the skill falls through to the table, which has no row for it, so nothing is
	// said.
	if(skill == Quen_주문외우기 && action.EventCount() > 0 && action.GetData(0)) // she counts
		return Load쿠엔주문(speaker, action.GetData(0)->효과변화.before);
	const auto *row = std::ranges::find(rows, skill, &Row::skill);
	// With oneIn at 1 the draw can only be 0 and the line always comes; with 10 it comes about
	// once in ten uses.
	if(row != std::end(rows) && RandomBetween(0, row->oneIn) == 0)
		Say(speaker, row->line + std::to_string(RandomBetween(row->first, row->first + row->count)));
}

#include "run/combat_loop.h"

#include "campaign/artifacts.h"
#include "campaign/environment.h"
#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "characters/character_factory.h"
#include "characters/figure.h"
#include "characters/interpreter.h"
#include "core/constants.h"
#include "core/ids/artifact_id.h"
#include "core/ids/character_select_effect_type.h"
#include "core/ids/skill_id.h"
#include "core/scene_manager.h"
#include "core/sound.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/failure.h"
#include "run/combat.h"
#include "run/dialogue.h"
#include "skills/skill.h"
#include "story/mini_guides.h"
#include "story/talk_finder.h"

#include <algorithm>
#include <cstdlib>

using engine::Routine;
using UI = Global_UIEventSystem;
using Party = Global_CampaignData::캐릭터;

namespace Master_Combat {

using Instance = CombatInstance;
using Turns = std::vector<Ref<Data_Character>>;

// --- waits

bool Quiet::IsOver() { return !Dialogue::IsShowing() && !Global_GraphicInterpreter::IsBusy(); }
Pause::Pause(float seconds) : seconds(seconds) {}
bool Pause::IsOver() { return Global_GraphicInterpreter::IsInstant() || seconds.IsOver(); }

// What a listener fails at must not end the fight.
template <class Raiser, class... Args> static void Tell(Raiser raise, Args... args)
{
	engine::Guarded([&] { raise(args...); });
}
static void PlayItself(Data_Character &who)
{
	engine::Guarded([&] { who.AutoTurnPlay(); });
}

// --- whether it is over

bool Check_IsCombatEnd_And_난입()
{
	if(Global_SceneManager::isSceneChanging)
		return false;
	if(!Instance::_combatIsEnd && !Instance::PlayerIsDead()) {
		// Whoever breaks in stands in its place by the time the enemies are counted.
		if(Party::PlayerCharacter()->GetEffectValue(EffectID::Inv_몬스터난입) >= 1)
			Tell(Bus::CallOn몬스터난입체크);
		if(std::ranges::any_of(Instance::Enemies(),
		                       [](const Ref<Data_Character> &enemy) { return enemy && !enemy->IsDead(); }))
			return false;
	}
	Instance::SetAs전투종료And소모품사용가능상태();
	return true;
}

// --- long fights

int LastRoundBeforeLoss(int round)
{
	const int start = Hooked(CONST::STAMINA_PENALTY_TURN, Bus::CallOnCalc장기전시점);
	const int period = std::abs(Hooked(CONST::STAMINA_PENALTY_INTERVAL, Bus::CallOnCalc장기전주기));
	if(start >= round || period == 0)
		return start;
	return round + period - 1 - (round - start - 1) % period;
}

static void On장기전TurnStart()
{
	Data_Character *hero = Party::PlayerCharacter();
	if(Global_CampaignData::환경::is밤() && Global_CampaignData::유물::Get유물Value(ArtifactID::후안의맥주잔) >= 1)
		return Bus::CallOn후안의맥주잔발동();
	if(Global_CampaignData::스킬트리::IsAvailable(SkillID::Knight_위기극복))
		return;
	ActiveEntity::Create(hero, hero)->Add커스텀데이터(DataEntity::기력변동(-1))->ApplyDataAndGraphic();
}

static Routine StartRound()
{
	Global_CharacterDataGenerator::ForgetTheGone();
	UI::Call_UIEvent(UIEventID::Combat_RefreshTurnCount, ++Instance::_currentTurn);
	if(const int before = Instance::_currentTurn - 1; LastRoundBeforeLoss(before) != before)
		co_return;
	On장기전TurnStart();
	Global_CampaignData::환경::SpendCombatTurn();
	UI::Call_UIEvent(UIEventID::Combat_Show장기전연출);
	co_await Pause(2);
	Global_MiniGuideChecker::Check_On장기전돌입();
}

// --- who acts, and when

static bool MoveToFront(Turns &turns, Data_Character *who)
{
	const auto place = std::ranges::find(turns, who, &Ref<Data_Character>::get);
	if(place != turns.end())
		std::rotate(turns.begin(), place, place + 1);
	return place != turns.end();
}

// From the back; the quick come first.
static void OrderTurns(CharacterSide side, Turns &turns)
{
	const Places &places = Datas::GetSameSideAll(side);
	turns.assign(places.rbegin(), places.rend());
	for(Data_Character *each : Datas::GetSameSideAvailable(side))
		if(each->GetEffectValue(EffectID::Inv_빠른턴시작) >= 1)
			MoveToFront(turns, each);
	if(side == CharacterSide::Ally && Global_CampaignData::유물::Has유물(ArtifactID::비취우상))
		MoveToFront(turns, Party::PlayerCharacter());
}

std::vector<Data_Character *> ComingTurns()
{
	if(Datas::IsCombatEnd())
		return {};
	const bool isAllyTurn = Instance::_isAllyTurn;
	const Turns &running = isAllyTurn ? Instance::_alliesOnTurnStart : Instance::_enemiesOnTurnStart;
	Turns turns(std::ranges::find(running, Instance::_focusedCharacter), running.end());
	for(const bool ofAllies : {!isAllyTurn, isAllyTurn}) {
		if(Instance::_다음턴스킵됨 && ofAllies != isAllyTurn)
			continue;
		Turns later;
		OrderTurns(ofAllies ? CharacterSide::Ally : CharacterSide::Enemy, later);
		turns.insert(turns.end(), later.begin(), later.end());
	}
	std::vector<Data_Character *> coming;
	for(const Ref<Data_Character> &each : turns)
		if(each && each->IsAvailable() && !each->Is행동불가상태이상() && !std::ranges::count(coming, each.get()))
			coming.push_back(each.get());
	return coming;
}

// What may interrupt a side turn. Gone: the character itself; then its turn ends without its last events.
enum class Next { GoOn, Gone, SideEnds, FightEnds };

// Whether the turn is cut short here, by the end of the fight, or also by that of its character.
static bool IsOver(Next &next, const Data_Character *who = nullptr)
{
	if(who && who->IsDisposed())
		next = Next::Gone;
	else if(Check_IsCombatEnd_And_난입())
		next = Next::FightEnds;
	return next != Next::GoOn;
}
// Lets all of it be shown before that is asked, and then those who have broken in.
static Routine Settle(Next &next, const Data_Character *who = nullptr)
{
	co_await Quiet();
	if(!IsOver(next, who))
		co_await Quiet();
}

static bool SideWasEnded() { return std::exchange(Instance::_진영턴종료됨, false); }

// The player acts until the turn is ended. Somebody must answer: the panel, or whoever plays in its stead.
static Routine PlayedByUser(Ref<Data_Character> who, Next &next)
{
	while(next == Next::GoOn && !who->턴끝남()) {
		Global_GraphicInterpreter::SetWait();
		UI::Call_UIEvent(UIEventID::Combat_OpenActionUI, who.get());
		if(Global_GraphicInterpreter::IsInstant() && Global_GraphicInterpreter::IsBusy()) {
			if(!who->턴끝남())
				engine::LogError("nobody plays the turn of " + who->ToString());
			who->HandleAction_Stay();
			Global_GraphicInterpreter::CancelWait();
		}
		co_await Settle(next);
		if(next != Next::GoOn)
			co_return;
		Tell(Bus::CallOn전투행동_배틀이벤트체크, who.get());
		co_await Quiet();
		Tell(Bus::CallOn사망_배틀이벤트체크);
		co_await Settle(next);
	}
}

// The moment before an ally's or an enemy's own turn, up to its first action.
static Routine BeginTurn(Ref<Data_Character> who, Next &next)
{
	const bool isEnemy = who->characterSide == CharacterSide::Enemy;
	Instance::_focusedCharacter = nullptr;
	if(isEnemy) {
		Tell(Bus::CallOn개별턴시작전_배틀이벤트체크, who.get());
		co_await Quiet();
	}
	Tell(Bus::CallOn개별턴시작전처리, who.get());
	co_await Settle(next);
	if(next != Next::GoOn)
		co_return;
	Instance::_focusedCharacter = who;
	Tell(Bus::CallOn개별턴시작, who.get());
	co_await Settle(next, who.get());
	if(next != Next::GoOn)
		co_return;
	if(isEnemy)
		Tell(Bus::CallOn개별턴시작후_배틀이벤트체크, who.get());
	Tell(Bus::CallOn사망_배틀이벤트체크);
	co_await Settle(next);
	if(next == Next::GoOn)
		UI::Call_UIEvent(UIEventID::Combat_On캐릭터선택됨, who.get(), CharacterSelectEffectType::턴표시);
}

static Routine EndTurn(Ref<Data_Character> who, Next &next)
{
	const bool isEnemy = who->characterSide == CharacterSide::Enemy;
	if(!isEnemy)
		UI::Call_UIEvent(UIEventID::Combat_CloseAllActionUI);
	UI::Call_UIEvent(UIEventID::Combat_On캐릭터선택끝남, who.get());
	if(Instance::_진영턴종료됨) {
		next = Next::SideEnds;
		co_return;
	}
	if(IsOver(next, who.get()))
		co_return;
	co_await Quiet();
	Tell(Bus::CallOn개별턴종료, who.get());
	co_await Settle(next);
	if(isEnemy || next != Next::GoOn)
		co_return;
	Tell(Bus::CallOn사망_배틀이벤트체크);
	co_await Settle(next);
}

// An enemy that was set up to do so acts again.
static Routine ActAgain(Ref<Data_Character> who)
{
	if(who->Is행동불가상태이상()) {
		co_await Pause(1);
		co_return;
	}
	who->AddTurnCount();
	PlayItself(*who);
}

static Routine EnemyActs(Ref<Data_Character> who, Next &next)
{
	PlayItself(*who);
	co_await Quiet();
	if(who->HasEffect(EffectID::재빠른)) {
		if(IsOver(next, who.get()))
			co_return;
		co_await Quiet();
		co_await ActAgain(who);
		co_await Quiet();
	}
	Tell(Bus::CallOn길리아전용페이즈_배틀이벤트체크, who.get());
	co_await Quiet();
	while(who->GetEffectValue(EffectID::Inv_연속행동) >= 1) {
		if(IsOver(next))
			co_return;
		who->ActMyself()->Add효과제거(EffectID::Inv_연속행동)->ApplyDataAndGraphic();
		co_await ActAgain(who);
		Tell(Bus::CallOn길리아전용페이즈_배틀이벤트체크, who.get());
		co_await Quiet();
	}
}

static Routine OwnTurn(Ref<Data_Character> who, Next &next)
{
	co_await BeginTurn(who, next);
	if(next != Next::GoOn)
		co_return;
	if(who->Is행동불가상태이상())
		co_await Pause(1);
	else if(who->characterSide == CharacterSide::Enemy)
		co_await EnemyActs(who, next);
	else if(who->row.playedByUser)
		co_await PlayedByUser(who, next);
	else
		PlayItself(*who);
	if(who->characterSide == CharacterSide::Enemy && next == Next::GoOn) {
		Tell(Bus::CallOn사망_배틀이벤트체크);
		co_await Quiet();
		if(Instance::_combatIsEnd) // somebody gave up: also if this one fell as it struck, nothing else is told
			IsOver(next);
	}
	if(next == Next::GoOn)
		co_await EndTurn(who, next);
	else
		UI::Call_UIEvent(UIEventID::Combat_On캐릭터선택끝남, who.get());
}

// Says whether the fight is over. Whoever joins the list in the meantime acts in the same turn.
static Routine SideTurn(CharacterSide side, bool &fightEnds)
{
	if(std::exchange(Instance::_다음턴스킵됨, false))
		co_return;
	Instance::_focusedCharacter = nullptr;
	Instance::_isAllyTurn = side == CharacterSide::Ally;
	Instance::_진영턴종료됨 = false;
	fightEnds = true; // wherever this ends before its last event
	Tell(Bus::CallOn팀별턴시작전_배틀이벤트체크, side);
	co_await Quiet();
	if(Check_IsCombatEnd_And_난입())
		co_return;
	Tell(Bus::CallOn팀별턴시작, side);
	co_await Quiet();
	if(Check_IsCombatEnd_And_난입())
		co_return;
	co_await Quiet();

	Turns &turns = side == CharacterSide::Ally ? Instance::_alliesOnTurnStart : Instance::_enemiesOnTurnStart;
	OrderTurns(side, turns);
	for(std::size_t i = 0; i < turns.size(); ++i) {
		const Ref<Data_Character> who = turns[i];
		Next next = Next::GoOn;
		if(who && !who->IsDisposed())
			co_await OwnTurn(who, next);
		if(next == Next::FightEnds)
			co_return;
		if(next != Next::Gone && SideWasEnded())
			break;
	}
	fightEnds = false;
	Tell(Bus::CallOn팀별턴종료, side);
}

// --- the whole fight

static Routine Rounds()
{
	for(;;) {
		co_await StartRound();
		Tell(Bus::CallOn전체턴시작);
		if(Check_IsCombatEnd_And_난입())
			co_return;
		co_await Quiet();
		for(const CharacterSide side : {CharacterSide::Ally, CharacterSide::Enemy}) {
			bool fightEnds = false;
			co_await SideTurn(side, fightEnds);
			if(fightEnds || Check_IsCombatEnd_And_난입())
				co_return;
			co_await Quiet();
		}
		Tell(Bus::CallOn전체턴종료);
		if(Check_IsCombatEnd_And_난입())
			co_return;
		co_await Quiet();
	}
}

// From the first turn on, until it is decided.
static Routine Fight()
{
	Tell(Bus::CallOn전투시작);
	co_await Quiet();
	Global_MiniGuideChecker::Check_OnCombatStart();
	co_await Rounds();
}

static Routine EndFight()
{
	Tell(Bus::CallOn전투종료전_배틀이벤트체크);
	co_await Quiet();
	if(Global_CampaignData::월드::CurrentCombatIsLastBoss())
		Tell(Bus::CallOn마지막전투종료);
	Tell(Bus::CallOn전투종료);
	co_await Quiet();
	co_await Pause(0.8f); // for the last one to fall
	전투종료처리();
}

static Routine CombatRoutine()
{
	Sound_Combat::Instance->PlayEnvironment_BeforeBattleEvent();
	Tell(Bus::CallOn전투시작전_초기화);
	Tell(Bus::CallOn전투시작전_배틀이벤트체크);
	co_await Quiet();
	if(Instance::_combatIsEnd) {
		전투종료처리(); // talked out of it
		co_return;
	}
	Instance::_전투없이평화적으로끝남 = false;
	for(const Data_Character *enemy : Datas::GetSameSideAvailable(CharacterSide::Enemy))
		if(enemy->graphic)
			enemy->graphic->SetDirection(CharacterSide::Enemy); // seen as such from now on
	Sound_Combat::Instance->PlayBattleBgm();
	co_await Pause(0.3f);
	if(Global_CampaignData::월드::CurrentCombatIsLastBoss())
		Tell(Bus::CallOn마지막전투시작);
	co_await Fight();
	co_await EndFight();
}

// Where the run was left in a talk. After some answers there is still somebody to fight: that begins like any fight,
// with nothing left on the party from before.
static Routine TalkRoutine(std::string key)
{
	if(key.empty())
		Instance::SetAs전투종료And소모품사용가능상태();
	else
		Global_PossibleDLEventFinder::FindAndShowDLEvent_FromRootDL(key);
	co_await Quiet();
	if(!Check_IsCombatEnd_And_난입()) {
		for(const Ref<Data_Character> &member : Party::allies())
			if(member)
				member->ForgetFight();
		co_await Fight();
	}
	co_await EndFight();
}

// None of these outlives the scene of the fight.
static std::vector<engine::RoutineHandle> routines;

engine::RoutineHandle RunInCombat(Routine routine)
{
	std::erase_if(routines, [](const engine::RoutineHandle &each) { return !each->IsRunning(); });
	return routines.emplace_back(Global_AsyncDelegate::StartRoutineDelegate(std::move(routine)));
}

void StartCombat() { RunInCombat(CombatRoutine()); }
void ResumeTalk(const std::string &key) { RunInCombat(TalkRoutine(key)); }

void StopCombat()
{
	for(const engine::RoutineHandle &routine : std::exchange(routines, {}))
		Global_AsyncDelegate::StopRoutineDelegate(routine);
	Global_GraphicInterpreter::CancelWait(); // nobody waits any more
	Instance::_cutSceneResultKey.clear();    // nor would another fight have come to that
}

}

/*
 * Leads a run from its start or its save through fights, camps and floors to its end, mostly by
 * raising the event that changes the scene. The steps that can be replaced are function objects,
 * bound at the bottom to the functions above them, and steps call one another through these. The
 * flag campaignEnding ties them together: EndRun raises it, ForgetCampaign lowers it, and steps
 * that would lead onward test it first. Going up a floor and reporting the end are routines that
 * wait for the account to answer before they change the run or its save.
 */
#include "run/run_steps.h"

#include "campaign/account.h"
#include "campaign/campaign.h"
#include "campaign/modifiers.h"
#include "campaign/options.h"
#include "campaign/party.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "characters/character_factory.h"
#include "core/constants.h"
#include "core/failures.h"
#include "core/ids/ending_type.h"
#include "core/ids/record_type.h"
#include "core/local_save.h"
#include "core/popup_data.h"
#include "core/random.h"
#include "core/run_save.h"
#include "core/scene_manager.h"
#include "core/text.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/log.h"
#include "engine/storage/player_data.h"
#include "events/in_world_events.h"
#include "online/network_event.h"
#include "run/combat.h"
#include "run/combat_loop.h"
#include "run/dice.h"
#include "run/random_event.h"
#include "run/random_event_generator.h"
#include "run/scene_master.h"
#include "run/world_scene.h"
#include "story/endings.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <memory>

using namespace Global_CampaignData;
using Save = Global_CampaignSaveLoadHelper;
using UI = Global_UIEventSystem;

// Stays up from the first call of EndRun until ForgetCampaign, across the waiting for the account
// and the score window.
static bool campaignEnding = false;
bool RunSteps::IsCampaignEnding() { return campaignEnding; }

static void GoTo(SceneType scene) { UI::Call_UIEvent(UIEventID::Global_씬이동, scene); }

// --- a run begins, or goes on

void RunSteps::ForgetCampaign()
{
	// Clears what is held in memory. Deleting the save is a step of its own, in ForgetSave.
	ResetCampaignData();
	Global_CharacterDataGenerator::ForgetTheGone();
	campaignEnding = false;
}

void RunSteps::BeginCampaign(const Data_CampaignOption &option, const Data_StartQuestionOption &answers, int dodgeCount)
{
	// The old run goes before the streams are set up, and the streams before the new campaign is
	// made, so anything drawn while making it comes from fresh ones.
	DeleteCampaign();
	ForgetCampaign();
	Global_Random::Init();
	CreateNewCampaign(option, answers, dodgeCount);
	월드::SetFloor(option.campaignMode == CampaignMode::튜토리얼 ? 0 : 1);
	GoTo(SceneType::World);
}

// Prepares what was going on when the run was saved, and says where.
static SceneType SceneOf(std::string_view state)
{
	// The state is a number, then optionally a colon and details. "3:abc" gives 3 and "abc"; a
	// bare "3" gives 3 and an empty rest, because both positions are capped at the length and
	// substr would throw beyond it.
	const std::size_t end = std::min(state.find(':'), state.size());
	const std::string_view what = state.substr(std::min(end + 1, state.size()));
	switch(static_cast<PlayStateType>(ToInt(state.substr(0, end)))) {
	case PlayStateType::대기_주사위굴리기전:
		DeserializeWait(what);
		return SceneType::World;
	case PlayStateType::주사위굴림:
		DeserializeRoll(what);
		return SceneType::World;
	case PlayStateType::이동중:
		DeserializeMove(what);
		return SceneType::World;
	case PlayStateType::전투진입:
		월드::PrepareCombatSet(what);
		return SceneType::Combat;
	case PlayStateType::타일이벤트중_휴식:
		월드::PrepareOnlyRest();
		return SceneType::Combat;
	case PlayStateType::타일이벤트중_전투씬:
		Master_Combat::PrepareAftermath(what);
		return SceneType::Combat;
	default:
		throw TarselStringParseException("nothing goes on from here: " + std::string(state));
	}
}

// Everything is as it was when the run was saved, in the scene that is named.
static SceneType Restore()
{
	RunSteps::ForgetCampaign();
	const std::string state = LoadLastCampaign();
	try {
		return SceneOf(state);
	} catch(...) {
		RunSteps::ForgetCampaign(); // nothing is there by halves
		throw;
	}
}

bool RunSteps::ContinueCampaign()
{
	if(!Save::IsFlag(SaveFlagKey::is진행중캠페인존재))
		return false;
	// Restore has finished, or thrown, before the event is raised, so a run that can't be restored
	// starts no change of scene.
	GoTo(Restore());
	return true;
}

void RunSteps::TryCampaign()
{
	// Puts the account back when the function is left, also by an exception. It is declared before
	// the transaction and so destroyed after it: Nobody is still in place while the transaction
	// closes without a commit.
	struct Unnoticed {
		~Unnoticed() { CampaignAccount::Instance = account; }
		CampaignAccount *const account = std::exchange(CampaignAccount::Instance, CampaignAccount::Nobody);
	} const unnoticed;
	const engine::KeyValueStore::Transaction trial(engine::Store()); // or it would count as one more load
	// Only whether this throws matters; the scene is ignored. Restoring first forgets the run in
	// memory, so this isn't to be called while one is being played.
	Restore();
	ForgetCampaign();
}

// --- out of a fight, and out of a camp

static void FinishFight(bool 씬이동포함)
{
	if(campaignEnding)
		return;
	// Outside the combat scene there is no fight to clear away, and only the change of scene may
	// be left to do.
	if(Global_SceneManager::CurrentScene() == SceneType::Combat) {
		Master_Combat::GlobalCommand::DisposeCombat();
		캐릭터::OnTileEventEnd(true, true);
	}
	if(씬이동포함)
		GoTo(SceneType::World);
}

void RunSteps::휴식완료처리(bool 전투를했었음, bool 다음층으로)
{
	if(campaignEnding)
		return;
	// After a fight, FinishFight has already ended the tile event, so only standing up is
	// repeated. A rest without a fight has to end it here.
	if(전투를했었음)
		캐릭터::StandUp(); // again: since the fight's end the bag was open
	else
		캐릭터::OnTileEventEnd(false, false);
	if(다음층으로)
		층완료처리(월드::CurrentFloor() + 1);
	else
		GoTo(SceneType::World);
}

// --- to the next floor

static engine::Routine FinishFloor(int next)
{
	const Ref<WaitForNetworkEvent> answer = new WaitForNetworkEvent;
	CampaignAccount::Instance->OnNextFloor(월드::CurrentFloor(),
	                                       [answer](bool success, int error) { answer->Callback(success, error); });
	co_await answer;
	// The run may have ended during the wait, so the flag is tested again. On a failed answer the
	// party stays on its floor, and nothing is uploaded or changed.
	if(campaignEnding || answer->ShowFailure())
		co_return;
	// Taken before SetFloor, while the finished floor is still the current one.
	UploadCampaignRecord(GetCampaignRecord(RecordType::OnGoing, EndingType::None), nullptr, false);
	월드::SetFloor(next);
	// From the world, the same scene is loaded again. This doesn't pass through ChangeScene, so
	// the fade, the pause and the clearing of the old floor are done by hand.
	if(Global_SceneManager::CurrentScene() == SceneType::World) {
		UI::Call_UIEvent(UIEventID::Global_암전);
		co_await engine::Seconds(1);
		월드::Debug_DestroyCurrentFloor();
		Global_SceneManager::SceneMaster::DebugOnly::ReloadWorldScene();
	} else if(Global_SceneManager::CurrentScene() == SceneType::Combat) {
		GoTo(SceneType::World);
	}
}

static void GoToFloor(int 다음층)
{
	if(campaignEnding)
		return;
	if(!월드::HasFloor(다음층)) // there is nothing above the last one
		return RunSteps::캠페인종료처리(RecordType::Clear, EndingType::None);
	Global_AsyncDelegate::StartRoutineDelegate(FinishFloor(다음층));
}

// --- to the end

static void GoToTitle()
{
	// No other scene follows here whose master could forget the run.
	if(Global_SceneManager::CurrentScene() == SceneType::Title)
		RunSteps::ForgetCampaign();
	else
		GoTo(SceneType::Title); // whose master forgets it; until then the scene still speaks of the run
}

static void ForgetSave()
{
	Save::DeleteLastCampaignData();
	Global_LocalSaveLoadHelper::DeleteRandomSeedData();
	Save::WriteFile();
}

static void EndTutorial()
{
	// The listener is told while the run is still there. Both ways out of the tutorial come
	// through here, so leaving for the title drops its save, unlike in other modes.
	RunSteps::튜토리얼종료처리();
	ForgetSave();
	GoToTitle();
}

static engine::Routine ReportEnd(RecordType type, engine::Json record)
{
	const Ref<WaitForNetworkEvent> answer = new WaitForNetworkEvent;
	// Shared between the routine and the callback. The result has to be stored before answer is
	// called back, since that lets the routine go on and read it.
	const auto kept = std::make_shared<engine::Json>();
	CampaignAccount::Instance->OnCampaignEnd(record, [=](bool success, int error, const engine::Json &result) {
		*kept = result;
		answer->Callback(success, error);
	});
	co_await answer;
	// The save is deleted only after a good answer; on a failure the run stays on the device.
	if(answer->ShowFailure())
		co_return;
	{ // one or the other is on the device: the run, or its record
		engine::KeyValueStore::Transaction end(engine::Store());
		ForgetSave();
		UploadCampaignRecord(*kept, nullptr, true);
		if(type == RecordType::Clear) {
			using Local = Global_LocalSaveLoadHelper;
			// Clearing level 3 stores 4.
			if(캠페인모드 == CampaignMode::시련의탑)
				Local::SetRecentShowedCampaignLevel(시련::CurrentAdvValue() + 1);
			Local::SetUserReviewStatus(Local::UserReviewStatus::NeedToShow);
		}
		end.Commit();
	}
	const Ref<WaitForNetworkEvent> profile = new WaitForNetworkEvent;
	CampaignAccount::Instance->ReloadProfile([profile](bool success, int error) { profile->Callback(success, error); });
	co_await profile;
	// Only giving up leads to the title from here. Other ends have the score window open, and
	// Confirm goes on from there.
	if(!profile->ShowFailure() && type == RecordType::GiveUp)
		GoToTitle();
}

static void ShowEnding(const Data_EndingParameter &ending)
{
	UI::Call_UIEvent(UIEventID::Combat_LoadEndingScene, ending, GoToTitle);
}

// The score was read.
static void Confirm(RecordType type, const Data_EndingParameter &ending, bool wasSeenBefore)
{
	// An ending is shown only for a clear that happened outside the world scene. If it was seen
	// before, a popup offers to skip it.
	if(type != RecordType::Clear || Global_SceneManager::CurrentScene() == SceneType::World)
		GoToTitle();
	else if(wasSeenBefore)
		UI::Call_UIEvent(UIEventID::Share_OpenYesNoPopUp,
		                 Data_YesNoPanel(
		                     "UI_NOTICE_SKIPENDING", GoToTitle, [ending] { ShowEnding(ending); }, true));
	else
		ShowEnding(ending);
}

static void EndRun(RecordType type, EndingType ending)
{
	// The first end counts: any later call returns here, whatever its type, so a run is reported
	// once.
	if(std::exchange(campaignEnding, true))
		return;
	if(캠페인모드 == CampaignMode::튜토리얼)
		return EndTutorial();
	UI::Call_UIEvent(UIEventID::Share_CloseRandomEventUI);
	if(type != RecordType::GiveUp) {
		CampaignAccount::Instance->UpdateCollection();
		Bus::CallOn캠페인종료();
		if(type == RecordType::Clear)
			Bus::CallOn클리어();
		Bus::CallOn캠페인종료처리완료();
	}
	using Endings = Global_EndingConditionChecker;
	// Asked before this ending can be shown, and handed on to the score window. An ending without
	// a code never counts as seen.
	const bool wasSeenBefore = !Endings::Code(ending).empty() && Endings::Is이엔딩본적있음(ending);
	const Data_EndingParameter parameter{ending, 캐릭터::PlayerCharacter()->characterID(), 캐릭터::성향::PlayerVp(),
	                                     !Endings::목걸이있음_스칼렛()};
	// The record and the parameter are taken now, because the window and the report use them
	// later, when the run may be forgotten.
	engine::Json record = GetCampaignRecord(type, ending);
	if(type != RecordType::GiveUp)
		UI::Call_UIEvent(
		    UIEventID::Share_OpenScoreUI, [=] { Confirm(type, parameter, wasSeenBefore); }, type == RecordType::Clear);
	Global_AsyncDelegate::StartRoutineDelegate(ReportEnd(type, std::move(record)));
}

void RunSteps::단순타이틀로가기()
{
	if(캠페인모드 == CampaignMode::튜토리얼)
		return EndTutorial();
	GoToTitle();
}

// --- the steps that may have a stand-in

decltype(RunSteps::전투완료처리) RunSteps::전투완료처리 = FinishFight;
// The arguments say that there was a fight and that the next floor follows, so the party only
// stands up before going on.
decltype(RunSteps::캠프) RunSteps::캠프 = [] { Master_Combat::Rest(false, [] { 휴식완료처리(true, true); }); };
decltype(RunSteps::층완료처리) RunSteps::층완료처리 = GoToFloor;
decltype(RunSteps::랜덤이벤트) RunSteps::랜덤이벤트 = [](int eventIndex, std::function<void()> onEnd) {
	OpenRandomEvent(Global_RandomEventGenerator::GetNewRandomEvent(eventIndex), std::move(onEnd));
};
decltype(RunSteps::캠페인종료처리) RunSteps::캠페인종료처리 = EndRun;
// Does nothing until a listener is put in. EndTutorial calls it without a test, and an empty
// std::function would throw.
decltype(RunSteps::튜토리얼종료처리) RunSteps::튜토리얼종료처리 = [] {};

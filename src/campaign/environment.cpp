/*
 * Keeps the clock, the weather and the wait for the next camp in one shared state. Hours go
 * through SpendTime into SetCurrentTime, which starts new days and tells the listeners. Turns go
 * through SpendTurn, which worsens the weather once the party has spent long enough on a floor.
 * The two are counted apart, and sleeping spends both.
 */
#include "campaign/environment.h"

#include "campaign/artifacts.h"
#include "campaign/modifiers.h"
#include "campaign/party.h"
#include "campaign/saved_text.h"
#include "campaign/statistics.h"
#include "campaign/world.h"
#include "core/constants.h"
#include "core/failures.h"
#include "core/ids/adversity_type.h"
#include "core/ids/artifact_id.h"
#include "core/ids/floor_theme.h"
#include "core/ids/magna_carta_id.h"
#include "core/ids/scene_type.h"
#include "core/ids/tile_type.h"
#include "core/run_save.h"
#include "core/scene_manager.h"
#include "core/sound.h"
#include "core/text.h"
#include "core/ui_event_id.h"
#include "engine/log.h"
#include "events/in_world_events.h"
#include "run/combat_set.h"
#include "story/mini_guides.h"

#include <algorithm>

using 환경 = Global_CampaignData::환경;
using Effects = Global_CampaignData::캐릭터::전역효과;
using UI = Global_UIEventSystem;

namespace {
struct State {
	int turn = 0, hour = 0, weather = 0, restCooldown = 0, hoursSinceStart = 0;
} state;
}

static bool IsAlwaysNight() { return Global_CampaignData::유물::Has유물(ArtifactID::랭크9단계); }
static bool IsInWorld() { return Global_SceneManager::CurrentScene() == SceneType::World; }

// --- the clock

int 환경::currentTime() { return 월드::현재테마() == FloorTheme::시설_진 ? 0 : state.hour; }
// 10 is an hour of the night, so the picture stays dark under the artifact while currentTime goes
// on counting.
int 환경::currentTimeForGraphic() { return IsAlwaysNight() ? 10 : currentTime(); }
int 환경::currentTurn() { return state.turn; }
int 환경::timeAfterSleep() { return state.hoursSinceStart; }
int 환경::휴식쿨타임() { return state.restCooldown; }

// Hours 0 to 5 are day, 6 and 7 evening, 8 and later night. The artifact makes every hour night,
// so exactly one of the three checks holds at a time.
bool 환경::Check_Is낮(int time) { return !IsAlwaysNight() && time < 6; }
bool 환경::Check_Is저녁(int time) { return !IsAlwaysNight() && (time == 6 || time == 7); }
bool 환경::Check_Is밤(int time) { return IsAlwaysNight() || time > 7; }

void 환경::SetCurrentTime(int targetValue)
{
	// These are read before the loop lowers the target and the hour changes. From hour 10, a
	// target of 14 means 4 hours passed, one new day and hour 2.
	const int before = currentTime(), passed = targetValue - before;
	const bool wasNight = is밤();
	// Each midnight that is passed starts a day of its own, so a long jump raises the event
	// several times. The stored hour is still the old one while its listeners run.
	for(; targetValue >= CONST::DAY_LENGTH; targetValue -= CONST::DAY_LENGTH) {
		누적기록::AddDate(1);
		Bus::CallOn하루시작();
		if(IsInWorld())
			UI::Call_UIEvent(UIEventID::World_Open몇일째, 누적기록::campaignDate() + 1);
		else
			needToShow몇일째 = true;
	}
	state.hour = targetValue;
	Bus::CallOn시간흐름(passed);
	UI::Call_UIEvent(UIEventID::WorldCombat_On시간변동);
	// Only a change between night and the rest goes further; day turning into evening stops here.
	// The sound belongs to nightfall, the new tile images to both directions.
	if(wasNight == is밤())
		return;
	if(!wasNight && IsInWorld())
		Sound_World::Instance->Play(Sound_World::낮to밤, SoundPlayOption::FadeBGM);
	UI::Call_UIEvent(UIEventID::World_타일이미지새로고침);
}

void 환경::SpendTime(int amount)
{
	휴식쿨감소(amount);
	state.hoursSinceStart += amount;
	SetCurrentTime(currentTime() + amount);
	Effects::Refresh암전();
	Global_MiniGuideChecker::Check_OnSpendTime();
}

void 환경::휴식쿨감소(int amount) { state.restCooldown = std::max(state.restCooldown - amount, 0); }
void 환경::OnRestEnd() { state.restCooldown = CONST::COOLTIME_REST; }

void 환경::SleepTime()
{
	SpendTurn(1);
	SpendTime(4);
	// The cooldown is set last, or the four hours slept would already be taken off it.
	OnRestEnd();
}

TileType 환경::AtThisTime(TileType type)
{
	if(!is밤())
		return type;
	return type == TileType::Monster ? TileType::HardMonster : IsHard(type) ? TileType::UltraMonster : type;
}

// --- the weather

int 환경::기상효과상태()
{
	// The stored weather is left alone, so it is back as soon as the fight with an elite or boss
	// is over.
	if(Global_SceneManager::CurrentScene() == SceneType::Combat)
		if(const Data_CombatSet *fight = 월드::currentCombatSet(); fight && IsEliteOrBoss(fight->tileType))
			return 0;
	return state.weather;
}

void 환경::SpendWorldTurn(bool spendTime)
{
	SpendTurn(1);
	if(spendTime)
		SpendTime(1);
}

void 환경::SpendTurn(int amount)
{
	const int before = state.turn, floor = 월드::CurrentFloor();
	state.turn += amount;
	if(floor < 2 || floor > 6)
		return;

	// The turns with which it gets bad and worse, two later on even floors.
	int bad = 6, worse = 10;
	// On floor 4 with the first case, 4 and 6 become 6 and 8, and the artifact below brings them
	// to 5 and 6.
	if(시련::CheckExist(AdversityType::기상효과강화) || 대헌장::CheckExist(MagnaCartaID::기상효과강화_소))
		bad = 4, worse = 6;
	else if(대헌장::CheckExist(MagnaCartaID::기상효과강화_중))
		bad = 3, worse = 4;
	if(floor % 2 == 0)
		bad += 2, worse += 2;
	if(유물::Has유물(ArtifactID::랭크10단계))
		bad -= 1, worse -= 2;

	// Comparing the turns before and after makes a threshold count once, when it is crossed. Worse
	// is tested first because one step can cross both: on floor 3 with 기상효과강화_중 and the artifact
	// both lie at 2, and the weather goes straight to 2.
	if(before < worse && state.turn >= worse)
		state.weather = 2;
	else if(before < bad && state.turn >= bad)
		state.weather = 1;
	else
		return;
	Effects::Refresh기상효과(floor, state.weather);
}

void 환경::OnNextFloor()
{
	state.turn = state.weather = 0;
	Effects::DeleteAll기상효과();
	Effects::Refresh암전(); // in the depths of the facility it is day
}

// --- the module

void 환경::OnCreateNewCampaign()
{
	// The reset clears the whole state, so the first cooldown has to be set after it.
	OnResetCampaignData();
	state.restCooldown = 8;
	needToShow몇일째 = true;
}

void 환경::SaveCurrentState()
{
	Global_CampaignSaveLoadHelper::Save(
	    SaveDataKey::환경,
	    Join({state.hour, state.turn, state.weather, state.restCooldown, state.hoursSinceStart}, ','));
}

void 환경::LoadLastCampaign()
{
	const std::string text = LoadSlot(SaveDataKey::환경);
	const SavedFields fields(text, ',', 3, 5);
	state.hour = fields.Int(0, 0, CONST::DAY_LENGTH - 1);
	state.turn = fields.Int(1);
	state.weather = fields.Int(2, 0, 2);
	state.restCooldown = state.hoursSinceStart = 0;
	try {
		if(fields.Count() == 5) { // older saves have less
			// Both numbers are read before either is stored, so if one can't be parsed, both stay
			// 0. The three fields above lie outside the try, and a failure there leaves the
			// function.
			const int hours = fields.Int(4);
			state.restCooldown = fields.Int(3);
			state.hoursSinceStart = hours;
		}
	} catch(const TarselStringParseException &) {
		engine::LogError("the rest in \"" + text + "\" is no number, and counts as none");
	}
	needToShow몇일째 = true;
}

void 환경::OnResetCampaignData() { state = {}; }

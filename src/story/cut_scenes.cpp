/*
 * Picks the scene that precedes a fight and plays scenes by key. Play looks up the key's stage
 * direction, holds quick battle off while the scene runs, and switches it on again afterwards.
 */
#include "story/cut_scenes.h"

#include "account/settings.h"
#include "campaign/party.h"
#include "campaign/statistics.h"
#include "campaign/world.h"
#include "core/ui_event_id.h"
#include "engine/log.h"
#include "story/endings.h"
#include "story/stage_directions.h"

using UI = Global_UIEventSystem;
using 설정 = Global_UserData::설정;
using namespace Global_CampaignData;

// Whoever wears the necklace remembers that somebody stood before the slayer earlier that week.
std::string_view CutScene::BeforeFight()
{
	const bool remembers = 캐릭터::is스칼렛() && 월드::CurrentCombatSetKey() == "BATTLESET_5600" &&
	                       Global_EndingConditionChecker::목걸이있음_스칼렛() && 누적기록::campaignDate() < 5;
	return remembers ? "GILIAPASS" : "";
}

// The key is taken by value, so the coroutine has its own copy while suspended.
engine::Routine CutScene::Play(std::string key)
{
	const StageDirection *direction = Members<StageDirection>::Find(key);
	// Leaves before any setting is changed.
	if(!direction || !direction->scene) {
		engine::LogError("nobody stages " + key);
		co_return;
	}
	설정::DisableQuickBattle_ForCutscene();
	UI::Call_UIEvent(UIEventID::Combat_SetActiveFastBtnForCutScene, key != "GILIAPASS" && key != "GILIANUMAN");
	// A failing scene is only logged, so that the restoring calls below still run.
	try {
		co_await direction->scene(false);
	} catch(const std::exception &failure) {
		engine::LogException(failure);
	}
	UI::Call_UIEvent(UIEventID::Combat_SetActiveFastBtnForCutScene, true); // as in every fight
	설정::EnableQuickBattle_ForCutscene();
}

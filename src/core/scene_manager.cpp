/*
 * Drops the old scene's UI commands before the next scene loads, and counts the living holds while
 * telling listeners of each.
 */
#include "core/scene_manager.h"

#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/stage.h"

void Global_SceneManager::LoadSceneAsync(const std::string &sceneName)
{
	Global_UIEventSystem::Clear_SceneLocalUIEvent();
	engine::Stage::LoadScene(sceneName);
}

SceneHold::SceneHold(Reason reason) : reason(reason), wait(new WaitForEvent)
{
	++living;
	waiting += reason == SomebodyWaits;
	Global_UIEventSystem::Call_UIEvent(UIEventID::Global_씬이동대기, wait.get());
}

SceneHold::~SceneHold()
{
	// Lowered before the call, so that listeners no longer count this hold.
	--living;
	waiting -= reason == SomebodyWaits;
	Global_UIEventSystem::Call_UIEvent(UIEventID::Global_씬이동대기해제, wait.get());
}

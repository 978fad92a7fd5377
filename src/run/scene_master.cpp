/*
 * Opens a scene when it starts and closes it when another is asked for. Requests arrive as events:
 * ChangeScene notes the target and starts one routine, which waits for the locks, says farewell,
 * fades out and loads the target after a delay. Until the farewell a new request can still replace
 * the target; from then on it is refused.
 */
#include "run/scene_master.h"

#include "core/enum_names.h"
#include "core/sound.h"
#include "core/ui_event_id.h"
#include "engine/failure.h"
#include "events/in_world_events.h"

using SceneMaster = Global_SceneManager::SceneMaster;

static std::string PresentMaster() { return "Master_" + NameOrNumber(Global_SceneManager::CurrentScene()); }

void SceneMaster::OnCreate()
{
	using Bus = Global_UIEventSystem;
	Bus::Register_UIEvent(UIEventID::Global_씬이동대기, this,
	                      [this](WaitForEvent *wait) { _sceneLocks.push_back(wait); });
	Bus::Register_UIEvent(UIEventID::Global_씬이동대기해제, this, [this](WaitForEvent *wait) {
		wait->End();
		// Change walks by index, so erasing meanwhile would move the next lock into a place
		// already passed, and it would not be waited for.
		if(!IsWaitingSceneChange()) // a change that walks the list passes over what has ended
			std::erase(_sceneLocks, wait);
	});
	Bus::Register_UIEvent(UIEventID::Global_씬이동, this, &SceneMaster::ChangeScene);
	Bus::Register_UIEvent(UIEventID::Global_씬이동차단, this, [] { isSceneChanging = true; });
	isSceneChanging = false;
}

void SceneMaster::OnStart()
{
	if(CurrentScene() == SceneType::Entry)
		return;
	engine::Log("Scene EntryPoint Start! Call by : " + PresentMaster());
	if(CurrentScene() == SceneType::Title)
		Global_UIEventSystem::Call_UIEvent(UIEventID::Global_모든암전해제);
	else
		Global_UIEventSystem::Call_UIEvent(UIEventID::Global_암전해제);
	Global_InWorldEventSystem::CallOn씬전환(CurrentScene());
}

void SceneMaster::Dispose()
{
	engine::Log("Scene Disposed! Call by : " + PresentMaster());
	SoundPlayer::Instance->Dispose();
}

void SceneMaster::ChangeScene(SceneType targetSceneType)
{
	if(leaving) {
		engine::Log("The scene is being left already, not changing to " + NameOrNumber(targetSceneType));
		return;
	}
	isSceneChanging = true;
	target = targetSceneType;
	if(!IsWaitingSceneChange())
		_changeSceneRoutine = StartRoutine(Change());
}

engine::Routine SceneMaster::Change()
{
	for(std::size_t i = 0; i < _sceneLocks.size(); ++i) // more may come while it waits
		co_await _sceneLocks[i];

	// Whatever fails in the farewell, the next scene comes.
	leaving = true;
	// The flag is already up, so a request made during the farewell is turned away.
	engine::Guarded([this] { Dispose(); });
	if(target == SceneType::Title)
		engine::Guarded([] { Global_InWorldEventSystem::CallOn전부Dispose필요(); });
	Global_UIEventSystem::Call_UIEvent(UIEventID::Global_암전);
	// Holds the name by value and not this object, which may be gone by then.
	Global_AsyncDelegate::InvokeDelay([scene = NameOrNumber(target)] { LoadSceneAsync(scene); }, 1);
}

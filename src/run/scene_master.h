// The base of the masters: one object in each scene that starts it, and lets it go when another follows.
#pragma once

#include "core/scene_manager.h"
#include "core/waiting.h"
#include "engine/object.h"

#include <vector>

class Global_SceneManager::SceneMaster : public engine::Component {
public:
	// Derived masters call these first, and register their scene in the creation step.
	void OnCreate() override;
	void OnStart() override;
	// The scene is about to be left.
	virtual void Dispose();

	// Once everything that holds the scene is done, fades to black and loads the target. While it is held, a further
	// request only changes the target.
	void ChangeScene(SceneType targetSceneType);
	bool IsWaitingSceneChange() const { return _changeSceneRoutine != nullptr; }

	struct DebugOnly {
		// The next floor of the same tower.
		static void ReloadWorldScene() { LoadSceneAsync("World"); }
	};

private:
	engine::Routine Change();

	std::vector<Ref<WaitForEvent>> _sceneLocks;
	engine::RoutineHandle _changeSceneRoutine;
	SceneType target{};
	bool leaving = false;
};

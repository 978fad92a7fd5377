// Which scene is played, and the way to the next one. Every scene has a master, see run/scene_master.h.
#pragma once

#include "core/ids/scene_type.h"
#include "engine/ref.h"

#include <string>

struct WaitForEvent;

struct Global_SceneManager {
	class SceneMaster;

	static SceneType CurrentScene() { return currentScene; }
	static void RegisterCurrentScene(SceneType scene) { currentScene = scene; }

	// True from the moment a change is asked for until the next scene stands; much is refused meanwhile.
	static inline bool isSceneChanging = false;

	// Drops the scene's UI commands and loads the next scene in its place, without fade or farewell.
	static void LoadSceneAsync(const std::string &sceneName);

private:
	static inline SceneType currentScene = SceneType::Entry;
};

// Keeps the present scene from being left for as long as it lives. Screens hold it in a std::optional.
class SceneHold {
public:
	enum Reason { SomethingMoves, SomebodyWaits }; // who waits to join is not in the run yet
	explicit SceneHold(Reason reason = SomethingMoves);
	SceneHold(const SceneHold &) = delete;
	~SceneHold();
	static bool IsAny() { return living > 0; }
	static bool DoesSomebodyWait() { return waiting > 0; }

private:
	const Reason reason;
	Ref<WaitForEvent> wait;
	static inline int living = 0, waiting = 0;
};

// Shows what the rules have done: plays the applied actions one tree at a time. The state has long changed by then.
#pragma once

#include "engine/routine.h"

#include <functional>

struct ActiveEntity;

struct Global_GraphicInterpreter {
	// Without playback, every action is over as soon as it was applied. So it is until a scene begins to show fights.
	static void SetInstant(bool on);
	static bool IsInstant();

	static void Enqueue(ActiveEntity *root);
	static void EnqueueEvent(std::function<void()> callback); // runs once everything in line has been played
	static bool IsPlaying();                                  // there is something to see
	static bool IsBusy();                                     // or somebody lets it wait
	// Busy with nothing, until this is taken back or the next tree comes.
	static void SetWait();
	static void CancelWait();
	// While there is one, no further tree is begun, and the fight waits.
	struct Hold {
		Hold();
		~Hold();
		Hold(const Hold &) = delete;
	};
	static void ClearAll();
	static void DisableCurrentCriticalSlow();

	static void Debug_ClearAll();
	static std::string Debug_GetCurrentRoutineInfo();
};

// co_await WaitForEndOfGraphicInterpret();
struct WaitForEndOfGraphicInterpret final : engine::Waiting {
	bool IsOver() override { return !Global_GraphicInterpreter::IsBusy(); }
};

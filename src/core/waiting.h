// Calls that come later, and waits that somebody else ends.
#pragma once

#include "engine/routine.h"

#include <functional>
#include <vector>

// Runs delayed calls and routines for code that has no scene object of its own. They survive scene changes.
struct Global_AsyncDelegate {
	// Never inside the call itself: a delay of nothing or less waits for the next frame.
	static void InvokeDelay(std::function<void()> function, float delayTime);                  // game time
	static void InvokeDelay_Unscaled(std::function<void()> function, float unscaledDelayTime); // real time
	// Asks once a frame, beginning with the next one.
	static void WaitUntil(std::function<bool()> predicate, std::function<void()> callback);

	static engine::RoutineHandle StartRoutineDelegate(engine::Routine routine);
	static void StopRoutineDelegate(const engine::RoutineHandle &handle);
};

// A wait that lasts until one of its callbacks is called, also when that happened before anybody waited:
//
//     const Ref<WaitForEvent> closed = new WaitForEvent;
//     Global_UIEventSystem::Call_UIEvent(UIEventID::Share_OpenRestUI, closed->Callback());
//     co_await closed;
struct WaitForEvent : Shared<WaitForEvent> {
	std::function<void()> Callback();
	bool IsWaiting() const { return waiting; }
	void End() { waiting = false; }
	void ResetToReuse() { waiting = true; }

	// Each call ends the next wait of the list; further calls do nothing.
	static std::function<void()> IEnumeratedCallback(std::vector<Ref<WaitForEvent>> eventList);

private:
	bool waiting = true;
};

struct WaitForEventAwaiter final : engine::Waiting {
	explicit WaitForEventAwaiter(Ref<WaitForEvent> event) : event(std::move(event)) {}
	bool IsOver() override { return !event->IsWaiting(); }

private:
	Ref<WaitForEvent> event;
};
inline WaitForEventAwaiter operator co_await(Ref<WaitForEvent> event) { return WaitForEventAwaiter(std::move(event)); }

// Tells its owner when a routine has come to its end, or has failed; not when it was stopped.
struct InterpretRoutine {
	using OnRoutineEnd = std::function<void(const engine::RoutineHandle &)>;
	// The handle that onEnd gets is the one returned here. A routine without any wait has ended by then.
	static engine::RoutineHandle StartRoutine(engine::Component &behaviour, engine::Routine routine,
	                                          OnRoutineEnd onEnd);
};

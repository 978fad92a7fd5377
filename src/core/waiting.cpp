/*
 * Runs callbacks after a delay, once a predicate holds or when a routine ends, and makes callbacks
 * that end a WaitForEvent. The engine's stage and routine scheduler do the waiting; the code here
 * drops empty callbacks and settles who is told. InterpretRoutine wraps one routine in another,
 * and both sides share an Interpretation to report the end.
 */
#include "core/waiting.h"

#include "engine/stage.h"

#include <exception>
#include <memory>

void Global_AsyncDelegate::InvokeDelay(std::function<void()> function, float delayTime)
{
	if(function)
		engine::Stage::After(delayTime, std::move(function));
}

void Global_AsyncDelegate::InvokeDelay_Unscaled(std::function<void()> function, float unscaledDelayTime)
{
	if(function)
		engine::Stage::AfterReal(unscaledDelayTime, std::move(function));
}

static engine::Routine CallWhen(std::function<bool()> predicate, std::function<void()> callback)
{
	// Even if the predicate holds already, the callback comes no sooner than the next frame.
	co_await engine::NextFrame();
	co_await engine::Until(std::move(predicate));
	callback();
}

void Global_AsyncDelegate::WaitUntil(std::function<bool()> predicate, std::function<void()> callback)
{
	if(callback)
		engine::Routines::Start(CallWhen(std::move(predicate), std::move(callback)));
}

engine::RoutineHandle Global_AsyncDelegate::StartRoutineDelegate(engine::Routine routine)
{
	return engine::Routines::Start(std::move(routine));
}

void Global_AsyncDelegate::StopRoutineDelegate(const engine::RoutineHandle &handle) { engine::Routines::Stop(handle); }

std::function<void()> WaitForEvent::Callback()
{
	return [wait = Ref<WaitForEvent>(this)] { wait->End(); };
}

std::function<void()> WaitForEvent::IEnumeratedCallback(std::vector<Ref<WaitForEvent>> eventList)
{
	struct Walk {
		std::vector<Ref<WaitForEvent>> events;
		std::size_t next = 0;
	};
	// Copies of the callback share one position: with two events, the first call ends one, the
	// second the other, and a third does nothing.
	return [walk = std::make_shared<Walk>(Walk{std::move(eventList)})] {
		if(walk->next < walk->events.size())
			walk->events[walk->next++]->End();
	};
}

namespace {

struct Interpretation {
	InterpretRoutine::OnRoutineEnd onEnd;
	engine::RoutineHandle handle; // known after the first step only
	bool ended = false;

	void Tell()
	{
		if(ended && handle && onEnd)
			onEnd(handle);
	}
};

engine::Routine Interpret(engine::Routine routine, std::shared_ptr<Interpretation> interpretation)
{
	std::exception_ptr failure;
	try {
		co_await routine;
	} catch(...) {
		// Kept until the end has been told, then thrown on, so that a failed routine reports its
		// end as well.
		failure = std::current_exception();
	}
	interpretation->ended = true;
	interpretation->Tell();
	if(failure)
		std::rethrow_exception(failure);
}

}

engine::RoutineHandle InterpretRoutine::StartRoutine(engine::Component &behaviour, engine::Routine routine,
                                                     OnRoutineEnd onEnd)
{
	const auto interpretation = std::make_shared<Interpretation>();
	interpretation->onEnd = std::move(onEnd);
	engine::RoutineHandle handle = engine::Routines::Start(Interpret(std::move(routine), interpretation), &behaviour);
	interpretation->handle = handle;
	// A routine that ended within its first step had no handle to report yet, so its end is told
	// here; otherwise this does nothing.
	interpretation->Tell();
	return handle;
}

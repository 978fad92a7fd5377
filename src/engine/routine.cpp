#include "engine/routine.h"

#include "engine/failure.h"
#include "engine/time.h"

#include <vector>

namespace engine {

namespace {

std::vector<RoutineHandle> runs;

// Grows only while it is walked; ended ones are swept out afterwards.
void Sweep()
{
	std::erase_if(runs, [](const RoutineHandle &run) { return !run->IsRunning(); });
}

}

// A call of a routine and its return both go back to Step, which resumes whoever is current. So the stack stays as it
// is, however long a routine runs without a wait.
void Routine::await_suspend(Coroutine caller) noexcept
{
	promise_type &promise = coroutine.promise();
	promise.caller = caller;
	promise.run = caller.promise().run;
	promise.run->current = coroutine;
}

void Routine::promise_type::Final::await_suspend(std::coroutine_handle<promise_type> self) noexcept
{
	promise_type &promise = self.promise();
	if(promise.caller)
		promise.run->current = promise.caller;
}

void Waiting::await_suspend(Routine::Coroutine routine) noexcept { routine.promise().run->wait = this; }

// A time that is no number compares false with everything and so ends the wait on the next frame, too.
Seconds::Seconds(float seconds) : end(seconds > 0 ? Time::Now() + seconds : 0) {}
bool Seconds::IsOver() { return !(Time::Now() < end); }
RealSeconds::RealSeconds(float seconds) : end(seconds > 0 ? Time::RealNow() + seconds : 0) {}
bool RealSeconds::IsOver() { return !(Time::RealNow() < end); }

RoutineRun::~RoutineRun() = default;

// Asks whether the present wait is over, and if so goes on to the next one.
void RoutineRun::Step()
{
	const RoutineHandle keep = this;
	stepping = true;
	const bool sound = Guarded([this] {
		if(wait && !wait->IsOver())
			return;
		wait = nullptr;
		do
			current.resume();
		while(!wait && !stopped && !root.coroutine.done());
		done = root.coroutine.done();
		if(done && root.coroutine.promise().failure)
			std::rethrow_exception(root.coroutine.promise().failure);
	});
	stepping = false;
	stopped = stopped || !sound;
	if(!IsRunning())
		Routine ended = std::move(root); // its locals go now, not when the last handle does
}

RoutineHandle Routines::Start(Routine routine, Component *owner)
{
	RoutineHandle run = new RoutineRun(std::move(routine));
	run->owner = owner;
	run->current = run->root.coroutine;
	run->current.promise().run = run.get();
	run->Step();
	if(run->IsRunning())
		runs.push_back(run);
	return run;
}

void Routines::Stop(const RoutineHandle &handle)
{
	if(!handle || !handle->IsRunning())
		return;
	const RoutineHandle run = handle; // the caller's handle may lie in what is destroyed here
	run->stopped = true;
	if(!run->stepping)
		Routine ended = std::move(run->root);
}

void Routines::StopAll(const Component &owner)
{
	for(std::size_t i = 0; i < runs.size(); ++i)
		if(runs[i]->owner == &owner)
			Stop(runs[i]);
}

void Routines::StopAll()
{
	for(std::size_t i = 0; i < runs.size(); ++i)
		Stop(runs[i]);
}

void Routines::Step()
{
	// Those that are started meanwhile have had their first step already.
	for(std::size_t i = 0, count = runs.size(); i < count; ++i) {
		const RoutineHandle run = runs[i];
		if(run->IsRunning() && !run->stepping)
			run->Step();
	}
	Sweep();
}

}

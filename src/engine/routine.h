// Routines: code that waits for frames, seconds, conditions and other routines, and goes on where it was.
//
//     Routine Blink(Weak<Image> image)
//     {
//         for(int i = 0; i < 3 && image; ++i) {
//             image->GetObject().SetActive(i % 2);
//             co_await Seconds(0.2f);
//         }
//     }
//
// Write them as member or free functions with parameters by value: a capturing lambda dies before its routine does.
// A started routine runs at once to its first wait, then once a frame. A wait that is already over costs no frame.
#pragma once

#include "engine/ref.h"

#include <coroutine>
#include <exception>
#include <utility>

namespace engine {

class Component;
class RoutineRun;

// Names a started routine. Empty handles are fine everywhere.
using RoutineHandle = Ref<RoutineRun>;

// What a routine is waiting for: asked once a frame whether it is over.
struct Wait {
	virtual bool IsOver() = 0;

protected:
	~Wait() = default;
};

class [[nodiscard]] Routine {
public:
	struct promise_type {
		RoutineRun *run = nullptr;
		std::coroutine_handle<promise_type> caller; // the routine that waits for this one
		std::exception_ptr failure;

		Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
		std::suspend_always initial_suspend() noexcept { return {}; }
		struct Final {
			bool await_ready() noexcept { return false; }
			void await_suspend(std::coroutine_handle<promise_type> self) noexcept;
			void await_resume() noexcept {}
		};
		Final final_suspend() noexcept { return {}; }
		void return_void() {}
		void unhandled_exception() { failure = std::current_exception(); }
	};
	using Coroutine = std::coroutine_handle<promise_type>;

	Routine(Routine &&other) noexcept : coroutine(std::exchange(other.coroutine, {})) {}
	Routine &operator=(Routine &&other) noexcept
	{
		std::swap(coroutine, other.coroutine);
		return *this;
	}
	~Routine()
	{
		if(coroutine)
			coroutine.destroy();
	}

	// Waiting for another routine runs it here, as a part of this one; its failure is thrown here.
	bool await_ready() const noexcept { return !coroutine || coroutine.done(); }
	void await_suspend(Coroutine caller) noexcept;
	void await_resume() const
	{
		if(coroutine && coroutine.promise().failure)
			std::rethrow_exception(coroutine.promise().failure);
	}

private:
	friend class RoutineRun;
	friend class Routines;
	explicit Routine(Coroutine coroutine) : coroutine(coroutine) {}
	Coroutine coroutine;
};

// Anything that waits for a condition: derive, answer IsOver, and co_await it.
struct Waiting : Wait {
	bool await_ready() { return IsOver(); }
	void await_suspend(Routine::Coroutine routine) noexcept;
	void await_resume() const noexcept {}
};

struct NextFrame final : Waiting {
	bool await_ready() const noexcept { return false; }
	bool IsOver() override { return true; }
};

// Seconds of game time; nothing, less than nothing or no number at all waits for one frame.
struct Seconds final : Waiting {
	explicit Seconds(float seconds);
	bool await_ready() const noexcept { return false; }
	bool IsOver() override;

private:
	double end;
};

struct RealSeconds final : Waiting {
	explicit RealSeconds(float seconds);
	bool await_ready() const noexcept { return false; }
	bool IsOver() override;

private:
	double end;
};

template <class Predicate> struct Until final : Waiting {
	explicit Until(Predicate predicate) : predicate(std::move(predicate)) {}
	bool IsOver() override { return predicate(); }

private:
	Predicate predicate;
};

class RoutineRun : public Shared<RoutineRun> {
public:
	bool IsRunning() const { return !stopped && !done; }

	~RoutineRun() override;

private:
	friend struct Waiting;
	friend class Routine;
	friend class Routines;
	explicit RoutineRun(Routine routine) : root(std::move(routine)) {}
	void Step();

	Routine root;
	Routine::Coroutine current; // the innermost routine, which is the one that waits
	Wait *wait = nullptr;
	Component *owner = nullptr;
	bool stepping = false, stopped = false, done = false;
};

// The runner. Routines of a component end with it; those without an owner live until their end.
class Routines {
public:
	static RoutineHandle Start(Routine routine, Component *owner = nullptr);
	// The routine never goes on. One that stops itself, or that is deep in a call of its own, is left at its next wait.
	static void Stop(const RoutineHandle &handle);
	static void StopAll(const Component &owner);
	static void StopAll();

	static void Step(); // called by the frame loop
};

}

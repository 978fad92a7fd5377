/*
 * Drives coroutines with Stage::Advance and follows them through logs and counters. Starting a
 * routine runs it up to its first wait, and each later step resumes it once its wait is over. The
 * tests cover nested routines, stopping from inside and outside, and waits on game time, real time
 * and conditions.
 */
#include "engine/routine.h"

#include "engine/object.h"
#include "engine/stage.h"
#include "engine/time.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Counts the living coroutine frames: the count falls only when a frame's locals are destroyed,
// which shows that a stopped routine is really gone.
struct Held {
	int &count;
	explicit Held(int &count) : count(count) { ++count; }
	~Held() { --count; }
};

struct RoutineTest : testing::Test {
	~RoutineTest() override
	{
		// The time scale is global and would slow or halt the tests that follow.
		Time::SetScale(1);
		Stage::Clear();
	}
};

Routine Part(std::string &log, bool fails)
{
	log += "part ";
	co_await NextFrame();
	if(fails)
		throw std::runtime_error("the part failed");
	log += "done ";
}

Routine Whole(std::string &log, bool fails)
{
	try {
		// An exception from the part comes out here, one frame later, as if from a plain call.
		co_await Part(log, fails);
		log += "whole ";
	} catch(const std::exception &failure) {
		log += failure.what();
	}
}

// Takes the handle by reference because Start returns it only after the body has reached its first
// wait.
Routine StopsItself(RoutineHandle &self, int &held, std::string &log)
{
	const Held hold(held);
	co_await NextFrame();
	Routines::Stop(self);
	log += "still here ";
	co_await NextFrame();
	log += "never ";
}

Routine WaitSeconds(float seconds, int &after)
{
	co_await Seconds(seconds);
	++after;
}

Routine WaitReal(float seconds, int &after)
{
	co_await RealSeconds(seconds);
	++after;
}

Routine Both(bool &first, bool &second, int &steps)
{
	co_await Until([&first] { return first; });
	++steps;
	co_await Until([&second] { return second; });
	++steps;
}

}

TEST_F(RoutineTest, APartRunsInsideItsWhole)
{
	std::string log;
	const RoutineHandle run = Routines::Start(Whole(log, false));
	EXPECT_EQ(log, "part ");
	Stage::Advance(0.1f);
	EXPECT_EQ(log, "part done whole ");
	EXPECT_FALSE(run->IsRunning());

	log.clear();
	Routines::Start(Whole(log, true));
	Stage::Advance(0.1f);
	EXPECT_EQ(log, "part the part failed");
}

TEST_F(RoutineTest, StoppedFromInsideItEndsAtItsNextWait)
{
	std::string log;
	int held = 0;
	RoutineHandle self;
	self = Routines::Start(StopsItself(self, held, log));
	EXPECT_EQ(held, 1);
	Stage::Advance(0.1f);
	EXPECT_EQ(log, "still here ");
	// Stop let the body run on to its next wait and destroyed the frame there, within the same
	// step.
	EXPECT_EQ(held, 0);
	Stage::Advance(0.1f);
	EXPECT_EQ(log, "still here ");
	// Stopping a routine that has ended, or none at all, does nothing.
	Routines::Stop(self);
	Routines::Stop(nullptr);
}

TEST_F(RoutineTest, HidingTheObjectEndsItsRoutines)
{
	Object &object = Object::Create("Host");
	struct Host : Component {};
	Host &host = object.Add<Host>();
	std::string log;
	int held = 0;
	RoutineHandle unused;
	const RoutineHandle run = host.StartRoutine(StopsItself(unused, held, log));
	// Disabling the component is not enough to end its routine; switching off the object is.
	host.SetEnabled(false);
	EXPECT_TRUE(run->IsRunning());
	object.SetActive(false);
	EXPECT_FALSE(run->IsRunning());
	EXPECT_EQ(held, 0);
}

TEST_F(RoutineTest, GameTimeMayStandStill)
{
	int game = 0, real = 0, atOnce = 0;
	Time::SetScale(0);
	Routines::Start(WaitSeconds(1, game));
	Routines::Start(WaitReal(1, real));
	Routines::Start(WaitSeconds(std::nanf(""), atOnce));
	// Even a wait of no valid length isn't over at once, but with the next step.
	EXPECT_EQ(atOnce, 0);
	Stage::Advance(1);
	EXPECT_EQ(atOnce, 1);
	EXPECT_EQ(real, 1);
	EXPECT_EQ(game, 0);
	Time::SetScale(2);
	// At double speed 0.6 seconds count as 1.2, enough for the wait of 1.
	Stage::Advance(0.6f);
	EXPECT_EQ(game, 1);
}

TEST_F(RoutineTest, AWaitThatIsOverCostsNoFrame)
{
	bool first = false, second = true;
	int steps = 0;
	Routines::Start(Both(first, second, steps));
	first = true;
	EXPECT_EQ(steps, 0);
	Stage::Advance(0.1f);
	// The second condition already holds, so both waits pass in a single step.
	EXPECT_EQ(steps, 2);
}

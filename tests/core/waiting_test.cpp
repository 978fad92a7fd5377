/*
 * Checks delayed calls, routines that wait for events, and the speed of time. Time passes only
 * through Stage::Advance, so seconds of waiting cost nothing and each step is exact. Callbacks and
 * routines add words to one shared string, whose reading empties it. The fixture clears the stage
 * before and after each test, so no waiting call leaks from one into another.
 */
#include "core/time_scale.h"
#include "core/waiting.h"

#include "engine/input.h"
#include "engine/stage.h"

#include <gtest/gtest.h>

#include <string>
#include <utility>

using engine::Stage;

namespace {

std::string heard;
std::string Heard() { return std::exchange(heard, {}); }
std::function<void()> Say(const char *what)
{
	return [what] { heard += what; };
}

struct Waits : testing::Test {
	Waits() { Stage::Clear(); }
	~Waits() override { Stage::Clear(); }
};

// Takes the event by value: the coroutine keeps its own Ref, so the event lives as long as
// somebody waits for it.
engine::Routine WaitFor(Ref<WaitForEvent> event, const char *then)
{
	co_await event;
	heard += then;
}

}

TEST_F(Waits, DelayedCallsNeverComeAtOnce)
{
	Global_AsyncDelegate::InvokeDelay(Say("now "), 0);
	Global_AsyncDelegate::InvokeDelay(Say("past "), -1);
	Global_AsyncDelegate::WaitUntil([] { return true; }, Say("true "));
	Global_AsyncDelegate::InvokeDelay(nullptr, 0);
	EXPECT_EQ(Heard(), "");
	Stage::Advance(0.1f);
	EXPECT_EQ(Heard(), "now past true ");
}

TEST_F(Waits, StandingTimeStopsGameDelaysOnly)
{
	// Time stands for one real second. After 0.9 + 0.2 = 1.1 seconds the unscaled delay is over
	// and the scale is 1 again, but the game delay still lacks nearly its whole second.
	Global_Time::SetTimeScale(0, 1.f);
	Global_AsyncDelegate::InvokeDelay(Say("game "), 1);
	Global_AsyncDelegate::InvokeDelay_Unscaled(Say("real "), 1);
	Stage::Advance(0.9f);
	EXPECT_EQ(Heard(), "");
	Stage::Advance(0.2f);
	EXPECT_EQ(Heard(), "real ");
	EXPECT_EQ(Global_Time::TimeScale(), 1);
	Stage::Advance(1);
	EXPECT_EQ(Heard(), "game ");
}

TEST_F(Waits, EventsEndWaitsOneByOne)
{
	const Ref<WaitForEvent> first = new WaitForEvent, second = new WaitForEvent;
	const auto next = WaitForEvent::IEnumeratedCallback({first, second});
	// Each call ends the next event of the list. An event remembers that it has ended, so the
	// routine started below runs through at once, without an Advance. The third call finds the
	// list used up and does nothing.
	next(); // before anybody waits
	Global_AsyncDelegate::StartRoutineDelegate(WaitFor(first, "first "));
	EXPECT_EQ(Heard(), "first ");
	Global_AsyncDelegate::StartRoutineDelegate(WaitFor(second, "second "));
	Stage::Advance(0.1f);
	EXPECT_EQ(Heard(), "");
	next();
	next();
	Stage::Advance(0.1f);
	EXPECT_EQ(Heard(), "second ");

	// Without this the event would still count as ended, and the routine would say "never " before
	// it could be stopped.
	first->ResetToReuse();
	const engine::RoutineHandle stopped = Global_AsyncDelegate::StartRoutineDelegate(WaitFor(first, "never "));
	Global_AsyncDelegate::StopRoutineDelegate(stopped);
	Global_AsyncDelegate::StopRoutineDelegate({});
	first->Callback()();
	Stage::Advance(0.1f);
	EXPECT_EQ(Heard(), "");
}

TEST_F(Waits, AnOwnerHearsOnceThatItsRoutineEnded)
{
	struct Player : engine::Component {};
	Player &player = engine::Object::Create("Player").Add<Player>();
	const Ref<WaitForEvent> over = new WaitForEvent, open = new WaitForEvent;
	over->End();

	std::vector<engine::RoutineHandle> ended;
	const auto note = [&ended](const engine::RoutineHandle &handle) { ended.push_back(handle); };
	const auto atOnce = InterpretRoutine::StartRoutine(player, WaitFor(over, ""), note);
	const auto later = InterpretRoutine::StartRoutine(player, WaitFor(open, ""), note);
	// The lambda captures nothing, because it is gone after this statement while its coroutine
	// lives on. A routine that throws reports its end like the others, and Advance does not pass
	// the exception on.
	const auto fails = InterpretRoutine::StartRoutine(
	    player,
	    [](Ref<WaitForEvent> event) -> engine::Routine {
		    co_await event;
		    throw std::runtime_error("no figure");
	    }(open),
	    note);
	EXPECT_EQ(ended, std::vector{atOnce});
	open->End();
	Stage::Advance(0.1f);
	EXPECT_EQ(ended, (std::vector{atOnce, later, fails}));
}

TEST_F(Waits, TimeRunsAtTheProductOfAllRequests)
{
	auto half = Global_Time::SetTimeScale(0.5f);
	auto twice = Global_Time::ReserveTimeScale(2);
	EXPECT_EQ(Global_Time::TimeScale(), 0.5f);
	twice.Apply();
	twice.Apply();
	EXPECT_EQ(Global_Time::TimeScale(), 1);
	// The old request is withdrawn on assignment: 0.25 * 2 = 0.5, and not 0.5 * 0.25 * 2. Applying
	// or resuming a request twice counts once.
	half = Global_Time::SetTimeScale(0.25f); // a second slow-down takes the place of the first
	EXPECT_EQ(Global_Time::TimeScale(), 0.5f);
	half.Resume();
	half.Resume();
	EXPECT_EQ(Global_Time::TimeScale(), 2);
	{
		const auto scene = Global_Time::SetTimeScale(0);
		EXPECT_EQ(Global_Time::TimeScale(), 0);
	}
	EXPECT_EQ(Global_Time::TimeScale(), 2);
}

TEST_F(Waits, TestersSetTheSpeedByKeys)
{
	using engine::Key, engine::InputEvent;
	const auto press = [](Key key) {
		engine::Input::Feed({InputEvent::KeyDown, {}, key});
		engine::Input::Feed({InputEvent::KeyUp, {}, key});
		engine::Input::BeginFrame();
		Stage::Advance(0.1f);
		return Global_Time::TimeScale();
	};
	Global_Time::EnableDebugMode();
	Global_Time::EnableDebugMode(); // once is enough
	EXPECT_EQ(press(Key::Up), 1);
	// Shift stays down until Input::Clear, and only with it do the arrows work. A step is 0.2, so
	// seven steps down from 1.2 would pass zero; the scale stops there.
	engine::Input::Feed({InputEvent::KeyDown, {}, Key::LeftShift});
	EXPECT_FLOAT_EQ(press(Key::Up), 1.2f);
	for(int i = 0; i < 7; ++i)
		press(Key::Down);
	EXPECT_EQ(Global_Time::TimeScale(), 0);
	EXPECT_EQ(press(Key::Left), 1);
	engine::Input::Clear();
}

/*
 * Checks how commands travel over the static event bus: handlers registered under an id run in
 * order of registration when it is raised, and they note what they hear in one shared string.
 * Reading that string empties it, so a check sees only what came since the last reading. The bus
 * outlives each test, so the fixture clears the scene's registrations when a test ends.
 */
#include "core/ui_event_id.h"

#include "engine/log.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <utility>

namespace {

using Bus = Global_UIEventSystem;

std::string heard;
std::string Heard() { return std::exchange(heard, {}); }

// Something on the screen that serves a command.
struct Panel : engine::Mortal {
	explicit Panel(char name) : name(name) {}
	void Refresh(int value) { heard += name + std::to_string(value) + ' '; }
	char name;
};

struct UICommands : testing::Test {
	~UICommands() override { Bus::Clear_SceneLocalUIEvent(); }
};

}

TEST_F(UICommands, ReachTheScreensOfTheScene)
{
	Panel canvas('c'), hud('h'), bar('b');
	Bus::Register_UIEvent(UIEventID::World_On금화변동, &hud, &Panel::Refresh);
	Bus::Register_UIEvent(UIEventID::World_On금화변동, &canvas, &Panel::Refresh, EventRegistOption::Permanent);
	Bus::Register_UIEvent(UIEventID::World_On금화변동, &hud, &Panel::Refresh); // twice is twice
	Bus::Call_UIEvent(UIEventID::World_On금화변동, 5);
	EXPECT_EQ(Heard(), "h5 c5 h5 ");

	// Drops both registrations of hud but keeps the permanent one of canvas, which therefore comes
	// before bar, registered later: "c6 b6 ".
	Bus::Clear_SceneLocalUIEvent();
	Bus::Register_UIEvent(UIEventID::World_On금화변동, &bar, &Panel::Refresh);
	Bus::Call_UIEvent(UIEventID::World_On금화변동, 6);
	EXPECT_EQ(Heard(), "c6 b6 ");

	Bus::Clear_SceneLocalUIEvent();
	Bus::Call_UIEvent(UIEventID::World_On금화변동, 7);
	EXPECT_EQ(Heard(), "c7 ");
}

TEST_F(UICommands, PassByAScreenThatIsGone)
{
	std::string lines;
	const auto listening = engine::ListenToLog([&](engine::LogLevel, std::string_view line) { lines += line; });
	{
		Panel gone('g');
		Bus::Register_UIEvent(UIEventID::Combat_RefreshTurnCount, &gone, &Panel::Refresh);
	}
	// The bus still holds the registration of a panel that was destroyed at the brace. It calls
	// nothing and reports the command as if nobody had registered for it.
	Bus::Call_UIEvent(UIEventID::Combat_RefreshTurnCount, 3);
	EXPECT_EQ(Heard(), "");
	EXPECT_EQ(lines, "등록되지 않은 이벤트입니다 : Combat_RefreshTurnCount");
}

// Handlers open, close and register while they are called.
TEST_F(UICommands, MayBeRaisedAndServedInsideEachOther)
{
	Panel late('l');
	// Closing runs in full inside opening, so "close " comes before "after ". The handler added
	// meanwhile is not served by the call that is under way: "late " is not heard.
	Bus::Register_UIEvent(UIEventID::World_OpenDiceUI, [&late] {
		heard += "open ";
		Bus::Call_UIEvent(UIEventID::World_CloseDiceUI);
		Bus::Register_UIEvent(UIEventID::World_OpenDiceUI, &late, [] { heard += "late "; });
	});
	Bus::Register_UIEvent(UIEventID::World_OpenDiceUI, [] { heard += "after "; });
	Bus::Register_UIEvent(UIEventID::World_CloseDiceUI, [] { heard += "close "; });
	Bus::Call_UIEvent(UIEventID::World_OpenDiceUI);
	EXPECT_EQ(Heard(), "open close after ");
}

TEST_F(UICommands, LetAFailureReachWhoRaisedThem)
{
	Bus::Register_UIEvent(UIEventID::Share_OpenHelpUI, [] { heard += "first "; });
	Bus::Register_UIEvent(UIEventID::Share_OpenHelpUI, [] { throw std::runtime_error("no template"); });
	Bus::Register_UIEvent(UIEventID::Share_OpenHelpUI, [] { heard += "never "; });
	EXPECT_THROW(Bus::Call_UIEvent(UIEventID::Share_OpenHelpUI), std::runtime_error);
	EXPECT_EQ(Heard(), "first ");
}

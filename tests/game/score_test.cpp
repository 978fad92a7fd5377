// The score sheet of a run, with taps.
#include "game/screens.h"

namespace {

struct ScoreScreen : Screens {
	ScoreScreen() { Lay({"UI/Run/CoveringScreens"}); }
	void Open(bool isClear)
	{
		UI::Call_UIEvent(
		    UIEventID::Share_OpenScoreUI, [this] { ++confirmed; }, isClear);
	}
	int confirmed = 0;
};

}

TEST_F(ScoreScreen, IsConfirmedOnceItIsThere)
{
	for(const bool isClear : {false, true}) {
		confirmed = 0;
		engine::Pointer::Clear(); // a finger that comes from elsewhere
		Open(isClear);
		WaitSeconds(0.4f);
		Tap(*Find("Confirm"));
		EXPECT_EQ(confirmed, 0); // too early
		WaitSeconds(0.5f);
		TapTwiceAtOnce(WaitFor("Confirm"));
		EXPECT_EQ(confirmed, 1);
		WaitSeconds(1);
		EXPECT_FALSE(Find("Score"));
	}
}

// Random events, with taps.
#include "core/tables/rows.h"
#include "game/screens.h"
#include "run/random_event.h"
#include "run/random_event_generator.h"

namespace {

// Each end of an event raises the same counter, so an event that ends twice shows up as well as
// one that never does.
struct RandomEventScreen : Screens {
	RandomEventScreen() { Lay({"UI/Run/Screens"}); }
	void Tell(const Ref<Data_RandomEvent> &event)
	{
		OpenRandomEvent(event, [this] { ++ended; });
		WaitFor("RandomEvent");
		Tap(WaitFor("Skip"));
	}
	int ended = 0;
};

}

TEST_F(RandomEventScreen, TellsOnAndEnds)
{
	// The second round tells the same event again, to see that the first left nothing behind.
	for(int time = 1; time <= 2; ++time) {
		Tell(Global_RandomEventGenerator::GetNewRandomEvent(1030));
		const std::string name = TextOf(WaitFor("RandomEvent/Name")), story = TextOf(WaitFor("Story"));
		Tap(WaitFor("Choices/1/Answer")); // leads to the letter
		Tap(WaitFor("Skip"));
		EXPECT_EQ(TextOf(WaitFor("RandomEvent/Name")), name);
		EXPECT_NE(TextOf(WaitFor("Story")), story);
		EXPECT_EQ(ended, time - 1);
		// Two taps at once must end the event a single time: the counter goes from time - 1 to
		// time.
		TapTwiceAtOnce(WaitFor("Choices/2/Answer"));
		WaitSeconds(1);
		EXPECT_EQ(ended, time);
		EXPECT_FALSE(Find("RandomEvent"));
	}
}

TEST_F(RandomEventScreen, AlwaysHasAWayOut)
{
	for(const char *condition : {"*GOLD_99999", "GOLD_99999"}) { // hidden, and closed
		RandomEventTableData row;
		row.key = "RANDOMEVENT_1030";
		row.index = 1030;
		row.btn[0] = {condition, {}, "EXIT"};
		// Both rounds share the fixture, so the count starts anew for each condition.
		ended = 0;
		Tell(new Data_RandomEvent(row));
		Tap(WaitFor("Leave/Answer"));
		WaitSeconds(1);
		EXPECT_EQ(ended, 1) << condition;
	}
}

TEST_F(Screens, RandomEventsExplainWhatAnswersNameBeforeOneChooses)
{
	Lay({"UI/World/Screens"});
	OpenRandomEvent(Global_RandomEventGenerator::GetNewRandomEvent(3130), nullptr);
	Tap(WaitFor("Skip"));
	// The second value is the tooltip that has to appear, or null where the answer names nothing
	// to explain.
	const std::pair<const char *, const char *> cases[] = {
	    {"1/Answer", "Consumable"}, {"1/Notes/Result", "Consumable"}, {"2/Answer", "Effect"}, {"3/Answer", nullptr}};
	for(const auto &[place, card] : cases) {
		// The finger stays down while the tooltip is checked; letting go before the next round
		// makes each press a new one.
		player::Press(WaitFor(std::string("Choices/") + place));
		WaitSeconds(0.6f);
		EXPECT_EQ(Find("Tooltips") != nullptr, card != nullptr) << place;
		if(card)
			EXPECT_TRUE(Find(std::string("Tooltips/") + card)) << place;
		player::Release();
	}
}

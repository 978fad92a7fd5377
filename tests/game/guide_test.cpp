/*
 * Opens three guides in turn, pages each one forward and back, and checks that game time stands at
 * 0 until the guide is confirmed.
 */
#include "core/ids/guide_type.h"
#include "core/tables/key.h"
#include "core/time_scale.h"
#include "game/screens.h"

TEST_F(Screens, ABookOfRulesIsReadWhileTimeStandsStill)
{
	Lay({"UI/World/Screens"});
	int closed = 0;
	for(const GuideType book : {GuideType::이동가이드, GuideType::전투가이드, GuideType::유물가이드}) {
		// The enum's number is part of the text key: a value of 2 gives GUIDE_2_0 for the first
		// page.
		const std::string pages = "GUIDE_" + std::to_string(static_cast<int>(book)) + "_";
		UI::Call_UIEvent(UIEventID::Global_OpenGuide, book, [&closed] { ++closed; });
		const auto shows = [&pages](int page) {
			return TextOf(WaitFor("Guide/Text")) == KeyExtension::GetText(pages + std::to_string(page));
		};
		EXPECT_TRUE(shows(0));
		EXPECT_EQ(Global_Time::TimeScale(), 0);
		EXPECT_FALSE(Find("Guide/Previous"));
		Tap(WaitFor("Guide/Next"));
		EXPECT_TRUE(shows(1));
		Tap(*Find("Guide/Previous"));
		EXPECT_TRUE(shows(0));
		// From page 0, three taps reach page 3, where Find returns null and ends the loop.
		while(const Object *next = Find("Guide/Next"))
			Tap(*next);
		EXPECT_TRUE(shows(3));
		Tap(*Find("Guide/Okay"));
		WaitSeconds(1);
		EXPECT_FALSE(Find("Guide"));
		EXPECT_EQ(Global_Time::TimeScale(), 1);
	}
	// Counted across the whole loop, one callback per book.
	EXPECT_EQ(closed, 3);
}

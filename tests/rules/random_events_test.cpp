/*
 * Checks how random events are drawn, whether the rows of the tables can be played, and where a
 * chosen button leads. The generator is reached through static calls and remembers which events
 * were met, so the tests share that memory with it and save, reset and reload it on the way. Draws
 * depend on the floor set beforehand, while an event can also be asked for by its id. Choosing a
 * button gives its rewards and returns the next event, or nothing when the story ends and the
 * window closes.
 */
#include "run/random_event_generator.h"

#include "campaign/artifacts.h"
#include "campaign/campaign.h"
#include "campaign/statistics.h"
#include "campaign/world.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/key.h"
#include "core/tables/rows.h"
#include "core/ui_event_id.h"
#include "rules/run.h"
#include "run/random_event.h"

#include <set>

using namespace Global_CampaignData;
using Generator = Global_RandomEventGenerator;

namespace {

struct RandomEvents : Campaign {
	RandomEvents() { Begin(); }
	struct : engine::Mortal {
	} life;
};

TEST_F(RandomEvents, AreMetButOnceInARun)
{
	// Kept across both floors, so an event met on the first must not come back on the second.
	std::set<int> met;
	std::string saved;
	for(const int floor : {1, 2}) {
		월드::SetFloor(floor);
		for(int draw = 0; draw < 60; ++draw) {
			const Ref<Data_RandomEvent> event = Generator::GetNewRandomEvent();
			if(!event || event->isCombat) // one that chose for itself
				continue;
			if(event->eventID == 1000) // nothing else is left
				break;
			// Only ids that end in 0 have to be new: a second 1010 fails, a second 1012 does not.
			EXPECT_TRUE(met.insert(event->eventID).second || event->eventID % 10 != 0) << event->eventID;
			EXPECT_FALSE(Generator::IsRandomEventReady(event->eventID));
			// Saved and loaded again, it knows what was met.
			saved = Generator::Serialize();
			// The draws that follow use the reloaded state, so an event lost in saving could also
			// turn up as a repeat.
			Generator::Reset();
			Generator::Deserialize(floor, saved);
			EXPECT_EQ(Generator::Serialize(), saved);
		}
	}
	// Guards against a pass in which the loops skipped nearly everything.
	EXPECT_GT(met.size(), 5u);
	Generator::Reset();
	Generator::Deserialize(1, "");
	EXPECT_EQ(Generator::Serialize(), "");
}

// All of the pack can be built, and always offer a way out.
TEST_F(RandomEvents, HaveAnOpenChoice)
{
	for(int floor = 1; floor <= 7; ++floor)
		EXPECT_FALSE(Global_DataSheetLoader::Instance().GetRandomEventTable(floor).empty()) << floor;
	int count = 0;
	for(int id = 1000; id < 10000; ++id) {
		const RandomEventTableData *row = Global_DataSheetLoader::Instance().GetRandomEventTableData(id);
		if(!row || row->isautochoice)
			continue;
		const Ref<Data_RandomEvent> event = new Data_RandomEvent(*row);
		// A button counts as a way out if it leads somewhere and asks for no condition.
		EXPECT_TRUE(std::ranges::any_of(row->btn, [](const RandomEventTableData::Button &button) {
			return !NullKeyExtension::IsNullKey(button.next) && NullKeyExtension::IsNullKey(button.condition);
		})) << row->key;
		for(const RandomEventTableData::Button &button : row->btn)
			if(button.next.starts_with("RANDOMEVENT"))
				EXPECT_TRUE(Global_DataSheetLoader::Instance().GetRandomEventTableData(Key::ExtractIndex(button.next)))
				    << row->key << " leads to " << button.next;
			else if(button.next.starts_with("BATTLESET")) // or it would count as another stop
				EXPECT_EQ(
				    Global_DataSheetLoader::Instance().GetBattleSetTableData(Key::ExtractIndex(button.next))->tiletype,
				    "EVENT")
				    << row->key;
		++count;
	}
	EXPECT_GT(count, 100);
}

TEST_F(RandomEvents, LeadOn)
{
	int closed = 0;
	Global_UIEventSystem::Register_UIEvent(UIEventID::Share_CloseRandomEventUI, &life, [&] { ++closed; });
	const Ref<Data_RandomEventButton> button =
	    new Data_RandomEventButton("X", "*GOLD_30", {"GOLD_1", "#GOLD_1", "GOLD_1"}, "BATTLESET_2102");
	// The two plain entries are merged into one text with a count; the one marked with # is not
	// shown.
	EXPECT_EQ(button->triggerText, "<#금화 +1> x 2");
	EXPECT_TRUE(button->hasSecretCondition);
	EXPECT_EQ(button->nextEventType, NextEventType::Battle);
	EXPECT_EQ(button->nextEventID, 2102);

	// A story that goes on, and one that ends.
	const int gold = 유물::금화::CurrentAmount();
	const Ref<Data_RandomEvent> sock = Generator::GetNewRandomEvent(1010);
	const Ref<Data_RandomEvent> next = ChooseInRandomEvent(*sock, 1);
	ASSERT_TRUE(next);
	EXPECT_EQ(next->eventID, 1012);
	EXPECT_EQ(유물::금화::CurrentAmount(), gold + 25);
	EXPECT_EQ(closed, 0);
	// The same event can be chosen from again. This button has no next event, so the window
	// closes, which it did not do while the story went on.
	EXPECT_FALSE(ChooseInRandomEvent(*sock, 2));
	EXPECT_EQ(closed, 1);

	// What is nothing is over at once.
	int ends = 0;
	OpenRandomEvent(nullptr, [&] { ++ends; });
	OpenRandomEvent(Generator::GetNewRandomEvent(4711), [&] { ++ends; });
	EXPECT_EQ(ends, 2);
}

}

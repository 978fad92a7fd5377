// Scores and achievements, in the words that they share.
#include "items/achievement.h"
#include "items/score.h"
#include "rules/skirmish.h"

#include "core/tables/data_sheet_loader.h"
#include "core/text.h"

#include <nlohmann/json.hpp>

#include <optional>

namespace {

// 9001 counts arrivals at a shop and ignores other tiles; 9002 is broken by on노숙 and achieved at
// the end of a run only while it is unbroken.
const AchievementRow rows[] = {
    {9001,
     [](Achievement &self) { Tally(self, Bus::on타일도착, [](TileType tile) { return tile == TileType::Shop; }); }},
    {9002, [](Achievement &self) { BrokenBy(self, Bus::on노숙), AtTheEnd(self, Unbroken); }}};
const Members<AchievementRow> added(rows);

// Swaps in a table with just the two test achievements and hands any other file on to the pack, so
// the remaining tables keep their real content.
std::string Tables(const std::string &file)
{
	// The condition value 3 is the number of shops that 9001 needs. 9002 has NULL for its reward,
	// so it can be achieved and still give nothing.
	if(file == "achievements.csv")
		return "key,isonoff,category,isstackable,conditionvalue,reward,grade\n"
		       "ACHIEVEMENT_9001,TRUE,0,TRUE,3,AC_100,0\nACHIEVEMENT_9002,TRUE,0,FALSE,0,NULL,0\n";
	return Global_DataSheetLoader::ReadFromPack(file);
}

struct Goals : Campaign {
	Goals() { data.emplace(Tables); }
	// The loader is reset by hand because a member would otherwise be destroyed only after this
	// body, that is, after the suite's set-up has run again.
	~Goals() override
	{
		data.reset();
		Campaign::SetUpTestSuite();
	}
	// The pieces are views, so the saved string has to outlive them.
	static std::vector<std::string_view> Saved(const std::string &text) { return Split(text, '_'); }
	std::optional<Global_DataSheetLoader> data;
};

TEST_F(Goals, CountOverManyRuns)
{
	const Ref<Achievement> shopper = Achievement::Create(9001);
	shopper->Enable();
	Bus::on타일도착(TileType::Shop);
	Bus::on타일도착(TileType::Monster);
	shopper->Reset(); // the run is over, what was counted stays
	// The saved text is id, count and state: here one shop and state 0 for open. State 1 stands
	// for achieved and 2 for broken.
	EXPECT_EQ(shopper->Serialize(), "9001_1_0");
	shopper->Enable();
	Bus::on타일도착(TileType::Shop);
	EXPECT_FALSE(shopper->isAchieved());
	Bus::on타일도착(TileType::Shop);
	Bus::on타일도착(TileType::Shop); // too late to count
	EXPECT_EQ(shopper->Serialize(), "9001_3_1");
	EXPECT_TRUE(shopper->canGetReward());

	const Ref<Achievement> later = Achievement::Create(9001);
	later->Parse(shopper->ToRecord());
	EXPECT_EQ(later->Serialize(), "9001_3_1");
	EXPECT_THROW(Achievement::Create(9009), std::exception);
}

TEST_F(Goals, AreLostForOneRunByABrokenRule)
{
	const Ref<Achievement> sleeper = Achievement::Create(9002);
	sleeper->Enable();
	Bus::on노숙();
	const std::string saved = sleeper->Serialize();
	EXPECT_EQ(saved, "9002_0_2");
	Bus::on클리어();
	EXPECT_FALSE(sleeper->isAchieved());
	sleeper->Reset();

	const Ref<Achievement> continued = Achievement::Create(9002); // the run in which it was broken
	// The broken state is put back before Enable, as when a saved run is continued.
	continued->Deserialize(Saved(saved));
	continued->Enable();
	Bus::on클리어();
	EXPECT_FALSE(continued->isAchieved());
	continued->Reset(); // and the next one
	continued->Enable();
	Bus::on클리어();
	EXPECT_TRUE(continued->isAchieved());
	EXPECT_FALSE(continued->canGetReward());
}

}

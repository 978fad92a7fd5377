// Whole runs, from the first step to the score.
#include "rules/climber.h"

#include "core/local_save.h"
#include "core/random.h"
#include "core/run_save.h"
#include "core/tables/data_sheet_loader.h"
#include "effects/standing_rules.h"
#include "engine/log.h"
#include "engine/storage/player_data.h"

using namespace Global_CampaignData;

namespace {

struct Tower : testing::Test {
	static void SetUpTestSuite()
	{
		EffectControl::Activate();
		static std::optional<Global_DataSheetLoader> tables;
		tables.emplace(); // the game's own
	}
	Tower() { engine::SetInfoLogged(false); }
	~Tower() override { engine::SetInfoLogged(true); }

	static void Climb(Climber &climber, int steps = 20000)
	{
		while(climber.IsClimbing() && steps-- > 0)
			climber.Step();
		ASSERT_FALSE(climber.IsClimbing()) << "it hangs on " << climber.Place();
		EXPECT_EQ(climber.scores, 1);
	}

	engine::PlayerData device; // a new one, in memory
};

TEST_F(Tower, IsClimbedFromTheFirstStepToTheScore)
{
	Climber climber;
	for(int run = 0; run < 5; ++run) {
		climber.Begin();
		Climb(climber);
		EXPECT_TRUE(climber.isWon);
		EXPECT_EQ(climber.highestFloor, 7);
		EXPECT_FALSE(Global_CampaignSaveLoadHelper::IsFlag(SaveFlagKey::is진행중캠페인존재));
	}
}

}

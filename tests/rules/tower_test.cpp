// Whole runs, from the first step to the score.
#include "rules/climber.h"

#include "core/ids/combat_tile_type.h"
#include "core/local_save.h"
#include "core/random.h"
#include "core/run_save.h"
#include "core/tables/data_sheet_loader.h"
#include "effects/standing_rules.h"
#include "engine/chance.h"
#include "engine/log.h"
#include "engine/storage/player_data.h"
#include "run/trigger_keys.h"
#include "run/world_scene.h"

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
	for(int run = 0; run < 8; ++run) {
		climber.Begin();
		Climb(climber);
		EXPECT_TRUE(climber.isWon);
		EXPECT_EQ(climber.highestFloor, 7);
		EXPECT_FALSE(Global_CampaignSaveLoadHelper::IsFlag(SaveFlagKey::is진행중캠페인존재));
	}
}

// Says at the score how the run was saved last, with its chances.
struct Chronicler : Climber {
	void OnScore() override
	{
		end = Global_CampaignSaveLoadHelper::Load(SaveDataKey::플레이어).value() +
		      Global_CampaignSaveLoadHelper::Load(SaveDataKey::유물).value() +
		      Global_CampaignSaveLoadHelper::Load(SaveDataKey::소모품).value() +
		      Global_CampaignSaveLoadHelper::Load(SaveDataKey::플로어맵).value() +
		      Global_CampaignSaveLoadHelper::Load(SaveDataKey::환경).value() +
		      Global_LocalSaveLoadHelper::LoadRandomSeedData().value();
	}
	std::string end;
};

TEST_F(Tower, GoesOnAsIfItHadNeverBeenKilled)
{
	for(const unsigned seed : {1u, 2u, 3u}) {
		std::string ends[2];
		for(const bool isKilled : {false, true}) {
			engine::SeedChance(seed);
			Chronicler climber;
			climber.Begin();
			for(int step = 1; climber.IsClimbing() && step < 20000; ++step) {
				climber.Step();
				if(isKilled && step % (37 + seed) == 0 && climber.HasSave())
					climber.BeKilled();
			}
			EXPECT_EQ(climber.scores, 1);
			ends[isKilled] = climber.end;
		}
		EXPECT_EQ(ends[0], ends[1]);
	}
}

// Whatever happens in the same moment.
TEST_F(Tower, EndsOnce)
{
	Climber climber;
	climber.Begin();
	while(!climber.HasSave())
		climber.Step();
	const std::string deadly[] = {"DAMAGE_9999", "DAMAGE_9999", "CAMPAIGNCLEAR"};
	RunTriggers(deadly);
	EXPECT_EQ(climber.scores, 1);
	Global_UIEventSystem::Call_UIEvent(UIEventID::World_OnTileEventEnd, TileType::Trap, true, true);
	Master_World::EnterCombat(CombatTileType::Monster);
	Master_World::Camp();
	RunSteps::층완료처리(2);
	EXPECT_FALSE(climber.HasSave()) << "it would come back";
	Climb(climber);
	EXPECT_FALSE(climber.isWon);
	EXPECT_EQ(climber.fights, 0);
}

}

// Whole runs, from the first step to the score.
#include "rules/climber.h"

#include "artifacts/artifact.h"
#include "campaign/artifacts.h"
#include "campaign/saved_text.h"
#include "campaign/skill_tree.h"
#include "core/ids/artifact_id.h"
#include "core/ids/combat_tile_type.h"
#include "core/ids/effect_id.h"
#include "core/ids/scene_type.h"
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
		// Kept between suites but built anew for each: the suite of OnTheMap inherits this setup,
		// and emplace throws away the earlier tables first.
		static std::optional<Global_DataSheetLoader> tables;
		tables.emplace(); // the game's own
	}
	Tower() { engine::SetInfoLogged(false); }
	~Tower() override { engine::SetInfoLogged(true); }

	// A run that gets stuck would loop for ever, so the steps are limited and the place is
	// reported. The ASSERT leaves only this function, not the test that called it.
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

struct OnTheMap : Tower {
	// WalkTo may fail its ASSERT here; googletest then skips the body of the test.
	OnTheMap()
	{
		climber.Begin();
		WalkTo(SceneType::World);
	}
	void WalkTo(SceneType scene)
	{
		for(int steps = 0; Global_SceneManager::CurrentScene() != scene && steps < 1000; ++steps)
			climber.Step();
		ASSERT_EQ(Global_SceneManager::CurrentScene(), scene);
	}
	Climber climber;
};

TEST_F(OnTheMap, WhoeverCarriesTheSeedIsAwaitedOnce)
{
	const auto meet = [this] {
		Global_UIEventSystem::Call_UIEvent(UIEventID::World_HandleTileEvent, TileType::People);
		const std::string met = 월드::CurrentCombatSetKey();
		// The fight has to be entered before it can be left: on the map already, WalkTo would
		// return at once.
		WalkTo(SceneType::Combat);
		WalkTo(SceneType::World);
		return met;
	};
	EXPECT_NE(meet(), "BATTLESET_2501");
	유물::AddNew유물(ArtifactID::생명의씨앗);
	EXPECT_EQ(meet(), "BATTLESET_2501");
	// That the meeting took place must have been saved too, or it would come round again after
	// loading.
	climber.BeKilled();
	WalkTo(SceneType::World);
	EXPECT_NE(meet(), "BATTLESET_2501");
}

// Wings don't fly back beyond the beginning of a floor.
TEST_F(OnTheMap, AThrowMayLeadNowhere)
{
	std::string failures;
	const std::shared_ptr<void> log = engine::ListenToLog([&failures](engine::LogLevel level, std::string_view text) {
		if(level != engine::LogLevel::Info)
			failures += text;
	});
	const int turn = 환경::currentTurn(), stamina = 캐릭터::PlayerStamina();
	// A tile of no kind still costs one turn and one stamina, and nothing above Info may be
	// logged.
	Global_UIEventSystem::Call_UIEvent(UIEventID::World_HandleTileEvent, TileType::None);
	EXPECT_EQ(환경::currentTurn(), turn + 1);
	EXPECT_EQ(캐릭터::PlayerStamina(), stamina - 1);
	EXPECT_EQ(failures, "");
}

TEST_F(OnTheMap, WhatGrowsWithoutEndCanStillBeLoaded)
{
	// Just below the limit of a 32-bit int, 2,147,483,647, so the second round would overflow with
	// plain addition.
	constexpr int much = 2'000'000'000;
	유물::AddNew유물(ArtifactID::살레오스의갑주);
	for(int time = 0; time < 2; ++time) {
		유물::Get활성화된유물(ArtifactID::살레오스의갑주)->ApplyWorld유물수치변동(much);
		유물::금화::Add(much, Arrival::Quiet);
		캐릭터::전역효과::공격력영구증가(much);
		캐릭터::전역효과::최대생명력영구증가(much);
		캐릭터::RestoreStamina(much);
		스킬트리::AddSkillPoint(much);
	}
	캐릭터::PlayerCharacter()->SetFullHP();
	SaveAll_기본상태();
	const int plating = 유물::Get활성화된유물(ArtifactID::살레오스의갑주)->value;
	// A cap is allowed, but it has to be high, and a sum that wrapped round to a negative would
	// fail here.
	EXPECT_GT(plating, 1'000'000);
	climber.BeKilled();
	ASSERT_TRUE(캐릭터::PlayerCharacter());
	EXPECT_EQ(유물::Get활성화된유물(ArtifactID::살레오스의갑주)->value, plating);
}

TEST_F(OnTheMap, LifeThatAFightHasLentIsNotSaved)
{
	Data_Character &hero = *캐릭터::PlayerCharacter();
	const int most = hero.최대생명력();
	hero.effectList.TryAddEffect(*Effect::GetNewEffect(EffectID::명계의마력, 1));
	hero.SetFullHP();
	// Makes sure that there was something lent; otherwise the comparison at the end would prove
	// nothing.
	EXPECT_GT(hero.현재생명력, most);
	hero.effectList.Clear(true);
	SaveAll_기본상태();
	EXPECT_EQ(LoadSlot(SaveDataKey::동료), Join({static_cast<int>(hero.characterID()), 1, most}, '_'));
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
			// Both runs start from the same chances, so ends[0], played through, and ends[1],
			// interrupted, can be compared.
			engine::SeedChance(seed);
			Chronicler climber;
			climber.Begin();
			for(int step = 1; climber.IsClimbing() && step < 20000; ++step) {
				climber.Step();
				// Seeds 1, 2 and 3 interrupt at every 38th, 39th and 40th step, so the breaks fall
				// in different places. Without a save there is nothing to come back to.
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
	// Two deaths and a victory in one go: the first ending counts, so there is one score and the
	// run is not won.
	const std::string deadly[] = {"DAMAGE_9999", "DAMAGE_9999", "CAMPAIGNCLEAR"};
	RunTriggers(deadly);
	EXPECT_EQ(climber.scores, 1);
	// Calls that come late, after the end. They would carry the run on, but none may start a fight
	// or leave a save behind.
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

// The season of pumpkins, from the scarecrow with its invitation to the reaper's table.
#include "rules/climber.h"

#include "campaign/modifiers.h"
#include "core/ids/expansion_id.h"
#include "core/local_save.h"
#include "core/tables/data_sheet_loader.h"
#include "effects/standing_rules.h"
#include "engine/chance.h"
#include "engine/log.h"
#include "engine/storage/player_data.h"
#include "items/achievement.h"

using namespace Global_CampaignData;

namespace {

// Looks for events, takes what is addressed to the hungry, and follows the lanterns.
struct Guest : Climber {
	int ChooseAnswer(const Data_RandomEvent &event, const std::vector<int> &open) override
	{
		// These three events get their first open answer without weighing; for any other the
		// choice is left to Climber.
		return event.eventID == 8000 || event.eventID == 6000 || event.eventID == 6001
		           ? open.front()
		           : Climber::ChooseAnswer(event, open);
	}
	int ChooseEnd(const std::vector<const Data_Path *> &ends) override
	{
		// The first end on a random event wins, so with ends on a monster, an event and another
		// event, index 1 is returned.
		const auto event = std::ranges::find_if(
		    ends, [](const Data_Path *way) { return 월드::GetTileType(way->destPos()) == TileType::RandomEvent; });
		return event == ends.end() ? Climber::ChooseEnd(ends) : static_cast<int>(event - ends.begin());
	}
};

struct Season : testing::Test {
	static void SetUpTestSuite()
	{
		EffectControl::Activate();
		// Static, so that the tables outlive this function and are still there when the tests run.
		static std::optional<Global_DataSheetLoader> tables;
		tables.emplace(); // the game's own
	}
	Season()
	{
		engine::SetInfoLogged(false);
		engine::SeedChance(7); // one climb in a hundred misses the scarecrow
		// Reached lists the ids in this order, so the text expected in the test follows it.
		for(const int id : {7000, 7001, 7002, 7003, 7011, 7012})
			aims.emplace_back(Achievement::Create(id))->Enable();
	}
	~Season() override
	{
		for(const Ref<Achievement> &aim : aims)
			aim->Disable();
		engine::SetInfoLogged(true);
	}
	std::string Reached() const
	{
		std::string reached;
		// Progress counts as well as completion: an aim with a value above zero is listed even if
		// it isn't achieved. Each id is followed by a space, the last one too.
		for(const Ref<Achievement> &aim : aims)
			if(aim->isAchieved() || aim->Value() > 0)
				reached += std::to_string(aim->id()) + ' ';
		return reached;
	}

	engine::PlayerData device;
	std::vector<Ref<Achievement>> aims;
};

TEST_F(Season, LeadsFromAnInvitationToTheReaper)
{
	Guest guest;
	RunSteps::BeginCampaign({CampaignMode::시련의탑,
	                         0,
	                         CharacterID::Scarlett_Warrior,
	                         CampaignBonus::None,
	                         {},
	                         0,
	                         {ExpansionID::할로윈2021}},
	                        {}, 0);
	bool wasKilled = false;
	// The bound ends a climb that gets stuck; it then fails at isWon instead of hanging.
	for(int steps = 0; guest.IsClimbing() && steps < 20000; ++steps) {
		guest.Step();
		// Death comes once, at the boss's door and only with a save to return to. The flag is set
		// first, so later steps on the same floor don't kill again, and the floor must still be 10
		// afterwards.
		if(!wasKilled && 월드::CurrentFloor() == 10 && 월드::needToBossBattle() && guest.HasSave()) {
			wasKilled = true;
			guest.BeKilled();
			EXPECT_EQ(월드::CurrentFloor(), 10);
		}
	}
	EXPECT_TRUE(wasKilled);
	EXPECT_TRUE(guest.isWon);
	EXPECT_EQ(guest.highestFloor, 10);
	EXPECT_EQ(Reached(), "7000 7001 7002 7003 7011 7012 ");
}

}

// Whole fights, from the prepared set to victory or defeat.
#include "rules/run.h"
#include "rules/scripted_player.h"

#include "campaign/campaign.h"
#include "core/ids/character_id.h"
#include "core/ids/combat_tile_type.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "engine/log.h"

namespace {

// Who used which skill, and how everybody stood.
struct Blows : Listener {
	void Bind() override
	{
		On(Bus::on스킬사용, [this](Data_Character *who, Data_Skill *skill, Data_CombatTarget *) {
			all.push_back(who->ToString() + ' ' + std::string(NameOf(skill->id())) + ScriptedPlayer::Field());
		});
	}
	std::vector<std::string> all;
};

struct Fights : Campaign {
	Fights()
	{
		log = engine::ListenToLog([this](engine::LogLevel level, std::string_view text) {
			if(level != engine::LogLevel::Info)
				failures.emplace_back(text);
		});
		blows->Enable();
	}

	// A new run with its first fight.
	bool Fight(int set, int seed, bool withCompanion)
	{
		Global_CampaignData::DeleteCampaign();
		Seed(seed);
		Begin();
		if(withCompanion)
			Join(CharacterID::Feline_Private);
		return player.Fight(set);
	}

	~Fights() override { blows->Disable(); }

	std::vector<std::string> failures;
	const Ref<Blows> blows = new Blows;
	std::shared_ptr<void> log;
	ScriptedPlayer player;
};

// Every group of the first floor, against the hero alone and with a companion.
TEST_F(Fights, ComeToAnEnd)
{
	using enum CombatTileType;
	int fights = 0, won = 0;
	for(const CombatTileType kind : {Monster, HardMonster, UltraMonster, People, Elite})
		for(const BattleSetTableData *set : Global_DataSheetLoader::Instance().GetBattleSetTable(kind, 1))
			for(int seed = 1; seed <= 8; ++seed)
				for(const bool withCompanion : {false, true}) {
					won += Fight(set->index, seed, withCompanion);
					ASSERT_NE(player.won, player.lost) << set->key << ", seed " << seed;
					++fights;
				}
	EXPECT_GE(fights, 300);
	EXPECT_GT(won, fights / 2);
	EXPECT_LT(won, fights);
	EXPECT_EQ(failures, std::vector<std::string>());
}

// Blow by blow.
TEST_F(Fights, OfTheSameSeedAreTheSame)
{
	const auto fight = [this](int seed) {
		blows->all.clear();
		Fight(106, seed, true);
		return blows->all;
	};
	const std::vector<std::string> first = fight(3);
	EXPECT_GT(first.size(), 5u);
	EXPECT_EQ(fight(3), first);
	EXPECT_NE(fight(4), first);
}

}

// Whole fights, from the prepared set to victory or defeat.
#include "rules/run.h"
#include "rules/scripted_player.h"

#include "campaign/campaign.h"
#include "core/ids/character_id.h"
#include "core/ids/combat_tile_type.h"
#include "core/run_save.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/row_columns.h"
#include "core/tables/rows.h"
#include "engine/log.h"
#include "run/combat_generator.h"

using namespace Global_CampaignData;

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
		DeleteCampaign();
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

// As strong as somebody is who has climbed so far.
struct Climbed : Listener {
	explicit Climbed(int floor) : floor(static_cast<float>(floor)) {}
	void Bind() override
	{
		On(Bus::onCalc최대생명력, [this](Data_Character *who, DataEntity *hp) {
			if(who->characterSide == CharacterSide::Ally)
				hp->Add배수(floor);
		});
		On(Bus::onCalc피해량, [this](Data_Character *attacker, Data_Character *, DataEntity *damage) {
			if(attacker && attacker->characterSide == CharacterSide::Ally)
				damage->Add배수(0.5f + 0.5f * floor);
		});
	}
	const float floor;
};
TEST_F(Fights, OfHigherFloorsComeToAnEnd)
{
	int fights = 0, won = 0;
	const std::string table = Global_DataSheetLoader::ReadFromPack("battle_sets.csv");
	for(const BattleSetTableData &set : ReadRows<BattleSetTableData>("battle_sets.csv", table)) {
		const int floor = set.appearfloors.empty() ? 4 : set.appearfloors[0];
		for(int seed = 1; seed <= 3 && floor > 1; ++seed) {
			DeleteCampaign();
			Seed(seed);
			Begin();
			월드::SetFloor(floor);
			const Ref<Climbed> climbed = new Climbed(floor);
			climbed->Enable();
			캐릭터::PlayerCharacter()->SetFullHP();
			캐릭터::성향::AddGood(1); // the Slayer only fights those who lean to one side
			Join(CharacterID::Feline_Private);
			won += player.Fight(set.index);
			climbed->Disable();
			EXPECT_NE(player.won, player.lost) << set.key << ", seed " << seed;
			++fights;
		}
	}
	EXPECT_GT(fights, 100);
	EXPECT_GT(won, fights / 4);
	EXPECT_LT(won, fights);
	EXPECT_EQ(failures, std::vector<std::string>());
}

// What the loop tells the rules, in its order. The hero stands in the middle; monsters act from the back.
struct Course : Listener {
	void Bind() override
	{
		On(Bus::on전투시작전_배틀이벤트체크, [this] { text += "opening "; });
		On(Bus::on전투시작, [this] { text += "start "; });
		On(Bus::on전체턴시작, [this] { text += "round("; });
		On(Bus::on팀별턴시작,
		   [this](CharacterSide side) { text += side == CharacterSide::Ally ? "allies[" : "enemies["; });
		On(Bus::on개별턴시작_효과적용시점,
		   [this](Data_Character *who) { text += std::to_string(who->characterOrder) + '<'; });
		On(Bus::on개별턴종료_효과적용시점, [this](Data_Character *) { text += '>'; });
		On(Bus::on팀별턴종료, [this](CharacterSide) { text += ']'; });
		On(Bus::on전체턴종료, [this] { text += ") "; });
		On(Bus::on전투종료, [this] { text += " end "; });
		On(Bus::on전투승리, [this] { text += "victory"; });
	}
	std::string text;
};
TEST_F(Fights, TellOfEverythingInOrder)
{
	const Ref<Course> course = new Course;
	course->Enable();
	Fight(105, 1, false);
	course->Disable();
	EXPECT_TRUE(course->text.starts_with("opening start round(allies[1<>]enemies[2<>1<>0<>]) round(")) << course->text;
	EXPECT_TRUE(course->text.ends_with("allies[1< end victory")) << course->text; // cut off by the last blow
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

// Whoever is met, after the game was closed it is the same fight.
TEST_F(Fights, GoOnAsTheyWereSaved)
{
	const std::string table = Global_DataSheetLoader::ReadFromPack("battle_sets.csv");
	std::vector<BattleSetTableData> sets = ReadRows<BattleSetTableData>("battle_sets.csv", table);
	BattleSetTableData &learned = sets.emplace_back(); // part of what they know is by chance
	learned.key = "learned companions";
	learned.tiletype = "ULTRAMONSTER";
	learned.enemy = {"CHAR_3023", "CHAR_3022", "CHAR_3023"};
	for(const BattleSetTableData &set : sets) {
		const auto fight = [&] {
			blows->all.clear();
			player.FightPrepared();
			blows->all.push_back(player.won ? "won" : player.lost ? "lost" : "hangs");
			return blows->all;
		};
		DeleteCampaign();
		Seed(set.index);
		Begin();
		월드::SetFloor(set.appearfloors.empty() ? 1 : std::max(set.appearfloors[0], 1));
		Join(CharacterID::Feline_Private);
		SaveAll_기본상태();
		월드::SetCurrentCombatSet(Global_CombatGenerator::GenerateFromTableData(set));
		SaveOnEnterCombat();
		const std::string saved = Global_CampaignSaveLoadHelper::Serialize();
		const std::vector<std::string> first = fight();
		Global_CampaignSaveLoadHelper::Deserialize(saved); // what follows a victory is saved, too
		월드::PrepareCombatSet(std::string_view(LoadLastCampaign()).substr(2));
		EXPECT_EQ(fight(), first) << set.key;
	}
}

}

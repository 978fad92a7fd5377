// Prepared fights: how they are drawn from the tables, changed, saved and read again.
#include "run/combat_set.h"

#include "campaign/environment.h"
#include "campaign/world.h"
#include "characters/ally_character.h"
#include "core/failures.h"
#include "core/ids/combat_tile_type.h"
#include "core/tables/rows.h"
#include "rules/run.h"
#include "run/combat_generator.h"
#include "run/fight_dialogue.h"
#include "skills/skill_set.h"

#include <set>

using namespace Global_CampaignData;
using Generator = Global_CombatGenerator;

namespace {

// Each test gets a campaign already begun, with an hour that counts as day. The tables are read
// for the hour at which a fight is made, so MakeNight has to come before the draw it is meant to
// change.
struct CombatSet : Campaign {
	CombatSet() { Begin(); }
	static void MakeNight() { 환경::SetCurrentTime(11); }
};

// Builds the smallest row a fight can be made from. Enemies are given by place, "" leaves a place
// empty, and a shorter list leaves the places after it empty too.
BattleSetTableData Row(std::string tile, std::array<std::string, 3> enemies)
{
	BattleSetTableData row;
	row.key = "BATTLESET_9999";
	row.tiletype = std::move(tile);
	row.enemy = std::move(enemies);
	return row;
}

TEST_F(CombatSet, IsReadAsItWasSaved)
{
	// The gap in the middle shows that the third enemy keeps place 2 instead of moving up.
	BattleSetTableData row = Row("HARDMONSTER", {"CHAR_1000", "", "CHAR_1004"});
	row.backchar = "CHAR_3022";
	row.randomevent = "RANDOMEVENT_1050";
	row.day.bonusreward = {"GOLD_30", "EXP_1"};
	const Ref<Data_CombatSet> fight = Generator::GenerateFromTableData(row);
	// Wounds of different depth, so that neither a reset to full health nor a swap of the two
	// enemies could pass unseen.
	fight->enemyCharacters[0]->현재생명력 = 30;
	fight->enemyCharacters[2]->현재생명력 = 17;
	const std::string text = fight->Serialize();
	// Rewards are joined by slashes, and an enemy is written as number, place and health left, so
	// 1004-2-17 is CHAR_1004 at place 2 with 17. Only the beginning is compared, because a
	// HARDMONSTER row gives one enemy a title drawn by chance; the titles are compared after
	// loading.
	EXPECT_TRUE(text.starts_with("11,GOLD_30/EXP_1,1000-0-30,,1004-2-17,3022,RANDOMEVENT_1050,BATTLESET_9999,"))
	    << text;

	const Ref<Data_CombatSet> loaded = new Data_CombatSet(text);
	EXPECT_EQ(loaded->Serialize(), text);
	EXPECT_EQ(loaded->enemyCharacters[1], nullptr);
	for(const int place : {0, 2}) {
		const Data_Character &before = *fight->enemyCharacters[place], &after = *loaded->enemyCharacters[place];
		EXPECT_EQ(after.characterSide, CharacterSide::Enemy);
		EXPECT_EQ(after.characterOrder, place);
		EXPECT_EQ(after.GetTitleEffecIDtList(), before.GetTitleEffecIDtList());
	}
	EXPECT_TRUE(loaded->backCharacter->IsDisposed()); // until somebody takes it along

	// A saved fight has nine fields between commas. The broken ones are empty, one field short, or
	// spoiled in a single field: a word for a number, an enemy without place and health, a last
	// field that can't be read, an enemy number that isn't known. Reading has to throw then, not
	// return half a fight.
	for(const char *broken : {"", "2,,,,,,,", "x,,,,,,,,", "2,,1000-0-much,,,,,,", "2,,1000,,,,,,",
	                          "2,,1000-0-5,,,,,,9_1", "2,,4711-0-5,,,,,,"})
		EXPECT_ANY_THROW(Data_CombatSet{broken}) << broken;
}

TEST_F(CombatSet, RewardsComeAndGo)
{
	const Ref<Data_CombatSet> fight = new Data_CombatSet(
	    TileType::Monster, {"SKILLPOINT_4", "GOLD_1", "SKILLPOINT_12", "SKILLPOINTS"}, {}, nullptr, "", "", "");
	// With true the new reward goes to the front of the list; with false, as further down, it goes
	// to the end.
	fight->AddConditionalReward("GOLD_10", true);
	fight->RemoveReward("GOLD_1");
	EXPECT_EQ(fight->rewards, (std::vector<std::string>{"GOLD_10", "SKILLPOINT_4", "SKILLPOINT_12", "SKILLPOINTS"}));
	// A name without an amount removes SKILLPOINT_4 and SKILLPOINT_12 but leaves SKILLPOINTS, so
	// comparing only the first letters would be wrong.
	fight->RemoveReward("SKILLPOINT"); // of any amount
	EXPECT_FALSE(fight->IsPeacefulReward);
	fight->AddPeacefulReward("GOLD_20", false);
	EXPECT_EQ(fight->rewards, (std::vector<std::string>{"GOLD_10", "SKILLPOINTS", "GOLD_20"}));
	EXPECT_TRUE(fight->IsPeacefulReward);
}

TEST_F(CombatSet, IsPickedByWeightAndCondition)
{
	// Draws 40 times and gathers the keys that came up, so the result shows which rows can be
	// drawn at all. A draw without a fitting row gives null and adds nothing, which leaves the set
	// empty.
	const auto pick = [](CombatTileType kind) {
		std::set<std::string> picked;
		for(int i = 0; i < 40; ++i)
			if(const Ref<Data_CombatSet> fight = Generator::GenerateNewCombatSet(kind, 9))
				picked.insert(fight->combatSetKey);
		return picked;
	};
	EXPECT_EQ(pick(CombatTileType::Elite), (std::set<std::string>{"BATTLESET_9001", "BATTLESET_9002"}));
	EXPECT_EQ(pick(CombatTileType::Boss), std::set<std::string>{});
	MakeNight();
	EXPECT_EQ(pick(CombatTileType::Elite), std::set<std::string>{"BATTLESET_9004"}); // which comes before all others
	EXPECT_EQ(pick(CombatTileType::Boss), std::set<std::string>{"BATTLESET_9005"});
}

TEST_F(CombatSet, RewardsDependOnTheHour)
{
	BattleSetTableData row = Row("MONSTER", {"CHAR_1000"});
	// The numbers weigh the two reward sets before them: with 0 against 5 the second is certain,
	// and the bonus follows it. At night both weigh 0, so no set is drawn and only the bonus is
	// left.
	row.day = {"REWARDSET_0001", "REWARDSET_0002", 0, 5, {"GOLD_30"}};
	row.night = {"REWARDSET_0003", "-", 0, 0, {"EXP_1", "EXP_2"}};
	// Makes a new fight at each call, so the same row can be asked by day and by night.
	const auto rewards = [&] { return Generator::GenerateFromTableData(row)->rewards; };
	EXPECT_EQ(rewards(), (std::vector<std::string>{"REWARDSET_0002", "GOLD_30"}));
	MakeNight();
	EXPECT_EQ(rewards(), (std::vector<std::string>{"EXP_1", "EXP_2"}));
}

// Hard fights have one enemy of rank, the hardest two titles, which may be one enemy's.
TEST_F(CombatSet, TitlesSuitTheirBearers)
{
	const auto titles = [](const Ref<Data_CombatSet> &fight) {
		std::vector<EffectID> all;
		for(const Ref<Data_Character> &enemy : fight->enemyCharacters)
			if(enemy)
				std::ranges::copy(enemy->GetTitleEffecIDtList(), std::back_inserter(all));
		return all;
	};
	EXPECT_TRUE(titles(Generator::GenerateFromTableData(Row("MONSTER", {"CHAR_1000"}))).empty());
	// Bearer and title are drawn by chance, so one good draw would prove little.
	for(int i = 0; i < 100; ++i) {
		EXPECT_EQ(titles(Generator::GenerateFromTableData(Row("HARDMONSTER", {"CHAR_1000", "CHAR_1000"}))).size(), 1u);
		// With two places empty, the single enemy has to bear both titles, and they must differ.
		const auto both = titles(Generator::GenerateFromTableData(Row("ULTRAMONSTER", {"", "", "CHAR_1003"})));
		ASSERT_EQ(both.size(), 2u);
		EXPECT_NE(both[0], both[1]);
	}
	// Only those who hide or rise again by themselves are never undying. Everybody else may be anything.
	for(const auto &[who, refuses] : {std::pair{"CHAR_1502", false}, {"CHAR_1111", true}, {"CHAR_1203", true}}) {
		// Gathers the kinds of title that one enemy is given. If the seven come up equally often,
		// a hundred draws miss one of them about once in a million runs.
		std::set<EffectID> seen;
		for(int i = 0; i < 100; ++i)
			std::ranges::copy(titles(Generator::GenerateFromTableData(Row("HARDMONSTER", {who}))),
			                  std::inserter(seen, seen.end()));
		EXPECT_EQ(seen.size(), refuses ? 6u : 7u) << who;
		EXPECT_EQ(seen.contains(EffectID::불사의), !refuses) << who;
	}
}

TEST_F(CombatSet, CompanionsKnowTheirSkillsThere)
{
	const Ref<Data_CombatSet> fight = Generator::GenerateFromTableData(Row("PEOPLE", {"CHAR_3023"}));
	// The cast to a reference throws if a companion among the enemies was made as an ordinary
	// monster.
	const auto &leader = dynamic_cast<const Data_AllyCharacter &>(*fight->enemyCharacters[0]);
	EXPECT_EQ(leader.스킬습득포인트, 0);
	EXPECT_EQ(leader.전투스킬셋
	              ->GetSkills(
	                  [](const Data_Skill &skill) { return skill.Has(SkillProperty::가변스킬임) && skill.isTrained(); })
	              .size(),
	          2u);
}

// What may be said in a fight is heard from when it is prepared until it is put away.
TEST_F(CombatSet, SomethingMayBeSaidThere)
{
	// Static because a class inside a function can't use the function's ordinary local variables.
	static std::string said;
	struct Said : Listener {
		explicit Said(std::string key) : key(std::move(key)) {}
		void Bind() override
		{
			On(Bus::on전투시작전_배틀이벤트체크, [this] { said += key; });
		}
		std::string key;
	};
	// The maker is shared by the whole program. The one it replaces is kept and put back at the
	// end, or later tests would be given Said.
	const RootDLMaker usual = RegisterRootDL(RootDLKind::단순조우, [](const FightDialogue &dialogue) -> Ref<Listener> {
		return new Said(dialogue.eventKey);
	});
	// The floor is set first, since the dialogue is picked when the fight is made. The fight is
	// still held after Dispose, so if the second call adds nothing, it is Dispose that silenced
	// the listener and not the end of the object.
	const auto meet = [](int floor, TileType tile, const char *key) {
		said.clear();
		월드::SetFloor(floor);
		const Ref<Data_CombatSet> fight = new Data_CombatSet(tile, {}, {}, nullptr, "", key, "");
		Bus::CallOn전투시작전_배틀이벤트체크();
		fight->Dispose();
		const std::string heard = said;
		Bus::CallOn전투시작전_배틀이벤트체크();
		EXPECT_EQ(said, heard);
		return heard;
	};
	// Without a key of its own, a meeting with people speaks on floor 1 but not on floor 7.
	// BATTLESET_1600 has its own dialogue, yet stays silent on a Rest tile, so the tile counts as
	// well as the key.
	EXPECT_EQ(meet(1, TileType::People, ""), "RANDOM_MEET");
	EXPECT_EQ(meet(7, TileType::People, ""), "");
	EXPECT_EQ(meet(1, TileType::Monster, "BATTLESET_1600"), "DLEVENT_30");
	EXPECT_EQ(meet(1, TileType::Rest, "BATTLESET_1600"), "");
	RegisterRootDL(RootDLKind::단순조우, usual);
}

}

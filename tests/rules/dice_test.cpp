// What the party rolls, and who has a hand in it.
#include "run/dice.h"

#include "campaign/artifacts.h"
#include "campaign/environment.h"
#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "core/ids/artifact_id.h"
#include "core/ids/character_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/scene_type.h"
#include "core/ids/skill_id.h"
#include "core/scene_manager.h"
#include "engine/stage.h"
#include "events/in_world_events.h"
#include "items/consumable.h"
#include "rules/run.h"
#include "run/floor_map.h"

#include <functional>
#include <set>

using namespace Global_CampaignData;

namespace {

struct DiceRolls : Campaign {
	DiceRolls() { Begin(); }

	// Writes the dice in their order with a minus before those that lead back, so two fours and a
	// four backwards become "4 4 -4".
	static std::string Tell(const RolledDice &dice)
	{
		std::string text;
		for(const Ref<Data_Dice> &die : dice)
			text += (text.empty() ? "" : " ") + std::string(die->IsBackwards() ? "-" : "") + std::to_string(die->Value);
		return text;
	}
	static void GetWings() { 유물::AddNew유물(ArtifactID::밀랍날개); }
	// Skills are trained by place in the party, so the elf has to join first.
	static void LearnToReadTheStars()
	{
		const Data_Character *elf = Join(CharacterID::Elf_Elder);
		캐릭터::동료스킬::TrainAllySkill(elf->characterOrder, SkillID::Elf_점성술);
	}
};

TEST_F(DiceRolls, AreOpenToWhoeverHasAHandInThem)
{
	constexpr int noon = 0, evening = 6;
	constexpr int forest = 1, pumpkins = 10;
	const auto own = [] { return RollDice(); };
	// The elf is there in each case, so the hour decides whether the stars count. On the pumpkins'
	// floor the wings replace even given numbers: 3 and 1 become 4 4 -4.
	const struct {
		const char *when;
		int time, floor;
		bool hasWings;
		std::function<RolledDice()> roll;
		const char *dice; // "" for two that differ
		bool isEveryNumber;
	} rolls[] = {
	    {"the stars can't be read by day", noon, forest, false, own, "", false},
	    {"the stars tell the way", evening, forest, false, own, "1 2 3 4", true},
	    {"wings fly back by four", noon, pumpkins, true, own, "4 4 -4", false},
	    {"wings also fly by the stars", evening, pumpkins, true, own, "1 2 3 4 -4", true},
	    {"in the first lesson", noon, forest, false, [] { return RollDice(2); }, "2 2", false},
	    {"given numbers", noon, forest, false,
	     [] {
		     return RollNumbers({3, 1});
	     },
	     "3 1", false},
	    {"given numbers among pumpkins", noon, pumpkins, true,
	     [] {
		     return RollNumbers({3, 1});
	     },
	     "4 4 -4", false},
	};
	for(const auto &each : rolls) {
		SCOPED_TRACE(each.when);
		// Starts anew, or the wings of one case would still be there in the next.
		Begin();
		LearnToReadTheStars();
		if(each.hasWings)
			GetWings();
		환경::SetCurrentTime(each.time);
		월드::SetFloor(each.floor);
		std::string heard;
		const Ref<Listener> relic = new Listener;
		// The bus has to tell of the dice as they end up, after the additions: five and "every
		// number" for 1 2 3 4 -4.
		relic->On(Bus::on주사위굴림, [&heard](const std::vector<Data_Dice *> &dice, bool isEveryNumber) {
			heard = std::to_string(dice.size()) + (isEveryNumber ? " every number" : "");
		});
		const RolledDice dice = each.roll();
		// The listener refers to a text that ends with this round of the loop.
		relic->Disable();
		if(*each.dice)
			EXPECT_EQ(Tell(dice), each.dice);
		else
			EXPECT_TRUE(dice.size() == 2 && dice[0]->Value != dice[1]->Value) << Tell(dice);
		EXPECT_EQ(heard, std::to_string(dice.size()) + (each.isEveryNumber ? " every number" : ""));
	}
}

TEST_F(DiceRolls, CanBeHadAgainForStaminaOnce)
{
	EXPECT_FALSE(CanRollAgain());
	RollDice();
	ASSERT_TRUE(CanRollAgain());
	const int stamina = 캐릭터::PlayerStamina();
	const RolledDice dice = RollAgain();
	EXPECT_EQ(Tell(dice), "1 2 3 4");
	EXPECT_EQ(캐릭터::PlayerStamina(), stamina - 1);
	EXPECT_FALSE(CanRollAgain());
	// Taking the dice back doesn't bring back the second roll that was already used.
	TakeBack(); // for a new class
	RollDice();
	EXPECT_FALSE(CanRollAgain());
	// Choosing a die ends this roll, and with it what was used up. The next roll may be repeated
	// again, even if the stars already give every number.
	ChooseDie(*dice[0]);
	EXPECT_FALSE(CanRollAgain()) << "there is nothing to roll again";
	LearnToReadTheStars();
	환경::SetCurrentTime(6);
	RollDice();
	EXPECT_TRUE(CanRollAgain()) << "whatever was rolled";
}

TEST_F(DiceRolls, APotionIsKeptWhereNoDieLeadsAnywhere)
{
	Global_SceneManager::RegisterCurrentScene(SceneType::World);
	const Ref<Consumable> potion = Consumable::Create(ConsumableID::주사위포션);
	// An empty refusal means that the potion may be used.
	const auto isOfUse = [&potion] { return potion->UseRefusal().empty(); };
	EXPECT_TRUE(isOfUse());
	const RolledDice dice = RollDice();
	EXPECT_TRUE(isOfUse());
	ChooseDie(*dice.front());
	EXPECT_FALSE(isOfUse());
	// The chosen die alone would still refuse the potion, so this is undone first. Otherwise the
	// next check would pass without the class having any part in it.
	월드::주사위::SetStatus(월드::주사위::상태::굴리기전);
	스킬트리::ConsumeSkillPoint(52);
	EXPECT_FALSE(isOfUse()) << "a class is on offer";
	스킬트리::RejectClassUpgrade();
	EXPECT_TRUE(isOfUse());
	// The map has to be there before the player can be moved on it.
	월드::LoadFloorMap();
	월드::MovePlayerTo(FloorMap::bossShopLogicalPos, false);
	EXPECT_FALSE(isOfUse()) << "here the dice are over";
	engine::Stage::Clear(); // the board
}

TEST_F(DiceRolls, ComeAgainUnlessOneIsChosen)
{
	std::set<std::string> rolls;
	for(int time = 0; time < 10; ++time) {
		const RolledDice dice = RollDice();
		rolls.insert(Tell(dice));
		TakeBack();
	}
	// Ten rolls, each taken back, give the same numbers, so nobody gets better dice by trying
	// again.
	EXPECT_EQ(rolls.size(), 1u);
	const RolledDice last = RollDice();
	ChooseDie(*last[0]);
	RollNumbers({1, 2}); // dice that were given their numbers count, too
	TakeBack();
	EXPECT_EQ(Tell(RollDice()), Tell(last));
	TakeBack();
	// Once a die is chosen, the numbers move on although TakeBack is still called. Ten rolls may
	// repeat each other, so only more than one outcome is asked for.
	for(int time = 0; time < 10; ++time) {
		const RolledDice dice = RollDice();
		rolls.insert(Tell(dice));
		ChooseDie(*dice[0]);
		TakeBack(); // too late
	}
	EXPECT_GT(rolls.size(), 1u);
	// Emptied because the different rolls gathered so far would satisfy the last check by
	// themselves.
	rolls.clear();
	for(int time = 0; time < 10; ++time) {
		rolls.insert(Tell(RollDice()));
		// PutAway counts like a choice: the TakeBack after it no longer brings the same numbers
		// back.
		PutAway(); // for a new class
		TakeBack();
	}
	EXPECT_GT(rolls.size(), 1u);
}

}

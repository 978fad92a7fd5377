// Rests and feasts, with taps.
#include "game/screens.h"

#include "campaign/consumables.h"
#include "campaign/skill_tree.h"
#include "campaign/world.h"
#include "core/ids/consumable_id.h"
#include "core/ids/effect_id.h"
#include "core/ids/scene_type.h"
#include "core/scene_manager.h"
#include "run/rest.h"
#include "ui/hud/descriptions.h"

namespace {

using Party = Global_CampaignData::캐릭터;

struct RestTest : Screens {
	RestTest() { Global_SceneManager::RegisterCurrentScene(SceneType::World); }
	void Open()
	{
		// The screen reports its end and is closed by this callback, which also counts, so that a
		// second report would be noticed.
		UI::Call_UIEvent(UIEventID::Share_OpenRestUI, [this] {
			++ended;
			UI::Call_UIEvent(UIEventID::Share_CloseRestUI);
		});
		WaitFor("Rest");
	}
	// Confirm is tapped twice at once in each use, so whatever the tests count also shows that a
	// skill is paid for and applied once.
	static void Use(const std::string &skill)
	{
		Tap(WaitFor(skill));
		TapTwiceAtOnce(WaitFor("Confirm"));
	}
	static std::string Points() { return TextOf(WaitFor("Points")); }

	int ended = 0;
};

}

TEST_F(RestTest, HealsThenEndsWithWhatIsLeft)
{
	Lay({"UI/Run/CampScreens", "UI/Popups"});
	Hero().현재생명력 = 10;
	const int most = Hero().최대생명력();
	Open();
	EXPECT_EQ(Points(), "3"); // alone, and there was no fight before
	EXPECT_NE(TextOf(WaitFor("StaminaNow")).find(std::to_string(Party::PlayerStamina())), std::string::npos);
	EXPECT_FALSE(Find("Herbs"));
	Use("Cure");
	EXPECT_EQ(Hero().최대생명력(), most + 5);
	// Half of the new maximum is healed, rounded down. With a maximum of 80 that is 85 / 2 = 42,
	// and 10 becomes 52.
	EXPECT_EQ(Hero().현재생명력, 10 + (most + 5) / 2);
	EXPECT_EQ(Points(), "1");
	Use("Cure"); // once is enough
	EXPECT_EQ(Points(), "1");

	// A point is still left, so leaving asks first. No keeps the rest open, and Yes ends it and
	// turns what is left into the effect checked below.
	Use("Leave");
	Tap(WaitFor("Answers/No"));
	EXPECT_EQ(ended, 0);
	Use("Leave");
	Tap(WaitFor("Answers/Yes"));
	WaitSeconds(1);
	EXPECT_EQ(ended, 1);
	EXPECT_FALSE(Find("Rest"));
	EXPECT_EQ(Party::전역효과::Get효과Value(EffectID::Outer_상쾌함), 1);
}

// It counts the hours until the next camp, but not at this one, where it helps.
TEST_F(RestTest, ACampingKitDoesNotSendTheCamperAway)
{
	Lay({"UI/Run/CampScreens", "UI/Popups"});
	Global_CampaignData::소모품::TryAdd소모품(ConsumableID::캠핑키트);
	EXPECT_NE(DescriptionOf(ConsumableID::캠핑키트).additional, "");
	Global_SceneManager::RegisterCurrentScene(SceneType::Combat);
	Open();
	EXPECT_EQ(DescriptionOf(ConsumableID::캠핑키트).additional, "");
}

TEST_F(RestTest, SleepsWithoutAQuestionWhenAllIsSpent)
{
	Lay({"UI/Run/CampScreens", "UI/Popups"});
	Open();
	// 3 + 2 = 5 points, which Train and Sleep use up together. That is why no answer is tapped
	// before the end is checked.
	Resting::Now()->AddPoints(2);
	EXPECT_EQ(Points(), "5");
	Use("Train");
	WaitSeconds(2);
	// Read after the training, so that the comparison is about the sleep alone.
	const int stamina = Party::PlayerStamina();
	Use("Sleep");
	EXPECT_EQ(ended, 1);
	EXPECT_GT(Party::PlayerStamina(), stamina);
	WaitSeconds(1);
	Open();
	Use("Leave");
	Tap(WaitFor("Answers/Yes"));
	EXPECT_EQ(ended, 2);
}

// Who knows more than others on the same floor learns less, and is told so.
TEST_F(RestTest, TrainingGivesWhatItSays)
{
	using SkillTree = Global_CampaignData::스킬트리;
	Lay({"UI/Run/CampScreens", "UI/Popups"});
	Global_CampaignData::월드::SetFloor(2);
	// The points add up over the rounds, so in the second one the hero knows far more than 100.
	// The first round has to give at least 6 and the second less.
	for(const int known : {80, 100}) {
		SkillTree::AddSkillPoint(known);
		const int before = SkillTree::remainSkillPoint();
		Open();
		Tap(WaitFor("Train"));
		const std::string told = TextOf(WaitFor("SkillText"));
		Tap(WaitFor("Confirm"));
		const int gained = SkillTree::remainSkillPoint() - before;
		EXPECT_EQ(gained < 6, known == 100);
		// The number is looked for right before the end of its colour, so a gain of 5 has to read
		// "5</color>".
		EXPECT_NE(told.find(std::to_string(gained) + "</color>"), std::string::npos) << told;
		WaitSeconds(2);
		Use("Leave");
		Tap(WaitFor("Answers/Yes"));
		WaitSeconds(1);
	}
}

// With nothing to eat there is one way on, and it is taken once.
TEST_F(RestTest, AFeastWithoutFoodMakesHungry)
{
	Lay({"UI/Combat/Screens"});
	Hero().현재생명력 = 50;
	// The second night shows that a feast can be opened again and that hunger strikes each time.
	for(int night = 1; night <= 2; ++night) {
		UI::Call_UIEvent(UIEventID::Share_OpenFeastUI, [this] { ++ended; });
		Tap(WaitFor("Feast/Camp/Feast"));
		EXPECT_EQ(ended, night - 1);
		TapTwiceAtOnce(WaitFor("Starve"));
		WaitSeconds(2);
		EXPECT_EQ(ended, night);
		EXPECT_FALSE(Find("Starve"));
	}
	// The two nights take 15 and 10, which leaves 25 of 50. A double tap that counted twice would
	// leave less.
	EXPECT_EQ(Hero().현재생명력, 50 - 15 - 10);
}

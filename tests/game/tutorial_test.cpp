// The first visit, from the front door through the first lesson to the lobby, by somebody who taps what they see.
#include "account/user_data.h"
#include "campaign/skill_tree.h"
#include "characters/figure.h"
#include "core/ids/scene_type.h"
#include "core/ids/skill_id.h"
#include "core/scene_manager.h"
#include "devtools/console.h"
#include "engine/chance.h"
#include "engine/ui/image.h"
#include "game/inn.h"
#include "run/combat.h"
#include "skills/skill.h"
#include "ui/framework/long_touch_handler.h"
#include "ui/hud/skill_button.h"
#include "ui/run/tutorial.h"

namespace {

// Brings a new guest as far as the accepted name; each test goes on from the story. The flag for a
// finished lesson is static, so it is cleared before and after.
struct Lesson : Inn {
	Lesson()
	{
		Global_UserData::튜토리얼클리어 = false;
		Global_LocalSaveLoadHelper::SetAgreeEULA();
		Show("Title");
		Tap(WaitFor("Start"));
		Tap(WaitFor("Guest"));
		Write("Name/Input", "눈길의손님");
		Tap(*Find("Name/Confirm"));
	}
	~Lesson() override { Global_UserData::튜토리얼클리어 = false; }

	// Presses the second enemy's figure long enough to count as a long touch, first on Touch and
	// then on Effects. Outside a fight, or before the enemy has a hud, it does nothing.
	void HoldWhatIsPointedAt()
	{
		Data_Character *cube = Master_Combat::Datas::GetCharacter(CharacterSide::Enemy, 1);
		for(const char *part : {"Touch", "Effects"})
			if(Object *found = cube && cube->hud ? cube->hud->GetObject().Find(part) : nullptr) {
				player::Press(*found);
				WaitSeconds(1.2f);
				player::Release();
			}
	}
	// The order of the paths is their rank: the first one found is tapped and the rest are left
	// for a later call.
	bool TapFirst(std::initializer_list<const char *> paths)
	{
		for(const char *path : paths)
			if(const Object *found = Find(path)) {
				Tap(*found);
				return true;
			}
		return false;
	}
	// Does the first thing that fits, so the order matters: what lies on top, then a hold that is
	// asked for, then what the lesson lifts out, the dice, and the cards last.
	void Act()
	{
		if(TapFirst({"CutScene/Skip", "CutScene/Next", "MiniGuide/Okay", "YesNoPanel/Answers/Yes", "Lesson/Next", "Reward/Pivot/Cards/Pack/Open",
		             "Reward/Pivot/TakeAll", "TargetSelection/Enemy1", "TargetSelection/Ally0", "TargetSelection/Ally1",
		             "TargetSelection/Ally2", "Roll"}))
			return;
		if(Find("Hold"))
			return HoldWhatIsPointedAt();
		// The last child is the one in front. A wide one would mean that the lesson has lifted
		// something that covers what should be seen.
		if(Object *lifted = Find("Lesson/Blocker"); lifted && !lifted->Children().empty()) {
			EXPECT_LT(lifted->Children().back()->Area().size.x, 400) << "it covers the screen";
			return Tap(*lifted->Children().back());
		}
		if(Object *dice = Find("Dice"); dice && !dice->GetAllBelow<engine::Image>().empty())
			return Tap(*dice->GetAllBelow<engine::Image>()[0]->GetObject().Parent());
		if(Find("Cards")) {
			// Taps each card, as not all of them can be played. If one asks for a target, the turn
			// goes on and the next call picks it from the first list; otherwise the turn is ended.
			for(SubUI_SkillButton *card : Find("Cards")->GetAllBelow<SubUI_SkillButton>())
				Tap(card->GetObject());
			if(!Find("TargetSelection"))
				TapFirst({"TurnEnd"});
		}
	}
};

}

TEST_F(Lesson, IsTaughtToItsEnd)
{
	bool hasLearned = false;
	int seconds = 0;
	// Each round waits half a second, so 900 rounds give the lesson at least 450 seconds. The
	// later tests use the same limit.
	for(; !Global_UserData::튜토리얼클리어 && seconds < 900; ++seconds) {
		if(!IsCovered())
			Act();
		WaitSeconds(0.5f);
		// Looked at in each round and remembered, since the run's data need not last beyond the
		// lesson.
		hasLearned |= Global_CampaignData::스킬트리::IsTrained(SkillID::Warrior_더블슬래시);
	}
	EXPECT_LT(seconds, 900) << "it never ends";
	EXPECT_TRUE(hasLearned);
	WaitFor("Stamps/Close");
	EXPECT_EQ(Global_SceneManager::CurrentScene(), SceneType::Title);
	EXPECT_TRUE(Find("New")) << "the lesson was no run to go on with";
}

// Children tap everywhere. Whatever that does, the lesson goes on afterwards.
TEST_F(Lesson, CannotBeLocked)
{
	// Fixes the places of the taps, so that a failure can be repeated.
	engine::SeedChance(7);
	int seconds = 0, taps = 0;
	for(; !Global_UserData::튜토리얼클리어 && seconds < 900; ++seconds) {
		// The flag is asked before each tap too, so that no tap falls into the lobby once the
		// lesson is over.
		for(int tap = 0; tap < 20 && !Global_UserData::튜토리얼클리어; ++tap) {
			const Vec2 place{engine::RandomBetween(0.f, 1280.f), engine::RandomBetween(0.f, 720.f)};
			if(place.x > 1180 && place.y > 640)
				continue; // the settings, which lead out of it
			player::Press(place);
			player::Wait(tap % 10 == 0 ? 70 : 1); // some hold on
			player::Release();
			++taps;
		}
		if(!IsCovered())
			Act();
		if(seconds % 5 == 0)
			UI::Call_UIEvent(UIEventID::World_On전직); // as after a change of class: her figure is another one
		WaitSeconds(0.5f);
	}
	EXPECT_LT(seconds, 900) << "it never ends";
	// Shows that the lesson was really disturbed. At no more than 20 taps a round, this takes at
	// least 26 rounds.
	EXPECT_GT(taps, 500);
}

TEST_F(Lesson, LetsGoOfAFightThatIsWonTooSoon)
{
	Global_CommandLine::EnableCommand();
	bool isWon = false;
	int seconds = 0;
	for(; !Global_UserData::튜토리얼클리어 && seconds < 900; ++seconds) {
		if(!IsCovered())
			Act();
		// Ten short waits make up the usual half second. The enemies' turn can be over sooner than
		// that, and one look a round might miss it.
		for(int moment = 0; moment < 10; ++moment) {
			if(!isWon && Master_Combat::Datas::TurnCount() == 1 && !Master_Combat::Datas::IsAllyTurn())
				isWon = Global_CommandLine::ParseText("/KILL ALL"); // while nothing may be touched
			WaitSeconds(0.05f);
		}
	}
	// Without this the test would also pass if the moment had never come and the lesson had run as
	// usual.
	EXPECT_TRUE(isWon);
	EXPECT_LT(seconds, 900) << "it never ends";
}

TEST_F(Lesson, ShowsItsBoardBeforeWhatStandsThere)
{
	// Multiplies the opacity of each group from the object up to the root, as a faded parent fades
	// what is below it: 0.5 within 0.5 gives 0.25. A path that is not found gives 1.
	const auto opacity = [](const char *path) {
		float opacity = 1;
		for(const Object *each = Find(path); each; each = each->Parent())
			if(const auto *group = each->Get<engine::OpacityGroup>())
				opacity *= group->GetOpacity();
		return opacity;
	};
	const auto goOnTo = [this](const char *path) {
		for(int i = 0; i < 200 && !Find(path); ++i) {
			if(!IsCovered())
				Act();
			WaitSeconds(0.5f);
		}
	};
	goOnTo("Tile");
	EXPECT_EQ(opacity("Tile/Pad"), 1);
	// The board is there first and its things are still invisible; by the time the dice can be
	// rolled they must have appeared.
	EXPECT_EQ(opacity("Tile/Thing"), 0);
	goOnTo("Roll");
	EXPECT_EQ(opacity("Tile/Thing"), 1);
}

TEST_F(Lesson, DoesNotWaitForPointsThatCannotBeSpent)
{
	bool isRicher = false;
	for(int i = 0; i < 200 && !(isRicher && Master_Combat::Datas::TurnCount() >= 2); ++i) {
		if(!isRicher && Find("Cards")) {
			// One action point more than the lesson counts on, given once, as soon as the cards
			// show.
			ActiveEntity::Create(Global_CampaignData::캐릭터::PlayerCharacter())->AddAP변동(1)->ApplyDataAndGraphic();
			isRicher = true;
		}
		if(!IsCovered())
			Act();
		WaitSeconds(0.5f);
	}
	// A lesson that waited for the last point to be spent would still be in turn 1 after the 200
	// rounds.
	EXPECT_EQ(Master_Combat::Datas::TurnCount(), 2);
}

TEST_F(Lesson, IsOverForWhoeverLogsOut)
{
	for(int i = 0; i < 300 && Global_SceneManager::CurrentScene() != SceneType::Combat; ++i) {
		if(!IsCovered())
			Act();
		WaitSeconds(0.5f);
	}
	// Logging out anywhere else would prove nothing, so the test stops here if no fight was
	// reached.
	ASSERT_EQ(Global_SceneManager::CurrentScene(), SceneType::Combat);
	WaitSeconds(3);
	Global_UserData::LogOut();
	Tap(WaitFor("Start"));
	Tap(WaitFor("Guest"));
	Tap(WaitFor("NoticeBoard/Close"));
	Tap(WaitFor("Guide/Anywhere"));
	WaitSeconds(20); // nobody teaches any more
	EXPECT_TRUE(Find("New"));
}

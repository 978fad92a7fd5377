// Looks at the screens of the game as they are drawn on two phones, one of them as wide as a desk is for its height,
// and at a run with 45 artifacts in the bar: what is written can be read, what can be tapped is large enough for a
// thumb, and the bar hides nothing. SHOTS=folder keeps the pictures.
#include "account/events.h"
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/environment.h"
#include "campaign/scores.h"
#include "campaign/skill_tree.h"
#include "core/enum_names.h"
#include "core/ids/artifact_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/shop_type.h"
#include "devtools/console.h"
#include "game/eye.h"
#include "game/inn.h"
#include "items/score.h"
#include "run/combat.h"
#include "run/combat_generator.h"
#include "run/combat_set.h"
#include "run/trade.h"
#include "story/dialog.h"

using namespace Global_CampaignData;

namespace {

// Gives animations a second to end, then reports each complaint as a failure of its own without
// stopping, so one run lists them for all moments. With SHOTS set, "fight" at 640 wide becomes
// fight_640.png; without it the file name is empty.
void LookAt(const std::string &moment)
{
	static Eye eye;
	WaitSeconds(1);
	const char *folder = std::getenv("SHOTS");
	const std::string width = std::to_string(static_cast<int>(engine::ScreenSize().x)),
	                  file = folder ? std::string(folder) + "/" + moment + "_" + width + ".png" : "";
	for(const std::string &complaint : eye.Look(file))
		ADD_FAILURE() << moment << ": " << complaint;
}

// A run looked at in the screen size of the parameter. It replaces the 1280 by 720 that the
// constructor of Screens has set just before.
struct Seen : Screens, testing::WithParamInterface<Vec2> {
	Seen()
	{
		engine::SetScreenSize(GetParam());
		환경::needToShow몇일째 = false;
		// Members 10 to 54 of the list make 45 artifacts. BoardsFromTheirFirstTile counts on the
		// same start when it takes some away.
		for(int relic = 10; relic < 55; ++relic)
			유물::AddNew유물(MembersOf<ArtifactID>()[static_cast<std::size_t>(relic)]);
	}

	// WhatIsOffered relies on there being no room after this: one potion more has to raise the
	// question of the full bag.
	static void FillTheBag()
	{
		for(int i = 0; i < 4; ++i)
			소모품::TryAdd소모품(ConsumableID::생명력포션);
	}
	static void JoinAThief()
	{
		const Ref<Data_Character> who = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Halfrin_Theif);
		who->characterSide = CharacterSide::Ally;
		캐릭터::ForceAddNewAlly(who.get(), true);
	}
};

}

// A hand of eleven cards, and somebody with more effects than there is room for.
TEST_P(Seen, AFullHand)
{
	JoinAThief();
	FillTheBag();
	// Counted only for active skills that aren't trained yet, since && stops before the increment.
	// At most eight are added to those the hero already has.
	int learned = 0;
	for(const Ref<Data_Skill> &skill : 스킬트리::PlayerSkillSet()->GetAllSkills())
		if(skill->IsActive() && !skill->isTrained() && ++learned < 9)
			skill->Train();
	// The fight has to be chosen before its scene is shown.
	월드::SetCurrentCombatSet(Global_CombatGenerator::GenerateNewCombatSet(106));
	Show("Combat");
	// The commands below name those who fight, so the fight must have begun.
	WaitFor("ActionPanel");
	// Effects 1 to 15 all go to E1, to crowd the row of one fighter.
	for(int effect = 1; effect < 16; ++effect)
		Global_CommandLine::ParseText("/E E1 " + std::to_string(effect) + " 12");
	Global_CommandLine::ParseText("/DEFEND A1 120");
	WaitSeconds(3);
	LookAt("fight");
	// Touching a card leads on to choosing its target, which is the second picture.
	Tap(Find("Cards")->GetBelow<SubUI_SkillButton>()->GetObject());
	LookAt("aim");
}

TEST_P(Seen, TheBoardAndTheParty)
{
	JoinAThief();
	FillTheBag();
	Show("World");
	Tap(WaitFor("MiniGuide/Okay")); // of companions
	WaitSeconds(1);
	LookAt("board");
	Tap(*Find("Skills"));
	LookAt("skills");
	Tap(WaitFor("SkillTab/SkillTab/Window/Close"));
	WaitSeconds(1);
	Tap(WaitFor("Status"));
	LookAt("party");
	// Which places are taken isn't known here, so they are touched in turn until one opens the
	// page of a member. After that the rest are skipped, as they would lie below it.
	for(const char *place : {"Front", "Middle", "Back"})
		if(!Find("MemberPage"))
			Tap(WaitFor(std::string("PartyPage/Window/Places/") + place + "/Touch"));
	LookAt("member");
}

// With as many artifacts as lie open beside them.
TEST_P(Seen, BoardsFromTheirFirstTile)
{
	// Takes away 10 to 23, which is 14 of the 45, and leaves 31. The fold then has nothing to
	// count, so its label must be empty.
	for(int relic = 10; relic < 24; ++relic)
		유물::Remove유물(MembersOf<ArtifactID>()[static_cast<std::size_t>(relic)]);
	for(const int floor : {2, 5, 7}) {
		// Set before the scene is loaded, so that the board is laid out for this floor.
		월드::SetFloor(floor);
		Show("World");
		EXPECT_EQ(TextOf(WaitFor("Fold/Count")), "");
		LookAt("floor" + std::to_string(floor));
	}
}

TEST_P(Seen, WhatIsOffered)
{
	FillTheBag();
	Show("World");
	// Waits until the player could roll, so that what follows meets a board that is ready.
	WaitFor("Roll");
	소모품::TryAdd소모품(ConsumableID::공격력포션);
	LookAt("bag");
	// The question has to be answered before the reward comes, or both would be in the picture.
	Tap(WaitFor("FullBag/Answers/Cancel"));
	Global_CommandLine::ParseText("/REWARD 1");
	WaitSeconds(3);
	LookAt("reward");
}

TEST_P(Seen, AShop)
{
	Show("World");
	WaitFor("Roll");
	Global_CommandLine::ParseText("/SHOP");
	WaitSeconds(2);
	LookAt("shop");
}

TEST_P(Seen, WhatIsDealtAtAFight)
{
	FillTheBag();
	월드::SetCurrentCombatSet(Global_CombatGenerator::GenerateNewCombatSet(101));
	Show("Combat");
	WaitFor("ActionPanel");
	// Held here until the end of the test, because the event gets only a bare pointer.
	const Ref<Data_Dialog> words = new Data_Dialog(&Hero(), "SDIALOG_THINKING");
	UI::Call_UIEvent(UIEventID::Combat_ShowSimpleDialog, words.get());
	LookAt("words");
	TradeMaker::InitAndCreateTrade();
	TradeMaker::StartPreladedTrade([](int) {});
	LookAt("trade");
	// Each screen is left before the next one opens, so that no picture shows two of them.
	Tap(WaitFor("Trade/Trade/End"));
	WaitSeconds(1);
	UI::Call_UIEvent(UIEventID::Share_OpenShopUI, ShopType::필라인상점, nullptr);
	LookAt("merchant");
	Tap(WaitFor("Shop/Buttons/Leave"));
	WaitSeconds(1);
	// A reference to the set of the running fight: the rewards are exchanged in place. Seven
	// entries, with gold three times and experience twice, make a long list.
	Data_CombatSet &fight = *Master_Combat::CombatInstance::_combatSet;
	fight.rewards = {"REWARDSET_0001", "GOLD_30", "SKILLPOINT_4", "EXP_1", "GOLD_20", "GOLD_10", "EXP_2"};
	UI::Call_UIEvent(UIEventID::Combat_OpenCombatRewardUI, &fight, [] {});
	LookAt("spoils");
}

TEST_P(Seen, ACamp)
{
	소모품::TryAdd소모품(ConsumableID::생명력포션);
	Show("World");
	WaitFor("Roll");
	Global_CommandLine::ParseText("/REST");
	WaitSeconds(4);
	LookAt("camp");
}

TEST_P(Seen, WhatMayChangeARun)
{
	Show("World");
	WaitFor("Roll");
	Global_CommandLine::ParseText("/EVENT 1010");
	// WaitFor returns the object itself, so the answer can be looked at first and tapped
	// afterwards.
	Object &answer = WaitFor("RandomEvent/Choices/3/Answer");
	LookAt("event");
	Tap(answer);
	WaitFor("Roll");
	Global_CommandLine::ParseText("/UPGRADE");
	Tap(WaitFor("ClassUpgrade/Side0/Look"));
	LookAt("class");
	Tap(WaitFor("Become"));
	WaitFor("Roll");
	// With every score achieved the sheet is as full as it gets.
	for(const Ref<Score> &score : 점수::scoreList())
		score->Achieve();
	UI::Call_UIEvent(
	    UIEventID::Share_OpenScoreUI, [] {}, true);
	LookAt("score");
}

// Each TEST_P above runs once per size, as Wide640 and Wide800. Both are 360 high, so the width
// alone tells tests and pictures apart.
INSTANTIATE_TEST_SUITE_P(Sizes, Seen, testing::Values(Vec2{640, 360}, Vec2{800, 360}),
                         [](const auto &each) { return "Wide" + std::to_string(static_cast<int>(each.param.x)); });

// The screens of the inn and of those who set out, at a weekend, which has more to show; and the page of each season.
TEST_F(Inn, IsMadeForThumbs)
{
	constexpr int day = 86400;
	// The clock counts in seconds; four days on from where the backend starts is the Saturday.
	const std::int64_t saturday = *backend.faults.clock + 4 * day; // in July
	engine::SetScreenSize({800, 360});
	// Set before coming in, because the lobby has to find the weekend when it opens.
	backend.faults.clock = saturday;
	ComeIn();
	WaitFor("Weekend");
	LookAt("lobby");
	// A month is taken as 30 days, so -6 means 180 days before that Saturday. Only the season
	// matters here, not the exact date or weekday.
	for(const int months : {-6, -4, -2, 2, 3, 4}) {
		backend.faults.clock = saturday + months * 30 * day;
		// The events depend on the date, so the data is loaded again after each jump of the clock.
		// Without a finished load the page couldn't be trusted, hence the ASSERT.
		const Ref<WaitForNetworkEvent> loaded = new WaitForNetworkEvent;
		Global_UserData::Async_Load게임고정데이터(loaded);
		ASSERT_TRUE(Comes([&loaded] { return !loaded->keepWaiting(); }));
		UI::Call_UIEvent(UIEventID::Title_Open이벤트UI, Global_UserData::이벤트::eventWithPage(), nullptr);
		LookAt("season" + std::to_string(months));
		Tap(WaitFor("EventPage/Close"));
	}
	backend.faults.clock = saturday;
	// The button in the lobby, and the path of what closes the page it opens.
	constexpr std::pair<const char *, const char *> pages[] = {
	    {"Attendance", "Stamps/Close"},        {"Achievements", "AchievementList/Close"},
	    {"Notices", "NoticeBoard/Close"},      {"Mail", "Letterbox/Close"},
	    {"Collection", "CollectionBook/Back"}, {"Settings", "SettingsWindow/Close"}};
	for(const auto &[page, close] : pages) {
		Tap(WaitFor(page));
		WaitFor(close);
		LookAt(page);
		Tap(WaitFor(close));
		// Can be tapped only when the page no longer covers the lobby, so the next button is
		// within reach.
		WaitFor("New");
	}
	for(const char *menu : {"Menu0", "Menu1", "Menu2"}) {
		Tap(WaitFor(menu));
		WaitSeconds(1);
		LookAt(menu);
		// Made a string so that the text is compared and not the pointers.
		if(menu == std::string("Menu2")) {
			Tap(*Find("Type1"));
			LookAt("ranking");
		}
		if(menu == std::string("Menu1")) {
			Tap(WaitFor("Goods"));
			WaitFor("GoodsInfo/Close");
			LookAt("goods"); // too dear
			Tap(WaitFor("GoodsInfo/Close"));
		}
	}
	Tap(WaitFor("Lobby/Safe/Profile"));
	for(const char *page : {"Page0", "Page1", "Page2", "Page3", "Page4"}) {
		Tap(WaitFor(std::string("Profile/Pages/") + page));
		WaitSeconds(1);
		LookAt(std::string("profile") + page);
	}
	Tap(WaitFor("Profile/Back"));
	// The row is awaited by name, and More is then taken from below that very row, since other
	// rows may have one too.
	Tap(*WaitFor("RankingRow").Find("More"));
	WaitFor("Record/Page");
	LookAt("record");
	Tap(WaitFor("Profile/Back"));
	Tap(WaitFor("Menu3"));
	Tap(WaitFor("New"));
	WaitFor("Campaign/Start");
	LookAt("campaign");
	UI::Call_UIEvent(UIEventID::Title_Open서약선택UI, [](const MagnaCartaOption &) {});
	LookAt("oaths");
	Tap(WaitFor("Oaths/Close"));
	Tap(WaitFor("Campaign/Start"));
	// The first choice is always taken. The second of waiting lets the next question replace this
	// one, or its old choice would be found again.
	for(int question = 0; question < 3; ++question) {
		WaitFor("StartQuestion/Choices/Choice0");
		LookAt("question" + std::to_string(question));
		Tap(WaitFor("StartQuestion/Choices/Choice0"));
		WaitSeconds(1);
	}
	Tap(WaitFor("StartQuestion/Prepare"));
	WaitFor("Bag/StartArtifact");
	LookAt("luggage");
	Tap(WaitFor("Bag/StartArtifact"));
	LookAt("anything");
	// Opened directly, with a callback that ignores the choice, as only the look of the list
	// matters.
	UI::Call_UIEvent(
	    UIEventID::Title_Open시작유물선택UI, [](ArtifactID) {}, CharacterID::Scarlett_Warrior, CampaignBonus::None);
	Tap(WaitFor("OnlyOwned"));
	LookAt("gifts");
}

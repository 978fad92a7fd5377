// The lobby: into a run and back to it, letters, and what a purse holds.
#include "account/achievements.h"
#include "account/campaigns.h"
#include "account/events.h"
#include "account/inventory.h"
#include "account/settings.h"
#include "core/ids/lobby_menu.h"
#include "core/ids/profile_menu.h"
#include "core/ids/scene_type.h"
#include "core/run_save.h"
#include "core/scene_manager.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/key.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "game/inn.h"
#include "online/backend_helper.h"
#include "online/catalog_item.h"
#include "ui/lobby/saved_run.h"

#include <nlohmann/json.hpp>

using namespace Global_UserData;

// One climb is carried through all its states: begun, left, damaged, mended and given up. Each
// part needs what the one before it has left in the save.
TEST_F(Inn, LeadsIntoTheTowerAndKeepsAClimb)
{
	ComeIn();
	Tap(*Find("Jade"));
	EXPECT_EQ(TextOf(*Find("HeroName")), "제이드");
	Tap(*Find("New"));
	Tap(WaitFor("Campaign/Start"));
	// Tapped twice at once, because three of the steps carry the same name and a second tap that
	// got through could answer the next question too.
	for(const char *answer : {"Choice0", "Choice0", "Choice0", "Prepare", "Ready"})
		TapTwiceAtOnce(WaitFor(answer));
	// Waits for at most 600 frames. The assertion after it stops the test there, since nothing
	// below makes sense outside the tower.
	for(int i = 0; i < 600 && Global_SceneManager::CurrentScene() != SceneType::World; ++i)
		player::Wait();
	ASSERT_EQ(Global_SceneManager::CurrentScene(), SceneType::World);
	EXPECT_EQ(Hero().characterID(), CharacterID::Jade_Mage);

	WaitSeconds(2);
	// The refusal has to be planned before the way out is tapped. The player still reaches the
	// title, and the climb stays in the save, to be found under "Saved".
	backend.faults.Plan({.kind = BackendFault::Refuse, .operation = "onCampaignEndV15", .code = 3});
	UI::Call_UIEvent(UIEventID::Share_OpenSettingUI);
	Tap(WaitFor("SettingsWindow/Page0/Buttons/GiveUp"));
	Tap(WaitFor("Answers/Yes"));
	Tap(WaitFor("NoticePanel/Okay")); // who wasn't allowed to comes to the title all the same
	EXPECT_EQ(TextOf(WaitFor("Saved/State")), "1층(이야기) 제이드");
	// Gives the y of one edge in the world, whatever the object hangs on: side -1 takes half the
	// height off the centre, 1 adds it. Comparing -1 of the badge with 1 of the panel asks that
	// they don't overlap.
	const auto edge = [](const Object &object, float side) {
		return (object.World() * (object.Area().Center() + Vec2{0, side * object.Area().size.y / 2})).y;
	};
	EXPECT_GT(edge(*Find("Enter")->Find("Weekend"), -1), edge(*Find("Saved"), 1)) << "the badge can be seen";
	EXPECT_FALSE(Find("New"));

	using Save = Global_CampaignSaveLoadHelper;
	// The good text is kept aside, as the damaged one is to be read just once and the climb is
	// needed again further down.
	const std::string world = Save::Load(SaveDataKey::월드).value();
	Save::Save(SaveDataKey::월드, "1,damaged");
	Tap(*Find("Continue"));
	EXPECT_EQ(TextOf(WaitFor("Message/Label")), "저장된 등반이 손상되어 이어서 할 수 없습니다.");
	// Reads and empties the list in one go: the damaged save must have been reported, and that
	// report shouldn't be left for later checks.
	EXPECT_FALSE(std::exchange(errors, {}).empty());
	EXPECT_EQ(Global_SceneManager::CurrentScene(), SceneType::Title);
	Save::Save(SaveDataKey::월드, world);

	Tap(*Find("Saved/GiveUp"));
	Tap(WaitFor("Answers/Yes"));
	WaitFor("New");
	EXPECT_FALSE(SavedRun::Read());
	// The record may come a while after the panel has closed, so it is waited for instead of read
	// at once.
	EXPECT_TRUE(Comes([] { return Global_LocalSaveLoadHelper::Recorder::count() == 1; }));
}

TEST_F(Inn, PointsAtTheLegacyOnceItCanBeOpened)
{
	ComeIn();
	// An empty record is enough to count as a climb that was finished. The lobby is then closed
	// and opened again, so that it looks anew at what it should point to.
	Global_LocalSaveLoadHelper::Recorder::Save("{}");
	Give({"AC_100"});
	UI::Call_UIEvent(UIEventID::Title_Close로비UI);
	WaitSeconds(1);
	UI::Call_UIEvent(UIEventID::Title_Open로비UI);
	Object &way = WaitFor("Guide/Dark/Menu0");
	// Here the side is a distance in the menu's own units and not a factor. The menu lifted into
	// the dark layer must end, on its right, before the next one begins on its left.
	const auto edge = [](const Object &menu, float side) {
		return menu.World() * (menu.Area().Center() + Vec2{side, 0});
	};
	const Object &next = *Find("Menus/Menu1");
	EXPECT_LT(edge(way, way.Area().size.x / 2).x, edge(next, -next.Area().size.x / 2).x) << "it stands where it stood";
	Tap(way);
	WaitFor("LegacyPage");
}

TEST_F(Inn, ExplainsTheWaysUpAgainAndAgain)
{
	ComeIn();
	Tap(*Find("New"));
	Tap(WaitFor("Campaign/Tabs/Tab2"));
	Object &info = WaitFor("Paper/Info");
	// What is seen is the icon's own colour times its shade, so a change is noticed whichever of
	// the two brings it about.
	const auto ink = [&info] {
		const auto *icon = info.Find("Icon")->Get<engine::Image>();
		return icon->GetColor() * icon->shade;
	};
	const engine::Color before = ink();
	player::Press(info);
	EXPECT_FALSE(ink() == before);
	player::Release();
	EXPECT_TRUE(ink() == before) << "white on paper can't be read";
}

TEST_F(Inn, LeadsBackWhoMayNotEnter)
{
	ComeIn();
	// The entry is asked for at the last step, so the answers go through as usual and the refusal
	// comes after "Ready".
	backend.faults.Plan({.kind = BackendFault::Refuse, .operation = "tryEnterCampaignV7", .code = 3});
	Tap(*Find("New"));
	Tap(WaitFor("Campaign/Start"));
	for(const char *answer : {"Choice0", "Choice0", "Choice0", "Prepare", "Ready"})
		Tap(WaitFor(answer));
	// The code of the refusal must be told to the player, so its digit is looked for and the
	// wording around it is free to change.
	EXPECT_TRUE(TextOf(WaitFor("NoticePanel/Content")).find('3') != std::string::npos);
	Tap(*Find("NoticePanel/Okay"));
	WaitSeconds(1);
	// Goes in once more as far as the first question, to show that a refused entry leaves the
	// lobby fit for another try.
	Tap(*Find("New"));
	Tap(WaitFor("Campaign/Start"));
	WaitFor("Choice0");
}

TEST_F(Inn, PutsWhatLettersHoldIntoThePurse)
{
	ComeIn();
	// The sum of three currencies is compared, so the test holds whichever of them the letter
	// brings.
	const int before = 인벤토리::재화::crystal() + 인벤토리::재화::ancientCoin() + 인벤토리::재화::exploreTicket();
	Tap(*Find("Mail"));
	// The first try is refused, and the letter has to stay where it was: the second tap on "Take"
	// finds it again.
	backend.faults.Plan({.kind = BackendFault::Refuse, .operation = "getMailRewardsV2", .code = 3});
	Tap(WaitFor("Letter/Take"));
	Tap(WaitFor("NoticePanel/Okay"));
	WaitSeconds(1);
	Tap(WaitFor("Letter/Take"));
	WaitFor("Reveal/Thing/Name");
	WaitSeconds(3);
	EXPECT_GT(인벤토리::재화::crystal() + 인벤토리::재화::ancientCoin() + 인벤토리::재화::exploreTicket(), before);
}

// The first snow falls in November. What it brings is shown before the player asks, and given once a day.
TEST_F(Inn, GivesWhatAnEventHasForToday)
{
	// The clock counts seconds, so a step of 86400 lands on the same hour of the next day and
	// crosses the change of day exactly once.
	constexpr int november = 1'794'000'000, day = 86400;
	backend.faults.clock = november;
	// A stamp that is switched off still hangs there, so those that are active are counted, true
	// adding one.
	const auto stamps = [] {
		int count = 0;
		for(const auto &each : Find("EventPage")->Find("Days")->Children())
			count += each->Find("Stamp")->IsActive();
		return count;
	};
	const auto looksDull = [] { return Find("EventPage/Take")->Get<engine::Image>()->shade.r < 1; };
	// Tapped twice at once, as one day may be paid once however often it is asked for. The notice
	// is closed before returning, so the next call starts from a clear page.
	const auto take = [] {
		TapTwiceAtOnce(*Find("EventPage/Take"));
		const std::string answer = TextOf(WaitFor("NoticePanel/Content"));
		Tap(*Find("NoticePanel/Okay"));
		WaitSeconds(1);
		return answer;
	};
	ComeToTheLobby();
	Tap(WaitFor("Stamps/Close"));
	EXPECT_EQ(TextOf(WaitFor("EventPage/Title")), "첫눈 오는 여관");
	EXPECT_EQ(stamps(), 0);
	EXPECT_FALSE(looksDull());
	EXPECT_EQ(take(), "오늘 몫을 받았습니다.");
	EXPECT_TRUE(Comes([&] { return stamps() == 1; }));
	EXPECT_TRUE(looksDull());
	EXPECT_EQ(take(), "오늘 몫은 이미 받았습니다. 여관에서는 새벽 4시에 날이 바뀝니다.");
	EXPECT_EQ(stamps(), 1);
	backend.faults.clock = november + day;
	EXPECT_EQ(take(), "오늘 몫을 받았습니다.");
	EXPECT_TRUE(Comes([&] { return stamps() == 2; }));
	backend.faults.clock = november + 2 * day;
	// The answer is held back until the page is closed. Then it comes, and the day must still be
	// entered: after stamps on two days, the third makes Date 3.
	backend.faults.Plan({.kind = BackendFault::Hold, .operation = "callEventAction_Christmas2021"});
	Tap(*Find("EventPage/Take"));
	Tap(*Find("EventPage/Close")); // who doesn't wait has it all the same
	WaitSeconds(1);
	backend.faults.Release();
	EXPECT_TRUE(Comes([] {
		const engine::Json *had = 이벤트::GetUserEventData("Christmas2021");
		return had && had->at("Date") == 3;
	}));
	Tap(WaitFor("NoticeBoard/Close")); // the news go on
	Tap(WaitFor("Guide/Anywhere"));
	WaitSeconds(1);

	// Raises the flag again and loads the title anew. With today's share taken, the page must not
	// open of itself this time.
	이벤트::needAttendance = true; // as when the present was taken unasked
	Show("Title");
	WaitFor("New");
	WaitSeconds(1);
	EXPECT_FALSE(Find("EventPage")) << "there is nothing left for today";

	// Opened by hand the page still comes, and a refusal shows its code there instead of the usual
	// answer.
	Tap(*Find("Event"));
	backend.faults.Plan({.kind = BackendFault::Refuse, .operation = "callEventAction_Christmas2021", .code = 7});
	WaitSeconds(1);
	Tap(*Find("EventPage/Take"));
	EXPECT_TRUE(TextOf(WaitFor("NoticePanel/Content")).find('7') != std::string::npos);
}

// Whoever comes back from a climb finds nothing before the hint, and everything else dark.
TEST_F(Inn, PointsAtARewardAndLetsGo)
{
	ComeIn();
	// An achievement that is reached and not yet collected is what the guide points at, and the
	// title is shown again so that the lobby notices it.
	업적::GetAchievement(9999)->Achieve();
	Global_LocalSaveLoadHelper::Recorder::Save("{}");
	Show("Title");
	Object &button = WaitFor("Guide/Dark/Achievements");
	WaitSeconds(1);
	EXPECT_GT(button.Position().y, Find("Collection")->Position().y + 1) << "in its place among the others";
	// The same measure along x: the left edge of the hint must lie beyond the right edge of the
	// button.
	const auto edge = [](const Object &object, float side) {
		return (object.World() * (object.Area().Center() + Vec2{side * object.Area().size.x / 2, 0})).x;
	};
	EXPECT_GT(edge(*Find("Guide/Tip"), -1), edge(button, 1)) << "the hint stands beside it";
	Tap(button);
	WaitFor("AchievementList");
	WaitSeconds(1);
	EXPECT_FALSE(Find("Guide"));
}

TEST_F(Inn, AsksForCreditNames)
{
	ComeIn();
	크레딧수집필요 = true;
	bool isSent = false;
	UI::Call_UIEvent(UIEventID::Title_Open크레딧수집UI, [&isSent] { isSent = true; });
	Write("CreditNames/Korean", "눈길의손님");
	// One name of the two isn't enough, so the button stays locked until the other is written.
	EXPECT_FALSE(Find("CreditNames/Confirm")->Get<engine::Button>()->IsInteractable());
	Write("CreditNames/Global", "Guest");
	Tap(*Find("CreditNames/Confirm"));
	// Saying no must neither call back nor close the page, as the next step taps the same button
	// again.
	Tap(WaitFor("YesNoPanel/Answers/No"));
	WaitSeconds(1);
	EXPECT_FALSE(isSent);
	Tap(*Find("CreditNames/Confirm"));
	Tap(WaitFor("YesNoPanel/Answers/Yes"));
	WaitSeconds(2);
	EXPECT_TRUE(isSent);
	EXPECT_FALSE(크레딧수집필요);
	EXPECT_FALSE(Find("CreditNames"));
}

// Each closes without leaving anything behind, and opens again.
TEST_F(Inn, OpensAndClosesEveryScreen)
{
	ComeIn();
	// The pairs refer to the events themselves. The second round is the one that matters:
	// something left over from the first would keep the screen from opening or from being gone
	// afterwards.
	const std::pair<const UIEvent<> &, const char *> screens[] = {
	    {UIEventID::Title_Open출석UI, "Stamps"},
	    {UIEventID::Title_Open업적UI, "AchievementList"},
	    {UIEventID::Title_Open우편UI, "Letterbox"},
	    {UIEventID::Share_OpenSettingUI, "SettingsWindow"},
	    {UIEventID::Share_OpenHelpUI, "HelpWindow"},
	    {UIEventID::Share_OpenUploadErorrUI, "ReportWindow"},
	    {UIEventID::Share_Open쿠폰UI, "CouponWord"},
	    {UIEventID::Share_OpenRegisterUI, "NewId"},
	    {UIEventID::Title_Open계정삭제동의패널, "LeaveForGood"},
	};
	for(const auto &[open, name] : screens)
		for(int i = 0; i < 2; ++i) {
			UI::Call_UIEvent(open);
			Tap(WaitFor(std::string(name) + "/Close"));
			WaitSeconds(1);
			EXPECT_FALSE(Find(name)) << name;
		}
	Tap(WaitFor("Collection"));
	// The reference is kept while the tabs change, so the page must be put aside and not built
	// anew. Otherwise the mark would be lost.
	Object &second = *WaitFor("Artifacts0").Children()[1];
	Tap(second);
	Tap(*Find("CollectionBook/Tabs/Tab1"));
	Tap(*Find("CollectionBook/Tabs/Tab0"));
	EXPECT_TRUE(second.Find("Chosen")->IsActive()) << "each page keeps its place";
	Tap(*Find("CollectionBook/Back"));
	WaitFor("New");
	EXPECT_FALSE(Find("CollectionBook"));
}

// A single frame between two pages is too short for an answer, so each is left while its request
// is still under way.
TEST_F(Inn, LetsPagesBeLeftBeforeTheirAnswersCome)
{
	ComeIn();
	for(int i = 0; i < 2; ++i) {
		UI::Call_UIEvent(UIEventID::Title_Open로비메뉴UI, LobbyMenu::랭킹);
		player::Wait();
		UI::Call_UIEvent(UIEventID::Title_Open프로필UI);
		// Goes through the pages by number from 0 up to the last named here, so they have to
		// follow one another without a gap.
		for(int page = 0; page <= static_cast<int>(ProfileMenu::해금); ++page) {
			UI::Call_UIEvent(UIEventID::Title_Open프로필메뉴UI, static_cast<ProfileMenu>(page));
			player::Wait();
		}
		UI::Call_UIEvent(UIEventID::Title_Open로비UI);
		WaitSeconds(1);
		// An answer that comes late must not build its page into the lobby.
		EXPECT_FALSE(Find("SealedArtifacts"));
		EXPECT_TRUE(Find("Menu2"));
	}
}

TEST_F(Inn, KeepsSettings)
{
	ComeIn();
	// Two ways to leave the window, and both must save. The option has to be off before each tap,
	// or it couldn't be told that the tap turned it on.
	for(const bool isClosed : {true, false}) {
		Tap(*Find("Settings"));
		Tap(WaitFor("SettingsWindow/Page0/Options/Option4"));
		EXPECT_TRUE(설정::quickBattle);
		EXPECT_FALSE(Find("GiveUp")) << "there is no run to leave";
		if(isClosed)
			player::Press({20, 500}), player::Release(); // beside the window
		else
			Stage::LoadScene("Title"); // the window goes with the scene
		WaitSeconds(1);
		// The value in memory is turned off and then loaded, so a true afterwards can have come
		// from nowhere but the save.
		설정::quickBattle = false;
		설정::OnLoadUserData();
		EXPECT_TRUE(설정::quickBattle) << isClosed;
		설정::quickBattle = false;
	}
}

TEST_F(Inn, PaysForAWordOnce)
{
	ComeIn();
	// Gives the title of the notice, which is what tells the three outcomes apart: unknown,
	// accepted and already used.
	const auto say = [](const char *word) {
		UI::Call_UIEvent(UIEventID::Share_Open쿠폰UI);
		WaitFor("CouponWord");
		Write("CouponWord/Word", word);
		Tap(*Find("CouponWord/Enter"));
		const std::string answer = TextOf(WaitFor("NoticePanel/Title/Label"));
		Tap(*Find("NoticePanel/Okay"));
		WaitSeconds(1);
		return answer;
	};
	EXPECT_EQ(say("없는낱말"), "처음 듣는 말");
	const int before = 인벤토리::재화::crystal() + 인벤토리::재화::ancientCoin() + 인벤토리::재화::exploreTicket() +
	                   인벤토리::재화::masterKey();
	EXPECT_EQ(say("식기전에"), "맞습니다");
	WaitSeconds(1);
	EXPECT_GT(인벤토리::재화::crystal() + 인벤토리::재화::ancientCoin() + 인벤토리::재화::exploreTicket() +
	              인벤토리::재화::masterKey(),
	          before);
	// The same word on the same account is known by now, and is told so instead of being paid
	// again.
	EXPECT_EQ(say("식기전에"), "들은 말");
}

TEST_F(Inn, SellsForCrystals)
{
	ComeIn();
	Tap(*Find("Mail"));
	Tap(WaitFor("Letter/Take"));          // a hundred crystals and a key
	for(int taps = 0; taps < 4; ++taps) { // to open and to put away, for each
		Tap(WaitFor("Reveal/Skip"));
		WaitSeconds(0.3f);
	}
	Tap(*Find("Letterbox/Close"));
	WaitSeconds(1);
	// The exact sum matters, since the goods below must use up precisely these hundred. With one
	// key from the letter, the purchase brings the other three.
	ASSERT_EQ(인벤토리::재화::crystal(), 100);
	Tap(*Find("Menu1"));
	Tap(WaitFor("Goods"));
	Tap(WaitFor("GoodsInfo/Buy"));
	Tap(WaitFor("PurchasePanel/Answers/Yes"));
	Tap(WaitFor("NoticePanel/Okay"));
	WaitSeconds(1);
	EXPECT_EQ(인벤토리::재화::crystal(), 0);
	EXPECT_EQ(인벤토리::재화::masterKey(), 4);
	EXPECT_TRUE(Find("Goods/SoldOut"));
}

TEST_F(Inn, DrawsThingsToTakeAlong)
{
	ComeIn();
	// The word is sent without its window, as the test is about the draw. The inventory is loaded
	// in the callback, so the ticket shows once the server has granted it.
	Global_NetworkHelper::TryGetCoupon("식기전에", [](bool, int, int) { 인벤토리::LoadInventory(nullptr); });
	WaitSeconds(1);
	ASSERT_EQ(인벤토리::재화::exploreTicket(), 1);
	Tap(*Find("Menu0"));
	WaitFor("LegacyPage/Draws/Draw1");
	WaitSeconds(1); // until it has taken its place
	Tap(*Find("Draw1"));
	WaitSeconds(1);
	Tap(*Find("Once"));
	Tap(WaitFor("PurchasePanel/Answers/Yes"));
	Tap(WaitFor("DrawnThings/Skip"));
	WaitFor("DrawnThings/Close");
	// What was drawn may itself be a ticket. Then the one that was spent is made good: 1 - 1 + 1
	// leaves 1, anything else leaves 0.
	const bool isTicket = TextOf(*Find("DrawnThings")->FindBelow("Cards")->FindBelow("Name")).starts_with("탐색권");
	if(!TextOf(*Find("DrawnThings")->FindBelow("Count")).empty()) { // no money
		player::Press(*Find("DrawnThings")->FindBelow("Field"));
		EXPECT_TRUE(Find("Tooltips/Artifact") || Find("Tooltips/Consumable"));
		player::Release();
	}
	Tap(*Find("DrawnThings/Close"));
	WaitSeconds(1);
	const int left = isTicket ? 1 : 0; // it may be what was found
	EXPECT_TRUE(Comes([left] { return 인벤토리::재화::exploreTicket() == left; }));
	EXPECT_FALSE(Find("DrawnThings"));
}

TEST_F(Inn, TellsAllThatASurpriseMayHold)
{
	ComeIn();
	Tap(*Find("Menu1"));
	WaitFor("Goods");
	// Built by hand, so the test doesn't depend on what the shop has on its shelves.
	const Ref<CatalogItem> box = new CatalogItem({{"ItemId", "SHOP_DONATE_PROFILEGACHA"},
	                                              {"CatalogVersion", "Shop"},
	                                              {"Tags", engine::Json::array()},
	                                              {"VirtualCurrencyPrices", {{"DC", 2}}}});
	UI::Call_UIEvent(UIEventID::Title_Open상점아이템정보UI, box.get(), [](CatalogItem *) {});
	std::string told = TextOf(*WaitFor("GoodsInfo").FindBelow("Names"));
	// The list is read from the table, and each name is struck out of the shown text with its line
	// break. A missing name stops the test at once, and a name too many is left over and fails the
	// last check.
	const engine::Json draws = engine::ParseJson(Global_DataSheetLoader::ReadFromPack("backend/draws.json"));
	for(const std::string key : draws.at("profile")) {
		const std::string name = KeyExtension::GetName(key) + '\n';
		const auto at = told.find(name);
		ASSERT_NE(at, told.npos) << key;
		told.erase(at, name.size());
	}
	EXPECT_EQ(told, "");
}

// What was drawn and not chosen waits, whatever happens meanwhile.
TEST_F(Inn, UnlocksOneOfThree)
{
	// The three kinds are added up, as any of them may lie in the middle.
	const auto unlocked = [] {
		const auto &data = 캠페인::해금::CurrentUnlockData();
		return data.unlocked_Artifacts.size() + data.unlocked_Consumables.size() + data.unlocked_Stats.size();
	};
	ComeIn();
	// The coins are just what one draw costs, and the check below sees 200 gone before anything is
	// chosen.
	Give({"AC_200"});
	const int coins = 인벤토리::재화::ancientCoin();
	Tap(*Find("Menu0"));
	WaitSeconds(1);
	Tap(WaitFor("Once"));
	Tap(WaitFor("PurchasePanel/Answers/Yes"));
	WaitFor("Choice");
	EXPECT_TRUE(Comes([coins] { return 인벤토리::재화::ancientCoin() == coins - 200; }));
	// Leaves for the title with the choice still open. It must come back without another draw, and
	// choosing then unlocks exactly one thing.
	UI::Call_UIEvent(UIEventID::Global_씬이동, SceneType::Title);
	WaitSeconds(3);

	WaitFor("Choice");
	WaitSeconds(3);
	Tap(*Find("Middle"));
	Tap(*Find("Choice/Select"));
	EXPECT_TRUE(Comes([unlocked] { return unlocked() == 1; }));
	EXPECT_TRUE(Comes([] { return !Find("Choice"); }));
}

TEST_F(Inn, ShowsWhoClimbedBest)
{
	ComeIn();
	Tap(*Find("Menu2"));
	// A player without a finished climb has no rank of their own, but the board behind the other
	// tab still lists somebody from rank 1 on.
	EXPECT_EQ(TextOf(WaitFor("Board/Notice")), "아직 내 순위가 없습니다.");
	// The purse is hidden on this page and must be back once the lobby is.
	EXPECT_FALSE(Find("Purse"));
	Tap(*Find("Type1"));
	EXPECT_EQ(TextOf(*WaitFor("RankingRow").Find("Rank")), "1");
	Tap(*Find("Menu3"));
	WaitFor("New");
	EXPECT_TRUE(Find("Purse"));
}

// Writes saves by hand and reads what the panel would say. The tenth number of the state is how
// often the run was loaded, and five less that remain: 0 leaves 5, 1 leaves 4, 4 leaves 1. A level
// of 12 is told as 10, and mode 3 tells none.
TEST_F(Screens, TellAboutASavedClimb)
{
	using Save = Global_CampaignSaveLoadHelper;
	const struct {
		const char *mode, *floor, *level, *loads, *text;
		int remaining;
	} cases[] = {{"0", "7", "12", "0", "7층(시련 10) 스칼렛", 5},
	             {"2", "8", "0", "1", "시설 깊은 곳() 스칼렛", 4},
	             {"3", "3", "10", "4", "3층(랭크) 스칼렛", 1}};
	for(const auto &each : cases) {
		Save::SetFlag(SaveFlagKey::is진행중캠페인존재, true, false);
		Save::Save(SaveDataKey::캠페인모드, each.mode);
		Save::Save(SaveDataKey::플레이어, "0,80,80");
		Save::Save(SaveDataKey::월드, std::string(each.floor) + ",1");
		Save::Save(SaveDataKey::시련, each.level);
		Save::Save(SaveDataKey::누적상태, std::string("0,0,0,0,0,0,0,0,0,") + each.loads);
		const std::optional<SavedRun> run = SavedRun::Read();
		ASSERT_TRUE(run);
		EXPECT_EQ(run->Describe(), each.text);
		EXPECT_EQ(run->RemainingLoads(), each.remaining);
	}
	Save::Save(SaveDataKey::캠페인모드, "99");
	EXPECT_FALSE(SavedRun::Read()) << "of the tutorial";
	// A mode that is no number gives no saved run either, instead of one with a wrong name.
	Save::Save(SaveDataKey::캠페인모드, "?");
	EXPECT_FALSE(SavedRun::Read());
}

TEST(Weekend, BeginsWhereTheInnStands)
{
	using namespace std::chrono;
	// Builds a moment in universal time. Korea is nine hours ahead: Sunday 20:00 is already Monday
	// 5:00 there, and Friday 16:00 is Saturday 1:00.
	const auto at = [](year_month_day date, int hour) { return sys_days(date) + hours(hour); };
	EXPECT_FALSE(IsWeekend(at(2026y / 12 / 20, 20))); // Sunday in Greenwich, Monday at the inn
	EXPECT_TRUE(IsWeekend(at(2026y / 12 / 18, 16)));  // Friday there, Saturday here
}

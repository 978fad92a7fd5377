// The profile: what it is after a login, a day, a run.
#include "account/achievements.h"
#include "account/attendance.h"
#include "account/campaigns.h"
#include "account/collection.h"
#include "account/events.h"
#include "account/inventory.h"
#include "account/messages.h"
#include "account/profile.h"
#include "account/settings.h"
#include "account/shop.h"
#include "campaign/account.h"
#include "campaign/artifacts.h"
#include "campaign/campaign.h"
#include "campaign/statistics.h"
#include "campaign/world.h"
#include "core/constants.h"
#include "core/ids/artifact_id.h"
#include "core/ids/character_id.h"
#include "core/ids/currency_type.h"
#include "core/ids/ending_type.h"
#include "core/ids/record_type.h"
#include "core/ids/scene_type.h"
#include "core/local_save.h"
#include "core/run_save.h"
#include "core/tables/data_sheet_loader.h"
#include "core/time_scale.h"
#include "engine/template.h"
#include "engine/text_file.h"
#include "online/backend_key.h"
#include "online/local/offer.h"
#include "rules/signed_in.h"
#include "run/run_steps.h"

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <random>
#include <regex>
#include <set>
#include <sstream>

using namespace Global_UserData;
using engine::Json;

namespace {

// The clock is fixed before a test logs in, so days, weekends and seasons fall where each test
// puts them. The helpers speak to the backend through Ask and pass by the game's own modules,
// which see a change only after a load such as LoadProfile.
struct Account : SignedIn {
	Account() { backend.faults.clock = friday; }
	// In Unix seconds: 15 January 2027, 08:00 UTC, a Friday. Tests count days and hours from here,
	// so moving it would shift the weekend and the turn of the year that they rely on.
	static constexpr std::int64_t friday = 1'800'000'000;

	// Gifts come as a letter whose rewards are taken at once. The number of letters before sending
	// is the index of the new one: with one letter there already, at index 0, the gifts lie at
	// index 1.
	static void Own(const std::vector<std::string> &gifts)
	{
		const int letters = static_cast<int>(Ask("getMailData")["mailData"]["Mails"].size());
		Ask("sendMail", {{"Title", "Gifts"}, {"Content", ""}, {"Rewards", gifts}});
		EXPECT_EQ(Ask("getMailRewardsV2", {{"Index", letters}})["errorCode"], 0);
	}
	// A key that isn't stored reads as an empty text, so a caller can't tell it from one stored
	// empty.
	static std::string DataOf(const std::string &key)
	{
		return Ask("GetUserData", {{"Keys", {key}}})["Data"].value(key, "");
	}
	// A statistic that was never written gives -99, which keeps it apart from one that stands at
	// 0.
	static int Statistic(const std::string &name)
	{
		const Json all = Ask("GetPlayerStatistics", {{"StatisticNames", {name}}})["Statistics"];
		return all.empty() ? -99 : all[0]["Value"].get<int>();
	}
};

}

TEST_F(Account, IsWholeAfterTheLogin)
{
	// Attendance is taken before the profile is loaded, so the load already finds the first day's
	// coins.
	ASSERT_TRUE(Wait(출석::Async_TryAttendance)->isSuccess());
	LoadProfile();
	EXPECT_EQ(서버상태, "Opened");
	EXPECT_EQ(최고난이도, -1);
	EXPECT_EQ(accountDate + userDate, GetUserRecord()["AccountDate"].get<int>() + 1);
	EXPECT_EQ(프로필::iconKey, "ICON_9999");
	EXPECT_EQ(인벤토리::startArtifactCatalog().size(), 49u);
	EXPECT_EQ(인벤토리::startConsumableCatalog().size(), 17u);
	EXPECT_TRUE(공지::hasUnreadNotice && 공지::needToForceNotice);
	공지::OnReadNotice();
	EXPECT_EQ(Global_LocalSaveLoadHelper::LoadReadNotice(), "1,2,3,4");

	// The first day's coins are there, and held back until the stamp has come down.
	EXPECT_TRUE(출석::showAttendance);
	// The 50 coins are already in the balance; attendanceOffset names the same amount, so that a
	// display can leave it out until the stamp is shown.
	EXPECT_EQ(인벤토리::재화::ancientCoin(), 50);
	EXPECT_EQ(출석::attendanceOffset, std::pair(CurrencyType::AncientCoin, 50));
	EXPECT_EQ(출석::currentAttendanceDate(), 0);
	// A second try on the same day brings no new stamp and takes showAttendance back.
	ASSERT_TRUE(Wait(출석::Async_TryAttendance)->isSuccess());
	EXPECT_FALSE(출석::showAttendance);
	// A refusal by the backend still ends the call as a success; it must not bring the stamp back.
	backend.faults.Plan({.kind = BackendFault::Refuse, .operation = "tryAttendanceV3", .code = 7});
	ASSERT_TRUE(Wait(출석::Async_TryAttendance)->isSuccess());
	EXPECT_FALSE(출석::showAttendance) << "whoever is refused has no new day to be stamped";
	// Seven more days follow the first, from day 7 to day 13, since the clock moves on after each
	// try. The eighth stamp then stands where the first one stood, at 0.
	backend.faults.clock = friday + 7 * 86400;
	for(int day = 0; day < 7; ++day, *backend.faults.clock += 86400)
		ASSERT_TRUE(Wait(출석::Async_TryAttendance)->isSuccess());
	ASSERT_TRUE(Wait(출석::OnLoadUserData)->isSuccess());
	EXPECT_EQ(출석::currentAttendanceDate(), 0); // begins anew

	// The welcome letter has index 0. The callback fills the list some frames later, so the test
	// plays on until it holds something.
	std::vector<std::string> presents;
	우편::GetMailRewards(
	    0, [&presents](const auto &rewards) { presents = rewards; }, nullptr);
	ASSERT_TRUE(PlayUntil([&presents] { return !presents.empty(); }));
	EXPECT_EQ(presents, (std::vector<std::string>{"CR_100", "MK_1"}));
	EXPECT_TRUE(우편::mails().empty());
	EXPECT_GE(인벤토리::재화::crystal(), 100);
}

// Half a profile would be worse than none.
TEST_F(Account, FailsToLoadWhenSomethingIsWrong)
{
	// A sound profile is loaded first, so that the last check can show that a failed load leaves
	// the old catalog standing.
	LoadProfile();
	struct {
		const char *operation, *answer;
	} const faults[] = {{"getUnlockDataV2", R"({"unlockData": {}})"},
	                    {"GetUserInventory", R"({"Inventory": 3})"},
	                    {"GetCatalogItems", R"({"Catalog": [{}]})"},
	                    {"getMailData", "{}"},
	                    {"GetUserData", "[]"},
	                    {"GetPlayerStatistics", R"({"Statistics": [1]})"}};
	// Each answer is valid JSON of the wrong shape, such as a number in place of the item list. It
	// is planned 100 times, so that asking again within one load meets it too, and cleared
	// afterwards so that the next round tests one fault alone.
	for(const auto &[operation, answer] : faults) {
		backend.faults.Plan({.kind = BackendFault::Answer, .operation = operation, .times = 100, .answer = answer});
		EXPECT_FALSE(Wait(LoadUserData)->isSuccess()) << operation;
		backend.faults.planned.clear();
	}
	// Title data without its entries must fail as a whole. The catalog read before still has its
	// 49 artifacts, so nothing was emptied on the way.
	backend.faults.Plan({.kind = BackendFault::Answer, .operation = "GetTitleData", .answer = R"({"Data": {}})"});
	EXPECT_FALSE(Wait(Async_Load게임고정데이터)->isSuccess());
	EXPECT_EQ(인벤토리::startArtifactCatalog().size(), 49u);
}

TEST_F(Account, SealsArtifactsWithCards)
{
	using Seals = 캠페인::유물관리;
	// Sealing goes by rarity and the test needs three artifacts of the same one: two to seal and a
	// third to be turned away. The size is asserted before common[2] is touched.
	std::vector<ArtifactID> common = Global_DataSheetLoader::Instance().GetAllArtifactIDs();
	std::erase_if(common, [](ArtifactID id) { return EnumExtension::GetRarity(id) != Rarity::Common; });
	Own({"SYSTEM_BANCARD", "SYSTEM_BANCARD"});
	LoadProfile();
	ASSERT_GE(common.size(), 3u);
	Seals::AddBan(common[0]);
	EXPECT_FALSE(Seals::CanBan(common[0]));
	EXPECT_TRUE(Seals::CanBan(common[1]));
	Seals::AddBan(common[1]);
	EXPECT_FALSE(Seals::CanBan(common[2])); // no card is left
	EXPECT_EQ(Seals::CurrentBanCount(Rarity::Common), 2);
	// The upload gives no answer to wait for. A condition that is never met lets the time run out
	// instead, so that the seals can arrive.
	Seals::UploadUserData();
	PlayUntil([] { return false; }, 1);
	// The seal is taken off here without an upload, so loading again must bring it back; that
	// proves the backend had it.
	Seals::RemoveBan(common[0]);
	ASSERT_TRUE(Wait(Seals::OnLoadUserData)->isSuccess());
	EXPECT_TRUE(Seals::IsBanned(common[0]));

	EXPECT_EQ(CampaignAccount::Instance->BannedArtifacts(), (std::vector<ArtifactID>{common[0], common[1]}));

	// Seals of an earlier version are no more.
	Ask("UpdateUserData", {{"Data", {{"C_ArtifactBan", R"({"Common": ["ARTIFACT_0000"], "Version": 1})"}}}});
	ASSERT_TRUE(Wait(Seals::OnLoadUserData)->isSuccess());
	// Loading drops the old seals and also clears them at the backend. That write needs time of
	// its own before DataOf can find the key empty.
	PlayUntil([] { return false; }, 1);
	EXPECT_TRUE(Seals::banList().empty());
	EXPECT_EQ(DataOf("C_ArtifactBan"), "");
}

TEST_F(Account, KeepsWhatARunHasBrought)
{
	// The consumable is spent on entering and the 1000 coins are the base for the sum checked
	// after the run.
	Own({"AC_1000", "CONSUMABLE_0005"});
	LoadProfile();
	int code = -1;
	Global_NetworkHelper::TryEnterCampaign({}, ConsumableID(5), false, false,
	                                       [&code](bool, int entered) { code = entered; });
	ASSERT_TRUE(PlayUntil([&code] { return code == 0; }));
	EXPECT_EQ(Ask("GetUserInventory")["Inventory"].size(), 0u);

	// Level 3 in this mode is what 최고난이도 must show after the reload; a fresh account has -1 there.
	Begin(CampaignMode::시련의탑, 3);
	Global_CampaignData::SaveAll_기본상태();
	PlayUntil([] { return false; }, 1);
	EXPECT_EQ(DataOf("C_CampaignData"), Global_CampaignSaveLoadHelper::Serialize());
	업적::GetAchievement(9011)->Achieve();
	업적::GetAchievement(9012)->Achieve();

	// One of the keys is damaged, and must not keep the others.
	Global_CampaignSaveLoadHelper::Save(SaveDataKey::누적횟수,
	                                    "NULL,NULL,NULL,NULL,CONSUMABLE_?&CONSUMABLE_0005,1&1,NULL,NULL,"
	                                    "NULL,NULL,NULL,NULL,NULL,NULL");
	// The fifth field holds a damaged key and a sound one, with a count for each in the sixth.
	// CONSUMABLE_0005 must come through, as the collection shows further down.
	Global_CampaignData::누적기록::LoadLastCampaign();
	for(const ArtifactID id : {ArtifactID::지식백과, ArtifactID::퀸즈스탬프})
		Global_CampaignData::유물::AddNew유물(id);
	// Of the two artifacts found, one is given away before the collection is updated, so it must
	// not count as collected.
	Global_CampaignData::유물::Remove유물(ArtifactID::퀸즈스탬프);
	도감::UpdateOnCampaignEnd();
	Json record = Global_CampaignData::GetCampaignRecord(RecordType::Clear, EndingType::Normal);
	record["Score"]["TotalScore"] = 100000;
	record["RecordInfo"]["AncientCoin"] = 250;
	Json kept;
	const auto end = [&record, &kept](const auto &event) {
		Global_BackendHelper::OnCampaignEnd(
		    record, [&kept](const Json &result) { kept = result["record"]["CampaignData"]; }, event);
	};
	// Reporting the same end twice must not pay twice. The checks below would show it: four
	// letters, 1250 coins, one ending and one campaign counted.
	for(int times = 0; times < 2; ++times) { // told again, it changes nothing
		ASSERT_TRUE(Wait(end)->isSuccess());
		EXPECT_EQ(kept, record);
	}
	Global_CampaignData::DeleteCampaign();
	// ReloadProfile reports through a plain callback, so the lambda hands its result on to the
	// event that Wait watches. The event is captured by value because the answer comes after the
	// lambda has returned.
	const auto reload = [](const auto &event) {
		CampaignAccount::Instance->ReloadProfile(
		    [event](bool isSuccess, int errorCode) { event->Callback(isSuccess, errorCode); });
	};
	ASSERT_TRUE(Wait(reload)->isSuccess());
	EXPECT_EQ(우편::mails().size(), 4u); // a welcome, the ending and two levels

	LoadProfile();
	// 1000 from the gift and 250 from the record, added once although the end was told twice.
	EXPECT_EQ(인벤토리::재화::ancientCoin(), 1250);
	EXPECT_EQ(최고난이도, 3);
	EXPECT_EQ(캠페인::GetEndingStatistic(EndingType::Normal), 1);
	EXPECT_EQ(CampaignAccount::Instance->GetEndingStatistic(EndingType::True), 0);
	EXPECT_TRUE(도감::IsCollected(ArtifactID::지식백과) && 도감::IsCollected(ConsumableID(5)));
	EXPECT_FALSE(도감::IsCollected(ArtifactID::퀸즈스탬프)) << "it was lost on the way";
	EXPECT_TRUE(업적::IsAchieved(9011) && 업적::canGetReward());
	EXPECT_FALSE(Global_CampaignSaveLoadHelper::IsFlag(SaveFlagKey::is진행중캠페인존재));

	// A reward comes once.
	EXPECT_EQ(Ask("getAchievementReward", {{"Key", "ACHIEVEMENT_9011"}})["errorCode"], 0);
	// Code 4 stands both for a reward already taken and, on the next line, for an achievement that
	// has none.
	EXPECT_EQ(Ask("getAchievementReward", {{"Key", "ACHIEVEMENT_9011"}})["errorCode"], 4);
	EXPECT_EQ(Ask("getAchievementReward", {{"Key", "ACHIEVEMENT_9012"}})["errorCode"], 4); // has none
	ASSERT_TRUE(Wait([](const auto &event) { 업적::OnLoadUserData(event); })->isSuccess());
	EXPECT_FALSE(업적::canGetReward());

	// A run whose player had no profile yet has nothing to tell.
	ResetAccountInfo();
	Login();
	// The stored achievements are emptied, so the load below starts from a player with nothing
	// achieved.
	Ask("UpdateUserData", {{"Data", {{"Achievement", ""}}}});
	업적::UpdateAchievement(nullptr);
	EXPECT_TRUE(Wait([](const auto &event) { 업적::OnLoadUserData(event); })->isSuccess());
	LoadProfile();

	// Its place among the others, and the record behind it.
	std::vector<Ref<PlayerLeaderboardEntry>> entries;
	// The run of this mode is ranked in the Adv table. Its 100000 points put the player first of
	// the three entries asked for.
	Global_NetworkHelper::LoadRankingData("L_Adv_Warrior", true, 3,
	                                      [&entries](bool, const auto &loaded) { entries = loaded; });
	ASSERT_TRUE(PlayUntil([&entries] { return !entries.empty(); }));
	EXPECT_EQ(entries.size(), 3u);
	EXPECT_EQ(entries[0]->playerId, 계정ID());
	EXPECT_EQ(engine::ParseJson(DataOf("Data_Warrior_Adv"))["CampaignData"], record);
	EXPECT_EQ(Statistic("S_W_CampaignCount"), 1);

	// What is unlocked is what the next run offers.
	const int locked = static_cast<int>(캠페인::해금::CurrentUnlockData().lockedArtifacts().size());
	// A draw is an offer, and choosing index 0 settles it before the next one.
	for(int draws = 0; draws < 5; ++draws) {
		ASSERT_TRUE(Wait([](const auto &event) { Global_BackendHelper::UnlockGacha_Call({}, event); })->isSuccess());
		Ask("chooseUnlockGachaV2", {{"index", 0}});
	}
	ASSERT_TRUE(Wait(캠페인::해금::OnLoadUserData)->isSuccess());
	const auto &unlocks = 캠페인::해금::CurrentUnlockData();
	EXPECT_EQ(unlocks.unlocked_Artifacts.size() + unlocks.unlocked_Consumables.size() + unlocks.unlocked_Stats.size(),
	          5u);
	// The five draws may bring artifacts, consumables or stats, so only the artifacts among them
	// are taken off. With three artifacts drawn, the list for the next run must be three shorter.
	EXPECT_EQ(locked - unlocks.unlockedArtifactCount(),
	          std::ssize(CampaignAccount::Instance->CurrentUnlockData().lockedArtifacts));
}

// A run that goes on, a first lesson and a program that was killed tell nobody how they ended.
TEST_F(Account, KeepsWhatWasAchievedWhateverBecomesOfTheRun)
{
	// An achievement is reported the moment it is reached, so throwing the run away afterwards
	// must lose neither it nor its reward.
	LoadProfile();
	Begin();
	업적::GetAchievement(9011)->Achieve();
	Global_CampaignData::ResetCampaignData();
	EXPECT_TRUE(업적::canGetReward());
	EXPECT_EQ(Ask("getAchievementReward", {{"Key", "ACHIEVEMENT_9011"}})["errorCode"], 0);

	// Saved by a game that didn't tell at once.
	업적::LoadLastCampaign("9012_0_1");
	Global_CampaignData::ResetCampaignData();
	ASSERT_TRUE(Wait([](const auto &event) { 업적::OnLoadUserData(event); })->isSuccess());
	EXPECT_TRUE(업적::IsAchieved(9011) && 업적::IsAchieved(9012));
	EXPECT_FALSE(업적::canGetReward());
}

// The program may end between a save and its arrival at the backend.
TEST_F(Account, GoesOnWithTheNewestSaveOfARun)
{
	using Save = Global_CampaignSaveLoadHelper;
	LoadProfile();
	Begin();
	using Gold = Global_CampaignData::유물::금화;
	// Whatever the run starts with, this brings the gold to exactly 1000, because the saved text
	// is searched for 9999_1000_ below.
	Gold::Add(1000 - Gold::CurrentAmount(), Arrival::Quiet);
	Global_CampaignData::SaveAll_기본상태();
	const std::string run = Save::Serialize();
	// Position 8 of the found text is the last digit of 1000, so saved(1) holds 1001 and saved(2)
	// holds 1002. The number must have one digit, or the length of the text would change.
	const auto saved = [&run](int gold) { // with so much more
		return std::string(run).replace(run.find("9999_1000_") + 8, 1, std::to_string(gold));
	};
	Global_CampaignData::DeleteCampaign();
	int code = -1;
	Global_NetworkHelper::TryEnterCampaign({}, {}, false, false, [&code](bool, int entered) { code = entered; });
	ASSERT_TRUE(PlayUntil([&code] { return code == 0; }));
	// The first save is put both into the game and into the backend, and the test waits until it
	// has arrived there.
	Save::Deserialize(saved(1));
	CampaignAccount::Instance->KeepCampaignData(saved(1));
	ASSERT_TRUE(PlayUntil([&] { return DataOf("C_CampaignData") == saved(1); }));
	engine::Stage::Advance(1);

	// The second save stays on this side while the backend still has saved(1). Loading must keep
	// the newer one and not go back.
	Save::Deserialize(saved(2));
	LoadProfile();
	EXPECT_EQ(Save::Serialize(), saved(2)) << "which hasn't arrived";
	// Four ways to be unusable: cut short, no save at all, a broken beginning, and one digit
	// changed in an otherwise whole run. None of them may replace the run at hand.
	for(const std::string &damaged : {std::string("7~0"), std::string("?"), "7~2:nobody" + run.substr(3),
	                                  std::string(run).replace(run.find("9999_1000_"), 4, "9998")}) {
		Ask("UpdateUserData", {{"Data", {{"C_CampaignData", damaged}}}});
		LoadProfile();
		EXPECT_EQ(Save::Serialize(), saved(2)) << "for want of another";
	}
	// The fixed seed gives the same 200 damages on each run of the test, so a failure can be
	// repeated.
	std::mt19937 chance(7);
	for(int times = 0; times < 200; ++times) {
		// The gold digit goes from 2 to 8, and then a single bit of a single byte is flipped.
		std::string damaged = saved(2 + times % 7);
		damaged[chance() % damaged.size()] ^= static_cast<char>(1 << chance() % 8);
		// The text travels inside JSON, so damage that breaks the string there is left out: one
		// flipped bit can turn a 2 into a quotation mark, which would end it early.
		if(!engine::TryParseJson('"' + damaged + '"').is_string())
			continue; // would never arrive
		Ask("UpdateUserData", {{"Data", {{"C_CampaignData", damaged}}}});
		// Whether the load succeeds doesn't matter here. What counts is that resuming from
		// whatever it left doesn't throw.
		Wait(캠페인::LoadCampaignData);
		EXPECT_NO_THROW(RunSteps::TryCampaign()) << damaged;
	}
	// A sound run that this device didn't send is taken over from the backend, whereas saved(1),
	// which it had sent itself, gave way to the newer local one.
	Ask("UpdateUserData", {{"Data", {{"C_CampaignData", saved(3)}}}});
	LoadProfile();
	EXPECT_EQ(Save::Serialize(), saved(3)) << "of another device";
}

// Entering takes the item at once, before there is a run to save. If no save follows, the entry is
// undone: item, currency and the count of dodged ranked games go back.
TEST_F(Account, GetsBackWhatARunThatNeverBeganHadTaken)
{
	Own({"CONSUMABLE_0005", "MK_1"});
	const std::string before = engine::JsonText(Ask("GetUserInventory")["VirtualCurrency"]);
	const Json entry = {{"selectedConsumable", "CONSUMABLE_0005"}, {"isMasterKey", false}, {"isRank", true}};
	EXPECT_EQ(Ask("tryEnterCampaignV7", entry)["errorCode"], 0);
	// The count stands at 1 at rest. A ranked entry raises it to 2 in advance, and it comes down
	// again when the run ends or is given back.
	EXPECT_EQ(Statistic("C_RankDodge"), 2);
	EXPECT_EQ(Ask("GetUserInventory")["Inventory"].size(), 0u);
	// No run was stored since the entry, so this call treats it as one that never began.
	Ask("checkChickenArchive");
	EXPECT_EQ(Statistic("C_RankDodge"), 1);
	EXPECT_EQ(Ask("GetUserInventory")["Inventory"].size(), 1u);
	EXPECT_EQ(engine::JsonText(Ask("GetUserInventory")["VirtualCurrency"]), before);

	// Without the item there is no entry, except with a key, at the weekend and just after it, when none is used up.
	const Json other = {{"selectedConsumable", "CONSUMABLE_0051"}};
	EXPECT_EQ(Ask("tryEnterCampaignV7", other)["errorCode"], 3);
	// From Friday 08:00 UTC these are Saturday 08:00, Sunday 08:00 and Monday 00:00. Entry is free
	// at all three, even with an item the player doesn't own, and the one they do own stays.
	for(const int hours : {24, 48, 64}) {
		backend.faults.clock = friday + hours * 3600;
		EXPECT_EQ(Ask("tryEnterCampaignV7", other)["errorCode"], 0) << hours;
		EXPECT_EQ(Ask("tryEnterCampaignV7", entry)["errorCode"], 0) << hours;
		EXPECT_EQ(Ask("GetUserInventory")["Inventory"].size(), 1u) << hours;
	}
	backend.faults.clock = friday;
	const Json withKey = {{"selectedConsumable", "CONSUMABLE_0051"}, {"isMasterKey", true}};
	EXPECT_EQ(Ask("tryEnterCampaignV7", withKey)["errorCode"], 0);
	// A stored run marks the entry as begun, so the key stays spent and the next try is refused
	// with 2.
	Ask("UpdateUserData", {{"Data", {{"C_CampaignData", "a run"}}}});
	EXPECT_EQ(Ask("tryEnterCampaignV7", withKey)["errorCode"], 2); // the only key is used
	EXPECT_EQ(Ask("tryEnterCampaignV7", {{"selectedArtifact", "ARTIFACT_7000"}})["errorCode"], 3);
}

TEST_F(Account, BuysOnceWhatIsSoldOnce)
{
	Own({"CR_300"});
	LoadProfile();
	// Looks the item up by id, buys it and loads the inventory again so that the checks see the
	// backend's state. The id must be in the menu's catalog, because the result of the search is
	// used at once. An outcome of -1 means no answer yet; 0 and 1 are the two answers.
	const auto buy = [](ShopMenu menu, const char *id) {
		const CatalogItems &items = 캐시샵::GetCatalog(menu);
		const auto item = std::ranges::find(items, id, [](const auto &each) { return each->id; });
		EXPECT_FALSE(인벤토리::IsItemSoldOut(**item));
		int outcome = -1;
		Global_InventoryHelper::PurchaseItem(**item, [&outcome](bool isSuccess) { outcome = isSuccess; });
		PlayUntil([&outcome] { return outcome >= 0; });
		Wait([](const auto &event) { 인벤토리::LoadInventory(event); });
		return outcome == 1;
	};
	EXPECT_TRUE(buy(ShopMenu::장신구, "SHOP_PET_0002"));
	EXPECT_EQ(인벤토리::재화::crystal(), 150);
	// The pet's artifact is in the inventory right after the purchase, but the start catalog keeps
	// its 49 entries until the profile is loaded again.
	EXPECT_TRUE(인벤토리::HasItem("SHOP_PET_0002") && 인벤토리::GetItemCount("ARTIFACT_5002") == -1);
	EXPECT_EQ(인벤토리::startArtifactCatalog().size(), 49u);
	LoadProfile();
	EXPECT_EQ(인벤토리::startArtifactCatalog().back(), ArtifactID(5002)); // a pet comes along from the next visit on
	EXPECT_FALSE(buy(ShopMenu::스킨, "SHOP_SKIN_0011"));                  // for patrons
	// Ban cards can be bought again and again: buy also checks that the item isn't sold out before
	// the second purchase.
	EXPECT_TRUE(buy(ShopMenu::추천, "SHOP_RECOMMEND_BANCARD") && buy(ShopMenu::추천, "SHOP_RECOMMEND_BANCARD"));
	EXPECT_EQ(캠페인::유물관리::banCardCount(), 2);
	// The buyer can't name their own price: an offer of 1 CR is refused.
	const Json cheap = {
	    {"CatalogVersion", "Cash_Shop"}, {"ItemId", "SHOP_PET_0003"}, {"VirtualCurrency", "CR"}, {"Price", 1}};
	EXPECT_EQ(Ask("PurchaseItem", cheap)["error"], BackendError::NotForSale);
}

TEST_F(Account, DrawsWhatItsOddsSay)
{
	Own({"ET_10", "AC_2000000", "DC_60"});
	std::map<std::string, int> drawn;
	// 2000 draws of five make 10000 results, counted by what stands before the underscore. Half
	// should be consumables, 34 in 100 artifacts, 11 in 100 crystals and 1 in 100 keys.
	for(int draws = 0; draws < 2000; ++draws) {
		const Json answer = Ask("tryStuffGachaV5", {{"Count", 5}, {"TicketUsed", false}});
		for(const std::string each : answer["result"])
			++drawn[each.substr(0, each.find('_'))];
	}
	// The margins leave room for chance. For 5000 of 10000 the standard deviation is 50, so 300 is
	// six of them; a narrower margin would fail now and then without a fault in the odds.
	EXPECT_NEAR(drawn["CONSUMABLE"], 5000, 300);
	EXPECT_NEAR(drawn["ARTIFACT"], 3400, 300);
	EXPECT_NEAR(drawn["CR"], 1100, 150);
	EXPECT_NEAR(drawn["MK"], 100, 60);
	EXPECT_EQ(Ask("tryStuffGachaV5", {{"Count", 2}, {"TicketUsed", true}})["errorCode"], 1);

	// Everything comes once, then nothing is left.
	for(int draws = 0; draws < 27; ++draws)
		EXPECT_EQ(Ask("tryProfileGacha")["errorCode"], 0);
	EXPECT_EQ(Ask("tryProfileGacha")["errorCode"], 4);
	int unlocks = 0;
	// Ends with the first refusal, when nothing is left to unlock. Without the choice after it, an
	// offer would stay open.
	while(Ask("tryUnlockGachaV2")["errorCode"] == 0) {
		Ask("chooseUnlockGachaV2", {{"index", 0}});
		++unlocks;
	}
	// Three groups, 84 in all. The sum has to follow when things to unlock are added or removed.
	EXPECT_EQ(unlocks, 62 + 8 + 14);
}

TEST_F(Account, CountsAStreakOfRankedRuns)
{
	LoadProfile();
	Begin();
	// One record serves all four runs; report changes its type through the reference before it is
	// sent. The entry before each end belongs to it, as it raises the dodge count that the end
	// lowers again.
	Json record = Global_CampaignData::GetCampaignRecord(RecordType::Clear, EndingType::Normal);
	record["RecordInfo"]["CampaignMode"] = "RankGame";
	record["Score"]["TotalScore"] = 1000;
	const auto report = [&record](const char *type) {
		record["RecordInfo"]["RecordType"] = type;
		Ask("tryEnterCampaignV7", {{"isRank", true}});
		EXPECT_TRUE(Wait([&record](const auto &event) {
			            Global_BackendHelper::OnCampaignEnd(record, {}, event);
		            })->isSuccess());
	};
	for(const char *type : {"Clear", "Clear", "Defeat", "Clear"})
		report(type);
	const Json streaks = engine::ParseJson(DataOf("Data_RankGame"));
	// Two wins, a defeat and a win: the best streak is 2 and the current one 1. The best keeps
	// three records, its two wins and the defeat that ended it, and their 1000 points each make
	// the 3000 on the leaderboard.
	EXPECT_EQ(streaks["HighScoreData"]["WinCount"], 2);
	EXPECT_EQ(streaks["HighScoreData"]["Datas"].size(), 3u);
	EXPECT_EQ(streaks["CurrentData"]["WinCount"], 1);
	EXPECT_EQ(engine::ParseJson(DataOf("Data_RankThumbnail"))["HighScoreData"]["ClearState"], 0);
	EXPECT_EQ(Statistic("L_RankGame"), 3000);
	EXPECT_EQ(Statistic("C_RankDodge"), 1);
}

TEST_F(Account, ProtectsItsNameAndItsPassword)
{
	// An answer without an error reads as 0, so success and refusal can be compared alike.
	const auto answer = [](const char *operation, const Json &parameters) {
		return Ask(operation, parameters).value("error", 0);
	};
	EXPECT_EQ(answer("AddUsernamePassword", {{"Username", "a"}, {"Password", "lantern77"}}), BackendError::InvalidId);
	EXPECT_EQ(answer("AddUsernamePassword", {{"Username", "keeper"}, {"Password", "lantern"}}),
	          BackendError::InvalidPassword);
	EXPECT_EQ(answer("AddUsernamePassword", {{"Username", "keeper"}, {"Password", "lantern77"}}), 0);
	// The id itself is free, but this account already has one.
	EXPECT_EQ(answer("AddUsernamePassword", {{"Username", "other"}, {"Password", "lantern77"}}),
	          BackendError::IdNotAvailable);
	EXPECT_EQ(answer("UpdateDisplayName", {{"DisplayName", "감자두알"}}), BackendError::NameNotAvailable); // a guest
	EXPECT_EQ(answer("UpdateDisplayName", {{"DisplayName", "Lamp'; DROP"}}), BackendError::NotWritable);
	const std::string id = 계정ID();
	// A wrong password and an unknown name get the same answer, so it doesn't tell which names
	// exist.
	EXPECT_EQ(answer("LoginWithPassword", {{"Username", "keeper"}, {"Password", "lantern78"}}),
	          BackendError::RefusedLogin);
	EXPECT_EQ(answer("LoginWithPassword", {{"Username", "nobody"}, {"Password", "lantern77"}}),
	          BackendError::RefusedLogin);
	// Names are compared without regard to upper and lower case.
	EXPECT_EQ(Ask("LoginWithPassword", {{"Username", "KEEPER"}, {"Password", "lantern77"}})["PlayerId"], id);

	// What is kept for the next login isn't the password.
	const std::string token = Ask("LoginWithPassword", {{"Username", "keeper"}, {"Password", "lantern77"}})["Token"];
	EXPECT_EQ(token.find("lantern77"), token.npos);
	// The token stands in for the password, but only together with the name it was given for, as
	// the next check shows.
	EXPECT_EQ(Ask("LoginWithPassword", {{"Username", "keeper"}, {"Password", token}})["PlayerId"], id);
	EXPECT_EQ(answer("LoginWithPassword", {{"Username", "nobody"}, {"Password", token}}), BackendError::RefusedLogin);

	// Who leaves is gone, and the device begins anew.
	EXPECT_EQ(answer("UpdatePlayerStatistics", {{"Statistics", {{{"StatisticName", "HighScore"}, {"Value", 1}}}}}),
	          BackendError::NotWritable);
	// Deleting the account is asked for by writing this statistic. Nothing answers, so time is let
	// pass before the old login is tried.
	Global_BackendHelper::UpdateStatistics("IWANTDELETEMYACCOUNT", 1, {});
	PlayUntil([] { return false; }, 1);
	EXPECT_EQ(answer("LoginWithPassword", {{"Username", "keeper"}, {"Password", "lantern77"}}),
	          BackendError::RefusedLogin);
	Login();
	EXPECT_NE(계정ID(), id);
}

TEST_F(Account, TakesPartInEventsOfItsVersion)
{
	// Builds title data with one event for the given version and then lets the module finish its
	// load, since the page and the attendance depend on both steps.
	const auto load = [](const std::string &version, int days) {
		이벤트::OnLoad게임고정데이터(
		    R"({"Events": [{"Name": "Chuseok2021", "EventOn": true, "Version": [")" + version +
		    R"("], "Type": ["Attendance", "Expansion"], "RDTab": 8, "Expansion": [0], "MaxAttendance": )" +
		    std::to_string(days) + "}]}");
		이벤트::OnLoadUserDataComplete();
	};
	load("0.9", 3);
	EXPECT_FALSE(이벤트::eventWithPage() || 이벤트::needAttendance);
	load("1.0.0", 3);
	EXPECT_TRUE(이벤트::eventWithPage() && 이벤트::needAttendance);
	EXPECT_EQ(이벤트::currentExpansions().size(), 1u);
	EXPECT_EQ(캐시샵::GetShopRedDotInfo(), Flagged(ShopMenu::스킨));
	// The module's events outlast the test, so they are emptied for the next one.
	이벤트::OnLoad게임고정데이터(R"({"Events": []})");
}

TEST_F(Account, FindsThePumpkinFieldsOpenAtHarvestTime)
{
	using namespace std::chrono;
	// The two harvest months and one on either side. As a size, isHarvest is 1 or 0, so exactly
	// one expansion must be open in September and October and none in August and November.
	for(const unsigned month : {8u, 9u, 10u, 11u}) {
		backend.faults.clock = sys_seconds(sys_days(year(2030) / month / 15)).time_since_epoch().count();
		LoadProfile();
		const bool isHarvest = month == 9 || month == 10;
		EXPECT_EQ(이벤트::currentExpansions().size(), isHarvest) << month;
		EXPECT_EQ(이벤트::hasEventAchievement(), isHarvest) << month;
	}
}

TEST_F(Account, IsGivenEachDaysPresentOnce)
{
	constexpr int day = 86400;
	// Gives the number of days attended so far, or -1 when the day brings nothing.
	const auto come = [this](int days) {
		backend.faults.clock = friday + days * day;
		return Ask("tryAttendanceV3")["userDate"].get<int>();
	};
	EXPECT_EQ(come(0), 1);
	EXPECT_EQ(come(1), 2);
	// The latest day attended counts, not just the last one asked about: days 0 and 1 bring
	// nothing after day 1, and day 2 goes on with 3.
	EXPECT_EQ(come(0), -1) << "the clock was set back";
	EXPECT_EQ(come(1), -1) << "and forth again";
	EXPECT_EQ(come(2), 3);
}

TEST_F(Account, IsLoadedWholeOrNotAtAll)
{
	LoadProfile();
	// The request is lost 1000 times, so that trying again can't rescue the load. Without the
	// statistics the rest must not pass for a whole profile.
	backend.faults.Plan({.kind = BackendFault::LoseRequest, .operation = "GetPlayerStatistics", .times = 1000});
	EXPECT_FALSE(Wait(출석::OnLoadUserData)->isSuccess());
}

TEST_F(Account, ComesInWhateverItsCostumesSay)
{
	// One sound pair, one with a damaged character and one with a damaged costume. The first must
	// be worn, and the others fall back to the default instead of stopping the load.
	const Json worn = {{"CHAR_0000", "SKIN_0001"}, {"CHARO0010", "SKIN_0010"}, {"CHAR_0010", "SKIN_00;9"}};
	backend.faults.Plan({.kind = BackendFault::Answer,
	                     .operation = "GetUserData",
	                     .times = 1000,
	                     .answer = Json{{"Data", {{"P_Skin", engine::JsonText(worn)}}}}.dump()});
	LoadProfile();
	EXPECT_EQ(프로필::GetCurrentSkin(CharacterID::Scarlett_Warrior)->uniqueNum, 1);
	EXPECT_EQ(프로필::GetCurrentSkin(CharacterID::Jade_Mage)->uniqueNum, CONST::SKIN_DEFAULT_UNIQUENUM);
	backend.faults.planned.clear();
	LoadProfile(); // undresses them for whoever comes next
}

TEST_F(Account, IsGivenWhatAnySeasonHas)
{
	// Hands out the packed files as they are, except the title data, which gets one more event.
	// Its months, 12 and 1, reach across the turn of the year.
	const auto source = [](const std::string &file) {
		const std::string text = Global_DataSheetLoader::ReadFromPack(file);
		if(file != "backend/title.json")
			return text;
		Json title = engine::ParseJson(text);
		title["Events"]["Events"].push_back({{"Name", "FirstFrost"},
		                                     {"EventOn", true},
		                                     {"Months", {12, 1}},
		                                     {"Version", {""}},
		                                     {"MaxAttendance", 2},
		                                     {"Gives", {"CR_7"}}});
		return engine::JsonText(title);
	};
	LocalBackend inn({}, std::make_shared<const Offer>(source));
	Login();
	const auto come = [&inn](int days) {
		inn.faults.clock = friday + days * 86400;
		return Ask("callEventAction_FirstFrost")["result"].get<int>();
	};
	// Day -15 is 31 December and day -14 is 1 January. The two together use up the two
	// attendances, so 15 January gets 2; asking twice on one day gets 1.
	EXPECT_EQ(come(-15), 0) << "on the last day of the year";
	EXPECT_EQ(Ask("GetUserInventory")["VirtualCurrency"]["CR"], 7);
	EXPECT_EQ(come(-15), 1);
	EXPECT_EQ(come(-14), 0);
	EXPECT_EQ(come(0), 2);
	// 350 days on it is 31 December again. Last winter's attendance no longer counts, yet going
	// back to January doesn't open that season a second time.
	inn.faults.clock = friday + 350 * 86400;
	EXPECT_EQ(DataOf("EventData"), "{}") << "it comes back every year";
	EXPECT_EQ(come(0), 2) << "the clock was set back";
	EXPECT_EQ(come(350), 0);
}

// Whoever signs in next must find nothing of the last one, so each module tells OfPlayer what it keeps.
TEST(Profile, IsForgottenByEveryModule)
{
	// Names that may outlive a player: what is the same for everybody, what belongs to the device,
	// and what is cleared in another way. A new variable in these modules has to be told to
	// OfPlayer or listed here.
	const std::set<std::string> forEverybody{"globalSeals",     "events",   "allNotices",
	                                         "hasUnreadNotice", "versions", "needToForceNotice",
	                                         "서버상태",        "서버버전"},
	    ofDevice{"userDate"}, forgottenOtherwise{"all"};
	// A variable is a static or inline line that isn't const and has no parenthesis before its
	// first = or ;, which leaves functions out. A name is the last word before a comma or the end,
	// and toldOf takes an OfPlayer statement up to its semicolon, over several lines if need be.
	static const std::regex variable("\t?(static|inline) (inline )?(?!const)[^(]*?[;=].*"), arguments("<[^<>]*>"),
	    value(" = [^,;]*"), name("([^ ,]+)(,|$)"), toldOf("OfPlayer [^;]*;");
	std::set<std::string> kept;
	std::string told;
	for(const auto &file : std::filesystem::directory_iterator(engine::AssetsFolder() + "/../src/account")) {
		if(file.path().stem() == "settings") // of the device
			continue;
		const std::string text = engine::ReadTextFile(file.path());
		for(std::sregex_iterator each(text.begin(), text.end(), toldOf), end; each != end; ++each)
			told += each->str();
		std::istringstream lines(text);
		for(std::string line; std::getline(lines, line);) {
			if(!std::regex_match(line, variable))
				continue;
			// Template arguments go first, from the inside out; two passes clear two levels, as in
			// a map of vectors. Then initial values go: static int a = 0, b; becomes static int a,
			// b; and yields a and b.
			for(const std::regex &detail : {arguments, arguments, value})
				line = std::regex_replace(line, detail, "");
			// Cuts at the semicolon, so a declaration must end on the line it begins on.
			line.resize(line.find(';'));
			for(std::sregex_iterator each(line.begin(), line.end(), name), end; each != end; ++each)
				kept.insert((*each)[1]);
		}
	}
	// Guards the test itself: if the patterns stopped matching the sources, the loop below would
	// have nothing to check and pass.
	EXPECT_GT(kept.size(), 25u);
	// Checked after the last file, because one module may tell of another's variable. The signs
	// around the name keep a longer name from passing for a shorter one.
	for(const std::string &each : kept)
		if(!forEverybody.contains(each) && !ofDevice.contains(each) && !forgottenOtherwise.contains(each))
			EXPECT_TRUE(std::regex_search(told, std::regex("[(:, ]" + each + "[,)]")))
			    << each << " is kept when its player signs out";
}

TEST(Settings, OfEveryVersionAreRead)
{
	const engine::PlayerData device;
	// An older form with nine fields. Saving writes eleven: the two new ones stand before the
	// language, which stays last.
	Global_LocalSaveLoadHelper::SaveOption("0.5,1,True,True,False,True,True,True,EN");
	Global_LocalSaveLoadHelper::SaveBetaOption("True,True,False");
	설정::OnLoadUserData();
	EXPECT_TRUE(설정::smartKey && 설정::skinAnimation && 설정::betaArtifact && !설정::notch && !설정::betaOtherWorld);
	설정::SaveOption();
	EXPECT_EQ(Global_LocalSaveLoadHelper::LoadOption(), "0.5,1,True,True,False,True,True,True,False,True,EN");

	// Fights run fast, what is told in them doesn't.
	설정::OnSceneChanged(SceneType::Combat);
	EXPECT_EQ(Global_Time::TimeScale(), 1.5f);
	설정::DisableQuickBattle_ForCutscene();
	EXPECT_EQ(Global_Time::TimeScale(), 1);
	설정::EnableQuickBattle_ForCutscene();
	// Quick battle is enabled again by now, yet outside combat time runs at its normal pace.
	설정::OnSceneChanged(SceneType::World);
	EXPECT_EQ(Global_Time::TimeScale(), 1);

	// Text that can't be read leaves the settings as they were.
	Global_LocalSaveLoadHelper::SaveOption("nonsense");
	설정::OnLoadUserData();
	EXPECT_TRUE(설정::smartKey); // as it was
	// The settings outlast the test, so known values are put back for whichever runs next.
	Global_LocalSaveLoadHelper::SaveOption("1,1,True,True,False,True,False,False,False,True,KR");
	설정::OnLoadUserData();
}

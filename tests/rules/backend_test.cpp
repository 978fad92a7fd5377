// Every operation of the game against the local backend, with everything that can go wrong on the way.
#include "core/constants.h"
#include "core/ids/artifact_id.h"
#include "core/ids/consumable_id.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "online/backend_key.h"
#include "rules/signed_in.h"

using engine::Json;
using Backend = Global_BackendHelper;
using Network = Global_NetworkHelper;
using UI = Global_UIEventSystem;

namespace {

// Remembers the last answer and how many came, so that an answer told twice can be told from one
// told once. The code stays 0 when a callback reports only success.
struct Outcome {
	int calls = 0;
	bool isSuccess = false;
	int code = 0;
	void operator()(bool success, int errorCode = 0)
	{
		++calls;
		isSuccess = success;
		code = errorCode;
	}
};

// Pairs a request's name with the client call that sends it. Run plans its faults under this name,
// so it has to be the name the backend is asked by, not that of the client method.
struct GameOperation {
	const char *name; // at the backend
	void (*start)(const std::shared_ptr<Outcome> &outcome);
	// Where it is false, a lost request or answer has to reach the caller as a failure, and Run
	// then tries once more in the player's place.
	bool isRepeated = true; // by itself, when there is no answer
};

// Those that tell an event.
template <class Start> void Framed(const std::shared_ptr<Outcome> &outcome, Start start)
{
	// Both lambdas below hold the event, so it lives until its result has been passed on.
	const Ref<WaitForNetworkEvent> event = new WaitForNetworkEvent;
	start(event);
	Global_AsyncDelegate::WaitUntil([event] { return !event->keepWaiting(); },
	                                [event, outcome] { (*outcome)(event->isSuccess(), event->errorCode()); });
}
// The lambda captures nothing and so converts to the plain function pointer in GameOperation. The
// call can use the name event, and has to hand it on, or the wait never ends.
#define FRAMED(call) [](const std::shared_ptr<Outcome> &out) { Framed(out, [](const auto &event) { call; }); }
// For calls with a callback of their own. The call sees the outcome as out and wraps it in
// successOf or codeOf.
#define DIRECT(call) [](const std::shared_ptr<Outcome> &out) { call; }

// Takes whatever follows the success flag and drops it, so one callback fits signatures with
// different results.
const auto successOf = [](const std::shared_ptr<Outcome> &out) {
	return [out](bool isSuccess, auto &&...) { (*out)(isSuccess); };
};
// Also keeps the second argument, which the checks for -99 and for refusals with code 4 rely on.
const auto codeOf = [](const std::shared_ptr<Outcome> &out) {
	return [out](bool isSuccess, int code, auto &&...) { (*out)(isSuccess, code); };
};

// What a run of a well-known hero leaves behind.
Json Record(const char *type = "Clear", int score = 1200)
{
	return {{"Character", {{"PlayerID", "CHAR_0001"}}},
	        {"Artifact", {{"ArtifactList", {{"ARTIFACT_7000", 1}, {"ARTIFACT_0012", 1}}}}},
	        {"Score", {{"TotalScore", score}}},
	        {"MagnaCarta", {{"TotalDifficulty", 0}}},
	        {"CampaignRecord",
	         {{"StartSetting", {{"Difficulty", 10}}},
	          {"CampaignStatus", {{"PlayTime", 600}, {"CampaignDate", 5}, {"TotalGold", 900}}},
	          {"RecordedCount", {{"TileCount", {{"TILE_BOSSMONSTER", 1}}}}}}},
	        {"RecordInfo",
	         {{"RecordType", type}, {"CampaignMode", "Adversity"}, {"EndingType", "Normal"}, {"AncientCoin", 250}}}};
}

// Costs 20 CR, which the 1000 CR among the gifts of Prepare cover.
Ref<CatalogItem> ShopItem()
{
	return new CatalogItem({{"ItemId", "SHOP_RECOMMEND_BANCARD"},
	                        {"CatalogVersion", "Cash_Shop"},
	                        {"Tags", Json::array()},
	                        {"VirtualCurrencyPrices", {{"CR", 20}}}});
}

// A name may stand here more than once, since several client methods send the same request and
// each has to bear the faults. Rows don't depend on their order: each run gets its own device and
// backend. The first letter's case counts, as the main test expects different things of names in
// small letters.
const GameOperation operations[] = {
    {"LinkGameService", DIRECT(Backend::LinkGameServiceAccount("code", successOf(out))), false},
    {"UnlinkGameService", DIRECT(Backend::UnlinkGameServiceAccount(successOf(out))), false},
    {"UnlinkDevice", DIRECT(Backend::UnlinkGuestAccount(successOf(out))), false},
    {"UpdateDisplayName", DIRECT(Backend::UpdateUserNickName("등불지기", successOf(out))), false},
    {"GetAccountInfo", DIRECT(Backend::LoadAccountInfo(successOf(out))), false},
    {"GetUserData", FRAMED(Backend::LoadSingleUserData(
                        "P_Skin", [](const auto &) {}, event))},
    {"GetUserData", DIRECT(Network::LoadSingleUserData("guest0", "Data_RankGame", successOf(out)))},
    {"GetUserData", DIRECT(Network::LoadMultipleUserData("", {"P_Skin", "S_Ending"}, successOf(out)))},
    {"UpdateUserData", FRAMED(Backend::UpdateUserData("C_ArtifactBan", "{}", {}, event, true))},
    {"deleteUserData", FRAMED(Backend::DeleteUserData("C_CampaignData", {}, event, true))},
    {"GetPlayerStatistics", DIRECT(Network::LoadStatistics("P_Icon", successOf(out)))},
    {"UpdatePlayerStatistics", DIRECT(Backend::UpdateStatistics("TutorialClear", 1, successOf(out))), false},
    {"UpdatePlayerStatistics", FRAMED(Backend::UpdateStatistics("T_CreditSubmited", 1, {}, event, true))},
    {"UpdatePlayerStatistics", DIRECT(Network::UpdateStatistics("TutorialClear", 1, successOf(out)))},
    {"getStatisticsV3", DIRECT(Network::LoadPlayerStatistics(codeOf(out)))},
    {"GetTitleData", DIRECT(Backend::LoadTitleData(successOf(out))), false},
    {"getCatalogData", FRAMED(Backend::LoadCatalogVersionData({}, event))},
    {"GetCatalogItems", FRAMED(Backend::LoadCatalog(
                            "Skins_1", [](const CatalogItems &) {}, event))},
    {"GetCatalogItems", DIRECT(Global_InventoryHelper::LoadCatalog(CatalogType::Cash_Shop, successOf(out)))},
    {"GetUserInventory", DIRECT(Global_InventoryHelper::LoadInventory(successOf(out)))},
    {"PurchaseItem", DIRECT(Global_InventoryHelper::PurchaseItem(*ShopItem(), successOf(out)))},
    {"WritePlayerEvent", FRAMED(Backend::WritePlayerEvent("player_credit_submitted", Json::object(), {}, event, true))},
    {"checkChickenArchive", FRAMED(Backend::CheckChickenArchive({}, event))},
    {"checkUnlockArchive", FRAMED(Backend::CheckUnlockArchive({}, event))},
    {"checkCreditRequestNeeded", FRAMED(Backend::CheckCreditRequestNeeded({}, event, true))},
    {"tryEnterCampaignV7",
     DIRECT(Network::TryEnterCampaign(ArtifactID(12), ConsumableID(5), false, true, codeOf(out)))},
    {"onNextFloorV5", DIRECT(Network::OnNextFloor(2, codeOf(out)))},
    {"onCampaignEndV15", FRAMED(Backend::OnCampaignEnd(Record(), {}, event))},
    {"GetLeaderboard", DIRECT(Network::LoadRankingData("L_Adv_Knight", false, 20, successOf(out)))},
    {"GetLeaderboardAroundPlayer", DIRECT(Network::LoadRankingData("L_Adv_Knight", true, 20, successOf(out)))},
    {"tryStuffGachaV5", DIRECT(Network::StuffGachaCall(5, false, codeOf(out)))},
    {"tryUnlockGachaV2", FRAMED(Backend::UnlockGacha_Call({}, event))},
    {"getUnlockGachaBuffer", DIRECT(Backend::CheckUnlockGachaBuffer(codeOf(out))), false},
    {"chooseUnlockGachaV2", DIRECT(Backend::UnlockGacha_Select(1, codeOf(out))), false},
    {"getUnlockDataV2", FRAMED(Backend::GetUnlockData({}, event))},
    {"tryProfileGacha", FRAMED(Backend::ProfileGacha_Call({}, event))},
    {"tryAttendanceV3", DIRECT(Network::TryAttendance(codeOf(out)))},
    {"getCouponRewardV2", DIRECT(Network::TryGetCoupon(" hot stew", codeOf(out)))},
    {"getMailData", FRAMED(Backend::GetUserMailData({}, event))},
    {"getMailRewardsV2", FRAMED(Backend::GetMailRewards(0, {}, event))},
    {"removeMail", FRAMED(Backend::RemoveMail(1, {}, event))},
    {"sendMail", FRAMED(Backend::SendMail("To me", "Well done", {"CR_5"}, {}, event))},
    {"getAchievementReward", DIRECT(Network::ReceiveAchievement(9011, codeOf(out)))},
    {"updateAchievement", DIRECT(Network::UpdateAchievement(
                              {{"AchievementList", {{"ACHIEVEMENT_9012", {{"Achieved", true}}}}}}, codeOf(out)))},
    {"updateSkin", DIRECT(Network::UpdateSkin("SKIN_0301", codeOf(out)))},
    {"updateIcon", FRAMED(Backend::UpdateIcon("ICON_0007", {}, event))},
    {"updateFrame", FRAMED(Backend::UpdateFrame("FRAME_0009", {}, event))},
    {"updateFrameEffect", FRAMED(Backend::UpdateFrameEffect("FRAMEEFFECT_9999", {}, event))},
    {"callEventAction_Seol2022", DIRECT(Backend::CallEventAction("Seol2022", codeOf(out))), false},
    {"exchangeItem", DIRECT(Backend::ExchangeItem("CONSUMABLE_0005", "ARTIFACT_0000", 1, codeOf(out))), false},
};

// Signs in against the local backend and counts the waiting overlays, so that a fault that leaves
// one on the screen is noticed.
struct Faults : SignedIn {
	Faults()
	{
		UI::Register_UIEvent(UIEventID::Global_네트워크대기, [this] { ++overlays; });
		UI::Register_UIEvent(UIEventID::Global_네트워크대기해제, [this] { --overlays; });
	}

	// The two handlers above capture this fixture, so they have to be gone before it is.
	~Faults() override { UI::Clear_SceneLocalUIEvent(); }

	// The same well-to-do account each time: everything above can be done.
	void Prepare(LocalBackend &backend)
	{
		// Clock and dice are the same for each run, because the books of separate runs are
		// compared as text.
		backend.faults.clock = 1'800'000'000; // a Friday
		Login();
		const Json gifts = {"AC_5000",         "CR_1000",         "DC_20",           "CONSUMABLE_0005",
		                    "CONSUMABLE_0005", "CONSUMABLE_0005", "CONSUMABLE_0005", "ARTIFACT_0012",
		                    "SKIN_0301",       "ICON_0007",       "FRAME_0009"};
		// The gifts are claimed at once, so that money, items and looks are owned. The mail after
		// them is left unclaimed for the operations on mail.
		Ask("sendMail", {{"Title", "Gifts"}, {"Content", ""}, {"Rewards", gifts}});
		Ask("getMailRewardsV2", {{"Index", 1}});
		Ask("sendMail", {{"Title", "Words"}, {"Content", ""}, {"Rewards", Json::array()}});
		// Achieved but not yet rewarded, as getAchievementReward needs it. ACHIEVEMENT_9012 is
		// left for updateAchievement to report.
		Ask("updateAchievement",
		    {{"achievement", {{"AchievementList", {{"ACHIEVEMENT_9011", {{"Achieved", true}}}}}}}});
		Ask("tryEnterCampaignV7", Json::object());
		Ask("UpdateUserData", {{"Data", {{"C_CampaignData", "a run"}}}});
		backend.faults.dice = 3;
		// A choice needs cards that were drawn before. Other operations start without such a draw,
		// as it would show in their books. This reads current, so Run has to set it before it
		// calls Prepare.
		if(std::string(current->name) == "chooseUnlockGachaV2")
			Ask("tryUnlockGachaV2");
		backend.faults.dice = 5;
	}

	// All that the account sees of itself.
	static std::string Books()
	{
		// Asks the backend directly and joins the answers into one text. Two accounts are in the
		// same state, as far as these requests show, when their texts are equal.
		std::string all;
		for(const char *each : {"GetUserInventory", "getMailData", "getStatisticsV3", "getUnlockDataV2",
		                        "getUnlockGachaBuffer", "GetAccountInfo"})
			all += engine::JsonText(Ask(each));
		all += engine::JsonText(
		    Ask("GetUserData", {{"Keys",
		                         {"C_CampaignData", "C_ArtifactBan", "S_Ending", "P_Skin", "Achievement", "EventData",
		                          "Collection_Artifact", "Data_Knight_Adv", "Data_Knight_Spd"}}}));
		// The id is masked so that it can't make the books of two runs differ.
		const std::string id = Ask("GetAccountInfo")["AccountInfo"]["Id"];
		for(std::size_t at; (at = all.find(id)) != all.npos;)
			all.replace(at, id.size(), "ID");
		return all;
	}

	// The books before and after are kept whole, so that a run can be compared with itself and
	// with another run.
	struct Result {
		Outcome outcome;
		std::string before, after;
	};
	// Does one operation on a fresh account while the given faults are planned. The faults take
	// the operation's name here, so callers leave it out.
	Result Run(const GameOperation &operation, const std::vector<BackendFault> &faults)
	{
		current = &operation;
		const engine::PlayerData device;
		LocalBackend backend;
		Prepare(backend);
		// Has to be read before the faults are planned: Books sends requests such as
		// GetUserInventory that are under test themselves and would use the faults up.
		const std::string before = Books();
		for(BackendFault fault : faults) {
			fault.operation = operation.name;
			backend.faults.Plan(fault);
		}
		Result result{Start(operation), before, ""};
		// Faults that are left over go before the books are read again. A second try comes only
		// when the operation doesn't repeat itself, the faults are used up, there was no refusal
		// and the books are unchanged. If UpdateDisplayName loses its one request, the second
		// Start has to succeed. If only the answer was lost and the books have changed, there is
		// nothing to do again.
		if(result.outcome.isSuccess || operation.isRepeated || !backend.faults.planned.empty())
			backend.faults.planned.clear();
		else if(!result.outcome.isSuccess && result.outcome.code <= 0 && Books() == before) // the player tries again
			EXPECT_TRUE(Start(operation).isSuccess);
		result.after = Books();
		return result;
	}

	// Sends the operation and plays on until it is answered, then a little longer, so that a
	// second answer is caught too.
	Outcome Start(const GameOperation &operation)
	{
		// Shared with the callback, which may still be called after this method has returned.
		const auto outcome = std::make_shared<Outcome>();
		operation.start(outcome);
		PlayUntil([&outcome] { return outcome->calls > 0; });
		PlayUntil([] { return false; }, 3); // whatever else may come
		// Every overlay that was put up has to be taken down again, whichever way the operation
		// ended.
		EXPECT_EQ(overlays, 0);
		EXPECT_EQ(outcome->calls, 1);
		return *outcome;
	}

	// Tells Prepare which operation comes next.
	const GameOperation *current = nullptr;
	int overlays = 0;
};

}

TEST_F(Faults, LeaveNothingUndoneOrDoneTwice)
{
	using enum BackendFault::Kind;
	for(const GameOperation &operation : operations) {
		SCOPED_TRACE(operation.name);
		// The run without faults is the measure: its books are what the runs with a passing fault
		// have to arrive at.
		const Result sound = Run(operation, {});
		EXPECT_TRUE(sound.outcome.isSuccess);
		EXPECT_EQ(sound.outcome.code, 0);

		for(const BackendFault::Kind kind : {LoseRequest, LoseAnswer, Twice, Delay}) {
			SCOPED_TRACE(kind);
			const Result result = Run(operation, {{.kind = kind, .seconds = 4}});
			// A doubled or late request is no failure for anybody. A lost request or answer is one
			// only for operations that don't repeat themselves.
			EXPECT_EQ(result.outcome.isSuccess, operation.isRepeated || kind == Twice || kind == Delay);
			// Holds after a repetition, after the second try in Run and after a request that
			// arrives twice. An operation carried out twice would show here as a difference.
			EXPECT_EQ(result.after, sound.after);
		}

		// No answer at all, a refusal, and something that is none.
		const Result never = Run(operation, {{.kind = LoseRequest, .times = CONST::BACKEND_REQUEST_COUNT_MAX + 1}});
		// The fault lasts for one request more than the limit, so repeating can't get past it.
		// Nothing reached the backend, and the books must not have moved.
		EXPECT_FALSE(never.outcome.isSuccess);
		EXPECT_EQ(never.after, never.before);
		const Result nonsense =
		    Run(operation, {{.kind = Answer, .times = CONST::BACKEND_REQUEST_COUNT_MAX + 1, .answer = "[1, \"x\"]"}});
		// Small letters come after the capitals, so this parts names like getMailData from names
		// like GetUserData. The former report an unreadable answer as a success with code -99, the
		// latter as a failure.
		EXPECT_EQ(nonsense.outcome.isSuccess, operation.name[0] >= 'a');
		EXPECT_TRUE(!nonsense.outcome.isSuccess || nonsense.outcome.code == -99) << nonsense.outcome.code;
		EXPECT_EQ(nonsense.after, nonsense.before);
		const Result refused =
		    Run(operation, {{.kind = Refuse, .times = CONST::BACKEND_REQUEST_COUNT_MAX + 1, .code = 4}});
		// An operation in small letters may report a refusal as a success, but then it has to
		// bring the code 4 along.
		EXPECT_TRUE(!refused.outcome.isSuccess || refused.outcome.code == 4 || operation.name[0] < 'a');
		EXPECT_EQ(refused.after, refused.before);
	}
}

// What comes late belongs to whoever was signed in when it was asked for.
TEST_F(Faults, DontMixUpWhoAskedForWhat)
{
	using enum BackendFault::Kind;
	// Saves without a callback and without an event, so nothing here waits for the answer.
	const auto save = [](const char *run) { Backend::UpdateUserData("C_CampaignData", run, {}, nullptr, false); };
	const auto comeInAs = [](const char *device) {
		EXPECT_TRUE(Ask("LoginWithDevice", {{"DeviceId", device}}).contains("PlayerId"));
		Ask("tryEnterCampaignV7");
	};
	comeInAs("one");
	// The first save is lost on its way, so its repetition falls into the time of the next
	// account.
	backend.faults.Plan({LoseRequest, "UpdateUserData"});
	save("the run of one");
	comeInAs("other");
	save("the run of the other");
	// Long enough for the lost save to be sent again. It must not land in the books of the other
	// account.
	PlayUntil([] { return false; }, 20);
	EXPECT_EQ(Ask("GetUserData", {{"Keys", {"C_CampaignData"}}})["Data"]["C_CampaignData"], "the run of the other");
}

TEST_F(Faults, LeaveEqualWishesApart)
{
	using enum BackendFault::Kind;
	Ask("sendMail", {{"Title", "Gifts"}, {"Content", ""}, {"Rewards", {"AC_5000"}}});
	Ask("getMailRewardsV2", {{"Index", 1}});
	const auto coins = [] { return Ask("GetUserInventory")["VirtualCurrency"]["AC"].get<int>(); };
	const int before = coins();
	// Of three equal purchases one loses its answer, and two requests are lost, so repetitions of
	// the same wish run side by side.
	backend.faults.Plan({LoseAnswer, "PurchaseItem"});
	backend.faults.Plan({LoseRequest, "PurchaseItem", 2});
	const Ref<CatalogItem> crystals = new CatalogItem({{"ItemId", "SHOP_CRYSTAL_10"},
	                                                   {"CatalogVersion", "Cash_Shop"},
	                                                   {"Tags", Json::array()},
	                                                   {"VirtualCurrencyPrices", {{"AC", 100}}}});
	for(int i = 0; i < 3; ++i)
		Global_InventoryHelper::PurchaseItem(*crystals, {});
	PlayUntil([] { return false; }, 20);
	// Three purchases at 100 each. Taking equal wishes for one would give 200 or less, and paying
	// again after the lost answer 400.
	EXPECT_EQ(before - coins(), 300);

	// Two choices of the same place are two choices.
	Ask("tryUnlockGachaV2");
	backend.faults.Plan({LoseAnswer, "chooseUnlockGachaV2"});
	Ask("chooseUnlockGachaV2", {{"index", 0}});
	const std::string cards = Ask("tryUnlockGachaV2")["data"];
	// The index is the same as before, but the cards are new. The answer has to be the first card
	// of the second draw, not the remembered answer to the first choice.
	EXPECT_EQ(Ask("chooseUnlockGachaV2", {{"index", 0}})["data"], cards.substr(0, cards.find(',')));
	EXPECT_EQ(Ask("getUnlockGachaBuffer")["buffer"], "");
}

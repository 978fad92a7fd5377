/*
 * Packs what happened in the game into named events and sends them to the backend without holding
 * up the player. The Upload_ methods each shape a JSON body, and all but the campaign record and
 * the tutorial progress pass it through OfUser, which adds the current account. Write then makes
 * the one BackendCall and passes on to onComplete whether an answer came.
 */
#include "online/analytics.h"

#include "account/achievements.h"
#include "account/inventory.h"
#include "engine/log.h"
#include "online/backend_call.h"
#include "online/catalog_item.h"

#include <nlohmann/json.hpp>

using engine::Json;
using Analysis = Global_AnalyzeHelper;

// The callback keeps `what` as a bare pointer until the answer comes in a later frame, so it has
// to be a string literal or live as long.
static void Write(const char *event, Json body, const char *what, Analysis::OnEnd onComplete)
{
	// The false is needWait: no overlay appears, while repeated keeps its default and a failed
	// upload is tried again.
	BackendCall{"WritePlayerEvent", {{"EventName", event}, {"Body", std::move(body)}}, false}.Send(
	    [what, onComplete = std::move(onComplete)](const Json *answer, const BackendError *) {
		    // The pointer turns into the bool of OnEnd: true for an answer, false for null.
		    if(onComplete)
			    onComplete(answer);
		    engine::Log("[Network] " + std::string(what) + " 업로드 완료");
	    });
}

static Json OfUser(Json body)
{
	// Read at the moment of the call, so repeated tries send this same snapshot.
	body["UserData"] = Global_UserData::GetUserRecord();
	return body;
}

void Analysis::Upload_CampaignRecord(const Json &record, OnEnd onComplete)
{
	Write("player_campaign_record_uploaded", record, "캠페인 데이터", std::move(onComplete));
}

void Analysis::Upload_PlayerLog(const std::string &message, const std::vector<std::string> &log, OnEnd onComplete)
{
	Write("player_log_uploaded", OfUser({{"PlayerLog", {{"Message", message}, {"Log", log}}}}), "플레이어 로그",
	      std::move(onComplete));
}

void Analysis::Upload_ErrorLog(const std::string &message, const std::string &stackTrace,
                               const std::vector<std::string> &log, OnEnd onComplete)
{
	Write("error_log_uploaded",
	      OfUser({{"ErrorLog", {{"Message", message}, {"StackTrace", stackTrace}, {"Log", log}}}}), "에러 로그",
	      std::move(onComplete));
}

void Analysis::Upload_GatchaRecord(const std::string &key, int count, OnEnd onComplete)
{
	// The double braces make an object, {"GatchaRecord": {key: 10}} for ten draws; single ones
	// would make a list of two.
	Write("player_gatcha_record_uploaded", OfUser({{"GatchaRecord", {{key, count}}}}), "가챠 레코드",
	      std::move(onComplete));
}

void Analysis::Upload_InventoryLog(OnEnd onComplete)
{
	using Global_UserData::인벤토리;
	Write("player_inventory_uploaded",
	      OfUser({{"Inventory", 인벤토리::GetUserRecord()}, {"Currency", 인벤토리::재화::GetUserRecord()}}), "인벤토리",
	      std::move(onComplete));
}

void Analysis::Upload_AchievementLog(OnEnd onComplete)
{
	Write("player_achievement_uploaded", OfUser({{"Achievement", Global_UserData::업적::GetUserRecord()}}), "업적",
	      std::move(onComplete));
}

void Analysis::Upload_PurchaseRecord(const CatalogItem &item, const Json &before, OnEnd onComplete)
{
	Json info = {{"Catalog", item.catalogVersion}, {"ItemID", item.id}};
	// An item without a price is still reported, just without Currency and Price.
	if(const CatalogItem::Amounts::value_type *price = item.Price()) {
		info["Currency"] = price->first;
		info["Price"] = price->second;
	}
	Write("player_purchase_record_uploaded",
	      OfUser({{"PurchaseRecord", {{"PurchasedItemInfo", info}, {"UserDataBeforePurcahse", before}}}}), "구매 기록",
	      std::move(onComplete));
}

void Analysis::Upload_TutorialProgress(int progress, OnEnd onComplete)
{
	Write("tutorial_progress_uploaded", {{"Progress", progress}}, "튜토리얼 진행", std::move(onComplete));
}

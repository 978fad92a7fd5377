// Tells the backend what players do. Nobody waits for it, and what can't be told is dropped.
#pragma once

#include "engine/json.h"

#include <functional>
#include <string>
#include <vector>

struct CatalogItem;

struct Global_AnalyzeHelper {
	using OnNetworkActionComplete = std::function<void(bool isSuccess)>;
	using OnEnd = OnNetworkActionComplete;

	static void Upload_CampaignRecord(const engine::Json &record, OnEnd onComplete = {});
	static void Upload_PlayerLog(const std::string &message, const std::vector<std::string> &log,
	                             OnEnd onComplete = {});
	static void Upload_ErrorLog(const std::string &message, const std::string &stackTrace,
	                            const std::vector<std::string> &log, OnEnd onComplete = {});
	static void Upload_GatchaRecord(const std::string &key, int count, OnEnd onComplete = {});
	static void Upload_InventoryLog(OnEnd onComplete = {});
	static void Upload_AchievementLog(OnEnd onComplete = {});
	// With the account as it was before the purchase.
	static void Upload_PurchaseRecord(const CatalogItem &item, const engine::Json &before, OnEnd onComplete = {});
	static void Upload_TutorialProgress(int progress, OnEnd onComplete = {});
};

// What the game asks of the backend. All of it returns at once and calls back on the main thread, once.
//
// Where a WaitForNetworkEvent can be given, callbacks hear only what the backend agreed to; whoever has to know of
// failures gives an event and looks at it. Elsewhere the callback is told whether there was an answer, and the code
// with which the backend refused, 0 for nothing. Callbacks and events may be nothing.
#pragma once

#include "online/backend_client.h"
#include "online/catalog_item.h"
#include "online/network_event.h"

#include <optional>

enum class ArtifactID : int;
enum class CatalogType : int;
enum class ConsumableID : int;
struct Data_Inventory;

using BackendResultCallback = std::function<void(const engine::Json &result)>;
using BackendActionCallback = std::function<void(bool isSuccess)>;
using BackendErrorCallback = std::function<void(bool isSuccess, const BackendError *error)>; // none on success
using BackendCodeCallback = std::function<void(bool isSuccess, int errorCode)>;              // -1 without an answer
using BackendValueCallback = std::function<void(bool isSuccess, int errorCode, int value)>;
using BackendJsonCallback = std::function<void(bool isSuccess, int errorCode, const engine::Json &value)>;

// One try each, unless it takes an event.
struct Global_BackendHelper {
	// --- signing in. The account information comes with LoadAccountInfo.
	static void TryLogin_Guest(BackendErrorCallback callback); // with this device; makes an account if there is none
	// With the password, or with the token that every such login gives for the next one.
	using OnToken = std::function<void(const std::string &token, const BackendError *error)>;
	static void TryLogin_Backend(const std::string &id, const std::string &secret, OnToken callback);
	static void TryLogin_GameService(const std::string &authCode, BackendErrorCallback callback);
	static void LinkGameServiceAccount(const std::string &authCode, BackendActionCallback callback);
	static void UnlinkGameServiceAccount(BackendActionCallback callback);
	static void UnlinkGuestAccount(BackendActionCallback callback);
	static void LinkBackendAccount(const std::string &id, const std::string &pw, BackendErrorCallback callback);
	static void UpdateUserNickName(const std::string &nickName, BackendActionCallback callback);
	static void LoadAccountInfo(BackendActionCallback callback);

	// --- user data and statistics
	using OnUserData = std::function<void(const std::optional<std::string> &value)>;
	static void LoadSingleUserData(const std::string &key, OnUserData callback, Ref<WaitForNetworkEvent> networkEvent);
	static void UpdateUserData(const std::string &key, const std::string &value, BackendResultCallback callback,
	                           Ref<WaitForNetworkEvent> networkEvent, bool needWait);
	static void DeleteUserData(const std::string &key, BackendResultCallback callback,
	                           Ref<WaitForNetworkEvent> networkEvent, bool needWait);
	static void UpdateStatistics(const std::string &key, int value, BackendActionCallback callback);
	static void UpdateStatistics(const std::string &key, int value, BackendResultCallback callback,
	                             Ref<WaitForNetworkEvent> networkEvent, bool needWait);

	// --- what the game is told at its start
	static void LoadTitleData(std::function<void(bool isSuccess, const engine::Json &data)> callback); // texts by key
	static void LoadCatalogVersionData(BackendResultCallback callback, Ref<WaitForNetworkEvent> networkEvent);
	static void LoadCatalog(const std::string &version, std::function<void(const CatalogItems &items)> callback,
	                        Ref<WaitForNetworkEvent> networkEvent);
	static void CheckChickenArchive(BackendResultCallback callback, Ref<WaitForNetworkEvent> networkEvent);
	static void CheckUnlockArchive(BackendResultCallback callback, Ref<WaitForNetworkEvent> networkEvent);
	static void CheckCreditRequestNeeded(BackendResultCallback callback, Ref<WaitForNetworkEvent> networkEvent,
	                                     bool needWait);

	// --- runs
	static void OnCampaignEnd(const engine::Json &record, BackendResultCallback callback,
	                          Ref<WaitForNetworkEvent> networkEvent);

	// --- draws: "data" and "buffer" are up to three keys with commas between them, "reward" is a key
	static void UnlockGacha_Call(BackendResultCallback callback, Ref<WaitForNetworkEvent> networkEvent);
	static void UnlockGacha_Select(int index, BackendJsonCallback callback);
	static void CheckUnlockGachaBuffer(
	    std::function<void(bool isSuccess, int errorCode, const std::optional<std::string> &buffer)> callback);
	static void GetUnlockData(BackendResultCallback callback, Ref<WaitForNetworkEvent> networkEvent);
	static void ProfileGacha_Call(BackendResultCallback callback, Ref<WaitForNetworkEvent> networkEvent);

	// --- letters, by their place in the list that was loaded last
	static void GetUserMailData(BackendResultCallback callback, Ref<WaitForNetworkEvent> networkEvent);
	static void GetMailRewards(int index, BackendResultCallback callback, Ref<WaitForNetworkEvent> networkEvent);
	static void RemoveMail(int index, BackendResultCallback callback, Ref<WaitForNetworkEvent> networkEvent);
	static void SendMail(const std::string &title, const std::string &content, const std::vector<std::string> &rewards,
	                     BackendResultCallback callback, Ref<WaitForNetworkEvent> networkEvent);

	// --- what the player wears, and the rest
	static void UpdateIcon(const std::string &key, BackendResultCallback callback,
	                       Ref<WaitForNetworkEvent> networkEvent);
	static void UpdateFrame(const std::string &key, BackendResultCallback callback,
	                        Ref<WaitForNetworkEvent> networkEvent);
	static void UpdateFrameEffect(const std::string &key, BackendResultCallback callback,
	                              Ref<WaitForNetworkEvent> networkEvent);
	static void CallEventAction(const std::string &eventName, BackendJsonCallback callback); // "result"
	static void ExchangeItem(const std::string &fromID, const std::string &toID, int exchangeCount,
	                         BackendCodeCallback callback);
	static void WritePlayerEvent(const std::string &eventName, const engine::Json &body, BackendResultCallback callback,
	                             Ref<WaitForNetworkEvent> networkEvent, bool needWait);
};

// Up to five tries each, with the overlay that keeps the player from going on.
struct Global_NetworkHelper {
	static void TryEnterCampaign(std::optional<ArtifactID> startArtifact, std::optional<ConsumableID> startConsumable,
	                             bool masterKeyUse, bool isRank, BackendCodeCallback callback);
	static void OnNextFloor(int floor, BackendCodeCallback callback);

	static void LoadRankingData(const std::string &leaderBoardName, bool isMyRankMode, int count,
	                            std::function<void(bool, const std::vector<Ref<PlayerLeaderboardEntry>> &)> callback);
	// Of the own account, when there is no player's id.
	static void LoadSingleUserData(const std::string &playerId, const std::string &key,
	                               std::function<void(bool, const std::optional<std::string> &value)> callback);
	static void LoadMultipleUserData(const std::string &playerId, const std::vector<std::string> &keys,
	                                 std::function<void(bool, const engine::Json &textsByKey)> callback);
	static void LoadStatistics(const std::string &key, std::function<void(bool, int value)> callback,
	                           int byDefault = 0);
	static void UpdateStatistics(const std::string &key, int value, BackendActionCallback callback);
	// "UserStatistics", "WarriorStatistics" and "MageStatistics", each with its values by name.
	using StatisticGroups = std::map<std::string, std::map<std::string, int>>;
	static void LoadPlayerStatistics(std::function<void(bool, int errorCode, const StatisticGroups &)> callback);

	static void StuffGachaCall(int count, bool ticketUsed,
	                           std::function<void(bool, int errorCode, const std::vector<std::string> &)> callback);
	static void TryAttendance(BackendValueCallback callback); // the day, or -1 if there is none to show
	static void ReceiveAchievement(int id, BackendCodeCallback callback);
	static void UpdateAchievement(const engine::Json &achievements, BackendCodeCallback callback, bool needWait = true);
	static void UpdateSkin(const std::string &key, BackendCodeCallback callback);
	static void TryGetCoupon(const std::string &coupon,
	                         BackendValueCallback callback); // 1 no such word, 2 used already
};

struct Global_InventoryHelper {
	static void LoadCatalog(CatalogType type, std::function<void(bool, const CatalogItems &)> onComplete);
	static void LoadInventory(std::function<void(bool, const Data_Inventory *)> onComplete);
	static void PurchaseItem(const CatalogItem &item, BackendActionCallback onComplete);
};

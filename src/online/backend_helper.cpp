/*
 * Translates what the game wants from the backend into operation names and JSON parameters, and
 * the answers back into game types. Requests made with Once are tried a single time without an
 * overlay; the others are BackendCalls that repeat and, unless told otherwise, show it. Where a
 * network event is passed, BackendCall sorts the outcome and the callback hears only agreed
 * answers. Elsewhere Tell and Reading fit the caller's callback to BackendCall::OnEnd, so that it
 * also hears of failures, and refusals reach it as an error code where its signature has room for
 * one.
 */
#include "online/backend_helper.h"

#include "account/achievements.h"
#include "account/collection.h"
#include "account/events.h"
#include "account/inventory.h"
#include "account/user_data.h"
#include "core/constants.h"
#include "core/tables/key.h"
#include "engine/chance.h"
#include "engine/log.h"
#include "engine/storage/player_data.h"
#include "online/backend_call.h"
#include "online/backend_key.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <random>

using engine::Json;
using Backend = Global_BackendHelper;
using Network = Global_NetworkHelper;
using Wait = Ref<WaitForNetworkEvent>;

// A null value that callbacks get by reference when there is nothing to show. Being static, it
// outlives every call it is handed to.
static const Json none;

// Makes a new object each time, so a caller such as StuffGachaCall can add its own parameters to
// it.
static Json Version() { return {{"Version", CONST::VERSION}}; }

// For requests whose first failure should go straight to the caller. Nothing is repeated, and no
// overlay covers the screen while the answer is awaited.
static BackendCall Once(std::string operation, Json parameters)
{
	return {
	    .operation = std::move(operation), .parameters = std::move(parameters), .needWait = false, .repeated = false};
}

// --- what callbacks are told

static BackendCall::OnEnd Tell(BackendErrorCallback callback)
{
	// Hands on both pointers, so the caller can look at the error's code. They are borrowed for
	// the length of the call; whoever needs the contents later has to copy them.
	return [callback = std::move(callback)](const Json *answer, const BackendError *error) {
		if(callback)
			callback(answer, error);
	};
}

// With a log line for an answer that came.
static BackendCall::OnEnd Tell(BackendActionCallback callback, std::string line = {})
{
	// The answer pointer becomes the bool, so true means that an answer came, even one that
	// carries an errorCode. Callers who must notice a refusal need the overload with a code.
	return [callback = std::move(callback), line = std::move(line)](const Json *answer, const BackendError *) {
		if(callback)
			callback(answer);
		if(answer && !line.empty())
			engine::Log(line);
	};
}

static BackendCall::OnEnd Tell(BackendCodeCallback callback, std::string line = {})
{
	// Gives the caller three cases: (true, 0) when the backend agreed, (true, 3) when it refused
	// with errorCode 3, and (false, -1) when no answer came at all.
	return [callback = std::move(callback), line = std::move(line)](const Json *answer, const BackendError *) {
		if(callback)
			callback(answer, answer ? JsonObjectExtension::GetInt(*answer, "errorCode") : -1);
		if(answer && !line.empty())
			engine::Log(line);
	};
}

static BackendCall::OnEnd Tell(BackendValueCallback callback, std::string member, std::string line)
{
	// The callback is called without a test here, so it must be set. A refusal also arrives as
	// true, which is why the code has to be looked at before the value.
	return [callback = std::move(callback), member = std::move(member), line = std::move(line)](const Json *answer,
	                                                                                            const BackendError *) {
		if(!answer)
			return callback(false, -1, -1);
		const int value = JsonObjectExtension::GetInt(*answer, member);
		callback(true, JsonObjectExtension::GetInt(*answer, "errorCode"), value);
		engine::Log(line + std::to_string(value));
	};
}

static BackendCall::OnEnd Tell(BackendJsonCallback callback, std::string member)
{
	return [callback = std::move(callback), member = std::move(member)](const Json *answer, const BackendError *) {
		if(!callback)
			return;
		if(!answer)
			return callback(false, -1, none);
		// A member the answer lacks is handed over as null, not as a failure. Both branches are
		// const lvalues, so the callback gets a reference into the answer or to none, and nothing
		// is copied.
		const auto found = answer->find(member);
		callback(true, JsonObjectExtension::GetInt(*answer, "errorCode"), found == answer->end() ? none : *found);
	};
}

// Reads a value out of the answer, with a log line for one. What can't be read is as good as none.
template <class Value, class Read, class Callback>
static BackendCall::OnEnd Reading(Read read, Callback callback, std::string line = {})
{
	// Turns no answer and an answer that read throws on into the same outcome: false with a
	// default Value. So read may use at() freely and let a missing member throw, but Value needs a
	// default constructor.
	return [read, callback = std::move(callback), line = std::move(line)](const Json *answer, const BackendError *) {
		std::optional<Value> value;
		try {
			if(answer)
				value = read(*answer);
		} catch(const std::exception &failure) {
			engine::LogException(failure);
		}
		// Called outside the try block, so an exception from the callback isn't mistaken for an
		// unreadable answer. The value is a temporary; pointers and references to it end with the
		// call.
		callback(value.has_value(), value ? *value : Value());
		if(value && !line.empty())
			engine::Log(line);
	};
}

// --- signing in

// The same from the first start of the game on. It is kept in two places: a guest who lost it would be somebody new.
static std::string DeviceID()
{
	// The copy in the store wins over the one in the credentials, and a new id is made only if
	// neither gives one. Both places are then brought to the same id before it is returned for the
	// login.
	static constexpr const char *name = "_deviceid";
	const std::optional<std::string> here = engine::Store().GetText(name), there = engine::Credentials().Get(name);
	std::string id = here.value_or(there.value_or(""));
	if(id.empty()) {
		std::random_device chance;
		// 32 hexadecimal digits of 4 bits each make 128 random bits, enough for two devices not to
		// draw the same id.
		while(id.size() < 32)
			id += "0123456789abcdef"[chance() % 16];
	}
	// An optional without a value differs from every string, so a copy that was lost is written
	// again from the other place, and one that already matches is left alone.
	if(there != id)
		engine::Credentials().Put(name, id);
	if(here != id) {
		engine::Store().SetText(name, id);
		engine::Store().Flush();
	}
	return id;
}

void Backend::TryLogin_Guest(BackendErrorCallback callback)
{
	// CreateAccount asks for a new account if the device has none yet, so the first start needs no
	// separate registration.
	Once("LoginWithDevice", {{"DeviceId", DeviceID()}, {"CreateAccount", true}}).Send(Tell(std::move(callback)));
}
void Backend::TryLogin_Backend(const std::string &id, const std::string &secret, OnToken callback)
{
	Once("LoginWithPassword", {{"Username", id}, {"Password", secret}})
	    .Send([callback = std::move(callback)](const Json *answer, const BackendError *error) {
		    // An answer without a Token gives an empty string and a null error, so the caller has
		    // to test the token and not only the error. The callback must be set.
		    callback(answer ? JsonObjectExtension::GetString(*answer, "Token").value_or("") : "", error);
	    });
}
void Backend::TryLogin_GameService(const std::string &authCode, BackendErrorCallback callback)
{
	Once("LoginWithGameService", {{"ServerAuthCode", authCode}, {"CreateAccount", true}})
	    .Send(Tell(std::move(callback)));
}
void Backend::LinkGameServiceAccount(const std::string &authCode, BackendActionCallback callback)
{
	Once("LinkGameService", {{"ServerAuthCode", authCode}, {"ForceLink", true}}).Send(Tell(std::move(callback)));
}
void Backend::UnlinkGameServiceAccount(BackendActionCallback callback)
{
	Once("UnlinkGameService", Json::object()).Send(Tell(std::move(callback)));
}
void Backend::UnlinkGuestAccount(BackendActionCallback callback)
{
	Once("UnlinkDevice", Json::object()).Send(Tell(std::move(callback)));
}
void Backend::LinkBackendAccount(const std::string &id, const std::string &pw, BackendErrorCallback callback)
{
	// The error itself is passed on, not just a failure, so the caller can tell by its code what
	// was wrong with the id or the password.
	Once("AddUsernamePassword", {{"Username", id}, {"Password", pw}}).Send(Tell(std::move(callback)));
}

void Backend::UpdateUserNickName(const std::string &nickName, BackendActionCallback callback)
{
	Once("UpdateDisplayName", {{"DisplayName", nickName}})
	    .Send([callback = std::move(callback)](const Json *answer, const BackendError *error) {
		    // The name is taken from the answer and not from nickName, so the game shows what the
		    // backend stored. BackendCall passes exactly one of the two pointers, hence error can
		    // be used in the else branch. The account is refreshed before the callback, which may
		    // already read it.
		    if(answer)
			    Global_UserData::OnRefreshNickName(JsonObjectExtension::GetString(*answer, "DisplayName").value_or(""));
		    else
			    engine::Log("닉네임 업데이트 실패 : " + error->message);
		    if(callback)
			    callback(answer);
	    });
}

void Backend::LoadAccountInfo(BackendActionCallback callback)
{
	const auto read = [](const Json &answer) { return Data_AccountInfo(answer.at("AccountInfo")); };
	// The Value is an optional so that Reading can make an empty one on failure without
	// Data_AccountInfo having a default constructor. On success the inner optional is always
	// filled, which makes the *info below valid.
	Once("GetAccountInfo", Json::object())
	    .Send(
	        Reading<std::optional<Data_AccountInfo>>(read, [callback = std::move(callback)](bool isSuccess, auto info) {
		        if(isSuccess)
			        Global_UserData::OnRefreshAccountInfo(std::move(*info));
		        if(callback)
			        callback(isSuccess);
	        }));
}

// --- user data and statistics

static std::optional<std::string> ReadUserData(const Json &answer, const std::string &key)
{
	// Two kinds of missing are kept apart: a key without a value gives nullopt, while an answer
	// without Data throws. Callers therefore run it inside Reading or inside the guarded onAnswer
	// of BackendCall.
	return JsonObjectExtension::GetString(answer.at("Data"), key);
}

static Json KeysOf(const std::string &playerId, const std::vector<std::string> &keys)
{
	// An empty playerId stands for the signed-in player; PlayerId is then left out instead of
	// being sent empty.
	Json parameters = {{"Keys", keys}};
	if(!playerId.empty())
		parameters["PlayerId"] = playerId;
	return parameters;
}

static Json OneStatistic(const std::string &key, int value)
{
	// The innermost braces make one object and the pair around them a list with that object in it:
	// {"Statistics": [{"StatisticName": key, "Value": 5}]}. With one pair less, Statistics would
	// be an object and no list.
	return {{"Statistics", {{{"StatisticName", key}, {"Value", value}}}}};
}

void Backend::LoadSingleUserData(const std::string &key, OnUserData callback, Wait networkEvent)
{
	// Runs only for an answer the backend agreed to. Without one, or if Data is missing, the
	// callback hears nothing and the failure shows in networkEvent alone;
	// Network::LoadSingleUserData is the variant that reports failures to its callback.
	const auto read = [key, callback = std::move(callback)](const Json &answer) {
		callback(ReadUserData(answer, key));
	};
	BackendCall{"GetUserData", KeysOf("", {key})}.Send(read, std::move(networkEvent));
}

void Backend::UpdateUserData(const std::string &key, const std::string &value, BackendResultCallback callback,
                             Wait networkEvent, bool needWait)
{
	// {{key, value}} makes an object with one member, {key: value}. Public permission goes with
	// Network::LoadSingleUserData, which asks for values by the id of a player.
	BackendCall{"UpdateUserData", {{"Data", {{key, value}}}, {"Permission", "Public"}}, needWait}.Send(
	    std::move(callback), std::move(networkEvent));
}

void Backend::DeleteUserData(const std::string &key, BackendResultCallback callback, Wait networkEvent, bool needWait)
{
	BackendCall{"deleteUserData", {{"Key", key}}, needWait}.Send(std::move(callback), std::move(networkEvent));
}

void Backend::UpdateStatistics(const std::string &key, int value, BackendActionCallback callback)
{
	// The type of the callback chooses between the overloads, and with it the behaviour: this one
	// is tried once and unseen, the one with a network event is repeated.
	Once("UpdatePlayerStatistics", OneStatistic(key, value)).Send(Tell(std::move(callback)));
}

void Backend::UpdateStatistics(const std::string &key, int value, BackendResultCallback callback, Wait networkEvent,
                               bool needWait)
{
	BackendCall{"UpdatePlayerStatistics", OneStatistic(key, value), needWait}.Send(std::move(callback),
	                                                                               std::move(networkEvent));
}

// --- what the game is told at its start

static CatalogItems ReadCatalog(const Json &answer)
{
	// Throws if Catalog is missing or an item can't be read, so a catalog arrives whole or not at
	// all. Backend::LoadCatalog leaves the exception to BackendCall,
	// Global_InventoryHelper::LoadCatalog to Reading.
	CatalogItems items;
	for(const Json &item : answer.at("Catalog"))
		items.push_back(new CatalogItem(item));
	return items;
}

void Backend::LoadTitleData(std::function<void(bool isSuccess, const Json &data)> callback)
{
	// The lambda returns a copy of Data, so the value doesn't depend on the answer's lifetime. On
	// failure the callback gets false and a null value.
	Once("GetTitleData", Json::object())
	    .Send(Reading<Json>([](const Json &answer) { return answer.at("Data"); }, std::move(callback)));
}

void Backend::LoadCatalogVersionData(BackendResultCallback callback, Wait networkEvent)
{
	BackendCall{"getCatalogData", Version()}.Send(std::move(callback), std::move(networkEvent));
}

void Backend::LoadCatalog(const std::string &version, std::function<void(const CatalogItems &items)> callback,
                          Wait networkEvent)
{
	const auto read = [callback = std::move(callback)](const Json &answer) { callback(ReadCatalog(answer)); };
	BackendCall{"GetCatalogItems", {{"CatalogVersion", version}}}.Send(read, std::move(networkEvent));
}

void Backend::CheckChickenArchive(BackendResultCallback callback, Wait networkEvent)
{
	BackendCall{"checkChickenArchive", Json::object()}.Send(std::move(callback), std::move(networkEvent));
}
void Backend::CheckUnlockArchive(BackendResultCallback callback, Wait networkEvent)
{
	BackendCall{"checkUnlockArchive", Json::object()}.Send(std::move(callback), std::move(networkEvent));
}
void Backend::CheckCreditRequestNeeded(BackendResultCallback callback, Wait networkEvent, bool needWait)
{
	BackendCall{"checkCreditRequestNeeded", Json::object(), needWait}.Send(std::move(callback),
	                                                                       std::move(networkEvent));
}

// --- runs

void Network::TryEnterCampaign(std::optional<ArtifactID> startArtifact, std::optional<ConsumableID> startConsumable,
                               bool masterKeyUse, bool isRank, BackendCodeCallback callback)
{
	// An artifact that needs no check by the backend is sent as if none had been chosen, so a null
	// selectedArtifact doesn't mean that the run starts without one.
	if(startArtifact && KeyExtension::Is서버체크필요없는유물(*startArtifact))
		startArtifact.reset();
	// Generic because the two ids differ in type. An empty optional becomes an explicit null, so
	// both members are present in every request.
	const auto key = [](const auto &id) { return id ? Json(Key::GetKey(*id)) : Json(); };
	// Repeated if no answer comes, always with the stamp of the first try, so that a lost answer
	// doesn't make the player enter twice.
	BackendCall{"tryEnterCampaignV7",
	            {{"selectedArtifact", key(startArtifact)},
	             {"selectedConsumable", key(startConsumable)},
	             {"isMasterKey", masterKeyUse},
	             {"isRank", isRank}}}
	    .Send([callback = std::move(callback)](const Json *answer, const BackendError *) {
		    const int code = answer ? JsonObjectExtension::GetInt(*answer, "errorCode") : -1;
		    callback(answer, code);
		    if(answer)
			    engine::Log("[Network] 캠페인 입장 성공 (ErrorCode : " + std::to_string(code) + ")");
	    });
}

void Network::OnNextFloor(int floor, BackendCodeCallback callback)
{
	BackendCall{"onNextFloorV5", {{"Floor", floor}}}.Send(
	    Tell(std::move(callback), "[Network] 다음 층 관련 네트워크 작업 완료"));
}

void Backend::OnCampaignEnd(const Json &record, BackendResultCallback callback, Wait networkEvent)
{
	// The records are gathered once, when the call is made. Later tries send the same state, even
	// if the account has changed in the meantime.
	BackendCall{"onCampaignEndV15",
	            {{"Record", {{"CampaignData", record}, {"UserData", Global_UserData::GetUserRecord()}}},
	             {"Achievement", Global_UserData::업적::GetUserRecord()},
	             {"Collection_Artifact", Global_UserData::도감::GetUserRecord_Artifact()},
	             {"Collection_Consumable", Global_UserData::도감::GetUserRecord_Consumable()}}}
	    .Send(std::move(callback), std::move(networkEvent));
}

// --- draws

void Network::StuffGachaCall(int count, bool ticketUsed,
                             std::function<void(bool, int errorCode, const std::vector<std::string> &)> callback)
{
	Json parameters = Version();
	parameters["Count"] = count;
	parameters["TicketUsed"] = ticketUsed;
	BackendCall{"tryStuffGachaV5", parameters}.Send(Tell(
	    BackendJsonCallback([count, callback = std::move(callback)](bool isSuccess, int errorCode, const Json &result) {
		    std::vector<std::string> drawn;
		    // Entries that are strings are taken as they are, since JsonText would write them as
		    // JSON; anything else is kept as its JSON text. After a failure or without a result
		    // the loop runs over null, which has no elements, and drawn stays empty.
		    for(const Json &each : result)
			    drawn.push_back(each.is_string() ? each.get<std::string>() : engine::JsonText(each));
		    callback(isSuccess, errorCode, drawn);
		    if(isSuccess)
			    engine::Log("재화 가챠 " + std::to_string(count) + "회 성공");
	    }),
	    "result"));
}

void Backend::UnlockGacha_Call(BackendResultCallback callback, Wait networkEvent)
{
	BackendCall{"tryUnlockGachaV2", Version()}.Send(std::move(callback), std::move(networkEvent));
}
void Backend::UnlockGacha_Select(int index, BackendJsonCallback callback)
{
	// Sent once, so a failed choice comes back to the caller at once as (false, -1, null), and
	// asking again is up to them.
	Once("chooseUnlockGachaV2", {{"index", index}}).Send(Tell(std::move(callback), "data"));
}
void Backend::CheckUnlockGachaBuffer(
    std::function<void(bool isSuccess, int errorCode, const std::optional<std::string> &buffer)> callback)
{
	Once("getUnlockGachaBuffer", Json::object())
	    .Send([callback = std::move(callback)](const Json *answer, const BackendError *) {
		    if(!answer)
			    return callback(false, -1, std::nullopt);
		    // An answer without a buffer is a success with nullopt, which differs from the failure
		    // above by its true and by its code.
		    callback(true, JsonObjectExtension::GetInt(*answer, "errorCode"),
		             JsonObjectExtension::GetString(*answer, "buffer"));
	    });
}
void Backend::GetUnlockData(BackendResultCallback callback, Wait networkEvent)
{
	BackendCall{"getUnlockDataV2", Version()}.Send(std::move(callback), std::move(networkEvent));
}
void Backend::ProfileGacha_Call(BackendResultCallback callback, Wait networkEvent)
{
	BackendCall{"tryProfileGacha", Version()}.Send(std::move(callback), std::move(networkEvent));
}

// --- letters

void Backend::GetUserMailData(BackendResultCallback callback, Wait networkEvent)
{
	// As with the other letter requests, a refusal never reaches the callback. Its code goes to
	// networkEvent, so a caller who passes none doesn't learn of it.
	BackendCall{"getMailData", Json::object()}.Send(std::move(callback), std::move(networkEvent));
}
void Backend::GetMailRewards(int index, BackendResultCallback callback, Wait networkEvent)
{
	BackendCall{"getMailRewardsV2", {{"Index", index}, {"Version", CONST::VERSION}}}.Send(std::move(callback),
	                                                                                      std::move(networkEvent));
}
void Backend::RemoveMail(int index, BackendResultCallback callback, Wait networkEvent)
{
	BackendCall{"removeMail", {{"Index", index}}}.Send(std::move(callback), std::move(networkEvent));
}
void Backend::SendMail(const std::string &title, const std::string &content, const std::vector<std::string> &rewards,
                       BackendResultCallback callback, Wait networkEvent)
{
	BackendCall{"sendMail", {{"Title", title}, {"Content", content}, {"Rewards", rewards}}}.Send(
	    std::move(callback), std::move(networkEvent));
}

// --- what the player wears, and the rest

void Backend::UpdateIcon(const std::string &key, BackendResultCallback callback, Wait networkEvent)
{
	BackendCall{"updateIcon", {{"icon", key}}}.Send(std::move(callback), std::move(networkEvent));
}
void Backend::UpdateFrame(const std::string &key, BackendResultCallback callback, Wait networkEvent)
{
	BackendCall{"updateFrame", {{"frame", key}}}.Send(std::move(callback), std::move(networkEvent));
}
void Backend::UpdateFrameEffect(const std::string &key, BackendResultCallback callback, Wait networkEvent)
{
	BackendCall{"updateFrameEffect", {{"frameEffect", key}}}.Send(std::move(callback), std::move(networkEvent));
}

void Backend::CallEventAction(const std::string &eventName, BackendJsonCallback callback)
{
	// The name becomes part of the operation, so only events with a page get that far. For others
	// the callback is called before this method returns, not in a later frame as with a request
	// that was sent.
	if(!Data_Event::HasPage(eventName))
		return callback(false, -1, none);
	Once("callEventAction_" + eventName, Version()).Send(Tell(std::move(callback), "result"));
}

void Backend::ExchangeItem(const std::string &fromID, const std::string &toID, int exchangeCount,
                           BackendCodeCallback callback)
{
	// Not repeated. (false, -1) says only that no answer came, not whether the exchange took
	// place, so the inventory should be loaded again before it is shown.
	Once("exchangeItem", {{"Version", CONST::VERSION}, {"FromID", fromID}, {"ToID", toID}, {"Count", exchangeCount}})
	    .Send(Tell(std::move(callback)));
}

void Backend::WritePlayerEvent(const std::string &eventName, const Json &body, BackendResultCallback callback,
                               Wait networkEvent, bool needWait)
{
	BackendCall{"WritePlayerEvent", {{"EventName", eventName}, {"Body", body}}, needWait}.Send(std::move(callback),
	                                                                                           std::move(networkEvent));
}

// --- with several tries

void Network::LoadRankingData(const std::string &leaderBoardName, bool isMyRankMode, int count,
                              std::function<void(bool, const std::vector<Ref<PlayerLeaderboardEntry>> &)> callback)
{
	// Position 0 is the top of the board. Around the player there is no fixed start, so the
	// parameter is left out and only the number of entries is sent.
	Json parameters = {{"StatisticName", leaderBoardName}, {"MaxResultsCount", count}};
	if(!isMyRankMode)
		parameters["StartPosition"] = 0;
	using Entries = std::vector<Ref<PlayerLeaderboardEntry>>;
	// An answer without a Leaderboard throws and is reported as a failure, whereas an empty board
	// is a success with no entries.
	const auto read = [](const Json &answer) {
		Entries entries;
		for(const Json &entry : answer.at("Leaderboard"))
			entries.push_back(new PlayerLeaderboardEntry(entry));
		return entries;
	};
	BackendCall{isMyRankMode ? "GetLeaderboardAroundPlayer" : "GetLeaderboard", parameters}.Send(
	    Reading<Entries>(read, std::move(callback)));
}

void Network::LoadSingleUserData(const std::string &playerId, const std::string &key,
                                 std::function<void(bool, const std::optional<std::string> &value)> callback)
{
	// A key that was never written comes back as true with nullopt. False is left for requests
	// without an answer and answers without Data, so a caller can tell a new player from a bad
	// connection.
	BackendCall{"GetUserData", KeysOf(playerId, {key})}.Send(Reading<std::optional<std::string>>(
	    [key](const Json &answer) { return std::optional(ReadUserData(answer, key)); }, std::move(callback)));
}

void Network::LoadMultipleUserData(const std::string &playerId, const std::vector<std::string> &keys,
                                   std::function<void(bool, const Json &textsByKey)> callback)
{
	BackendCall{"GetUserData", KeysOf(playerId, keys)}.Send(
	    Reading<Json>([](const Json &answer) { return answer.at("Data"); }, std::move(callback)));
}

void Network::LoadStatistics(const std::string &key, std::function<void(bool, int value)> callback, int byDefault)
{
	// A statistic that was never set comes as an empty list and counts as read. With byDefault
	// 1000, an empty list gives (true, 1000) and a Value of 1200 gives (true, 1200).
	const auto read = [byDefault](const Json &answer) {
		const Json &statistics = answer.at("Statistics");
		return statistics.empty() ? byDefault : statistics.at(0).at("Value").get<int>();
	};
	// Reading would report a failure with the default int, 0, which could be a real value; the
	// callback in between replaces it with -1. byDefault isn't used for failures.
	BackendCall{"GetPlayerStatistics", {{"StatisticNames", {key}}}}.Send(Reading<int>(
	    read,
	    [callback = std::move(callback)](bool isSuccess, int value) { callback(isSuccess, isSuccess ? value : -1); },
	    key + " 스태티스틱스 로드 성공"));
}

void Network::UpdateStatistics(const std::string &key, int value, BackendActionCallback callback)
{
	// Unlike the overload of Backend with the same callback type, this one is repeated and shows
	// the overlay.
	BackendCall{"UpdatePlayerStatistics", OneStatistic(key, value)}.Send(
	    Tell(std::move(callback), key + " 스태티스틱스 업데이트 성공"));
}

void Network::LoadPlayerStatistics(std::function<void(bool, int errorCode, const StatisticGroups &)> callback)
{
	BackendCall{"getStatisticsV3", Json::object()}.Send(
	    Tell(BackendJsonCallback([callback = std::move(callback)](bool isSuccess, int errorCode, const Json &groups) {
		         StatisticGroups read;
		         // read[group] comes before the test, so all three groups exist in the result even
		         // if the answer lacks them or there is none, and callers can look them up without
		         // checking. If a name occurs twice in a group, the later value stays.
		         for(const char *group : {"UserStatistics", "WarriorStatistics", "MageStatistics"})
			         if(auto &values = read[group]; groups.contains(group))
				         for(const Json &each : groups.at(group))
					         values[JsonObjectExtension::GetString(each, "StatisticName").value_or("")] =
					             JsonObjectExtension::GetInt(each, "Value");
		         callback(isSuccess, errorCode, read);
		         if(isSuccess)
			         engine::Log("플레이어 통계 로드 성공");
	         }),
	         "statistics"));
}

void Network::TryAttendance(BackendValueCallback callback)
{
	// The callback gets userDate as its value, or -1 for both numbers without an answer. It must
	// be set, as this Tell doesn't test it.
	BackendCall{"tryAttendanceV3", Version()}.Send(Tell(std::move(callback), "userDate", "[Network] 출석 성공 : "));
}

void Network::ReceiveAchievement(int id, BackendCodeCallback callback)
{
	BackendCall{"getAchievementReward", {{"Key", Key::Make("ACHIEVEMENT", id)}}}.Send(
	    Tell(std::move(callback), "[Network] 업적 보상 지급 성공 : ACHIEVEMENT_" + std::to_string(id)));
}

void Network::UpdateAchievement(const Json &achievements, BackendCodeCallback callback, bool needWait)
{
	BackendCall{"updateAchievement", {{"achievement", achievements}}, needWait}.Send(
	    Tell(std::move(callback), "[Network] 업적 업데이트 완료"));
}

void Network::UpdateSkin(const std::string &key, BackendCodeCallback callback)
{
	BackendCall{"updateSkin", {{"skin", key}}}.Send(Tell(std::move(callback), "[Network] 스킨 업데이트 성공 : " + key));
}

void Network::TryGetCoupon(const std::string &coupon, BackendValueCallback callback)
{
	// Tell appends the couponCode to this line, so coupon AB with code 2 is logged as "쿠폰 : AB, 결과
	// : 2".
	BackendCall{"getCouponRewardV2", {{"Coupon", coupon}, {"Version", CONST::VERSION}}}.Send(
	    Tell(std::move(callback), "couponCode", "[Network] 쿠폰 : " + coupon + ", 결과 : "));
}

// --- catalogs, the inventory and purchases

void Global_InventoryHelper::LoadCatalog(CatalogType type, std::function<void(bool, const CatalogItems &)> onComplete)
{
	// The key serves as CatalogVersion and in the log line, which is written only if the whole
	// catalog could be read.
	const std::string name = BackendKey::GetCatalogKey(type);
	BackendCall{"GetCatalogItems", {{"CatalogVersion", name}}}.Send(
	    Reading<CatalogItems>(ReadCatalog, std::move(onComplete), "[Network] " + name + " 카탈로그 로드 성공"));
}

void Global_InventoryHelper::LoadInventory(std::function<void(bool, const Data_Inventory *)> onComplete)
{
	const auto read = [](const Json &answer) {
		Data_Inventory inventory;
		for(const Json &item : answer.at("Inventory")) {
			// Items that aren't used up have no RemainingUses. They get an empty optional, so they
			// can't be confused with an item that has 0 uses left.
			const auto uses = item.find("RemainingUses");
			inventory.AddItem({item.at("ItemInstanceId"), item.at("ItemId"),
			                   uses == item.end() ? std::optional<int>() : uses->get<int>()});
		}
		// Currencies come as an object from code to balance. If it is missing, at() throws and the
		// whole inventory counts as not loaded, even though the items were read.
		for(const auto &[code, balance] : answer.at("VirtualCurrency").items())
			inventory.AddCurrencyAmount(BackendKey::GetCurrencyType(code), balance);
		return inventory;
	};
	BackendCall{"GetUserInventory", Json::object()}.Send(Reading<Data_Inventory>(
	    read,
	    [onComplete = std::move(onComplete)](bool isSuccess, const Data_Inventory &inventory) {
		    // Null instead of an empty inventory, so a failed load doesn't look like a player who
		    // owns nothing. The pointer is valid only during the call; to keep the inventory, copy
		    // it.
		    onComplete(isSuccess, isSuccess ? &inventory : nullptr);
	    },
	    "[Network] 인벤토리 로드 성공"));
}

void Global_InventoryHelper::PurchaseItem(const CatalogItem &item, BackendActionCallback onComplete)
{
	const CatalogItem::Amounts::value_type *price = item.Price();
	// Without a price there is nothing to ask the backend for. onComplete then hears false before
	// this method returns, and no request goes out.
	if(!price)
		return onComplete(false);
	// Repeats share one stamp, so a purchase whose answer got lost is carried out once. True means
	// that an answer came; this callback has no room for a code.
	BackendCall{"PurchaseItem",
	            {{"CatalogVersion", item.catalogVersion},
	             {"ItemId", item.id},
	             {"VirtualCurrency", price->first},
	             {"Price", price->second}}}
	    .Send(Tell(std::move(onComplete), "[Network] 소모품 구매 성공 : " + item.id));
}

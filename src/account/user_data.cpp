/*
 * Holds the signed-in account, sends out the requests that fill the parts of the player's data,
 * and takes the player out again. The account has to be there first, through OnRefreshAccountInfo.
 * Then comes the data shared by all players, whose catalog versions the shop needs, and then
 * LoadUserData, which hands each part an event of its own under the caller's. The answers come
 * through callbacks, so a value keeps its former content until its answer is in.
 */
#include "account/user_data.h"

#include "account/achievements.h"
#include "account/attendance.h"
#include "account/campaigns.h"
#include "account/collection.h"
#include "account/events.h"
#include "account/inventory.h"
#include "account/messages.h"
#include "account/of_player.h"
#include "account/profile.h"
#include "account/shop.h"
#include "campaign/account.h"
#include "campaign/campaign.h"
#include "core/constants.h"
#include "core/failures.h"
#include "core/format.h"
#include "core/ids/campaign_mode.h"
#include "core/ids/scene_type.h"
#include "core/local_save.h"
#include "core/scene_manager.h"
#include "core/ui_event_id.h"
#include "engine/failure.h"
#include "engine/parse.h"
#include "online/backend_helper.h"
#include "online/sign_in.h"
#include "run/run_steps.h"
#include "run/world_scene.h"

#include <nlohmann/json.hpp>

#include <ctime>

using engine::Json;
using Wait = Ref<WaitForNetworkEvent>;
using UI = Global_UIEventSystem;

// A missing key throws here, so an account is either read whole or not made at all.
Data_AccountInfo::Data_AccountInfo(const Json &info)
    : id(info.at("Id")), titleId(info.at("TitleId")), displayName(info.at("DisplayName")),
      userName(info.at("UserName")), created(info.at("Created")), hasDevice(info.at("HasDevice")),
      hasGameService(info.at("HasGameService"))
{
}

static std::optional<Data_AccountInfo> account;
// The values that go with the account are registered with OfPlayer, whose ForgetAll
// ResetAccountInfo calls. userDate isn't among them, as it counts the days of this device.
static const OfPlayer profile(account, Global_UserData::튜토리얼클리어, Global_UserData::최고난이도,
                              Global_UserData::accountDate, Global_UserData::크레딧수집필요);

// Throws when nobody is signed in, so callers check 로그인됨 first. The texts handed out below are
// references into this account, not copies: the next OnRefreshAccountInfo changes what they show.
static const Data_AccountInfo &Account() { return account ? *account : throw TarselException("nobody is signed in"); }

bool Global_UserData::로그인됨() { return account.has_value(); }
const std::string &Global_UserData::닉네임() { return Account().displayName; }
bool Global_UserData::닉네임설정됨() { return !Account().displayName.empty(); }
const std::string &Global_UserData::계정ID() { return Account().id; }
const std::string &Global_UserData::타이틀ID() { return Account().titleId; }
bool Global_UserData::게스트로그인정보있음() { return Account().hasDevice; }
bool Global_UserData::게임서비스연동됨() { return Account().hasGameService; }
bool Global_UserData::계정생성됨() { return !Account().userName.empty(); }

void Global_UserData::OnRefreshAccountInfo(Data_AccountInfo info)
{
	account = std::move(info);
	CampaignAccount::Instance = 캠페인::ForRuns();
	engine::Log("타이틀 아이디 : " + account->titleId);
	engine::Log("디스플레이 네임 : " + account->displayName);
}
void Global_UserData::OnRefreshNickName(const std::string &nickName)
{
	// A new name that arrives when nobody is signed in is dropped.
	if(account)
		account->displayName = nickName;
}
void Global_UserData::ResetAccountInfo()
{
	업적::Forget(); // they listen to the run
	CampaignAccount::Instance = CampaignAccount::Nobody;
	OfPlayer::ForgetAll();
}

// --- loading

void Global_UserData::Async_Load게임고정데이터(Wait networkEvent)
{
	Global_BackendHelper::LoadTitleData([titleEvent = SubEventOf(networkEvent)](bool isSuccess, const Json &data) {
		TellWhen(titleEvent, isSuccess, [&data] {
			// Throws for a key that is missing or isn't text. The lines run in order, so those
			// before the bad key have taken effect and those after it haven't.
			const auto text = [&data](const char *key) { return data.at(key).get<std::string>(); };
			서버상태 = text("ServerState");
			서버버전 = text("Version");
			이벤트::OnLoad게임고정데이터(text("Events"));
			공지::OnLoad게임고정데이터(text("Notice"));
			캠페인::유물관리::OnLoad게임고정데이터(text("GlobalBan"));
		});
	});
	Global_BackendHelper::LoadCatalogVersionData(
	    [](const Json &result) { 카탈로그::OnLoad게임고정데이터(result.at("catalogVersion")); },
	    SubEventOf(networkEvent));
}

void Global_UserData::LoadUserData(Wait networkEvent)
{
	Global_NetworkHelper::LoadStatistics("TutorialClear",
	                                     [event = SubEventOf(networkEvent)](bool isSuccess, int value) {
		                                     // Only the value 1 counts as cleared; any other sets
		                                     // it to false.
		                                     TellWhen(event, isSuccess, [value] { 튜토리얼클리어 = value == 1; });
	                                     });
	// A further part joins the load by being added to this list. It has to be a function that
	// takes just the event, as the list holds pointers of a single type.
	for(const auto load :
	    {LoadHighDifficulty, CheckCreditRequestNeeded, 프로필::OnLoadUserData, 인벤토리::OnLoadUserData,
	     캐시샵::OnLoadUserData, 캠페인::OnLoadUserData, 출석::OnLoadUserData, 업적::OnLoadUserData,
	     도감::OnLoadUserData, 이벤트::OnLoadUserData, 우편::OnLoadUserData})
		load(SubEventOf(networkEvent));
	// Runs without waiting for the answers above, since it needs only the account and what is
	// saved on the device.
	UpdateDate();
}

void Global_UserData::OnLoadUserDataComplete()
{
	인벤토리::LoadPetArtifactCatalog();
	이벤트::OnLoadUserDataComplete();
}

void Global_UserData::LoadHighDifficulty(Wait networkEvent)
{
	// The -1 at the end is the value that 최고난이도 has before the first clear.
	Global_NetworkHelper::LoadStatistics(
	    "HighDifficulty",
	    [networkEvent](bool isSuccess, int value) {
		    TellWhen(networkEvent, isSuccess, [value] { 최고난이도 = value; });
	    },
	    -1);
}

void Global_UserData::CheckCreditRequestNeeded(Wait networkEvent)
{
	Global_BackendHelper::CheckCreditRequestNeeded(
	    [](const Json &result) { 크레딧수집필요 = JsonObjectExtension::GetBool(result, "result"); }, networkEvent,
	    true);
}

void Global_UserData::UpdateDate()
{
	const std::time_t now = std::time(nullptr);
	// The result lies in a buffer that the next call of localtime may overwrite, so the text is
	// made from it right away.
	const std::tm &date = *std::localtime(&now);
	const std::string today = Format("{0},{1},{2}", date.tm_year + 1900, date.tm_mon + 1, date.tm_mday);
	userDate = engine::ParseNumber<int>(Global_LocalSaveLoadHelper::LoadUserDate()).value_or(0);
	// Counts a day once: a second load on the same day finds today's text already saved and leaves
	// the number as it is.
	if(today != Global_LocalSaveLoadHelper::LoadRecentDate())
		++userDate;
	// Counts full spans of 86400 seconds from the creation, not calendar days. An account 90000
	// seconds old gives 1 + 1 = 2, and the number changes at the hour at which the account was
	// made.
	accountDate = account ? static_cast<int>((now - account->created) / 86400) + 1 : 0;
	Global_LocalSaveLoadHelper::SaveDate(today, std::to_string(userDate));
}

Json Global_UserData::GetUserRecord()
{
	// Works without an account too; the name is then empty.
	return {{"DisplayName", account ? account->displayName : ""},
	        {"UserDate", userDate},
	        {"AccountDate", accountDate},
	        {"Version", CONST::VERSION}};
}

void Global_UserData::ForgetLogin()
{
	Global_LocalSaveLoadHelper::DeleteRecentLoginInfo();
	// signOut can be unset, and calling it then would fail.
	if(GameService::signOut)
		GameService::signOut();
}

void Global_UserData::LogOut()
{
	if(Global_SceneManager::isSceneChanging)
		return UI::Call_UIEvent(UIEventID::Global_ShowMsg, std::string(CONSTKEY::MSG_씬이동중불가));
	UI::Call_UIEvent(UIEventID::Global_씬이동차단);
	// The order matters from here on. The run is saved while the account is still set, and the
	// mode is looked at before DeleteCampaign ends the campaign it belongs to. The move to the
	// title comes last, when nothing of the player is needed any more.
	Master_World::SaveOnTheBoard(); // for the backend, which keeps the run until the player is back
	ResetAccountInfo();
	ForgetLogin();
	if(Global_CampaignData::캠페인모드 == CampaignMode::튜토리얼)
		RunSteps::튜토리얼종료처리();
	Global_CampaignData::DeleteCampaign();
	UI::Call_UIEvent(UIEventID::Global_씬이동, SceneType::Title);
}

// The front door: one button, behind which the player signs in and everything is loaded that outlives a run.
#include "account/attendance.h"
#include "account/user_data.h"
#include "core/constants.h"
#include "core/format.h"
#include "core/local_save.h"
#include "core/login_info.h"
#include "core/popup_data.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "core/web_pages.h"
#include "engine/log.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "online/backend_helper.h"
#include "online/sign_in.h"
#include "ui/framework/interface_base.h"
#include "ui/lobby/saved_run.h"
#include "ui/run/tutorial.h"
#include "ui/title/login.h"
#include "ui/title/names.h"

using Save = Global_LocalSaveLoadHelper;
using UI = Global_UIEventSystem;

namespace {

// Takes the player from the start button into the lobby or the first lesson. The button starts
// Load, which lets SignIn begin and waits until there is both a login and a nickname. It then runs
// its loading steps one after the other and ends at the first that fails; CheckVersion has its say
// after the first step, before the later ones begin. Only when everything has gone through is the
// next screen chosen and this one closed.
class UI_Loading final : public UI_Base {
public:
	void OnCreate() override
	{
		UI_Base::OnCreate();
		_txtVersion->SetText(Format(KeyExtension::GetText("UI_TITLE_VERSION"), CONST::VERSION));
		_btnStart->onClick.Set([this] {
			// With the button gone, a second press cannot start a second Load.
			_btnStart->GetObject().SetActive(false); // the ways in take its place
			StartRoutine(Load());
		});
	}

private:
	static void SignIn();
	static bool CheckVersion();
	engine::Routine Load();

	engine::Child<engine::Label> _txtVersion{this, "Version"};
	engine::Child<engine::Button> _btnStart{this, "Start"};
};
const engine::ComponentType<UI_Loading> screenType{"UI_Loading"};

void UI_Loading::SignIn()
{
	const std::optional<Data_LoginInfo> login = Save::LoadRecentLoginInfo();
	// Forgets the stored login before asking, so that a refused one is not tried again at the next
	// start.
	const auto ask = [] {
		Save::DeleteRecentLoginInfo();
		UI::Call_UIEvent(UIEventID::Title_Open로그인UI);
	};
	if(!login || login->type == LoginType::Facebook) // which is no way in any more
		return ask();
	// A null login means refusal: the player is asked for another way in and told why.
	Global_SocialLoginHelper::Login(*login, [ask](const Data_LoginInfo *login) {
		if(login)
			return WelcomeGuest(*login);
		ask();
		UI::Call_UIEvent(UIEventID::Global_ShowMsg, std::string("UI_LOGIN_REFUSED"));
	});
}

// An older game comes in only while the backend says that it may.
bool UI_Loading::CheckVersion()
{
	const std::string &state = Global_UserData::서버상태;
	engine::Log("[Network] Client Version : " + std::string(CONST::VERSION) +
	            " / Server Version : " + Global_UserData::서버버전);
	engine::Log("[Network] Server State : " + state);
	engine::Log(Format("서버버전 {0}, 클라버전 {1}", Global_UserData::서버버전, CONST::VERSION));
	// The state matters only when the server is newer. With server 1.3 and client 1.2, Opened lets
	// the player in and Updated does not; with equal versions, even Blocked does.
	if(!IsNewerVersion(Global_UserData::서버버전, CONST::VERSION) || state == "Opened")
		return true;
	const std::string key = state == "PreDownload" ? "UI_TITLE_VERSION_PREDOWNLOAD"
	                        : state == "Updated"   ? "UI_TITLE_VERSION_UPDATE"
	                        : state == "Blocked"   ? "UI_TITLE_VERSION_BLOCKED"
	                                               : "";
	if(key.empty())
		return false;
	// Only Updated leads to the store; for the other two states okay merely closes the notice.
	const auto onOkay = [isThere = state == "Updated"] {
		if(isThere)
			WebPage::Open(WebPage::store);
	};
	UI::Call_UIEvent(UIEventID::Share_OpenNoticePopUp,
	                 {key + "_TITLE", key + "_CONTENT", "UI_COMMON_OKAY", onOkay, true});
	return false;
}

engine::Routine UI_Loading::Load()
{
	SignIn();
	// SignIn returns before anybody is signed in, so this polls the user data, whichever way in
	// the player takes. There is no time limit.
	co_await engine::Until([] { return Global_UserData::로그인됨() && Global_UserData::닉네임설정됨(); });

	struct Step {
		const char *name;
		void (*load)(Ref<WaitForNetworkEvent>);
	};
	// The order counts: CheckVersion follows the first entry. The entries are plain function
	// pointers, so a lambda here cannot capture anything.
	static constexpr Step steps[] = {
	    {"게임 고정 데이터 로드", Global_UserData::Async_Load게임고정데이터},
	    {"보관함 확인", [](Ref<WaitForNetworkEvent> event) { Global_BackendHelper::CheckChickenArchive({}, event); }},
	    {"출석", Global_UserData::출석::Async_TryAttendance},
	    {"유저 데이터 로드", Global_UserData::LoadUserData}};
	engine::Log("[Network] 로딩: 로그인 완료");
	const Ref<WaitForNetworkEvent> loading = new WaitForNetworkEvent;
	for(const Step &step : steps) {
		// One wait serves all the steps: each reports to a sub-event of it, and the next begins
		// only after a success.
		step.load(loading->CreateSubEvent());
		co_await loading;
		if(!loading->isSuccess()) {
			UI::Call_UIEvent(UIEventID::Share_NetworkError); // which leads back here
			co_return;
		}
		engine::Log(std::string("[Network] 로딩: ") + step.name + " 완료");
		// Recognises the first step by its address, which works because the loop takes references;
		// a copy would never match.
		if(&step == steps && !CheckVersion())
			co_return;
	}
	engine::Log("[Network] 로딩: 후처리");
	Global_UserData::OnLoadUserDataComplete();
	// A run on this device shows that somebody has been taught already; it must not be lost to a second lesson.
	if(Global_UserData::튜토리얼클리어 || SavedRun::Read()) {
		engine::Log("[Network] 로딩: 로비 진입");
		UI::Call_UIEvent(UIEventID::Title_Open로비UI);
	} else {
		engine::Log("[Network] 로딩: 튜토리얼 진입");
		Global_TutorialSystem::StartWithTheStory();
	}
	// Comes last, as Load is a routine of the very screen it closes. The early returns above leave
	// that screen open.
	UI::Call_UIEvent(UIEventID::Title_Close로딩UI);
}

const engine::ComponentType<PlainInterface<UI_Loading, UIEventID::Title_Open로딩UI, UIEventID::Title_Close로딩UI>>
    controllerType{"Interface_Loading"};

}

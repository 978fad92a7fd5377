// Ways into the house, and the name under which a new guest is written down.
#include "ui/title/login.h"
#include "account/user_data.h"
#include "core/local_save.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/text_input.h"
#include "online/backend_helper.h"
#include "online/sign_in.h"
#include "ui/framework/colors.h"
#include "ui/framework/interface_base.h"
#include "ui/title/names.h"

using KeyExtension::GetText;
using UI = Global_UIEventSystem;

void WelcomeGuest(const Data_LoginInfo &login)
{
	// A guest without a name passes here twice: UI_Login::OnResponse calls this function again
	// once the name is accepted. The name must count as set by then, or the name step opens once
	// more. Nothing is saved and no screen is closed before that second pass.
	if(!Global_UserData::닉네임설정됨())
		return UI::Call_UIEvent(UIEventID::Title_Open로그인UI_NickNameStep, login);
	Global_LocalSaveLoadHelper::SaveRecentLoginInfo(login);
	UI::Call_UIEvent(UIEventID::Title_Close로그인UI);
}

namespace {

class UI_Login final : public UI_Base {
public:
	void OnCreate() override;
	void Open닉네임설정부분(const Data_LoginInfo &login);

private:
	void Login(LoginType type);
	void OnClickConfirm();
	void OnResponse(bool isSuccess);

	engine::Child<engine::Object> _loginBtnParent{this, "Doors"}, _nickNameParent{this, "Name"};
	engine::Child<engine::Button> _btnGoogleLogin{this, "Doors/GameService"}, _btnIdLogin{this, "Doors/Id"},
	    _btnGuestLogin{this, "Doors/Guest"}, _btnConfirm{this, "Name/Confirm"};
	engine::Child<engine::TextInput> _ifNickName{this, "Name/Input"};
	engine::Child<engine::Label> _result{this, "Name/Result"};
	Data_LoginInfo _currentLoginInfo;
};
const engine::ComponentType<UI_Login> loginType{"UI_Login"};

void UI_Login::OnCreate()
{
	UI_Base::OnCreate();
	// The Google door is shown only where a sign-in service is present, so its click handler can
	// be set regardless.
	_btnGoogleLogin->GetObject().SetActive(GameService::signIn != nullptr);
	_btnGoogleLogin->onClick.Set([this] { Login(LoginType::Google); });
	_btnGuestLogin->onClick.Set([this] { Login(LoginType::Guest); });
	// The id and password have a screen of their own, UI_IDPW, which is reached by event; this
	// screen stays open beneath it.
	_btnIdLogin->onClick.Set([] { UI::Call_UIEvent(UIEventID::Share_OpenIDPWUI); });
	_btnConfirm->onClick.Set(this, &UI_Login::OnClickConfirm);
	_ifNickName->onSubmit.Set(this, &UI_Login::OnClickConfirm);
	// The screen begins with the doors; Open닉네임설정부분 later swaps the two parts.
	_nickNameParent->SetActive(false);
}

void UI_Login::Login(LoginType type)
{
	// The callback captures nothing of this screen, so it may arrive after the screen is gone. A
	// null login leaves the doors as they are, and the guest can choose again.
	Global_SocialLoginHelper::Login(type, [](const Data_LoginInfo *login) {
		if(login)
			WelcomeGuest(*login);
	});
}

void UI_Login::Open닉네임설정부분(const Data_LoginInfo &login)
{
	// Kept as a copy, because WelcomeGuest needs it again only after the backend has answered,
	// when the reference may no longer be valid.
	_currentLoginInfo = login;
	_loginBtnParent->SetActive(false);
	_nickNameParent->SetActive(true);
	_ifNickName->Enter();
}

void UI_Login::OnClickConfirm()
{
	const std::string name = _ifNickName->GetText();
	const std::optional<std::string> problem = ProblemOfNickname(name);
	// Set before the check, so that a fitting name also wipes the message left by the attempt
	// before.
	_result->SetText(problem.value_or(""));
	if(problem)
		return _ifNickName->Enter(); // to go on writing
	UI::Call_UIEvent(UIEventID::Global_네트워크대기);
	// The answer may come after the screen was destroyed, hence the weak reference. The waiting
	// event is lifted before the screen is looked at, or a vanished screen would leave the game
	// waiting.
	Global_BackendHelper::UpdateUserNickName(name, [screen = engine::Weak<UI_Login>(this)](bool isSuccess) {
		UI::Call_UIEvent(UIEventID::Global_네트워크대기해제);
		if(screen)
			screen->OnResponse(isSuccess);
	});
}

void UI_Login::OnResponse(bool isSuccess)
{
	if(isSuccess)
		WelcomeGuest(_currentLoginInfo);
	else {
		_result->SetText(GetText("NOTICE_DUPLICATENICK"));
		_ifNickName->Enter();
	}
}

struct Interface_Login final : Interface_Base<UI_Login> {
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::Title_Open로그인UI);
		// The login given to Call_UIEvent in WelcomeGuest arrives as the argument of this method.
		OpenOn(UIEventID::Title_Open로그인UI_NickNameStep, &UI_Login::Open닉네임설정부분);
		CloseOn(UIEventID::Title_Close로그인UI);
	}
};
const engine::ComponentType<Interface_Login> controllerType{"Interface_Login"};

// --- with an id and a password

class UI_IDPW final : public UI_Base {
public:
	void OnCreate() override
	{
		UI_Base::OnCreate();
		_txtNotice->SetText(GetText("UI_LOGIN_NEEDLINKNOTICE"));
		_btnLogin->onClick.Set(this, &UI_IDPW::OnClickLogin);
		_txtPassword->onSubmit.Set(this, &UI_IDPW::OnClickLogin);
	}
	// Called through Share_ErrorIDPWUI. Null means there is no error to show, and the notice keeps
	// its text and colour.
	void ShowError(const BackendError *error)
	{
		if(!error)
			return;
		_txtNotice->SetText(GetText("UI_LOGIN_INVALIDNOTICE"));
		_txtNotice->SetColor(badColor);
	}

private:
	void OnClickLogin()
	{
		const auto onResult = [screen = engine::Weak<UI_IDPW>(this)](const Data_LoginInfo *login) {
			if(!login)
				return;
			// This screen closes first, since WelcomeGuest may go on to the name step of UI_Login.
			// The welcome itself doesn't depend on the screen: a login that succeeds after it has
			// gone still counts.
			if(screen)
				screen->OnClickClose();
			WelcomeGuest(*login);
		};
		Global_SocialLoginHelper::Login(_txtID->GetText(), _txtPassword->GetText(), onResult);
	}

	engine::Child<engine::TextInput> _txtID{this, "Id"}, _txtPassword{this, "Password"};
	engine::Child<engine::Label> _txtNotice{this, "Notice"};
	engine::Child<engine::Button> _btnLogin{this, "Login"};
};
const engine::ComponentType<UI_IDPW> idType{"UI_IDPW"};

struct Interface_IDPW final : Interface_Base<UI_IDPW> {
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::Share_OpenIDPWUI);
		CloseOn(UIEventID::Share_CloseIDPWUI);
		DoOn(UIEventID::Share_ErrorIDPWUI, &UI_IDPW::ShowError);
	}
};
const engine::ComponentType<Interface_IDPW> idControllerType{"Interface_IDPW"};

}

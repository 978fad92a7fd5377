// The settings of the device, the account and what is on trial. A change takes effect at once and is kept when the
// screen closes. During a run it also leads out of it.
#include "account/settings.h"

#include "account/user_data.h"
#include "campaign/campaign.h"
#include "core/constants.h"
#include "core/ids/campaign_mode.h"
#include "core/ids/ending_type.h"
#include "core/ids/record_type.h"
#include "core/ids/scene_type.h"
#include "core/popup_data.h"
#include "core/scene_manager.h"
#include "core/sound.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "online/sign_in.h"
#include "run/run_steps.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/safe_area.h"
#include "ui/lobby/identity.h"
#include "ui/lobby/saved_run.h"
#include "ui/lobby/tab_bar.h"

#include <algorithm>
#include <span>

using Global_UserData::설정;
using KeyExtension::GetText;
using UI = Global_UIEventSystem;

namespace {

// Ties the controls of the settings screen to the global settings, the account and the steps that
// end a run. OnStart does the wiring once: the Link methods show a stored value on its control and
// then write each change back, and the tabs are given ShowPage, which also refreshes the trial
// options through ShowBeta. ShowAccount runs at the start and again whenever a notice closes. Both
// buttons that end a run go through Leave, which asks first. Changes live in the global settings
// until OnDestroy has them saved.
class UI_Setting final : public UI_Base {
public:
	void OnStart() override;
	void OnDestroy() override
	{
		설정::SaveOption(); // however it ends: it may also lead out of the run
		UI_Base::OnDestroy();
	}
	void ShowAccount();

private:
	static void Link(engine::Slider &slider, engine::Object &mute, Setting<float> &volume);
	static void Link(const engine::Children<engine::Toggle> &toggles, std::span<Setting<bool> *const> settings);
	void ShowPage(int index);
	void ShowBeta();
	static void OnClick_LinkGameService();
	static void OnClick_Register();
	// Out of the run, once the player has said yes.
	static void Leave(const char *question, std::function<void()> how, bool isWarning = false);

	engine::Child<engine::Label> _txtTabName{this, "Title"}, _txtAccountID{this, "AccountId"},
	    _txtBeta{this, "AboutBeta"};
	engine::Child<TabBar> _tabs{this, "Tabs"};
	engine::Children<engine::Object> _pages{this, "Page"};
	engine::Child<engine::Slider> _sliderSFX{this, "Sounds/Slider"}, _sliderBGM{this, "Music/Slider"};
	engine::Child<engine::Object> _imgSFXOff{this, "Sounds/Mute"}, _imgBGMOff{this, "Music/Mute"};
	engine::Children<engine::Toggle> _options{this, "Option"}, _betas{this, "Beta"};
	engine::Child<engine::Button> _btnLanguage{this, "Language"}, _btnCredit{this, "Credits"}, _btnHelp{this, "Help"},
	    _btnUploadError{this, "Report"}, _btnToTitle{this, "ToTitle"}, _btnGiveUp{this, "GiveUp"},
	    _btnGameService{this, "LinkGameService"}, _btnRegister{this, "Register"}, _btnCoupon{this, "Coupon"},
	    _btnLogOut{this, "LogOut"}, _btnPolicy{this, "Policy"}, _btnAgreement{this, "Agreement"},
	    _btnDeleteAccount{this, "DeleteAccount"};
	engine::Child<SubUI_Identity> _identity{this, "Identity"};
	engine::Child<engine::Object> _txtGameServiceLinked{this, "GameServiceLinked"}, _txtIdLinked{this, "IdLinked"};
};
const engine::ComponentType<UI_Setting> screenType{"UI_Setting"};

void UI_Setting::OnStart()
{
	UI_Base::OnStart();
	Link(*_sliderSFX, *_imgSFXOff, 설정::volumeSFX);
	Link(*_sliderBGM, *_imgBGMOff, 설정::volumeBGM);
	Link(_options, 설정::switches);
	// The position in switches serves as the position among the option toggles, so the two must
	// keep the same order and notch must be in the list. Its toggle shows only where the screen
	// has a notch, that is, a width above 0.
	const auto notch = std::ranges::find(설정::switches, &설정::notch) - 설정::switches.begin();
	_options[notch]->GetObject().SetActive(SafeArea::WidthOfNotch(*GetObject().Parent()) > 0);
	Link(_betas, 설정::betas);
	// Added rather than set, to keep the handler from Link, which writes the value that ShowBeta
	// goes by.
	_betas[0]->onChange.Add([this](bool) { ShowBeta(); });

	// The handler keeps a reference to the event, so pass only events that outlive the screen, as
	// those of UIEventID do.
	const auto raise = [](engine::Button &button, const UIEvent<> &event) {
		button.onClick.Set([&event] { UI::Call_UIEvent(event); });
	};
	for(engine::Button *later : {_btnLanguage.Get(), _btnCredit.Get()}) {
		raise(*later, UIEventID::Global_ShowMsg_NotImplemented);
		later->SetRefusing(true);
	}
	raise(*_btnHelp, UIEventID::Share_OpenHelpUI);
	raise(*_btnCoupon, UIEventID::Share_Open쿠폰UI);
	raise(*_btnUploadError, UIEventID::Share_OpenUploadErorrUI);
	raise(*_btnDeleteAccount, UIEventID::Title_Open계정삭제동의패널);

	// Joins numbered texts into one notice with a blank line between them: three parts of
	// UI_TITLE_EULA_PRIVACY are the keys ending in _0, _1 and _2. The number must match the keys
	// that exist. The key is kept as a bare pointer, so it has to be a literal.
	const auto read = [](engine::Button &button, const char *key, int parts) {
		button.onClick.Set([key, parts] {
			std::string text;
			// The inner brackets make a std::string first; without them two plain character
			// pointers would be added, which does not compile.
			for(int i = 0; i < parts; ++i)
				text += (i ? "\n\n" : "") + GetText(key + ("_" + std::to_string(i)));
			// Texts already looked up are passed here, with false at the end, where the other
			// notices pass keys and true.
			UI::Call_UIEvent(UIEventID::Share_OpenNoticePopUp,
			                 {GetText(key), text, GetText("UI_COMMON_OKAY"), nullptr, false});
		});
	};
	read(*_btnPolicy, "UI_TITLE_EULA_SERVICE", 4);
	read(*_btnAgreement, "UI_TITLE_EULA_PRIVACY", 3);

	// Every scene but the title counts as being in a run.
	const bool isRunning = Global_SceneManager::CurrentScene() != SceneType::Title;
	_btnToTitle->GetObject().SetActive(isRunning);
	_btnGiveUp->GetObject().SetActive(isRunning);
	// The first lesson ends either way.
	const bool isLesson = isRunning && Global_CampaignData::캠페인모드 == CampaignMode::튜토리얼;
	_btnToTitle->onClick.Set(
	    [isLesson] { Leave(isLesson ? "UI_LEAVELESSON" : "UI_TOTITLE", RunSteps::단순타이틀로가기); });
	// Giving up is asked as a warning, except in the lesson.
	_btnGiveUp->onClick.Set([isLesson] {
		Leave(
		    isLesson ? "UI_LEAVELESSON" : "UI_GIVEUP",
		    [] { RunSteps::캠페인종료처리(RecordType::GiveUp, EndingType::None); }, !isLesson);
	});
	_btnLogOut->onClick.Set([] {
		UI::Call_UIEvent(UIEventID::Share_OpenYesNoPopUp,
		                 Data_YesNoPanel("UI_LOGOUT", Global_UserData::LogOut, nullptr, true).AsWarning());
	});
	// Where no sign-in has been provided the pointer is null, and the button stays hidden.
	_btnGameService->GetObject().SetActive(GameService::signIn != nullptr);
	_btnGameService->onClick.Set(OnClick_LinkGameService);
	_btnRegister->onClick.Set(OnClick_Register);
	ShowAccount();
	_tabs->Init([this](int index) { ShowPage(index); });
}

void UI_Setting::Link(engine::Slider &slider, engine::Object &mute, Setting<float> &volume)
{
	// The value goes onto the slider before the handler is there, so showing it does not write it
	// back.
	slider.SetValue(volume);
	mute.SetActive(volume <= 0);
	slider.onChange.Set([&mute, &volume](float value) {
		volume = value;
		mute.SetActive(value <= 0);
	});
}

// Pairs toggles and settings by position: the third toggle belongs to the third setting. There
// must be at least as many toggles as settings; those left over stay unlinked.
void UI_Setting::Link(const engine::Children<engine::Toggle> &toggles, std::span<Setting<bool> *const> settings)
{
	auto toggle = toggles.begin();
	// The handler copies the pointer; a reference to this loop variable would dangle once the loop
	// is over.
	for(Setting<bool> *setting : settings) {
		(*toggle)->SetOn(*setting);
		(*toggle++)->onChange.Set([setting](bool isOn) {
			Sound_Global::Instance->Play(Sound_Global::UI_일반클릭);
			*setting = isOn;
		});
	}
}

// The index counts tabs, titles and pages alike, so all three must keep one order. It has to lie
// between 0 and 2, as titles is read without a test.
void UI_Setting::ShowPage(int index)
{
	static constexpr const char *titles[] = {"UI_SETTING_SETTING", "UI_SETTING_ACCOUNT", "UI_SETTING_BETA"};
	_txtTabName->SetText(GetText(titles[index]));
	for(int i = 0; i < static_cast<int>(_pages.size()); ++i)
		_pages[i]->SetActive(i == index);
	ShowBeta();
}

// What is on trial changes a run, so it stays as it is while one goes on.
void UI_Setting::ShowBeta()
{
	// A saved run blocks the options as well, even when the screen is opened from the title.
	const bool isBlocked = Global_SceneManager::CurrentScene() == SceneType::Combat || SavedRun::Read();
	// The first toggle governs the rest. With nothing blocked and betaAll off, toggle 0 can be
	// touched, the others cannot, and the text is the one for DISABLED. With betaAll on, all can
	// be touched and the text warns.
	for(std::size_t i = 0; i < _betas.size(); ++i)
		_betas[i]->SetInteractable(!isBlocked && (i == 0 || 설정::betaAll));
	// Being blocked comes first, whatever betaAll says.
	_txtBeta->SetText(GetText(isBlocked       ? "UI_SETTING_BETA_BLOCKED"
	                          : 설정::betaAll ? "UI_SETTING_BETA_WARNING"
	                                          : "UI_SETTING_BETA_DISABLED"));
}

void UI_Setting::ShowAccount()
{
	const bool isThere = Global_UserData::로그인됨();
	// Tab 1 is the account page, as in the titles of ShowPage. Without a login it is hidden and
	// the rest is skipped, since there is no account to describe.
	_tabs->tabs[1]->GetObject().SetActive(isThere);
	if(!isThere)
		return;
	_identity->ShowOwn();
	_txtAccountID->SetText(GetText("UI_SETTING_ACCOUNTID") + " " + Global_UserData::계정ID());
	_txtGameServiceLinked->SetActive(Global_UserData::게임서비스연동됨());
	_txtIdLinked->SetActive(Global_UserData::계정생성됨());
}

void UI_Setting::OnClick_LinkGameService()
{
	Sound_Global::Instance->Play(Sound_Global::UI_일반클릭);
	const auto link = [] {
		Global_SocialLoginHelper::LinkGameServiceAccount([](bool isSuccess) {
			if(!isSuccess)
				return UI::Call_UIEvent(UIEventID::Share_NetworkError);
			UI::Call_UIEvent(
			    UIEventID::Share_OpenNoticePopUp,
			    {"UI_SETTING_LINKSUCCESS_TITLE", "UI_SETTING_LINKSUCCESS_CONTENT", "UI_COMMON_OKAY", nullptr, true});
		});
	};
	// Asked when the player says yes, not when the button is pressed. An account that is already
	// linked gets a second question, as a warning, and only a yes to that one links again.
	const auto linkOnce = [link] {
		if(!Global_UserData::게임서비스연동됨())
			return link();
		const auto askAgain = [link] {
			UI::Call_UIEvent(UIEventID::Share_OpenYesNoPopUp,
			                 Data_YesNoPanel("UI_SETTING_OVERLAPAUTH", link, nullptr, true).AsWarning());
		};
		Global_AsyncDelegate::InvokeDelay(askAgain, 0.5f); // once the first question has gone
	};
	UI::Call_UIEvent(UIEventID::Share_OpenYesNoPopUp, {"UI_SETTING_LINKAUTH", linkOnce, nullptr, true});
}

void UI_Setting::OnClick_Register()
{
	Sound_Global::Instance->Play(Sound_Global::UI_일반클릭);
	// An account that already has an id gets a notice in place of the form.
	if(!Global_UserData::계정생성됨())
		return UI::Call_UIEvent(UIEventID::Share_OpenRegisterUI);
	UI::Call_UIEvent(UIEventID::Share_OpenNoticePopUp,
	                 {"UI_REGISTER", "UI_REGISTER_ALREADYRESISTERED", "UI_COMMON_OKAY", nullptr, true});
}

void UI_Setting::Leave(const char *question, std::function<void()> how, bool isWarning)
{
	// The scene is tested when the answer comes, because a change may have begun while the
	// question stood open. In that case the player gets a message and how is not run.
	const auto leave = [how = std::move(how)] {
		if(Global_SceneManager::isSceneChanging)
			return UI::Call_UIEvent(UIEventID::Global_ShowMsg, std::string(CONSTKEY::MSG_씬이동중불가));
		// Raised before how, so that moving between scenes is already barred when the leaving
		// begins.
		UI::Call_UIEvent(UIEventID::Global_씬이동차단);
		how();
	};
	const Data_YesNoPanel asked(question, leave, nullptr, true);
	UI::Call_UIEvent(UIEventID::Share_OpenYesNoPopUp, isWarning ? asked.AsWarning() : asked);
}

struct Interface_Setting final : Interface_Base<UI_Setting> {
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::Share_OpenSettingUI);
		CloseOn(UIEventID::Share_CloseSettingUI);
		// Comes with any notice that closes, not just one about an id. ShowAccount only reads the
		// state and shows it, so it can run as often as needed.
		DoOn(UIEventID::Share_CloseNoticePopUp, &UI_Setting::ShowAccount); // it may have told of a new id
	}
};
const engine::ComponentType<Interface_Setting> controllerType{"Interface_Setting"};

}

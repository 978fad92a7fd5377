// What players do with their account: an id of their own, words for presents, their name beside those who made the
// game, and leaving for good.
#include "account/inventory.h"
#include "account/settings.h"
#include "account/user_data.h"
#include "core/format.h"
#include "core/local_save.h"
#include "core/popup_data.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/if_alive.h"
#include "engine/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/text_input.h"
#include "online/backend_helper.h"
#include "online/sign_in.h"
#include "ui/framework/condition_button.h"
#include "ui/framework/interface_base.h"
#include "ui/title/names.h"

#include <nlohmann/json.hpp>

using KeyExtension::GetText;
using UI = Global_UIEventSystem;

namespace {

// Holds four small screens with the interfaces that open them: one to register an id, one to
// redeem a coupon, one to send a name for the credits and one to delete the account. Each judges
// its input on the device first, then hands it to a network helper and goes on in a callback or,
// for deletion, in a routine. Outcomes reach the player as events that open pop-ups, and Tell is
// the short form for a notice with a single okay button. The screens share no fields; they meet
// only in the global user data and in those events.
void Tell(const char *title, const std::string &content, std::function<void()> onOkay = nullptr)
{
	UI::Call_UIEvent(UIEventID::Share_OpenNoticePopUp, {title, content, "UI_COMMON_OKAY", std::move(onOkay), true});
}

// --- an id and a password

class UI_Register final : public UI_Base {
public:
	void OnCreate() override
	{
		UI_Base::OnCreate();
		_inputID->onChange.Set([this](const std::string &) { Judge(); });
		_inputPW->onChange.Set([this](const std::string &) { Judge(); });
		// Submitting the password does the same as pressing the button; the id field has no such
		// shortcut.
		_inputPW->onSubmit.Set(this, &UI_Register::OnClickRegister);
		_btnRegister->onClick.Set(this, &UI_Register::OnClickRegister);
		Judge();
	}
	// Null means that there is nothing to tell. Any code but InvalidPassword is put down to the
	// id.
	void ShowError(const BackendError *error)
	{
		if(error)
			Tell("", error->code == BackendError::InvalidPassword ? "UI_RESISTER_NOTAVAILABLEPW"
			                                                      : "UI_RESISTER_NOTAVAILABLEID");
	}

private:
	// Only words the two notices and leaves the button alone, which is why OnClickRegister asks
	// the same two questions again.
	void Judge()
	{
		_txtIDNotice->SetText(GetText(IsFitId(_inputID->GetText()) ? "UI_LOGIN_CANUSEID" : "UI_LOGIN_CANNOTUSEID"));
		_txtPWNotice->SetText(
		    GetText(IsFitPassword(_inputPW->GetText()) ? "UI_LOGIN_CANUSEPW" : "UI_LOGIN_CANNOTUSEPW"));
	}
	static void Pop(engine::Label &notice)
	{
		engine::Object &object = notice.GetObject();
		// Grows to 1.2 within 0.1 seconds and shrinks back to 1 over 0.4, in real time, so a
		// changed game speed does not alter it.
		engine::ScaleTo(object, 1.2f, 0.1f)->InRealTime()->Then([&object] {
			engine::ScaleTo(object, 1, 0.4f)->InRealTime();
		});
	}
	void OnClickRegister()
	{
		const std::string id = _inputID->GetText(), pw = _inputPW->GetText();
		// The id comes first: when both are unfit, only its notice pops and nothing is sent.
		if(!IsFitId(id))
			return Pop(*_txtIDNotice);
		if(!IsFitPassword(pw))
			return Pop(*_txtPWNotice);
		// The callback captures nothing of the screen, so the answer may come after it has closed.
		Global_SocialLoginHelper::LinkBackendAccount(id, pw, [](bool isSuccess) {
			if(!isSuccess)
				return UI::Call_UIEvent(UIEventID::Share_NetworkError);
			// The three screens close when the player confirms the notice, not when the answer
			// arrives.
			Tell("UI_SETTING_LINKSUCCESS_TITLE", "UI_SETTING_LINKSUCCESS_CONTENT", [] {
				UI::Call_UIEvent(UIEventID::Share_CloseRegisterUI);
				UI::Call_UIEvent(UIEventID::Share_CloseIDPWUI);
				UI::Call_UIEvent(UIEventID::Title_Close로그인UI);
			});
		});
	}

	engine::Child<engine::TextInput> _inputID{this, "Id"}, _inputPW{this, "Password"};
	engine::Child<engine::Label> _txtIDNotice{this, "IdNotice"}, _txtPWNotice{this, "PasswordNotice"};
	engine::Child<engine::Button> _btnRegister{this, "Register"};
};
const engine::ComponentType<UI_Register> registerType{"UI_Register"};

struct Interface_Register final : Interface_Base<UI_Register> {
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::Share_OpenRegisterUI);
		CloseOn(UIEventID::Share_CloseRegisterUI);
		DoOn(UIEventID::Share_ErrorRegisterUI, &UI_Register::ShowError);
	}
};
const engine::ComponentType<Interface_Register> registerControllerType{"Interface_Register"};

// --- words that are worth something

class UI_Coupon final : public UI_Base {
public:
	void OnCreate() override
	{
		UI_Base::OnCreate();
		_btnEnter->onClick.Set(this, &UI_Coupon::OnClickEnter);
		_txtCoupon->onSubmit.Set(this, &UI_Coupon::OnClickEnter);
	}

private:
	void OnClickEnter()
	{
		if(_txtCoupon->GetText().empty())
			return;
		// The answer may come after the screen has closed; IfAlive then skips the clearing instead
		// of touching a field that is gone.
		const auto empty = engine::IfAlive(this, [this] { _txtCoupon->SetText(""); });
		Global_NetworkHelper::TryGetCoupon(_txtCoupon->GetText(), [empty](bool isSuccess, int errorCode, int outcome) {
			// The position is the outcome number, so the order must stay: outcome 2 picks
			// UI_COUPON_ALREADYGOT and leads to its _TITLE and _CONTENT.
			static constexpr const char *keys[] = {"UI_COUPON_GOTREWARD", "UI_COUPON_INVALIDCOUPON",
			                                       "UI_COUPON_ALREADYGOT"};
			if(!isSuccess)
				return UI::Call_UIEvent(UIEventID::Share_NetworkError);
			// Guards the index into keys. The event can carry an errorCode of 0 when only the
			// outcome was out of range.
			if(errorCode != 0 || outcome < 0 || outcome > 2)
				return UI::Call_UIEvent(UIEventID::Share_AbnormalAccessDetected, errorCode);
			const std::string key = keys[outcome];
			Tell((key + "_TITLE").c_str(), key + "_CONTENT");
			// Reached for all three outcomes, so the inventory is loaded again and the field
			// emptied for a refused word too.
			Global_UserData::인벤토리::LoadInventory(nullptr);
			empty();
		});
	}

	engine::Child<engine::TextInput> _txtCoupon{this, "Word"};
	engine::Child<engine::Button> _btnEnter{this, "Enter"};
};
const engine::ComponentType<UI_Coupon> couponType{"UI_Coupon"};

const engine::ComponentType<PlainInterface<UI_Coupon, UIEventID::Share_Open쿠폰UI, UIEventID::Share_Close쿠폰UI>>
    couponControllerType{"Interface_Coupon"};

// --- a name beside those who made the game, for whom the backend asks

class UI_CreditNotice final : public UI_Base {
public:
	void OnStart() override
	{
		UI_Base::OnStart();
		for(engine::TextInput *input : {_inputKR.Get(), _inputEN.Get()})
			input->onChange.Set([this](const std::string &) { Judge(); });
		_btnConfirm->onClick.Set(this, &UI_CreditNotice::OnClickConfirm);
		Judge();
	}
	// Takes what the opening event brings. It may be empty, so Send tests it before the call.
	void Init(const std::function<void()> &onComplete) { _onComplete = onComplete; }

private:
	// Both names are needed before the button can be pressed. Only emptiness is tested, so a
	// single space counts as a name.
	void Judge() { _btnConfirm->SetInteractable(!_inputKR->GetText().empty() && !_inputEN->GetText().empty()); }
	void OnClickConfirm()
	{
		// Copied at the press, so that what the question shows is exactly what is sent, even if
		// the fields change meanwhile.
		const std::string kr = _inputKR->GetText(), en = _inputEN->GetText();
		const std::string question = Format(GetText("UI_CREDIT_SURE"), kr, en);
		// Captures copies and no pointer to the screen; together with the static Send, this lets
		// the answer be handled after the screen has gone.
		UI::Call_UIEvent(UIEventID::Share_OpenYesNoPopUp,
		                 {question, [kr, en, onSent = _onComplete] { Send(kr, en, onSent); }});
	}
	// Built from the inside out: the names are written first, their callback sets T_CreditSubmited
	// to 1, and only the callback of that runs end. The statistic is so never asked for before the
	// names have been written.
	static void Send(const std::string &kr, const std::string &en, const std::function<void()> &onSent)
	{
		const auto end = [onSent](const engine::Json &) {
			if(onSent)
				onSent();
			// Changed on the device as well, so that the rest of the session sees the names as
			// collected.
			Global_UserData::크레딧수집필요 = false;
			UI::Call_UIEvent(UIEventID::Title_Close크레딧수집UI);
		};
		const auto mark = [end](const engine::Json &) {
			Global_BackendHelper::UpdateStatistics("T_CreditSubmited", 1, end, nullptr, true);
		};
		Global_BackendHelper::WritePlayerEvent("player_credit_submitted", {{"Credit", {{"KR", kr}, {"EN", en}}}}, mark,
		                                       nullptr, true);
	}

	engine::Child<engine::TextInput> _inputKR{this, "Korean"}, _inputEN{this, "Global"};
	engine::Child<engine::Button> _btnConfirm{this, "Confirm"};
	std::function<void()> _onComplete;
};
const engine::ComponentType<UI_CreditNotice> creditType{"UI_CreditNotice"};

const engine::ComponentType<PlainInterface<UI_CreditNotice, UIEventID::Title_Open크레딧수집UI,
                                           UIEventID::Title_Close크레딧수집UI, &UI_CreditNotice::Init>>
    creditControllerType{"Interface_CreditNotice"};

// --- leaving for good, which wants a sentence to be written

class UI_AccountDelete final : public UI_Base {
public:
	void OnStart() override
	{
		UI_Base::OnStart();
		// Kept, so that the sentence on show and the one compared against are the same text.
		_matchedText = GetText("UI_SETTING_DELETEAGREE");
		_txtPhrase->SetText(_matchedText);
		_btnDelete->SetData([this] { StartRoutine(Delete()); });
		// The comparison is exact: a missing full stop or an extra space still gives the notice.
		_btnDelete->SetCondition(new Data_Condition({engine::IfAlive(this, [this] {
			return std::string(_inputField->GetText() == _matchedText ? "" : "NOTICE_CANNOTACTION");
		})}));
		// The condition depends on the text, so each change has to refresh the look of the button.
		_inputField->onChange.Set([this](const std::string &) { _btnDelete->RefreshColor(); });
		_btnDelete->RefreshColor();
	}

private:
	// Records the wish with the backend, then unlinks, wipes the device and logs out. The order
	// matters: nothing on the device is touched until the request has succeeded.
	engine::Routine Delete()
	{
		// Shared between this routine and the callback, so it lives as long as either still needs
		// it.
		const Ref<WaitForNetworkEvent> asked = new WaitForNetworkEvent;
		Global_NetworkHelper::UpdateStatistics("IWANTDELETEMYACCOUNT", 1,
		                                       [asked](bool isSuccess) { asked->Callback(isSuccess); });
		co_await asked;
		if(asked->ShowFailure())
			co_return;
		// Both unlinks are sent without a callback and the routine does not wait for them. They
		// have to be sent before the logout below.
		if(Global_UserData::게임서비스연동됨())
			Global_BackendHelper::UnlinkGameServiceAccount(nullptr);
		if(Global_UserData::게스트로그인정보있음())
			Global_BackendHelper::UnlinkGuestAccount(nullptr);
		Global_LocalSaveLoadHelper::DANGER_DELETE_ALL_DATA();
		Global_UserData::설정::OnLoadUserData(); // or the old settings would be written again
		// LogOut runs on the okay, by which time the local data has already been wiped.
		Tell("UI_SETTING_ACCOUNTDELETE", "UI_SETTING_DELETESUCCESS", Global_UserData::LogOut);
	}

	engine::Child<SubUI_ButtonWithCondition> _btnDelete{this, "Delete"};
	engine::Child<engine::TextInput> _inputField{this, "Sentence"};
	engine::Child<engine::Label> _txtPhrase{this, "Phrase"};
	std::string _matchedText;
};
const engine::ComponentType<UI_AccountDelete> deleteType{"UI_AccountDelete"};

struct Interface_AccountDelete final : Interface_Base<UI_AccountDelete> {
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::Title_Open계정삭제동의패널);
	}
};
const engine::ComponentType<Interface_AccountDelete> deleteControllerType{"Interface_AccountDelete"};

}

// The frame of the inn: who is there, what they have in the purse, and the ways to its pages. When it opens it tells
// what is new, one thing after the other.
#include "account/attendance.h"
#include "account/events.h"
#include "account/inventory.h"
#include "account/messages.h"
#include "account/profile.h"
#include "account/shop.h"
#include "core/ids/currency_type.h"
#include "core/ids/lobby_menu.h"
#include "core/local_save.h"
#include "core/popup_data.h"
#include "core/sound.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "core/web_pages.h"
#include "engine/if_alive.h"
#include "engine/ui/button.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/numeric_text.h"
#include "ui/lobby/guide.h"
#include "ui/lobby/identity.h"

#include <algorithm>

using namespace Global_UserData;
using UI = Global_UIEventSystem;

namespace {

class SubUI_LobbyMenu final : public engine::Component {
public:
	// The dot goes out with the click, after the page has been asked for. Set replaces an earlier
	// handler, so calling Init again doesn't double the click.
	void Init(std::function<void()> onClicked)
	{
		refButton()->onClick.Set([this, onClicked] {
			Sound_Global::Instance->Play(Sound_Global::UI_버튼클릭);
			onClicked();
			SetActiveRedDot(false);
		});
	}
	// The chosen entry is wider and shows its label, the others shrink to 182 and hide it.
	void SetOnOff(bool isOn)
	{
		GetObject().SetSize({isOn ? 238.f : 182.f, 72});
		GetObject().Get<engine::Image>()->SetPicture(isOn ? "Panel/Sheet" : "Panel/Slot");
		_text->SetActive(isOn);
	}
	void SetActiveRedDot(bool isOn) { _redDot->SetActive(isOn); }
	engine::Button *refButton() const { return GetObject().Get<engine::Button>(); }

private:
	engine::Child<engine::Object> _redDot{this, "Dot"}, _text{this, "Label"};
};
const engine::ComponentType<SubUI_LobbyMenu> menuType{"SubUI_LobbyMenu"};

class UI_Lobby final : public UI_Base {
public:
	void OnStart() override;
	void RefreshCurrency(bool withAnimation);
	// Changes only what is shown: with 500 coins and a price of 100 the counter runs to 400 while
	// the inventory keeps 500. The next RefreshCurrency puts the real amount back.
	void FakeConsume(CurrencyType type, int value) { ShowAmount(type, 인벤토리::재화::Amount(type) - value, true); }
	void SetActive재화(bool isOn) { _currencyParent->SetActive(isOn); }
	void RefreshIcon() { _identity->ShowOwn(); }

private:
	void ShowAmount(CurrencyType type, int amount, bool withAnimation);
	void OnMenuButtonClicked(LobbyMenu menu);

	// What there is to tell; each calls next once the player is done with it.
	using Next = std::function<void()>;
	void ShowAttendance(Next next);
	void AskForReview(Next next);
	void ShowEvent(Next next);
	void ShowNotices(Next next);
	void AskForCreditNames(Next next);
	void ShowGuide(Next next);
	void TellNews(std::size_t step);

	engine::Child<SubUI_Identity> _identity{this, "Profile"};
	engine::Child<engine::Button> _btnSetting{this, "Settings"}, _btnProfile{this, "Profile"};
	engine::Child<engine::Object> _currencyParent{this, "Purse"};
	engine::Child<NumericText> _txtCoin{this, "Coin/Amount"}, _txtCrystal{this, "Crystal/Amount"},
	    _txtTicket{this, "Ticket/Amount"}, _txtMasterKey{this, "Key/Amount"}, _txtDonationCoin{this, "Patron/Amount"};
	engine::Children<SubUI_LobbyMenu> _lobbyMenus{this, "Menu"};

	// Static, so that it outlives the screen, which may be opened many times in one run of the
	// program.
	static inline bool _is로비에최초도달함 = true; // since the program began
};
const engine::ComponentType<UI_Lobby> screenType{"UI_Lobby"};

void UI_Lobby::OnStart()
{
	UI_Base::OnStart();
	RefreshIcon();
	RefreshCurrency(false);
	_btnSetting->onClick.Set([] { UI::Call_UIEvent(UIEventID::Share_OpenSettingUI); });
	_btnProfile->onClick.Set([] {
		Sound_Global::Instance->Play(Sound_Global::UI_일반클릭);
		UI::Call_UIEvent(UIEventID::Title_Open프로필UI);
	});
	// The place in the list is taken as the LobbyMenu value, so the entries must stand in the
	// order of the enum.
	for(std::size_t i = 0; i < _lobbyMenus.size(); ++i)
		_lobbyMenus[i]->Init([this, i] { OnMenuButtonClicked(static_cast<LobbyMenu>(i)); });
	_lobbyMenus[static_cast<int>(LobbyMenu::상점)]->SetActiveRedDot(캐시샵::GetShopRedDotInfo() !=
	                                                                FlaggedShopMenu::None);
	// The exchange yields true once and leaves false behind, so the first visit starts at the
	// entrance and later ones at the menu used last. Calling the method directly instead of
	// pressing the button makes no sound and leaves a red dot lit.
	OnMenuButtonClicked(std::exchange(_is로비에최초도달함, false)
	                        ? LobbyMenu::입장
	                        : Global_LocalSaveLoadHelper::GetRecentShowedLobbyMenu());
	TellNews(0);
	UI::Call_UIEvent(UIEventID::Title_Close프로필UI);
}

void UI_Lobby::ShowAmount(CurrencyType type, int amount, bool withAnimation)
{
	// A currency without a counter gives null and is passed over, so callers may hand in any type.
	NumericText *counter = type == CurrencyType::AncientCoin     ? _txtCoin
	                       : type == CurrencyType::Crystal       ? _txtCrystal
	                       : type == CurrencyType::ExploreTicket ? _txtTicket
	                       : type == CurrencyType::MasterKey     ? _txtMasterKey
	                       : type == CurrencyType::DonationCoin  ? _txtDonationCoin
	                                                             : static_cast<NumericText *>(nullptr);
	if(counter && withAnimation)
		counter->NumberTextAnimate(amount);
	else if(counter)
		counter->SetNumericTextWithOutAnimation(amount);
}

void UI_Lobby::RefreshCurrency(bool withAnimation)
{
	using enum CurrencyType;
	// A new currency has to be added here as well as in ShowAmount, or its counter would stay
	// unfilled.
	for(const CurrencyType type : {AncientCoin, Crystal, ExploreTicket, MasterKey, DonationCoin})
		ShowAmount(type, 인벤토리::재화::Amount(type), withAnimation);
}

// Switches all entries, so exactly the one that matches is on, then opens its page and remembers
// it for the next visit.
void UI_Lobby::OnMenuButtonClicked(LobbyMenu menu)
{
	for(std::size_t i = 0; i < _lobbyMenus.size(); ++i)
		_lobbyMenus[i]->SetOnOff(static_cast<LobbyMenu>(i) == menu);
	UI::Call_UIEvent(UIEventID::Title_Open로비메뉴UI, menu);
	Global_LocalSaveLoadHelper::SetRecentShowedLobbyMenu(menu);
}

// --- news

void UI_Lobby::TellNews(std::size_t step)
{
	// The order of telling. Each step gets a function that starts the following one, so a step
	// that has nothing to say must call it at once or the chain stops there.
	static constexpr void (UI_Lobby::*steps[])(Next) = {&UI_Lobby::ShowAttendance,    &UI_Lobby::AskForReview,
	                                                    &UI_Lobby::ShowEvent,         &UI_Lobby::ShowNotices,
	                                                    &UI_Lobby::AskForCreditNames, &UI_Lobby::ShowGuide};
	// Ends the chain should the last step ever call next.
	if(step >= std::size(steps))
		return;
	const auto show = steps[step];
	(this->*show)(engine::IfAlive(this, [this, step] { TellNews(step + 1); }));
}

// Today's present is in the purse already, but shows only once the stamp has come down.
void UI_Lobby::ShowAttendance(Next next)
{
	if(!출석::showAttendance)
		return next();
	// Takes the present off the shown amount only: 120 in the purse with 20 just given reads 100,
	// without animation, until the next refresh counts up to 120.
	const auto [type, amount] = 출석::attendanceOffset;
	if(amount != 0)
		ShowAmount(type, 인벤토리::재화::Amount(type) - amount, false);
	// Keeps the player from opening something else in the half second before the attendance screen
	// comes.
	UI::Call_UIEvent(UIEventID::Global_입력차단);
	// Not tied to the life of the lobby, so input is given back even if the screen has gone by
	// then; next checks that for itself.
	Global_AsyncDelegate::InvokeDelay(
	    [next] {
		    UI::Call_UIEvent(UIEventID::Global_입력차단해제);
		    UI::Call_UIEvent(UIEventID::Title_Open출석UI_WithCloseEvent, next);
	    },
	    0.5f);
}

// Once, after the first time that somebody has come down from the tower alive.
void UI_Lobby::AskForReview(Next next)
{
	using Save = Global_LocalSaveLoadHelper;
	// Without a store page there is nowhere to write a review, so the question is left out.
	if(WebPage::store.empty() || Save::CheckUserReview() != Save::UserReviewStatus::NeedToShow)
		return next();
	// Yes opens the page and goes on, no goes straight on: the chain continues after either
	// answer.
	const auto write = [next] {
		WebPage::Open(WebPage::store);
		next();
	};
	UI::Call_UIEvent(UIEventID::Share_OpenYesNoPopUp, {"UI_NOTICE_USERREVIEW", write, next, false});
}

void UI_Lobby::ShowEvent(Next next)
{
	const auto &events = 이벤트::eventList();
	// Takes the first event that has something today and also a page to show it on; later ones are
	// not told.
	const auto today = std::ranges::find_if(events, [](const Ref<Data_Event> &event) {
		return event->hasSomethingToday() && Data_Event::HasPage(event->name);
	});
	// The exchange stands first so that the flag is cleared even when no event fits. Behind the
	// other test it could be skipped and stay set for the next opening.
	if(!std::exchange(이벤트::needAttendance, false) || today == events.end())
		return next();
	UI::Call_UIEvent(UIEventID::Title_Open이벤트UI, today->get(), next);
}

void UI_Lobby::ShowNotices(Next next)
{
	// An empty list is passed over even when notices are forced, as there would be nothing to
	// read.
	if(!공지::needToForceNotice || 공지::notices().empty())
		return next();
	UI::Call_UIEvent(UIEventID::Title_Open공지UI, next);
}

// Who closes it unanswered is asked again on another day.
void UI_Lobby::AskForCreditNames(Next next)
{
	if(!크레딧수집필요)
		return next();
	UI::Call_UIEvent(UIEventID::Title_Open크레딧수집UI, next);
}

// Must stay the last step: it doesn't take next up, so nothing placed after it would be reached.
void UI_Lobby::ShowGuide(Next)
{
	// Registered before the check below, which looks the button up. The menu is built anew with
	// the lobby, so this is done on each opening.
	Global_LobbyGuideChecker::RegisterTutorialObject(LobbyTutorialObjectID::유산탭버튼,
	                                                 _lobbyMenus[static_cast<int>(LobbyMenu::유산)]->refButton());
	// Once the page with the buttons has started: that is when it says what they do.
	Global_AsyncDelegate::InvokeDelay(engine::IfAlive(this, [] { Global_LobbyGuideChecker::Check_On로비씬진입(); }), 0);
}

class Interface_Lobby final : public Interface_Base<UI_Lobby> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::Title_Open로비UI);
		CloseOn(UIEventID::Title_Close로비UI);
		// The legacy page sends this when a draw starts, and the inventory event that follows
		// brings the true amounts back.
		DoOn(UIEventID::Title_On재화소모클라이언트눈속임연출, &UI_Lobby::FakeConsume);
		DoOn(UIEventID::Title_인벤토리갱신, [](UI_Lobby &lobby) { lobby.RefreshCurrency(true); });
		DoOn(UIEventID::Title_아이콘변경, &UI_Lobby::RefreshIcon);
		// CallOn instead of DoOn, because the wish to show or hide the purse must be noted even
		// while no lobby is open.
		CallOn(UIEventID::Share_Show상단바재화, [this] { Show재화(true); });
		CallOn(UIEventID::Share_Hide상단바재화, [this] { Show재화(false); });
	}

protected:
	// Applies what was asked for in the meantime; a new screen knows nothing of earlier show and
	// hide events.
	void OnRefObjectOpenedOrPrewarmed() override { _refObject->SetActive재화(_is재화보이기); }

private:
	void Show재화(bool isOn)
	{
		_is재화보이기 = isOn;
		// Null while no lobby exists; the flag alone is kept then.
		if(_refObject)
			_refObject->SetActive재화(isOn);
	}
	bool _is재화보이기 = true;
};
const engine::ComponentType<Interface_Lobby> controllerType{"Interface_Lobby"};

}

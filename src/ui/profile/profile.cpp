// The frame of the profile: whose it is, and the ways to its pages. It takes the place of the lobby's.
#include "core/ids/inventory_tab.h"
#include "core/ids/profile_menu.h"
#include "core/sound.h"
#include "core/ui_event_id.h"
#include "ui/framework/interface_base.h"
#include "ui/lobby/identity.h"
#include "ui/lobby/tab_bar.h"

using UI = Global_UIEventSystem;

namespace {

// Draws the row of page buttons and the identity of the player whose profile is shown. A press on
// a page button marks it, brings back the player's own identity and sends the menu event, which
// the page controllers answer by opening or closing. An event with a leaderboard entry puts that
// player's identity there instead, and _isOtherPlayerProfile remembers which of the two is on
// show. Closing the frame sends the event that closes the pages.
class UI_Profile final : public UI_Base {
public:
	void OnStart() override
	{
		UI_Base::OnStart();
		// The position of a button is its ProfileMenu value, so the buttons must stand in the
		// order of the enum.
		for(int i = 0; i < static_cast<int>(_profileMenuBtns.size()); ++i)
			_profileMenuBtns[i]->onClick.Set([this, i] {
				Sound_Global::Instance->Play(Sound_Global::UI_버튼클릭);
				OnMenuButtonClicked(static_cast<ProfileMenu>(i));
			});
		_btnSetting->onClick.Set([] { UI::Call_UIEvent(UIEventID::Share_OpenSettingUI); });
		_btnIconChange->onClick.Set([] { UI::Call_UIEvent(UIEventID::Title_Open아이콘변경UI); });
		_btnExit->onClick.Set([] { UI::Call_UIEvent(UIEventID::Title_Open로비UI); });
		// If SetOtherPlayerData has run by now, showing the own identity would overwrite the other
		// player's.
		if(!_isOtherPlayerProfile)
			RefreshIcon();
		UI::Call_UIEvent(UIEventID::Title_Close로비UI);
	}

	void RefreshIcon() { _identity->ShowOwn(); }
	void OnMenuButtonClicked(ProfileMenu menu)
	{
		Mark(menu);
		_isOtherPlayerProfile = false;
		_btnIconChange->GetObject().SetActive(true);
		RefreshIcon();
		UI::Call_UIEvent(UIEventID::Title_Open프로필메뉴UI, menu); // a page without content leads back to the lobby
	}
	void OnOpenInventory(InventoryTab) { Mark(ProfileMenu::인벤토리); }
	// Sends no menu event, because the record page raises this one itself from SetData. A menu
	// event would make that page replace another player's run with the latest own one.
	void SetOtherPlayerData(const PlayerLeaderboardEntry *entry)
	{
		Mark(ProfileMenu::기록);
		if(!entry)
			return;
		_isOtherPlayerProfile = true;
		_btnIconChange->GetObject().SetActive(false);
		_identity->Show(*entry);
	}

private:
	void Mark(ProfileMenu menu)
	{
		for(int i = 0; i < static_cast<int>(_profileMenuBtns.size()); ++i)
			ShowChosen(*_profileMenuBtns[i], static_cast<ProfileMenu>(i) == menu);
	}

	engine::Child<SubUI_Identity> _identity{this, "Identity"};
	engine::Child<engine::Button> _btnExit{this, "Back"}, _btnSetting{this, "Settings"}, _btnIconChange{this, "Pen"};
	engine::Children<engine::Button> _profileMenuBtns{this, "Page"};
	bool _isOtherPlayerProfile = false;
};
const engine::ComponentType<UI_Profile> screenType{"UI_Profile"};

class Interface_Profile final : public Interface_Base<UI_Profile> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::Title_Open프로필UI,
		       [](UI_Profile &profile) { profile.OnMenuButtonClicked(ProfileMenu::통계); });
		OpenOn(UIEventID::Title_Open해금관리UI,
		       [](UI_Profile &profile) { profile.OnMenuButtonClicked(ProfileMenu::해금); });
		OpenOn(UIEventID::Title_Open인벤토리UI, &UI_Profile::OnOpenInventory);
		OpenOn(UIEventID::Title_Open프로필With랭킹기록UI, &UI_Profile::SetOtherPlayerData);
		DoOn(UIEventID::Title_아이콘변경, &UI_Profile::RefreshIcon);
		CloseOn(UIEventID::Title_Close프로필UI);
	}

protected:
	void OnRefObjectClosed() override { UI::Call_UIEvent(UIEventID::Title_Close프로필메뉴UI); }
};
const engine::ComponentType<Interface_Profile> controllerType{"Interface_Profile"};

}

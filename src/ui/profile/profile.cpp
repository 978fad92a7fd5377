// The frame of the profile: whose it is, and the ways to its pages. It takes the place of the lobby's.
#include "account/profile.h"

#include "core/ids/inventory_tab.h"
#include "core/ids/profile_menu.h"
#include "core/resource_loader.h"
#include "core/sound.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/tween.h"
#include "online/catalog_item.h"
#include "ui/framework/interface_base.h"
#include "ui/lobby/identity.h"
#include "ui/lobby/tab_bar.h"
#include "ui/profile/frame_light.h"

using Global_UserData::프로필;
using UI = Global_UIEventSystem;

// --- the light around the frame

static const engine::ComponentType<Graphic_ProfileFrameEffect> lightType{"Graphic_ProfileFrameEffect"};

void Graphic_ProfileFrameEffect::Refresh(std::string_view key)
{
	using engine::Color;
	// Each blinks between its colours; the first two are the sparks of gold and silver.
	static const struct {
		std::vector<Color> colors;
		float seconds;
	} lights[] = {{{{1, 0.85f, 0.3f, 1}, {1, 0.85f, 0.3f, 0.4f}}, 1},
	              {{{0.85f, 0.85f, 1, 1}, {0.85f, 0.85f, 1, 0.4f}}, 1},
	              {{{0.8f, 0.8f, 0.8f, 0.9f}, {0.8f, 0.8f, 0.8f, 0.3f}}, 1},
	              {{{0.95f, 0.4f, 0.95f, 1}, {0.95f, 0.4f, 0.95f, 0.3f}}, 0.3f},
	              {{{1, 0.2f, 0.2f, 1},
	                {1, 1, 0.2f, 1},
	                {0.2f, 1, 0.2f, 1},
	                {0.2f, 1, 1, 1},
	                {0.3f, 0.3f, 1, 1},
	                {1, 0.2f, 1, 1}},
	               0.5f},
	              {{{0.4f, 0.55f, 1, 1}, {0.4f, 0.55f, 1, 0.4f}}, 1},
	              {{{0.2f, 0.9f, 0.3f, 1}, {0.2f, 0.9f, 0.9f, 1}}, 1}};
	const int number = Key::ExtractIndex(key);
	const bool isLit = number >= 0 && number < static_cast<int>(std::size(lights));
	engine::Routines::Stop(_effectRoutine);
	engine::Image &light = *GetObject().Get<engine::Image>();
	engine::Tweens::Stop(light);
	GetObject().SetActive(isLit);
	if(isLit)
		_effectRoutine = StartRoutine(Cycle(lights[number].colors, lights[number].seconds));
}

engine::Routine Graphic_ProfileFrameEffect::Cycle(std::vector<engine::Color> colors, float seconds)
{
	engine::Image &light = *GetObject().Get<engine::Image>();
	light.SetColor(colors.front());
	for(std::size_t next = 1;; ++next) {
		engine::Animate(light, seconds, colors[next % colors.size()], &engine::Image::GetColor,
		                &engine::Image::SetColor);
		co_await engine::Seconds(seconds);
	}
}

namespace {

class UI_Profile final : public UI_Base {
public:
	void OnStart() override
	{
		UI_Base::OnStart();
		for(int i = 0; i < static_cast<int>(_profileMenuBtns.size()); ++i)
			_profileMenuBtns[i]->onClick.Set([this, i] {
				Sound_Global::Instance->Play(Sound_Global::UI_버튼클릭);
				OnMenuButtonClicked(static_cast<ProfileMenu>(i));
			});
		_btnSetting->onClick.Set([] { UI::Call_UIEvent(UIEventID::Share_OpenSettingUI); });
		_btnIconChange->onClick.Set([] { UI::Call_UIEvent(UIEventID::Title_Open아이콘변경UI); });
		_btnExit->onClick.Set([] { UI::Call_UIEvent(UIEventID::Title_Open로비UI); });
		if(!_isOtherPlayerProfile)
			RefreshIcon();
		UI::Call_UIEvent(UIEventID::Title_Close로비UI);
	}

	void RefreshIcon() { _identity->ShowOwn(); }
	void OnMenuButtonClicked(ProfileMenu menu)
	{
		Mark(menu);
		UI::Call_UIEvent(UIEventID::Title_Open프로필메뉴UI, menu);
		_isOtherPlayerProfile = false;
		_btnIconChange->GetObject().SetActive(true);
		RefreshIcon();
	}
	void OnOpenInventory(InventoryTab) { Mark(ProfileMenu::인벤토리); }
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

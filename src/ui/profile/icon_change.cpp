// Chooses icon, frame and light out of those that the player has. All three are kept together.
#include "account/inventory.h"
#include "account/profile.h"
#include "core/resource_loader.h"
#include "core/sound.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "online/backend_helper.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/row_pool.h"
#include "ui/lobby/tab_bar.h"
#include "ui/profile/frame_light.h"

#include <array>

using Global_UserData::인벤토리;
using Global_UserData::프로필;
using KeyExtension::GetText;
using UI = Global_UIEventSystem;

namespace {

// One picture in the grid. It remembers its key so that the screen can tell all cells what is
// chosen and each finds out for itself whether it is meant.
class SubUI_IconChangeCell final : public engine::Component {
public:
	void SetData(const std::string &key, std::function<void(const std::string &)> onClicked)
	{
		_refKey = key;
		_imgCell->SetPicture(Global_ResourceLoader::LoadIcon_ProfileIcon(key));
		// The handler holds its own copies of key and callback, so it needs nothing from the
		// caller once SetData has returned.
		GetObject().Get<engine::Button>()->onClick.Set([key, onClicked] {
			Sound_Global::Instance->Play(Sound_Global::UI_일반클릭);
			onClicked(key);
		});
	}
	void SetSelect(const std::string &key) { _onSelectObject->SetActive(key == _refKey); }

private:
	engine::Child<engine::Image> _imgCell{this, "Icon"};
	engine::Child<engine::Object> _onSelectObject{this, "Chosen"};
	std::string _refKey;
};
const engine::ComponentType<SubUI_IconChangeCell> cellType{"SubUI_IconChangeCell"};

// Three tabs share one grid, and _current holds a choice for each. Picking changes only _current
// and the preview; the profile itself is written at the end of a successful Save.
class UI_IconChange final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("prefabCell", _cells.prefab);
	}
	void OnStart() override
	{
		UI_Base::OnStart();
		// Must come before the tabs are set up: their Init shows the first kind at once, and that
		// selects _current[0].
		_current = {프로필::iconKey, 프로필::frameKey, 프로필::frameEffectKey};
		_btnConfirm->onClick.Set([this] { StartRoutine(Save()); });
		_tabs->Init([this](int kind) { ShowKind(kind); });
	}

private:
	// Refills the grid for 0 icon, 1 frame or 2 light. The number also indexes both tables and
	// _current, so their order has to agree with that of the tabs.
	void ShowKind(int kind)
	{
		static constexpr const char *titles[] = {"UI_ICONCHANGE_ICON", "UI_ICONCHANGE_FRAME",
		                                         "UI_ICONCHANGE_FRAMEEFFECT"};
		static constexpr const char *builtIn[] = {"ICON_9999", "FRAME_9999", "FRAMEEFFECT_9999"};
		_kind = kind;
		_txtTitle->SetText(GetText(titles[kind]));
		std::vector<std::string> keys = kind == 0   ? 인벤토리::GetProfileIcons()
		                                : kind == 1 ? 인벤토리::GetProfileFrames()
		                                            : 인벤토리::GetProfileFrameEffects();
		// The built-in key goes in front of the owned ones, so the grid has a cell even for a
		// player who owns none.
		keys.insert(keys.begin(), builtIn[kind]);
		_shown.clear();
		_cells.Fill(_parentCell, keys, [this](SubUI_IconChangeCell &cell, const std::string &key) {
			cell.SetData(key, [this](const std::string &chosen) { Select(chosen); });
			_shown.push_back(&cell);
		});
		// Brings back what was picked on this tab earlier, even if it is not saved yet. Needs
		// _kind and the new cells, so it comes last.
		Select(_current[kind]);
	}
	void Select(const std::string &key)
	{
		// From ShowKind, key is this very string, and the assignment changes nothing.
		_current[_kind] = key;
		_txtName->SetText(GetText(key + "_NAME"));
		_txtDescription->SetText(GetText(key + "_DESCRIPTION"));
		for(SubUI_IconChangeCell *cell : _shown)
			cell->SetSelect(key);
		// All three layers are drawn again whichever kind changed, so the preview shows the whole
		// combination.
		_imgIcon->SetPicture(Global_ResourceLoader::LoadIcon_ProfileIcon(_current[0]));
		_imgFrame->SetPicture(Global_ResourceLoader::LoadIcon_ProfileIcon(_current[1]));
		_frameEffect->Refresh(_current[2]);
	}
	engine::Routine Save()
	{
		// Copied because the player may pick something else during the wait; the profile must get
		// what was sent.
		const std::array<std::string, 3> chosen = _current;
		const Ref<WaitForNetworkEvent> saved = new WaitForNetworkEvent;
		// Keeps a second Save from starting while this one waits.
		_btnConfirm->SetInteractable(false);
		Global_BackendHelper::UpdateIcon(chosen[0], nullptr, saved->CreateSubEvent());
		Global_BackendHelper::UpdateFrame(chosen[1], nullptr, saved->CreateSubEvent());
		Global_BackendHelper::UpdateFrameEffect(chosen[2], nullptr, saved->CreateSubEvent());
		co_await saved;
		_btnConfirm->SetInteractable(true);
		// After a failure the profile keeps its old keys and the screen stays open for another
		// try.
		if(saved->ShowFailure())
			co_return;
		프로필::iconKey = chosen[0];
		프로필::frameKey = chosen[1];
		프로필::frameEffectKey = chosen[2];
		// Comes after the keys are written, so listeners read the new ones. It also closes this
		// screen, through CloseOn below.
		UI::Call_UIEvent(UIEventID::Title_아이콘변경);
	}

	engine::Child<engine::Button> _btnConfirm{this, "Confirm"};
	engine::Child<engine::Label> _txtTitle{this, "Title"}, _txtName{this, "Name"}, _txtDescription{this, "About"};
	engine::Child<engine::Image> _imgFrame{this, "Preview/Frame"}, _imgIcon{this, "Preview/Icon"};
	engine::Child<Graphic_ProfileFrameEffect> _frameEffect{this, "Preview/Light"};
	engine::Child<TabBar> _tabs{this, "Tabs"};
	engine::Child<engine::Object> _parentCell{this, "Cells"};
	RowPool<SubUI_IconChangeCell> _cells;
	std::vector<SubUI_IconChangeCell *> _shown;
	// Indexed by _kind.
	std::array<std::string, 3> _current; // icon, frame, light
	int _kind = 0;
};
const engine::ComponentType<UI_IconChange> screenType{"UI_IconChange"};

class Interface_IconChange final : public Interface_Base<UI_IconChange> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::Title_Open아이콘변경UI);
		CloseOn(UIEventID::Title_아이콘변경);
		CloseOn(UIEventID::Title_Close프로필UI);
	}
};
const engine::ComponentType<Interface_IconChange> controllerType{"Interface_IconChange"};

}

// A stamp for every day on which the player came by, and the present that goes with it.
#include "account/attendance.h"

#include "core/format.h"
#include "core/resource_loader.h"
#include "core/sound.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/fade.h"
#include "engine/if_alive.h"
#include "engine/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/visual.h"
#include "online/backend_key.h"
#include "online/catalog_item.h"
#include "ui/framework/interface_base.h"

using Global_UserData::출석;
using KeyExtension::GetText;
using UI = Global_UIEventSystem;

namespace {

// Shows a cell for each day with its present, and stamps the days that are reached. UI_Attendance
// fills the cells from the catalogue and takes the flag that says whether today's stamp is new. If
// it is, today's cell plays its animation while input is blocked, and the inventory event follows
// at its end. The controller can also be opened with a callback, which it calls once when the
// screen has closed.
class SubUI_AttendanceCell final : public engine::Component {
public:
	void Init(int index)
	{
		// Cells count from 0 and days from 1, so cell 0 is labelled as day 1.
		_txtDay->SetText(Format(GetText("UI_ATTENDANCE_DAY"), index + 1));
		const auto &bundle = 출석::GetCatalogItem(index).bundle;
		// One thing stands for the whole bundle: its first item, or its first currency when it has
		// no items. A bundle with neither leaves the cell's picture as it is.
		if(bundle && !bundle->items.empty()) {
			_imgItem->SetPicture(Global_ResourceLoader::LoadIcon_Attendance(bundle->items.front()));
		} else if(bundle && !bundle->currencies.empty()) {
			const auto &[code, amount] = bundle->currencies.front();
			_imgItem->SetPicture(Global_ResourceLoader::LoadIcon(BackendKey::GetCurrencyType(code), false));
			_txtCount->SetText(Format("x{0}", amount));
		}
	}
	void SetCheck(bool isChecked) { _stamp->GetObject().SetActive(isChecked); }
	void ShowAnim(std::function<void()> onComplete)
	{
		StartRoutine(Stamp(std::move(onComplete)));
	}

private:
	engine::Routine Stamp(std::function<void()> onComplete)
	{
		co_await engine::Seconds(0.5f);
		engine::ScaleTo(GetObject(), {1.1f, 1.1f}, 0.2f);
		co_await engine::Seconds(0.2f);
		Sound_Global::Instance->Play(Sound_Global::UI_중요한결정);
		engine::ScaleTo(GetObject(), {1, 1}, 0.1f);
		// Made invisible before it is switched on, so that the fade has 0 to rise from.
		_stamp->SetOpacity(0);
		SetCheck(true);
		FadeTo(*_stamp, 1, 0.1f);
		// Called 0.7 seconds after the start, while the last tweens of 0.1 seconds are still
		// running.
		onComplete();
	}

	engine::Child<engine::Label> _txtDay{this, "Day"}, _txtCount{this, "Count"};
	engine::Child<engine::Image> _imgItem{this, "Icon"};
	engine::Child<engine::OpacityGroup> _stamp{this, "Stamp"};
};
const engine::ComponentType<SubUI_AttendanceCell> cellType{"SubUI_AttendanceCell"};

class UI_Attendance final : public UI_Base {
public:
	void OnStart() override
	{
		UI_Base::OnStart();
		const int today = 출석::currentAttendanceDate();
		// Takes the flag and clears it at once, so opening the screen again shows the stamp
		// without the animation.
		const bool isNew = std::exchange(출석::showAttendance, false);
		for(int i = 0; i < static_cast<int>(_attendanceCells.size()); ++i) {
			_attendanceCells[i]->GetObject().SetActive(i < 출석::dayCount());
			if(i < 출석::dayCount())
				_attendanceCells[i]->Init(i);
			// With today at 3, a new stamp leaves cells 0 to 2 checked and cell 3 to the
			// animation; otherwise 0 to 3 are checked.
			_attendanceCells[i]->SetCheck(isNew ? i < today : i <= today);
		}
		if(!isNew)
			return;
		// Past the last cell there is nothing to stamp, but the inventory event is still due.
		if(today >= static_cast<int>(_attendanceCells.size()))
			return UI::Call_UIEvent(UIEventID::Title_인벤토리갱신);
		// Held until the stamp is down. As a member it is also released if the screen is destroyed
		// before that.
		_stamping.emplace();
		_attendanceCells[today]->ShowAnim([this] {
			UI::Call_UIEvent(UIEventID::Title_인벤토리갱신);
			_stamping.reset();
		});
	}

private:
	engine::Children<SubUI_AttendanceCell> _attendanceCells{this, "Day"};
	std::optional<InputBlock> _stamping;
};
const engine::ComponentType<UI_Attendance> screenType{"UI_Attendance"};

class Interface_Attendance final : public Interface_Base<UI_Attendance> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::Title_Open출석UI);
		CallOn(UIEventID::Title_Open출석UI_WithCloseEvent, [this](const std::function<void()> &onClose) {
			_onClose = onClose;
			Open();
		});
		CloseOn(UIEventID::Title_Close출석UI);
	}

protected:
	void OnRefObjectClosed() override
	{
		// Emptied before the call, so a callback that opens the screen with a new one doesn't have
		// that wiped out afterwards.
		if(const auto onClose = std::exchange(_onClose, nullptr))
			onClose();
	}

private:
	std::function<void()> _onClose;
};
const engine::ComponentType<Interface_Attendance> controllerType{"Interface_Attendance"};

}

// The page of an event: what it is about, and a small present for each day on which the player comes by.
#include "account/events.h"
#include "account/inventory.h"
#include "core/failures.h"
#include "core/format.h"
#include "core/popup_data.h"
#include "core/tables/key.h"
#include "core/text.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/ui/button.h"
#include "online/backend_helper.h"
#include "ui/framework/interface_base.h"
#include "ui/lobby/reveal.h"

#include <nlohmann/json.hpp>

using Global_UserData::이벤트;
using KeyExtension::GetText;
using UI = Global_UIEventSystem;

namespace {

// Shows an event's picture and text and, for events with attendance, a row of days and a button
// that claims today's present. Init builds the days and RefreshUI stamps them from the account's
// data. A press goes through TriggerEvent to the backend, whose number Callback turns into a
// popup, and after a present Reload fetches inventory and events and stamps the days again. The
// answers hold the page weakly, because it may be closed before they arrive.
class UI_EventPage final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("prefabDay", _prefabDay);
	}
	void Init(const Data_Event &data, const std::function<void()> &onClose);
	void Dispose(std::function<void()> onEndDispose) override
	{
		// Emptied before the call, so disposing twice calls it once. It runs before the base class
		// begins to take the page down.
		if(const auto onClose = std::exchange(_onClose, nullptr))
			onClose();
		UI_Base::Dispose(std::move(onEndDispose));
	}

private:
	void RefreshUI();
	void TriggerEvent();
	void Callback(int result);
	// Static and with a weak page, so that it can run to its end after the page has closed.
	static engine::Routine Reload(engine::Weak<UI_EventPage> page);

	engine::Prefab _prefabDay;
	engine::Child<engine::Image> _scene{this, "Scene"};
	engine::Child<engine::Label> _txtName{this, "Title"}, _txtDescription{this, "About"}, _txtBtn{this, "Take/Label"};
	engine::Child<engine::Object> _parentDays{this, "Days"};
	engine::Child<engine::Button> _btn{this, "Take"};
	// Points at the objects made in Init, which destroys them and empties this list before it
	// makes new ones.
	std::vector<engine::Object *> _days;
	std::string _name;
	std::function<void()> _onClose;
	bool _isWaiting = false; // for what the event gives
};
const engine::ComponentType<UI_EventPage> screenType{"UI_EventPage"};

void UI_EventPage::Init(const Data_Event &data, const std::function<void()> &onClose)
{
	// Copied, since refreshing and claiming need the name after this call, when the reference may
	// no longer hold.
	_name = data.name;
	_onClose = onClose;
	// Texts use the name in capitals, the picture as it is written: "Snow" would give
	// EVENT_SNOW_NAME and Background/Event/Snow.
	const std::string key = ToUpper(_name);
	_scene->SetPicture("Background/Event/" + _name);
	_txtName->SetText(GetText("EVENT_" + key + "_NAME"));
	_txtDescription->SetText(GetText("EVENT_" + key + "_DESCRIPTION"));

	// Init can be called for another event on the same page, whose days would otherwise be added
	// to the old ones.
	for(engine::Object *day : _days)
		day->Destroy();
	_days.clear();
	// Without attendance the button is hidden and the loop below makes no days, which leaves
	// picture and text.
	const bool isDaily = data.HasType(Data_Event::Type::Attendance);
	_btn->GetObject().SetActive(isDaily);
	_btn->onClick.Set(this, &UI_EventPage::TriggerEvent);
	// Filled up with zeros to four digits, so a type with the number 7 would look up
	// EVENTTRIGGER_0007.
	_txtBtn->SetText(GetText(Format("EVENTTRIGGER_{0:D4}", static_cast<int>(Data_Event::Type::Attendance))));
	for(int i = 0; isDaily && i < data.maxAttendance; ++i) {
		engine::Object &day = _prefabDay.Make(_parentDays);
		day.Find("Number")->Get<engine::Label>()->SetText(std::to_string(i + 1));
		// There can be fewer gifts than days; a day beyond them keeps the icon of its prefab.
		if(i < static_cast<int>(data.gives.size()))
			day.Find("Icon")->Get<engine::Image>()->SetPicture(GivenThing(data.gives[i]).picture);
		_days.push_back(&day);
	}
	// Comes last, because it stamps the days that were just made.
	RefreshUI();
}

void UI_EventPage::RefreshUI()
{
	// Before the first present the account has no entry for the event, which counts as 0 days. A
	// count of 2 stamps the days with index 0 and 1.
	const engine::Json *done = 이벤트::GetUserEventData(_name);
	const int count = done ? JsonObjectExtension::GetInt(*done, "Date") : 0;
	for(int i = 0; i < static_cast<int>(_days.size()); ++i)
		_days[i]->Find("Stamp")->SetActive(i < count);
	// Pressed all the same, it tells when there is more.
	const bool hasToday =
	    이벤트::IsExist([this](const Data_Event &event) { return event.name == _name && event.hasSomethingToday(); });
	_btn->SetRefusing(!hasToday);
}

void UI_EventPage::TriggerEvent()
{
	// A second press does nothing until the first is answered; otherwise one day could be claimed
	// twice in a row.
	if(std::exchange(_isWaiting, true))
		return;
	const auto onAnswer = [page = engine::Weak<UI_EventPage>(this)](bool isSuccess, int code,
	                                                                const engine::Json &result) {
		if(!page) { // what was given is there all the same
			if(isSuccess && code == 0)
				Global_AsyncDelegate::StartRoutineDelegate(Reload(page));
			return;
		}
		// Freed before the answer is sorted out, so the button works again after an error, too. An
		// answer that is no whole number is passed over in silence.
		page->_isWaiting = false;
		if(!isSuccess)
			UI::Call_UIEvent(UIEventID::Share_NetworkError);
		else if(code != 0)
			UI::Call_UIEvent(UIEventID::Share_AbnormalAccessDetected, code);
		else if(result.is_number_integer())
			page->Callback(result.get<int>());
	};
	Global_BackendHelper::CallEventAction(_name, onAnswer);
}

void UI_EventPage::Callback(int result)
{
	// These are the numbers the backend answers with, 0 to 2, so their order has to stay. Any
	// other number shows no popup.
	enum Result { Given, HadTodays, NothingLeft };
	const auto tell = [](const char *what, std::function<void()> onOkay = nullptr) {
		UI::Call_UIEvent(UIEventID::Share_OpenNoticePopUp,
		                 {"UI_EVENTPAGE", what, "UI_COMMON_OKAY", std::move(onOkay), true});
	};
	// The reload waits for the okay, so the new stamp appears after the popup. It is started
	// globally and doesn't depend on the page still being there.
	if(result == Given)
		tell("UI_EVENT_GET", [page = engine::Weak<UI_EventPage>(this)] {
			Global_AsyncDelegate::StartRoutineDelegate(Reload(page));
		});
	else if(result == HadTodays)
		tell("UI_EVENT_ALREADYGETTODAY");
	else if(result == NothingLeft)
		tell("UI_EVENT_ALREADYALLGET");
}

engine::Routine UI_EventPage::Reload(engine::Weak<UI_EventPage> page)
{
	const Ref<WaitForNetworkEvent> loaded = new WaitForNetworkEvent;
	Global_UserData::인벤토리::LoadInventory(loaded->CreateSubEvent());
	이벤트::OnLoadUserData(loaded->CreateSubEvent());
	co_await loaded;
	// ShowFailure stands first, so a failed load is reported even when the page has closed in the
	// meantime.
	if(!loaded->ShowFailure() && page)
		page->RefreshUI();
}

class Interface_EventPage final : public Interface_Base<UI_EventPage> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		CallOn(UIEventID::Title_Open이벤트UI, [this](const Data_Event *event, const std::function<void()> &onClose) {
			// Checked before Open, so an event without a page throws and no empty screen is left
			// behind. The pointer itself must not be null.
			if(!Data_Event::HasPage(event->name))
				throw TarselException("일치하는 이벤트가 존재하지 않음: " + event->name);
			Open();
			_refObject->Init(*event, onClose);
		});
		CloseOn(UIEventID::Title_Close이벤트UI);
	}
};
const engine::ComponentType<Interface_EventPage> controllerType{"Interface_EventPage"};

}

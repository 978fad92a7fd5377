// Tells a random event of the tower: a picture, a story that types itself out, and what can be done about it.
#include "run/random_event.h"

#include "campaign/party.h"
#include "characters/character.h"
#include "core/format.h"
#include "core/resource_loader.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "ui/framework/condition_button.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/rich_text.h"
#include "ui/framework/typing_text.h"
#include "ui/hud/tooltip_source.h"

#include <algorithm>

namespace {

// Leads through an event step by step. SetEvent fills the answers and streams the story,
// ShowChoices reveals them once it is told, and OnClickChoice passes the chosen index to
// ChooseInRandomEvent, whose result goes back into SetEvent if there is one. Each button judges by
// its condition whether it can be chosen, and Update adds the leave button when none can. The
// interface opens the screen with a root event and keeps the caller's callback until the screen
// has closed.
class SubUI_RandomEventButton final : public ConditionButton {
public:
	void Describe(engine::Fields &fields) override
	{
		ConditionButton::Describe(fields);
		fields("spriteDefault", _spriteDefault);
		fields("spriteHidden", _spriteHidden);
	}
	void SetData(const std::string &text, std::function<void()> onClick)
	{
		_txtChoice->SetText(text);
		_onClickSuccess = std::move(onClick);
	}
	void SetAppearance(const std::string &triggerText, const std::string &conditionText, bool isHidden)
	{
		_txtResult->SetText(triggerText);
		_txtCondition->SetText(conditionText);
		// What the result names comes first, so the tooltips explain that, and a thing from the
		// condition only if the result names none. With neither, they get an empty key.
		std::vector<std::string> things = *_txtResult->ReferenceKeys();
		std::ranges::copy(*_txtCondition->ReferenceKeys(), std::back_inserter(things));
		for(ThingTooltip *tooltip : {&*_tooltip, &*_tooltipOfNotes})
			tooltip->SetThing(things.empty() ? "" : things.front());
		_txtResult->RAW().GetObject().SetActive(!triggerText.empty());
		// RefreshColor reads these three, so they have to be set before it is called.
		_hasResult = !triggerText.empty();
		_hasCondition = !conditionText.empty();
		_isHidden = isHidden;
		_imgButton->SetPicture(isHidden ? _spriteHidden : _spriteDefault);
		RefreshColor();
	}
	// What it takes is said once: as the price, or as what is missing.
	void RefreshColor() override
	{
		ConditionButton::RefreshColor();
		// An ordinary answer with both texts shows only its result while it is open, and its
		// condition as well once it is not. Without a result, or for a secret answer, the
		// condition is shown either way.
		_txtCondition->RAW().GetObject().SetActive(_hasCondition && (_isHidden || !_hasResult || !IsOpen()));
	}
	void SetSize(int buttonCount)
	{
		// Keeps the row about equally wide: three take 990, four 1040, five 1000. Five answers and
		// the leave button make six, and 1200.
		const float width = buttonCount <= 3 ? 330 : buttonCount == 4 ? 260 : 200;
		GetObject().SetSize({width, GetObject().Area().size.y});
	}
	// A button that was put away may still have a condition that holds, so its own switch is asked
	// first.
	bool CanBeChosen() const { return GetObject().IsActiveSelf() && IsOpen(); }

private:
	engine::Child<engine::Label> _txtChoice{this, "Label"};
	engine::Child<TextRich> _txtResult{this, "Result"}, _txtCondition{this, "Condition"};
	engine::Child<engine::Image> _imgButton{this, "Answer"};
	// Both explain the thing that the notes name.
	engine::Child<ThingTooltip> _tooltip{this, "Answer"}, _tooltipOfNotes{this, "Notes"};
	std::string _spriteDefault, _spriteHidden;
	bool _hasResult = false, _hasCondition = false, _isHidden = false;
};
const engine::ComponentType<SubUI_RandomEventButton> buttonType{"SubUI_RandomEventButton"};

class UI_RandomEvent final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("btnChoices", _btnChoices);
	}
	void SetEvent(const Ref<Data_RandomEvent> &eventData, bool isRootEvent);
	void Update() override;

private:
	void InitButton(int index);
	void OnClickChoice(int index);
	void ShowChoices();
	void FitButtons();
	void ShowPurse();

	engine::Child<engine::Image> _imageEvent{this, "Picture"};
	engine::Child<engine::Label> _txtEventName{this, "Name"};
	engine::Child<TypingText> _txtEventDescription{this, "Story"};
	engine::Child<engine::Button> _btnSkip{this, "Skip"};
	engine::Child<engine::Label> _txtPurse{this, "Purse"};
	engine::Child<engine::Object> _choicesParent{this, "Choices"};
	engine::Child<SubUI_RandomEventButton> _btnLeave{this, "Leave"}; // where nothing else is possible
	std::vector<engine::Weak<SubUI_RandomEventButton>> _btnChoices;  // five
	Ref<Data_RandomEvent> _event;
};
const engine::ComponentType<UI_RandomEvent> screenType{"UI_RandomEvent"};

void UI_RandomEvent::SetEvent(const Ref<Data_RandomEvent> &eventData, bool isRootEvent)
{
	_event = eventData;
	// Later steps of the same event keep the name and picture of the root.
	if(isRootEvent) {
		_txtEventName->SetText(eventData->eventName);
		// Integer division drops the last digit, so events 1230 to 1239 share the picture of 1230.
		_imageEvent->SetPicture(Global_ResourceLoader::LoadRandomEventCutScene(eventData->eventID / 10 * 10));
	}
	_choicesParent->SetActive(true); // widgets can be filled once they have been there
	for(int i = 0; i < static_cast<int>(_btnChoices.size()); ++i)
		InitButton(i);
	// Switched on just to be filled, and off again before FitButtons, which would otherwise count
	// it.
	_btnLeave->GetObject().SetActive(true);
	_btnLeave->SetData(KeyExtension::GetText("UI_EVENT_CLOSE"), [this] { OnClickClose(); });
	_btnLeave->SetAppearance("", "", false);
	_btnLeave->GetObject().SetActive(false);
	FitButtons();
	_choicesParent->SetActive(false);
	_btnSkip->onClick.Set([text = _txtEventDescription.Get()] { text->Skip(); });
	_btnSkip->GetObject().SetActive(true);
	// The story may end after the screen is gone, so the callback holds it weakly and checks.
	_txtEventDescription->Stream(eventData->eventDescription, [screen = engine::Weak<UI_RandomEvent>(this)] {
		if(screen)
			screen->ShowChoices();
	});
}

void UI_RandomEvent::InitButton(int index)
{
	// at() throws if the event has fewer entries than the screen has buttons, so an unused place
	// must be present as null.
	const Ref<Data_RandomEventButton> &data = _event->buttons.at(index);
	SubUI_RandomEventButton &button = *_btnChoices[index];
	button.GetObject().SetActive(true);
	// A secret answer whose condition fails is not shown at all, except in debug mode; an ordinary
	// one stays visible but closed. This is decided once per SetEvent, so a secret does not turn
	// up while the player is choosing.
	if(!data || (data->hasSecretCondition && !IsRandomEventDebugMode && !data->condition->ConditionCheck()))
		return button.GetObject().SetActive(false);
	button.SetData(data->buttonText, [this, index] { OnClickChoice(index); });
	button.SetAppearance(data->triggerText, data->conditionText, data->hasSecretCondition);
	button.SetCondition(data->condition);
}

void UI_RandomEvent::FitButtons()
{
	// Counts each button's own switch, so the result does not depend on whether their parent is
	// shown.
	int count = _btnLeave->GetObject().IsActiveSelf() ? 1 : 0;
	for(const auto &button : _btnChoices)
		count += button->GetObject().IsActiveSelf();
	for(const auto &button : _btnChoices)
		button->SetSize(count);
	_btnLeave->SetSize(count);
}

void UI_RandomEvent::ShowChoices()
{
	_btnSkip->GetObject().SetActive(false);
	_choicesParent->SetActive(true);
	engine::Pointer::HasNewMeaning(*_choicesParent);
}

// Answers are also paid for with life and stamina, which the story covers.
void UI_RandomEvent::ShowPurse()
{
	using Party = Global_CampaignData::캐릭터;
	if(Data_Character *hero = Party::PlayerCharacter())
		_txtPurse->SetText(Format(KeyExtension::GetText("UI_EVENT_PURSE"), hero->현재생명력, hero->최대생명력(),
		                          Party::PlayerStamina()));
}

// The bag stays open beside the story, so what could be paid a moment ago may be gone. There is always a way out.
void UI_RandomEvent::Update()
{
	ShowPurse();
	// Once the leave button is there, it stays until the next SetEvent, even if an answer can be
	// paid for again.
	if(!_choicesParent->IsActive() || _btnLeave->GetObject().IsActiveSelf())
		return;
	if(std::ranges::any_of(_btnChoices, [](const auto &button) { return button->CanBeChosen(); }))
		return;
	// One more button is in the row now, so the widths have to be worked out again.
	_btnLeave->GetObject().SetActive(true);
	FitButtons();
}

void UI_RandomEvent::OnClickChoice(int index)
{
	// Hidden before the choice is carried out, so it can't be clicked twice, and Update offers no
	// way out meanwhile.
	_choicesParent->SetActive(false);
	// It may lead to the end of this screen.
	const engine::Weak<UI_RandomEvent> screen = this;
	// The temporary Ref keeps the event alive during the call, even if the screen and its _event
	// go away. The screen is checked afterwards, before SetEvent touches it.
	if(const Ref<Data_RandomEvent> next = ChooseInRandomEvent(*Ref<Data_RandomEvent>(_event), index); next && screen)
		SetEvent(next, false);
}

class Interface_RandomEvent final : public Interface_Base<UI_RandomEvent> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		CallOn(UIEventID::Share_OpenRandomEventUI, &Interface_RandomEvent::OpenEvent);
		CloseOn(UIEventID::Share_CloseRandomEventUI);
	}
	void OnRefObjectClosed() override
	{
		// Emptied before the call, so that a callback which opens another event can store a new
		// one here without losing it.
		if(const auto onEnd = std::exchange(onEndEvent, nullptr))
			onEnd();
	}

private:
	void OpenEvent(Data_RandomEvent *eventData, const std::function<void()> &onEnd)
	{
		onEndEvent = onEnd;
		Open();
		_refObject->SetEvent(eventData, true);
	}

	std::function<void()> onEndEvent;
};
const engine::ComponentType<Interface_RandomEvent> controllerType{"Interface_RandomEvent"};

}

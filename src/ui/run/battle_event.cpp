// Shows who speaks up in a fight or at the camp, and lets the player answer.
#include "run/battle_event.h"

#include "characters/character.h"
#include "characters/figure.h"
#include "core/tables/data_sheet_loader.h"
#include "core/ui_event_id.h"
#include "engine/failure.h"
#include "engine/ui/pointer.h"
#include "run/condition_keys.h"
#include "run/dialogue.h"
#include "ui/framework/condition_button.h"
#include "ui/framework/interface_base.h"
#include "ui/run/text_bubble.h"

#include <optional>

using engine::Routine;
using engine::Weak;
using Action = std::function<void()>;
using UI = Global_UIEventSystem;

// Play says the lines of an event and offers its choices, and Answer ends it with the one taken.
// RegisterCharacter has to come before ShowEvent, since Play hands the character to the event's
// action.
class UI_BattleEvent final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override;

	void RegisterCharacter(Data_Character *refCharacter); // who speaks
	void ShowEvent(const BattleEventTableData *tableData, const Action &onEndCallback);

private:
	Routine Play(const BattleEventTableData *event);
	Routine Say(std::string textKey);
	Routine Answer(const BattleEventTableData::Choice *choice);
	void Close();

	Weak<Graphic_EventTextBubble> _textBubble;
	Weak<engine::Object> _choiceParent;
	std::vector<Weak<SubUI_ButtonWithCondition>> _choiceUIs;
	Ref<Data_Character> _refCharacter;
	// Taken out with std::exchange wherever it is used, so one callback is called or handed on
	// once at most.
	Action _onEnd;
	// Runs either Play or the Answer to a click.
	engine::RoutineHandle _routine;
};
static const engine::ComponentType<UI_BattleEvent> screenType{"UI_BattleEvent"};

void UI_BattleEvent::Describe(engine::Fields &fields)
{
	UI_Base::Describe(fields);
	fields("textBubble", _textBubble);
	fields("choiceParent", _choiceParent);
	fields("choiceUIs", _choiceUIs);
}

void UI_BattleEvent::RegisterCharacter(Data_Character *refCharacter)
{
	_refCharacter = refCharacter;
	// Without a figure to stand beside, the bubble stays where it was.
	if(!_refCharacter || !_refCharacter->graphic)
		return;
	const engine::Vec2 offset = Graphic_EventTextBubble::GetBubbleOffset(*_refCharacter);
	_textBubble->GetObject().SetPosition(_refCharacter->graphic->GetObject().Position() + offset);
}

void UI_BattleEvent::ShowEvent(const BattleEventTableData *tableData, const Action &onEndCallback)
{
	// Set first, because a missing row leads straight to Close, which calls it.
	_onEnd = onEndCallback;
	_choiceParent->SetActive(false);
	// The event before may still be speaking, and both would use the same bubble.
	engine::Routines::Stop(_routine);
	if(tableData) {
		_routine = StartRoutine(Play(tableData));
	} else {
		engine::LogError("a battle event has no row");
		Close();
	}
}

// --- what is said

Routine UI_BattleEvent::Say(std::string textKey)
{
	// A null key is passed over without waiting, so callers can hand in each text as it is.
	if(!NullKeyExtension::IsNullKey(textKey))
		co_await _textBubble->Say(textKey);
}

// The row is held by pointer across the waits and by reference in the clicks, so it has to outlive
// them all.
Routine UI_BattleEvent::Play(const BattleEventTableData *event)
{
	co_await Say(event->starttalkpop[0]);
	// Happens after the first line and before the other two, whatever is chosen later.
	ActInBattleEvent(event->triggerwithoutchoice, _refCharacter.get());
	co_await Say(event->starttalkpop[1]);
	co_await Say(event->starttalkpop[2]);

	bool canAnswer = false;
	for(std::size_t i = 0; i < _choiceUIs.size(); ++i) {
		// Buttons and choices are matched by index, so a row needs at least as many choices as
		// there are buttons.
		const BattleEventTableData::Choice &choice = event->choicebtn[i];
		const bool isThere = !NullKeyExtension::IsNullKey(choice.text);
		_choiceUIs[i]->GetObject().SetActive(isThere);
		if(!isThere)
			continue;
		const Ref<Data_Condition> condition = ToCondition(choice.conditions);
		_choiceUIs[i]->SetData(
		    [this, &choice] {
			    _choiceParent->SetActive(false);
			    _routine = StartRoutine(Answer(&choice));
		    },
		    choice.text);
		_choiceUIs[i]->SetCondition(condition);
		// A choice with a text gets its button even if its condition isn't met, but the panel
		// appears only when at least one condition is.
		canAnswer |= condition->ConditionCheck();
	}
	_choiceParent->SetActive(canAnswer);
	engine::Pointer::HasNewMeaning(*_choiceParent);
	// With nothing to choose, the first entry ends the event as if it had been clicked, even if it
	// has no text.
	if(!canAnswer)
		co_await Answer(event->choicebtn.data());
}

Routine UI_BattleEvent::Answer(const BattleEventTableData::Choice *choice)
{
	co_await Say(choice->endtalkpop);
	// The callback leaves _onEnd here, so a later Close doesn't call it a second time.
	AnswerInBattleEvent(*choice, _refCharacter.get(), std::exchange(_onEnd, nullptr));
}

void UI_BattleEvent::Close()
{
	// Emptied before the call: the callback may start another event and store a new _onEnd, which
	// clearing afterwards would lose.
	if(const Action onEnd = std::exchange(_onEnd, nullptr))
		engine::Guarded(onEnd);
	UI::Call_UIEvent(UIEventID::Combat_CloseBattleEvent);
}

// --- who opens it

class Interface_BattleEvent final : public Interface_Base<UI_BattleEvent> {
public:
	void OnCreate() override;
	// Held from opening or prewarming until closing. If there is one already, emplace ends it
	// before making the next.
	void OnRefObjectOpenedOrPrewarmed() override { _speaking.emplace(); }
	void OnCloseCalled() override { _speaking.reset(); }

private:
	std::optional<Dialogue::Speaking> _speaking;
};
static const engine::ComponentType<Interface_BattleEvent> controllerType{"Interface_BattleEvent"};

void Interface_BattleEvent::OnCreate()
{
	Interface_Base::OnCreate();
	OpenOn(UIEventID::Combat_OpenBattleEvent,
	       [](UI_BattleEvent &screen, Data_RootBattleEvent *event, const Action &onEndCallback) {
		       screen.RegisterCharacter(event->eventOwner.get());
		       screen.ShowEvent(event->tableData, onEndCallback);
	       });
	// Goes on with the speaker and the place of the bubble from the event before; only the row and
	// the callback are new.
	DoOn(UIEventID::Combat_SetNextBattleEvent,
	     [](UI_BattleEvent &screen, const std::string &nextEventID, const Action &onEndCallback) {
		     screen.ShowEvent(Global_DataSheetLoader::Instance().GetBattleEventTableData(nextEventID), onEndCallback);
	     });
	CloseOn(UIEventID::Combat_CloseBattleEvent);
}

/*
 * Builds random events and their buttons from table rows and carries out what is chosen.
 * ChooseInRandomEvent runs the triggers of the button, reports and records the choice, and lets
 * GoOn lead to a fight, a floor or another event. An event that comes back is the next to show;
 * null means that there is none, because the telling is over or something else has taken its
 * place.
 */
#include "run/random_event.h"

#include "campaign/statistics.h"
#include "core/tables/key.h"
#include "core/tables/rows.h"
#include "core/text.h"
#include "core/ui_event_id.h"
#include "events/in_world_events.h"
#include "run/condition_keys.h"
#include "run/random_event_generator.h"
#include "run/run_steps.h"
#include "run/trigger_keys.h"
#include "run/world_scene.h"

#include <algorithm>

using UI = Global_UIEventSystem;

// One line for each thing, and how often it comes.
static std::string Describe(const std::vector<std::string> &triggerKeys)
{
	std::vector<std::pair<std::string, int>> notices;
	for(const std::string &key : triggerKeys) {
		const std::string notice = TriggerKeyToNotice(key);
		// Compares the notices, not the keys, and keeps the order in which they first came: A, B,
		// A becomes "A x 2" above "B". An empty notice is never stored.
		const auto same = std::ranges::find(notices, notice, &std::pair<std::string, int>::first);
		if(same != notices.end())
			++same->second;
		else if(!notice.empty())
			notices.emplace_back(notice, 1);
	}
	std::string text;
	for(const auto &[notice, count] : notices)
		text += (text.empty() ? "" : "\n") + notice + (count > 1 ? " x " + std::to_string(count) : "");
	return text;
}

// Describe must read triggerKeys before the move takes them, so triggerText has to be declared
// ahead of _triggerKeys.
Data_RandomEventButton::Data_RandomEventButton(std::string_view buttonTextKey, std::string_view conditionKey,
                                               std::vector<std::string> triggerKeys, std::string_view nextEventKey)
    : buttonText(KeyExtension::GetText(buttonTextKey)),
      condition(new Data_Condition({ToConditionDelegate(conditionKey)})),
      conditionText(ConditionKeyToNotice(conditionKey)), hasSecretCondition(conditionKey.starts_with('*')),
      triggerText(Describe(triggerKeys)), _triggerKeys(std::move(triggerKeys))
{
	if(nextEventKey == "EXIT")
		return;
	nextEventID = Key::ExtractIndex(nextEventKey);
	nextEventType = nextEventKey.starts_with("BATTLESET") ? NextEventType::Battle
	                : nextEventKey.starts_with("FLOOR")   ? NextEventType::Floor
	                                                      : NextEventType::RandomEvent;
}

void Data_RandomEventButton::TriggerAll() { RunTriggers(_triggerKeys); }

Data_RandomEvent::Data_RandomEvent(int combatSetID) : isCombat(true), eventID(combatSetID) {}

static std::string_view Trimmed(std::string_view text)
{
	const std::size_t first = text.find_first_not_of(' ');
	return first == text.npos ? "" : text.substr(first, text.find_last_not_of(' ') + 1 - first);
}

Data_RandomEvent::Data_RandomEvent(const RandomEventTableData &row)
    : isCombat(false), eventID(row.index), eventDescription(KeyExtension::GetText(Key::GetEventDescriptionKey(row.key)))
{
	const std::string name = KeyExtension::GetText(Key::GetEventNameKey(row.key));
	// Whatever follows '#' is cut off: "Well #2" becomes "Well". Without a '#' the whole name
	// stays.
	eventName = Trimmed(std::string_view(name).substr(0, name.find('#')));
	// An unused slot is skipped, not closed up, so the index of a button is its place in the row;
	// its text key counts from 1.
	for(int i = 0; i < 5; ++i) {
		const RandomEventTableData::Button &button = row.btn[i];
		if(!NullKeyExtension::IsNullKey(button.next))
			buttons[i] = new Data_RandomEventButton(Key::GetEventButtonKey(row.key, i + 1), button.condition,
			                                        button.triggers, button.next);
	}
}

// --- telling it

void OpenRandomEvent(const Ref<Data_RandomEvent> &event, std::function<void()> onEnd)
{
	// Without an event onEnd runs at once; for a fight it is not called here.
	if(!event)
		onEnd();
	else if(event->isCombat)
		Master_World::EnterCombat(event->eventID);
	else
		UI::Call_UIEvent(UIEventID::Share_OpenRandomEventUI, event.get(), onEnd);
}

static Ref<Data_RandomEvent> GoOn(const Data_RandomEventButton &button)
{
	Ref<Data_RandomEvent> next;
	switch(button.nextEventType) {
	case NextEventType::Battle:
		Master_World::EnterCombat(button.nextEventID);
		return nullptr;
	case NextEventType::Floor:
		RunSteps::층완료처리(button.nextEventID);
		return nullptr;
	case NextEventType::RandomEvent:
		next = Global_RandomEventGenerator::GetNewRandomEvent(button.nextEventID);
		if(next && next->isCombat) {
			Master_World::EnterCombat(next->eventID);
			return nullptr;
		}
		// Without a next event the window closes as for None; with one it stays open.
		[[fallthrough]];
	case NextEventType::None:
		if(!next)
			UI::Call_UIEvent(UIEventID::Share_CloseRandomEventUI);
	}
	return next;
}

Ref<Data_RandomEvent> ChooseInRandomEvent(const Data_RandomEvent &event, int index)
{
	// An index out of range throws, and the slot must hold a button.
	const Ref<Data_RandomEventButton> button = event.buttons.at(static_cast<std::size_t>(index));
	// The triggers come first, so that a save on the way and the question whether the campaign is
	// ending find their results.
	button->TriggerAll();
	// Where it leads the run may be saved, with this in it.
	Bus::CallOn랜덤이벤트선택(button.get());
	Global_CampaignData::누적기록::UpdateData_RandomEventChoice(event.eventID, index + 1);
	return RunSteps::IsCampaignEnding() ? nullptr : GoOn(*button);
}

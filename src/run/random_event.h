// A random event as its screen shows it: a small story with up to five choices, which bring something about and lead
// on.
#pragma once

#include "run/condition.h"

#include <array>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

struct RandomEventTableData;

enum class NextEventType : int { None, Battle, RandomEvent, Floor };

struct Data_RandomEventButton : Shared<Data_RandomEventButton> {
	Data_RandomEventButton(std::string_view buttonTextKey, std::string_view conditionKey,
	                       std::vector<std::string> triggerKeys, std::string_view nextEventKey);
	void TriggerAll();

	const std::string buttonText;
	const Ref<Data_Condition> condition;
	const std::string conditionText; // empty for none
	const bool hasSecretCondition;   // the button is hidden while it doesn't hold
	const std::string triggerText;   // a line for each thing, empty for none
	NextEventType nextEventType = NextEventType::None;
	int nextEventID = 0;

private:
	const std::vector<std::string> _triggerKeys;
};

// For testers: choices show also while their secret condition doesn't hold.
inline bool IsRandomEventDebugMode = false;

struct Data_RandomEvent : Shared<Data_RandomEvent> {
	explicit Data_RandomEvent(int combatSetID); // no story, but a fight
	explicit Data_RandomEvent(const RandomEventTableData &tableData);

	const bool isCombat;
	const int eventID; // or the fight's
	std::string eventName, eventDescription;
	std::array<Ref<Data_RandomEventButton>, 5> buttons; // null for those it doesn't have
};

// Shows an event. One that is nothing is over at once, and one that is a fight begins it; onEnd is called when the
// screen closes.
void OpenRandomEvent(const Ref<Data_RandomEvent> &event, std::function<void()> onEnd);

// What a choice brings about, and where it leads. Gives back the story that the screen shows next; null when it has
// nothing more to show: then it was told to close, or is left with its scene.
Ref<Data_RandomEvent> ChooseInRandomEvent(const Data_RandomEvent &event, int index);

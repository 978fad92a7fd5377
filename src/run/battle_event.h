// A short scene in the middle of a fight or a camp: somebody speaks up and may be answered. It opens at once, or as
// soon as what its row waits for has come. Companions ask for their freedom at the camp, and some enemies have a moment
// of their own in a fight.
#pragma once

#include "core/ids/character_id.h"
#include "core/tables/rows.h"
#include "events/event.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

struct Data_Character;

struct Data_RootBattleEvent : Listener {
	explicit Data_RootBattleEvent(std::string eventID); // asleep
	~Data_RootBattleEvent() override;

	void EventLoadImmediately(Data_Character *owner);
	void LoadEvent();
	void EventEnable(Data_Character *owner); // from now on it watches
	void EventDisable() { Disable(); }
	bool IsDisabled() const { return !IsEnabled(); }
	const std::string &EventID() const { return _eventID; }

	// What belongs to a boss or a special enemy, for the present hero.
	static void LoadConditionalBattleEvent(std::vector<Ref<Data_RootBattleEvent>> &events, CharacterID targetID);

	const BattleEventTableData *const tableData; // null for a key without a row
	Ref<Data_Character> eventOwner;              // whom it is about

protected:
	void Bind() override;

private:
	const std::string _eventID;
};

// What a row lets somebody do while they speak.
void ActInBattleEvent(std::string_view what, Data_Character *speaker);
// What an answer brings, and where it leads: to a further event, a scene of its own or the end. The screen follows by
// its commands; onEnd is told once nothing more comes.
void AnswerInBattleEvent(const BattleEventTableData::Choice &answer, Data_Character *speaker,
                         std::function<void()> onEnd);

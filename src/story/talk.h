// A talk on its way: lines and what happens between them, then answers, what they ask for and bring, and where they
// lead. Whoever takes part in it shows it, or doesn't, and chooses. Whatever goes wrong, the next line comes or the talk
// ends, and the fight goes on.
//
//     Talk talk{*this};
//     StartRoutine(talk.Tell(row));      // on each row that UIEventID::Combat_LoadDLEvent_... brings
//     void Choose() override { talk.Answer(0); }
#pragma once

#include "core/tables/rows.h"
#include "engine/life.h"
#include "engine/routine.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

struct Data_Character;
struct ICombatTargetSelectable;

struct TalkLine {
	std::string text;
	bool canBeHurried = true, waitsForTouch = false, comesAtOnce = false;
};

struct TalkPartner {
	virtual engine::Routine Hear(TalkLine line) = 0; // until the next may come
	virtual void OnInterlude(bool /*isOn*/) {}       // there is something else to see
	virtual bool SkipsAll() const = 0;               // then nothing has to be heard

	virtual void Choose() = 0;      // one of Answers() that is open, now or later
	virtual void ChooseAgain() = 0; // nothing came of the last one
protected:
	~TalkPartner() = default;
};

class Talk : public engine::Mortal {
public:
	explicit Talk(TalkPartner &partner) : partner(partner) {}

	engine::Routine Tell(const DLEventTableData &row);
	engine::Routine Say(std::string key, Data_Character *speaker); // lines alone, without answers
	Data_Character *Speaker() const { return speaker.get(); }

	using Choice = DLEventTableData::Choice;
	const auto &Answers() const { return row->choicebtn; }
	static bool IsThere(const Choice &choice);
	static bool IsOpen(const Choice &choice);
	void Answer(int index);

private:
	using GoOn = std::function<void(int param)>;

	engine::Routine Say(std::vector<std::string> lines);
	engine::Routine Stage(std::string direction);
	engine::Routine Speak(std::string line);
	void LetAnswer();
	void Settle(std::string_view next, const GoOn &goOn);
	void SelectPerson(ICombatTargetSelectable &aim, const GoOn &goOn);

	TalkPartner &partner;
	const DLEventTableData *row = nullptr;
	Ref<Data_Character> speaker;
};

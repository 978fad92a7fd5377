// What scores and achievements have in common: something to reach in the course of a run, judged when events come.
// The words below say most of them in a line:
//
//     AtTheEnd(self, [](const Goal &self) { return Gold::CurrentAmount() >= self.ConditionValue(); });
//     Tally(self, Bus::on만찬);
//     BrokenBy(self, Bus::on노숙), AtTheEnd(self, Unbroken);
#pragma once

#include "characters/affector.h"

#include <type_traits>

struct Goal : HeroAffector {
	virtual int ConditionValue() const = 0; // the number of its row in the table: a count to reach, a limit
	virtual void Achieve() = 0;             // once; later calls do nothing

	int Value() const { return value; } // how far it is
	void SetValue(int newValue);
	bool isAchieved() const { return achieved; }
	bool isDisposed() const { return disposed; } // it can't be reached any more in this run: a rule was broken
	void Dispose();

protected:
	virtual void OnChange() {}

	int value = 0;
	bool achieved = false, disposed = false;
};

// --- the words. A test may ask for the goal, for what the event tells, for both in this order, or for nothing.

template <class Test, class... Args> bool Holds(const Test &test, Goal &self, Args... args)
{
	if constexpr(std::is_invocable_v<const Test &, Goal &, Args...>)
		return test(self, args...);
	else if constexpr(std::is_invocable_v<const Test &, Args...>)
		return test(args...);
	else if constexpr(std::is_invocable_v<const Test &, Goal &>)
		return test(self);
	else
		return test();
}

template <class... Args, class Test> void AchieveOn(Goal &self, Event<Args...> &event, Test test)
{
	self.On(event, [&self, test](Args... args) {
		if(Holds(test, self, args...))
			self.Achieve();
	});
}
template <class Test> void AtTheEnd(Goal &self, Test test)
{
	AchieveOn(self, Global_InWorldEventSystem::on클리어, test);
}

// One more each time that the test holds, until there are as many as the table asks for.
template <class... Args, class Test> void Tally(Goal &self, Event<Args...> &event, Test test)
{
	AchieveOn(self, event, [test](Goal &self, Args... args) {
		if(!Holds(test, self, args...))
			return false;
		self.SetValue(self.Value() + 1);
		return self.Value() >= self.ConditionValue();
	});
}
template <class... Args> void Tally(Goal &self, Event<Args...> &event)
{
	Tally(self, event, [] { return true; });
}

// A rule that may not be broken in the whole run. Unbroken is the test that it was kept.
template <class... Args, class Test> void BrokenBy(Goal &self, Event<Args...> &event, Test test)
{
	self.On(event, [&self, test](Args... args) {
		if(Holds(test, self, args...))
			self.Dispose();
	});
}
template <class... Args> void BrokenBy(Goal &self, Event<Args...> &event)
{
	BrokenBy(self, event, [] { return true; });
}
inline bool Unbroken(const Goal &self) { return !self.isDisposed(); }

// Takes the place of a step for as long as it lives.
//
//     const StandIn floor(RunSteps::층완료처리, [&](int next) { reached = next; });
#pragma once

#include <functional>
#include <utility>

class StandIn {
public:
	template <class Step, class Other> StandIn(Step &place, Other other)
	    : leave([&place, before = std::exchange(place, std::move(other))]() mutable { place = std::move(before); })
	{
	}
	StandIn(const StandIn &) = delete;
	~StandIn() { leave(); }

private:
	std::function<void()> leave;
};

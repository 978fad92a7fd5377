// What must hold before a choice, a button or an item can be used.
#pragma once

#include "engine/ref.h"

#include <functional>
#include <string>
#include <utility>
#include <vector>

// Empty while it holds, else the key of the text that says why not.
using Tarsel_ConditionDelegate = std::function<std::string()>;

struct Data_Condition : Shared<Data_Condition> {
	Data_Condition() = default; // always holds
	explicit Data_Condition(std::vector<Tarsel_ConditionDelegate> conditions) : conditions(std::move(conditions)) {}

	void AddCondition(Tarsel_ConditionDelegate condition) { conditions.push_back(std::move(condition)); }

	bool ConditionCheck() const { return FirstRefusal().empty(); }
	bool ConditionCheckWithNotice() const; // tells the player the first reason against it

private:
	std::string FirstRefusal() const;

	std::vector<Tarsel_ConditionDelegate> conditions; // asked in this order, and no further than the first refusal
};

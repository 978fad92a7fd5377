// Conditions as the tables write them: GOLD_30, ARTIFACT_0025, HPP_UNDER_50.
#pragma once

#include "run/condition.h"

#include <string_view>

// Compiles the key of a choice. A '#' or '*' in front only concerns how it is shown.
Tarsel_ConditionDelegate ToConditionDelegate(std::string_view conditionKey);

// All of a list. A broken key never holds.
Ref<Data_Condition> ToCondition(const std::vector<std::string> &conditionKeys);

// The plainer kind that chooses among rows. A word it doesn't know is false.
bool DirectCheckConditionAsKey(std::string_view conditionKey);

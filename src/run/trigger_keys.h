// What a choice or a line brings about, as the tables write it: GOLD_-30, TIME_3, RANDOM_COMMON_ARTIFACT. Here are also
// the lines that tell the player of it beforehand, and of conditions.
#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>

struct Data_Character;

using Tarsel_TriggerDelegate = std::function<void()>;

// Null for a key that does nothing. A word that isn't known is a reward. A '#' in front hides the key from the player.
Tarsel_TriggerDelegate ToTriggerDelegate(std::string_view triggerKey);
// Keys that begin with '@' concern the person an event is about.
Tarsel_TriggerDelegate ToTriggerDelegate(std::string_view triggerKey, Data_Character *refChar);
// All of a list, in order.
void RunTriggers(std::span<const std::string> triggerKeys, Data_Character *refChar = nullptr);

// Empty for what is not to be described.
std::string ConditionKeyToNotice(std::string_view conditionKey);
std::string TriggerKeyToNotice(std::string_view triggerKey);

// One line that somebody says, and what may be answered.
#pragma once

#include "characters/character.h"

#include <functional>
#include <string>
#include <utility>

struct Data_Dialog : Shared<Data_Dialog> {
	Data_Dialog(Data_Character *owner, std::string textKey) : owner(owner), textKey(std::move(textKey)) {}

	Ref<Data_Character> owner;
	std::string textKey;
};

struct Data_DialogChoice {
	std::function<void()> onChoice; // or none
	std::string choiceTextKey;
};

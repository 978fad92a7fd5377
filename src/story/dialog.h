// One line that somebody says.
#pragma once

#include "characters/character.h"

#include <string>
#include <utility>

struct Data_Dialog : Shared<Data_Dialog> {
	Data_Dialog(Data_Character *owner, std::string textKey) : owner(owner), textKey(std::move(textKey)) {}

	Ref<Data_Character> owner;
	std::string textKey;
};

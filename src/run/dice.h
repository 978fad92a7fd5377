// A die as it was rolled.
#pragma once

#include "engine/ref.h"

#include <optional>
#include <vector>

enum class DiceType : int;

struct Data_Dice : Shared<Data_Dice> {
	// The forward dice of one roll, exceptList, never show the same. A preset die draws nothing.
	explicit Data_Dice(DiceType diceType, std::optional<int> presetValue = {},
	                   const std::vector<Data_Dice *> &exceptList = {});

	const DiceType diceType;
	const int Value; // 1 to 4
};

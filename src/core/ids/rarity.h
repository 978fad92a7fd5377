// How rare an artifact or item is.
#pragma once

enum class Rarity : int { None = -1, Common = 0, Uncommon = 1, Rare = 2, Unique = 3, Beta = 4 };

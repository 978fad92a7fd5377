// Prepares fights from the rows of the battle sets.
#pragma once

#include "engine/ref.h"

struct Data_CombatSet;
enum class CombatTileType : int;

struct Global_CombatGenerator {
	static Ref<Data_CombatSet> GenerateNewCombatSet(CombatTileType tileType, int floor); // null when none fits
	static Ref<Data_CombatSet> GenerateNewCombatSet(int setID);
};

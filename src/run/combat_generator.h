// Prepares fights from the rows of the battle sets.
#pragma once

#include "engine/ref.h"

struct BattleSetTableData;
struct Data_Character;
struct Data_CombatSet;
enum class CombatTileType : int;

struct Global_CombatGenerator {
	static Ref<Data_CombatSet> GenerateNewCombatSet(CombatTileType tileType, int floor); // null when none fits
	static Ref<Data_CombatSet> GenerateNewCombatSet(int targetSetID);
	static Ref<Data_CombatSet> GenerateFromTableData(const BattleSetTableData &tableData);

	// Companions met in a fight know what they would know in the party. Nothing happens to anybody else.
	static void 동료캐릭터스킬획득처리(Data_Character *character);
	// Behind the field, and dormant until somebody takes it along.
	static void SetAsBackCharacter(Data_Character &character);
};

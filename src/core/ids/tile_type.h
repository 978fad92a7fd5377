// What a tile of the floor map holds.
#pragma once

enum class TileType : int {
	None,
	Empty,
	Monster,
	EliteMonster,
	BossMonster,
	People,
	Rest,
	RandomEvent,
	Shop,
	Treasure,
	Trap,
	HardMonster,
	UltraMonster,
	ConstEvent_Map
};

// What a tile of the floor map holds.
#pragma once

// Sorts what a tile can hold; the two tests below it never overlap, and a plain Monster passes
// neither of them.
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

constexpr bool IsEliteOrBoss(TileType type) { return type == TileType::EliteMonster || type == TileType::BossMonster; }
constexpr bool IsHard(TileType type) { return type == TileType::HardMonster || type == TileType::UltraMonster; }

// The places of a fight: three on each side, numbered from the front.
#pragma once

#include "engine/geometry.h"

#include <vector>

struct Data_Character;
enum class CharacterSide : int;

struct Data_CombatPosition {
	CharacterSide side;
	int index;

	static Data_CombatPosition Character(CharacterSide side, int index) { return {side, index}; }
	static Data_CombatPosition Ally(int index);
	static Data_CombatPosition Enemy(int index);
	static Data_CombatPosition RandomAlly(); // the place may be empty
	static Data_CombatPosition RandomEnemy();

	engine::Vec2 pos() const;           // in the world
	Data_Character *대상캐릭터() const; // who stands there, or null

	static constexpr float pos_x_origin = 1.85f, pos_x_interval = 2.4f, pos_y = -1;
};

// Sets of places in one number, for effects that remember several.
struct Global_CombatPositionHelper {
	enum Position : int {
		Ally_Front = 1,
		Ally_Middle = 2,
		Ally_Back = 4,
		Enemy_Front = 8,
		Enemy_Middle = 16,
		Enemy_Back = 32,
	};
	static Position ToPosition(CharacterSide side, int index);
	static int ToPrimitiveInt(Data_CombatPosition position) { return ToPosition(position.side, position.index); }
	static void AddPosition(int &mask, CharacterSide side, int index) { mask |= ToPosition(side, index); }
	static std::vector<Data_CombatPosition> GetCombatPositions(int mask);
};

// The scene in which the party walks the board of its floor. Its master carries out the moves and what the tiles bring;
// it shows them by the figures and widgets here. Without a window nobody stands behind those.
#pragma once

#include "engine/object.h"
#include "run/tile_position.h"

#include <vector>

enum class CombatTileType : int;

// The hero on the board, made by FigureLoader. The master moves its object.
struct Graphic_WorldScarlett : engine::Component {
	virtual void SetWalking(bool) {}
	virtual void SetDirection(bool /*toTheRight*/) {}
	virtual void Ouch() {}
};

struct Graphic_CameraWork : engine::Component {
	virtual void Track(engine::Object & /*target*/, bool /*atOnce*/) {}
};

// Lets the player choose where to go on at a fork: one button for each way.
struct UI_SelectDirection : engine::Component {
	virtual void Init(TilePosition current, const std::vector<TilePosition> &targets) = 0;

	int _selectedIndex = 0;
	bool TempSelectComplete = false; // the choice was made
};

struct Master_World {
	static void EnterCombat(int combatSetID); // or any of the floor's, when there is no such set
	static void EnterCombat(CombatTileType tileType);
	static void LoadPreparedCombatSet(); // saves the run, and goes to the fight
};

// The scene in which the party walks the board of its floor. Its master carries out the moves and what the tiles bring;
// it shows them by the figures and widgets here. Without a window nobody stands behind those.
#pragma once

#include "engine/object.h"
#include "run/tile_position.h"

#include <vector>

struct Data_Path;
enum class CombatTileType : int;

// The hero on the board, made by FigureLoader. The master moves its object.
struct Graphic_WorldScarlett : engine::Component {
	virtual void SetWalk(bool /*isWalk*/) {}
	virtual void SetDirection(float /*x*/) {} // of the way it goes
	virtual void SetOuch() {}
	virtual void SetPain() {} // until SetPainEnd
	virtual void SetPainEnd() {}
	virtual void On플레이어성향변동() {}
	engine::Vec2 VFXText위치() const { return GetObject().Position() + engine::Vec2{0, 2}; }
};

// Carries the camera after somebody, within the bounds of the board.
struct Graphic_CameraWork : engine::Component {
	virtual void SetTrackingTarget(engine::Object &target, bool setPositionImmediately) = 0;
	virtual void SetTrackingState(bool isActive) = 0;
	virtual void MovePosition(engine::Vec2 way) = 0;
};

// Lets the player choose where to go on at a fork: one button for each way.
struct UI_SelectDirection : engine::Component {
	virtual void Init(TilePosition current, const std::vector<Ref<Data_Path>> &ways) = 0;

	int _selectedIndex = 0;
	bool TempSelectComplete = false; // the choice was made
};

struct Master_World {
	static void EnterCombat(int combatSetID); // or any of the floor's, when there is no such set
	static void EnterCombat(CombatTileType tileType);
	static void LoadPreparedCombatSet(); // saves the run, and goes to the fight
	static void Camp();                  // where the party stands
	// As it is, after whatever the player did there and by every way out. What a tile has begun to bring begins anew.
	static void SaveOnTheBoard();
};

// The board of a floor: its tiles, and the ways that a throw of the dice leads. It stands in the world scene, made from
// the template of its floor.
#pragma once

#include "engine/object.h"
#include "run/tile_position.h"

#include <string>
#include <string_view>
#include <vector>

struct Data_Tile;
enum class TileType : int;

// The way of a throw, up to its end or to a fork, where others go on.
struct Data_Path : Shared<Data_Path> {
	std::vector<TilePosition> paths;
	std::vector<Ref<Data_Path>> subPaths;
};

struct FloorMap : engine::Component {
	// --- filling it: for the first time, or as it was saved
	virtual void FirstLoadTiles() = 0;
	virtual void LoadTiles(std::string_view saved) = 0;
	virtual std::string Serialize() const = 0; // tiles between ',', each beginning with its column and row and '_'

	// --- asking it; a position without a tile is a failure
	virtual TilePosition GetStartLogicalPos() const = 0;
	virtual TileType GetTileType(TilePosition position) const = 0;
	virtual Ref<Data_Path> GetPath(TilePosition start, int moveAmount, bool contraflow) const = 0;
	virtual engine::Vec2 GetWorldPos(TilePosition position) const = 0;

	// --- changing it
	virtual void SetArrive(TilePosition position, bool value) = 0;      // the party has been there
	virtual Data_Tile *Create보물지도Event(TilePosition playerPos) = 0; // null when no tile is left for it
	virtual Data_Tile *RemoveTile(TilePosition position) = 0;
	virtual void DrawTileType() = 0;
};

// Stands beside the map of the tutorial's floor.
struct TutorialFloorMap : engine::Component {};

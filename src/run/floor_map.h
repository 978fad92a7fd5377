// The board of a floor: its tiles, and the ways that a throw of the dice leads. It stands in the world scene, made from
// the row of its floor in assets/templates/FloorMap.yaml.
#pragma once

#include "core/ids/tile_type.h"
#include "engine/object.h"
#include "engine/template.h"
#include "run/tile_position.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

struct Data_Tile {
	Data_Tile() = default;
	explicit Data_Tile(TilePosition position) : _logicalPos(position) {}
	explicit Data_Tile(std::string_view saved) { Deserialize(saved); }

	TilePosition logicalPos() const { return _logicalPos; }
	void Arrive(bool value) { isArrivedBefore = value; }

	// Column, row, kind, block and mark between '_'.
	std::string Serialize() const;
	void Deserialize(std::string_view saved);

	TileType type = TileType::None;
	bool isLeftEnterBlocked = false; // where the way forks, nobody turns left or up into it
	bool isArrivedBefore = false;    // the party has been there

private:
	TilePosition _logicalPos;
};

// The way of a throw, up to its end or to a fork, where others go on. Whoever asked for it holds the first branch, and
// the others live as long.
struct Data_Path : Shared<Data_Path> {
	std::vector<TilePosition> paths; // from where it starts
	TilePosition recentPos;          // where the walk last came from
	std::vector<Ref<Data_Path>> subPaths;
	const Data_Path *rootPath = nullptr; // the branch that it continues

	TilePosition startPos() const { return paths.front(); }
	TilePosition destPos() const { return paths.back(); }
	bool HasSubPath() const { return !subPaths.empty(); }

	Ref<Data_Path> entirePath() const;                // all the way from the first start, without forks
	std::vector<TilePosition> serializedList() const; // with all that follow
	std::vector<TilePosition> allTileList() const;    // each but once

	~Data_Path() override;
};

// A board as it is drawn in its row: a letter for each tile, '.' for none, '>' behind a tile that is blocked. "@" is
// the start at 0, 0; one line down is one row less.
struct BoardMap {
	std::vector<Data_Tile> tiles;
};
void ReadField(const engine::FieldValue &from, BoardMap &to);

struct FloorMap : engine::Component {
	static constexpr TilePosition bossShopLogicalPos{8, -8}; // the end, where every move stops

	// --- filling it: for the first time, or as it was saved
	void FirstLoadTiles();
	void LoadTiles(std::string_view saved);
	std::string Serialize() const; // tiles between ','

	// --- asking it; a position without a tile is a failure
	std::span<const Data_Tile> GetTileDatas() const { return _tileDatas; } // in the order of the drawing
	const Data_Tile *GetStartTile() const { return Find({0, 0}); }
	TilePosition GetStartLogicalPos() const;
	TileType GetTileType(TilePosition position) const { return At(position).type; }
	std::vector<TilePosition> GetTilePositions(TileType type) const;
	const Data_Tile *Find(TilePosition position) const; // null for none
	static engine::Vec2 GetWorldPos(TilePosition position);

	// --- the ways from a tile; backwards they lead over tiles where the party has been
	Ref<Data_Path> GetPath(TilePosition start, int moveAmount, bool contraflow) const;
	Ref<Data_Path> FindPath(TilePosition start, int moveAmount, bool contraflow, TilePosition recentPos) const;
	std::vector<TilePosition> GetPossableNext(const Data_Path &path, TilePosition current, bool contraflow) const;

	// --- changing it
	virtual void SetArrive(TilePosition position, bool value); // the party has been there
	Data_Tile *Create보물지도Event(TilePosition playerPos);    // null when no tile is left for it
	Data_Tile *RemoveTile(TilePosition position);              // leaves an empty one
	void DrawTileType();

	void Describe(engine::Fields &fields) override;

private:
	const Data_Tile &At(TilePosition position) const;
	Data_Tile &At(TilePosition position) { return const_cast<Data_Tile &>(std::as_const(*this).At(position)); }

	std::vector<Data_Tile> _tileDatas;
	BoardMap _rawData;
	bool _useRandomizeFill = true;
};

// The last floor's, whose way down closes behind the party.
struct FloorMap_End final : FloorMap {
	static constexpr TilePosition TURNINGPOINT{3, -5};
	void SetArrive(TilePosition position, bool value) override;
};

// Stands beside the map of the tutorial's floor.
struct TutorialFloorMap : engine::Component {};

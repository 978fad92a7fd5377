/*
 * Builds the board of a floor and finds the ways over it. ReadField turns the drawing into tiles;
 * FirstLoadTiles copies them and deals kinds to the empty ones, while LoadTiles restores a saved
 * string instead. GetPath then walks through GetPossableNext and returns a tree of branches, split
 * at each fork. What SetArrive marks steers later walks: forwards they enter only tiles without
 * the mark, backwards only tiles with it. Pointers to tiles lead into _tileDatas and hold until it
 * is filled again.
 */
#include "run/floor_map.h"

#include "campaign/world.h"
#include "core/failures.h"
#include "core/random.h"
#include "core/text.h"
#include "core/ui_event_id.h"
#include "engine/log.h"
#include "run/random_tiles.h"

#include <algorithm>

using UI = Global_UIEventSystem;

// --- a tile

std::string Data_Tile::Serialize() const
{
	// Deserialize reads the fields in this order. A visited, unblocked tile of kind 2 at 3, -5
	// gives "3_-5_2_0_1".
	return Join({_logicalPos.x, _logicalPos.y, static_cast<int>(type), isLeftEnterBlocked, isArrivedBefore}, '_');
}

void Data_Tile::Deserialize(std::string_view saved)
{
	const std::vector<std::string_view> fields = Split(saved, '_');
	// A broken record is logged, not thrown: the fields before the fault are set and the others
	// keep their values. A new tile made from "4_2" lies at 4, 2 and is of kind None.
	try {
		_logicalPos.x = ToInt(fields.at(0));
		_logicalPos.y = ToInt(fields.at(1));
		type = static_cast<TileType>(ToInt(fields.at(2)));
		isLeftEnterBlocked = ToInt(fields.at(3)) == 1;
		isArrivedBefore = ToInt(fields.at(4)) == 1;
	} catch(const std::exception &failure) {
		engine::LogError("Deserialize Fail: " + std::string(saved) + ", " + failure.what());
	}
}

// --- a way

Ref<Data_Path> Data_Path::entirePath() const
{
	const Ref<Data_Path> entire = new Data_Path;
	// Goes up from this branch and puts each older one in front. The tile of a fork belongs to the
	// older branch alone, so {a, b} continued by {c, d} gives a, b, c, d without a repeat.
	for(const Data_Path *branch = this; branch; branch = branch->rootPath)
		entire->paths.insert(entire->paths.begin(), branch->paths.begin(), branch->paths.end());
	return entire;
}

std::vector<TilePosition> Data_Path::serializedList() const
{
	std::vector<TilePosition> all = paths;
	for(const Ref<Data_Path> &next : subPaths) {
		const std::vector<TilePosition> further = next->serializedList();
		all.insert(all.end(), further.begin(), further.end());
	}
	return all;
}

std::vector<TilePosition> Data_Path::allTileList() const
{
	std::vector<TilePosition> all;
	for(const TilePosition position : serializedList())
		if(!std::ranges::count(all, position))
			all.push_back(position);
	return all;
}

Data_Path::~Data_Path()
{
	// Somebody may still hold a later branch. Its rootPath does not keep this one alive, so it is
	// cleared, or entirePath would follow a dead pointer.
	for(const Ref<Data_Path> &next : subPaths)
		next->rootPath = nullptr;
}

// --- the drawing

static TileType KindOf(char letter)
{
	static constexpr struct {
		char letter;
		TileType type;
	} kinds[] = {{'@', TileType::Empty},       {'o', TileType::Empty},        {'M', TileType::Monster},
	             {'H', TileType::HardMonster}, {'U', TileType::UltraMonster}, {'E', TileType::EliteMonster},
	             {'B', TileType::BossMonster}, {'P', TileType::People},       {'R', TileType::Rest},
	             {'?', TileType::RandomEvent}, {'$', TileType::Shop},         {'T', TileType::Treasure},
	             {'X', TileType::Trap}};
	const auto *kind = std::ranges::find(kinds, letter, &std::remove_cvref_t<decltype(kinds[0])>::letter);
	return kind == std::end(kinds) ? TileType::None : kind->type;
}

void ReadField(const engine::FieldValue &from, BoardMap &to)
{
	const std::string text = from.Text();
	const std::vector<std::string_view> lines = Split(text, '\n');
	const auto start = std::ranges::find_if(lines, [](std::string_view line) { return line.find('@') != line.npos; });
	// Fail must not return, since start is read right after it.
	if(start == lines.end())
		from.Fail("the board has no start, \"@\"");
	const int startColumn = static_cast<int>(start->find('@')) / 2, startRow = static_cast<int>(start - lines.begin());
	to.tiles.clear();
	for(int row = 0; row < std::ssize(lines); ++row)
		for(std::size_t at = 0; at < lines[row].size(); at += 2) {
			const char letter = lines[row][at];
			if(letter == '.')
				continue;
			Data_Tile tile(TilePosition{static_cast<int>(at) / 2 - startColumn, startRow - row});
			tile.type = KindOf(letter);
			if(tile.type == TileType::None)
				from.Fail("no tile is drawn as \"" + std::string(1, letter) + '"');
			tile.isLeftEnterBlocked = at + 1 < lines[row].size() && lines[row][at + 1] == '>';
			to.tiles.push_back(tile);
		}
}

// --- the board

void FloorMap::Describe(engine::Fields &fields)
{
	fields("map", _rawData);
	fields("fill", _useRandomizeFill);
}

void FloorMap::FirstLoadTiles()
{
	_tileDatas = _rawData.tiles;
	if(!_useRandomizeFill)
		return;
	// These point into _tileDatas, which must not grow until the kinds are dealt. The start is
	// left out and stays empty.
	std::vector<Data_Tile *> blank;
	for(Data_Tile &tile : _tileDatas)
		if(tile.type == TileType::Empty && tile.logicalPos() != TilePosition{})
			blank.push_back(&tile);
	Global_RandomTileCalculator &dealer = Global_RandomTileCalculator::Instance();
	const std::vector<TileType> kinds = dealer.GetRandomTypes(static_cast<int>(blank.size()));
	const bool isFirstFloor = Global_CampaignData::월드::CurrentFloor() == 1;
	for(std::size_t i = 0; i < blank.size(); ++i) {
		const TilePosition at = blank[i]->logicalPos();
		// On the first floor a hard kind at 3, 3 is replaced by a draw from GetRandomType(false);
		// at 4, 0 it stays.
		const bool isHard = IsHard(kinds[i]);
		// Whoever sets out is spared the worst.
		blank[i]->type = isFirstFloor && isHard && at.x <= 3 && at.y <= 3 ? dealer.GetRandomType(false) : kinds[i];
	}
}

void FloorMap::LoadTiles(std::string_view saved)
{
	_tileDatas.clear();
	for(const std::string_view record : Split(saved, ',')) {
		const Data_Tile tile(record);
		// Find gives the first tile of a place, so a second one could never be walked on. The
		// exception leaves the records before it loaded.
		if(Find(tile.logicalPos()))
			throw TarselStringParseException("two tiles in one place: " + std::string(record));
		_tileDatas.push_back(tile);
	}
}

std::string FloorMap::Serialize() const
{
	return Join(_tileDatas, ',', [](const Data_Tile &tile) { return tile.Serialize(); });
}

const Data_Tile *FloorMap::Find(TilePosition position) const
{
	const auto found = std::ranges::find(_tileDatas, position, &Data_Tile::logicalPos);
	return found == _tileDatas.end() ? nullptr : &*found;
}

const Data_Tile &FloorMap::At(TilePosition position) const
{
	if(const Data_Tile *tile = Find(position))
		return *tile;
	throw InWorldException("there is no tile at " + std::to_string(position.x) + ", " + std::to_string(position.y));
}

TilePosition FloorMap::GetStartLogicalPos() const { return At({0, 0}).logicalPos(); }

std::vector<TilePosition> FloorMap::GetTilePositions(TileType type) const
{
	std::vector<TilePosition> positions;
	for(const Data_Tile &tile : _tileDatas)
		if(tile.type == type)
			positions.push_back(tile.logicalPos());
	return positions;
}

engine::Vec2 FloorMap::GetWorldPos(TilePosition position)
{
	// A step in x adds 0.84, 0.465 and a step in y adds -0.84, 0.465, which lays the grid out as
	// diamonds: 3, 1 comes to 1.68, 1.86.
	return {static_cast<float>(position.x - position.y) * 0.84f, static_cast<float>(position.x + position.y) * 0.465f};
}

// --- the ways

std::vector<TilePosition> FloorMap::GetPossableNext(const Data_Path &path, TilePosition current, bool contraflow) const
{
	const auto [x, y] = current;
	std::vector<const Data_Tile *> next;
	for(const TilePosition position : {TilePosition{x - 1, y}, {x + 1, y}, {x, y + 1}, {x, y - 1}})
		if(const Data_Tile *tile = Find(position);
		   tile && tile->type != TileType::None && position != path.recentPos && tile->isArrivedBefore == contraflow)
			next.push_back(tile);
	// The block counts only where there is a choice; a lone blocked tile stays open. From 2, 0 a
	// blocked 1, 0 or 2, 1 drops out, but 3, 0 and 2, -1 stay. If nothing is left, the walk ends.
	if(next.size() > 1 && !contraflow)
		std::erase_if(next, [&](const Data_Tile *tile) {
			return tile->isLeftEnterBlocked && tile->logicalPos().x <= x && tile->logicalPos().y >= y;
		});
	std::vector<TilePosition> positions;
	for(const Data_Tile *tile : next)
		positions.push_back(tile->logicalPos());
	return positions;
}

Ref<Data_Path> FloorMap::GetPath(TilePosition start, int moveAmount, bool contraflow) const
{
	return FindPath(start, moveAmount, contraflow, {});
}

Ref<Data_Path> FloorMap::FindPath(TilePosition start, int moveAmount, bool contraflow, TilePosition recentPos) const
{
	const Ref<Data_Path> branch = new Data_Path;
	branch->paths = {start};
	branch->recentPos = recentPos;
	TilePosition current = start;
	for(int step = 0; step < moveAmount && current != bossShopLogicalPos; ++step) {
		const std::vector<TilePosition> next = GetPossableNext(*branch, current, contraflow);
		if(next.empty())
			break;
		// The new branches take over the rest of the throw, and entering one costs a step: a fork
		// met after 1 of 4 steps hands on 4 - 1 - 1 = 2.
		if(next.size() > 1) {
			for(const TilePosition position : next) {
				branch->subPaths.push_back(FindPath(position, moveAmount - step - 1, contraflow, current));
				// A plain pointer, because two Refs would keep each other alive.
				branch->subPaths.back()->rootPath = branch.get();
			}
			break;
		}
		branch->recentPos = current;
		current = next[0];
		branch->paths.push_back(current);
	}
	return branch;
}

// --- changes

void FloorMap::SetArrive(TilePosition position, bool value) { At(position).Arrive(value); }

// Reaching the turning point marks the tiles at x 3 and y -4 to -2 as visited, even when value is
// false, so forward walks no longer enter them. All three must be on the board, or At throws.
void FloorMap_End::SetArrive(TilePosition position, bool value)
{
	FloorMap::SetArrive(position, value);
	if(position == TURNINGPOINT)
		for(const int y : {-4, -3, -2})
			FloorMap::SetArrive({TURNINGPOINT.x, y}, true);
}

Data_Tile *FloorMap::Create보물지도Event(TilePosition playerPos)
{
	std::vector<TilePosition> reachable = GetPath(playerPos, 9999, false)->allTileList();
	std::erase(reachable, bossShopLogicalPos);
	std::erase(reachable, playerPos);
	if(reachable.empty())
		return nullptr;
	Data_Tile &tile = At(Global_Random::CreateInstance()->Pick(reachable));
	tile.type = TileType::ConstEvent_Map;
	return &tile;
}

Data_Tile *FloorMap::RemoveTile(TilePosition position)
{
	// The tile stays in the list, so ways still lead over it: GetPossableNext shuts out None, not
	// Empty.
	Data_Tile &tile = At(position);
	tile.type = TileType::Empty;
	return &tile;
}

void FloorMap::DrawTileType()
{
	std::vector<Data_Tile *> tiles;
	for(Data_Tile &tile : _tileDatas)
		tiles.push_back(&tile);
	UI::Call_UIEvent(UIEventID::World_타일이미지로드_월드씬진입시, tiles);
	UI::Call_UIEvent(UIEventID::World_타일이미지새로고침);
}

static const engine::ComponentType<FloorMap> type{"FloorMap"};
static const engine::ComponentType<FloorMap_End> end{"FloorMap_End"};
static const engine::ComponentType<TutorialFloorMap> tutorial{"TutorialFloorMap"};

// The boards, the ways over them, what their tiles hold and the dice.
#include "campaign/campaign.h"
#include "campaign/world.h"
#include "core/failures.h"
#include "core/ids/dice_type.h"
#include "core/ids/magna_carta_id.h"
#include "core/ids/seed_type.h"
#include "core/random.h"
#include "core/resource_loader.h"
#include "engine/stage.h"
#include "engine/template.h"
#include "rules/run.h"
#include "run/dice.h"
#include "run/floor_map.h"
#include "run/random_tiles.h"

#include <algorithm>
#include <set>

using Global_CampaignData::월드;

namespace {

// Begins a run, since floors and random draws belong to one, and clears the stage of the boards
// that a test has put there.
struct Boards : Campaign {
	Boards() { Begin(); }
	~Boards() override { engine::Stage::Clear(); }

	// The board belongs to the stage, so the reference holds until the stage is cleared.
	static FloorMap &Load(std::string_view tiles)
	{
		FloorMap &map = engine::Object::Create("Board").Add<FloorMap>();
		map.LoadTiles(tiles);
		return map;
	}
};

// "0,0 1,0 (1,1 | 2,0 3,0)"
std::string Tell(const Data_Path &path)
{
	// Writes the tiles of this stretch, then each branch in the same way within parentheses, so
	// that a whole tree of ways can be compared as one line.
	std::string text;
	for(const auto &[x, y] : path.paths)
		text += (text.empty() ? "" : " ") + std::to_string(x) + ',' + std::to_string(y);
	for(const Ref<Data_Path> &next : path.subPaths)
		text += (next == path.subPaths.front() ? " (" : " | ") + Tell(*next);
	return path.HasSubPath() ? text + ')' : text;
}

TEST_F(Boards, LeadForwardsAndBack)
{
	// A way to the right that forks at 2,0 and may be entered from there only to the right and down.
	const std::string row = "0_0_1_0_1,1_0_1_0_0,2_0_1_0_0,3_0_1_0_0,2_1_1_1_0,2_-1_1_0_0,2_-2_1_0_0";
	const FloorMap &map = Load(row);
	EXPECT_EQ(map.Serialize(), row);
	EXPECT_EQ(Tell(*map.GetPath({0, 0}, 1, false)), "0,0 1,0");
	// Two of the four steps lead to the fork at 2,0. To the right the way ends after one more,
	// while down uses both that are left.
	EXPECT_EQ(Tell(*map.GetPath({0, 0}, 4, false)), "0,0 1,0 2,0 (3,0 | 2,-1 2,-2)");
	EXPECT_EQ(Tell(*map.GetPath({3, 0}, 9, false)), "3,0 2,0 (1,0 | 2,-1 2,-2)") << "up is blocked where the way forks";
	EXPECT_EQ(Tell(*map.GetPath({1, 0}, 2, true)), "1,0") << "nobody steps back onto the start at once";
	const Ref<Data_Path> ways = map.GetPath({0, 0}, 4, false);
	EXPECT_EQ(Tell(*ways->subPaths[1]->entirePath()), "0,0 1,0 2,0 2,-1 2,-2");
	// Three tiles before the fork, one to the right and two down make six: the shared ones count
	// once.
	EXPECT_EQ(ways->allTileList().size(), 6u);

	const FloorMap &end = Load("7_-8_1_0_0,8_-8_8_0_0,9_-8_3_0_0");
	EXPECT_EQ(Tell(*end.GetPath({7, -8}, 4, false)), "7,-8 8,-8") << "the last fight is not walked into";
	// Two tiles in one place are refused, and so is a question about a place without a tile.
	EXPECT_THROW(Load("1_0_1_0_0,1_0_2_0_0"), TarselException);
	EXPECT_THROW((void)end.GetTileType({0, 0}), TarselException);
}

// Every way over every board comes to its end, and a search of all of them soon does, too.
TEST_F(Boards, AllLeadToTheirEnd)
{
	for(int floor = 0; floor <= 7; ++floor)
		for(int variation = 0; variation < Global_ResourceLoader::FloorMapVariationCount(floor); ++variation) {
			SCOPED_TRACE(std::to_string(floor) + '_' + std::to_string(variation));
			월드::SetFloor(floor);
			FloorMap &map = *Global_ResourceLoader::LoadFloorMap(floor, variation).Get<FloorMap>();
			map.FirstLoadTiles();
			// So many steps are more than a board has, so a branch stops only where its way does.
			const Ref<Data_Path> all = map.GetPath({0, 0}, 9999, false);
			int ends = 0;
			// The lambda is handed to itself, as it has no name of its own to call. It checks only
			// leaves, where a way comes to its end.
			const auto walk = [&](const Data_Path &path, const auto &further) -> void {
				if(!path.HasSubPath()) {
					++ends;
					EXPECT_EQ(path.destPos(), FloorMap::bossShopLogicalPos) << Tell(*path.entirePath());
				}
				for(const Ref<Data_Path> &next : path.subPaths)
					further(*next, further);
			};
			walk(*all, walk);
			// The search keeps each branch apart, so a board with many forks would make it grow
			// quickly.
			EXPECT_LE(ends, 16);
		}
}

TEST_F(Boards, CloseBehindThePartyOnTheLastFloor)
{
	월드::SetFloor(7);
	FloorMap &map = *Global_ResourceLoader::LoadFloorMap(7, 0).Get<FloorMap>();
	map.FirstLoadTiles();
	// Arriving here has to mark tiles that were never stepped on, so that there is no way back.
	map.SetArrive({3, -5}, true);
	for(const int y : {-4, -3, -2})
		EXPECT_TRUE(map.Find({3, y})->isArrivedBefore);
}

TEST_F(Boards, AreDealtTheirKinds)
{
	월드::SetFloor(1);
	월드::LoadFloorMap();
	Global_RandomTileCalculator &dealer = Global_RandomTileCalculator::Instance();
	Global_Random::RandomClass &draws = *Global_Random::GetRandom(SeedType::랜덤맵타입);
	const int before = draws.Count();
	// With 100 tiles each weight is a whole number of tiles, 44 of them monsters, so no draw is
	// needed for a remainder.
	std::vector<TileType> types = dealer.GetRandomTypes(100); // the weights make 100
	EXPECT_EQ(draws.Count(), before) << "nothing is left over to be drawn";
	EXPECT_EQ(std::ranges::count(types, TileType::Monster), 44);
	EXPECT_TRUE(dealer.GetRandomTypes(0).empty());

	월드::SetFloor(7);
	// 20, 10 and 5 make up all 35, so no other kind is dealt on this floor.
	types = dealer.GetRandomTypes(35);
	EXPECT_EQ(std::ranges::count(types, TileType::Monster), 20);
	EXPECT_EQ(std::ranges::count(types, TileType::People), 10);
	EXPECT_EQ(std::ranges::count(types, TileType::RandomEvent), 5);
}

TEST_F(Boards, HideATreasureWhereThePartyCanStillGo)
{
	FloorMap &map = Load("0_0_1_0_1,1_0_1_0_1,2_0_2_0_0");
	// Only 2,0 has not been visited yet, so the choice is certain.
	const Data_Tile *tile = map.Create보물지도Event({1, 0});
	ASSERT_TRUE(tile);
	EXPECT_EQ(tile->logicalPos(), (TilePosition{2, 0}));
	EXPECT_EQ(map.GetTileType({2, 0}), TileType::ConstEvent_Map);
	// Standing on the last open tile leaves no place for another treasure, which gives null and no
	// exception.
	EXPECT_EQ(map.Create보물지도Event({2, 0}), nullptr);
	EXPECT_EQ(map.RemoveTile({2, 0})->type, TileType::Empty);
}

TEST_F(Boards, AreWalkedByDiceThatDiffer)
{
	Global_Random::RandomClass &draws = *Global_Random::GetRandom(SeedType::주사위);
	for(int roll = 0; roll < 50; ++roll) {
		std::vector<Ref<Data_Dice>> dice;
		std::vector<Data_Dice *> before;
		std::set<int> faces;
		for(int i = 0; i < 5; ++i) {
			// Each die is told of those before it and avoids their faces. With four faces, the
			// first four dice have to show all of them.
			dice.emplace_back(new Data_Dice(DiceType::Normal, {}, before));
			before.push_back(dice.back().get());
			faces.insert(dice.back()->Value);
		}
		EXPECT_EQ(faces, (std::set{1, 2, 3, 4})) << "only a fifth one shows a face again";
	}
	const int count = draws.Count();
	// A die with a given value leaves the random numbers alone; otherwise a later roll would
	// change.
	EXPECT_EQ(Data_Dice(DiceType::Mystery, 4).Value, 4);
	EXPECT_EQ(draws.Count(), count);
}

}

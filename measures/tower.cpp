// What it takes to open the board of a floor, and to look for all ways over one.
#include "campaign/campaign.h"
#include "campaign/options.h"
#include "campaign/world.h"
#include "core/ids/character_id.h"
#include "core/random.h"
#include "core/resource_loader.h"
#include "core/scene_manager.h"
#include "core/tables/data_sheet_loader.h"
#include "effects/standing_rules.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "engine/storage/player_data.h"
#include "run/floor_map.h"

#include <benchmark/benchmark.h>

using namespace Global_CampaignData;

namespace {

// Puts a campaign on the given floor for as long as it lives. The device and the tables are
// members, so they are made before the constructor's body and go after the destructor's, and both
// bodies can count on them.
struct Run {
	explicit Run(int floor)
	{
		engine::SetInfoLogged(false);
		EffectControl::Activate();
		Global_Random::Init();
		CreateNewCampaign({CampaignMode::시련의탑, 0, CharacterID::Scarlett_Warrior, {}, {}, 0, {}}, {}, 0);
		월드::SetFloor(floor);
	}
	~Run()
	{
		// The stage goes first, while the campaign that its objects may ask is still there.
		engine::Stage::Clear();
		DeleteCampaign();
		engine::SetInfoLogged(true);
	}
	const engine::PlayerData device;
	const Global_DataSheetLoader data;
};

void OpenWorld(benchmark::State &state)
{
	const Run run(1);
	for(auto _ : state) {
		Global_SceneManager::LoadSceneAsync("World");
		// The step is timed with the request, so work that the load leaves to it counts too.
		engine::Stage::Advance(0.01f);
	}
}
BENCHMARK(OpenWorld)->Unit(benchmark::kMillisecond);

// On the board with the longest way.
void SearchAllWays(benchmark::State &state)
{
	const Run run(6);
	FloorMap &map = *Global_ResourceLoader::LoadFloorMap(6, 0).Get<FloorMap>();
	// Done once ahead of the loop, which leaves the search alone in the figure.
	map.FirstLoadTiles();
	for(auto _ : state)
		benchmark::DoNotOptimize(map.GetPath({0, 0}, 9999, false));
}
BENCHMARK(SearchAllWays)->Unit(benchmark::kMicrosecond);

}

/*
 * Times random numbers and the saving of a run. Numbers are drawn from a stream at hand and from
 * one looked up by its seed type, and new streams are seeded; the last measure fills, writes and
 * removes a save in a temporary folder.
 */
#include "core/ids/seed_type.h"
#include "core/random.h"
#include "core/run_save.h"
#include "engine/storage/player_data.h"

#include <benchmark/benchmark.h>

#include <cstdlib>

static void DrawFromStream(benchmark::State &state)
{
	const Ref<Global_Random::RandomClass> stream = Global_Random::CreateInstanceBySeed(7);
	for(auto _ : state)
		benchmark::DoNotOptimize(stream->Next(0, 100));
}
BENCHMARK(DrawFromStream);

static void FindAndDrawFromTheRunsStream(benchmark::State &state)
{
	const engine::PlayerData device;
	Global_Random::Init();
	for(auto _ : state)
		benchmark::DoNotOptimize(Global_Random::GetRandom(SeedType::랜덤캐릭터)->Next(0, 100));
	Global_Random::ClearAll();
}
BENCHMARK(FindAndDrawFromTheRunsStream);

// Streams for a character's skills are made at the start of every fight.
static void SeedStream(benchmark::State &state)
{
	int seed = 0;
	for(auto _ : state)
		benchmark::DoNotOptimize(Global_Random::CreateInstanceBySeed(++seed));
}
BENCHMARK(SeedStream);

// All slots of a run, of a usual size, down to the disk.
static void FlushRun(benchmark::State &state)
{
	// mkdtemp writes the real name over the six X, so the string has to be mutable and names the
	// new folder afterwards.
	std::string folder = (std::filesystem::temp_directory_path() / "sevenfloors.XXXXXX").string();
	if(!mkdtemp(folder.data()))
		return state.SkipWithError("no temporary folder");
	{
		// The inner block ends the device's life before its folder is removed.
		const engine::PlayerData device(folder);
		int save = 0;
		for(auto _ : state) {
			// The counter ends up in each slot's text, so no pass saves what the last one did: 400
			// x and then 1, then 2.
			++save;
			for(int slot = 0; slot < 26; ++slot)
				Global_CampaignSaveLoadHelper::Save(SaveDataKey(slot), std::string(400, 'x') + std::to_string(save));
			Global_CampaignSaveLoadHelper::InitCampaignData();
			Global_CampaignSaveLoadHelper::PlayState::WriteState_기본();
			Global_CampaignSaveLoadHelper::WriteFile();
		}
	}
	std::filesystem::remove_all(folder);
}
BENCHMARK(FlushRun)->Unit(benchmark::kMicrosecond);

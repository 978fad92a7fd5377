/*
 * Times three kinds of sound work: reading the recipes from the assets folder, making one clip
 * from its recipe, and stepping twenty playing sources.
 */
#include "engine/sound/clip.h"
#include "engine/sound/recipes.h"
#include "engine/sound/source.h"
#include "engine/sound/synth.h"
#include "engine/template.h"

#include <benchmark/benchmark.h>

#include <array>

using namespace engine;

static void ReadAllSoundRecipes(benchmark::State &state)
{
	for(auto _ : state)
		benchmark::DoNotOptimize(ReadSoundRecipes(AssetsFolder() + "/sounds"));
}
BENCHMARK(ReadAllSoundRecipes)->Unit(benchmark::kMillisecond);

static void MakeSound(benchmark::State &state, const char *name)
{
	// The lookup by name is inside the loop and counts along with the making.
	for(auto _ : state)
		benchmark::DoNotOptimize(FindSound(name)->recipe->Make());
}
BENCHMARK_CAPTURE(MakeSound, hit, "hit")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(MakeSound, heal, "heal")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(MakeSound, world_forest, "world_forest")->Unit(benchmark::kMillisecond);

static void StepTwentySources(benchmark::State &state)
{
	std::array<AudioSource, 20> sources;
	for(AudioSource &source : sources) {
		// Looping keeps the sources playing however many steps the library asks for: 1000 steps of
		// 0.016 s are 16 s of sound.
		source.SetLooping(true);
		source.SetClip(FindSound("rain"));
		source.Play();
	}
	for(auto _ : state)
		StepSounds(0.016f);
}
BENCHMARK(StepTwentySources);

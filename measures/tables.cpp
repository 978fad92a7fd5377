#include "core/tables/data_sheet_loader.h"

#include <benchmark/benchmark.h>

// Reading and indexing all tables and texts.
static void load_pack(benchmark::State &state)
{
	for(auto _ : state)
		benchmark::DoNotOptimize(Global_DataSheetLoader().GetAllConsumableIDs().size());
}
BENCHMARK(load_pack)->Unit(benchmark::kMillisecond);

/*
 * Measures what the event bus costs when an event is raised with no Counter listening or with ten,
 * and when a listener comes and goes. A Counter hears the event only between Enable and Disable,
 * so each benchmark disables its own before the next one runs.
 */
#include "events/in_world_events.h"

#include <benchmark/benchmark.h>

static void RaiseUnheardEvent(benchmark::State &state)
{
	for(auto _ : state) {
		Bus::CallOn피해입음(nullptr, 0);
		benchmark::ClobberMemory();
	}
}
BENCHMARK(RaiseUnheardEvent);

namespace {
struct Counter : Listener {
	void Bind() override
	{
		// The entity is ignored, which is why the benchmarks can pass nullptr. The sum gives the
		// handler something to do.
		On(Bus::on피해입음, [this](ActiveEntity *, int dataIndex) { sum += dataIndex; });
	}
	int sum = 0;
};
}

static void RaiseEventWithTenListeners(benchmark::State &state)
{
	std::vector<Ref<Counter>> counters;
	for(int i = 0; i < 10; ++i)
		counters.emplace_back(new Counter)->Enable();
	for(auto _ : state) {
		Bus::CallOn피해입음(nullptr, 1);
		benchmark::ClobberMemory();
	}
	for(const auto &counter : counters)
		counter->Disable();
}
BENCHMARK(RaiseEventWithTenListeners);

// With as many others on the event as the argument says.
static void SubscribeAndRelease(benchmark::State &state)
{
	std::vector<Ref<Counter>> others;
	for(int i = 0; i < state.range(0); ++i)
		others.emplace_back(new Counter)->Enable();
	// Enabled after the others, so it joins an event that already has them.
	const Ref<Counter> counter = new Counter;
	for(auto _ : state) {
		counter->Enable();
		counter->Disable();
	}
	for(const auto &other : others)
		other->Disable();
}
BENCHMARK(SubscribeAndRelease)->Arg(0)->Arg(10);

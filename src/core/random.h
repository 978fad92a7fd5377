// Every chance of a run is drawn from a seeded stream that counts its draws, one stream for each purpose.
// A run that is saved and loaded again draws on as if it had never stopped.
#pragma once

#include "engine/ref.h"

#include <algorithm>
#include <cstdint>
#include <functional>
#include <iterator>
#include <string>
#include <string_view>

enum class SeedType : int;

struct Global_Random {
	class RandomClass;

	// Restores the streams that were saved, and seeds those that are missing: for a new run, all.
	static void Init();
	// Stores the streams; they reach the disk with the run's slots, in the same flush.
	static void SaveCurrentState();
	static void ClearAll();

	// The stream of a purpose. Only during a run: it fails before Init and after ClearAll.
	static RandomClass *GetRandom(SeedType type);

	// Streams that belong to one object and are not saved. Their seed is a draw of the run's generator, or of base.
	static Ref<RandomClass> CreateInstance();
	static Ref<RandomClass> CreateInstance(RandomClass *base);
	static Ref<RandomClass> CreateInstanceBySeed(int seed);

	// All streams as they are saved; empty outside a run.
	static std::string ToData();

	static inline int saves = 0; // how often they were
};

class Global_Random::RandomClass : public Shared<RandomClass> {
public:
	// The draw at which the sequence starts again.
	static constexpr int MAX_COUNT = 100000;

	explicit RandomClass(int seed, int draws = 0);

	int Next(); // 0 to 2147483646
	int Next(int maxValue);
	int Next(int minValue, int maxValue); // without maxValue, unless the two are equal
	double NextDouble();

	// One of a list that isn't empty.
	template <class List> auto &Pick(List &list) { return list[Next(0, static_cast<int>(std::size(list)))]; }
	// The same by what weightOf says of each; null when nothing has any weight.
	template <class List, class Weight> auto *PickByWeight(List &list, Weight weightOf)
	{
		int total = 0;
		for(const auto &each : list)
			total += std::invoke(weightOf, each);
		int draw = Next(0, total);
		const auto chosen =
		    std::ranges::find_if(list, [&](const auto &each) { return (draw -= std::invoke(weightOf, each)) < 0; });
		return chosen == std::end(list) ? nullptr : &*chosen;
	}

	int Seed() const { return seed; }
	int Count() const { return count; }
	// Goes back or forth to where the stream stood after so many draws.
	void SetCount(int newCount);

	std::string ToData() const;
	// Null when the text is no stream.
	static Ref<RandomClass> Parse(std::string_view data);

private:
	void Restart();
	void Fill();
	void CountDraw();
	std::int32_t Step();
	double Sample() { return Step() * (1.0 / 2147483647.0); }

	std::int32_t state[56]; // from 1 on; worked out at the first draw, since many streams never see one
	int next, nextOther;    // next is -1 until then
	int seed, count;
};

// A stream for one object, seeded when it is first drawn from. It isn't saved, so each save ends it: whether the run
// goes on or is loaded, the next draw begins a new one. Whoever is prepared for a fight is made again when the saved
// fight is continued, and must not have drawn anything by then.
class Luck {
public:
	Global_Random::RandomClass *get()
	{
		if(!stream || save != Global_Random::saves)
			stream = Global_Random::CreateInstance();
		save = Global_Random::saves;
		return stream.get();
	}
	Global_Random::RandomClass *operator->() { return get(); }

private:
	Ref<Global_Random::RandomClass> stream;
	int save = 0;
};

/*
 * Draws numbers from seeded streams and keeps those of a run in RANDOM. A stream is saved as its
 * seed and its count of draws alone, and loading it draws that often again. Init restores what was
 * saved, makes sure of the generator stream and lets that one seed whatever is still missing.
 * SaveCurrentState stores the streams, and ClearAll drops them together with their save.
 */
#include "core/random.h"

#include "core/enum_names.h"
#include "core/failures.h"
#include "core/ids/seed_type.h"
#include "core/local_save.h"
#include "core/text.h"

#include "engine/chance.h"
#include "engine/log.h"

#include <algorithm>
#include <array>
#include <limits>
#include <optional>
#include <stdexcept>
#include <vector>

namespace {

constexpr std::int32_t largest = std::numeric_limits<std::int32_t>::max();

// Sums go round at the ends of their range.
std::int32_t Add(std::int32_t a, std::int32_t b)
{
	return static_cast<std::int32_t>(static_cast<std::uint32_t>(a) + static_cast<std::uint32_t>(b));
}
std::int32_t Subtract(std::int32_t a, std::int32_t b)
{
	return static_cast<std::int32_t>(static_cast<std::uint32_t>(a) - static_cast<std::uint32_t>(b));
}
// The shift gives all ones for a negative value and 0 otherwise, so largest is added only below
// zero: -5 becomes 2147483642.
std::int32_t Lift(std::int32_t value) { return Add(value, (value >> 31) & largest); } // if it is below zero

// In which order the places of a stream are filled, but for the last.
constexpr std::array<std::uint8_t, 54> places = [] {
	std::array<std::uint8_t, 54> places{};
	// Gives 21, 42, 8, 29 and so on. As 21 and 55 share no factor, each place from 1 to 54 comes
	// up once; 55 is filled apart.
	for(int i = 0; i < 54; ++i)
		places[i] = 21 * (i + 1) % 55;
	return places;
}();

}

using RandomClass = Global_Random::RandomClass;

RandomClass::RandomClass(int seed, int draws) : seed(seed)
{
	Restart();
	for(draws %= MAX_COUNT; draws > 0; --draws)
		Next();
}

void RandomClass::Restart()
{
	// Marks the state as not worked out, so that the next Step fills it from the seed again.
	next = -1;
	count = 0;
}

// Knuth's subtractive generator. Saved runs rely on its exact sequence.
void RandomClass::Fill()
{
	// The lowest int has no positive counterpart, so largest stands in for it. A seed and its
	// negative give the same sequence.
	std::int32_t a = 161803398 - (seed == std::numeric_limits<int>::min() ? largest : std::abs(seed)), b = 1;
	state[55] = a;
	// Two places per round: a and b swap roles after each one, which saves copying them.
	for(std::size_t i = 0; i < places.size(); i += 2) {
		state[places[i]] = b;
		a = Lift(Subtract(a, b));
		state[places[i + 1]] = a;
		b = Lift(Subtract(b, a));
	}
	// Each takes off the one 31 places on, round the end. In two parts, of which a processor does several at once.
	for(int round = 0; round < 4; ++round) {
		for(int i = 1; i < 25; ++i)
			state[i] = Lift(Subtract(state[i], state[i + 31]));
		// Must follow the first loop and run upward, since it reads places already changed in this
		// round: 25 takes off the new 1, and 49 the new 25.
		for(int i = 25; i < 56; ++i)
			state[i] = Lift(Subtract(state[i], state[i - 24]));
	}
	next = 0;
	nextOther = 21;
}

std::int32_t RandomClass::Step()
{
	if(next < 0)
		Fill();
	// Place 0 is never used, so both positions go from 55 back to 1.
	if(++next == 56)
		next = 1;
	if(++nextOther == 56)
		nextOther = 1;
	std::int32_t value = Subtract(state[next], state[nextOther]);
	// Keeps the result at 2147483646 or less, so that Sample stays below 1 and a draw never
	// reaches its upper bound.
	if(value == largest)
		--value;
	return state[next] = Lift(value);
}

void RandomClass::CountDraw()
{
	// The draw after number 99999 starts over from the seed and counts as number 1, so count stays
	// below MAX_COUNT.
	if(count + 1 == MAX_COUNT)
		Restart();
	++count;
}

int RandomClass::Next()
{
	CountDraw();
	return Step();
}

int RandomClass::Next(int maxValue)
{
	// Refused before it is counted, so a failed call leaves the stream where it stood.
	if(maxValue < 0)
		throw std::out_of_range("a draw below " + std::to_string(maxValue));
	CountDraw();
	return static_cast<int>(Sample() * maxValue);
}

int RandomClass::Next(int minValue, int maxValue)
{
	if(minValue > maxValue)
		throw std::out_of_range("a draw from " + std::to_string(minValue) + " to " + std::to_string(maxValue));
	CountDraw();
	// Taken in 64 bits, since the distance between two ints can be up to 4294967295.
	const std::int64_t range = std::int64_t(maxValue) - minValue;
	if(range <= largest)
		return static_cast<int>(Sample() * range) + minValue;

	// One value can't reach that far.
	const std::int32_t value = Step();
	// The second value only decides the sign. The sum lies between 0 and 4294967292, so the
	// quotient below stays under 1.
	const double wide = (Step() % 2 == 0 ? -value : value) + 2147483646.0;
	return static_cast<int>(static_cast<std::int64_t>(wide / 4294967293.0 * range) + minValue);
}

double RandomClass::NextDouble()
{
	CountDraw();
	return Sample();
}

void RandomClass::SetCount(int newCount)
{
	if(newCount == count)
		return;
	// The generator can't step backward, so going from 10 to 7 means a restart and seven draws;
	// going forward replays from the start too.
	Restart();
	for(; newCount > 0; --newCount)
		Next();
}

// Seed 42 after 7 draws gives "42:7", and Parse hands both numbers to the constructor, which draws
// 7 times.
std::string RandomClass::ToData() const { return std::to_string(seed) + ':' + std::to_string(count); }

Ref<RandomClass> RandomClass::Parse(std::string_view data)
{
	const auto parts = Split(data, ':');
	try {
		return parts.size() < 2 ? nullptr : new RandomClass(ToInt(parts[0]), ToInt(parts[1]));
	} catch(const TarselStringParseException &) {
		return nullptr;
	}
}

namespace {

struct Stream {
	SeedType type;
	Ref<RandomClass> random;
};
std::vector<Stream> RANDOM; // in the order in which they came; empty outside a run

RandomClass *Find(SeedType type)
{
	const auto stream = std::ranges::find(RANDOM, type, &Stream::type);
	return stream == RANDOM.end() ? nullptr : stream->random.get();
}

std::optional<SeedType> ToSeedType(std::string_view text)
{
	if(const auto byName = ParseEnum<SeedType>(text))
		return byName;
	// Its number will do as well.
	for(const SeedType type : MembersOf<SeedType>())
		if(text == std::to_string(static_cast<int>(type)))
			return type;
	return std::nullopt;
}

void Restore(std::string_view saved)
{
	for(const std::string_view entry : Split(saved, ',')) {
		const auto parts = Split(entry, '|');
		const auto type = ToSeedType(parts[0]);
		// The first entry of a type wins. Init gives a fresh stream to a type whose entry is left
		// out here.
		const auto random = type && parts.size() > 1 && !Find(*type) ? RandomClass::Parse(parts[1]) : nullptr;
		if(random)
			RANDOM.push_back({*type, random});
		else
			engine::LogError("a saved random stream is damaged or there twice, and left out: " + std::string(entry));
	}
}

}

void Global_Random::Init()
{
	RANDOM.clear();
	const auto saved = Global_LocalSaveLoadHelper::LoadRandomSeedData();
	if(saved && !saved->empty())
		Restore(*saved);

	// Has to be there before the loop below, because GetRandom seeds each missing stream with a
	// draw from it.
	if(!Find(SeedType::생성기))
		RANDOM.push_back({SeedType::생성기, CreateInstanceBySeed(engine::RandomSeed())});
	for(const SeedType type : MembersOf<SeedType>())
		GetRandom(type);
}

void Global_Random::SaveCurrentState()
{
	// Counted even when there is nothing to store, since Luck compares this number to end its
	// streams.
	++saves;
	if(!RANDOM.empty())
		Global_LocalSaveLoadHelper::SaveRandomSeedData(ToData());
}

void Global_Random::ClearAll()
{
	RANDOM.clear();
	Global_LocalSaveLoadHelper::DeleteRandomSeedData();
}

RandomClass *Global_Random::GetRandom(SeedType type)
{
	if(RandomClass *random = Find(type))
		return random;
	// Moves the generator on by one draw, so the order of first requests decides which seed a
	// stream gets.
	const Ref<RandomClass> random = CreateInstance();
	RANDOM.push_back({type, random});
	return random.get();
}

Ref<RandomClass> Global_Random::CreateInstance()
{
	// Find and not GetRandom, which would call this method again for a missing generator, without
	// end.
	RandomClass *generator = Find(SeedType::생성기);
	if(!generator)
		throw InWorldException("a draw outside a run");
	return CreateInstance(generator);
}

Ref<RandomClass> Global_Random::CreateInstance(RandomClass *base) { return CreateInstanceBySeed(base->Next(largest)); }
Ref<RandomClass> Global_Random::CreateInstanceBySeed(int seed) { return new RandomClass(seed); }

std::string Global_Random::ToData()
{
	// Gives entries such as NAME|42:7 with commas between them, which Restore takes apart in the
	// same order.
	return Join(RANDOM, ',',
	            [](const Stream &stream) { return std::string(NameOf(stream.type)) + '|' + stream.random->ToData(); });
}

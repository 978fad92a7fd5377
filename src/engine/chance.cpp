/*
 * Draws from two separate generators, so calls of RandomBetween don't shift what RandomSeed gives
 * next.
 */
#include "engine/chance.h"

#include <algorithm>
#include <limits>
#include <random>

namespace engine {

static std::mt19937 &Generator()
{
	static std::mt19937 generator{std::random_device{}()};
	return generator;
}
static std::mt19937 &Seeds()
{
	static std::mt19937 generator{std::random_device{}()};
	return generator;
}

float RandomBetween(float from, float to) { return std::uniform_real_distribution<float>(from, to)(Generator()); }

int RandomBetween(int from, int to)
{
	// From 0 to 3 gives 0, 1 or 2; from 2 to 2 gives 2, and a to below from gives from.
	return std::uniform_int_distribution<int>(from, std::max(from, to > from ? to - 1 : to))(Generator());
}

int RandomSeed() { return std::uniform_int_distribution<int>(0, std::numeric_limits<int>::max() - 1)(Seeds()); }

void SeedChance(unsigned seed)
{
	Generator().seed(seed);
	Seeds().seed(seed);
}

}

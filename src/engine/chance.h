// Chance that no run depends on: trembling, the variant of a sound, the seed of a new run.
// What belongs to a run is drawn from its seeded streams instead.
#pragma once

namespace engine {

float RandomBetween(float from, float to);
int RandomBetween(int from, int to); // without to, unless the two are equal

// So that the same things happen again. Without this call every start of the program differs.
void SeedChance(unsigned seed);

}

// Chance that no run depends on, such as trembling and the variant of a sound, and the seeds of new runs.
// What belongs to a run is drawn from its seeded streams instead.
#pragma once

namespace engine {

float RandomBetween(float from, float to);
int RandomBetween(int from, int to); // without to, unless the two are equal

// A seed for what must not depend on how much was drawn for show before it.
int RandomSeed();

// So that the same things happen again. Without this call every start of the program differs.
void SeedChance(unsigned seed);

}

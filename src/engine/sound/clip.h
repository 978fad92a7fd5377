// The sounds of the game by name, as the tables in assets/sounds describe them.
#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace engine {

class SoundRecipe;

struct SoundClip {
	std::string name;
	std::shared_ptr<const SoundRecipe> recipe;
	float pitch = 1;  // 2 is an octave higher and half as long
	float length = 0; // seconds
};

// None for a name that no table has.
const SoundClip *FindSound(std::string_view name, float pitch = 1);

// Reads the tables of a folder in place of those before, and throws a DataError when something in them does not fit.
// Without a call, those of the game are read when the first sound is looked for; if they don't fit, there are no
// sounds.
void LoadSounds(const std::string &folder);

}

// Reads how the game's sounds are made, from the tables in assets/sounds; assets/sounds/README.md tells how to write
// them.
#pragma once

#include <map>
#include <memory>
#include <string>

namespace engine {

class SoundRecipe;

using SoundRecipes = std::map<std::string, std::shared_ptr<const SoundRecipe>, std::less<>>;

// Throws a DataError at the first thing that does not fit.
SoundRecipes ReadSoundRecipes(const std::string &folder);

}

// Reads how the sounds of the game are made; assets/sounds/README.md tells how that is written.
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

// The hero as tall as a window, in the look of who is good or evil by now.
#pragma once

#include "ui/framework/portrait.h"

#include <optional>

enum class CharacterID : int;

// In the look that the player has chosen, unless another is named; null where there is none.
Graphic_Portrait *LoadPoster(CharacterID id, engine::Object &place, std::optional<int> skin = {});

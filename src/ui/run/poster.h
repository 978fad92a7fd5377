// The hero as tall as a window, in the look of who is good or evil by now.
#pragma once

#include "ui/framework/portrait.h"

enum class CharacterID : int;

Graphic_Portrait *LoadPoster(CharacterID id, engine::Object &place); // null where there is none

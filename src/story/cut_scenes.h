// Scenes that stand by themselves and are known by a key: a battle event ends with one, or a fight begins with it. Each
// is a stage direction with the key for its line.
#pragma once

#include "engine/routine.h"

#include <string>
#include <string_view>

struct CutScene {
	static std::string_view BeforeFight();        // the key of the one that the prepared fight opens with, or ""
	static engine::Routine Play(std::string key); // at its own pace, which the player can hurry
};

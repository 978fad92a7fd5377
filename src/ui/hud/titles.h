// How the titles of an elite shine, wherever it shows.
#pragma once

#include "engine/geometry.h"

#include <optional>
#include <vector>

enum class EffectID : int;

// Several shine in one colour; nothing for a single one that has none.
std::optional<engine::Color> TitleColor(const std::vector<EffectID> &titles);

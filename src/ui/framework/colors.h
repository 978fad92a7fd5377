// Colours that mean the same on every screen, for letters on dark ground.
#pragma once

#include "engine/geometry.h"

inline constexpr engine::Color goodColor{0.56f, 0.88f, 0.69f, 1};
inline constexpr engine::Color badColor{0.94f, 0.56f, 0.71f, 1}; // also of what can't be paid

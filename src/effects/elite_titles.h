// Titles that set some enemies apart. They stay with their carrier for its whole life.
#pragma once

#include <vector>

enum class EffectID : int;

EffectID GetRandomTitleEffectID(const std::vector<EffectID> &exceptList);

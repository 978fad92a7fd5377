// Every character. Rules test the blocks of numbers, such as 20 to 29 for Iris.
#pragma once

enum class CharacterID : int {
#define MEMBER(name, value) name = value,
#include "core/ids/character_id.inc"
#undef MEMBER
};

// Every item that can be used up, skill books and contracts among them.
#pragma once

enum class ConsumableID : int {
#define MEMBER(name, value) name = value,
#include "core/ids/consumable_id.inc"
#undef MEMBER
};

// The purposes of the seeded random streams. Saved under their names, seeded in this order.
#pragma once

enum class SeedType : int {
#define MEMBER(name, value) name = value,
#include "core/ids/seed_type.inc"
#undef MEMBER
};

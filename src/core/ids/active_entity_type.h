// What an action looks like when it is played back. Saved random streams depend on the numbers.
#pragma once

enum class ActiveEntityType : int {
#define MEMBER(name, value) name = value,
#include "core/ids/active_entity_type.inc"
#undef MEMBER
};

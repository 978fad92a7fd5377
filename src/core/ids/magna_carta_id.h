// The oaths that can be sworn before a run.
#pragma once

enum class MagnaCartaID : int {
#define MEMBER(name, value) name = value,
#include "core/ids/magna_carta_id.inc"
#undef MEMBER
};

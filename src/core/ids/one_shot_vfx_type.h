// Effects that show once and are gone.
#pragma once

enum class OneShotVfxType : int {
#define MEMBER(name, value) name = value,
#include "core/ids/one_shot_vfx_type.inc"
#undef MEMBER
};

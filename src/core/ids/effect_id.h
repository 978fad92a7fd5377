// Every status effect, trait, title, weather, party-wide effect and hidden counter.
#pragma once

enum class EffectID : int {
#define MEMBER(name, value) name = value,
#include "core/ids/effect_id.inc"
#undef MEMBER
};

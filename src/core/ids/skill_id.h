// Every skill: of heroes, companions, monsters, artifacts and skill books.
#pragma once

enum class SkillID : int {
#define MEMBER(name, value) name = value,
#include "core/ids/skill_id.inc"
#undef MEMBER
};

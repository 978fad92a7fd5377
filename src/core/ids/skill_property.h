// What kind of skill a skill counts as, for effects, artifacts and passives that ask.
#pragma once

#include "core/flags.h"

enum class SkillProperty : int {
	None = 0,
	공격스킬로분류 = 1,
	광역타겟이지만단일대상판정임 = 2,
	제외되지않음 = 4,
	당황효과를받지않음 = 8,
	연참이고정감소됨 = 16,
	과부하되지않음 = 32,
	이동스킬로분류 = 64,
	불마법으로분류 = 128,
	얼음마법으로분류 = 256,
	전기마법으로분류 = 512,
	숲마법으로분류 = 1024,
	어둠마법으로분류 = 2048,
	가변스킬임 = 4096, // a companion may learn it by chance
	회복스킬로분류 = 8192,
	도발효과를받지않음 = 16384,
	위치를이동시키는스킬임 = 32768,
	위치를랜덤으로섞는스킬임 = 65536,
	방어스킬로분류 = 131072
};
template <> inline constexpr bool isFlags<SkillProperty> = true;

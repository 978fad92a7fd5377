// When a skill with limited uses gets them back.
#pragma once

enum class SkillUseCountResetPhase : int {
	충전되지않음,
	전투시작시충전,
	휴식시충전,
	하루시작시충전,
	상점방문시충전,
	전투시작및시간흐름시충전
};

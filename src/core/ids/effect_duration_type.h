// When an effect runs out by itself.
#pragma once

enum class EffectDurationType : int {
	반영구지속,
	N턴후회수_진영턴시작,
	N턴후회수_개별턴시작,
	N턴후회수_개별턴종료,
	N턴후회수_상대진영턴종료,
	이번턴종료시회수_개별턴,
	다음턴시작시회수_진영턴,
	타일이벤트시작,
	N시간후회수
};

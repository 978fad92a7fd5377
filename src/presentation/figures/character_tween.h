// Moves whole figures about the stage. A long way is shortened: a figure that has far to go appears close by.
#pragma once

#include "engine/tween.h"

struct CharacterTween {
	using Object = engine::Object;
	using Vec2 = engine::Vec2;
	using Ease = engine::Ease;

	static constexpr float ANIM_DIST_MAX = 4.5f;

	// Where a way to the target begins to be shown.
	static Vec2 GetPreferredStartPos(Vec2 myPos, Vec2 targetPos);
	static Ref<engine::Tween> MoveToTarget(Object &me, Vec2 targetPos, float time, float delay = 0,
	                                       Ease ease = Ease::OutCirc, bool usePreferredStartPos = true);
	// And back to where it stands now, after a pause.
	static void MoveToTargetAndBack(Object &me, Vec2 targetPos, float time1, float time2, float intervalTime,
	                                Ease ease);
	static Ref<engine::Tween> MoveToLocalZero(Object &me, float time, float delay, Ease ease);
};

/*
 * Moves a figure along a straight line by a tween whose outer lambda fixes the start and whose
 * inner one sets the position between start and target. The start is thus read when the tween asks
 * for it, not by the caller.
 */
#include "presentation/figures/character_tween.h"

#include "engine/object.h"

#include <cmath>

using namespace engine;

Vec2 CharacterTween::GetPreferredStartPos(Vec2 myPos, Vec2 targetPos)
{
	const float way = targetPos.x - myPos.x;
	if(std::abs(way) <= ANIM_DIST_MAX)
		return myPos;
	// A figure at x = -3 with its target at 6 starts from 1.5, on its own side and already at the
	// target's height.
	return {targetPos.x + (way < 0 ? ANIM_DIST_MAX : -ANIM_DIST_MAX), targetPos.y};
}

Ref<Tween> CharacterTween::MoveToTarget(Object &me, Vec2 targetPos, float time, float delay, Ease ease,
                                        bool usePreferredStartPos)
{
	const Ref<Tween> tween = Tweens::Start(me, time, [&me, targetPos, usePreferredStartPos]() -> Tween::Apply {
		const Vec2 from = usePreferredStartPos ? GetPreferredStartPos(me.Position(), targetPos) : me.Position();
		return [&me, from, targetPos](float way) { me.SetPosition(Lerp(from, targetPos, way)); };
	});
	tween->With(ease)->After(delay);
	return tween;
}

void CharacterTween::MoveToTargetAndBack(Object &me, Vec2 targetPos, float time1, float time2, float intervalTime,
                                         Ease ease)
{
	const Vec2 home = me.Position();
	MoveToTarget(me, targetPos, time1, 0, ease);
	// With false it sets out from where it is, without a jump towards home.
	MoveToTarget(me, home, time2, time1 + intervalTime, Ease::InSine, false);
}

Ref<Tween> CharacterTween::MoveToLocalZero(Object &me, float time, float delay, Ease ease)
{
	const Ref<Tween> tween = Tweens::Start(me, time, [&me]() -> Tween::Apply {
		Vec2 from = me.LocalPosition();
		// From x = -7 it starts at -4.5 and at height 0; a nearer one keeps its height.
		if(std::abs(from.x) > ANIM_DIST_MAX)
			from = {std::copysign(ANIM_DIST_MAX, from.x), 0};
		return [&me, from](float way) { me.SetLocalPosition(Lerp(from, {}, way)); };
	});
	tween->With(ease)->After(delay);
	return tween;
}

// How Jade moves, whatever she has become. Classes with spells of their own add them with .like = &mage, and their
// animations under "Mage/" and their name.
#pragma once

#include "presentation/figures/figure_kind.h"

extern const AddedFigure mage;

// The words of their rows. The data of a spell land with its steps, the animation is a mere gesture.
namespace jade {

using namespace show;

inline constexpr At staff = Subject + engine::Vec2{0.6f, 1}, heart = Target + Up(0.7f);
inline constexpr float raised = 0.45f; // the staff, since the spell began

inline Steps Shoots(const char *bullet, At at = heart)
{
	return {Wait(raised), Bullet(bullet, staff, at), WaitForArrival(), LandAll(), Wait(0.2f)};
}
inline Steps Drops(const char *ball) // on all of them
{
	return {Ready(ball, Subject + Up(3)),
	        Wait(raised),
	        Launch(Enemies + Up(1.5f)),
	        WaitForArrival(),
	        LandAll(),
	        Shake(),
	        Wait(0.3f)};
}
inline Steps Strikes(const char *effect, At at)
{
	return {Wait(raised), OneShot(effect, at), LandAll(), LittleShake(), Wait(0.3f)};
}
inline Steps Blesses(const char *effect, At at) { return {Wait(raised), OneShot(effect, at), LandAll(), Wait(0.3f)}; }
inline Steps StrikesHard(const char *effect, At at, float slowFor = 0.5f)
{
	return {Wait(raised), SlowTime(0.3f, slowFor), Shake(), OneShot(effect, at), LandAll(), Wait(0.3f)};
}

inline FigureKind::Act Spell(std::vector<ActiveEntityType> types, Steps steps, const char *trigger = "Spell")
{
	return {.types = std::move(types), .trigger = trigger, .steps = std::move(steps)};
}

}

/*
 * Moves values over time by way of one shared list of tweens. Start appends to it, and the frame
 * step advances each running tween by the frame's time, eases its progress and hands that to an
 * apply function, which writes to the target. The apply function is made by begin at the first
 * step after the delay. Tweens that have ended stay listed until the step has gone round, so loops
 * over the list check whether one still runs. Time must be advanced before the step, which reads
 * its deltas.
 */
#include "engine/tween.h"

#include "engine/chance.h"
#include "engine/failure.h"
#include "engine/object.h"
#include "engine/template.h"
#include "engine/time.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// These references keep a tween alive and moving when whoever started it holds none.
std::vector<Ref<Tween>> tweens;

// By index and with a reference of our own: an end may start or stop other tweens.
template <class Call> void ForEachOf(const Mortal &target, Call call)
{
	// The size is read anew each round, so tweens that a call starts are visited too, and no
	// iterator is held that a growing vector would invalidate.
	for(std::size_t i = 0; i < tweens.size(); ++i)
		if(const Ref<Tween> tween = tweens[i]; tween->IsRunning() && tween->IsOf(target))
			call(*tween);
}

}

// In the order of the enumeration.
constexpr const char *easeNames[] = {"Linear",    "InSine",  "OutSine",  "InOutSine",  "InQuad", "OutQuad",
                                     "InOutQuad", "InCubic", "OutCubic", "InOutCubic", "InExpo", "OutExpo",
                                     "InCirc",    "OutCirc", "InBack",   "OutBack"};

std::optional<Ease> FindEase(std::string_view name)
{
	const auto found = std::find(std::begin(easeNames), std::end(easeNames), name);
	// The position in the names is the value of the enumeration: "OutQuad" stands at 5, and so
	// does Ease::OutQuad. A name added to one must go to the same place in the other.
	return found == std::end(easeNames) ? std::nullopt : std::optional(static_cast<Ease>(found - easeNames));
}

void ReadField(const FieldValue &from, Ease &to)
{
	const std::optional<Ease> ease = FindEase(from.Text());
	// Fail has to leave this function, because the assignment below reads the ease without another
	// check.
	if(!ease)
		from.Fail("there is no ease \"" + from.Text() + "\"");
	to = *ease;
}

float Eased(Ease ease, float t)
{
	constexpr float pi = 3.14159265f, back = 1.70158f;
	// What is left of the way: the Out eases are the In eases run from the other end, 1 - In(1 -
	// t).
	const float u = 1 - t;
	switch(ease) {
	case Ease::Linear:
		return t;
	case Ease::InSine:
		return 1 - std::cos(t * pi / 2);
	case Ease::OutSine:
		return std::sin(t * pi / 2);
	case Ease::InOutSine:
		return (1 - std::cos(t * pi)) / 2;
	case Ease::InQuad:
		return t * t;
	case Ease::OutQuad:
		return 1 - u * u;
	case Ease::InOutQuad:
		// Both halves meet at 0.5: 2 * 0.25 on the left, 1 - 2 * 0.25 on the right.
		return t < 0.5f ? 2 * t * t : 1 - 2 * u * u;
	case Ease::InCubic:
		return t * t * t;
	case Ease::OutCubic:
		return 1 - u * u * u;
	case Ease::InOutCubic:
		return t < 0.5f ? 4 * t * t * t : 1 - 4 * u * u * u;
	case Ease::InExpo:
		// The power is still about 0.001 at 0, so the start is set by hand; OutExpo does the same
		// for its end.
		return t <= 0 ? 0 : std::exp2(10 * t - 10);
	case Ease::OutExpo:
		return t >= 1 ? 1 : 1 - std::exp2(-10 * t);
	case Ease::InCirc:
		// Rounding may push t * t a little above 1, and the root of a negative number would be
		// NaN.
		return 1 - std::sqrt(std::max(0.f, 1 - t * t));
	case Ease::OutCirc:
		return std::sqrt(std::max(0.f, 1 - u * u));
	case Ease::InBack:
		return t * t * ((back + 1) * t - back);
	case Ease::OutBack:
		// Passes its goal and comes back: at 0.5 it is already about 1.09. InBack likewise dips
		// below 0 first.
		return 1 - u * u * ((back + 1) * u - back);
	}
	return t;
}

// --- one tween

void Tween::Stop()
{
	// Clearing the flag first makes a second Stop, or one from within the call below, do nothing,
	// so the final call is made once.
	if(!std::exchange(running, false))
		return;
	// The call may drop the last other reference to this tween, which must outlive the rest of the
	// method.
	const Ref<Tween> keep = this;
	if(const auto call = std::exchange(always, {}))
		Guarded(call);
}

void Tween::Complete()
{
	if(!running)
		return;
	const Ref<Tween> keep = this;
	if(target) {
		// Completed before its first step, it has not read its start yet, and there is no apply
		// function to send to the end.
		if(!apply)
			apply = begin();
		// An even number of swings ends where it began: 2 is there and back, so 0; 3 ends at 1.
		// The ease is passed over, so the end is exact.
		apply(swinging && turns > 0 && turns % 2 == 0 ? 0 : 1);
	}
	// Cleared before the calls, so that they see an ended tween and may start another on the same
	// target.
	running = false;
	if(const auto call = std::exchange(onEnd, {}))
		Guarded(call);
	if(const auto call = std::exchange(always, {}))
		Guarded(call);
}

void Tween::Step()
{
	// Must come before apply, whose closures hold plain references to the target.
	if(!target)
		return Stop();
	const float delta = real ? Time::RealDelta() : Time::Delta();
	if(delay > 0) {
		delay -= delta;
		if(delay > 0)
			return;
		// Time beyond the delay counts as movement: 0.01 left and a frame of 0.03 give 0.02
		// passed. The delay is now zero or below, so later frames take the other branch.
		passed = -delay;
	} else {
		passed += delta;
	}
	if(!apply)
		apply = begin();

	// A duration of 0 counts as one full round, so a plain tween completes at its first step.
	const float rounds = seconds > 0 ? passed / seconds : 1;
	if(turns >= 0 && rounds >= static_cast<float>(turns))
		return Complete();
	// With 0.5 seconds a round and 0.6 passed, rounds is 1.2: round 1, 0.2 into it. When swinging,
	// odd rounds run backwards, so the ease gets 0.8.
	const float round = std::floor(rounds);
	const float t = rounds - round;
	const bool backwards = swinging && std::fmod(round, 2.f) == 1;
	apply(Eased(ease, backwards ? 1 - t : t));
}

// --- all of them

Ref<Tween> Tweens::Start(const Mortal &target, float seconds, Tween::Begin begin)
{
	const Ref<Tween> tween = new Tween;
	tween->target = &target;
	tween->seconds = seconds;
	tween->begin = std::move(begin);
	tweens.push_back(tween);
	return tween;
}

bool Tweens::Running(const Mortal &target)
{
	bool any = false;
	// A tween that still waits out its delay counts as running too.
	ForEachOf(target, [&any](Tween &) { any = true; });
	return any;
}

void Tweens::Stop(const Mortal &target)
{
	ForEachOf(target, [](Tween &tween) { tween.Stop(); });
}

void Tweens::Complete(const Mortal &target)
{
	ForEachOf(target, [](Tween &tween) { tween.Complete(); });
}

void Tweens::StopAll()
{
	// The list is cleared only after this loop, which also reaches tweens that a final call starts
	// meanwhile.
	for(std::size_t i = 0; i < tweens.size(); ++i)
		Ref<Tween>(tweens[i])->Stop();
	tweens.clear();
}

void Tweens::Step()
{
	// The count is taken beforehand, so tweens started during this loop take their first step in
	// the next round.
	for(std::size_t i = 0, count = tweens.size(); i < count; ++i) {
		const Ref<Tween> tween = tweens[i];
		// A step for which Guarded returns false ends its tween, which would otherwise be tried
		// again each frame.
		if(tween->running && !Guarded([&tween] { tween->Step(); }))
			tween->Stop();
	}
	// Removed only now, because erasing inside the loop would shift the indices.
	std::erase_if(tweens, [](const Ref<Tween> &tween) { return !tween->IsRunning(); });
}

// --- the usual movements

namespace {

// One coordinate of a place, so that another tween may move the other one.
template <float Vec2::*Axis, Vec2 (Object::*Get)() const, void (Object::*Set)(Vec2)>
Ref<Tween> AnimateAxis(Object &object, float to, float seconds)
{
	return Animate(
	    object, seconds, to, [](Object &o) { return (o.*Get)().*Axis; },
	    [](Object &o, float value) {
		    // Read afresh at each step: a whole place remembered from the start would undo what a
		    // tween of the other coordinate has done since.
		    Vec2 now = (o.*Get)();
		    now.*Axis = value;
		    (o.*Set)(now);
	    });
}

}

Ref<Tween> MoveTo(Object &o, Vec2 to, float s) { return Animate(o, s, to, &Object::Position, &Object::SetPosition); }
Ref<Tween> MoveXTo(Object &o, float x, float s)
{
	return AnimateAxis<&Vec2::x, &Object::Position, &Object::SetPosition>(o, x, s);
}
Ref<Tween> MoveYTo(Object &o, float y, float s)
{
	return AnimateAxis<&Vec2::y, &Object::Position, &Object::SetPosition>(o, y, s);
}
Ref<Tween> MoveLocalTo(Object &o, Vec2 to, float s)
{
	return Animate(o, s, to, &Object::LocalPosition, &Object::SetLocalPosition);
}
Ref<Tween> MoveLocalYTo(Object &o, float y, float s)
{
	return AnimateAxis<&Vec2::y, &Object::LocalPosition, &Object::SetLocalPosition>(o, y, s);
}
Ref<Tween> MoveAnchoredTo(Object &o, Vec2 to, float s)
{
	return Animate(o, s, to, &Object::AnchoredPosition, &Object::SetAnchoredPosition);
}
Ref<Tween> MoveAnchoredXTo(Object &o, float x, float s)
{
	return AnimateAxis<&Vec2::x, &Object::AnchoredPosition, &Object::SetAnchoredPosition>(o, x, s);
}
Ref<Tween> MoveAnchoredYTo(Object &o, float y, float s)
{
	return AnimateAxis<&Vec2::y, &Object::AnchoredPosition, &Object::SetAnchoredPosition>(o, y, s);
}
Ref<Tween> MoveBy(Object &o, Vec2 way, float s)
{
	return Tweens::Start(o, s, [&o, way]() -> Tween::Apply {
		// Adds only the difference to the last step: for a way of 10, progress 0.3 and then 0.5
		// add 3 and then 2. An ease that falls back from its overshoot takes the surplus off
		// again.
		return [&o, way, done = 0.f](float now) mutable {
			o.SetPosition(o.Position() + way * (now - done));
			done = now;
		};
	});
}
Ref<Tween> ScaleTo(Object &o, Vec2 to, float s)
{
	return Animate(o, s, to, &Object::Scale, static_cast<void (Object::*)(Vec2)>(&Object::SetScale));
}
Ref<Tween> ScaleTo(Object &o, float uniform, float s) { return ScaleTo(o, Vec2{uniform, uniform}, s); }
Ref<Tween> ScaleXTo(Object &o, float x, float s)
{
	return AnimateAxis<&Vec2::x, &Object::Scale, &Object::SetScale>(o, x, s);
}
Ref<Tween> ScaleYTo(Object &o, float y, float s)
{
	return AnimateAxis<&Vec2::y, &Object::Scale, &Object::SetScale>(o, y, s);
}

Ref<Tween> RotateTo(Object &o, float degrees, float s)
{
	return Tweens::Start(o, s, [&o, degrees]() -> Tween::Apply {
		// The remainder lies between -180 and 180: from 350 to 10 degrees the difference is -340,
		// which becomes 20, so the turn ends at 370.
		const float from = o.Rotation(), way = std::remainder(degrees - from, 360.f);
		return [&o, from, way](float now) { o.SetRotation(from + way * now); };
	});
}

Ref<Tween> Shake(Object &o, float strength, float s, int vibrato)
{
	const int swings = std::max(1, static_cast<int>(vibrato * s));
	// The first and the last place stay zero, so the shaking starts and ends without an offset.
	// There are at least two, which the index arithmetic below relies on.
	std::vector<Vec2> places(swings + 1);
	for(int i = 1; i < swings; ++i) {
		const float angle = RandomBetween(0.f, 6.2831853f);
		// With 5 swings the offsets shrink from 0.8 of the strength at the first to 0.2 at the
		// fourth.
		places[i] = Vec2{std::cos(angle), std::sin(angle)} * (strength * (1 - static_cast<float>(i) / swings));
	}
	Ref<Tween> tween = Tweens::Start(o, s, [&o, places]() -> Tween::Apply {
		return [&o, places, done = Vec2{}](float now) mutable {
			const float at = std::clamp(now, 0.f, 1.f) * static_cast<float>(places.size() - 1);
			// At the very end of 5 swings at is 5, but i is held at 4, so that the place after it
			// exists and is reached in full.
			const std::size_t i = std::min(static_cast<std::size_t>(at), places.size() - 2);
			const Vec2 offset = Lerp(places[i], places[i + 1], at - static_cast<float>(i));
			// Swaps the previous offset for the new one, which leaves room for other movements of
			// the same object.
			o.SetLocalPosition(o.LocalPosition() + offset - done);
			done = offset;
		};
	});
	// The default ease would crowd the swings together at the beginning.
	tween->With(Ease::Linear);
	return tween;
}

}

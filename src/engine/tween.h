// Values that move over time: places, sizes, colours, numbers.
//
//     MoveTo(figure, {2, -1}, 0.5f)->With(Ease::OutCirc)->After(0.2f)->Then([] { ... });
//
// The start is read when the movement begins, after its delay. When the target goes, its tweens stop without an end.
#pragma once

#include "engine/geometry.h"
#include "engine/life.h"

#include <functional>
#include <optional>
#include <string_view>

namespace engine {

class FieldValue;
class Object;

enum class Ease {
	Linear,
	InSine,
	OutSine,
	InOutSine,
	InQuad,
	OutQuad,
	InOutQuad,
	InCubic,
	OutCubic,
	InOutCubic,
	InExpo,
	OutExpo,
	InCirc,
	OutCirc,
	InBack,
	OutBack,
};

std::optional<Ease> FindEase(std::string_view name);
void ReadField(const FieldValue &from, Ease &to); // by its name

// The way from 0 to 1, with overshoot where the ease has one.
float Eased(Ease ease, float t);

class Tween : public Shared<Tween> {
public:
	using Apply = std::function<void(float way)>; // 0 at the start, 1 at the end
	using Begin = std::function<Apply()>;         // reads the start values

	Tween *With(Ease value)
	{
		ease = value;
		return this;
	}
	Tween *After(float seconds)
	{
		delay = seconds;
		return this;
	}
	Tween *InRealTime()
	{
		real = true;
		return this;
	}
	// Once it has arrived, also by Complete.
	Tween *Then(std::function<void()> call)
	{
		onEnd = std::move(call);
		return this;
	}
	// However it ends: arrived, stopped, or its target gone. For whoever waits on it.
	Tween *Finally(std::function<void()> call)
	{
		always = std::move(call);
		return this;
	}
	// There and back again, for ever or so many times one way.
	Tween *BackAndForth(int times = -1)
	{
		turns = times;
		swinging = true;
		return this;
	}
	Tween *Again(int times = -1)
	{
		turns = times;
		return this;
	}

	bool IsRunning() const { return running; }
	bool IsOf(const Mortal &thing) const { return target.Get() == &thing; }
	void Stop();     // where it is
	void Complete(); // at its end

private:
	friend class Tweens;
	void Step();

	Weak<const Mortal> target;
	Begin begin;
	Apply apply;
	std::function<void()> onEnd, always;
	float seconds = 0, delay = 0, passed = 0;
	int turns = 1;
	Ease ease = Ease::OutQuad;
	bool real = false, swinging = false, running = true;
};

class Tweens {
public:
	static Ref<Tween> Start(const Mortal &target, float seconds, Tween::Begin begin);
	static bool Running(const Mortal &target);
	static void Stop(const Mortal &target);
	static void Complete(const Mortal &target);
	static void StopAll();
	static void Step(); // called by the frame loop
};

// Any value that a target lets read and set: Animate(label, 0.5f, Color{}, &Label::GetColor, &Label::SetColor).
template <class Target, class Value, class Get, class Set>
Ref<Tween> Animate(Target &target, float seconds, Value to, Get get, Set set)
{
	return Tweens::Start(target, seconds, [&target, to, get, set]() -> Tween::Apply {
		const Value from = std::invoke(get, target);
		return [&target, from, to, set](float way) { std::invoke(set, target, Lerp(from, to, way)); };
	});
}

Ref<Tween> MoveTo(Object &object, Vec2 position, float seconds); // in the world
Ref<Tween> MoveXTo(Object &object, float x, float seconds);
Ref<Tween> MoveYTo(Object &object, float y, float seconds);
Ref<Tween> MoveLocalTo(Object &object, Vec2 position, float seconds);
Ref<Tween> MoveLocalYTo(Object &object, float y, float seconds);
Ref<Tween> MoveAnchoredTo(Object &object, Vec2 position, float seconds);
Ref<Tween> MoveAnchoredXTo(Object &object, float x, float seconds);
Ref<Tween> MoveAnchoredYTo(Object &object, float y, float seconds);
// Adds its way to wherever the object is, so that several may work on one object at once.
Ref<Tween> MoveBy(Object &object, Vec2 way, float seconds);
Ref<Tween> ScaleTo(Object &object, Vec2 scale, float seconds);
Ref<Tween> ScaleTo(Object &object, float uniform, float seconds);
Ref<Tween> ScaleXTo(Object &object, float x, float seconds);
Ref<Tween> ScaleYTo(Object &object, float y, float seconds);
Ref<Tween> RotateTo(Object &object, float degrees, float seconds); // the shorter way round
// Trembles around its place, less and less, and ends where it was.
Ref<Tween> Shake(Object &object, float strength, float seconds, int vibrato = 10);

}

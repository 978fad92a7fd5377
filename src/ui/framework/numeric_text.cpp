/*
 * Counts a shown number towards its target in a routine that takes one step a frame. The animate
 * methods set _targetValue, _currentValue and _timer, then leave the work to Approach or Count,
 * and both of those end in Arrive. On an inactive object the target is shown at once instead.
 * _animationRoutineAlive says whether a routine is under way, so it has to be cleared wherever one
 * ends or is stopped.
 */
#include "ui/framework/numeric_text.h"

#include "engine/template.h"
#include "engine/time.h"
#include "engine/ui/label.h"

#include <cmath>

static const engine::ComponentType<NumericText> type{"NumericText"};

// A rising number always takes a step, so it never stands still before its end.
static long long Lerp(long long a, long long b, double t)
{
	// What a decimal fraction lacks in a double is no reason for a further step.
	const double way = std::round(static_cast<double>(b - a) * t * 1e6) / 1e6;
	// Count passes a float ratio: 0.2f is about 0.200000003 as a double, and five times that would
	// be lifted to 2 without the rounding above. Falling from 9 to 0 at 0.2 gives 7.2, shown as 7.
	return a < b ? a + static_cast<long long>(std::ceil(way))
	             : static_cast<long long>(std::trunc(static_cast<double>(a) + way));
}

void NumericText::Describe(engine::Fields &fields)
{
	fields("unscaledTimer", _unscaledTimer);
	fields.Optional("refText", _refText);
	fields("prefix", _prefix);
}

void NumericText::OnCreate()
{
	if(!_refText)
		_refText = GetObject().Get<engine::Label>();
}

// The end is shown here without OnAnimationEnd, unlike in Skip and Arrive.
void NumericText::OnDisable()
{
	StopAnimation();
	Show(_targetValue);
}

void NumericText::UpdateText(const std::string &value)
{
	if(_refText)
		_refText->SetText(_prefix + value);
}

void NumericText::Show(long long value)
{
	_currentValue = value;
	UpdateText(std::to_string(value));
}

void NumericText::Arrive()
{
	Show(_targetValue);
	_animationRoutineAlive = false;
	OnAnimationEnd();
}

void NumericText::StopAnimation()
{
	engine::Routines::Stop(_animateRoutine);
	_animationRoutineAlive = false;
}

void NumericText::SetNumericTextWithOutAnimation(long long targetValue)
{
	StopAnimation();
	_targetValue = targetValue;
	Show(targetValue);
}

// A running Approach isn't started again: it reads the fields anew each frame, so it turns to the
// new target with a fresh second.
void NumericText::NumberTextAnimate(long long from, long long to)
{
	_targetValue = to;
	_currentValue = from;
	_timer = 0;
	if(!IsActive())
		SetNumericTextWithOutAnimation(to);
	else if(!_animationRoutineAlive)
		_animateRoutine = StartRoutine(Approach());
}

// A running routine is stopped first, because Count keeps its start and its time as its own
// parameters.
void NumericText::LinearAnimate(long long from, long long to, float time)
{
	StopAnimation();
	if(!IsActive())
		return SetNumericTextWithOutAnimation(to);
	_targetValue = to;
	_currentValue = from;
	_timer = 0;
	_animateRoutine = StartRoutine(Count(from, time));
}

void NumericText::Skip()
{
	if(_animationRoutineAlive) {
		StopAnimation();
		OnAnimationEnd();
	}
	Show(_targetValue);
}

float NumericText::FrameTime() const { return _unscaledTimer ? engine::Time::RealDelta() : engine::Time::Delta(); }

// From 0 to 100 it shows 20, 36, 49 and so on. The steps go by frames, the end by the clock.
engine::Routine NumericText::Approach()
{
	_animationRoutineAlive = true;
	while((_timer += FrameTime()) <= 1) {
		Show(Lerp(_currentValue, _targetValue, 0.2));
		co_await engine::NextFrame();
	}
	Arrive();
}

// Reckons from the fixed start, not from the last number shown, so rounding doesn't add up. A time
// of 0 goes straight to Arrive, before any division.
engine::Routine NumericText::Count(long long from, float time)
{
	_animationRoutineAlive = true;
	while((_timer += FrameTime()) < time) {
		Show(Lerp(from, _targetValue, _timer / time));
		co_await engine::NextFrame();
	}
	Arrive();
}

// A number that counts to its new value in sight of the player.
#pragma once

#include "engine/object.h"

#include <string>

namespace engine {
class Label;
}

class NumericText : public engine::Component {
public:
	void Describe(engine::Fields &fields) override;
	void OnCreate() override;
	void OnDisable() override; // shows the end at once

	long long TargetValue() const { return _targetValue; }
	long long CurrentValue() const { return _currentValue; }
	bool IsAnimationEnd() const { return !_animationRoutineAlive; }

	void SetPrefix(std::string prefix) { _prefix = std::move(prefix); }
	void SetNumericTextWithOutAnimation(long long targetValue);
	// A fifth of the way that is left each frame, and there after a second.
	void NumberTextAnimate(long long to) { NumberTextAnimate(_currentValue, to); }
	void NumberTextAnimate(long long from, long long to);
	// At an even pace.
	void LinearAnimate(long long to, float time) { LinearAnimate(_currentValue, to, time); }
	void LinearAnimate(long long from, long long to, float time);
	void Skip();

protected:
	virtual void UpdateText(const std::string &value);
	virtual void OnAnimationEnd() {}

private:
	engine::Routine Approach();
	engine::Routine Count(long long from, float time);
	void Show(long long value);
	void Arrive();
	void StopAnimation();
	float FrameTime() const;

	bool _unscaledTimer = false;
	engine::Weak<engine::Label> _refText; // that of the same object, unless a template names another
	float _timer = 0;
	long long _targetValue = 0, _currentValue = 0;
	engine::RoutineHandle _animateRoutine;
	bool _animationRoutineAlive = false;
	std::string _prefix;
};

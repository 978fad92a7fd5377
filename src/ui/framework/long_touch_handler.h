// Tells a press that is held from a tap. A gauge fills meanwhile; the work is done when the finger lets go.
#pragma once

#include "engine/ui/pointer.h"

namespace engine {
class Animator;
class Image;
}

class LongTouchHandler : public engine::Component, public engine::PointerListener {
public:
	void Describe(engine::Fields &fields) override;

	using PointerEventFunc = engine::Listeners<const engine::PointerEvent &>;
	PointerEventFunc _onDown, _onUp;

	// Without any listener nothing is counted and nothing shows.
	void AddLongTouchListener(std::function<void()> action) { _onLongTouch.Add(std::move(action)); }
	template <class Owner, class Action> void AddLongTouchListener(Owner *owner, Action action)
	{
		_onLongTouch.Add(owner, action);
	}
	void RemoveLongTouchListener(const engine::Mortal *owner) { _onLongTouch.Remove(owner); }
	void RemoveAllLongTouchListener() { _onLongTouch.Clear(); }

	virtual float TimeThreshold() const { return 1; } // seconds of game time

	void OnPress(const engine::PointerEvent &event) override;
	void OnRelease(const engine::PointerEvent &event) override;
	void OnPressLost() override;

private:
	engine::Routine CountTime();
	void StopCounting();
	void ShowProgress(float part);

	engine::Weak<engine::Image> _longTouchProgress;
	engine::Weak<engine::Animator> _longTouchSuccessAnimator; // plays "Idle" and "Success"
	engine::Listeners<> _onLongTouch;
	engine::RoutineHandle _timeCountRoutine;
	float _holdTimer = 0;
};

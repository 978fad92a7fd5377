/*
 * Tells a long touch from a short one. OnPress resets the timer and starts CountTime, which adds
 * up frame times and fills the progress image; OnRelease stops it and compares the timer with the
 * threshold.
 */
#include "ui/framework/long_touch_handler.h"

#include "engine/animator.h"
#include "engine/template.h"
#include "engine/time.h"
#include "engine/ui/image.h"

static const engine::ComponentType<LongTouchHandler> type{"LongTouchHandler"};

void LongTouchHandler::Describe(engine::Fields &fields)
{
	fields.Optional("longTouchProgress", _longTouchProgress);
	fields.Optional("longTouchSuccessAnimator", _longTouchSuccessAnimator);
}

void LongTouchHandler::OnPress(const engine::PointerEvent &event)
{
	_onDown(event);
	// Reset even when nothing counts, or a short touch after a long one would pass as long on
	// release.
	_holdTimer = 0;
	if(_onLongTouch.Count() > 0 && IsActive())
		_timeCountRoutine = StartRoutine(CountTime());
}

engine::Routine LongTouchHandler::CountTime()
{
	if(_longTouchSuccessAnimator)
		_longTouchSuccessAnimator->Play("Idle");
	ShowProgress(0);
	while(true) {
		co_await engine::NextFrame();
		_holdTimer += engine::Time::Delta();
		// Counting ends here, but the listeners are called only when the finger is lifted.
		if(_holdTimer >= TimeThreshold())
			break;
		ShowProgress(_holdTimer / TimeThreshold());
	}
	ShowProgress(1);
	if(_longTouchSuccessAnimator)
		_longTouchSuccessAnimator->Play("Success");
}

void LongTouchHandler::StopCounting()
{
	engine::Routines::Stop(_timeCountRoutine);
	if(_timeCountRoutine)
		ShowProgress(0);
	_timeCountRoutine = nullptr;
}

void LongTouchHandler::ShowProgress(float part)
{
	if(_longTouchProgress)
		_longTouchProgress->SetFill(part);
}

void LongTouchHandler::OnRelease(const engine::PointerEvent &event)
{
	// Listeners for the release hear of it before those for the long touch.
	_onUp(event);
	StopCounting();
	if(_holdTimer >= TimeThreshold())
		_onLongTouch();
}

// Whoever showed something for as long as the finger was down hears of its end; nothing is done.
void LongTouchHandler::OnPressLost()
{
	_onUp({});
	StopCounting();
}

/*
 * Turns pointer events into a push depth that a tween moves between 0 and 1, and the depth into a
 * slightly smaller scale. The tween writes only through SetDepth, which tells its own scale from
 * one set elsewhere.
 */
#include "engine/ui/button.h"

#include "engine/template.h"
#include "engine/tween.h"

namespace engine {

namespace {
const ComponentType<Button> type{"Button"};
}

std::function<void(Button &)> Button::onAnyClick;

void Button::Describe(Fields &fields)
{
	Control::Describe(fields);
	fields.Optional("graphic", graphic);
	fields("quiet", quiet);
	fields("isRead", isRead);
}

Graphic *Button::GetGraphic() const { return graphic ? graphic.Get() : GetObject().Get<Graphic>(); }

void Button::SetColor(Color color)
{
	if(Graphic *shown = GetGraphic())
		shown->SetColor(color);
}

void Button::OnDisable()
{
	// Stopped first, then put back at once, so that it doesn't come back half pushed in.
	Tweens::Stop(*this);
	SetDepth(0);
}

void Button::OnPress(const PointerEvent &)
{
	if(IsUsable() && !FillsScreen(GetObject())) // whose edges would come in
		PushTo(1, 0.05f);
	if(isRead)
		Pointer::BeginReading(0.8);
}

void Button::OnRelease(const PointerEvent &) { PushTo(0, 0.18f); }
void Button::OnPressLost() { PushTo(0, 0.18f); }

void Button::OnClick(const PointerEvent &)
{
	if(!IsUsable())
		return;
	if(onAnyClick && !quiet)
		onAnyClick(*this);
	onClick();
}

void Button::PushTo(float to, float seconds)
{
	// The depth may still be 0 when a press has only just begun; its tween is running then and has
	// to be replaced.
	if(!IsActive() || (to == 0 && depth == 0 && !Tweens::Running(*this)))
		return;
	Tweens::Stop(*this);
	Animate(
	    *this, seconds, to, [](const Button &button) { return button.depth; }, &Button::SetDepth)
	    ->With(to == 0 ? Ease::OutBack : Ease::OutQuad)
	    ->InRealTime();
}

// A screen may change the size of its button meanwhile: that counts, and this only takes its little off it.
void Button::SetDepth(float value)
{
	Object &object = GetObject();
	// A scale other than the last one written here came from outside and becomes the new full
	// size. Pushed in fully at size 1 it shows 0.93; if a screen sets 2, this shows 1.86.
	if(object.Scale() != shown)
		size = object.Scale();
	depth = value;
	shown = size * (1 - 0.07f * depth);
	object.SetScale(shown);
}

}

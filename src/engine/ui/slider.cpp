/*
 * Turns a press or pull into a number from 0 to 1 and hands each real change to the fill, the knob
 * and whoever listens.
 */
#include "engine/ui/slider.h"

#include "engine/template.h"
#include "engine/ui/image.h"

#include <algorithm>

namespace engine {

namespace {
const ComponentType<Slider> type{"Slider"};
}

void Slider::Describe(Fields &fields)
{
	Control::Describe(fields);
	fields("value", value);
	fields.Optional("fill", fill);
	fields.Optional("knob", knob);
}

void Slider::SetValue(float to)
{
	to = std::clamp(to, 0.f, 1.f);
	if(to == value)
		return;
	value = to;
	Show();
	onChange(value);
}

void Slider::Follow(const PointerEvent &event)
{
	const Box area = GetObject().Area();
	// An area without width would mean dividing by zero. With min.x at -50 and a width of 200,
	// local x 0 gives 0.25.
	if(IsUsable() && area.size.x > 0)
		SetValue(((GetObject().World().Inverse() * event.world).x - area.min.x) / area.size.x);
}

void Slider::Show()
{
	if(fill)
		fill->SetFill(value);
	if(knob) {
		Frame frame = knob->GetFrame() ? *knob->GetFrame() : Frame{};
		frame.anchorMin.x = frame.anchorMax.x = value;
		knob->SetFrame(frame);
	}
}

}

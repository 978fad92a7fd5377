// A value between 0 and 1, set by pulling.
#pragma once

#include "engine/ui/control.h"

namespace engine {

class Image;

class Slider final : public Control, public PointerListener, public DragListener {
public:
	void Describe(Fields &fields) override;
	void OnCreate() override { Show(); }

	float GetValue() const { return value; }
	void SetValue(float to);
	Listeners<float> onChange; // only when it really changes

	void OnPress(const PointerEvent &event) override { Follow(event); }
	void OnDrag(const PointerEvent &event) override { Follow(event); }

private:
	void Follow(const PointerEvent &event);
	void Show();

	float value = 1;
	Weak<Image> fill;  // shows as much as the value says
	Weak<Object> knob; // stands there
};

}

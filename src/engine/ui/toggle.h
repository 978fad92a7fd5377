// Something that is on or off, alone or as one of several.
#pragma once

#include "engine/ui/control.h"

namespace engine {

class Toggle;

// Of its toggles one is on at a time; pressing that one again leaves it on.
class ToggleGroup final : public Component {
public:
	void Describe(Fields &fields) override;
	bool mayBeEmpty = false; // pressing it again puts it off

private:
	friend class Toggle;
	void Choose(Toggle &toggle);
	Weak<Toggle> chosen;
};

class Toggle : public Control, public PointerListener {
public:
	void Describe(Fields &fields) override;
	void OnCreate() override;

	bool IsOn() const { return on; }
	void SetOn(bool value);
	void Join(ToggleGroup &group);
	Listeners<bool> onChange; // only when it really changes

	void OnClick(const PointerEvent &event) override;

private:
	void Show();

	bool on = false;
	Weak<Object> mark; // shown while it is on
	Weak<ToggleGroup> group;
};

}

#include "engine/ui/toggle.h"

#include "engine/template.h"

namespace engine {

namespace {
const ComponentType<Toggle> type{"Toggle"};
const ComponentType<ToggleGroup> groupType{"ToggleGroup"};
}

void ToggleGroup::Describe(Fields &fields) { fields("mayBeEmpty", mayBeEmpty); }

void Toggle::Describe(Fields &fields)
{
	Control::Describe(fields);
	fields("on", on);
	fields.Optional("mark", mark);
	fields.Optional("group", group);
}

void Toggle::OnCreate()
{
	if(group && on)
		group->chosen = this;
	Show();
}

void Toggle::Show()
{
	if(mark)
		mark->SetActive(on);
}

void Toggle::SetOn(bool value)
{
	if(on == value)
		return;
	on = value;
	Show();
	// The one that was chosen goes off first, so that whoever listens never sees two.
	if(group && on) {
		const Weak<Toggle> before = std::exchange(group->chosen, this);
		if(before && before != this)
			before->SetOn(false);
	}
	onChange(on);
}

void Toggle::OnClick(const PointerEvent &)
{
	if(IsUsable() && !(on && group && !group->mayBeEmpty))
		SetOn(!on);
}

}

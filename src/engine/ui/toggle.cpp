/*
 * Keeps a state of on or off, shows it through the mark, and lets a group put its former choice
 * off when another toggle comes on.
 */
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

// The one that was chosen goes off first, so that whoever listens never sees two.
void ToggleGroup::Choose(Toggle &toggle)
{
	// Putting the former one off does not lead back here, since SetOn calls Choose only when
	// switching on.
	const Weak<Toggle> before = std::exchange(chosen, &toggle);
	if(before && before.Get() != &toggle)
		before->SetOn(false);
}

void Toggle::OnCreate()
{
	if(group && on)
		group->Choose(*this);
	Show();
}

void Toggle::Join(ToggleGroup &value)
{
	group = &value;
	if(on)
		group->Choose(*this);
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
	if(group && on)
		group->Choose(*this);
	onChange(on);
}

void Toggle::OnClick(const PointerEvent &)
{
	// mayBeEmpty restrains clicks only: SetOn(false) still leaves a group with none on.
	if(IsUsable() && !(on && group && !group->mayBeEmpty))
		SetOn(!on);
}

}

/*
 * Derives one dull look from two flags and writes it as a shade to the graphics below. Refusing
 * affects only the look, so IsUsable leaves it out.
 */
#include "engine/ui/control.h"

#include "engine/template.h"

#include <utility>

namespace engine {

void Control::Describe(Fields &fields) { fields("interactable", interactable); }

void Control::OnEnable() { Shade(); }

void Control::SetInteractable(bool on)
{
	interactable = on;
	Shade();
}

void Control::SetRefusing(bool on)
{
	refusing = on;
	Shade();
}

bool Control::IsUsable() const { return interactable && IsActive() && engine::IsUsable(GetObject()); }

void Control::Shade()
{
	const bool was = std::exchange(dull, !interactable || refusing);
	// A control that was and stays bright leaves the shades below alone; a dull one writes them
	// again.
	if(!was && !dull)
		return;
	for(Graphic *graphic : GetObject().GetAllBelow<Graphic>(true))
		graphic->shade = dull ? Color{0.55f, 0.55f, 0.6f, 1} : Color{};
}

}

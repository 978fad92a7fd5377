#include "engine/ui/control.h"

#include "engine/template.h"

namespace engine {

void Control::Describe(Fields &fields) { fields("interactable", interactable); }

void Control::OnEnable() { Shade(); }

void Control::SetInteractable(bool on)
{
	interactable = on;
	Shade();
}

bool Control::IsUsable() const { return interactable && IsActive() && engine::IsUsable(GetObject()); }

void Control::Shade()
{
	if(interactable && !dull)
		return;
	dull = !interactable;
	for(Graphic *graphic : GetObject().GetAllBelow<Graphic>(true))
		graphic->shade = dull ? Color{0.55f, 0.55f, 0.6f, 1} : Color{};
}

}

/*
 * Scales its object to cover the visible world, measured again at each late update, so that it
 * follows a changing window.
 */
#include "engine/ui/backdrop.h"

#include "engine/camera.h"
#include "engine/drawing/pictures.h"
#include "engine/template.h"

#include <algorithm>

namespace engine {

static const ComponentType<Backdrop> type{"Backdrop"};

void Backdrop::Describe(Fields &fields) { fields("keepsShape", keepsShape); }

void Backdrop::Fit()
{
	const Vec2 own = GetObject().Area().size, seen = VisibleWorld().size;
	// The visible width in units of the canvas over its own: 1920 over 1600 gives 1.2. It never
	// goes below 1.
	const float width = std::max(1.f, seen.x / CanvasInWorld.x.x / own.x);
	const Vec2 scale{width, keepsShape ? width : std::max(1.f, seen.y / CanvasInWorld.y.y / own.y)};
	if(GetObject().Scale() != scale)
		GetObject().SetScale(scale);
}

}

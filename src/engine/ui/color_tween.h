// Widgets that change their colour over time.
#pragma once

#include "engine/tween.h"
#include "engine/ui/graphic.h"

namespace engine {

inline Ref<Tween> ColorTo(Graphic &graphic, Color color, float seconds)
{
	return Animate(graphic, seconds, color, &Graphic::GetColor, &Graphic::SetColor);
}

}

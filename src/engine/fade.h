// What can be seen changes its colour over time, or fades with everything below it.
#pragma once

#include "engine/tween.h"
#include "engine/visual.h"

namespace engine {

inline Ref<Tween> ColorTo(Visual &visual, Color color, float seconds)
{
	return Animate(visual, seconds, color, &Visual::GetColor, &Visual::SetColor);
}

inline Ref<Tween> FadeTo(OpacityGroup &group, float opacity, float seconds)
{
	return Animate(group, seconds, opacity, &OpacityGroup::GetOpacity, &OpacityGroup::SetOpacity);
}

}

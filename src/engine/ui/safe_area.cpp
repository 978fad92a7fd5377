/*
 * Stretches its object over the parent each frame, drawn in by the edges that SetHidden stores for
 * all.
 */
#include "engine/ui/safe_area.h"

#include "engine/template.h"

namespace engine {

namespace {
const ComponentType<SafeArea> type{"SafeArea"};
Margins hidden;
}

void SafeArea::SetHidden(const Margins &edges) { hidden = edges; }

void SafeArea::Describe(Fields &fields)
{
	fields("sideways", sideways);
	fields("upright", upright);
}

void SafeArea::Fit()
{
	Frame frame;
	frame.anchorMin = {0, 0};
	frame.anchorMax = {1, 1};
	if(sideways) {
		// With 40 hidden on the left only, it gets 40 narrower and its middle moves 20 right.
		frame.size.x = -hidden.left - hidden.right;
		frame.position.x = (hidden.left - hidden.right) / 2;
	}
	if(upright) {
		frame.size.y = -hidden.top - hidden.bottom;
		frame.position.y = (hidden.bottom - hidden.top) / 2;
	}
	GetObject().SetFrame(frame);
}

}

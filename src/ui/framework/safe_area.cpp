/*
 * Narrows its object by the width of the notch on both sides, when the setting or the canvas width
 * changes.
 */
#include "ui/framework/safe_area.h"

#include "account/settings.h"
#include "core/ui_event_id.h"
#include "engine/template.h"

#include <algorithm>
#include <utility>

static const engine::ComponentType<SafeArea> type{"SafeArea"};

void SafeArea::OnCreate() { Global_UIEventSystem::Register_UIEvent(UIEventID::Share_노치대응, this, &SafeArea::Fit); }

void SafeArea::LateUpdate()
{
	// The stored width starts at 0, so the first frame fits too.
	if(const float width = GetObject().Parent()->Area().size.x; std::exchange(_canvasWidth, width) != width)
		Fit();
}

float SafeArea::WidthOfNotch(const engine::Object &canvas)
{
	// A canvas 1380 wide gives 50; from 1400 on it stays at 60.
	return std::clamp((canvas.Area().size.x - 1280) / 2, 0.f, 60.f);
}

void SafeArea::Fit()
{
	engine::Frame frame;
	frame.anchorMin = {0, 0};
	frame.anchorMax = {1, 1};
	// The size adds to the stretched anchors: -120 takes 60 off either side.
	frame.size.x = Global_UserData::설정::notch ? -2 * WidthOfNotch(*GetObject().Parent()) : 0;
	GetObject().SetFrame(frame);
}

#include "engine/ui/scroll_view.h"

#include "engine/template.h"
#include "engine/time.h"
#include "engine/ui/graphic.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

const ComponentType<ScrollView> type{"ScrollView"};

constexpr float wheelStep = 60; // units of the canvas a line

// How far the content may move along one axis: it never leaves a gap at either end.
float Limited(float way, float contentMin, float contentMax, float min, float max, bool fromEnd)
{
	if(contentMax - contentMin <= max - min)
		return fromEnd ? max - contentMax : min - contentMin;
	return std::clamp(way, max - contentMax, min - contentMin);
}

}

void ScrollView::Describe(Fields &fields)
{
	fields("content", content);
	fields("sideways", sideways);
	fields("upright", upright);
}

Box ScrollView::ContentBox() const
{
	const Box box = content->Area();
	return {content->LocalPosition() + box.min * content->Scale(), box.size * content->Scale()};
}

void ScrollView::Move(Vec2 way)
{
	const Box window = GetObject().Area(), box = ContentBox();
	way.x = sideways ? Limited(way.x, box.min.x, box.Max().x, window.min.x, window.Max().x, false) : 0;
	way.y = upright ? Limited(way.y, box.min.y, box.Max().y, window.min.y, window.Max().y, true) : 0;
	if(way != Vec2{})
		content->SetLocalPosition(content->LocalPosition() + way);
}

Vec2 ScrollView::GetPlace() const
{
	if(!content)
		return {};
	const Box window = GetObject().Area(), box = ContentBox();
	const Vec2 spare = box.size - window.size;
	return {spare.x > 0 ? (window.min.x - box.min.x) / spare.x : 0,
	        spare.y > 0 ? (box.Max().y - window.Max().y) / spare.y : 0};
}

void ScrollView::SetPlace(Vec2 place)
{
	if(!content)
		return;
	speed = {};
	const Vec2 spare = ContentBox().size - GetObject().Area().size, now = GetPlace();
	Move({(now.x - place.x) * spare.x, (place.y - now.y) * spare.y});
}

void ScrollView::LateUpdate()
{
	if(!content)
		return;
	Vec2 way;
	if(!held)
		way = speed * Time::RealDelta();
	// A finger that rests before it lets go throws nothing.
	speed = speed * std::pow(held ? 0.0001f : 0.05f, Time::RealDelta());
	if(speed.Length() < 10)
		speed = {};
	Move(way); // also without any speed: the content may have become shorter
	PlaceBar();
}

void ScrollView::PlaceBar()
{
	const float window = GetObject().Area().size.y, all = ContentBox().size.y;
	const bool isLonger = upright && all > window + 1;
	if(!bar) {
		if(!isLonger)
			return;
		bar = &Object::Create("Bar", &GetObject()).Add<ColorBox>();
		bar->catchesPointer = false;
		bar->SetColor({1, 0.8f, 0.45f, 0.75f});
	}
	bar->GetObject().SetActive(isLonger);
	if(!isLonger)
		return;
	const float length = std::max(40.f, window * window / all);
	Frame frame;
	frame.anchorMin = frame.anchorMax = frame.pivot = {1, 1};
	frame.position = {0, -GetPlace().y * (window - length)};
	frame.size = {6, length};
	if(const Frame *now = bar->GetObject().GetFrame(); !now || *now != frame)
		bar->GetObject().SetFrame(frame);
}

void ScrollView::OnBeginDrag(const PointerEvent &)
{
	held = true;
	speed = {};
}

void ScrollView::OnDrag(const PointerEvent &event)
{
	if(!content)
		return;
	const Vec2 way = GetObject().World().Inverse().Direction(event.way);
	Move(way);
	if(Time::RealDelta() > 0)
		speed = Lerp(speed, way / Time::RealDelta(), 0.5f);
}

void ScrollView::OnEndDrag(const PointerEvent &) { held = false; }

bool ScrollView::OnWheel(float lines)
{
	if(!content)
		return false;
	const Vec2 before = content->LocalPosition();
	Move(upright ? Vec2{0, -lines * wheelStep} : Vec2{lines * wheelStep, 0});
	return content->LocalPosition() != before;
}

}

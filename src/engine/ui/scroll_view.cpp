/*
 * Moves a content object behind a window by finger, wheel or SetPlace. All of them go through
 * Move, which limits the way so that the content can't leave the window. Dragging also measures a
 * speed, which LateUpdate uses up once the finger is gone, before it brings the bar and the
 * shadows up to date.
 */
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
	// Content that fits is pinned to its beginning, whatever way was asked for; upright that is
	// the upper end, where y is largest.
	if(contentMax - contentMin <= max - min)
		return fromEnd ? max - contentMax : min - contentMin;
	// With a window from 0 to 100 and content from -50 to 150, the way is kept between -50 and 50.
	return std::clamp(way, max - contentMax, min - contentMin);
}

}

// Lies over a list that is longer than its window: a bar tells how much there is, and a shadow at which end.
class ListEdges final : public Graphic {
public:
	ListEdges() { catchesPointer = false; }
	void Draw(Painter &painter, const Paint &paint) const override
	{
		const Affine &world = GetObject().World();
		const Box window = GetObject().Area();
		const float height = window.size.y, deep = std::min(44.f, height / 4);
		const Color dark = shade * paint.tint, clear = dark.WithAlpha(0);
		// The shadow grows with what is hidden at that end and is gone when the end is reached.
		// Needs all greater than height, which ShowEdges sees to.
		const float above = std::min(1.f, (all - height) * place / deep),
		            below = std::min(1.f, (all - height) * (1 - place) / deep);
		painter.FillGradient({window.min, {window.size.x, deep * below}}, world, dark, clear);
		painter.FillGradient({window.Max() - Vec2{window.size.x, deep * above}, {window.size.x, deep * above}}, world,
		                     clear, dark);
		// A window of 400 on a list of 1000 gets a bar of 160.
		const float length = std::max(40.f, height * height / all);
		const Vec2 end = window.Max() - Vec2{6, length + place * (height - length)};
		painter.Fill({end, {6, length}}, world, Color{1, 0.8f, 0.45f, 0.75f} * paint.tint);
	}

	float place = 0, all = 0; // 0 is the upper end; the height of the whole list
	Color shade;
};

void ScrollView::Describe(Fields &fields)
{
	fields("content", content);
	fields("sideways", sideways);
	fields("upright", upright);
	fields("shade", shade);
}

Box ScrollView::ContentBox() const
{
	const Box box = content->Area();
	// In the coordinates of the window, which takes the content to be its direct child.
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
	// 0 is the left or upper end. With 600 to spare and 150 hidden above, the place is 0.25.
	return {spare.x > 0 ? (window.min.x - box.min.x) / spare.x : 0,
	        spare.y > 0 ? (box.Max().y - window.Max().y) / spare.y : 0};
}

void ScrollView::SetPlace(Vec2 place)
{
	if(!content)
		return;
	speed = {};
	const Vec2 spare = ContentBox().size - GetObject().Area().size, now = GetPlace();
	// The signs differ because a greater place moves the content left, but up.
	Move({(now.x - place.x) * spare.x, (place.y - now.y) * spare.y});
}

void ScrollView::LateUpdate()
{
	if(!content)
		return;
	Vec2 way;
	// While held, OnDrag does the moving. The speed falls to a twentieth in a second, at any frame
	// rate, and much faster under a resting finger.
	if(!held)
		way = speed * Time::RealDelta();
	// A finger that rests before it lets go throws nothing.
	speed = speed * std::pow(held ? 0.0001f : 0.05f, Time::RealDelta());
	// Shrinking alone would never quite reach zero.
	if(speed.Length() < 10)
		speed = {};
	Move(way); // also without any speed: the content may have become shorter
	ShowEdges();
}

void ScrollView::ShowEdges()
{
	const float all = ContentBox().size.y;
	const bool goesOn = upright && all > GetObject().Area().size.y + 1;
	// Made when first needed, then only switched on and off.
	if(!edges && goesOn) {
		Object &over = Object::Create("Edges", &GetObject());
		over.SetFrame({.anchorMin = {0, 0}, .anchorMax = {1, 1}});
		edges = &over.Add<ListEdges>();
	}
	if(!edges)
		return;
	edges->GetObject().SetActive(goesOn);
	edges->all = all;
	edges->shade = shade;
	edges->place = GetPlace().y;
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
	// Half old and half new, so that one uneven frame doesn't decide the throw.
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
	// False at the end of the list, so that Wheel asks the next one further out.
	return content->LocalPosition() != before;
}

}

/*
 * Turns the input events of a frame into calls on the widgets. Press finds what lies under the
 * finger and remembers it in the shared state, Move tells of hovering and turns a press into a
 * drag, and Release ends both and may add a click. Handlers may hide or destroy objects at any
 * moment, so the state is changed before they are told, and a watch on held objects clears it when
 * they go. The last tap is remembered too, so that a press on something that has just appeared
 * there can be ignored.
 */
#include "engine/ui/pointer.h"

#include "engine/camera.h"
#include "engine/input.h"
#include "engine/template.h"
#include "engine/time.h"

#include <algorithm>
#include <limits>

namespace engine {

namespace {

const ComponentType<PressIcon> pressIconType{"PressIcon"};

// In seconds. No press lasts longer than never, so without BeginReading a press always stays a
// tap.
constexpr double timeToNotice = 0.35, timeOfImpatience = 3, never = std::numeric_limits<double>::infinity();

struct State {
	// What the finger came down on, and what moves with it. A watch on them clears these before they are freed.
	Object *pressed = nullptr, *draggable = nullptr;
	bool dragging = false;
	Vec2 pressedAt, last;
	Vec2 inward; // from the finger half the way to the middle of what it holds
	std::vector<Weak<Object>> entered;
	double pressedTime = 0;
	double timeToRead = never;

	// The last tap, what felt it, and what lies there now.
	Vec2 tappedAt;
	// Far in the past, so that no tap seems recent at the start.
	double tappedTime = -1e9, changedTime = -1e9;
	Weak<Object> tapped, atTap;
};
State state;

// Some handler may add to the components or end the object's life; then nobody else hears of it.
template <class Listener, class Call> void Tell(Object *object, Call call)
{
	// The index and the size are looked up anew each time, because a handler that adds a component
	// may move the whole list.
	for(std::size_t i = 0; object && !object->IsOver() && i < object->Components().size(); ++i)
		if(Listener *listener = dynamic_cast<Listener *>(object->Components()[i].get()))
			Guarded([&] { call(*listener); });
}

void LosePress(Object &object);

// Sits on whatever is held, so that it hears of it when that goes.
struct PressWatch final : Component {
	// Stays on the object after the press. When nothing is held there, LosePress does nothing.
	void OnDisable() override { LosePress(GetObject()); }
	static void Put(Object *object)
	{
		if(object && !object->Get<PressWatch>())
			object->Add<PressWatch>();
	}
};

void LosePress(Object &object)
{
	// Noted first, because the state is cleared before anybody is told: a handler that hides the
	// object comes back here through PressWatch and must find nothing left to do. A drag is ended
	// only if it had begun.
	const bool pressed = state.pressed == &object, dragged = state.draggable == &object && state.dragging;
	if(pressed)
		state.pressed = nullptr;
	if(state.draggable == &object) {
		state.draggable = nullptr;
		state.dragging = false;
	}
	for(std::size_t i = 0; (pressed || dragged) && i < object.Components().size(); ++i) {
		Component *component = object.Components()[i].get();
		if(PointerListener *listener = dynamic_cast<PointerListener *>(component); listener && pressed)
			Guarded([&] { listener->OnPressLost(); });
		if(DragListener *listener = dynamic_cast<DragListener *>(component); listener && dragged)
			Guarded([&] { listener->OnEndDrag({state.last, ScreenToWorld(state.last), {}, false}); });
	}
}

void LetGo()
{
	if(state.pressed)
		LosePress(*state.pressed);
	// If both were the same object, the first call has already cleared this one.
	if(state.draggable)
		LosePress(*state.draggable);
}

template <class Listener> Object *FindAbove(Object *object)
{
	// Begins with the object itself and gives the nearest one with an enabled listener, or null.
	for(; object; object = object->Parent())
		for(const auto &component : object->Components())
			if(component->IsEnabled() && dynamic_cast<Listener *>(component.get()))
				return object;
	return nullptr;
}

bool CatchesPointer(const Visual &visual)
{
	const Graphic *graphic = dynamic_cast<const Graphic *>(&visual);
	if(!graphic || !graphic->catchesPointer)
		return false;
	// One group that lets the pointer through is enough, however far up it is.
	for(const Object *object = &visual.GetObject(); object; object = object->Parent())
		if(const OpacityGroup *group = object->Get<OpacityGroup>(); group && !group->blocksPointer)
			return false;
	return true;
}

Object *FrontAt(Vec2 screen) { return Pointer::FrontsAt({screen}).front(); }

// What a finger means that comes down here. It is thick: where there is nothing to tap, or only what lies behind
// everything else, it feels what is beside it.
Object *TouchedAt(Vec2 screen)
{
	Object *front = FrontAt(screen);
	const Object *ground = FindAbove<PointerListener>(front);
	if(ground && !FillsScreen(*ground))
		return front;
	constexpr Vec2 ways[] = {{0, 1},       {0, -1},       {1, 0},        {-1, 0},
	                         {0.7f, 0.7f}, {-0.7f, 0.7f}, {0.7f, -0.7f}, {-0.7f, -0.7f}};
	// Parts of a 45th of the screen height: at 1080 pixels the rings lie 4.8, 9.6, 16.8 and 24
	// pixels out.
	constexpr float distances[] = {0.2f, 0.4f, 0.7f, 1};
	std::vector<Vec2> around;
	for(const float distance : distances)
		for(const Vec2 way : ways)
			around.push_back(screen + way * distance * (ScreenSize().y / 45));
	Object *felt = nullptr;
	const std::vector<Object *> fronts = Pointer::FrontsAt(around);
	// Goes ring by ring, eight points each. A ring is finished even after a hit, to see whether a
	// second widget is just as near; a ring further out is tried only if nothing was felt.
	for(std::size_t i = 0; i < fronts.size() && !(felt && i % std::size(ways) == 0); ++i) {
		const Object *listener = FindAbove<PointerListener>(fronts[i]);
		if(listener == ground)
			continue;
		if(listener && felt && FindAbove<PointerListener>(felt) != listener)
			return front; // right between two of them: nobody knows which is meant
		if(listener)
			felt = fronts[i];
	}
	return felt ? felt : front;
}

// A button shrinks while it is held, and must not slip away from under the finger.
Object *FrontWhileHeld(Vec2 screen)
{
	if(!state.pressed)
		return FrontAt(screen);
	// With the middle at 200 and the finger at 240, inward is -20 and the test is made at 220,
	// which is still inside after the button has shrunk to end at 235.
	Object *inside = FrontAt(screen + state.inward);
	return FindAbove<PointerListener>(inside) == state.pressed ? inside : TouchedAt(screen);
}

PointerEvent EventAt(Vec2 screen, bool over)
{
	const Vec2 world = ScreenToWorld(screen);
	// The way is counted from state.last, so that may move on only after the listeners have been
	// told.
	return {screen, world, world - ScreenToWorld(state.last), over};
}

void Hover(Object *front, Vec2 screen)
{
	std::vector<Weak<Object>> now;
	for(Object *each = FindAbove<PointerListener>(front); each; each = FindAbove<PointerListener>(each->Parent()))
		now.emplace_back(each);
	// Stored before anyone is told, since a handler may change what is entered. Going from one
	// button to another on the same panel, the first hears OnExit and then the second OnEnter,
	// while the panel hears nothing.
	const std::vector<Weak<Object>> before = std::exchange(state.entered, now);
	const auto isIn = [](const std::vector<Weak<Object>> &all, const Object *object) {
		return std::any_of(all.begin(), all.end(), [object](const Weak<Object> &each) { return each.Get() == object; });
	};
	for(const Weak<Object> &object : before)
		if(object && !isIn(now, object))
			Tell<PointerListener>(object, [&](PointerListener &each) { each.OnExit(EventAt(screen, false)); });
	for(const Weak<Object> &object : now)
		if(object && !isIn(before, object))
			Tell<PointerListener>(object, [&](PointerListener &each) { each.OnEnter(EventAt(screen, true)); });
}

// Also after a while: a screen may let itself be waited for.
void WatchTap()
{
	if(Time::RealNow() - state.tappedTime > timeOfImpatience)
		return;
	Object *now = FindAbove<PointerListener>(FrontAt(state.tappedAt));
	// Release sets atTap to the tapped widget, so the first difference is what the tap itself
	// brought up.
	if(now != state.atTap.Get())
		state.changedTime = Time::RealNow();
	state.atTap = now;
}

void Press(Vec2 screen)
{
	// A press without a release before it ends the old one as lost.
	LetGo();
	// Before OnPress, whose handler may call BeginReading.
	state.timeToRead = never;
	state.pressedTime = Time::RealNow();
	state.last = state.pressedAt = screen;
	// Nothing is held then, so the release that follows clicks nothing.
	if(Pointer::IsTooNew(screen))
		return;
	Object *front = TouchedAt(screen);
	Hover(front, screen);
	state.pressed = FindAbove<PointerListener>(front);
	state.draggable = FindAbove<DragListener>(front);
	if(!state.draggable) // beside a list, and still on what it lies upon
		state.draggable = FindAbove<DragListener>(FrontAt(screen));
	state.inward = {};
	if(state.pressed)
		state.inward = (WorldToScreen(state.pressed->World() * state.pressed->Area().Center()) - screen) * 0.5f;
	// The watches must be in place before OnPress, which may already take the object away.
	PressWatch::Put(state.pressed);
	PressWatch::Put(state.draggable);
	Tell<PointerListener>(state.pressed, [&](PointerListener &each) { each.OnPress(EventAt(screen, true)); });
}

void Move(Vec2 screen)
{
	Object *front = FrontWhileHeld(screen);
	Hover(front, screen);
	// A finger is never quite still: a press turns into pulling only after a little way.
	if(state.draggable && !state.dragging && (screen - state.pressedAt).Length() > ScreenSize().y / 60) {
		// At a height of 1080 this is after 18 pixels. A button on a list loses its press here and
		// won't click. An object that is both keeps its press, and hears OnClick after the drag if
		// it is released over it.
		state.dragging = true;
		if(state.pressed && state.pressed != state.draggable)
			LosePress(*state.pressed);
		Tell<DragListener>(state.draggable, [&](DragListener &each) { each.OnBeginDrag(EventAt(screen, true)); });
	}
	// Asked again, because OnBeginDrag may have ended the drag. The first OnDrag comes in the same
	// move as OnBeginDrag.
	if(state.dragging)
		Tell<DragListener>(state.draggable, [&](DragListener &each) { each.OnDrag(EventAt(screen, true)); });
	state.last = screen;
}

void Release(Vec2 screen)
{
	if((state.pressed && state.pressed->IsOver()) || (state.draggable && state.draggable->IsOver()))
		LetGo();
	Object *front = FrontWhileHeld(screen);
	// Emptied before the handlers run, so they find nothing held, and an object that goes away now
	// doesn't hear of a lost press as well.
	Object *pressed = std::exchange(state.pressed, nullptr);
	Object *dragged = std::exchange(state.draggable, nullptr);
	const bool over = pressed && FindAbove<PointerListener>(front) == pressed;
	const bool hasRead = Time::RealNow() - state.pressedTime > state.timeToRead;
	// Noted before OnClick, which may open something in this very place.
	if(over) {
		state.tappedAt = screen;
		state.tappedTime = Time::RealNow();
		state.tapped = state.atTap = pressed;
	}
	if(std::exchange(state.dragging, false))
		Tell<DragListener>(dragged, [&](DragListener &each) { each.OnEndDrag(EventAt(screen, over)); });
	Tell<PointerListener>(pressed, [&](PointerListener &each) { each.OnRelease(EventAt(screen, over)); });
	if(over && !hasRead)
		Tell<PointerListener>(pressed, [&](PointerListener &each) { each.OnClick(EventAt(screen, over)); });
	state.last = screen;
}

void Wheel(float lines)
{
	// Asked from the inside out until one can use it, so a list at its end passes the wheel on to
	// the list around it.
	bool used = false;
	for(Object *each = FindAbove<DragListener>(FrontAt(state.last)); each && !used;
	    each = FindAbove<DragListener>(each->Parent()))
		Tell<DragListener>(each, [&](DragListener &listener) { used = used || listener.OnWheel(lines); });
}

}

void Pointer::Step()
{
	const std::vector<InputEvent> &events = Input::Events();
	// Each frame, even without events, to catch the moment when something new appears.
	WatchTap();
	for(std::size_t i = 0; i < events.size(); ++i) {
		const InputEvent &event = events[i];
		if(event.kind == InputEvent::Press)
			Press(event.position);
		else if(event.kind == InputEvent::Release)
			Release(event.position);
		else if(event.kind == InputEvent::LetGo)
			LetGo();
		else if(event.kind == InputEvent::Wheel)
			Wheel(event.position.y);
		// Of many small moves only the place where they end counts.
		else if(event.kind == InputEvent::Move && (i + 1 == events.size() || events[i + 1].kind != InputEvent::Move))
			Move(event.position);
	}
}

std::vector<Graphic *> Pointer::HitsAt(Vec2 screen)
{
	std::vector<Graphic *> hits;
	const std::vector<std::vector<Visual *>> all = VisualsAt({screen}, CatchesPointer);
	// The cast holds because CatchesPointer lets only graphics through.
	for(Visual *visual : all.front())
		hits.push_back(static_cast<Graphic *>(visual));
	return hits;
}

std::vector<Object *> Pointer::FrontsAt(const std::vector<Vec2> &screens)
{
	std::vector<Object *> fronts;
	// One entry for each point, in the same order; TouchedAt counts its rings by that.
	for(const std::vector<Visual *> &hits : VisualsAt(screens, CatchesPointer))
		fronts.push_back(hits.empty() ? nullptr : &hits.front()->GetObject());
	return fronts;
}

Object *Pointer::FeltAt(Vec2 screen) { return FindAbove<PointerListener>(TouchedAt(screen)); }
Object *Pointer::Pressed() { return state.pressed; }
// Nobody is told: neither OnPressLost nor OnEndDrag is called.
void Pointer::Clear() { state = {}; }

// The shortest time asked for during a press counts, measured from when the finger came down.
void Pointer::BeginReading(double seconds) { state.timeToRead = std::min(state.timeToRead, seconds); }

bool Pointer::IsTooNew(Vec2 screen)
{
	WatchTap();
	// Within a 15th of the screen height, 72 pixels at 1080. The tapped widget itself is let
	// through, so that it can be tapped twice quickly.
	return Time::RealNow() - state.changedTime < timeToNotice &&
	       (screen - state.tappedAt).Length() < ScreenSize().y / 15 &&
	       FindAbove<PointerListener>(TouchedAt(screen)) != state.tapped.Get();
}

void Pointer::HasNewMeaning(const Object &object)
{
	for(const Object *each = state.tapped.Get(); each; each = each->Parent())
		if(each == &object) {
			// Without a tapped widget the same button counts as new too, and is ignored for a
			// moment.
			state.tapped = nullptr;
			state.changedTime = Time::RealNow();
			return;
		}
}

bool FillsScreen(const Object &object)
{
	const Box area = object.Area();
	const Vec2 size = WorldToScreen(object.World() * area.Max()) - WorldToScreen(object.World() * area.min);
	// On a screen of 1920 by 1080, more than 1881 wide and 864 high.
	return size.x > ScreenSize().x * 0.98f && size.y > ScreenSize().y * 0.8f;
}

bool IsUsable(const Object &object)
{
	for(const Object *each = &object; each; each = each->Parent())
		if(const OpacityGroup *group = each->Get<OpacityGroup>(); group && !group->interactable)
			return false;
	return true;
}

void PressIcon::OnPress(const PointerEvent &event)
{
	// Kept before the call, since a handler may remove the widget and OnPressLost then passes this
	// on.
	last = event;
	last.over = false;
	onPress(event);
}

}

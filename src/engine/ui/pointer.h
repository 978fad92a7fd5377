// Takes the finger or mouse to the widgets. What is drawn later is hit first, and whoever is pressed keeps the pointer
// until it is let go, whatever comes up in between.
#pragma once

#include "engine/ui/graphic.h"
#include "engine/ui/listeners.h"

#include <vector>

namespace engine {

struct PointerEvent {
	Vec2 screen; // in pixels from the lower left corner
	Vec2 world;
	Vec2 way;          // since the last event, in the world
	bool over = false; // is it over the widget, with nothing in front?
};

// A component that hears what the pointer does to its object. A graphic that catches the pointer hands it to the first
// object from there upward that has such a component; all of that object's components hear it.
class PointerListener {
public:
	virtual void OnPress(const PointerEvent &) {}
	virtual void OnRelease(const PointerEvent &) {} // also elsewhere
	virtual void OnClick(const PointerEvent &) {}   // pressed and released over it
	// In place of a release: the widget was hidden or destroyed, or something above it is being dragged now.
	virtual void OnPressLost() {}
	virtual void OnEnter(const PointerEvent &) {}
	virtual void OnExit(const PointerEvent &) {}

protected:
	~PointerListener() = default;
};

// A component that can be pulled. It is looked for separately, so that a list moves by the buttons on it.
class DragListener {
public:
	virtual void OnBeginDrag(const PointerEvent &) {}
	virtual void OnDrag(const PointerEvent &) {}
	virtual void OnEndDrag(const PointerEvent &) {}
	virtual bool OnWheel(float /*lines*/) { return false; } // true when it could use it; otherwise others are asked

protected:
	~DragListener() = default;
};

class Pointer {
public:
	static void Step(); // by the frame loop, after Input::BeginFrame

	// All graphics at a point of the screen that catch the pointer, from front to back.
	static std::vector<Graphic *> HitsAt(Vec2 screen);
	static std::vector<Object *> FrontsAt(const std::vector<Vec2> &screens); // the front ones, or null
	// What a finger there would press. It is as thick as it is on a phone: small things also feel it right beside them.
	static Object *FeltAt(Vec2 screen);
	static Object *Pressed(); // what is being held down

	// What is held explains itself, or is a text that takes a while. A finger that rests there long enough to read is
	// no tap any more when it is let go.
	static void BeginReading(double seconds = 0.45);

	// People tap twice, or once more out of impatience, and must not do what has come up there in the meantime. What
	// has just appeared where the last tap was doesn't feel the finger for a moment; everything elsewhere does at once.
	static bool IsTooNew(Vec2 screen);
	static void HasNewMeaning(const Object &object); // the same buttons do something else now

	static void Clear(); // lets go of everything, for the end of the program and between tests
};

// Something to tap that lies behind a window and all around it.
bool FillsScreen(const Object &object);

// Whether no opacity group from here upward has taken the use of its widgets away.
bool IsUsable(const Object &object);

// Lets a screen hear of an object that is no button. A widget that acts as soon as the finger comes down uses onPress.
class PressIcon final : public Component, public PointerListener {
public:
	// A release that can't come any more, because the widget went, is told as one elsewhere.
	Listeners<const PointerEvent &> onPress, onRelease, onEnter, onExit;

	void OnPress(const PointerEvent &event) override;
	void OnRelease(const PointerEvent &event) override { onRelease(event); }
	void OnPressLost() override { onRelease(last); }
	void OnEnter(const PointerEvent &event) override { onEnter(event); }
	void OnExit(const PointerEvent &event) override { onExit(event); }

private:
	PointerEvent last;
};

}

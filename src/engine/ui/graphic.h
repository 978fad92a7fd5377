// What can be seen of a widget: it fills the box of its object, and the pointer can rest on it.
#pragma once

#include "engine/visual.h"

namespace engine {

class Graphic : public Visual {
public:
	void Describe(Fields &fields) override;

	// The size that suits what it shows; where lines may break, within a width (0 is any).
	virtual Vec2 PreferredSize(float /*width*/) const { return {}; }

	bool catchesPointer = true; // otherwise the pointer goes through to what lies behind
	Color shade;                // on top of its colour: for widgets that are pressed or can't be
};

// An area of one colour.
class ColorBox : public Graphic {
public:
	void Draw(Painter &painter, const Paint &paint) const override;
	bool additive = false; // adds light to what lies behind
	void Describe(Fields &fields) override;
};

// Catches the pointer and shows nothing.
class TouchArea : public Graphic {
public:
	void Draw(Painter &, const Paint &) const override {}
};

}

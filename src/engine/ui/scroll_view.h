// A window onto something larger, which is pulled or wheeled along beneath it. Its object wants a Mask beside it.
#pragma once

#include "engine/ui/pointer.h"

namespace engine {

class ListEdges;

class ScrollView final : public Component, public DragListener {
public:
	void Describe(Fields &fields) override;
	void LateUpdate() override;

	// Where the window stands, from 0 (its upper or left end) to 1.
	Vec2 GetPlace() const;
	void SetPlace(Vec2 place);
	void ScrollToTop() { SetPlace({0, 0}); }

	Weak<Object> content;
	bool sideways = false, upright = true;
	Color shade{0.12f, 0.11f, 0.17f, 0.8f}; // what a list that goes on fades into: the colour of its ground

	void OnBeginDrag(const PointerEvent &event) override;
	void OnDrag(const PointerEvent &event) override;
	void OnEndDrag(const PointerEvent &event) override;
	bool OnWheel(float lines) override;

private:
	Box ContentBox() const; // in the coordinates of the window
	void Move(Vec2 way);    // as far as there is something to see
	void ShowEdges();

	Vec2 speed; // in units of the canvas a second, after the finger has let go
	bool held = false;
	Weak<ListEdges> edges;
};

}

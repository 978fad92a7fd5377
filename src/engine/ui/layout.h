// Boxes that put themselves in order: rows, columns and grids of children, and boxes as large as what they hold.
//
//     components:
//       - Column: {padding: [24, 16], spacing: 8, stretch: true}   # lays out its children ...
//       - FitSize: {height: true}                                  # ... and becomes as high as they are
//
// They look after themselves each frame and move children only when something changed, so a child may also be moved
// by hand. Arrange does it at once, for whoever needs to know places and sizes now.
#pragma once

#include "engine/object.h"

#include <utility>
#include <vector>

namespace engine {

class FieldValue;

// Read from one number for all sides, from two (left and right, top and bottom) or from left, right, top, bottom.
struct Margins {
	float left = 0, right = 0, top = 0, bottom = 0;
	Vec2 Sum() const { return {left + right, top + bottom}; }
};
void ReadField(const FieldValue &from, Margins &to);

class Layout : public Component {
public:
	void Describe(Fields &fields) override;
	void OnEnable() override { before.clear(); }
	void LateUpdate() override;

	// This object and all below it that belong to the same order.
	static void Arrange(Object &object);

	Margins padding;
	Vec2 align{0.5f, 0.5f}; // where the children stand when there is room to spare, from lower left to upper right

	// What the children take up together, with the padding.
	virtual Vec2 ContentSize() const = 0;

protected:
	virtual void Stretch() {} // gives the children those sizes that follow from this box
	virtual void Place() = 0;

	// Those that are shown and have a box; one that stretches by its own anchors is a background and left alone.
	std::vector<Object *> Children() const;
	Box Inside() const;
	static void Put(Object &child, Vec2 lowerLeft);

private:
	friend class FitSize;
	static Layout *Of(const Object *object); // unless it is switched off
	static void Arrange(Object &object, bool always);

	std::vector<std::pair<const Object *, Vec2>> before; // the children and their sizes when they were last placed
	Box boxBefore;
};

class Line : public Layout {
public:
	void Describe(Fields &fields) override;
	Vec2 ContentSize() const override;

	float spacing = 0;    // may be less than nothing, for cards that overlap
	bool stretch = false; // children become as wide as the column, or as high as the row
	bool share = false;   // and divide its length among them

protected:
	explicit Line(bool upright) : upright(upright) {}
	void Stretch() override;
	void Place() override;

private:
	bool upright;
};

struct Row final : Line {
	Row() : Line(false) {}
};
struct Column final : Line {
	Column() : Line(true) {}
};

// Cells of one size, from the upper left to the right and then down.
class Grid final : public Layout {
public:
	void Describe(Fields &fields) override;
	Vec2 ContentSize() const override;

	Vec2 cell{100, 100}, spacing;
	int columns = 0; // 0 is as many as there is room for

private:
	void Stretch() override;
	void Place() override;
	int Columns(int count) const;
};

// Its object becomes as large as its layout, text or picture wants to be.
class FitSize final : public Component {
public:
	void Describe(Fields &fields) override;
	void LateUpdate() override;

	bool width = false, height = false;
	float widest = 0; // 0 is any; a text breaks its lines there
	Vec2 least;

private:
	friend class Layout;
	bool Apply(const Layout *layout); // says whether the size changed
};

}

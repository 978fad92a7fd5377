// Notes the pictures, colours and texts that are to be put onto a sheet, as stamps. raster.h prints them.
#pragma once

#include "engine/drawing/painter.h"

#include <cstdint>
#include <vector>

namespace engine {

class Pixels;
class Sheet;
class Text;

// Pixels from the upper left corner, without those of the last column and row.
struct Area {
	int left, top, right, bottom;

	bool IsEmpty() const { return left >= right || top >= bottom; }
	Area Common(const Area &o) const
	{
		return {left > o.left ? left : o.left, top > o.top ? top : o.top, right < o.right ? right : o.right,
		        bottom < o.bottom ? bottom : o.bottom};
	}
	bool Covers(const Area &o) const
	{
		return left <= o.left && top <= o.top && right >= o.right && bottom >= o.bottom;
	}
};

// One picture or colour on its way to the sheet. Two stamps with the same bytes print the same.
struct Stamp {
	enum Kind : uint8_t { Copy, Stretch, Color, Gray };

	const Sheet *source;
	uint32_t sourceId;
	Kind kind;
	bool opaque; // hides all that is below its area
	bool soft;   // its edges run across pixels
	uint8_t dissolve;
	Area area; // all that it may touch

	// Where the middle of pixel (x, y) lies in the place that is filled, from (0, 0) upper left to (1, 1) lower right:
	// s + sx * x + sy * y. Only what lies between the limits shows.
	float s, sx, sy, t, tx, ty;
	float sMin, sMax, tMin, tMax;
	float uShift, uScale, vShift, vScale; // from there to the pixels of the source
	int offsetX, offsetY;                 // for a copy: from a pixel of the sheet to one of the source
	uint32_t tint, tintBelow;             // a colour runs from the one to the other
};
static_assert(sizeof(Stamp) == sizeof(void *) + 96, "gaps would make equal stamps differ");

class StampList {
public:
	void Begin(int width, int height);

	// The transform maps the coordinates of the place to pixels that count from the lower left corner.
	void Add(Pixels &pixels, const Box &place, const Affine &transform, const Paint &paint);
	void Add(const Sheet &sheet, const Box &place, const Affine &transform, const Paint &paint);
	// The sheet at its own size, its upper left corner on the given pixel from the upper left.
	void AddCopy(const Sheet &sheet, int x, int y, const Paint &paint);
	void AddColor(const Box &place, const Affine &transform, Color bottom, Color top, bool additive);
	void AddGray(float amount);
	void AddText(const Text &text, const Box &area, const Affine &transform, const Paint &paint, int characters);

	Area clip{};
	std::vector<Stamp> all;

private:
	struct Quad;
	struct Cell;
	void AddCell(const Sheet &sheet, const Quad &quad, const Cell &cell, const Paint &paint);

	int height = 0;
	std::vector<std::shared_ptr<const Sheet>> kept; // that may have gone before the frame is done
};

}

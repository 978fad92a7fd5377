/*
 * Turns pictures, colours and grays into stamps, noted in the order of the calls; no pixel is
 * touched here. Begin comes first, since it empties the list and sets the clip and the height by
 * which y is turned from up to down. Add measures the place as a Quad and then chooses: a copy
 * where the sheet fits at its own size, one stretched cell otherwise, or up to nine cells for a
 * picture with borders. Stamps are cut to the clip, and those left empty are dropped.
 */
#include "engine/drawing/stamps.h"

#include "engine/drawing/sheet.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace engine {

static uint32_t Packed(Color color, bool additive)
{
	const auto Part = [](float value) { return static_cast<uint32_t>(std::clamp(value, 0.f, 1.f) * 255 + 0.5f); };
	const float a = std::clamp(color.a, 0.f, 1.f);
	// Additive colours keep their strength but get opacity 0, so they hide nothing below. Red at
	// half opacity is 0x80800000, and 0x00800000 when additive.
	return (additive ? 0 : Part(a)) << 24 | Part(color.r * a) << 16 | Part(color.g * a) << 8 | Part(color.b * a);
}

// The place on the sheet: its upper left corner and the ways along its upper and its left edge, in pixels, y down.
struct StampList::Quad {
	Vec2 corner, across, down;
	bool straight; // the place's rows lie along those of the sheet
	bool sideways; // or along its columns

	Quad(const Box &place, const Affine &transform, int height)
	    : corner(transform * Vec2{place.min.x, place.min.y + place.size.y}),
	      across(transform.Direction({place.size.x, 0})), down(transform.Direction({0, -place.size.y}))
	{
		// The corner is the upper one, as y still counted upwards: with height 100, a place from
		// 10 to 30 begins at 70.
		corner.y = height - corner.y;
		across.y = -across.y;
		down.y = -down.y;
		straight = std::abs(across.y) < 0.01f && std::abs(down.x) < 0.01f;
		sideways = std::abs(across.x) < 0.01f && std::abs(down.y) < 0.01f;
		// The tiny rest must be exactly 0, or Snap would take it for a thin line and widen it to a
		// whole pixel.
		if(sideways)
			across.x = down.y = 0;
		if(straight)
			across.y = down.x = 0;
	}

	// Written as a negation so that a place with NaN in it counts as flat too. Describe can't
	// invert a flat one.
	bool IsFlat() const { return !(std::abs(across.x * down.y - across.y * down.x) > 1e-6f); }
	// Onto whole pixels, and never less than one of them: thin lines stay visible.
	void Snap()
	{
		// Rounds both ends instead of the length, so that places which share an edge still meet:
		// 3.3 pixels from 10.4 reach from 10 to 14. From 10.1, a way of 0.3 would vanish and
		// becomes 1.
		const auto Whole = [](float from, float way) {
			const float length = std::round(from + way) - std::round(from);
			return length != 0 || way == 0 ? length : std::copysign(1.f, way);
		};
		across = {Whole(corner.x, across.x), Whole(corner.y, across.y)};
		down = {Whole(corner.x, down.x), Whole(corner.y, down.y)};
		// Last, because the ways above need the corner before it is rounded.
		corner = {std::round(corner.x), std::round(corner.y)};
	}

	void Describe(Stamp &stamp) const
	{
		// Inverting the map from fractions to pixels gives the one from pixels to fractions. A
		// place 20 wide at 10 has sx = 0.05 and s = -0.475, so pixel 10 lies at 0.025.
		const Affine back = Affine{across, down, corner}.Inverse();
		const Vec2 first = back * Vec2{0.5f, 0.5f};
		stamp.s = first.x, stamp.sx = back.x.x, stamp.sy = back.y.x;
		stamp.t = first.y, stamp.tx = back.x.y, stamp.ty = back.y.y;
	}

	// The pixels around the part of the place between these limits.
	Area Around(float sMin, float sMax, float tMin, float tMax) const
	{
		Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
		for(const Vec2 at : {Vec2{sMin, tMin}, Vec2{sMax, tMin}, Vec2{sMin, tMax}, Vec2{sMax, tMax}}) {
			const Vec2 point = corner + across * at.x + down * at.y;
			low = {std::min(low.x, point.x), std::min(low.y, point.y)};
			high = {std::max(high.x, point.x), std::max(high.y, point.y)};
		}
		// Limited before the conversion, as a float beyond the range of int has no defined result.
		const auto Whole = [](float value) { return static_cast<int>(std::clamp(value, -1e6f, 1e6f)); };
		return {Whole(std::floor(low.x)), Whole(std::floor(low.y)), Whole(std::ceil(high.x)), Whole(std::ceil(high.y))};
	}
};

// A part of the place and the part of the source that fills it, in fractions of both.
struct StampList::Cell {
	float sMin, sMax, tMin, tMax;
	float uMin, uMax, vMin, vMax;
	// Of the sheet in use, which may be a halved one; the fractions above hold for any level.
	float width, height; // of the source in pixels
};

void StampList::Begin(int width, int newHeight)
{
	all.clear();
	kept.clear();
	height = newHeight;
	clip = {0, 0, width, newHeight};
}

void StampList::AddCell(const Sheet &sheet, const Quad &quad, const Cell &cell, const Paint &paint)
{
	// Fields that a kind doesn't use stay zero, so that equal stamps have equal bytes.
	Stamp stamp{};
	stamp.source = &sheet;
	// Another sheet may later lie at the same address; the id tells them apart.
	stamp.sourceId = sheet.Id();
	stamp.kind = Stamp::Stretch;
	stamp.dissolve = static_cast<uint8_t>(std::clamp(paint.dissolve, 0.f, 1.f) * 255);
	stamp.tint = Packed(paint.tint, paint.additive);
	quad.Describe(stamp);

	// Maps the cell's limits onto the source. For s from 0.25 to 0.75 and u from 0.1 to 0.9 of 100
	// pixels, the scale is 160 and the shift -30, so 0.25 lands on pixel 10.
	stamp.uScale = (cell.uMax - cell.uMin) * cell.width / (cell.sMax - cell.sMin);
	stamp.uShift = cell.uMin * cell.width - stamp.uScale * cell.sMin;
	stamp.vScale = (cell.vMax - cell.vMin) * cell.height / (cell.tMax - cell.tMin);
	stamp.vShift = cell.vMin * cell.height - stamp.vScale * cell.tMin;

	const Box &part = paint.part;
	stamp.sMin = std::max(cell.sMin, part.min.x);
	stamp.sMax = std::min(cell.sMax, part.min.x + part.size.x);
	// The part counts from below and t from above: the lowest quarter is t from 0.75 to 1.
	stamp.tMin = std::max(cell.tMin, 1 - part.min.y - part.size.y);
	stamp.tMax = std::min(cell.tMax, 1 - part.min.y);
	stamp.soft = !quad.straight;
	if(stamp.soft) { // the outer edges take in half of the clear pixels around the sheet
		// About half a source pixel, in fractions of the place. Limits inside the place don't
		// grow, or neighbouring cells would overlap.
		const float softX = 0.49f / stamp.uScale, softY = 0.49f / stamp.vScale;
		stamp.sMin -= stamp.sMin <= 0 ? softX : 0;
		stamp.sMax += stamp.sMax >= 1 ? softX : 0;
		stamp.tMin -= stamp.tMin <= 0 ? softY : 0;
		stamp.tMax += stamp.tMax >= 1 ? softY : 0;
	}
	if(!(stamp.sMin < stamp.sMax && stamp.tMin < stamp.tMax))
		return;
	stamp.area = quad.Around(stamp.sMin, stamp.sMax, stamp.tMin, stamp.tMax).Common(clip);
	if(!stamp.area.IsEmpty())
		all.push_back(stamp);
}

void StampList::AddCopy(const Sheet &sheet, int x, int y, const Paint &paint)
{
	Stamp stamp{};
	stamp.source = &sheet;
	stamp.sourceId = sheet.Id();
	stamp.kind = Stamp::Copy;
	// Added to a pixel of the target, this gives the one of the source: with x = 30, pixel 35
	// reads column 5.
	stamp.offsetX = -x;
	stamp.offsetY = -y;
	stamp.tint = Packed(paint.tint, paint.additive);
	// An additive tint has opacity 0 and so never counts as opaque.
	stamp.opaque = sheet.opaque && stamp.tint >> 24 == 255;
	const auto At = [](float part, int size) {
		return static_cast<int>(std::round(std::clamp(part, 0.f, 1.f) * size));
	};
	const Box &part = paint.part;
	stamp.area = Area{x + At(part.min.x, sheet.Width()), y + At(1 - part.min.y - part.size.y, sheet.Height()),
	                  x + At(part.min.x + part.size.x, sheet.Width()), y + At(1 - part.min.y, sheet.Height())}
	                 .Common(clip);
	if(!stamp.area.IsEmpty())
		all.push_back(stamp);
}

void StampList::Add(const Sheet &sheet, const Box &place, const Affine &transform, const Paint &paint)
{
	const Quad quad(place, transform, height);
	if(quad.IsFlat())
		return;
	// From here on height is the sheet's; the quad has used that of the target.
	const float width = static_cast<float>(sheet.Width()), height = static_cast<float>(sheet.Height());
	// Sizes are compared with their signs, so a mirrored place is not taken for a copy.
	if(quad.straight && std::abs(quad.across.x - width) < 0.02f && std::abs(quad.down.y - height) < 0.02f &&
	   paint.dissolve <= 0)
		AddCopy(sheet, static_cast<int>(std::round(quad.corner.x)), static_cast<int>(std::round(quad.corner.y)), paint);
	else
		AddCell(sheet, quad, {0, 1, 0, 1, 0, 1, 0, 1, width, height}, paint);
}

void StampList::Add(Pixels &pixels, const Box &place, const Affine &transform, const Paint &paint)
{
	Quad quad(place, transform, height);
	if(quad.IsFlat() || paint.tint.a <= 0 || paint.dissolve >= 1)
		return;
	const float width = static_cast<float>(pixels.Whole().Width()),
	            height = static_cast<float>(pixels.Whole().Height());
	const float scaleX = quad.across.Length() / place.size.x, scaleY = quad.down.Length() / place.size.y;
	const auto &border = pixels.border;
	const bool panel = border.left + border.right + border.top + border.bottom > 0;

	// The smaller sheet that comes nearest to the size on the frame, from above where it can.
	const float onOne = panel ? pixels.density / std::min(scaleX, scaleY)
	                          : std::max(width / quad.across.Length(), height / quad.down.Length());
	// After this many halvings a single pixel is left, and further ones would only repeat it.
	const int most = static_cast<int>(std::log2(std::max(width, height)));
	// The 0.15 accepts a sheet slightly too small. 400 pixels drawn 108 wide give log2(3.7) =
	// 1.89, and 2.04 with it: two halvings, 100 pixels.
	const int halvings = std::clamp(static_cast<int>(std::floor(std::log2(onOne) + 0.15f)), 0, most);
	const Sheet &sheet = pixels.Level(halvings);
	if(!panel && halvings == 0) {
		// The places behind everything are the largest pictures, and stay as large as they are.
		if(quad.straight && sheet.opaque && quad.across.x >= width && quad.down.y >= height && paint.dissolve <= 0) {
			Quad whole = quad;
			whole.Snap();
			// Null for a size that has not lasted; the picture is then stretched below.
			if(const auto sized = pixels.Sized(static_cast<int>(whole.across.x), static_cast<int>(whole.down.y))) {
				// A stamp holds only a bare pointer, so this keeps the sheet alive until the next
				// Begin.
				kept.push_back(sized);
				return AddCopy(*sized, static_cast<int>(whole.corner.x), static_cast<int>(whole.corner.y), paint);
			}
		}
		return Add(sheet, place, transform, paint);
	}

	// Not the level's own width, which is rounded up: 5 pixels halved fill 2.5 of its 3.
	const float shrink = 1.f / (1 << halvings);
	if(!panel)
		return AddCell(sheet, quad, {0, 1, 0, 1, 0, 1, 0, 1, width * shrink, height * shrink}, paint);

	if(quad.straight)
		quad.Snap();
	if(quad.IsFlat())
		return;
	// Limits between corners, edges and middle: on the place and on the source, both in fractions.
	const auto Limits = [&quad](float near, float far, float size, float length, float sourceSize, float density) {
		// Borders that don't fit shrink together: 30 and 30 in a place of 40 meet at 0.5, and the
		// middle vanishes. The small addend prevents a division by zero.
		const float squeeze = std::min(1.f, size / (near + far + 1e-6f));
		std::array<float, 4> on{0, near * squeeze / size, 1 - far * squeeze / size, 1};
		if(quad.straight) {
			// Puts the seams between cells on whole pixels of the target.
			on[1] = std::round(on[1] * length) / length;
			on[2] = std::round(on[2] * length) / length;
		}
		return std::pair{on, std::array<float, 4>{0, near * density / sourceSize, 1 - far * density / sourceSize, 1}};
	};
	const auto [s, u] = Limits(border.left, border.right, place.size.x, quad.across.Length(), width, pixels.density);
	const auto [t, v] = Limits(border.top, border.bottom, place.size.y, quad.down.Length(), height, pixels.density);
	// Empty cells are left out, also because AddCell divides by their size on the place.
	for(int j = 0; j < 3; ++j)
		for(int i = 0; i < 3; ++i)
			if(s[i] < s[i + 1] && t[j] < t[j + 1])
				AddCell(
				    sheet, quad,
				    {s[i], s[i + 1], t[j], t[j + 1], u[i], u[i + 1], v[j], v[j + 1], width * shrink, height * shrink},
				    paint);
}

void StampList::AddColor(const Box &place, const Affine &transform, Color bottom, Color top, bool additive)
{
	Quad quad(place, transform, height);
	if(quad.IsFlat() || (bottom.a <= 0 && top.a <= 0))
		return;
	Stamp stamp{};
	stamp.kind = Stamp::Color;
	// A quarter turn still has edges along the pixels and stays sharp; only tilted places are
	// soft.
	stamp.soft = !quad.straight && !quad.sideways;
	if(!stamp.soft)
		quad.Snap();
	quad.Describe(stamp);
	stamp.tint = Packed(top, additive);
	stamp.tintBelow = Packed(bottom, additive);
	// The AND leaves 255 only if both colours are fully opaque.
	stamp.opaque = !stamp.soft && (stamp.tint & stamp.tintBelow) >> 24 == 255;
	stamp.area = quad.Around(0, 1, 0, 1);
	if(stamp.soft)
		stamp.area = {stamp.area.left - 1, stamp.area.top - 1, stamp.area.right + 1, stamp.area.bottom + 1};
	stamp.area = stamp.area.Common(clip);
	if(!stamp.area.IsEmpty())
		all.push_back(stamp);
}

void StampList::AddGray(float amount)
{
	Stamp stamp{};
	stamp.kind = Stamp::Gray;
	// Here the tint is no colour but the amount, from 0 to 256.
	stamp.tint = static_cast<uint32_t>(std::clamp(amount, 0.f, 1.f) * 256);
	stamp.area = clip;
	if(stamp.tint && !clip.IsEmpty())
		all.push_back(stamp);
}

}

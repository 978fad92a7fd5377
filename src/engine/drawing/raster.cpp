#include "engine/drawing/raster.h"

#include "engine/drawing/sheet.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <condition_variable>
#include <cstring>
#include <mutex>
#include <random>
#include <thread>

namespace engine {

namespace {

// ---------------------------------------------------------------------------------------------
// Pixels four at a time. The compiler turns these vectors into whatever the machine has.

using Bytes = uint8_t __attribute__((vector_size(16)));
using Lanes = uint16_t __attribute__((vector_size(16))); // two pixels, with room to calculate
using Differences = int16_t __attribute__((vector_size(16)));
using Halves = uint64_t __attribute__((vector_size(16)));

Bytes Load(const uint32_t *four)
{
	Bytes bytes;
	std::memcpy(&bytes, four, 16);
	return bytes;
}
Bytes LoadOne(uint32_t one) { return (Bytes)Halves{one, 0}; }
Bytes LoadTwo(const uint32_t *two)
{
	uint64_t both;
	std::memcpy(&both, two, 8);
	return (Bytes)Halves{both, 0};
}
uint32_t First(Bytes bytes)
{
	uint32_t one;
	std::memcpy(&one, &bytes, 4);
	return one;
}

Lanes Low(Bytes b)
{
	return (Lanes)__builtin_shufflevector(b, Bytes{}, 0, 16, 1, 17, 2, 18, 3, 19, 4, 20, 5, 21, 6, 22, 7, 23);
}
Lanes High(Bytes b)
{
	return (Lanes)__builtin_shufflevector(b, Bytes{}, 8, 24, 9, 25, 10, 26, 11, 27, 12, 28, 13, 29, 14, 30, 15, 31);
}
Bytes Join(Lanes low, Lanes high)
{
	return __builtin_shufflevector((Bytes)low, (Bytes)high, 0, 2, 4, 6, 8, 10, 12, 14, 16, 18, 20, 22, 24, 26, 28, 30);
}

// value * factor / 255, rounded.
Lanes Times(Lanes value, Lanes factor)
{
	const Lanes product = value * factor + 128;
	return (product + (product >> 8)) >> 8;
}

// A tinted colour over what is there. A tint that takes away the opacity but not the colour adds light.
Lanes Over(Lanes color, Lanes below, Lanes tint)
{
	color = Times(color, tint);
	const Lanes opacity = __builtin_shufflevector(color, color, 3, 3, 3, 3, 7, 7, 7, 7);
	const Lanes sum = color + Times(below, 255 - opacity);
	return sum | (0 - (sum >> 8)); // no brighter than white
}

void Lay(uint32_t *onto, const uint32_t *colors, int count, uint32_t tint)
{
	const uint16_t blue = tint & 255, green = tint >> 8 & 255, red = tint >> 16 & 255, opacity = tint >> 24;
	const Lanes factor{blue, green, red, opacity, blue, green, red, opacity};
	int i = 0;
	for(; i + 4 <= count; i += 4) {
		const Bytes from = Load(colors + i), to = Load(onto + i);
		const Bytes sum = Join(Over(Low(from), Low(to), factor), Over(High(from), High(to), factor));
		std::memcpy(onto + i, &sum, 16);
	}
	for(; i < count; ++i) {
		const Lanes sum = Over(Low(LoadOne(colors[i])), Low(LoadOne(onto[i])), factor);
		onto[i] = First(Join(sum, sum));
	}
}

// The colours along a line through a sheet, each mixed from the four pixels around its point.
// Points are in 65536ths of a pixel, from the middle of the first.
void Fetch(uint32_t *colors, const Sheet &sheet, int u, int v, int uStep, int vStep, int count)
{
	const uint32_t *first = sheet.Row(0);
	const int stride = sheet.Stride();
	for(int i = 0; i < count; ++i, u += uStep, v += vStep) {
		const uint32_t *at = first + (v >> 16) * stride + (u >> 16);
		const short right = u >> 9 & 127, lower = v >> 9 & 127;
		const Differences upperTwo = (Differences)Low(LoadTwo(at)), lowerTwo = (Differences)Low(LoadTwo(at + stride));
		const Differences two = upperTwo + ((lowerTwo - upperTwo) * lower >> 7);
		const Differences second = __builtin_shufflevector(two, two, 4, 5, 6, 7, 4, 5, 6, 7);
		const Lanes mix = (Lanes)(two + ((second - two) * right >> 7));
		colors[i] = First(Join(mix, mix));
	}
}

// ---------------------------------------------------------------------------------------------
// Burning away: a pattern without seams whose values are all equally frequent, so that a picture goes evenly.

constexpr int patternSize = 256;

std::vector<uint8_t> BurnPattern()
{
	std::minstd_rand random(7);
	std::vector<float> sum(patternSize * patternSize);
	for(const auto &[cell, weight] : {std::pair{32, 1.f}, {16, 0.6f}, {8, 0.3f}}) {
		const int cells = patternSize / cell;
		std::vector<float> knots(cells * cells);
		for(float &knot : knots)
			knot = static_cast<float>(random() % 1000);
		for(int y = 0; y < patternSize; ++y)
			for(int x = 0; x < patternSize; ++x) {
				const auto Knot = [&](int i, int j) { return knots[j % cells * cells + i % cells]; };
				const auto Smooth = [](float f) { return f * f * (3 - 2 * f); };
				const int i = x / cell, j = y / cell;
				const float fx = Smooth(static_cast<float>(x % cell) / cell),
				            fy = Smooth(static_cast<float>(y % cell) / cell);
				sum[y * patternSize + x] += weight * Lerp(Lerp(Knot(i, j), Knot(i + 1, j), fx),
				                                          Lerp(Knot(i, j + 1), Knot(i + 1, j + 1), fx), fy);
			}
	}
	std::vector<int> order(sum.size());
	for(size_t i = 0; i < order.size(); ++i)
		order[i] = static_cast<int>(i);
	std::sort(order.begin(), order.end(), [&sum](int a, int b) { return sum[a] < sum[b]; });
	std::vector<uint8_t> pattern(sum.size());
	for(size_t i = 0; i < order.size(); ++i)
		pattern[order[i]] = static_cast<uint8_t>(i * 256 / order.size());
	return pattern;
}

void Burn(uint32_t *colors, const Stamp &stamp, float s, float t, int count)
{
	static const std::vector<uint8_t> pattern = BurnPattern();
	constexpr int glow = 40; // how far the embers reach ahead of the hole
	const int hole = stamp.dissolve * (255 + glow) / 255 - glow;
	for(int i = 0; i < count; ++i, s += stamp.sx, t += stamp.tx) {
		const int x = static_cast<int>((s + 1) * patternSize) % patternSize;
		const int y = static_cast<int>((t + 1) * patternSize) % patternSize;
		const int left = pattern[y * patternSize + x] - hole;
		if(left < 0)
			colors[i] = 0;
		else if(left < glow && colors[i]) {
			const uint32_t heat = 255 - left * 255 / glow, edge = std::min(left + 1, 8); // the rim is soft
			const uint32_t opacity = (colors[i] >> 24) * edge / 8;
			const auto Mix = [&](int shift, uint32_t ember) {
				const uint32_t own = (colors[i] >> shift & 255) * edge / 8;
				return (own * (255 - heat) + ember * opacity / 255 * heat) / 255 << shift;
			};
			colors[i] = opacity << 24 | Mix(16, 255) | Mix(8, 90 + heat / 2) | Mix(0, 20);
		}
	}
}

// ---------------------------------------------------------------------------------------------
// From stamps to pixels.

constexpr int longestSpan = 256;

// Where along a row a value that grows by step a pixel reaches a limit. Parts that share a limit share no pixel.
int Crossing(float from, float step, float limit, int low, int high)
{
	if(step == 0)
		return from >= limit ? low : high;
	const float at = (limit - from) / step;
	const float first = step > 0 ? std::ceil(at) : std::floor(at) + 1;
	return first <= low ? low : first >= high ? high : static_cast<int>(first);
}

// The pixels of a row whose values lie between two limits.
void Narrow(int &begin, int &end, float from, float step, float min, float max)
{
	const int low = begin, high = end;
	begin = std::max(begin, Crossing(from, step, step < 0 ? max : min, low, high));
	end = std::min(end, Crossing(from, step, step < 0 ? min : max, low, high));
}

void PrintStretched(const Stamp &stamp, uint32_t *row, int y, int begin, int end)
{
	const float s = stamp.s + stamp.sy * y, t = stamp.t + stamp.ty * y;
	Narrow(begin, end, s, stamp.sx, stamp.sMin, stamp.sMax);
	Narrow(begin, end, t, stamp.tx, stamp.tMin, stamp.tMax);
	if(begin >= end)
		return;
	const float sBegin = s + stamp.sx * begin, tBegin = t + stamp.tx * begin;
	const int count = end - begin;
	// Where the span begins in the source and how it moves on. Whatever rounding did, it stays on the sheet.
	const float beyond = stamp.soft ? 1 : 0;
	const auto Way = [count, beyond](float from, float step, int size) {
		const float least = -beyond, most = std::max(least, static_cast<float>(size) - 1.001f + beyond);
		const auto On = [least, most](float at) { return static_cast<int>(std::clamp(at, least, most) * 65536); };
		const int first = On(from), last = On(from + step * static_cast<float>(count - 1));
		return std::pair{first, count > 1 ? (last - first) / (count - 1) : 0};
	};
	const auto [u, uStep] =
	    Way(stamp.uShift + stamp.uScale * sBegin - 0.5f, stamp.uScale * stamp.sx, stamp.source->Width());
	const auto [v, vStep] =
	    Way(stamp.vShift + stamp.vScale * tBegin - 0.5f, stamp.vScale * stamp.tx, stamp.source->Height());
	uint32_t colors[longestSpan];
	Fetch(colors, *stamp.source, u, v, uStep, vStep, count);
	if(stamp.dissolve)
		Burn(colors, stamp, sBegin, tBegin, end - begin);
	Lay(row + begin, colors, end - begin, stamp.tint);
}

void PrintCopy(const Stamp &stamp, uint32_t *row, int y, int begin, int end)
{
	const uint32_t *from = stamp.source->Row(y + stamp.offsetY) + begin + stamp.offsetX;
	if(stamp.opaque)
		std::memcpy(row + begin, from, (end - begin) * sizeof(uint32_t));
	else
		Lay(row + begin, from, end - begin, stamp.tint);
}

constexpr uint32_t everyOther = 0x00ff00ff; // two channels with room to calculate between them

// Between two colours, part of 256 on the way. What 256 steps can't show is spread over neighbouring pixels.
uint32_t Mixed(uint32_t from, uint32_t to, uint32_t part, int x, int y)
{
	const uint32_t lift = ditherLift[y & 3][x & 3] * 0x00100010u;
	const uint32_t even = (from & everyOther) * (256 - part) + (to & everyOther) * part + lift;
	const uint32_t odd = (from >> 8 & everyOther) * (256 - part) + (to >> 8 & everyOther) * part + lift;
	return (even >> 8 & everyOther) | (odd & ~everyOther);
}

void PrintColor(const Stamp &stamp, uint32_t *row, int y, int begin, int end)
{
	uint32_t colors[longestSpan];
	const float s = stamp.s + stamp.sy * y, t = stamp.t + stamp.ty * y;
	const auto Part = [](float t) { return static_cast<uint32_t>(std::clamp(t, 0.f, 1.f) * 255.99f); };
	if(stamp.tx == 0 && !stamp.soft) {
		uint32_t four[4];
		for(int i = 0; i < 4; ++i)
			four[i] = Mixed(stamp.tint, stamp.tintBelow, Part(t), begin + i, y);
		for(int i = 0; i < end - begin; ++i)
			colors[i] = four[i & 3];
	} else {
		const float across = 1 / std::hypot(stamp.sx, stamp.sy), down = 1 / std::hypot(stamp.tx, stamp.ty); // in pixels
		for(int x = begin; x < end; ++x) {
			const float sHere = s + stamp.sx * x, tHere = t + stamp.tx * x;
			uint32_t color = Mixed(stamp.tint, stamp.tintBelow, Part(tHere), x, y);
			if(stamp.soft) {
				const float inside = std::min(std::min(sHere, 1 - sHere) * across, std::min(tHere, 1 - tHere) * down);
				color = Mixed(0, color, static_cast<uint32_t>(std::clamp(inside + 0.5f, 0.f, 1.f) * 256), x, y);
			}
			colors[x - begin] = color;
		}
	}
	if(stamp.opaque)
		std::memcpy(row + begin, colors, (end - begin) * sizeof(uint32_t));
	else
		Lay(row + begin, colors, end - begin, ~0u);
}

void PrintGray(const Stamp &stamp, uint32_t *row, int begin, int end)
{
	const uint32_t amount = stamp.tint;
	for(int x = begin; x < end; ++x) {
		const uint32_t red = row[x] >> 16 & 255, green = row[x] >> 8 & 255, blue = row[x] & 255;
		const uint32_t light = (red * 77 + green * 150 + blue * 29) >> 8;
		const auto Mix = [&](uint32_t own) { return (own * (256 - amount) + light * amount) >> 8; };
		row[x] = (row[x] & 0xff000000) | Mix(red) << 16 | Mix(green) << 8 | Mix(blue);
	}
}

// The area is at most as wide as the longest span.
void PrintWithin(const Stamp &stamp, Sheet &onto, const Area &tile)
{
	const Area area = stamp.area.Common(tile);
	for(int y = area.top; y < area.bottom; ++y) {
		uint32_t *row = onto.Row(y);
		switch(stamp.kind) {
		case Stamp::Copy:
			PrintCopy(stamp, row, y, area.left, area.right);
			break;
		case Stamp::Stretch:
			PrintStretched(stamp, row, y, area.left, area.right);
			break;
		case Stamp::Color:
			PrintColor(stamp, row, y, area.left, area.right);
			break;
		case Stamp::Gray:
			PrintGray(stamp, row, area.left, area.right);
			break;
		}
	}
}

uint32_t Packed(Color color, bool additive)
{
	const auto Part = [](float value) { return static_cast<uint32_t>(std::clamp(value, 0.f, 1.f) * 255 + 0.5f); };
	const float a = std::clamp(color.a, 0.f, 1.f);
	return (additive ? 0 : Part(a)) << 24 | Part(color.r * a) << 16 | Part(color.g * a) << 8 | Part(color.b * a);
}

}

// ---------------------------------------------------------------------------------------------
// Noting stamps.

// The place on the sheet: its upper left corner and the ways along its upper and its left edge, in pixels, y down.
struct StampList::Quad {
	Vec2 corner, across, down;
	bool straight; // the place's rows lie along those of the sheet
	bool sideways; // or along its columns

	Quad(const Box &place, const Affine &transform, int height)
	    : corner(transform * Vec2{place.min.x, place.min.y + place.size.y}),
	      across(transform.Direction({place.size.x, 0})), down(transform.Direction({0, -place.size.y}))
	{
		corner.y = height - corner.y;
		across.y = -across.y;
		down.y = -down.y;
		straight = std::abs(across.y) < 0.01f && std::abs(down.x) < 0.01f;
		sideways = std::abs(across.x) < 0.01f && std::abs(down.y) < 0.01f;
		if(sideways)
			across.x = down.y = 0;
		if(straight)
			across.y = down.x = 0;
	}

	bool IsFlat() const { return !(std::abs(across.x * down.y - across.y * down.x) > 1e-6f); }
	// Onto whole pixels, and never less than one of them: thin lines stay visible.
	void Snap()
	{
		const auto Whole = [](float from, float way) {
			const float length = std::round(from + way) - std::round(from);
			return length != 0 || way == 0 ? length : std::copysign(1.f, way);
		};
		across = {Whole(corner.x, across.x), Whole(corner.y, across.y)};
		down = {Whole(corner.x, down.x), Whole(corner.y, down.y)};
		corner = {std::round(corner.x), std::round(corner.y)};
	}

	void Describe(Stamp &stamp) const
	{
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
		const auto Whole = [](float value) { return static_cast<int>(std::clamp(value, -1e6f, 1e6f)); };
		return {Whole(std::floor(low.x)), Whole(std::floor(low.y)), Whole(std::ceil(high.x)), Whole(std::ceil(high.y))};
	}
};

// A part of the place and the part of the source that fills it, in fractions of both.
struct StampList::Cell {
	float sMin, sMax, tMin, tMax;
	float uMin, uMax, vMin, vMax;
	float width, height; // of the source in pixels
};

void StampList::Begin(int width, int newHeight)
{
	all.clear();
	height = newHeight;
	clip = {0, 0, width, newHeight};
}

void StampList::AddCell(const Sheet &sheet, const Quad &quad, const Cell &cell, const Paint &paint)
{
	Stamp stamp{};
	stamp.source = &sheet;
	stamp.sourceId = sheet.Id();
	stamp.kind = Stamp::Stretch;
	stamp.dissolve = static_cast<uint8_t>(std::clamp(paint.dissolve, 0.f, 1.f) * 255);
	stamp.tint = Packed(paint.tint, paint.additive);
	quad.Describe(stamp);

	stamp.uScale = (cell.uMax - cell.uMin) * cell.width / (cell.sMax - cell.sMin);
	stamp.uShift = cell.uMin * cell.width - stamp.uScale * cell.sMin;
	stamp.vScale = (cell.vMax - cell.vMin) * cell.height / (cell.tMax - cell.tMin);
	stamp.vShift = cell.vMin * cell.height - stamp.vScale * cell.tMin;

	const Box &part = paint.part;
	stamp.sMin = std::max(cell.sMin, part.min.x);
	stamp.sMax = std::min(cell.sMax, part.min.x + part.size.x);
	stamp.tMin = std::max(cell.tMin, 1 - part.min.y - part.size.y);
	stamp.tMax = std::min(cell.tMax, 1 - part.min.y);
	stamp.soft = !quad.straight;
	if(stamp.soft) { // the outer edges take in half of the clear pixels around the sheet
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
	stamp.offsetX = -x;
	stamp.offsetY = -y;
	stamp.tint = Packed(paint.tint, paint.additive);
	stamp.opaque = sheet.opaque && stamp.tint == ~0u;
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
	const float width = static_cast<float>(sheet.Width()), height = static_cast<float>(sheet.Height());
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
	const int most = static_cast<int>(std::log2(std::max(width, height)));
	const int halvings = std::clamp(static_cast<int>(std::floor(std::log2(onOne) + 0.15f)), 0, most);
	const Sheet &sheet = pixels.Level(halvings);
	if(!panel && halvings == 0)
		return Add(sheet, place, transform, paint);

	const float shrink = 1.f / (1 << halvings);
	if(!panel)
		return AddCell(sheet, quad, {0, 1, 0, 1, 0, 1, 0, 1, width * shrink, height * shrink}, paint);

	if(quad.straight)
		quad.Snap();
	if(quad.IsFlat())
		return;
	// Limits between corners, edges and middle: on the place and on the source, both in fractions.
	const auto Limits = [&quad](float near, float far, float size, float length, float sourceSize, float density) {
		const float squeeze = std::min(1.f, size / (near + far + 1e-6f));
		std::array<float, 4> on{0, near * squeeze / size, 1 - far * squeeze / size, 1};
		if(quad.straight) {
			on[1] = std::round(on[1] * length) / length;
			on[2] = std::round(on[2] * length) / length;
		}
		return std::pair{on, std::array<float, 4>{0, near * density / sourceSize, 1 - far * density / sourceSize, 1}};
	};
	const auto [s, u] = Limits(border.left, border.right, place.size.x, quad.across.Length(), width, pixels.density);
	const auto [t, v] = Limits(border.top, border.bottom, place.size.y, quad.down.Length(), height, pixels.density);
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
	stamp.soft = !quad.straight && !quad.sideways;
	if(!stamp.soft)
		quad.Snap();
	quad.Describe(stamp);
	stamp.tint = Packed(top, additive);
	stamp.tintBelow = Packed(bottom, additive);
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
	stamp.tint = static_cast<uint32_t>(std::clamp(amount, 0.f, 1.f) * 256);
	stamp.area = clip;
	if(stamp.tint && !clip.IsEmpty())
		all.push_back(stamp);
}

void Print(const std::vector<Stamp> &stamps, Sheet &onto)
{
	for(int left = 0; left < onto.Width(); left += longestSpan)
		for(const Stamp &stamp : stamps)
			PrintWithin(stamp, onto, {left, 0, std::min(left + longestSpan, onto.Width()), onto.Height()});
}

// ---------------------------------------------------------------------------------------------
// Frames: the sheet is cut into tiles. A tile is printed only if its stamps differ from last time's.

struct Press::Crew {
	struct Tile {
		explicit Tile(const Area &area) : area(area) {}
		Area area;
		uint64_t mark = 0, lastMark = 0; // made of all its stamps
		std::vector<uint32_t> stamps;
	};
	static constexpr int tileWidth = 256, tileHeight = 24;
	static_assert(tileWidth <= longestSpan);

	uint32_t sheetId = 0;
	int columns = 0;
	std::vector<Tile> tiles;

	// The work at hand. The caller does its share, then lets nobody in any more and waits until all have left.
	const std::vector<Stamp> *stamps = nullptr;
	Sheet *onto = nullptr;
	std::vector<Tile *> due;
	std::atomic<size_t> next{0};

	std::mutex door;
	std::condition_variable come, gone;
	bool open = false, closing = false;
	int inside = 0;
	std::vector<std::thread> hands;

	void Work()
	{
		for(size_t i; (i = next++) < due.size();)
			for(uint32_t index : due[i]->stamps)
				PrintWithin((*stamps)[index], *onto, due[i]->area);
	}

	void Serve()
	{
		std::unique_lock lock(door);
		for(;;) {
			come.wait(lock, [this] { return closing || (open && next < due.size()); });
			if(closing)
				return;
			++inside;
			lock.unlock();
			Work();
			lock.lock();
			if(--inside == 0)
				gone.notify_one();
		}
	}

	void Cut(const Sheet &sheet)
	{
		if(sheetId == sheet.Id())
			return;
		sheetId = sheet.Id();
		tiles.clear();
		columns = (sheet.Width() + tileWidth - 1) / tileWidth;
		for(int top = 0; top < sheet.Height(); top += tileHeight)
			for(int left = 0; left < sheet.Width(); left += tileWidth)
				tiles.emplace_back(Area{left, top, std::min(left + tileWidth, sheet.Width()),
				                        std::min(top + tileHeight, sheet.Height())});
	}

	void Sort()
	{
		for(Tile &tile : tiles) {
			tile.lastMark = tile.mark;
			tile.mark = 1;
			tile.stamps.clear();
		}
		constexpr uint64_t prime = 0x9E3779B97F4A7C15;
		for(size_t i = 0; i < stamps->size(); ++i) {
			const Stamp &stamp = (*stamps)[i];
			uint64_t words[sizeof(Stamp) / 8], mark = 0;
			std::memcpy(words, &stamp, sizeof words);
			for(uint64_t word : words) {
				mark = (mark ^ word) * prime;
				mark ^= mark >> 32;
			}
			const Area &area = stamp.area;
			for(int row = area.top / tileHeight; row * tileHeight < area.bottom; ++row)
				for(int column = area.left / tileWidth; column * tileWidth < area.right; ++column) {
					Tile &tile = tiles[row * columns + column];
					if(stamp.opaque && area.Covers(tile.area)) {
						tile.mark = 1;
						tile.stamps.clear();
					}
					tile.mark = (tile.mark ^ mark) * prime;
					tile.stamps.push_back(static_cast<uint32_t>(i));
				}
		}
		due.clear();
		for(Tile &tile : tiles)
			if(tile.mark != tile.lastMark)
				due.push_back(&tile);
	}
};

Press::Press() : crew(std::make_unique<Crew>()) {}

Press::~Press()
{
	{
		std::lock_guard lock(crew->door);
		crew->closing = true;
	}
	crew->come.notify_all();
	for(std::thread &hand : crew->hands)
		hand.join();
}

bool Press::Print(const std::vector<Stamp> &stamps, Sheet &onto)
{
	crew->stamps = &stamps;
	crew->onto = &onto;
	crew->Cut(onto);
	crew->Sort();
	if(crew->due.empty())
		return false;

	crew->next = 0;
	constexpr size_t fewTiles = 8; // not worth waking anybody
	if(crew->due.size() <= fewTiles) {
		crew->Work();
		return true;
	}
	if(crew->hands.empty())
		for(unsigned i = 1; i < std::min(4u, std::thread::hardware_concurrency()); ++i)
			crew->hands.emplace_back([this] { crew->Serve(); });
	{
		std::lock_guard lock(crew->door);
		crew->open = true;
	}
	crew->come.notify_all();
	crew->Work();
	std::unique_lock lock(crew->door);
	crew->open = false;
	crew->gone.wait(lock, [this] { return crew->inside == 0; });
	return true;
}

}

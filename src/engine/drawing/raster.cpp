/*
 * Turns stamps into pixels, a row at a time and only within the area asked for. PrintWithin picks
 * the way for each kind of stamp; most ways fill a short row of colours first and then either copy
 * it or have Lay blend it over the sheet. Colours are already multiplied by their opacity, with
 * blue in the lowest byte and opacity in the highest. The rows in between hold longestSpan pixels,
 * so no area may be wider; Print cuts the sheet accordingly. PrintScaled stands apart and enlarges
 * a finished sheet.
 */
#include "engine/drawing/raster.h"

#include "engine/drawing/sheet.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <random>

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
	// Puts a zero byte after each byte, which makes it a 16-bit number where the low byte comes
	// first. Join undoes this and drops the upper bytes, so its lanes must hold 255 at most or
	// have all low bits set.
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
	// The largest product, 255 * 255 + 128 = 65153, still fits 16 bits. Adding its own 256th makes
	// the shift by 8 a division by 255: 255 times 128 comes out as 128.
	const Lanes product = value * factor + 128;
	return (product + (product >> 8)) >> 8;
}

// A tinted colour over what is there. A tint that takes away the opacity but not the colour adds light.
Lanes Over(Lanes color, Lanes below, Lanes tint)
{
	color = Times(color, tint);
	const Lanes opacity = __builtin_shufflevector(color, color, 3, 3, 3, 3, 7, 7, 7, 7);
	const Lanes sum = color + Times(below, 255 - opacity);
	// A sum of 300 has bit 8 set, which becomes all ones, and Join keeps 255. Without this it
	// would keep 44.
	return sum | (0 - (sum >> 8)); // no brighter than white
}

void Lay(uint32_t *onto, const uint32_t *colors, int count, uint32_t tint)
{
	const uint16_t blue = tint & 255, green = tint >> 8 & 255, red = tint >> 16 & 255, opacity = tint >> 24;
	const Lanes factor{blue, green, red, opacity, blue, green, red, opacity};
	int i = 0;
	for(; i + 4 <= count; i += 4) {
		uint64_t two[2]; // most of many pictures is clear
		std::memcpy(two, colors + i, 16);
		// Zero adds nothing and covers nothing, so what is there can stay unread.
		if(!(two[0] | two[1]))
			continue;
		const Bytes from = Load(colors + i), to = Load(onto + i);
		const Bytes sum = Join(Over(Low(from), Low(to), factor), Over(High(from), High(to), factor));
		std::memcpy(onto + i, &sum, 16);
	}
	// The rest goes one by one, for a write of four would reach past the span, perhaps into a tile
	// that another thread is printing.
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
		// The shift rounds down for negative values too, so a point just before the first pixel
		// takes pixel -1 as its left neighbour. The pixel to the right and the row below are read
		// even when their share is 0.
		const uint32_t *at = first + (v >> 16) * stride + (u >> 16);
		// Seven bits of the fraction, since a difference of 255 times 127 just fits a signed
		// 16-bit lane and eight bits would not. A point at 1.5 gives pixel 1 and a share of 64 in
		// 128.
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
				// Knots past the last one wrap round to the first, which is what makes the edges
				// of the pattern meet.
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
	// A value is replaced by its rank: of the 65536 places, each run of 256 in order gets the same
	// byte. So a threshold of 100 takes 100 in 256 of the pattern.
	for(size_t i = 0; i < order.size(); ++i)
		pattern[order[i]] = static_cast<uint8_t>(i * 256 / order.size());
	return pattern;
}

void Burn(uint32_t *colors, const Stamp &stamp, float s, float t, int count)
{
	static const std::vector<uint8_t> pattern = BurnPattern();
	constexpr int glow = 40; // how far the embers reach ahead of the hole
	// Runs from -40, where nothing glows yet, to 255. At a dissolve of 128 it is 108: a pattern
	// value of 100 is gone, 110 glows, and 200 is untouched.
	const int hole = stamp.dissolve * (255 + glow) / 255 - glow;
	for(int i = 0; i < count; ++i, s += stamp.sx, t += stamp.tx) {
		// The 1 keeps the index from going below zero where s is slightly negative. As s and t
		// belong to the picture, the holes move and turn with it.
		const int x = static_cast<int>((s + 1) * patternSize) % patternSize;
		const int y = static_cast<int>((t + 1) * patternSize) % patternSize;
		const int left = pattern[y * patternSize + x] - hole;
		if(left < 0)
			colors[i] = 0;
		else if(left < glow && colors[i]) {
			// Two above the hole, heat is 243 and edge is 3, so three eighths of the opacity
			// remain. The ember colour is multiplied by that opacity as well, or the rim would
			// shine where the picture is nearly clear.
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

// Where along a row a value that grows by step a pixel reaches a limit. Parts that share a limit share no pixel.
int Crossing(float from, float step, float limit, int low, int high)
{
	if(step == 0)
		return from >= limit ? low : high;
	// Rising from 0 by 0.25, a limit of 0.6 is reached at pixel 3. Falling from 1 by 0.25, a limit
	// of 0.5 also gives 3, as pixel 2 lies exactly on it and still belongs to the part above.
	const float at = (limit - from) / step;
	const float first = step > 0 ? std::ceil(at) : std::floor(at) + 1;
	return first <= low ? low : first >= high ? high : static_cast<int>(first);
}

// The pixels of a row whose values lie between two limits.
void Narrow(int &begin, int &end, float from, float step, float min, float max)
{
	// Keeps the pixels with min <= value < max, whichever way the value runs. Both crossings are
	// sought in the span as it came in, and an empty result shows as begin >= end.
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
		// Fetch reads a point's right and lower neighbours too. In a sheet 100 wide the last point
		// is therefore 98.999, which mixes pixels 98 and 99. A soft stamp may go one pixel further
		// on each side, so its source needs readable pixels around it.
		const float least = -beyond, most = std::max(least, static_cast<float>(size) - 1.001f + beyond);
		const auto On = [least, most](float at) { return static_cast<int>(std::clamp(at, least, most) * 65536); };
		const int first = On(from), last = On(from + step * static_cast<float>(count - 1));
		// The step comes from the two limited ends and is rounded towards zero, so no point in
		// between can leave the sheet. A single pixel has no step, and the division by zero is
		// avoided.
		return std::pair{first, count > 1 ? (last - first) / (count - 1) : 0};
	};
	// The half is taken off because the source counts from the edge of its first pixel and Fetch
	// from the middle.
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
	// With a full tint and no clear pixels, blending would give the same colours, only slower.
	if(stamp.opaque && stamp.tint == ~0u)
		std::memcpy(row + begin, from, (end - begin) * sizeof(uint32_t));
	else
		Lay(row + begin, from, end - begin, stamp.tint);
}

constexpr uint32_t everyOther = 0x00ff00ff; // two channels with room to calculate between them

// Between two colours, part of 256 on the way. What 256 steps can't show is spread over neighbouring pixels.
uint32_t Mixed(uint32_t from, uint32_t to, uint32_t part, int x, int y)
{
	// The lift is added below the whole steps and must stay under 256, or it would spill into the
	// next channel. Halfway between 10 and 11, a lift of 128 or more gives 11 and a smaller one
	// gives 10.
	const uint32_t lift = ditherLift[y & 3][x & 3] * 0x00100010u;
	const uint32_t even = (from & everyOther) * (256 - part) + (to & everyOther) * part + lift;
	const uint32_t odd = (from >> 8 & everyOther) * (256 - part) + (to >> 8 & everyOther) * part + lift;
	return (even >> 8 & everyOther) | (odd & ~everyOther);
}

void MixColors(uint32_t *colors, const Stamp &stamp, int y, int begin, int end)
{
	const float s = stamp.s + stamp.sy * y, t = stamp.t + stamp.ty * y;
	const auto Part = [](float t) { return static_cast<uint32_t>(std::clamp(t, 0.f, 1.f) * 255.99f); };
	// Here the colour is the same along the whole row and only the spreading differs, which
	// repeats after four pixels.
	if(stamp.tx == 0 && !stamp.soft) {
		uint32_t four[4];
		for(int i = 0; i < 4; ++i)
			four[i] = Mixed(stamp.tint, stamp.tintBelow, Part(t), begin + i, y);
		for(int i = 0; i < end - begin; ++i)
			colors[i] = four[i & 3];
		return;
	}
	// How many pixels one unit of s or t spans, measured at right angles to the edge, so that soft
	// edges are equally wide on turned and stretched stamps.
	const float across = 1 / std::hypot(stamp.sx, stamp.sy), down = 1 / std::hypot(stamp.tx, stamp.ty); // in pixels
	for(int x = begin; x < end; ++x) {
		const float sHere = s + stamp.sx * x, tHere = t + stamp.tx * x;
		uint32_t color = Mixed(stamp.tint, stamp.tintBelow, Part(tHere), x, y);
		if(stamp.soft) {
			// The distance to the nearest edge. A pixel whose middle is on the edge is covered by
			// half, and from half a pixel inside it is covered fully.
			const float inside = std::min(std::min(sHere, 1 - sHere) * across, std::min(tHere, 1 - tHere) * down);
			color = Mixed(0, color, static_cast<uint32_t>(std::clamp(inside + 0.5f, 0.f, 1.f) * 256), x, y);
		}
		colors[x - begin] = color;
	}
}

void PrintColor(const Stamp &stamp, Sheet &onto, const Area &area)
{
	// Where a colour only changes along the row, every fourth row is the same.
	const bool isRepeated = stamp.ty == 0 && !stamp.soft;
	const int count = area.right - area.left;
	uint32_t colors[4][longestSpan];
	for(int y = area.top; y < area.bottom; ++y) {
		uint32_t *const mixed = colors[y & 3], *const row = onto.Row(y) + area.left;
		// The first four rows fill all four buffers wherever the area starts: from row 6 they are
		// 2, 3, 0 and 1, and row 10 finds its colours in 2 again.
		if(!isRepeated || y < area.top + 4)
			MixColors(mixed, stamp, y, area.left, area.right);
		if(stamp.opaque)
			std::memcpy(row, mixed, count * sizeof(uint32_t));
		else
			Lay(row, mixed, count, ~0u);
	}
}

void PrintGray(const Stamp &stamp, uint32_t *row, int begin, int end)
{
	const uint32_t amount = stamp.tint;
	for(int x = begin; x < end; ++x) {
		const uint32_t red = row[x] >> 16 & 255, green = row[x] >> 8 & 255, blue = row[x] & 255;
		// The weights add up to 256, so white stays 255. The amount is in 256ths: at 128, a
		// channel of 200 with a light of 100 becomes 150. It works on what earlier stamps have
		// left there.
		const uint32_t light = (red * 77 + green * 150 + blue * 29) >> 8;
		const auto Mix = [&](uint32_t own) { return (own * (256 - amount) + light * amount) >> 8; };
		row[x] = (row[x] & 0xff000000) | Mix(red) << 16 | Mix(green) << 8 | Mix(blue);
	}
}

}

// Writes nothing outside the tile, which is what lets several threads print different tiles of one
// sheet. Colour goes its own way because it reuses rows it has mixed before.
void PrintWithin(const Stamp &stamp, Sheet &onto, const Area &tile)
{
	const Area area = stamp.area.Common(tile);
	if(stamp.kind == Stamp::Color)
		return PrintColor(stamp, onto, area);
	for(int y = area.top; y < area.bottom; ++y) {
		uint32_t *row = onto.Row(y);
		switch(stamp.kind) {
		case Stamp::Copy:
			PrintCopy(stamp, row, y, area.left, area.right);
			break;
		case Stamp::Stretch:
			PrintStretched(stamp, row, y, area.left, area.right);
			break;
		default:
			PrintGray(stamp, row, area.left, area.right);
		}
	}
}

void PrintScaled(const Sheet &sheet, int width, int height, const Area &area, uint32_t *onto, int stride)
{
	// Where the middle of a pixel lies in the sheet, in 65536ths of a pixel from the middle of the first.
	const auto At = [](int pixel, int size, int sheetSize) {
		// From 100 to 200 pixels, pixel 3 lies at 1.25 in the sheet. Pixel 0 would lie at -0.25
		// and is held at 0. Calculated in 64 bits, as the product outgrows 32.
		const int64_t at = ((2 * pixel + 1) * (static_cast<int64_t>(sheetSize) << 16) / size - 65536) / 2;
		return static_cast<int>(std::clamp<int64_t>(at, 0, (sheetSize - 1) << 16));
	};
	const int first = At(area.left, width, sheet.Width()) >> 16;
	// Includes the right neighbour of the last point. At the edges of the sheet this is one
	// column, and below one row, past its size; they count with a share of 0 but are read all the
	// same.
	const int last = std::min((At(area.right - 1, width, sheet.Width()) >> 16) + 1, sheet.Width());
	std::vector<uint32_t> row(last - first + 4);
	std::vector<int> places;
	// These places are the same for all rows, so they are worked out once, counted from the first
	// column needed.
	for(int x = area.left; x < area.right; ++x)
		places.push_back(At(x, width, sheet.Width()) - (first << 16));

	const auto Mix = [](Lanes from, Lanes to, Lanes part) { // in 128ths
		return (Lanes)((Differences)from + ((Differences)(to - from) * (Differences)part >> 7));
	};
	// Two rows of the sheet are mixed into one first, then neighbours within it, so a column that
	// many pixels share is mixed only once a row. The target pointer stands for the area's upper
	// left corner, not for that of the whole picture.
	for(int y = area.top; y < area.bottom; ++y, onto += stride) {
		const int v = At(y, height, sheet.Height());
		const uint32_t *upper = sheet.Row(v >> 16) + first, *lower = upper + sheet.Stride();
		const uint16_t part = v >> 9 & 127;
		const Lanes down{part, part, part, part, part, part, part, part};
		int i = 0;
		for(; i + 4 <= last - first + 1; i += 4) {
			const Bytes a = Load(upper + i), b = Load(lower + i);
			const Bytes mixed = Join(Mix(Low(a), Low(b), down), Mix(High(a), High(b), down));
			std::memcpy(row.data() + i, &mixed, 16);
		}
		for(; i <= last - first; ++i) {
			const Lanes mixed = Mix(Low(LoadOne(upper[i])), Low(LoadOne(lower[i])), down);
			row[i] = First(Join(mixed, mixed));
		}
		for(std::size_t x = 0; x < places.size(); ++x) {
			const Lanes two = Low(LoadTwo(row.data() + (places[x] >> 16)));
			const uint16_t right = places[x] >> 9 & 127;
			const Lanes mixed = Mix(two, __builtin_shufflevector(two, two, 4, 5, 6, 7, 4, 5, 6, 7),
			                        Lanes{right, right, right, right, right, right, right, right});
			onto[x] = First(Join(mixed, mixed));
		}
	}
}

void Print(const std::vector<Stamp> &stamps, Sheet &onto)
{
	// Strip by strip, with all stamps in order in each, so what lies over what stays the same as
	// on the whole sheet.
	for(int left = 0; left < onto.Width(); left += longestSpan)
		for(const Stamp &stamp : stamps)
			PrintWithin(stamp, onto, {left, 0, std::min(left + longestSpan, onto.Width()), onto.Height()});
}

}

/*
 * Works on whole sheets, pixel by pixel. Grown, Blurred and Enlarged take one number for each
 * pixel into a Plane and smooth it there with Soften. The first two turn the plane into a white
 * sheet through White, while Enlarged uses it to decide from where each pixel takes its colour.
 * Recolor and Veil change the sheet they are given and keep the opacity of each pixel; the others
 * return a new sheet. Colours stay multiplied by their opacity throughout.
 */
#include "engine/drawing/retouch.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace engine {

namespace {

// One number for each pixel.
struct Plane {
	// Takes only the size from the sheet; its pixels have to be filled in by the caller.
	Plane(const Sheet &sheet, int margin)
	    : width(sheet.Width() + 2 * margin), height(sheet.Height() + 2 * margin),
	      values(static_cast<size_t>(width) * height)
	{
	}
	float *Row(int y) { return values.data() + static_cast<size_t>(y) * width; }

	// These stand before values because its size is reckoned from them.
	int width, height;
	// Begins as zeros, which Blurred needs for its margin and Enlarged for the outermost pixels.
	std::vector<float> values;
};

template <class Opacity> Sheet White(Plane &plane, Opacity opacity)
{
	// White multiplied by its opacity has the same byte in all four channels, which the factor
	// 0x01010101 writes at once: 0.5 becomes 128, and so 0x80808080.
	Sheet white(plane.width, plane.height);
	for(int y = 0; y < plane.height; ++y)
		for(int x = 0; x < plane.width; ++x)
			white.Row(y)[x] =
			    0x01010101u * static_cast<uint32_t>(std::clamp(opacity(plane.Row(y)[x]), 0.f, 1.f) * 255 + 0.5f);
	return white;
}

// A squared distance that stands for none at all; its root still lies far beyond what Grown shows.
constexpr float nowhere = 1e10f;

// Turns squared distances along one line into those that also count the other points of the line: the lowest of
// the parabolas that stand on the points.
void Spread(float *line, int count, int step, std::vector<float> &from, std::vector<int> &on,
            std::vector<float> &begins)
{
	// The step lets the same code run down a column or along a row. The values are copied because
	// the line is overwritten at the end while they are still read.
	for(int i = 0; i < count; ++i)
		from[i] = line[i * step];
	// From 0 to last, on holds the points whose parabolas are lowest somewhere, from left to
	// right, and begins where each takes over.
	int last = -1;
	for(int i = 0; i < count; ++i) {
		if(from[i] >= nowhere)
			continue;
		float begin = -nowhere;
		while(last >= 0) {
			const int other = on[last];
			// Where the two parabolas cross: points 0 and 4 with values 0 and 8 meet at (8 + 16) /
			// 8 = 3.
			begin = (from[i] + i * i - from[other] - other * other) / (2.f * (i - other));
			if(begin > begins[last])
				break;
			// The new parabola is already lower where the last one would begin, so the last is
			// lowest nowhere.
			--last;
			begin = -nowhere;
		}
		on[++last] = i;
		begins[last] = begin;
	}
	// A line without points stays as it is; the pass in the other direction may still reach it.
	if(last < 0)
		return;
	for(int i = 0, k = 0; i < count; ++i) {
		// Since i only rises, k never has to go back, and the whole line takes linear time.
		while(k < last && begins[k + 1] < i)
			++k;
		line[i * step] = from[on[k]] + (i - on[k]) * (i - on[k]);
	}
}

// Each pixel becomes the mean of those up to that far from it; beyond its edges the plane goes on as it ends.
void Soften(Plane &plane, int reach)
{
	// A running sum makes the cost independent of the reach: one value enters and one leaves at
	// each step.
	const int count = 2 * reach + 1;
	std::vector<float> line(plane.width + count);
	for(int y = 0; y < plane.height; ++y) {
		float *row = plane.Row(y);
		std::fill_n(line.begin(), reach, row[0]);
		std::copy_n(row, plane.width, line.begin() + reach);
		// One more than at the front, since the last step still reads a value to enter. With reach
		// 1, the row 0 0 3 becomes 0 0 0 3 3 3 and then 0 1 2.
		std::fill_n(line.begin() + reach + plane.width, reach + 1, row[plane.width - 1]);
		float sum = std::accumulate(line.begin(), line.begin() + count, 0.f);
		for(int x = 0; x < plane.width; ++x) {
			row[x] = sum / static_cast<float>(count);
			sum += line[x + count] - line[x];
		}
	}
	// The same down the columns, with one sum for each column, so that memory is read row by row.
	// The copy is needed because rows that leave the sums have already been overwritten.
	Plane before = plane;
	const auto Row = [&before](int y) { return before.Row(std::clamp(y, 0, before.height - 1)); };
	std::vector<float> sums(plane.width);
	for(int y = -reach; y <= reach; ++y)
		for(int x = 0; x < plane.width; ++x)
			sums[x] += Row(y)[x];
	for(int y = 0; y < plane.height; ++y) {
		const float *next = Row(y + reach + 1), *last = Row(y - reach);
		float *row = plane.Row(y);
		for(int x = 0; x < plane.width; ++x) {
			row[x] = sums[x] / static_cast<float>(count);
			sums[x] += next[x] - last[x];
		}
	}
}

}

Sheet Halved(const Sheet &sheet)
{
	// Odd sizes are rounded up. A width of 5 gives 3, and the last pixel also averages column 5,
	// the clear one around the sheet.
	Sheet half((sheet.Width() + 1) / 2, (sheet.Height() + 1) / 2);
	for(int y = 0; y < half.Height(); ++y) {
		const uint32_t *above = sheet.Row(2 * y), *below = sheet.Row(2 * y + 1);
		uint32_t *to = half.Row(y);
		for(int x = 0; x < half.Width(); ++x, above += 2, below += 2) {
			// Two channels at a time, each with room to grow.
			constexpr uint32_t two = 0x00ff00ff, round = 0x00020002;
			// Each channel has 16 bits for a sum of at most 4 * 255 + 2. The 2 rounds the quarter:
			// 10, 11, 11 and 12 give 46 / 4, cut to 11.
			const uint32_t even = (above[0] & two) + (above[1] & two) + (below[0] & two) + (below[1] & two) + round;
			const uint32_t odd =
			    (above[0] >> 8 & two) + (above[1] >> 8 & two) + (below[0] >> 8 & two) + (below[1] >> 8 & two) + round;
			to[x] = (even >> 2 & two) | (odd >> 2 & two) << 8;
		}
	}
	return half;
}

Sheet Grown(const Sheet &sheet, float distance, int margin)
{
	Plane plane(sheet, margin);
	std::fill(plane.values.begin(), plane.values.end(), nowhere);
	for(int y = 0; y < sheet.Height(); ++y)
		for(int x = 0; x < sheet.Width(); ++x)
			if(const uint32_t opacity = sheet.Row(y)[x] >> 24) {
				// The less of a pixel is visible, the farther its middle lies from the visible side.
				const float away = 1 - static_cast<float>(opacity) / 255;
				plane.Row(y + margin)[x + margin] = away * away;
			}
	// Both passes share these, so they must be as long as the longer side.
	const int longest = std::max(plane.width, plane.height);
	std::vector<float> from(longest), begins(longest);
	std::vector<int> on(longest);
	// Squared distances of the two directions add up, so columns and then rows give the true one:
	// 3 down and 4 across is 9, then 25, whose root is 5.
	for(int x = 0; x < plane.width; ++x)
		Spread(plane.Row(0) + x, plane.height, plane.width, from, on, begins);
	for(int y = 0; y < plane.height; ++y)
		Spread(plane.Row(y), plane.width, 1, from, on, begins);
	// Distances were taken to the middle of a pixel; its edge is half a pixel nearer.
	for(float &value : plane.values)
		value = std::sqrt(value) - 0.5f;
	// Smooths what pixels can't tell exactly.
	Soften(plane, distance > 4 ? 2 : 1);
	// The edge fades over one pixel: at distance 3, what is 2.5 away is full, 3 is half and 3.5 is
	// clear.
	return White(plane, [distance](float away) { return distance + 0.5f - away; });
}

Sheet Blurred(const Sheet &sheet, float radius, int margin)
{
	Plane plane(sheet, margin);
	for(int y = 0; y < sheet.Height(); ++y)
		for(int x = 0; x < sheet.Width(); ++x)
			plane.Row(y + margin)[x + margin] = static_cast<float>(sheet.Row(y)[x] >> 24) / 255;
	// Three even ones come close to the bell that a lens makes.
	const int reach = static_cast<int>(radius / 2 + 0.5f);
	// A radius of 5 gives reach 3, so three passes carry opacity up to 9 pixels out. Below a
	// radius of 1 nothing is softened.
	for(int pass = 0; reach > 0 && pass < 3; ++pass)
		Soften(plane, reach);
	return White(plane, [](float value) { return value; });
}

void Recolor(Sheet &sheet, float degrees, float saturation)
{
	// Colours turn around the gray axis; what they weigh in brightness stays.
	const float angle = -degrees * 0.017453292519943295f;
	// Saturation scales both, so at 0 only the first column of numbers is left, and the three
	// channels get the same brightness.
	const float c = std::cos(angle) * saturation, s = std::sin(angle) * saturation;
	const float matrix[3][3] = {
	    {0.299f + 0.701f * c + 0.168f * s, 0.587f - 0.587f * c + 0.330f * s, 0.114f - 0.114f * c - 0.497f * s},
	    {0.299f - 0.299f * c - 0.328f * s, 0.587f + 0.413f * c + 0.035f * s, 0.114f - 0.114f * c + 0.292f * s},
	    {0.299f - 0.300f * c + 1.250f * s, 0.587f - 0.588f * c - 1.050f * s, 0.114f + 0.886f * c - 0.203f * s}};
	for(int y = 0; y < sheet.Height(); ++y)
		for(int x = 0; x < sheet.Width(); ++x) {
			uint32_t &pixel = sheet.Row(y)[x];
			const float opacity = static_cast<float>(pixel >> 24);
			const float r = pixel >> 16 & 255, g = pixel >> 8 & 255, b = pixel & 255;
			uint32_t color = pixel & 0xff000000;
			for(int i = 0; i < 3; ++i) {
				const float value = matrix[i][0] * r + matrix[i][1] * g + matrix[i][2] * b;
				// No channel may exceed the opacity it is multiplied by: with opacity 100, a value
				// of 130 becomes 100.
				color |= static_cast<uint32_t>(std::clamp(value, 0.f, opacity) + 0.5f) << (16 - 8 * i);
			}
			pixel = color;
		}
}

void Veil(Sheet &sheet, Color color)
{
	// Up to 256 rather than 255, so that a full amount replaces the colour exactly after the shift
	// by 8.
	const auto Whole = [](float value) { return static_cast<uint32_t>(std::clamp(value, 0.f, 1.f) * 256); };
	const uint32_t amount = Whole(color.a), red = Whole(color.r), green = Whole(color.g), blue = Whole(color.b);
	for(int y = 0; y < sheet.Height(); ++y)
		for(int x = 0; x < sheet.Width(); ++x)
			if(uint32_t &pixel = sheet.Row(y)[x]; pixel) {
				const uint32_t opacity = pixel >> 24;
				const auto Mix = [&](int shift, uint32_t part) {
					// The veil's colour is first multiplied by the pixel's opacity. A channel of
					// 200 under half opaque black gives 200 * 128 / 256 = 100.
					return ((pixel >> shift & 255) * (256 - amount) + (opacity * part >> 8) * amount) >> 8 << shift;
				};
				pixel = opacity << 24 | Mix(16, red) | Mix(8, green) | Mix(0, blue);
			}
}

// Between four pixels; x and y count from the middle of the first.
static uint32_t Between(const Sheet &sheet, float x, float y)
{
	// Keeps to the sheet's own pixels, so the clear ones around it never mix in.
	x = std::clamp(x, 0.f, static_cast<float>(sheet.Width() - 1));
	y = std::clamp(y, 0.f, static_cast<float>(sheet.Height() - 1));
	const int left = static_cast<int>(x), top = static_cast<int>(y);
	const int right = std::min(left + 1, sheet.Width() - 1), bottom = std::min(top + 1, sheet.Height() - 1);
	const auto partX = static_cast<uint32_t>((x - static_cast<float>(left)) * 256),
	           partY = static_cast<uint32_t>((y - static_cast<float>(top)) * 256);
	const auto Mix = [](uint32_t a, uint32_t b, uint32_t part) {
		constexpr uint32_t two = 0x00ff00ff;
		const uint32_t even = ((a & two) * (256 - part) + (b & two) * part) >> 8 & two;
		// These products already stand 8 bits higher, where the channels belong, so they are
		// masked and not shifted. 100 and 200 at part 64 give 125 in either half.
		const uint32_t odd = ((a >> 8 & two) * (256 - part) + (b >> 8 & two) * part) & ~two;
		return even | odd;
	};
	return Mix(Mix(sheet.Row(top)[left], sheet.Row(top)[right], partX),
	           Mix(sheet.Row(bottom)[left], sheet.Row(bottom)[right], partX), partY);
}

// Each pixel takes the colour of one that lies a little further from the nearest edge, so that edges get narrow again.
Sheet Enlarged(const Sheet &sheet, int width, int height)
{
	// Source pixels for one new pixel. Middles are matched to middles: at twice the size, pixel 1
	// reads from 1.5 * 0.5 - 0.5 = 0.25.
	const float across = static_cast<float>(sheet.Width()) / static_cast<float>(width),
	            down = static_cast<float>(sheet.Height()) / static_cast<float>(height);
	Sheet large(width, height);
	for(int y = 0; y < height; ++y)
		for(int x = 0; x < width; ++x)
			large.Row(y)[x] = Between(sheet, (static_cast<float>(x) + 0.5f) * across - 0.5f,
			                          (static_cast<float>(y) + 0.5f) * down - 0.5f);

	Plane edges(large, 0);
	for(int y = 1; y < height - 1; ++y)
		for(int x = 1; x < width - 1; ++x) {
			float most = 0;
			for(int shift = 0; shift < 32; shift += 8) {
				const auto Part = [&](int atX, int atY) {
					return static_cast<float>(large.Row(atY)[atX] >> shift & 255);
				};
				// The channel that changes most decides, so an edge between equally bright colours
				// counts too.
				most = std::max(most, std::abs(Part(x + 1, y) - Part(x - 1, y)) + std::abs(Part(x, y + 1) - Part(x, y - 1)));
			}
			edges.Row(y)[x] = std::min(most, 120.f);
		}
	const float times = 1 / down;
	// Softening turns the thin ridge along an edge into slopes, which tell the pixels beside it
	// which way leads off.
	Soften(edges, std::max(1, static_cast<int>(times * 0.75f)));
	Soften(edges, std::max(1, static_cast<int>(times * 0.5f)));

	Sheet sharp(width, height);
	const float depth = 0.026f * times * times;
	for(int y = 0; y < height; ++y)
		for(int x = 0; x < width; ++x) {
			const auto Edge = [&](int atX, int atY) {
				return edges.Row(std::clamp(atY, 0, height - 1))[std::clamp(atX, 0, width - 1)];
			};
			// The way goes down the slope, at most one source pixel. At twice the size depth is
			// 0.104, so a difference of 10 moves it by 1.04 pixels.
			const float wayX = std::clamp((Edge(x - 1, y) - Edge(x + 1, y)) * depth, -times, times),
			            wayY = std::clamp((Edge(x, y - 1) - Edge(x, y + 1)) * depth, -times, times);
			sharp.Row(y)[x] = wayX == 0 && wayY == 0
			                      ? large.Row(y)[x]
			                      : Between(large, static_cast<float>(x) + wayX, static_cast<float>(y) + wayY);
		}
	return sharp;
}

}

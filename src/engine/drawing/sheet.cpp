#include "engine/drawing/sheet.h"
#include "engine/drawing/retouch.h"

namespace engine {

static uint32_t lastId = 0;

Sheet::Sheet(int width, int height)
    : width(width), height(height), id(++lastId), pixels(static_cast<size_t>(width + 2) * (height + 2))
{
}

Sheet Halved(const Sheet &sheet)
{
	Sheet half((sheet.Width() + 1) / 2, (sheet.Height() + 1) / 2);
	for(int y = 0; y < half.Height(); ++y) {
		const uint32_t *above = sheet.Row(2 * y), *below = sheet.Row(2 * y + 1);
		uint32_t *to = half.Row(y);
		for(int x = 0; x < half.Width(); ++x, above += 2, below += 2) {
			// Two channels at a time, each with room to grow.
			constexpr uint32_t two = 0x00ff00ff, round = 0x00020002;
			const uint32_t even = (above[0] & two) + (above[1] & two) + (below[0] & two) + (below[1] & two) + round;
			const uint32_t odd =
			    (above[0] >> 8 & two) + (above[1] >> 8 & two) + (below[0] >> 8 & two) + (below[1] >> 8 & two) + round;
			to[x] = (even >> 2 & two) | (odd >> 2 & two) << 8;
		}
	}
	return half;
}

const Sheet &Pixels::Level(int halvings)
{
	while(static_cast<int>(levels.size()) <= halvings)
		levels.push_back(std::make_unique<Sheet>(Halved(*levels.back())));
	return *levels[halvings];
}

size_t Pixels::Bytes() const
{
	size_t bytes = 0;
	for(const auto &level : levels)
		bytes += level->Bytes();
	return bytes;
}

}

#include "engine/drawing/sheet.h"

#include "engine/drawing/retouch.h"

namespace engine {

static uint32_t lastId = 0;

Sheet::Sheet(int width, int height)
    : width(width), height(height), id(++lastId), pixels(static_cast<size_t>(width + 2) * (height + 2))
{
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

/*
 * Makes blank sheets with an id each, writes them to files and keeps a picture's sheets at several
 * sizes. Level makes each smaller sheet from the one before, while Sized prints the whole at one
 * exact size and holds it until another replaces it.
 */
#include "engine/drawing/sheet.h"

#include "engine/drawing/raster.h"
#include "engine/drawing/retouch.h"

#include <SDL_image.h>

#include <stdexcept>
#include <utility>

namespace engine {

static uint32_t lastId = 0;

Sheet::Sheet(int width, int height)
    : width(width), height(height), id(++lastId), pixels(static_cast<size_t>(width + 2) * (height + 2))
{
}

void Save(const Sheet &sheet, const std::string &pngFile)
{
	// The surface borrows the sheet's pixels. Its stride steps over the clear border, and the
	// format ignores opacity.
	SDL_Surface *surface =
	    SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint32_t *>(sheet.Row(0)), sheet.Width(), sheet.Height(), 32,
	                                       sheet.Stride() * 4, SDL_PIXELFORMAT_XRGB8888);
	const bool saved = surface && IMG_SavePNG(surface, pngFile.c_str()) == 0;
	// Copied before the surface is freed, as later calls may change SDL's message.
	const std::string problem = saved ? "" : SDL_GetError();
	SDL_FreeSurface(surface);
	if(!saved)
		throw std::runtime_error("can't write " + pngFile + ": " + problem);
}

const Sheet &Pixels::Level(int halvings)
{
	// The sheets sit behind pointers, so references given out earlier stay valid while the list
	// grows.
	while(static_cast<int>(levels.size()) <= halvings)
		levels.push_back(std::make_unique<Sheet>(Halved(*levels.back())));
	return *levels[halvings];
}

std::shared_ptr<const Sheet> Pixels::Sized(int width, int height)
{
	const bool isLasting = std::exchange(lastWidth, width) == width && std::exchange(lastHeight, height) == height;
	if(!isLasting)
		return nullptr;
	if(!sized || sized->Width() != width || sized->Height() != height) {
		const auto sheet = std::make_shared<Sheet>(width, height);
		sheet->opaque = Whole().opaque;
		PrintScaled(Whole(), width, height, {0, 0, width, height}, sheet->Row(0), sheet->Stride());
		sized = sheet;
	}
	return sized;
}

size_t Pixels::Bytes() const
{
	size_t bytes = sized ? sized->Bytes() : 0;
	for(const auto &level : levels)
		bytes += level->Bytes();
	return bytes;
}

}

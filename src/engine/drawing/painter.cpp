/*
 * Collects a frame as a list of stamps and turns them into pixels on the first request. Begin has
 * to come first, as it makes the sheet and resets view, clip and stamps. Show, Save and PixelAt
 * all go through Frame::Finish, which prints once per frame. Callers count y upwards while the
 * sheet's rows run down, so SetClip and PixelAt turn it over.
 */
#include "engine/drawing/painter.h"

#include "engine/drawing/fonts.h"
#include "engine/drawing/looks.h"
#include "engine/drawing/pane.h"
#include "engine/drawing/pictures.h"
#include "engine/drawing/press.h"
#include "engine/drawing/sheet.h"
#include "engine/drawing/shelf.h"
#include "engine/drawing/text.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <optional>
#include <stdexcept>

namespace engine {

struct Painter::Frame {
	std::unique_ptr<Sheet> sheet;
	StampList stamps;
	Affine view;
	Press press;
	bool printed = false;

	std::vector<Area> changed; // since it was last shown
	std::optional<Pane> pane;

	const Sheet &Finish()
	{
		if(!sheet)
			throw std::logic_error("no frame has begun");
		if(!printed) {
			const std::vector<Area> &now = press.Print(stamps.all, *sheet);
			// Areas left here belong to a frame that was printed but not shown. The window has
			// missed them, so the whole sheet counts as changed.
			changed = changed.empty() ? now : std::vector{Area{0, 0, sheet->Width(), sheet->Height()}};
		}
		printed = true;
		return *sheet;
	}
};

Painter::Painter() : frame(std::make_unique<Frame>())
{
	LoadFonts();
	FindLook(""); // reads the tables, if nobody has done so yet
}
Painter::~Painter() = default;

void Painter::Begin(int width, int height, Color background)
{
	// A sheet needs at least one pixel, even if the window has none.
	width = std::max(width, 1);
	height = std::max(height, 1);
	if(!frame->sheet || frame->sheet->Width() != width || frame->sheet->Height() != height)
		frame->sheet = std::make_unique<Sheet>(width, height);
	// Ends the life of glyphs handed out before, so it runs before anything of the new frame is
	// noted.
	TrimGlyphs();
	BeginPictures(static_cast<float>(height) / 720);
	frame->printed = false;
	// Goes before Fill, which would otherwise put the background through the last frame's view.
	frame->view = {};
	frame->stamps.Begin(width, height);
	Fill({{}, Size()}, {}, background.WithAlpha(1));
}

Vec2 Painter::Size() const
{
	return {static_cast<float>(frame->sheet->Width()), static_cast<float>(frame->sheet->Height())};
}

void Painter::SetView(const Affine &view) { frame->view = view; }

void Painter::SetClip(const Box &pixels)
{
	// Starts again from the whole frame, so a second box replaces the first instead of narrowing
	// it.
	ClearClip();
	// Clamped first, because converting a float beyond the range of int is undefined.
	const auto Whole = [](float value) { return static_cast<int>(std::round(std::clamp(value, -1e6f, 1e6f))); };
	const int height = frame->sheet->Height();
	// At height 720 a box from y 100, 50 high, becomes rows 570 to 620.
	frame->stamps.clip = frame->stamps.clip.Common({Whole(pixels.min.x), height - Whole(pixels.min.y + pixels.size.y),
	                                                Whole(pixels.min.x + pixels.size.x), height - Whole(pixels.min.y)});
}

void Painter::ClearClip() { frame->stamps.clip = {0, 0, frame->sheet->Width(), frame->sheet->Height()}; }

Box Painter::PixelsOf(const Box &place, const Affine &transform) const
{
	const Affine onto = frame->view * transform;
	const Vec2 corner = onto * place.min, across = onto.Direction({place.size.x, 0}),
	           up = onto.Direction({0, place.size.y});
	// Sides (3, 4) and (-4, 3) reach from (-4, 0) to (3, 7) around the corner, a box of 7 by 7.
	const Vec2 low{std::min(0.f, across.x) + std::min(0.f, up.x), std::min(0.f, across.y) + std::min(0.f, up.y)};
	const Vec2 high{std::max(0.f, across.x) + std::max(0.f, up.x), std::max(0.f, across.y) + std::max(0.f, up.y)};
	return {corner + low, high - low};
}

void Painter::Draw(const Picture &picture, const Box &place, const Affine &transform, const Paint &paint)
{
	// What can't be seen is dropped before its pixels are asked for.
	if(paint.tint.a > 0 && paint.dissolve < 1)
		frame->stamps.Add(PixelsFor(picture), place, frame->view * transform, paint);
}

void Painter::Draw(const Text &text, const Box &area, const Affine &transform, const Paint &paint, int characters)
{
	frame->stamps.AddText(text, area, frame->view * transform, paint, characters);
}

void Painter::Fill(const Box &place, const Affine &transform, Color color, bool additive)
{
	frame->stamps.AddColor(place, frame->view * transform, color, color, additive);
}

void Painter::FillGradient(const Box &place, const Affine &transform, Color bottom, Color top)
{
	frame->stamps.AddColor(place, frame->view * transform, bottom, top, false);
}

void Painter::Grayscale(float amount) { frame->stamps.AddGray(amount); }

void Painter::Show(SDL_Window *window)
{
	const Sheet &sheet = frame->Finish();
	if(!frame->pane || frame->pane->window != window)
		frame->pane.emplace(window);
	frame->pane->Show(sheet, frame->changed);
	// Showing the same frame again then has nothing to pass on, and Finish can tell that this one
	// was shown.
	frame->changed.clear();
}

void Painter::Save(const std::string &pngFile) { engine::Save(frame->Finish(), pngFile); }

Color Painter::PixelAt(int x, int y)
{
	const Sheet &sheet = frame->Finish();
	if(x < 0 || y < 0 || x >= sheet.Width() || y >= sheet.Height())
		return {0, 0, 0, 0};
	// y 0 is the bottom, which is the sheet's last row.
	const uint32_t pixel = sheet.Row(sheet.Height() - 1 - y)[x];
	const auto Part = [pixel](int shift) { return static_cast<float>(pixel >> shift & 255) / 255; };
	return {Part(16), Part(8), Part(0), 1};
}

}

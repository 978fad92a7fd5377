/*
 * Films the running game in small pictures and lays them out on one sheet, three to a row. Take
 * lets the game go on and has TakePicture draw the stage at short intervals. The pictures of
 * several takes gather until Save writes them out and starts afresh.
 */
#include "film.h"

#include "characters/interpreter.h"
#include "engine/drawing/sheet.h"
#include "engine/drawing/text.h"
#include "engine/time.h"
#include "engine/visual.h"
#include "player.h"

#include <memory>
#include <stdexcept>

using engine::Time::Now;

// In pixels: of a screen so high, the part where the figures are.
static constexpr int screenHeight = 270, width = 480, height = 150, below = 86, columns = 3;

void Film::TakePicture(const std::string &title)
{
	const engine::Vec2 screen = engine::ScreenSize();
	const int screenWidth = static_cast<int>(screen.x / screen.y * screenHeight);
	// The smaller size holds only while drawing and is put back at once, so the game keeps its
	// own. A screen of 2400 x 1080 is drawn 600 wide, and 60 pixels are cut off on either side.
	engine::SetScreenSize({static_cast<float>(screenWidth), screenHeight});
	painter.Begin(screenWidth, screenHeight);
	engine::DrawStage(painter);
	engine::SetScreenSize(screen);

	const int left = (screenWidth - width) / 2;
	painter.SetView({});
	painter.Draw(engine::Text(title, {.size = 16, .outline = 2}),
	             {{static_cast<float>(left), below + height - 20.f}, {width, 20}}, {});
	std::vector<uint32_t> &picture = pictures.emplace_back();
	// The painter counts rows from the bottom, the sheet from the top.
	for(int y = below + height - 1; y >= below; --y)
		for(int x = left; x < left + width; ++x) {
			const engine::Color color = painter.PixelAt(x, y);
			const auto part = [](float value) { return static_cast<uint32_t>(value * 255 + 0.5f); };
			picture.push_back(part(color.r) << 16 | part(color.g) << 8 | part(color.b));
		}
}

void Film::Take(const std::string &title, float seconds)
{
	constexpr float apart = 0.15f, longest = 8, wayHome = 0.5f;
	// Shared with the event, which may still be waiting in the queue when Take has returned.
	const auto isPlayed = std::make_shared<bool>(false);
	Global_GraphicInterpreter::EnqueueEvent([isPlayed] { *isPlayed = true; });
	double end = Now() + (seconds > 0 ? seconds : longest);
	for(bool isFirst = true; Now() < end; isFirst = false) {
		TakePicture(isFirst ? title : "");
		for(const double next = Now() + apart; Now() < next;)
			player::Wait();
		// The flag is taken back as it is read, so the end is moved just once; otherwise each
		// round would push it further away.
		if(seconds <= 0 && std::exchange(*isPlayed, false))
			end = Now() + wayHome;
	}
	// The added pictures are all zero, hence black: four pictures get two more.
	while(pictures.size() % columns) // the next one begins a row
		pictures.emplace_back(width * height);
}

void Film::Save(const std::string &pngFile)
{
	if(pictures.empty())
		throw std::runtime_error("nothing was filmed");
	const int count = static_cast<int>(pictures.size()), rows = (count + columns - 1) / columns;
	engine::Sheet sheet(columns * width, rows * height);
	// Picture 4 lands in the second row and second column, 150 pixels down and 480 across.
	for(int i = 0; i < count; ++i)
		for(int y = 0; y < height; ++y)
			std::copy_n(pictures[i].begin() + y * width, width,
			            sheet.Row(i / columns * height + y) + i % columns * width);
	engine::Save(sheet, pngFile);
	pictures.clear();
}

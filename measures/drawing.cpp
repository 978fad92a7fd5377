/*
 * Draws one crowded fight through a Painter and measures it in three ways: only noting it, drawing
 * it with changes in every frame, and drawing the same frame again. DrawFight does the work for
 * all three, and what moves or changes in it follows from the frame number alone. The labels
 * belong to the benchmark and are kept from frame to frame, so setting their texts again is part
 * of the cost.
 */
#include "engine/drawing/painter.h"
#include "engine/drawing/pictures.h"
#include "engine/drawing/text.h"

#include <benchmark/benchmark.h>

using namespace engine;

// A fight at its fullest: background, panels, cards, 300 sprites that move and 100 labels with changing numbers.
static void DrawFight(Painter &painter, std::vector<Text> &labels, int frame)
{
	// 10.8 units of the world fill the 720 pixels of height, about 66.7 pixels each, and the
	// world's origin lies in the middle of the picture at 640, 360.
	const Affine world{{720 / 10.8f, 0}, {0, 720 / 10.8f}, {640, 360}};
	painter.Begin(1280, 720);
	painter.SetView(world);
	painter.Draw(GetPicture("Background/Combat/Forest"), GetPicture("Background/Combat/Forest").Natural(),
	             CanvasInWorld);
	const char *const figures[] = {"Character/Scarlett_Warrior", "Character/Mushroam", "Character/Treant"};
	for(int i = 0; i < 300; ++i) {
		const float phase = static_cast<float>(frame + 7 * i) * 0.05f;
		// Twenty columns and fifteen rows: x goes from -8.6 to 8.5, y from -2 to 3.6, and the sine
		// adds up to 0.2 either way.
		const Vec2 place{static_cast<float>(i % 20) * 0.9f - 8.6f,
		                 static_cast<float>(i / 20) * 0.4f - 2 + std::sin(phase) * 0.2f};
		const float size = i < 6 ? 1 : 0.4f;
		const Picture &picture = GetPicture(figures[i % 3]);
		painter.Draw(picture, picture.Natural(),
		             Affine::From(place, std::sin(phase) * 5, {size, size}) * CanvasInWorld);
	}
	// From here on places are in pixels, no longer in units of the world.
	painter.SetView({});
	painter.Draw(GetPicture("Panel/Dark"), {{20, 16}, {1240, 166}}, {});
	for(int i = 0; i < 6; ++i)
		painter.Draw(GetPicture("Panel/Card/Attack"), {{148.f + 162 * i, 28}, {152, 142}}, {});
	for(int i = 0; i < 100; ++i) {
		// The number moves on by 13 a frame, modulo 1000, so no label keeps its text from one
		// frame to the next. In frame 80, label 5 shows 45/1000: 1040 % 1000 + 5.
		labels[i].Set(std::to_string(frame * 13 % 1000 + i) + "/1000", {.size = 16, .color = {}, .outline = 1.5f});
		painter.Draw(labels[i], {{static_cast<float>(i % 10) * 125, static_cast<float>(i / 10) * 60}, {120, 20}}, {});
	}
}

// What a frame costs before its pixels: noting what is to be drawn.
static void NoteFight(benchmark::State &state)
{
	Painter painter;
	// DrawFight uses the labels 0 to 99 without asking for the size, so there must be at least a
	// hundred.
	std::vector<Text> labels(100);
	int frame = 0;
	for(auto _ : state)
		DrawFight(painter, labels, ++frame);
}
BENCHMARK(NoteFight)->Unit(benchmark::kMillisecond);

static void DrawWholeFight(benchmark::State &state)
{
	Painter painter;
	std::vector<Text> labels(100);
	int frame = 0;
	for(auto _ : state) {
		DrawFight(painter, labels, ++frame);
		// Asking for a pixel needs the finished picture, not just the notes for it; DoNotOptimize
		// keeps the compiler from dropping the unused answer.
		benchmark::DoNotOptimize(painter.PixelAt(0, 0));
	}
}
BENCHMARK(DrawWholeFight)->Unit(benchmark::kMillisecond)->UseRealTime();

// A frame like the one before, as on every screen that waits for the player.
static void DrawSameFight(benchmark::State &state)
{
	Painter painter;
	std::vector<Text> labels(100);
	for(auto _ : state) {
		// The frame number stays 1, so places and texts repeat exactly, and only the first
		// iteration has no equal before it.
		DrawFight(painter, labels, 1);
		benchmark::DoNotOptimize(painter.PixelAt(0, 0));
	}
}
BENCHMARK(DrawSameFight)->Unit(benchmark::kMillisecond)->UseRealTime();

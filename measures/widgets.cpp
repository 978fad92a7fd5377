/*
 * Builds a canvas with a scrolling list of 60 cards and times two things on it: a whole frame, and
 * a pointer that moves across it. Both measures build the screen before their loop and clear the
 * stage after it, so neither leaves objects to the next.
 */
#include "engine/camera.h"
#include "engine/input.h"
#include "engine/program.h"
#include "engine/stage.h"
#include "engine/template.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "engine/ui/pointer.h"

#include <benchmark/benchmark.h>

using namespace engine;

// A full shop or skill tree: a long list of cards, each a small column of a title, a text and a button.
static void FillScreen()
{
	Object &canvas = Object::Create("Canvas");
	canvas.Add<Canvas>();
	Object &list = Instantiate("UI/Scroll", &canvas);
	for(int i = 0; i < 60; ++i) {
		Object &card = Instantiate("UI/Paper", list.Find("Content"));
		Column &column = card.Add<Column>();
		column.padding = {16, 16, 12, 12};
		column.stretch = true;
		card.Add<FitSize>().height = true;
		for(const char *text : {"약점노리기", "피해를 <color=#ffaa55>7~9</color> 주고 방어도를 무시합니다."}) {
			Object &line = Instantiate("UI/Label", &card);
			line.Get<Label>()->SetText(text);
			line.Add<FitSize>().height = true;
		}
		Instantiate("UI/Button", &card);
	}
	// The first frame after the building is spent here, outside the timing.
	Program::StepFrame(1 / 60.f);
}

static void StepFullScreen(benchmark::State &state)
{
	FillScreen();
	for(auto _ : state)
		Program::StepFrame(1 / 60.f);
	Stage::Clear();
}
BENCHMARK(StepFullScreen)->Unit(benchmark::kMicrosecond);

static void MovePointerOverFullScreen(benchmark::State &state)
{
	FillScreen();
	float x = 0;
	for(auto _ : state) {
		// x grows before it is used, so the first move goes to 641, the next to 642, and the
		// pointer is somewhere new on each pass.
		Input::Feed({InputEvent::Move, {640 + (x += 1), 360}});
		Input::BeginFrame();
		// No whole frame is stepped here: the figure is for input and pointer.
		Pointer::Step();
	}
	Pointer::Clear();
	Stage::Clear();
}
BENCHMARK(MovePointerOverFullScreen)->Unit(benchmark::kMicrosecond);

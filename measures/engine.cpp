// What the engine costs: the start of the game, its memory, and a full scene before the pixels.
#include "engine/camera.h"
#include "engine/program.h"
#include "engine/sprite.h"
#include "engine/stage.h"
#include "engine/tween.h"
#include "engine/ui/label.h"

#include <benchmark/benchmark.h>

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>

using namespace engine;

namespace {

struct Played {
	// Wall time from just before the fork until the game has ended, so it includes starting the
	// process and closing it.
	double seconds;
	// The most memory that was resident at once, which Linux gives in kilobytes.
	long kilobytes;
};

// Plays the game itself for some frames, as a program of its own.
Played Play(const char *frames, benchmark::State &state)
{
	// The link leads to the running benchmark, so the game has to lie in the same folder, wherever
	// the command was given.
	const std::string game = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "sevenfloors";
	const auto start = std::chrono::steady_clock::now();
	const pid_t child = fork();
	if(child == 0) {
		execl(game.c_str(), game.c_str(), "--headless", "--frames", frames, "--shot", "/dev/null", nullptr);
		// Reached only if execl fails. _exit skips the exit handlers and buffers copied from the
		// parent, and the 127 makes the status below differ from 0.
		_exit(127);
	}
	int status = 0;
	rusage used{};
	// wait4 tells what this one child used, where RUSAGE_CHILDREN would give the largest of all
	// the children so far. A status other than 0 covers both a failed exit and a death by signal.
	if(wait4(child, &status, 0, &used) != child || status != 0)
		state.SkipWithError("the game doesn't start");
	return {std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count(), used.ru_maxrss};
}

void FirstFrame(benchmark::State &state)
{
	// The fastest of the five starts counts, since other work on the machine can only add time. It
	// begins higher than a start could take, and 0.2345 seconds become "234 ms".
	double best = 1e9;
	for(auto _ : state)
		best = std::min(best, Play("1", state).seconds);
	state.SetLabel(std::to_string(static_cast<int>(best * 1000)) + " ms");
}
BENCHMARK(FirstFrame)->Iterations(5);

void IdleMemory(benchmark::State &state)
{
	long most = 0;
	for(auto _ : state)
		most = Play("600", state).kilobytes;
	state.SetLabel(std::to_string(most / 1024) + " MB");
}
BENCHMARK(IdleMemory)->Iterations(1);

// 300 sprites in groups of ten, 100 labels, and 50 tweens that never end.
void FullScene(benchmark::State &state)
{
	Object::Create("Camera").Add<Camera>();
	Object &canvas = Object::Create("Canvas");
	canvas.Add<Canvas>();
	for(int i = 0; i < 100; ++i) {
		Object &label = Object::Create("Label", &canvas);
		Frame frame;
		frame.position = {static_cast<float>(i % 10) * 120 - 600, static_cast<float>(i / 10) * 60 - 300};
		frame.size = {100, 30};
		label.SetFrame(frame);
		label.Add<Label>().SetText("방어도 " + std::to_string(i));
	}
	for(int i = 0; i < 30; ++i) {
		Object &group = Object::Create("Group");
		// The thirty groups share the orders 0, 1 and 2, ten groups to each.
		group.Add<SortingGroup>().order = i % 3;
		for(int k = 0; k < 10; ++k) {
			Object &object = Object::Create("Sprite", &group);
			object.SetPosition({static_cast<float>(i) * 0.6f - 9, static_cast<float>(k) - 5});
			object.Add<Sprite>().SetPicture("Character/Scarlett_Warrior");
			// For each k this holds for five of the thirty groups, which makes the 50 tweens; with
			// i = 4 it is the sprite k = 2, then k = 8.
			if((i + k) % 6 == 0)
				MoveBy(object, {1, 0}, 2)->BackAndForth();
		}
	}
	Painter painter;
	for(auto _ : state) {
		// The step is a fixed sixtieth of a second, so the tweens move equally far in each
		// iteration, however long it really took.
		Program::StepFrame(1 / 60.f);
		painter.Begin(1280, 720);
		DrawStage(painter);
	}
	// The objects live on the shared stage, not in this function, and would otherwise still be
	// there for the benchmarks that follow.
	Stage::Clear();
}
BENCHMARK(FullScene)->Unit(benchmark::kMillisecond);

// The co_return is what makes this a coroutine; it ends without waiting for anything.
Routine Nothing() { co_return; }
Routine OneFrame() { co_await NextFrame(); }

void StartRoutine(benchmark::State &state)
{
	for(auto _ : state)
		Routines::Start(Nothing());
}
BENCHMARK(StartRoutine);

void StartRoutineAndWaitAFrame(benchmark::State &state)
{
	for(auto _ : state) {
		Routines::Start(OneFrame());
		// Gives the routine the frame it waits for. Without this, waiting routines would pile up
		// from one iteration to the next.
		Routines::Step();
	}
}
BENCHMARK(StartRoutineAndWaitAFrame);

}

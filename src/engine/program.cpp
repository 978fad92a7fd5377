/*
 * Runs a frame in fixed order and keeps the flags and rate others ask for.
 */
#include "engine/program.h"

#include "engine/input.h"
#include "engine/stage.h"
#include "engine/ui/pointer.h"

#include <SDL.h>

namespace engine {

namespace {
bool quitting = false, failed = false;
int frameRate = 60;
}

void Program::StepFrame(float realSeconds)
{
	// Input goes first, so the stage advances on this frame's input.
	Input::BeginFrame();
	Pointer::Step();
	Stage::Advance(realSeconds);
}

void Program::Quit() { quitting = true; }
// Only raises flags; the frame under way still finishes.
void Program::Fail() { quitting = failed = true; }
bool Program::IsQuitting() { return quitting; }
bool Program::HasFailed() { return failed; }
int Program::FrameRate() { return frameRate; }
void Program::SetFrameRate(int value) { frameRate = value; }

void Program::KeepScreenAwake()
{
	if(SDL_WasInit(SDL_INIT_VIDEO))
		SDL_DisableScreenSaver();
}

}

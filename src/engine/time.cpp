/*
 * Keeps a game clock and a real one in shared variables that Advance moves together; the scale
 * acts on the game clock alone.
 */
#include "engine/time.h"

namespace engine::Time {

namespace {
float scale = 1, delta = 0, realDelta = 0;
double now = 0, realNow = 0;
long frames = 0;
}

float Delta() { return delta; }
float RealDelta() { return realDelta; }
double Now() { return now; }
double RealNow() { return realNow; }
long FrameCount() { return frames; }
float Scale() { return scale; }
void SetScale(float value) { scale = value; }

void Advance(float realSeconds)
{
	realDelta = realSeconds;
	delta = realSeconds * scale;
	realNow += realDelta;
	// At a scale of 0.5, a frame of 0.02 real seconds adds 0.01 here; at 0 this clock stands
	// still.
	now += delta;
	++frames;
}

}

// Game time, which may run slow, fast or not at all, and real time, which doesn't care.
#pragma once

namespace engine::Time {

float Delta();     // seconds of game time since the last frame
float RealDelta(); // seconds of real time since the last frame
double Now();      // game time since the start
double RealNow();  // real time since the start
long FrameCount();

float Scale();
void SetScale(float scale);

// Called by the frame loop: a frame of so many real seconds begins.
void Advance(float realSeconds);

}

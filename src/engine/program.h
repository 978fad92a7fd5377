// The program that plays the game: its frames, and what the game may ask of it.
#pragma once

namespace engine::Program {

// One frame of the game without its picture: what the player did, then everything on the stage.
void StepFrame(float realSeconds);

void Quit(); // after this frame
void Fail(); // the same, and whoever started the program learns that something was wrong
bool IsQuitting();
bool HasFailed();

int FrameRate(); // pictures a second
void SetFrameRate(int value);

// The screen of the device neither dims nor locks while the game runs.
void KeepScreenAwake();

}

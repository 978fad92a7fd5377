// How the program was started.
#pragma once

#include <optional>
#include <string>

struct Options {
	bool help = false;
	bool headless = false; // no window, no sound device, nothing kept; each frame is a sixtieth of a second
	long frames = 1;       // then a program without a window ends
	std::string shot;      // where a picture of the last frame goes
	std::string input;     // what is tapped and typed, see engine/input.h
	std::string scene = "Entry"; // where it begins
	std::optional<unsigned> seed;
	bool log = false;     // is shown in the terminal
	bool console = false; // see devtools/console.h
	bool music = true, effects = true; // can be heard, whatever the player has set
	std::string language = "KR"; // of the texts
	int width = 1280, height = 720;

	static const char *const usage;
	// Throws a std::runtime_error that says what is wrong.
	static Options Read(int count, char **words);
};

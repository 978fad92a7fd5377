// What the player does: the pointer, keys, and text as it is typed. The frame loop feeds it, or a replay does, and both
// look the same to the game. Screens rarely ask here: widgets are told by the pointer, see ui/pointer.h.
//
// A frame is  Input::Feed for all that happened;  Input::BeginFrame();  Pointer::Step();  Stage::Advance(seconds);
#pragma once

#include "engine/geometry.h"

#include <string>
#include <vector>

union SDL_Event;

namespace engine {

// Letters, digits and signs are their own lower-case characters: Key{'e'}.
enum class Key : int {
	None = 0,
	Backspace = 8,
	Tab = 9,
	Return = 13,
	Escape = 27, // also the back key of a phone
	Space = 32,
	Delete = 127,
	Up = 273,
	Down = 274,
	Right = 275,
	Left = 276,
	Home = 278,
	End = 279,
	PageUp = 280,
	PageDown = 281,
	F1 = 282, // and so on to F12
	F12 = 293,
	RightShift = 303,
	LeftShift = 304,
	RightControl = 305,
	LeftControl = 306,
};

struct InputEvent {
	enum Kind : unsigned char {
		Move,
		Press,
		Release,
		LetGo, // of whatever is pressed, without a tap
		Wheel,
		KeyDown, // again and again while a key is held
		KeyUp,
		Text,    // letters that are done, also several at once
		Compose, // the syllable being put together, in place of the one before; empty when it is done or dropped
	};
	Kind kind;
	Vec2 position{}; // of the pointer, in pixels from the lower left corner; of the wheel, the lines it was turned
	                 // upward
	Key key = Key::None;
	std::string text{};
};

namespace Input {

// --- what happened since the last frame
const std::vector<InputEvent> &Events();
bool WentDown(Key key);
bool WentUp(Key key);
// --- how things stand
bool IsHeld(Key key);
Vec2 PointerPosition(); // in pixels from the lower left corner

// --- for the frame loop
void Feed(InputEvent event);
void Feed(const SDL_Event &event, Vec2 frameSize); // what is no input is passed over; the size is that of the picture
void BeginFrame();
void Clear(); // as if nobody had ever touched anything

// Letters are typed only while a text field asks for them, in a window as in a replay. The box is where they will
// stand, in pixels from the lower left corner of a picture that high, so that the system can keep its own windows clear
// of it.
void StartText(const Box &place, float frameHeight);
void StopText();

}

// Input from a text, for playing without hands. A line is the number of a frame and what happens in it:
//
//     30 tap 1192 610       at these pixels from the upper left corner, the way picture viewers count; two frames long
//     60 press 640 400
//     75 move 640 300
//     90 release 640 300
//     95 wheel -3           lines, upward
//     100 key Escape        down and up again; keys are called as above, or by their character
//     110 hold LeftShift
//     120 free LeftShift
//     130 compose 스        a syllable being put together ...
//     131 type 스칼렛       ... and letters that are done
//     # lines like this one, and empty ones, are for people
class InputReplay {
public:
	// Fails with a DataError that names the line. The name stands for the text in it.
	InputReplay(const std::string &text, const std::string &name);
	static InputReplay FromFile(const std::string &path);

	// Feeds what the text says for this frame.
	void Feed(long frame, float frameHeight) const;

private:
	struct Step {
		long frame;
		InputEvent event; // its position still counts from the upper left
	};
	std::vector<Step> steps;
};

}

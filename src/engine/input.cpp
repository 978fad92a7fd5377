/*
 * Collects input from SDL events or a replay and hands it to the game one frame at a time. Both
 * sources end in the same Feed, which appends to a list of coming events. BeginFrame makes that
 * list the current one and works out from it which keys are held or changed and where the pointer
 * is, so fed input shows only after the next BeginFrame. All functions share one state without a
 * lock and so belong on one thread.
 */
#include "engine/input.h"

#include "engine/failure.h"
#include "engine/text_file.h"

#include <SDL.h>

#include <algorithm>
#include <set>
#include <sstream>
#include <utility>

namespace engine {

namespace {

struct State {
	// Feed fills coming while the game reads now, so the list that Events returns doesn't grow
	// while it is walked.
	std::vector<InputEvent> coming, now;
	std::set<Key> held, wentDown, wentUp;
	Vec2 pointer;
	bool pointerDown = false;
	bool takesText = false;
	// What the window system believes. It never learns that a button came up over another window, and then tells of the
	// next press only when that ends.
	bool buttonDown = false, missesPress = false;
};
State state;

const std::pair<const char *, Key> keyNames[] = {
    {"Backspace", Key::Backspace},
    {"Tab", Key::Tab},
    {"Return", Key::Return},
    {"Escape", Key::Escape},
    {"Space", Key::Space},
    {"Delete", Key::Delete},
    {"Up", Key::Up},
    {"Down", Key::Down},
    {"Right", Key::Right},
    {"Left", Key::Left},
    {"Home", Key::Home},
    {"End", Key::End},
    {"PageUp", Key::PageUp},
    {"PageDown", Key::PageDown},
    {"RightShift", Key::RightShift},
    {"LeftShift", Key::LeftShift},
    {"RightControl", Key::RightControl},
    {"LeftControl", Key::LeftControl},
};

// A single character is its own key, so a lone F is a letter. F5 gives 282 + 5 - 1 = 286. An
// unknown or empty name gives None.
Key FindKey(const std::string &name)
{
	if(name.size() == 1)
		return Key{name[0]};
	for(const auto &[known, key] : keyNames)
		if(name == known)
			return key;
	if(name.size() <= 3 && name[0] == 'F')
		for(int i = 1; i <= 12; ++i)
			if(name == "F" + std::to_string(i))
				return static_cast<Key>(static_cast<int>(Key::F1) + i - 1);
	return Key::None;
}

// SDL's codes for keys such as the arrows lie far above the values of Key, so they are translated
// one by one, or for the F keys by their distance from F1. Codes below 128 are the same in both;
// the rest become None and are not fed.
Key FromSystem(SDL_Keycode code)
{
	switch(code) {
	case SDLK_KP_ENTER:
		return Key::Return;
	case SDLK_AC_BACK:
		return Key::Escape;
	case SDLK_UP:
		return Key::Up;
	case SDLK_DOWN:
		return Key::Down;
	case SDLK_RIGHT:
		return Key::Right;
	case SDLK_LEFT:
		return Key::Left;
	case SDLK_HOME:
		return Key::Home;
	case SDLK_END:
		return Key::End;
	case SDLK_PAGEUP:
		return Key::PageUp;
	case SDLK_PAGEDOWN:
		return Key::PageDown;
	case SDLK_RSHIFT:
		return Key::RightShift;
	case SDLK_LSHIFT:
		return Key::LeftShift;
	case SDLK_RCTRL:
		return Key::RightControl;
	case SDLK_LCTRL:
		return Key::LeftControl;
	}
	if(code >= SDLK_F1 && code <= SDLK_F12)
		return static_cast<Key>(static_cast<int>(Key::F1) + code - SDLK_F1);
	return code > 0 && code < 128 ? Key{code} : Key::None;
}

}

// --- what the game asks

const std::vector<InputEvent> &Input::Events() { return state.now; }
bool Input::WentDown(Key key) { return state.wentDown.contains(key); }
bool Input::WentUp(Key key) { return state.wentUp.contains(key); }
bool Input::IsHeld(Key key) { return state.held.contains(key); }
Vec2 Input::PointerPosition() { return state.pointer; }

// --- what the frame loop does

void Input::Feed(InputEvent event)
{
	// A window tells of no letters then, so a replay does no better.
	if(!state.takesText && (event.kind == InputEvent::Text || event.kind == InputEvent::Compose))
		return;
	state.coming.push_back(std::move(event));
}

void Input::Feed(const SDL_Event &event, Vec2 frameSize)
{
	// Scales from window to picture and turns y round: in a 640 by 360 window with a 1280 by 720
	// picture, (100, 50) becomes (200, 620). Without a known window size the scale stays 1.
	const auto place = [frameSize](Uint32 windowID, int x, int y) -> Vec2 {
		int width = 0, height = 0;
		if(SDL_Window *window = SDL_GetWindowFromID(windowID))
			SDL_GetWindowSize(window, &width, &height);
		const Vec2 scale{width > 0 ? frameSize.x / width : 1, height > 0 ? frameSize.y / height : 1};
		return {x * scale.x, frameSize.y - y * scale.y};
	};
	switch(event.type) {
	case SDL_MOUSEMOTION:
		Feed({InputEvent::Move, place(event.motion.windowID, event.motion.x, event.motion.y)});
		break;
	case SDL_MOUSEBUTTONDOWN:
	case SDL_MOUSEBUTTONUP:
		if(event.button.button == SDL_BUTTON_LEFT) {
			const Vec2 at = place(event.button.windowID, event.button.x, event.button.y);
			state.buttonDown = event.type == SDL_MOUSEBUTTONDOWN;
			// The exchange stands first so that any left button event clears the flag. If that
			// event is a release, its press was missed, and both are fed at the same place; a
			// press is still fed just once.
			if(std::exchange(state.missesPress, false) || state.buttonDown)
				Feed({InputEvent::Press, at});
			if(!state.buttonDown)
				Feed({InputEvent::Release, at});
		}
		break;
	case SDL_MOUSEWHEEL:
		Feed({InputEvent::Wheel, {event.wheel.preciseX, event.wheel.preciseY}});
		break;
	case SDL_KEYDOWN:
	case SDL_KEYUP:
		if(const Key key = FromSystem(event.key.keysym.sym); key != Key::None)
			Feed({event.type == SDL_KEYDOWN ? InputEvent::KeyDown : InputEvent::KeyUp, {}, key});
		// Pasted text follows the key itself as typed letters, so the other Feed drops it unless
		// text is being taken.
		if(event.type == SDL_KEYDOWN && event.key.keysym.sym == SDLK_v && (event.key.keysym.mod & KMOD_CTRL))
			if(char *pasted = SDL_GetClipboardText()) {
				Feed({InputEvent::Text, {}, Key::None, pasted});
				SDL_free(pasted);
			}
		break;
	case SDL_TEXTINPUT:
		Feed({InputEvent::Text, {}, Key::None, event.text.text});
		break;
	case SDL_TEXTEDITING:
		Feed({InputEvent::Compose, {}, Key::None, event.edit.text});
		break;
	case SDL_WINDOWEVENT:
		// What is let go elsewhere is never heard of.
		if(event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) {
			// Feed only appends to coming, so held can be walked here; the keys leave it in
			// BeginFrame.
			for(const Key key : state.held)
				Feed({InputEvent::KeyUp, {}, key});
			// BeginFrame takes the pointer's place from this event too, so it must carry one.
			Feed({InputEvent::LetGo, state.pointer});
		} else if(event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) {
			state.missesPress = state.buttonDown;
		}
		break;
	}
}

void Input::BeginFrame()
{
	state.now = std::exchange(state.coming, {});
	state.wentDown.clear();
	state.wentUp.clear();
	// Events are applied in order: a key that goes down and up within one frame is in both sets
	// and not held afterwards.
	for(const InputEvent &event : state.now) {
		switch(event.kind) {
		case InputEvent::Press:
		case InputEvent::Release:
		case InputEvent::LetGo:
			state.pointerDown = event.kind == InputEvent::Press;
			[[fallthrough]];
		case InputEvent::Move:
			state.pointer = event.position;
			break;
		case InputEvent::KeyDown:
			// Only a key that wasn't held counts as going down, which filters out repeats.
			if(state.held.insert(event.key).second)
				state.wentDown.insert(event.key);
			break;
		case InputEvent::KeyUp:
			if(state.held.erase(event.key))
				state.wentUp.insert(event.key);
			break;
		default:
			break;
		}
	}
}

void Input::Clear() { state = {}; }

void Input::StartText(const Box &place, float frameHeight)
{
	// Set before SDL is asked, so that a replay can type without video as well.
	state.takesText = true;
	if(!SDL_WasInit(SDL_INIT_VIDEO))
		return;
	// SDL counts from the top, so the upper edge gives y: min.y 100 and height 40 in a frame of
	// 720 make 580.
	SDL_Rect rect{static_cast<int>(place.min.x), static_cast<int>(frameHeight - place.Max().y),
	              static_cast<int>(place.size.x), static_cast<int>(place.size.y)};
	SDL_SetTextInputRect(&rect);
	SDL_StartTextInput();
}

void Input::StopText()
{
	state.takesText = false;
	if(SDL_WasInit(SDL_INIT_VIDEO))
		SDL_StopTextInput();
}

// --- replays

InputReplay::InputReplay(const std::string &text, const std::string &name)
{
	std::istringstream lines(text);
	std::string line;
	for(int number = 1; std::getline(lines, line); ++number) {
		const auto fail = [&](const char *what) { throw DataError(name, number, what); };
		std::istringstream words(line);
		std::string first, what;
		if(!(words >> first) || first[0] == '#')
			continue;
		long frame = 0;
		if(!(std::istringstream(first) >> frame) || frame < 0 || !(words >> what))
			fail("a line is the number of a frame and what happens in it");

		const auto add = [&](long when, InputEvent event) { steps.push_back({when, std::move(event)}); };
		if(what == "tap" || what == "press" || what == "move" || what == "release") {
			Vec2 at;
			if(!(words >> at.x >> at.y))
				fail("the pointer needs a place, x and y");
			if(what == "move")
				add(frame, {InputEvent::Move, at});
			if(what == "tap" || what == "press")
				add(frame, {InputEvent::Press, at});
			if(what == "tap" || what == "release")
				add(what == "tap" ? frame + 2 : frame, {InputEvent::Release, at});
		} else if(what == "wheel") {
			float turned = 0;
			if(!(words >> turned))
				fail("the wheel needs a number of lines");
			add(frame, {InputEvent::Wheel, {0, turned}});
		} else if(what == "key" || what == "hold" || what == "free") {
			std::string called;
			words >> called;
			const Key key = FindKey(called);
			if(key == Key::None)
				fail("there is no such key");
			if(what != "free")
				add(frame, {InputEvent::KeyDown, {}, key});
			if(what != "hold")
				add(what == "key" ? frame + 1 : frame, {InputEvent::KeyUp, {}, key});
		} else if(what == "type" || what == "compose") {
			std::string letters;
			// Takes the rest of the line with its inner spaces; it may be empty, as when a compose
			// ends.
			std::getline(words >> std::ws, letters);
			add(frame, {what == "type" ? InputEvent::Text : InputEvent::Compose, {}, Key::None, letters});
		} else {
			fail("this is nothing a player can do");
		}
	}
	// A tap in frame 30 has already added its release for 32 when a following line for 31 is read,
	// so the steps need sorting. A stable sort keeps events of one frame in the order of the text.
	std::stable_sort(steps.begin(), steps.end(), [](const Step &a, const Step &b) { return a.frame < b.frame; });
}

InputReplay InputReplay::FromFile(const std::string &path) { return InputReplay(ReadTextFile(path), path); }

// Only steps of exactly this frame are fed, so a number that is passed over loses its events.
void InputReplay::Feed(long frame, float frameHeight) const
{
	for(const Step &step : steps) {
		if(step.frame != frame)
			continue;
		InputEvent event = step.event;
		// Relies on Move, Press and Release standing first in Kind; a wheel's turn must not be
		// flipped. In a picture 720 high, 610 from the top becomes 110.
		if(event.kind <= InputEvent::Release)
			event.position.y = frameHeight - event.position.y;
		Input::Feed(std::move(event));
	}
}

}

// Plays like a person: taps on what stands on the stage, writes, and waits.
#pragma once

#include "engine/camera.h"
#include "engine/input.h"
#include "engine/program.h"
#include "engine/ui/pointer.h"

#include <string>

namespace player {

inline void Wait(int frames = 1)
{
	for(int i = 0; i < frames; ++i)
		engine::Program::StepFrame(1 / 60.f);
}

inline void WaitSeconds(float seconds) { Wait(static_cast<int>(seconds * 60 + 0.5f)); }

inline engine::Vec2 PlaceOf(const engine::Object &object)
{
	return engine::WorldToScreen(object.World() * object.Area().Center());
}

// A person sees first what they are about to tap.
inline void Notice(engine::Vec2 at)
{
	while(engine::Pointer::IsTooNew(at))
		Wait();
}

inline void Press(engine::Vec2 at)
{
	Notice(at);
	engine::Input::Feed({engine::InputEvent::Press, at});
	Wait();
}
inline void Press(const engine::Object &object) { Press(PlaceOf(object)); }

inline void Move(engine::Vec2 to)
{
	engine::Input::Feed({engine::InputEvent::Move, to});
	Wait();
}

inline void Release(engine::Vec2 at)
{
	engine::Input::Feed({engine::InputEvent::Release, at});
	Wait();
}
inline void Release() { Release(engine::Input::PointerPosition()); }

inline void Tap(const engine::Object &object)
{
	Press(object);
	Release();
}

inline void PressKey(engine::Key key)
{
	engine::Input::Feed({engine::InputEvent::KeyDown, {}, key});
	engine::Input::Feed({engine::InputEvent::KeyUp, {}, key});
	Wait();
}

inline void Type(const std::string &text)
{
	engine::Input::Feed({engine::InputEvent::Text, {}, engine::Key::None, text});
	Wait();
}

// The syllable that stands there while it is being put together.
inline void Compose(const std::string &text)
{
	engine::Input::Feed({engine::InputEvent::Compose, {}, engine::Key::None, text});
	Wait();
}

}

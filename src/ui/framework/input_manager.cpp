/*
 * Polls the keyboard once a frame in routines and gives button clicks their sound. WatchBackKey
 * starts with the component and raises the quit event on Escape; PCRoutine runs the actions of the
 * key map on top of the stack.
 */
#include "ui/framework/input_manager.h"

#include "core/sound.h"
#include "core/ui_event_id.h"
#include "engine/failure.h"
#include "engine/template.h"
#include "engine/ui/button.h"

static const engine::ComponentType<Global_InputManager> managerType{"Global_InputManager"};
static const engine::ComponentType<InputBlocker> blockerType{"InputBlocker"};

engine::Weak<Global_InputManager> Global_InputManager::Instance;

void Global_InputManager::OnCreate()
{
	Instance = this;
	engine::Button::onAnyClick = [](engine::Button &) { Sound_Global::Instance->Play(Sound_Global::UI_버튼클릭); };
}
void Global_InputManager::OnStart() { StartRoutine(WatchBackKey()); }

// Also behind a blocker or in the dark: a player who wants to leave always can.
engine::Routine Global_InputManager::WatchBackKey()
{
	while(true) {
		co_await engine::NextFrame();
		// Guarded, so that a failing handler doesn't end the loop and with it the back key.
		if(engine::Input::WentDown(engine::Key::Escape))
			engine::Guarded([] { Global_UIEventSystem::Call_UIEvent(UIEventID::Share_ToggleQuit); });
	}
}

engine::Routine Global_InputManager::PCRoutine()
{
	while(true) {
		co_await engine::NextFrame();
		// Keys pressed meanwhile are lost, not made up for later, since IsKeyEvent looks at the
		// current frame alone.
		if(_keyMapStack.empty() || _blockerActive || _dimActive)
			continue;
		const KeyMap map = _keyMapStack.back(); // its actions may push and pop
		for(const auto &[code, action] : map.Map())
			if(KeyMap::IsKeyEvent(code))
				engine::Guarded(action);
	}
}

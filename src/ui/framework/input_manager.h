// What works in every scene: the back key, the shortcuts of the screen in front, and the sound of buttons.
#pragma once

#include "engine/ui/graphic.h"
#include "ui/framework/key_map.h"

#include <vector>

class Global_InputManager final : public engine::Component {
public:
	static engine::Weak<Global_InputManager> Instance;

	void OnCreate() override;
	void OnStart() override;

	// The canvas over all scenes says what it has put before everything else.
	void OnSetActiveInputBlocker(bool isActive) { _blockerActive = isActive; }
	void OnSetActiveDim(bool isActive) { _dimActive = isActive; }

	// Only the map that was pushed last is heeded.
	void PusheKeyMap(KeyMap km) { _keyMapStack.push_back(std::move(km)); }
	void PopKeyMap() { _keyMapStack.pop_back(); }
	void ClearKeyMap() { _keyMapStack.clear(); }

	// Runs the shortcuts. Nobody starts it yet: the game is played by touch.
	engine::Routine PCRoutine();

private:
	engine::Routine WatchBackKey();

	std::vector<KeyMap> _keyMapStack;
	bool _blockerActive = false, _dimActive = false;
};

// Laid over a screen, it swallows every touch.
class InputBlocker final : public engine::TouchArea {};

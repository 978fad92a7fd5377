// Keyboard shortcuts: what the keys of one screen do. Logical keys stand between them and the keyboard.
#pragma once

#include "engine/input.h"

#include <functional>
#include <utility>
#include <vector>

// G is for everywhere, W for the world map, C for combat.
enum class CustomKeyCode : int {
	G_Confirm,
	G_Confirm2,
	G_Cancel,
	G_Cancel2,
	G_Setting,
	G_Up,
	G_Up2,
	G_Down,
	G_Down2,
	G_Left,
	G_Left2,
	G_Right,
	G_Right2,
	G_NextTab,
	W_Skill,
	W_Status,
	W_Roll,
	W_Align,
	C_TargetAlly1,
	C_TargetAlly2,
	C_TargetAlly3,
	C_TargetEnemy1,
	C_TargetEnemy2,
	C_TargetEnemy3,
	Consumable1,
	Consumable2,
	Consumable3,
	Consumable4,
	Consumable5,
	Consumable6,
	ConsumableFast1,
	ConsumableFast2,
	ConsumableFast3,
	ConsumableFast4,
	ConsumableFast5,
	ConsumableFast6,
};

// A key, perhaps with another one held.
class KeyComb {
public:
	KeyComb(engine::Key keyCode) : KeyComb(false, engine::Key::None, keyCode) {}
	KeyComb(engine::Key mod, engine::Key keyCode) : KeyComb(false, mod, keyCode) {}
	KeyComb(bool isUp, engine::Key keyCode) : KeyComb(isUp, engine::Key::None, keyCode) {}
	KeyComb(bool isUp, engine::Key mod, engine::Key keyCode) : _isUp(isUp), _mod(mod), _keyCode(keyCode) {}

	bool IsUp() const { return _isUp; } // acts when the key is let go; then nothing else need be held
	engine::Key Mod() const { return _mod; }
	engine::Key KeyCode() const { return _keyCode; }
	bool HasMod() const { return _mod != engine::Key::None; }

private:
	bool _isUp;
	engine::Key _mod, _keyCode;
};

class KeyMap {
public:
	using Action = std::function<void()>;
	using Bindings = std::vector<std::pair<CustomKeyCode, Action>>;

	KeyMap() = default;
	explicit KeyMap(Bindings map) : _map(std::move(map)) {}

	const Bindings &Map() const { return _map; }
	void Add(CustomKeyCode code, Action action); // once for each key

	static bool IsKeyEvent(CustomKeyCode code); // in this frame
	static KeyComb GetKeyComb(CustomKeyCode code);

private:
	Bindings _map;
};

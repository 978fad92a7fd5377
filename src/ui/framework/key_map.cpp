/*
 * Translates logical keys into physical ones and tells whether one of them acts in this frame. A
 * KeyMap pairs logical keys with actions; whoever runs it asks IsKeyEvent for each pair, which
 * looks up the combination through GetKeyComb.
 */
#include "ui/framework/key_map.h"

#include "core/failures.h"

#include <algorithm>

using engine::Key;
using engine::Input::IsHeld;
using engine::Input::WentDown;
using engine::Input::WentUp;

void KeyMap::Add(CustomKeyCode code, Action action)
{
	// Only the same logical key is refused. G_Down and W_Skill may stand in one map although both
	// mean 's'.
	if(std::any_of(_map.begin(), _map.end(), [code](const auto &each) { return each.first == code; }))
		throw TarselException("이미 쓰이는 키 : " + std::to_string(static_cast<int>(code)));
	_map.emplace_back(code, std::move(action));
}

KeyComb KeyMap::GetKeyComb(CustomKeyCode code)
{
	using enum CustomKeyCode;
	// Several share a key: they are meant for different screens.
	static const std::pair<CustomKeyCode, KeyComb> custom[] = {
	    {G_Confirm, Key{'e'}},      {G_Confirm2, Key::Return},  {G_Cancel, Key{'q'}},       {G_Cancel2, Key::Escape},
	    {G_Up, Key{'w'}},           {G_Down, Key{'s'}},         {G_Left, Key{'a'}},         {G_Right, Key{'d'}},
	    {G_Left2, Key::Left},       {G_Up2, Key::Up},           {G_Down2, Key::Down},       {G_Right2, Key::Right},
	    {G_Setting, Key::Escape},   {W_Skill, Key{'s'}},        {W_Status, Key{'d'}},       {W_Roll, Key{'r'}},
	    {W_Align, Key::Space},      {C_TargetAlly1, Key{'e'}},  {C_TargetAlly2, Key{'w'}},  {C_TargetAlly3, Key{'q'}},
	    {C_TargetEnemy1, Key{'r'}}, {C_TargetEnemy2, Key{'t'}}, {C_TargetEnemy3, Key{'y'}},
	};
	const auto found =
	    std::find_if(std::begin(custom), std::end(custom), [code](const auto &each) { return each.first == code; });
	// The table goes first, then the two numbered rows; what is in neither, such as G_NextTab,
	// gets Key::None.
	if(found != std::end(custom))
		return found->second;
	// Consumable3 lies 2 after Consumable1, so '1' + 2 gives '3'. This needs the six to stay
	// consecutive in the enum.
	if(code >= Consumable1 && code <= Consumable6)
		return Key{'1' + static_cast<int>(code) - static_cast<int>(Consumable1)};
	// The same digits with Space held.
	if(code >= ConsumableFast1 && code <= ConsumableFast6)
		return {Key::Space, Key{'1' + static_cast<int>(code) - static_cast<int>(ConsumableFast1)}};
	return Key::None;
}

bool KeyMap::IsKeyEvent(CustomKeyCode code)
{
	const KeyComb comb = GetKeyComb(code);
	if(comb.IsUp())
		return WentUp(comb.KeyCode());
	// Without a modifier, it doesn't matter what else is held.
	return WentDown(comb.KeyCode()) && (!comb.HasMod() || IsHeld(comb.Mod()));
}

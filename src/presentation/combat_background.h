// What lies behind a fight: the place of the floor, and a veil that darkens it or flashes white.
// All static calls are fine without one.
#pragma once

#include "engine/object.h"

#include <string>

namespace engine {
class Graphic;
}

const char *PlaceOfFloor(); // as the pictures of its background are called

class Graphic_CombatBG : public engine::Component {
public:
	enum CombatBgType { Elf, Floor7, EndOfLava, Ice };

	static void DimBG(float time);
	static void DimBG_SlowEnd(float time);
	static void WhiteOut();
	static void ChangeBG(CombatBgType type);
	static void SetAsBlizzard();

	void Describe(engine::Fields &fields) override;
	void OnCreate() override;
	void OnStart() override;

private:
	void Show(const std::string &place);
	void Veil(engine::Color from, engine::Color to, float fadeIn, float stay, float fadeOut);
	engine::Routine Fade(engine::Color from, engine::Color to, float fadeIn, float stay, float fadeOut);

	engine::Weak<engine::Graphic> _bgOverlay, _bgOverlay_Additive;
	engine::Weak<engine::Object> _currentBG;
	engine::RoutineHandle _veiling; // one at a time: the newest wins
};

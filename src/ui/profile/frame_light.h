// The light around the frame of a player's picture; stands on the picture that glows.
#pragma once

#include "engine/object.h"
#include "engine/routine.h"
#include "engine/sprite.h"
#include "engine/template.h"

#include <string_view>
#include <vector>

class Graphic_ProfileFrameEffect final : public engine::Component {
public:
	void Refresh(std::string_view key); // "FRAMEEFFECT_0003"; 9999 is none

private:
	engine::Routine Cycle(std::vector<engine::Color> colors, float seconds);

	engine::Child<engine::ParticleEmitter> _sparks{this, "Sparks"};
	engine::RoutineHandle _effectRoutine;
};

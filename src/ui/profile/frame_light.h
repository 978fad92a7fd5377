// The light around the frame of a player's picture.
#pragma once

#include "engine/template.h"
#include "engine/ui/image.h"

#include <string_view>

class Graphic_ProfileFrameEffect final : public engine::Component {
public:
	void Refresh(std::string_view key); // "FRAMEEFFECT_0003"; 9999 is none

private:
	engine::Routine Cycle(std::vector<engine::Color> colors, float seconds);

	engine::Child<engine::Image> _imgFrameOverlay{this, "Light"};
	engine::RoutineHandle _effectRoutine;
};

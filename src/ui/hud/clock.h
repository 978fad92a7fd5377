// The dial that shows how far the day has gone. Held down, it says what that means here.
#pragma once

#include "engine/template.h"
#include "ui/hud/tooltip_source.h"

#include <string>
#include <vector>

namespace engine {
class Image;
}

class Graphic_Clock final : public TooltipSource {
public:
	void Describe(engine::Fields &fields) override;

	// The hour of the rules, 0 to 11, and the one that is seen.
	void InitTime(int currentTimeForSystem, int currentTimeForGraphic);
	void RefreshTime(int currentTimeForSystem, int currentTimeForGraphic);
	static float HourhandDegree(int currentTime);
	void SetBGImmediately(int currentTime);
	void ForCombatOnly_SetRemainTurn(int remainTurn) { _remainTurn = remainTurn; } // of the fight, in this hour

protected:
	void ShowTooltip() override;

private:
	engine::Weak<engine::Image> _dial;
	engine::Child<engine::Object> _hourhand{this, "Hand"};
	std::vector<std::string> _dials; // by day, in the evening and at night
	int _remainTurn = 0;
};

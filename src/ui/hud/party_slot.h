// One of the party, to be chosen by a tap.
#pragma once

#include "characters/character.h"
#include "engine/template.h"
#include "engine/ui/button.h"
#include "ui/framework/gauge.h"
#include "ui/hud/screen_figure.h"

class SubUI_TargetAllyCharacter final : public engine::Component {
public:
	void SetCharacter(Data_Character *character)
	{
		_refCharacter = character;
		// Without this the figure of the character before would stand in the same place as the new
		// one.
		for(const auto &before : _characterPivot->Children())
			before->Destroy();
		// The last argument fixes the skin, so the player's own choice of dress doesn't show here.
		StandOnScreen(*_characterPivot, character->characterID(), 103, 62);
		// Health is read once; a later change shows only after another SetCharacter.
		_guage->SetValue(character->현재생명력, character->최대생명력());
	}
	Data_Character *refCharacter() const { return _refCharacter.get(); }

	engine::Child<engine::Button> _btnSelect{this, "Touch"};

private:
	engine::Child<engine::Object> _characterPivot{this, "Figure"};
	engine::Child<Graphic_GaugeBar> _guage{this, "Health"};
	Ref<Data_Character> _refCharacter;
};

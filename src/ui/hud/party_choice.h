// Screens on which one of the party is chosen by a tap, and the choice confirmed.
#pragma once

#include "characters/character.h"
#include "engine/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "ui/framework/gauge.h"
#include "ui/framework/ui_base.h"
#include "ui/hud/tooltip_source.h"

#include <functional>
#include <vector>

// Shows one character with figure, name, icon and health. It knows nothing of being chosen: the
// screen keeps the choice and draws the mark.
class SubUI_TargetAllyCharacter final : public engine::Component {
public:
	void SetCharacter(Data_Character *character);
	// Reads health from the stored character, so SetCharacter has to come first.
	void RefreshGauge();
	Data_Character *refCharacter() const { return _refCharacter.get(); }

	// Public because the screen hangs its own handler on it, which passes the slot to Choose.
	engine::Child<engine::Button> _btnSelect{this, "Touch"};

private:
	// Sits on the same child as the button, so both answer on one area.
	engine::Child<ThingTooltip> _about{this, "Touch"};
	engine::Child<engine::Object> _characterPivot{this, "Figure"};
	engine::Child<engine::Label> _txtName{this, "Name"};
	engine::Child<engine::Image> _imgFavor{this, "Favour"};
	engine::Child<Graphic_GaugeBar> _gauge{this, "Health"};
	Ref<Data_Character> _refCharacter;
};

class UI_PartyChoice : public UI_Base {
public:
	using OnSelectTarget = std::function<void(Data_Character *)>;

	void Describe(engine::Fields &fields) override;
	void Set(const std::vector<Data_Character *> &choices, OnSelectTarget onSelect);

protected:
	engine::Child<engine::Button> _btnCancel{this, "Cancel"};

private:
	void Choose(const SubUI_TargetAllyCharacter &target);

	// Their number limits how many choices can be shown.
	std::vector<engine::Weak<SubUI_TargetAllyCharacter>> _targets;
	engine::Child<engine::Object> _selectEffect{this, "Chosen"};
	engine::Child<engine::Button> _btnOkay{this, "Okay"};
	OnSelectTarget _onSelect;
	// Set by a tap on a slot and emptied when the choice is confirmed.
	Ref<Data_Character> _currentSelectedCharacter;
};

// A skill as a card in the hand: what it does, what it costs, and whether it can be played now.
#pragma once

#include "engine/template.h"
#include "engine/ui/layout.h"
#include "ui/hud/tooltip_source.h"

#include <functional>
#include <string>
#include <vector>

namespace engine {
class Image;
class Label;
class Tint;
}
class SubUI_ButtonWithCondition;
struct Data_Skill;

class SubUI_SkillButton final : public TooltipSource {
public:
	void Describe(engine::Fields &fields) override;

	void SetSkill(Data_Skill *skill, std::function<void()> onClick);
	void SetWidth(float width);
	void Disable(); // it stays to be read
	void MarkAsForced() { _forceActiveEffect->SetActive(true); }
	void MarkAsOgre() { _ogreEffect->SetActive(true); }
	void MarkAsBlind() { _blindEffect->SetActive(true); }

protected:
	// All about itself, on the panel of the hand.
	void ShowTooltip() override;
	void HideTooltip() override;

private:
	using Image = engine::Weak<engine::Image>;
	using Label = engine::Weak<engine::Label>;

	std::string WhyNot() const; // the key of a message
	void ShowCost();
	int CountAdditionalCosts() const;
	void FitCoins(float width);
	void FitBesidePicture(float width, float height);
	static void ShowAdditionalCost(const Image &icon, const Label &text, const std::string &picture,
	                               const std::string &amount);

	Image _card, _icon;
	Label _txtName, _txtNumbers;
	engine::Weak<engine::Tint> _tint;
	engine::Weak<SubUI_ButtonWithCondition> _button;
	std::vector<Image> _costObjs; // a coin for each action point
	engine::Child<engine::Row> _costLayout{this, "Cost"};
	Image _additionalCostIcon, _secondAdditionalCostIcon;
	Label _additionalCostText, _secondAdditionalCostText;
	std::string _spriteCostNormal, _spriteCostOverload;
	engine::Child<engine::Object> _forceActiveEffect{this, "Forced"}, _ogreEffect{this, "Ogre"},
	    _blindEffect{this, "Blind"}, _lockObject{this, "Lock"};
	bool _isDisabled = false;
	Ref<Data_Skill> _refSkill;
};

// The cards that tooltips consist of: one for each kind of thing. What a card's text names gets a card beside it.
#pragma once

#include "engine/template.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "ui/hud/hyper_text.h"

#include <optional>
#include <string>
#include <vector>

namespace engine {
class FitSize;
class Graphic;
}
struct Data_Character;
struct Data_Tooltip;
struct Effect;
enum class ArtifactID : int;
enum class CharacterID : int;
enum class ConsumableID : int;
enum class EffectID : int;
enum class Rarity : int;
enum class SkillID : int;

enum class ToolTipAlignment : int { Center, Left, Right }; // where the card lies, seen from its point

class ToolTip_Base : public engine::Component {
public:
	void OnCreate() override;

	virtual std::vector<std::string> GetSubToolTipKeys() const { return {}; }

	engine::Vec2 Size() const { return GetObject().Area().size; }
	void SetAlignment(ToolTipAlignment alignment);
	static ToolTipAlignment GetProperAlignment(engine::Vec2 worldPosition); // toward the middle of the screen
	void RebuildLayout();

	// Beside the place that is touched, with its sub-cards on the far side, and all of it on the canvas.
	void SetProperPositionOfRootToolTip(engine::Vec2 worldPosition, engine::Vec2 canvas,
	                                    const std::vector<ToolTip_Base *> &subCards);

protected:
	virtual void DivideInTwo() {} // one that is too high, if it knows how

private:
	ToolTipAlignment _alignment = ToolTipAlignment::Center;
};

// One with a text, maybe below a name.
class ToolTip_Text : public ToolTip_Base {
public:
	void Describe(engine::Fields &fields) override;
	std::vector<std::string> GetSubToolTipKeys() const override;

protected:
	engine::Weak<engine::Label> _txtName;
	engine::Weak<HyperText> _txtDescription;
};

class ToolTip_Skill final : public ToolTip_Text {
public:
	void Describe(engine::Fields &fields) override;
	void SetSkillData(SkillID id);

private:
	void ShowCost(bool isActive, int actionPoints);
	void ShowRange(int range);

	std::string _tkActive = "UI_SKILL_ACTIVE", _tkPassive = "UI_SKILL_PASSIVE";
	engine::Weak<engine::Label> _txtType, _costText;
	engine::Child<engine::Object> _costParent{this, "Cost"}, _rangeParent{this, "Range"}, _rangeAll{this, "All"};
	std::vector<engine::Weak<engine::Object>> _costIcons, _rangeSingles;
};

class ToolTip_SkillInfo final : public ToolTip_Text {
public:
	void SetSkillData(SkillID id);
};

class ToolTip_Effect final : public ToolTip_Text {
public:
	void Describe(engine::Fields &fields) override;
	void SetEffect(EffectID id);
	void SetEffectInstance(Effect *effect);
	void SetSkill(SkillID id, const std::string &description);
	void SetTitleVfxColor(engine::Color color);

private:
	template <class ID> void Show(ID id, const std::string &description);

	engine::Child<engine::Image> _effectIcon{this, "Icon"};
	engine::Child<HyperText> _txtAdditionalDescription{this, "More"};
	engine::Weak<engine::Graphic> _titleVfxImage; // the frame of a title's card
};

class ToolTip_Artifact final : public ToolTip_Text {
public:
	void SetArtifactData(ArtifactID id);

private:
	engine::Child<engine::Label> _txtFlavor{this, "Flavor"};
};

class ToolTip_Consumable final : public ToolTip_Text {
public:
	void SetConsumableData(ConsumableID id);

private:
	engine::Child<engine::Object> _lineForAdditional{this, "Line"};
	engine::Child<HyperText> _txtAdditionalDescription{this, "More"};
};

class ToolTip_Achievement final : public ToolTip_Text {
public:
	void SetAchievementData(int id);
};

class ToolTip_Etc final : public ToolTip_Text {
public:
	void Describe(engine::Fields &fields) override;
	void SetData(const Data_Tooltip &data);

private:
	engine::Weak<engine::FitSize> _sizeFitter;
	engine::Child<engine::Label> _txtFlavor{this, "Flavor"};
};

// One about a character: its name, and a small card for each of its traits, with lines between them.
class ToolTip_Traits : public ToolTip_Base {
public:
	void Describe(engine::Fields &fields) override;

protected:
	ToolTip_Effect &AddCard(const engine::Prefab &prefab);
	void DivideInTwo() override;

	engine::Weak<engine::Label> _txtName;
	engine::Weak<engine::Object> _effectToolTipParent, _secondColumn;
	engine::Prefab _prefabInnate, _prefabLine;
	std::vector<ToolTip_Effect *> _innateToolTipList; // below this object, so they live as long
};

class ToolTip_Character final : public ToolTip_Traits {
public:
	void Describe(engine::Fields &fields) override;
	std::vector<std::string> GetSubToolTipKeys() const override;
	void SetData(Data_Character *character);

private:
	engine::Prefab _prefabTitle;
};

// An effect, and below it all others of its carrier: small icons lie so close together that a finger covers several.
class ToolTip_Effects final : public ToolTip_Traits {
public:
	std::vector<std::string> GetSubToolTipKeys() const override { return _linked; }
	void SetData(Effect *touched);

private:
	std::vector<std::string> _linked; // by the first of them, and not among the others
};

class ToolTip_Ally final : public ToolTip_Traits {
public:
	std::vector<std::string> GetSubToolTipKeys() const override;
	void SetData(CharacterID id);

private:
	engine::Child<engine::Label> _txtDescription{this, "Text"};
	std::optional<CharacterID> _refCharacterID;
};

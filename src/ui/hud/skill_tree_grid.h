// The skills that somebody can learn, as a tree: what must be known before stands on the left.
#pragma once

#include "engine/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "ui/hud/tooltip_source.h"

#include <functional>
#include <vector>

namespace engine {
class ColorBox;
}
struct Data_Character;
enum class SkillID : int;

enum class SkillSlotState : int {
	배우지않음_현재습득불가_언락은됐지만자원부족,
	배우지않음_현재습득불가_언락필요,
	배우지않음_현재습득가능,
	배운스킬임,
	잠김, // learned, but outgrown by a companion, or forgotten by a hero
};

class SubUI_SkillSlot final : public engine::Component {
public:
	void SetSkillID(SkillID id); // one that is no skill leaves it empty
	void SetState(SkillSlotState state);
	void ShowTrainEffect();

	engine::Child<engine::Button> _button{this, "Button"};
	SkillID place{};                  // the skill that belongs there
	SkillID refSkillID = SkillID(-1); // and the one that it shows

private:
	engine::Child<engine::Image> _frame{this, "Button"}, _skillIcon{this, "Icon"}, _trainEffect{this, "Flash"};
	engine::Child<engine::Object> _lockImage{this, "Lock"}, _lockImage_Obsolete{this, "Obsolete"};
	bool _isActiveSkill = false;
};

// Explains the words that a skill's description uses, where it uses any.
class SubUI_SkillInfo final : public TooltipSource {
public:
	void SetData(SkillID id); // None for none

private:
	void ShowTooltip() override;
	SkillID _currentSkillID = SkillID(-1);
};

// Made from a row of assets/templates/UI/SKillTree/. One without a list holds what its class or companion can learn.
class SubUI_SkillTreeGrid final : public engine::Component {
public:
	void Describe(engine::Fields &fields) override;

	void Init(Data_Character *owner, std::function<void()> onSelected);
	void LoadVariableSkills(); // those that the owner got from books and people
	void Refresh();
	bool Shows(SkillID id) const;
	void FocusSkill(SkillID id);
	void ShowTrainEffect();
	engine::Button &GetSkillSlotButton(int index) const;

	SkillID currentSelectedSkillID() const; // None for none

private:
	using Slot = engine::Weak<SubUI_SkillSlot>;
	struct Line {
		engine::Weak<engine::ColorBox> box;
		Slot from;
	};

	void AddSlot(SkillID id);
	void Arrange();
	void Connect(const Slot &from, const Slot &to);
	void AddLine(const Slot &from, engine::Vec2 begin, engine::Vec2 end);
	void OnClickSlot(const Slot &slot);
	SkillSlotState StateOf(SkillID id) const;

	std::vector<std::string> _skills; // by their names
	engine::Prefab _prefabSlot;
	engine::Child<engine::Object> _lineParent{this, "Lines"}, _slotParent{this, "Slots"}, _selectEffect{this, "Chosen"};
	std::vector<Slot> _skillSlots;
	std::vector<Line> _lines;
	Slot _currentSelectedSlot;
	std::function<void()> _onSelected;
	Ref<Data_Character> _skillTreeOwner;
};

// The effects that cling to a character, as small pictures with their amounts.
#pragma once

#include "engine/template.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "ui/framework/long_touch_handler.h"
#include "ui/hud/tooltip_source.h"

#include <optional>
#include <utility>
#include <vector>

namespace engine {
class Image;
}
struct Data_Character;
struct Effect;
enum class CharacterSide : int;
enum class EffectID : int;

// Explains its effect to whoever presses it, or the list around it.
class Graphic_EffectIcon final : public TooltipSource {
public:
	void Describe(engine::Fields &fields) override;

	void SetEffect(Data_Character *owner, EffectID id); // without an owner it is one of the party's, or its bare text
	void SetValue(int value);
	void HideValue();
	bool IsWide() const;        // its amount needs more room than the icon
	int Weight() const;         // what weighs least is left out first when there is no room
	void ShowAmount(int value); // hides the whole icon when there is nothing of it

protected:
	void ShowTooltip() override;

private:
	Effect *Live() const; // null once it is gone
	void MarkHarm();

	engine::Weak<engine::Image> _iconImage;
	engine::Child<engine::Label> _txtValue{this, "Value"};
	engine::Child<engine::Object> _harm{this, "Harm"};
	Ref<Data_Character> _owner;
	EffectID _targetEffect{};
};

// Small icons are hard to hit: the whole list is touched, and the nearest one answers. Two rows are all there is; what
// has no room in them is counted at their end, and answers there.
class SubUI_EffectList final : public LongTouchHandler {
public:
	void Describe(engine::Fields &fields) override;
	void OnCreate() override;

	void SetDirection(CharacterSide side);
	// What the skills of a character are paid with stands apart.
	void RegisterCostEffect(EffectID id) { _costEffectID = id; }
	void RegisterSecondaryCostEffect(EffectID id) { _secondaryCostEffectID = id; }

	void SetEffect(Data_Character *owner, EffectID id, int amount, bool countable);
	void RemoveEffect(EffectID id);
	void Clear();
	void Hide(); // the icons stay

private:
	using Icon = engine::Weak<Graphic_EffectIcon>;
	void PressNearest(const engine::PointerEvent &event) const;
	Icon &PlaceOf(EffectID id);
	Icon Make(EffectID id);
	void MakeRoom();
	void LeaveOut(int count);

	engine::Child<engine::Grid> _iconGrid{this, "Icons"};
	engine::Child<engine::Label> _more{this, "Icons/More"};
	engine::Child<engine::Object> _costEffectsParent{this, "Costs"};
	engine::Prefab _prefabIcon, _prefabCostIcon;
	std::vector<std::pair<EffectID, Icon>> _effectIcons; // in the order in which they came
	Icon _costEffectIcon, _secondaryCostEffectIcon;
	std::optional<EffectID> _costEffectID, _secondaryCostEffectID;
};

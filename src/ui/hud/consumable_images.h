// Items as small pictures on other screens: to look at, and to choose from.
#pragma once

#include "engine/ref.h"
#include "engine/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "ui/hud/tooltip_source.h"

#include <functional>

// The names are enough here. The enum states its underlying type, so its size is known and an id
// can be stored by value.
struct Consumable;
enum class ConsumableID : int;

// Needs no item that exists, just an id, so it can also picture what nobody owns.
class SubUI_ConsumableImage final : public TooltipSource {
public:
	void Describe(engine::Fields &fields) override;
	void SetData(ConsumableID consumableID, bool focusUse); // with focusUse it grows while it is held

protected:
	void ShowTooltip() override;

private:
	engine::Weak<engine::Image> _image;
	engine::Weak<engine::Label> _text;
	ConsumableID _consumableID{};
};

// Stands for one particular item, which is read back through refConsumable after a choice.
class SubUI_SelectableConsumable final : public TooltipSource {
public:
	void Describe(engine::Fields &fields) override;
	void SetConsumable(Consumable *item);
	// Null until SetConsumable has been called.
	Consumable *refConsumable() const { return _refConsumable.get(); }
	void AddListener(std::function<void()> action);
	void DisableButton();

protected:
	void ShowTooltip() override;

private:
	engine::Child<engine::Image> _icon{this, "Icon"};
	engine::Weak<engine::Button> _btn;
	engine::Child<engine::Label> _text{this, "Name", engine::ChildLink::Optional};
	Ref<Consumable> _refConsumable;
};

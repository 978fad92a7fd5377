// Things that explain themselves for as long as a finger rests on them.
#pragma once

#include "engine/geometry.h"
#include "engine/ui/pointer.h"

#include <concepts>
#include <optional>
#include <string>
#include <utility>
#include <variant>

namespace engine {
class Graphic;
}
struct Data_Tooltip;
enum class TileType : int;

// Says on the command bus what to show when it is pressed, and takes it back when that is over.
class TooltipSource : public engine::Component, public engine::PointerListener {
public:
	void Describe(engine::Fields &fields) override;
	void OnPress(const engine::PointerEvent &event) override;
	void OnRelease(const engine::PointerEvent &event) override;
	void OnPressLost() override { HideTooltip(); }

protected:
	virtual void ShowTooltip() = 0;
	virtual void HideTooltip();
	bool _focusUse = false; // grows while it is held
};

// A thing of the game: an artifact, an item, an effect, a skill or a tile.
class ThingTooltip final : public TooltipSource {
public:
	void SetThing(std::string key) { _thing = std::move(key); } // none if it is empty
	void SetThing(TileType tile) { _thing = tile; }

protected:
	void ShowTooltip() override;

private:
	std::variant<std::string, TileType> _thing;
};

// Anything, with a text of its own.
class SubUI_ToolTipableObject final : public TooltipSource {
public:
	using Self = SubUI_ToolTipableObject;

	void Describe(engine::Fields &fields) override;

	// A key, or the texts themselves; see Data_Tooltip.
	Self &SetData(std::string key, std::same_as<bool> auto useDescription, std::same_as<bool> auto useFlavor,
	              bool usePreferredHorizontal)
	{
		return SetKey(std::move(key), useDescription, useFlavor, usePreferredHorizontal);
	}
	Self &SetData(std::string name, std::optional<std::string> description, std::optional<std::string> flavor,
	              bool usePreferredHorizontal);
	Self &SetOption(bool popUp, bool colorReaction); // grows, darkens while it is pressed
	Self &SetOffset(engine::Vec2 offset);            // of the tooltip, in the world

protected:
	void ShowTooltip() override;
	void HideTooltip() override;

private:
	Self &SetKey(std::string key, bool useDescription, bool useFlavor, bool usePreferredHorizontal);
	Data_Tooltip Tooltip() const;

	engine::Weak<engine::Graphic> _image;
	engine::Color _shade; // of it, while it isn't pressed
	std::optional<std::string> _key;
	bool _useDescription = true, _useFlavor = false;
	std::string _name;
	std::optional<std::string> _description, _flavor;
	bool _usePreferredHorizontal = false, _colorReaction = false;
	engine::Vec2 _offset;
};

/*
 * Turns a press on an object into a command to show a tooltip, and a released or lost press into
 * the command to hide it. The base class reacts to the pointer and lets the object grow; the
 * derived classes choose the event and its data. A thing of the tables goes out as a typed ID and
 * a tile as its type, while free texts travel as a Data_Tooltip.
 */
#include "ui/hud/tooltip_source.h"

#include "core/ids/artifact_id.h"
#include "core/ids/character_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/effect_id.h"
#include "core/ids/skill_id.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/template.h"
#include "engine/ui/graphic.h"
#include "ui/hud/tooltip_data.h"

static const engine::ComponentType<SubUI_ToolTipableObject> type{"SubUI_ToolTipableObject"};
static const engine::ComponentType<ThingTooltip> thingType{"ThingTooltip"};

void TooltipSource::Describe(engine::Fields &fields) { fields("popUp", _focusUse); }
void TooltipSource::OnPress(const engine::PointerEvent &)
{
	// HideTooltip sets the scale to 1 and not to what it was before, so popUp suits objects that
	// rest at scale 1.
	if(_focusUse)
		GetObject().SetScale(1.1f);
	ShowTooltip();
}
void TooltipSource::OnRelease(const engine::PointerEvent &) { HideTooltip(); }
void TooltipSource::HideTooltip()
{
	if(_focusUse)
		GetObject().SetScale(1);
	// Sent even if the press showed nothing, as with an empty key, so whoever listens has to cope
	// with a hide without a show.
	Global_UIEventSystem::Call_UIEvent(UIEventID::ToolTipHide_Current);
}

void ThingTooltip::ShowTooltip()
{
	using UI = Global_UIEventSystem;
	const engine::Vec2 position = GetObject().Position();
	// The variant holds a tile or a key. With the tile dealt with here, the std::get below can't
	// throw.
	if(const TileType *tile = std::get_if<TileType>(&_thing))
		return UI::Call_UIEvent(UIEventID::ToolTipShow_Tile, *tile, position);
	const std::string &key = std::get<std::string>(_thing);
	// Also the state before any SetThing, since the variant starts out with an empty string.
	if(key.empty())
		return;
	switch(Key::GetKeyType(key)) {
	case Key::Type::Artifact:
		return UI::Call_UIEvent(UIEventID::ToolTipShow_Artifact, Key::GetID<ArtifactID>(key), position);
	case Key::Type::Consumable:
		return UI::Call_UIEvent(UIEventID::ToolTipShow_Consumable, Key::GetID<ConsumableID>(key), position);
	case Key::Type::Effect:
		return UI::Call_UIEvent(UIEventID::ToolTipShow_Effect, Key::GetID<EffectID>(key), position);
	case Key::Type::Skill:
		return UI::Call_UIEvent(UIEventID::ToolTipShow_Skill, Key::GetID<SkillID>(key), position);
	case Key::Type::Character:
		// A character's key leads to the ally card; ToolTipShow_Character isn't used from here.
		return UI::Call_UIEvent(UIEventID::ToolTipShow_Ally, Key::GetID<CharacterID>(key), position);
	default: // of the others there is no card
		break;
	}
}

void SubUI_ToolTipableObject::Describe(engine::Fields &fields)
{
	TooltipSource::Describe(fields);
	fields.Optional("image", _image);
	fields("key", _key);
	fields("useDescription", _useDescription);
	fields("useFlavor", _useFlavor);
	fields("usePreferredHorizontal", _usePreferredHorizontal);
	fields("colorReaction", _colorReaction);
	fields("offset", _offset);
}

SubUI_ToolTipableObject &SubUI_ToolTipableObject::SetKey(std::string key, bool useDescription, bool useFlavor,
                                                         bool usePreferredHorizontal)
{
	_key = std::move(key);
	_useDescription = useDescription;
	_useFlavor = useFlavor;
	_usePreferredHorizontal = usePreferredHorizontal;
	return *this;
}

SubUI_ToolTipableObject &SubUI_ToolTipableObject::SetData(std::string name, std::optional<std::string> description,
                                                          std::optional<std::string> flavor,
                                                          bool usePreferredHorizontal)
{
	_name = std::move(name);
	_description = std::move(description);
	_flavor = std::move(flavor);
	_usePreferredHorizontal = usePreferredHorizontal;
	return *this;
}

SubUI_ToolTipableObject &SubUI_ToolTipableObject::SetOption(bool popUp, bool colorReaction)
{
	_focusUse = popUp;
	_colorReaction = colorReaction;
	return *this;
}

SubUI_ToolTipableObject &SubUI_ToolTipableObject::SetOffset(engine::Vec2 offset)
{
	_offset = offset;
	return *this;
}

Data_Tooltip SubUI_ToolTipableObject::Tooltip() const
{
	// Built anew at each press, so the texts of a key are looked up then and not when the key was
	// set. Name, description and flavor count while there is no key.
	if(_key)
		return {*_key, _useDescription, _useFlavor, _usePreferredHorizontal};
	return {_name, _description, _flavor, _usePreferredHorizontal};
}

void SubUI_ToolTipableObject::ShowTooltip()
{
	// The old shade is kept for HideTooltip to put back: 0.8 darkens to 0.6 and returns to 0.8.
	// The alpha factor is 1, so transparency stays as it is.
	if(_colorReaction && _image)
		_shade = std::exchange(_image->shade, _image->shade * engine::Color{0.75f, 0.75f, 0.75f, 1});
	Global_UIEventSystem::Call_UIEvent(UIEventID::ToolTipShow, Tooltip(), GetObject().Position() + _offset);
}

void SubUI_ToolTipableObject::HideTooltip()
{
	if(_colorReaction && _image)
		_image->shade = _shade;
	// The base resets the scale and sends the hide event, so it has to run with or without an
	// image.
	TooltipSource::HideTooltip();
}

#include "ui/hud/tooltip_source.h"

#include "core/ui_event_id.h"
#include "engine/template.h"
#include "engine/ui/graphic.h"
#include "ui/hud/tooltip_data.h"

static const engine::ComponentType<SubUI_ToolTipableObject> type{"SubUI_ToolTipableObject"};

void TooltipSource::OnPress(const engine::PointerEvent &)
{
	if(_focusUse)
		GetObject().SetScale(1.1f);
	ShowTooltip();
}
void TooltipSource::OnRelease(const engine::PointerEvent &) { HideTooltip(); }
void TooltipSource::HideTooltip()
{
	if(_focusUse)
		GetObject().SetScale(1);
	Global_UIEventSystem::Call_UIEvent(UIEventID::ToolTipHide_Current);
}

void SubUI_ToolTipableObject::Describe(engine::Fields &fields)
{
	fields.Optional("image", _image);
	fields("key", _key);
	fields("useDescription", _useDescription);
	fields("useFlavor", _useFlavor);
	fields("usePreferredHorizontal", _usePreferredHorizontal);
	fields("popUp", _focusUse);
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
	if(_key)
		return {*_key, _useDescription, _useFlavor, _usePreferredHorizontal};
	return {_name, _description, _flavor, _usePreferredHorizontal};
}

void SubUI_ToolTipableObject::ShowTooltip()
{
	if(_colorReaction && _image)
		_image->SetColor({0.75f, 0.75f, 0.75f, 1});
	Global_UIEventSystem::Call_UIEvent(UIEventID::ToolTipShow, Tooltip(), GetObject().Position() + _offset);
}

void SubUI_ToolTipableObject::HideTooltip()
{
	if(_colorReaction && _image)
		_image->SetColor({1, 1, 1, 1});
	TooltipSource::HideTooltip();
}

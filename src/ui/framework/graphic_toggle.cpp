/*
 * Recolours one or two images and a label whenever the toggle changes. OnCreate finds the toggle
 * and subscribes GraphicRefresh to it; AddListener puts further callbacks on the same event, and
 * SetToggleOnOff goes through the toggle, so colours and listeners follow from there.
 */
#include "ui/framework/graphic_toggle.h"

#include "engine/template.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/toggle.h"

static const engine::ComponentType<Graphic_Toggle> type{"Graphic_Toggle"};

void Graphic_Toggle::Describe(engine::Fields &fields)
{
	fields.Optional("toggle", _toggle);
	fields("img", _img);
	fields.Optional("img2", _img2);
	fields("text", _text);
	fields("imgColorActive", _imgColorActive);
	fields("imgColorDeactive", _imgColorDeactive);
	fields("textColorActive", _textColorActive);
	fields("textColorDeactive", _textColorDeactive);
}

void Graphic_Toggle::OnCreate()
{
	if(!_toggle)
		_toggle = GetObject().Get<engine::Toggle>();
	_toggle->onChange.Add(this, &Graphic_Toggle::GraphicRefresh);
	// The event tells only of changes, so the colours for the starting state are set here.
	GraphicRefresh(_toggle->IsOn());
}

void Graphic_Toggle::GraphicRefresh(bool isOn)
{
	// The second image is optional.
	for(const engine::Weak<engine::Image> &image : {_img, _img2})
		if(image)
			image->SetColor(isOn ? _imgColorActive : _imgColorDeactive);
	_text->SetColor(isOn ? _textColorActive : _textColorDeactive);
}

// Adds to the earlier listeners and doesn't replace them.
void Graphic_Toggle::AddListener(std::function<void(bool)> callback) { _toggle->onChange.Add(std::move(callback)); }
void Graphic_Toggle::SetToggleOnOff(bool isOn) { _toggle->SetOn(isOn); }
void Graphic_Toggle::SetText(std::string text) { _text->SetText(std::move(text)); }

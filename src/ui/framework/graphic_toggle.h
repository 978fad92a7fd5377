// A toggle whose pictures and letters are lit while it is on.
#pragma once

#include "engine/geometry.h"
#include "engine/object.h"

#include <functional>
#include <string>

namespace engine {
class Image;
class Label;
class Toggle;
}

class Graphic_Toggle final : public engine::Component {
public:
	void Describe(engine::Fields &fields) override;
	void OnCreate() override;

	void AddListener(std::function<void(bool)> callback);
	void GraphicRefresh(bool isOn);
	void SetToggleOnOff(bool isOn); // tells the listeners when it changes
	void SetText(std::string text);

private:
	engine::Weak<engine::Toggle> _toggle; // that of the same object, unless a template names another
	engine::Weak<engine::Image> _img, _img2;
	engine::Weak<engine::Label> _text;
	engine::Color _imgColorActive, _imgColorDeactive{0.5f, 0.5f, 0.5f, 1};
	engine::Color _textColorActive, _textColorDeactive{0.5f, 0.5f, 0.5f, 1};
};

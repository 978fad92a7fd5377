// A page that explains a rule when it first matters.
#pragma once

#include "characters/interpreter.h"
#include "core/local_save.h"
#include "engine/template.h"
#include "engine/ui/image.h"
#include "ui/framework/ui_base.h"
#include "ui/hud/hyper_text.h"

#include <optional>

class UI_MiniGuide final : public UI_Base {
public:
	void Show(MiniGuideType type);
	void Dispose(std::function<void()> onEndDispose) override
	{
		Global_LocalSaveLoadHelper::MiniGuideChecker::SetAsShowed(_currentGuideType);
		_hold.reset();
		UI_Base::Dispose(std::move(onEndDispose));
	}
	static std::string GetTextKey(MiniGuideType type); // a part of its text's key, and of its picture's path

private:
	engine::Child<engine::Image> _guideImage{this, "Picture"};
	engine::Child<HyperText> _txtGuide{this, "Text"};
	MiniGuideType _currentGuideType{};
	std::optional<Global_GraphicInterpreter::Hold> _hold{std::in_place}; // nothing happens behind it
};

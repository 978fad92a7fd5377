// Buttons for choices that may be closed: they are grey then, and a press tells why. The colour is only as new as the
// last RefreshColor; a press always looks anew.
#pragma once

#include "engine/geometry.h"
#include "engine/object.h"
#include "run/condition.h"

#include <functional>
#include <string_view>

namespace engine {
class Button;
class Label;
}

class ConditionButton : public engine::Component {
public:
	void Describe(engine::Fields &fields) override;
	void OnCreate() override;

	void SetCondition(Ref<Data_Condition> condition);
	virtual void RefreshColor();
	bool ConditionCheckWithNotice() const { return !_condition || _condition->ConditionCheckWithNotice(); }
	void SetInteractable(bool on);

protected:
	void OnClickButton();
	bool IsOpen() const { return !_condition || _condition->ConditionCheck(); }

	engine::Weak<engine::Button> _btnChoice; // that of the same object, unless a template names another
	engine::Color _enableColor, _disableColor{0.5f, 0.5f, 0.5f, 1};
	std::function<void()> _onClickSuccess;
	Ref<Data_Condition> _condition;
};

class SubUI_ButtonWithCondition final : public ConditionButton {
public:
	void Describe(engine::Fields &fields) override;
	void SetData(std::function<void()> onClickSuccess) { _onClickSuccess = std::move(onClickSuccess); }
	void SetData(std::function<void()> onClickSuccess, std::string_view textKey);
	void ChangeEnableColor(engine::Color color);

private:
	engine::Weak<engine::Label> _txtChoice;
};

// Greys its text, too.
class SubUI_ConditionalButton final : public ConditionButton {
public:
	void Describe(engine::Fields &fields) override;
	void SetListener(std::function<void()> onClickSuccess) { _onClickSuccess = std::move(onClickSuccess); }
	void ClearCondition() { SetCondition(nullptr); }
	void RefreshColor() override;

private:
	engine::Weak<engine::Label> _txt;
	engine::Color _enableColor_Text, _disableColor_Text{0.5f, 0.5f, 0.5f, 1};
};

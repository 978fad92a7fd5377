/*
 * Ties a button to an optional condition, which colours it and is asked again at each press before
 * the stored action runs. Templates supply the parts and colours, OnCreate hooks up the press, and
 * the owner then sets action and condition. The two kinds at the end add a text of their own.
 */
#include "ui/framework/condition_button.h"

#include "core/tables/key.h"
#include "engine/template.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"

static const engine::ComponentType<SubUI_ButtonWithCondition> plainType{"SubUI_ButtonWithCondition"};
static const engine::ComponentType<SubUI_ConditionalButton> richType{"SubUI_ConditionalButton"};

void ConditionButton::Describe(engine::Fields &fields)
{
	fields.Optional("btnChoice", _btnChoice);
	fields("enableColor", _enableColor);
	fields("disableColor", _disableColor);
}

void ConditionButton::OnCreate()
{
	if(!_btnChoice)
		_btnChoice = GetObject().Get<engine::Button>();
	_btnChoice->onClick.Add(this, &ConditionButton::OnClickButton);
}

void ConditionButton::OnClickButton()
{
	if(!ConditionCheckWithNotice())
		return;
	// Works on a copy, since the action may replace _onClickSuccess or remove this button while it
	// runs. Without an action nothing happens.
	if(const auto act = _onClickSuccess)
		act();
}

void ConditionButton::SetCondition(Ref<Data_Condition> condition)
{
	// Null leaves the button open.
	_condition = std::move(condition);
	RefreshColor();
}

void ConditionButton::RefreshColor()
{
	if(!_btnChoice) // its screen may be gone
		return;
	_btnChoice->SetColor(IsOpen() ? _enableColor : _disableColor);
	for(engine::Label *label : _btnChoice->GetObject().GetAllBelow<engine::Label>(true))
		label->shade = IsOpen() ? engine::Color{} : engine::Color{0.62f, 0.62f, 0.66f, 1};
}
void ConditionButton::SetInteractable(bool on) { _btnChoice->SetInteractable(on); }

void SubUI_ButtonWithCondition::Describe(engine::Fields &fields)
{
	ConditionButton::Describe(fields);
	fields("txtChoice", _txtChoice);
}

void SubUI_ButtonWithCondition::SetData(std::function<void()> onClickSuccess, std::string_view textKey)
{
	SetData(std::move(onClickSuccess));
	_txtChoice->SetText(KeyExtension::GetText(textKey));
}

void SubUI_ButtonWithCondition::ChangeEnableColor(engine::Color color)
{
	// Coloured at once, as the stored colour alone changes nothing on the screen.
	_enableColor = color;
	RefreshColor();
}

void SubUI_ConditionalButton::Describe(engine::Fields &fields)
{
	ConditionButton::Describe(fields);
	fields.Optional("txt", _txt);
	fields("enableColorText", _enableColor_Text);
	fields("disableColorText", _disableColor_Text);
}

void SubUI_ConditionalButton::RefreshColor()
{
	ConditionButton::RefreshColor();
	// The text is optional in the template, so it may be missing here.
	if(_txt)
		_txt->SetColor(IsOpen() ? _enableColor_Text : _disableColor_Text);
}

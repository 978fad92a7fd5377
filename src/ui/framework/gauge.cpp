/*
 * Draws a bar and, if the template has one, the number beside it. Templates fill the fields
 * through Describe, and callers then push values in; nothing is remembered between calls, so each
 * SetValue or SetMax replaces what was shown before.
 */
#include "ui/framework/gauge.h"

#include "core/ids/character_side.h"
#include "core/numbers.h"
#include "engine/template.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"

static const engine::ComponentType<Graphic_GaugeBar> barType{"Graphic_GaugeBar"};
static const engine::ComponentType<Graphic_GaugePercentage> percentageType{"Graphic_GaugePercentage"};

void ReadField(const engine::FieldValue &from, Graphic_GaugeBar::GaugeTextShowType &to)
{
	// The cast takes the position of the word as the enumerator, so the words must stand in the
	// order of GaugeTextShowType.
	to = static_cast<Graphic_GaugeBar::GaugeTextShowType>(
	    engine::ReadWord(from, {"None", "RemainOnly", "RemainAndCurrent"}));
}

void Graphic_GaugeBar::Describe(engine::Fields &fields)
{
	fields("showType", _showType);
	fields.Optional("txtHp", _txtHp);
}

void Graphic_GaugeBar::SetDirection(CharacterSide side)
{
	// Any other side leaves the bar as the template has it.
	if(side != CharacterSide::Ally && side != CharacterSide::Enemy)
		return;
	const bool ally = side == CharacterSide::Ally;
	_imgGauge->fillFrom = ally ? engine::Side::Left : engine::Side::Right;
	if(!_txtHp)
		return;
	engine::Object &label = _txtHp->GetObject();
	// Only x depends on the side; the height set in the template stays.
	label.SetAnchoredPosition({ally ? -60.f : 60.f, label.AnchoredPosition().y});
	_txtHp->alignX = ally ? engine::AlignX::Left : engine::AlignX::Right;
	_txtHp->alignY = engine::AlignY::Middle;
}

void Graphic_GaugeBar::SetValue(int current, int max)
{
	// Both are cast before dividing, or 7 of 20 would give 0 instead of 0.35.
	_imgGauge->SetFill(static_cast<float>(current) / static_cast<float>(max));
	if(!_txtHp)
		return;
	std::string text;
	// With 7 of 20, RemainOnly gives "7" and RemainAndCurrent "7/20"; None clears the label.
	if(_showType != GaugeTextShowType::None)
		text = std::to_string(current);
	if(_showType == GaugeTextShowType::RemainAndCurrent)
		text += "/" + std::to_string(max);
	_txtHp->SetText(text);
}

void Graphic_GaugeBar::SetMax()
{
	// Ignores _showType: even a bar set to None says MAX here.
	_imgGauge->SetFill(1);
	if(_txtHp)
		_txtHp->SetText("MAX");
}

engine::Object &Graphic_GaugeBar::GetGaugeRect() const { return _imgGauge->GetObject(); }

void Graphic_GaugePercentage::Describe(engine::Fields &fields)
{
	fields("imgGauge", _imgGauge);
	fields("txtPercentage", _txtPercentage);
}

void Graphic_GaugePercentage::SetValue(float rate)
{
	_imgGauge->SetFill(rate);
	_txtPercentage->SetText(std::to_string(ToWhole(rate * 100)) + "%");
}

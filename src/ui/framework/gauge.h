// Bars that show how much is left of something.
#pragma once

#include "engine/template.h"
#include "engine/ui/image.h"

namespace engine {
class FieldValue;
class Label;
struct Color;
}
enum class CharacterSide : int;

class Graphic_GaugeBar : public engine::Component {
public:
	// Templates name these by word, so a change here needs the same change in ReadField.
	enum class GaugeTextShowType : int {
		None,
		RemainOnly,       // 7
		RemainAndCurrent, // 7/20
	};

	void Describe(engine::Fields &fields) override;

	// The enemies' bars run down toward the other side.
	void SetDirection(CharacterSide side);
	void SetValue(int current, int max);
	void SetMax();
	engine::Object &GetGaugeRect() const;

protected:
	GaugeTextShowType _showType = GaugeTextShowType::RemainOnly;
	engine::Child<engine::Image> _imgGauge{this, "Fill"};
	// Optional in templates: without it the bar shows no number, and whatever uses it has to check
	// first.
	engine::Weak<engine::Label> _txtHp;
};
void ReadField(const engine::FieldValue &from, Graphic_GaugeBar::GaugeTextShowType &to);

class Graphic_GaugePercentage final : public engine::Component {
public:
	void Describe(engine::Fields &fields) override;
	// Turns the pair into a share for the other overload: 5 of 20 becomes 0.25, shown as 25%.
	void SetValue(int amount, int max) { SetValue(static_cast<float>(amount) / static_cast<float>(max)); }
	// Takes a share, where 1 is full, not a number of percent.
	void SetValue(float rate);

private:
	engine::Weak<engine::Image> _imgGauge;
	engine::Weak<engine::Label> _txtPercentage;
};

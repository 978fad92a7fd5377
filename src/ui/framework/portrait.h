// The standing portrait of a character, who may have turned good or evil.
#pragma once

#include "engine/geometry.h"
#include "engine/template.h"
#include "engine/ui/graphic.h"

#include <functional>
#include <vector>

namespace engine {
class Label;
class SortingGroup;
class Sprite;
class Visual;
}

enum class Tendency : int;

enum class PortraitState : int { Normal, Evil, Good };
PortraitState PortraitOf(Tendency grade);

class Graphic_Portrait : public engine::Component {
public:
	void Describe(engine::Fields &fields) override;
	void OnCreate() override;

	engine::Color GetColor() const;
	void SetColor(engine::Color color);
	void Display(bool isOn) { SetColor(isOn ? engine::Color{1, 1, 1, 1} : engine::Color{0, 0, 0, 0}); }
	void DOColor(engine::Color color, float duration, std::function<void()> onComplete = {});
	void SetComingSoonTextFlip(); // stays readable on a mirrored portrait
	virtual void SetAs(PortraitState state);
	virtual void SetLayerOrder(int /*order*/) {}

protected:
	virtual std::vector<engine::Visual *> Pictures() const; // the main one first

	engine::Weak<engine::Label> _comingSoonText;

private:
	engine::Weak<engine::Graphic> _img;
	engine::Child<engine::Graphic> _evilObj{this, "Evil"}, _goodObj{this, "Good"};
};

// One made of sprites, which stands before or behind the widgets.
class Graphic_Portrait_SpriteRenderer final : public Graphic_Portrait {
public:
	void Describe(engine::Fields &fields) override;
	void OnCreate() override;
	void SetAs(PortraitState state) override;
	void SetLayerOrder(int order) override; // widgets have 0

protected:
	std::vector<engine::Visual *> Pictures() const override;

private:
	std::vector<engine::Weak<engine::Sprite>> _sprites;
	engine::Weak<engine::Object> _goodSprite, _evilSprite, _normalSprite;
	engine::Weak<engine::SortingGroup> _sortingGroup;
	bool _useAnimation = true;
};

// How screens come and go: the panel pops or slides in and out, and the scene behind it darkens. In real time, whatever
// the game's time does.
#pragma once

#include "engine/geometry.h"
#include "engine/tween.h"
#include "ui/framework/ui_base.h"

namespace engine {
class ColorBox;
class FieldValue;
}

class Graphic_PopUp final : public engine::Component, public IShowHideGraphic {
public:
	enum class PopUpAnimationType : int { None, Bounce, Slide, SlideWithRotation };
	enum class PopUpSoundType : int { None, Book, Parchment };

	void Describe(engine::Fields &fields) override;
	void OnCreate() override;
	void Show(std::function<void()> onShowComplete) override;
	void Hide(std::function<void()> onHideComplete) override;

private:
	Ref<engine::Tween> ScaleTo(float size, float seconds);
	void SlideTo(engine::Vec2 place, float rotation, engine::Ease ease, std::function<void()> onComplete);

	PopUpAnimationType _popUpAnimationType = PopUpAnimationType::Bounce;
	float _animationTime = 0.3f;
	engine::Ease _animationCurve_Open = engine::Ease::Linear, _animationCurve_Close = engine::Ease::Linear;
	engine::Vec2 _slideOffset;
	float _startRotation = 0; // degrees
	PopUpSoundType _popUpSoundType = PopUpSoundType::None;
	engine::Vec2 _originalScale, _originalAnchordPos;
};
void ReadField(const engine::FieldValue &from, Graphic_PopUp::PopUpAnimationType &to);
void ReadField(const engine::FieldValue &from, Graphic_PopUp::PopUpSoundType &to);

class Graphic_DimBackground final : public engine::Component, public IShowHideGraphic {
public:
	enum class DimAnimationType : int { None, Linear };

	void Describe(engine::Fields &fields) override;
	void OnDestroy() override; // takes the dim with it
	void Show(std::function<void()> onShowComplete) override;
	void Hide(std::function<void()> onHideComplete) override;

private:
	void FadeTo(float alpha, std::function<void()> onComplete);

	DimAnimationType _animationType = DimAnimationType::Linear;
	bool _raycastTarget = true; // keeps touches from everything behind the screen
	float _dimIntensity = 0.5f, _animationTime = 0.3f;
	bool _closesScreen = false; // when it is tapped
	float _litAbove = 0; // this much of the scene's upper edge stays bright, though out of reach as well
	engine::Weak<engine::ColorBox> _dimObject; // a sibling of the screen, behind all others
};
void ReadField(const engine::FieldValue &from, Graphic_DimBackground::DimAnimationType &to);

/*
 * Animates how a panel and the darkness behind it come and go. Both offer Show and Hide with a
 * callback for the end, which also comes when there is nothing to animate, so a caller can wait
 * for it in any case. The tweens run in real time and thus don't depend on the speed of the game.
 * A new call first completes a fade of the darkness that is still running, as does the panel's
 * Hide with its own tweens.
 */
#include "ui/framework/show_hide_graphics.h"

#include "core/sound.h"
#include "engine/fade.h"
#include "engine/template.h"
#include "engine/ui/button.h"
#include "engine/ui/graphic.h"

using engine::Animate;
using engine::Ease;

static const engine::ComponentType<Graphic_PopUp> popUpType{"Graphic_PopUp"};
static const engine::ComponentType<Graphic_DimBackground> dimType{"Graphic_DimBackground"};

// The place of the word in the list becomes the enum's value, so both must keep the same order.
void ReadField(const engine::FieldValue &from, Graphic_PopUp::PopUpAnimationType &to)
{
	to = static_cast<Graphic_PopUp::PopUpAnimationType>(
	    engine::ReadWord(from, {"None", "Bounce", "Slide", "SlideWithRotation"}));
}

void ReadField(const engine::FieldValue &from, Graphic_PopUp::PopUpSoundType &to)
{
	to = static_cast<Graphic_PopUp::PopUpSoundType>(engine::ReadWord(from, {"None", "Book", "Parchment"}));
}

void ReadField(const engine::FieldValue &from, Graphic_DimBackground::DimAnimationType &to)
{
	to = static_cast<Graphic_DimBackground::DimAnimationType>(engine::ReadWord(from, {"None", "Linear"}));
}

// Calling an empty std::function would throw.
static void Call(const std::function<void()> &callback)
{
	if(callback)
		callback();
}

// --- the panel

void Graphic_PopUp::Describe(engine::Fields &fields)
{
	fields("popUpAnimationType", _popUpAnimationType);
	fields("animationTime", _animationTime);
	fields("animationCurveOpen", _animationCurve_Open);
	fields("animationCurveClose", _animationCurve_Close);
	fields("slideOffset", _slideOffset);
	fields("startRotation", _startRotation);
	fields("popUpSoundType", _popUpSoundType);
}

// Takes the template's scale and place as the state of rest, so it has to run before an animation
// changes them.
void Graphic_PopUp::OnCreate()
{
	_originalScale = GetObject().Scale();
	_originalAnchordPos = GetObject().AnchoredPosition();
}

// The size is a factor of the original scale: 1 is at rest, whatever scale the template gave.
Ref<engine::Tween> Graphic_PopUp::ScaleTo(float size, float seconds)
{
	Ref<engine::Tween> tween = Animate(
	    *this, seconds, _originalScale * size, [](const Graphic_PopUp &self) { return self.GetObject().Scale(); },
	    [](Graphic_PopUp &self, engine::Vec2 scale) { self.GetObject().SetScale(scale); });
	tween->InRealTime();
	return tween;
}

// Turning is a second tween of the same length. The callback hangs on the move alone, so it runs
// once.
void Graphic_PopUp::SlideTo(engine::Vec2 place, float rotation, Ease ease, std::function<void()> onComplete)
{
	Animate(
	    *this, _animationTime, place, [](const Graphic_PopUp &self) { return self.GetObject().AnchoredPosition(); },
	    [](Graphic_PopUp &self, engine::Vec2 now) { self.GetObject().SetAnchoredPosition(now); })
	    ->With(ease)
	    ->InRealTime()
	    ->Then(std::move(onComplete));
	if(_popUpAnimationType == PopUpAnimationType::SlideWithRotation)
		Animate(
		    *this, _animationTime, rotation, [](const Graphic_PopUp &self) { return self.GetObject().Rotation(); },
		    [](Graphic_PopUp &self, float now) { self.GetObject().SetRotation(now); })
		    ->With(Ease::InOutQuad)
		    ->InRealTime();
}

void Graphic_PopUp::Show(std::function<void()> onShowComplete)
{
	engine::Object &panel = GetObject();
	switch(_popUpAnimationType) {
	case PopUpAnimationType::None:
		panel.SetScale(_originalScale);
		Call(onShowComplete);
		break;
	case PopUpAnimationType::Bounce:
		panel.SetScale(0);
		// Two tweens in a row: of 0.3 seconds, about 0.2 go to growing past the full size and 0.1
		// to settling. The callback waits for the second.
		ScaleTo(1.1f, _animationTime * 0.67f)->Then([this, onShowComplete] {
			ScaleTo(1, _animationTime * 0.33f)->Then(onShowComplete);
		});
		break;
	case PopUpAnimationType::Slide:
	case PopUpAnimationType::SlideWithRotation:
		panel.SetAnchoredPosition(panel.AnchoredPosition() + _slideOffset);
		if(_popUpAnimationType == PopUpAnimationType::SlideWithRotation)
			panel.SetRotation(_startRotation);
		SlideTo(_originalAnchordPos, 0, _animationCurve_Open, std::move(onShowComplete));
		break;
	}
	// Played as the movement starts, not when it ends.
	if(_popUpSoundType != PopUpSoundType::None)
		Sound_Global::Instance->Play(_popUpSoundType == PopUpSoundType::Book ? Sound_Global::UI_책열기
		                                                                     : Sound_Global::UI_양피지열기);
}

void Graphic_PopUp::Hide(std::function<void()> onHideComplete)
{
	engine::Tweens::Complete(*this); // a show that is still under way
	switch(_popUpAnimationType) {
	case PopUpAnimationType::None:
		GetObject().SetScale(0);
		Call(onHideComplete);
		break;
	case PopUpAnimationType::Bounce:
		// The opening in reverse: a short swell, then the longer shrinking to nothing.
		ScaleTo(1.1f, _animationTime * 0.33f)->Then([this, onHideComplete] {
			ScaleTo(0, _animationTime * 0.67f)->Then(onHideComplete);
		});
		break;
	case PopUpAnimationType::Slide:
	case PopUpAnimationType::SlideWithRotation:
		SlideTo(GetObject().AnchoredPosition() + _slideOffset, _startRotation, _animationCurve_Close,
		        std::move(onHideComplete));
		break;
	}
	if(_popUpSoundType != PopUpSoundType::None)
		Sound_Global::Instance->Play(_popUpSoundType == PopUpSoundType::Book ? Sound_Global::UI_책닫기
		                                                                     : Sound_Global::UI_양피지닫기);
}

// --- the darkness behind it

void Graphic_DimBackground::Describe(engine::Fields &fields)
{
	fields("animationType", _animationType);
	fields("raycastTarget", _raycastTarget);
	fields("dimIntensity", _dimIntensity);
	fields("animationTime", _animationTime);
	fields("litAbove", _litAbove);
	fields("closesScreen", _closesScreen);
}

// The darkness hangs under the parent, beside this object, and would outlive it.
void Graphic_DimBackground::OnDestroy()
{
	if(_dimObject)
		_dimObject->GetObject().Destroy();
}

// Needs an existing _dimObject. Without animation the callback runs before this returns.
void Graphic_DimBackground::FadeTo(float alpha, std::function<void()> onComplete)
{
	const engine::Color color{0, 0, 0, alpha};
	if(_animationType == DimAnimationType::None) {
		_dimObject->SetColor(color);
		return Call(onComplete);
	}
	ColorTo(*_dimObject, color, _animationTime)->With(Ease::Linear)->InRealTime()->Then(std::move(onComplete));
}

void Graphic_DimBackground::Show(std::function<void()> onShowComplete)
{
	if(_dimObject)
		engine::Tweens::Complete(*_dimObject);
	// Asked again instead of with an else: completing an earlier hide destroys the darkness, and
	// then a new one is needed.
	if(!_dimObject) {
		engine::Object &dim = engine::Object::Create("Dim", GetObject().Parent());
		// First among its siblings, so it lies behind the panel.
		dim.SetAsFirst();
		// Fills the parent but ends _litAbove short of its top: with 100 on a height of 720, the
		// lower 620 go dark.
		dim.SetFrame({{0, 0}, {1, 1}, {0.5f, 0}, {0, 0}, {0, -_litAbove}});
		_dimObject = &dim.Add<engine::ColorBox>();
		// Starts out clear, so the fade has somewhere to come from.
		_dimObject->SetColor({0, 0, 0, 0});
		_dimObject->catchesPointer = _raycastTarget;
		if(_closesScreen) {
			engine::Button &beside = dim.Add<engine::Button>();
			beside.quiet = true;
			beside.onClick.Set([this] { GetObject().Get<UI_Base>()->OnClickClose(); });
		}
		// The strip left lit gets a touch area of its own, fixed to the upper edge of the
		// darkness, so touches are caught there as well.
		if(_litAbove > 0 && _raycastTarget) {
			engine::Object &above = engine::Object::Create("Above", &dim);
			above.SetFrame({{0, 1}, {1, 1}, {0.5f, 0}, {0, 0}, {0, _litAbove}});
			above.Add<engine::TouchArea>();
		}
	}
	FadeTo(_dimIntensity, std::move(onShowComplete));
}

void Graphic_DimBackground::Hide(std::function<void()> onHideComplete)
{
	if(_dimObject)
		engine::Tweens::Complete(*_dimObject); // this may have been the end of an earlier hide
	// With nothing to fade, the caller still gets its answer.
	if(!_dimObject)
		return Call(onHideComplete);
	// Takes its own handle to the darkness that is fading, and destroys it before the callback
	// runs.
	FadeTo(0, [dim = _dimObject, onHideComplete] {
		dim->GetObject().Destroy();
		Call(onHideComplete);
	});
}

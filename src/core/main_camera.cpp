/*
 * Fits the view to the shape of the screen and runs the shakes. The static calls go to the camera
 * that last passed through OnCreate, held in _instance, and do without it when there is none.
 * Update fits the view again when the screen size changes.
 */
#include "core/main_camera.h"

#include "engine/camera.h"
#include "engine/chance.h"
#include "engine/drawing/pictures.h"
#include "engine/log.h"
#include "engine/program.h"
#include "engine/template.h"
#include "engine/tween.h"

using namespace engine;

namespace {

const ComponentType<MainCamera> type{"MainCamera"};

Weak<MainCamera> _instance;
// Lives outside the component, so that the next camera takes over the choice in OnCreate.
bool _lowGraphic = false;

}

void MainCamera::Describe(Fields &fields) { fields("defaultOrthographicSize", defaultOrthographicSize); }

void MainCamera::OnCreate()
{
	if(_instance)
		LogError("There is only one main camera in one scene allowed");
	_instance = this;
	Program::KeepScreenAwake();
	_camera = GetObject().Get<Camera>();
	if(!_camera)
		_camera = &GetObject().Add<Camera>();
	// This and the fitting write to _camera, so it has to be found or added first.
	SetGraphicOption();
	SetSizeByAspectRatio();
}

void MainCamera::Update()
{
	if(ScreenSize() != _recentSize)
		SetSizeByAspectRatio();
}

// What is 16:9 or wider sees the usual height; a higher screen sees more of it, and the same width.
void MainCamera::SetSizeByAspectRatio()
{
	constexpr float usual = 0.5625f;
	_recentSize = ScreenSize();
	const float ratio = _recentSize.y / _recentSize.x;
	// A 4:3 screen has a ratio of 0.75: 0.75 * 5.4 / 0.5625 gives 7.2. Half the width is then 7.2
	// / 0.75 = 9.6, just as 5.4 / 0.5625 is at 16:9.
	_camera->halfHeight = ratio > usual ? ratio * defaultOrthographicSize / usual : defaultOrthographicSize;
}

void MainCamera::SetGraphicOption() { _camera->postProcessing = !_lowGraphic; }

void MainCamera::OnChangeGraphicOption(bool lowGraphic)
{
	_lowGraphic = lowGraphic;
	if(_instance)
		_instance->SetGraphicOption();
}

Vec2 MainCamera::CameraWorldPosition() { return _instance ? _instance->GetObject().Position() : Vec2{}; }
float MainCamera::OrthographicSize() { return VisibleWorld().size.y / 2; }
bool MainCamera::IsFatRatio()
{
	return _instance && _instance->_camera->halfHeight > _instance->defaultOrthographicSize;
}
Vec2 MainCamera::ScreenToWorldPoint(Vec2 screenPos) { return ScreenToWorld(screenPos); }

void MainCamera::RegisterBGRectForShake(Object *shakeTarget)
{
	if(_instance)
		_instance->_bgRect = shakeTarget;
}

// --- shaking

void MainCamera::ShakeCamera()
{
	if(_instance)
		_instance->Shake();
}
void MainCamera::LargeShakeCamera()
{
	if(_instance)
		_instance->LargeShake();
}
void MainCamera::LittleShakeCamera()
{
	if(_instance)
		_instance->LittleShake();
}

// The first vertical offset lies between -0.27 and -0.45, nine times the bounds.
void MainCamera::Shake() { StartRoutine(ShakeRoutine(9, 0.03f, 0.05f)); }
void MainCamera::LargeShake() { StartRoutine(ShakeRoutine(9, 0.01f, 0.06f)); }
void MainCamera::LittleShake() { StartRoutine(ShakeRoutine(2, 0.03f, 0.05f)); }

// Up and down in turn, less and less, and back to where it stands in what carries it.
// Slow time doesn't slow it down.
Routine MainCamera::ShakeRoutine(int steps, float least, float most)
{
	constexpr float backgroundUnits = 1 / CanvasInWorld.x.x; // the background lies on a canvas
	float side = -1;
	// The last round has strength 0 and so an offset of zero, which brings everything back to its
	// place.
	for(int i = steps; i >= 0; --i, side = -side) {
		const float strength = static_cast<float>(i);
		const Vec2 offset{RandomBetween(-0.01f, 0.01f) * strength, side * RandomBetween(least, most) * strength};
		MoveLocalTo(GetObject(), offset, 0.07f)->With(Ease::Linear)->InRealTime();
		if(_bgRect)
			MoveAnchoredTo(*_bgRect, offset * -backgroundUnits, 0.07f)->With(Ease::Linear)->InRealTime();
		// Waits 0.01 seconds at strength 9 and 0.1 at 0. A move takes 0.07, so the strongest
		// swings are followed by the next before they end.
		co_await RealSeconds(0.1f - 0.01f * strength);
	}
}

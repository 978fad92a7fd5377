// The main camera of a scene: keeps the whole 16:9 layout in sight on every screen, and shakes.
// All calls are fine without a scene; then nothing is shaken.
#pragma once

#include "engine/geometry.h"
#include "engine/object.h"

namespace engine {
class Camera;
}

class MainCamera : public engine::Component {
public:
	static engine::Vec2 CameraWorldPosition();
	static float OrthographicSize(); // half the height of what is seen
	static bool IsFatRatio();        // the screen is higher than 16:9
	static engine::Vec2 ScreenToWorldPoint(engine::Vec2 screenPos);

	static void ShakeCamera();
	static void LargeShakeCamera();
	static void LittleShakeCamera();
	// Shakes along with the camera.
	static void RegisterBGRectForShake(engine::Object *shakeTarget);

	// Low graphics do without post-processing, in this scene and those to come.
	static void OnChangeGraphicOption(bool lowGraphic);

	void Shake();
	void LargeShake();
	void LittleShake();

	void Describe(engine::Fields &fields) override;
	void OnCreate() override;
	void Update() override;

private:
	engine::Routine ShakeRoutine(int steps, float least, float most);
	void SetGraphicOption();
	void SetSizeByAspectRatio();

	float defaultOrthographicSize = 5.4f;
	engine::Weak<engine::Camera> _camera;
	engine::Weak<engine::Object> _bgRect;
	engine::Vec2 _recentSize; // of the screen, when the view was fitted to it
};

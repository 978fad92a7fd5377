// What is seen of the world, and where a point of the screen lies in it.
// Points of the screen are pixels from the lower left corner, y up, as the painter and the pointer count them.
#pragma once

#include "engine/visual.h"

namespace engine {

// Looks at the place of its object. The last one that was created is the main camera, until it is gone.
class Camera : public Component {
public:
	void Describe(Fields &fields) override;
	void OnCreate() override;

	static Camera *Main(); // null where a scene has none

	float halfHeight = 5.4f; // of what it sees, in units of the world
	// What is done to the picture of the world before the canvas comes on top: soft dark edges, and no colours where
	// the grayscale is 1.
	bool postProcessing = true;
	float grayscale = 0;
};

// As the main camera sees it now; without one, as a camera would that was never touched.
Affine ViewOfWorld(); // from the world to the screen
Vec2 ScreenToWorld(Vec2 screen);
Vec2 WorldToScreen(Vec2 world);
Box VisibleWorld();

Vec2 ScreenSize();               // in pixels
void SetScreenSize(Vec2 pixels); // by the frame loop

// A sheet for widgets, as large as what the camera sees: 1280 by 720 units, more where the screen has room for it.
// It lies in the world, right before the camera, and goes along with it.
class Canvas : public Component {
public:
	Canvas() : Component(Role::Canvas) {}
	void Describe(Fields &fields) override;
	void OnEnable() override;
	void LateUpdate() override;
	void Fit(); // to the camera, at once

	Layer layer = Layer::Canvas;
	int order = 0;
	// One that stays where it was put in the world, with the size that its frame says.
	bool inWorld = false;
};

}

/*
 * Holds the one main camera and the one screen size, and derives from them how world and screen
 * map onto each other. The conversions and the visible box share ViewOfWorld, so they agree. A
 * canvas outside the world fits itself to that box when enabled and at each LateUpdate.
 */
#include "engine/camera.h"

#include "engine/drawing/pictures.h"
#include "engine/template.h"

#include <algorithm>

namespace engine {

namespace {

const ComponentType<Camera> cameraType{"Camera"};
const ComponentType<Canvas> canvasType{"Canvas"};

Weak<Camera> mainCamera;
Vec2 screenSize{1280, 720};

Vec2 ViewedFrom() { return mainCamera ? mainCamera->GetObject().Position() : Vec2{}; }

}

void Camera::Describe(Fields &fields)
{
	fields("halfHeight", halfHeight);
	fields("postProcessing", postProcessing);
	fields("grayscale", grayscale);
}

void Camera::OnCreate() { mainCamera = this; }
Camera *Camera::Main() { return mainCamera; }

Affine ViewOfWorld()
{
	// The screen's height shows twice halfHeight: 720 pixels over 10.8 units make about 66.7
	// pixels a unit.
	const float scale = screenSize.y / (2 * (mainCamera ? mainCamera->halfHeight : 5.4f));
	return {{scale, 0}, {0, scale}, screenSize * 0.5f - ViewedFrom() * scale};
}

Vec2 ScreenToWorld(Vec2 screen) { return ViewOfWorld().Inverse() * screen; }
Vec2 WorldToScreen(Vec2 world) { return ViewOfWorld() * world; }

Box VisibleWorld()
{
	const Affine back = ViewOfWorld().Inverse();
	return {back.origin, back.Direction(screenSize)};
}

Vec2 ScreenSize() { return screenSize; }
// A height of 0 would give a scale of 0, which has no inverse.
void SetScreenSize(Vec2 pixels) { screenSize = {std::max(pixels.x, 1.f), std::max(pixels.y, 1.f)}; }

// --- canvas

void Canvas::Describe(Fields &fields)
{
	fields("layer", layer);
	fields("order", order);
	fields("inWorld", inWorld);
}

void Canvas::OnEnable() { Fit(); }
void Canvas::LateUpdate() { Fit(); }

// Changes only what has to change: everything below is placed anew after that.
void Canvas::Fit()
{
	Object &object = GetObject();
	const Vec2 unit{CanvasInWorld.x.x, CanvasInWorld.y.y};
	if(object.Scale() != unit)
		object.SetScale(unit);
	if(inWorld)
		return;
	const Frame *frame = object.GetFrame();
	const Vec2 size = VisibleWorld().size / unit.x, middle = ViewedFrom();
	if(!frame || frame->size != size) {
		Frame fitted;
		fitted.size = size;
		object.SetFrame(fitted);
	}
	// The length is squared, so moves below 0.00001 units are ignored and rounding alone causes no
	// new layout.
	if((object.Position() - middle).SquaredLength() > 1e-10f)
		object.SetPosition(middle);
}

}

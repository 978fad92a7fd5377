// What can be seen of a scene object, and what its visuals take over from the objects above them.
#pragma once

#include "engine/drawing/painter.h"
#include "engine/object.h"

namespace engine {

// From back to front. Everything without a sorting group of its own lies on World, or on Canvas below a canvas.
enum class Layer : unsigned char { Background, World, Figures, Effects, Canvas, OverCanvas, Top };

// A component that draws something at the place of its object, in the object's own coordinates.
class Visual : public Component {
public:
	Color color;
	int order = 0; // among the visuals of its sorting group; equal ones are drawn in the order of the tree

	// The paint's tint holds the colour, the opacity of the groups above and the light of the layer.
	virtual void Draw(Painter &painter, const Paint &paint) const = 0;

	Color GetColor() const { return color; }
	void SetColor(Color value) { color = value; }
	float GetAlpha() const { return color.a; }
	void SetAlpha(float value) { color.a = value; }
};

// Everything below it is sorted as one thing.
class SortingGroup : public Component {
public:
	void Describe(Fields &fields) override;
	Layer layer = Layer::World;
	int order = 0;
};

// Everything below it fades together, and can be made deaf to the pointer.
class OpacityGroup : public Component {
public:
	void Describe(Fields &fields) override;
	float GetOpacity() const { return opacity; }
	void SetOpacity(float value) { opacity = value; }
	float opacity = 1;
	bool interactable = true, blocksPointer = true;
};

// Everything below it shows only inside the box of this object.
class Mask : public Component {};

// Coloured light: whatever lies on the layer is multiplied by it. White is plain daylight.
void SetLight(Layer layer, Color light);
Color GetLight(Layer layer);

// Draws all active visuals of the stage as the camera sees them (camera.h). The list is made anew each frame.
void DrawStage(Painter &painter);

}

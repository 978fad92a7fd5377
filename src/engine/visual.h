// What can be seen of a scene object, and what its visuals take over from the objects above them.
#pragma once

#include "engine/drawing/painter.h"
#include "engine/object.h"

#include <functional>
#include <optional>
#include <vector>

namespace engine {

class FieldValue;

// From back to front. Widgets lie on Canvas, everything else on World, unless a canvas or sorting group above them
// names another layer.
enum class Layer : unsigned char { Background, World, Figures, Effects, Canvas, Top };
void ReadField(const FieldValue &from, Layer &to); // by the names above
void ReadField(const FieldValue &from, std::vector<Layer> &to);

// A component that draws something at the place of its object, in the object's own coordinates.
class Visual : public Component {
public:
	Visual() : Component(Role::Visual) {}
	void Describe(Fields &fields) override; // "color" and "order"; those who add fields call it, too

	// The paint's tint holds the colour, the opacity of the groups above and the light of the layer.
	virtual void Draw(Painter &painter, const Paint &paint) const = 0;

	Color GetColor() const { return color; }
	void SetColor(Color value) { color = value; }
	float GetAlpha() const { return color.a; }
	void SetAlpha(float value) { color.a = value; }

	Color color;
	int order = 0; // within its sorting group; equal ones are drawn in the order of the tree
};

// Everything below it is sorted as one thing: among what surrounds it or, with a layer of its own, on that layer.
class SortingGroup : public Component {
public:
	SortingGroup() : Component(Role::Group) {}
	void Describe(Fields &fields) override;

	std::optional<Layer> layer;
	int order = 0;
};

// Everything below it fades together, and can be made deaf to the pointer.
class OpacityGroup : public Component {
public:
	OpacityGroup() : Component(Role::Opacity) {}
	void Describe(Fields &fields) override;
	float GetOpacity() const { return opacity; }
	void SetOpacity(float value) { opacity = value; }

	float opacity = 1;
	bool interactable = true, blocksPointer = true;
};

// Everything below it takes its colour.
class Tint : public Component {
public:
	Tint() : Component(Role::Tint) {}
	void Describe(Fields &fields) override;
	Color GetColor() const { return color; }
	void SetColor(Color value) { color = value; }

	Color color;
};

// Everything below it shows only inside the box of this object.
class Mask : public Component {
public:
	Mask() : Component(Role::Mask) {}
};

// Coloured light on some layers: whatever lies there is multiplied by it, and by every other light of the layer.
class Light : public Component {
public:
	Light() : Component(Role::Light) {}
	void Describe(Fields &fields) override;
	Color GetColor() const { return color; }
	void SetColor(Color value) { color = value; }

	Color color;
	std::vector<Layer> layers{Layer::Background, Layer::World, Layer::Figures};
};

// Draws all active visuals of the stage as the main camera sees them.
void DrawStage(Painter &painter);

// What shows at each of these points of the screen, from front to back, as far as it counts.
std::vector<std::vector<Visual *>> VisualsAt(const std::vector<Vec2> &screens,
                                             const std::function<bool(const Visual &)> &counts);

}

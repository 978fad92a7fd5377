/*
 * Gathers the enabled visuals of the active objects into sorted lists, then walks these either to
 * paint the stage or to find what lies under points of the screen. Collect goes down the tree and
 * hands each child a copy of the layer, tint, mask and list that hold there. A sorting group or
 * canvas opens a list of its own and leaves an entry for it in another, so FromBack meets it as
 * one thing. Drawing and finding share this order, so what is found in front is also painted last.
 * The lists are static: while one DrawList lives, no second may be made.
 */
#include "engine/visual.h"

#include "engine/camera.h"
#include "engine/failure.h"
#include "engine/stage.h"
#include "engine/template.h"

#include <algorithm>
#include <array>
#include <iterator>

namespace engine {

namespace {

const ComponentType<SortingGroup> groupType{"SortingGroup"};
const ComponentType<OpacityGroup> opacityType{"OpacityGroup"};
const ComponentType<Tint> tintType{"Tint"};
const ComponentType<Mask> maskType{"Mask"};
const ComponentType<Light> lightType{"Light"};

// Must keep the order of the enumeration Layer, since a place in here is cast straight to a Layer.
constexpr const char *layerNames[] = {"Background", "World", "Figures", "Effects", "Canvas", "Top"};
constexpr int layerCount = std::size(layerNames);

Layer FindLayer(const FieldValue &from, const std::string &name)
{
	const auto found = std::find(std::begin(layerNames), std::end(layerNames), name);
	if(found == std::end(layerNames))
		from.Fail("there is no layer \"" + name + "\"");
	return static_cast<Layer>(found - std::begin(layerNames));
}

// What an object takes over from those above it.
struct Inherited {
	int sheaf; // where its visuals are sorted
	Layer layer;
	Color tint;
	int mask; // the innermost one, -1 for none
};

// A visual, or a sorting group with all that lies in it.
struct Entry {
	int order;
	// Null for a group; only then is sheaf followed.
	Visual *visual;
	int sheaf; // of the group
	Inherited inherited;
};

struct MaskPlace {
	const Object *object;
	int outer;
};

// Everything that is to be drawn, sorted. Kept from frame to frame so that its lists keep their memory.
class DrawList {
public:
	DrawList()
	{
		used = layerCount;
		if(sheaves.empty())
			sheaves.resize(layerCount);
		light.fill({1, 1, 1, 1});
		masks.clear();
		// Starts at the parent of the scene root, so what hangs beside the scene is collected too.
		// Without a group above it, a visual lands on World.
		Collect(*Stage::SceneRoot().Parent(), {static_cast<int>(Layer::World), Layer::World, {}, -1});
		for(int i = 0; i < used; ++i)
			if(const auto before = [](const Entry &a, const Entry &b) { return a.order < b.order; };
			   !std::is_sorted(sheaves[i].begin(), sheaves[i].end(), before))
				std::stable_sort(sheaves[i].begin(), sheaves[i].end(), before);
	}
	// The next DrawList counts on empty lists: Group takes old ones into use again without
	// clearing them.
	~DrawList()
	{
		for(int i = 0; i < used; ++i)
			sheaves[i].clear();
	}

	template <class Call> void FromBack(Layer layer, Call &call) const { FromBack(static_cast<int>(layer), call); }

	Color LightOf(Layer layer) const { return light[static_cast<int>(layer)]; }
	MaskPlace MaskOf(int mask) const { return masks[mask]; }

private:
	template <class Call> void FromBack(int sheaf, Call &call) const
	{
		for(const Entry &entry : sheaves[sheaf]) {
			if(entry.visual)
				call(*entry.visual, entry.inherited);
			else
				FromBack(entry.sheaf, call);
		}
	}

	void Group(Inherited &here, const std::optional<Layer> &layer, int order)
	{
		if(layer)
			here.layer = *layer;
		if(used == static_cast<int>(sheaves.size()))
			sheaves.emplace_back();
		// With a layer of its own the entry goes to that layer's list, else to the one around it.
		// The first group of a frame, lying on World, puts an entry for list 6 into list 1; what
		// follows is then collected into list 6, and used becomes 7.
		sheaves[layer ? static_cast<int>(*layer) : here.sheaf].push_back({order, nullptr, used, here});
		here.sheaf = used++;
	}

	void Collect(const Object &object, Inherited here)
	{
		for(const auto &component : object.Components()) {
			// Visuals wait for the second loop, so a group, tint or mask also holds for those on
			// its own object, whatever the order of the components. The comparison needs the roles
			// handled below to come after Visual in their enumeration.
			if(component->role <= Component::Role::Visual || !component->IsEnabled())
				continue;
			switch(component->role) {
			case Component::Role::Group: {
				const auto &group = static_cast<const SortingGroup &>(*component);
				Group(here, group.layer, group.order);
				break;
			}
			case Component::Role::Canvas: {
				auto &canvas = static_cast<Canvas &>(*component);
				canvas.Fit();
				Group(here, canvas.layer, canvas.order);
				break;
			}
			case Component::Role::Opacity:
				// Nested groups multiply: 0.5 within 0.5 leaves 0.25.
				here.tint.a *= static_cast<const OpacityGroup &>(*component).opacity;
				break;
			case Component::Role::Tint:
				here.tint = here.tint * static_cast<const Tint &>(*component).color;
				break;
			case Component::Role::Mask:
				masks.push_back({&object, here.mask});
				here.mask = static_cast<int>(masks.size()) - 1;
				break;
			case Component::Role::Light:
				// Light is not handed down the tree but gathered for each layer, so it is complete
				// only after the whole tree has been walked. Its alpha is put back to 1 so that
				// light never makes anything transparent.
				for(const Layer layer : static_cast<const Light &>(*component).layers) {
					Color &all = light[static_cast<int>(layer)];
					all = (all * static_cast<const Light &>(*component).color).WithAlpha(1);
				}
				break;
			default:
				break;
			}
		}
		for(const auto &component : object.Components())
			if(component->role == Component::Role::Visual && component->IsEnabled()) {
				auto &visual = static_cast<Visual &>(*component);
				sheaves[here.sheaf].push_back({visual.order, &visual, 0, here});
			}
		for(const auto &child : object.Children())
			if(child->IsActive() && !child->IsOver())
				Collect(*child, here);
	}

	static inline std::vector<std::vector<Entry>> sheaves; // one for each layer, then one for each group
	static inline std::vector<MaskPlace> masks;
	int used;
	std::array<Color, layerCount> light;
};

// Boxes that do not meet give a size of 0, not a negative one: spans 0 to 10 and 20 to 30 have min
// 20 and max 10, so the width is 0.
Box Common(const Box &a, const Box &b)
{
	const Vec2 min{std::max(a.min.x, b.min.x), std::max(a.min.y, b.min.y)};
	const Vec2 max{std::min(a.Max().x, b.Max().x), std::min(a.Max().y, b.Max().y)};
	return {min, {std::max(0.f, max.x - min.x), std::max(0.f, max.y - min.y)}};
}

// Soft dark edges draw the eye to the middle.
void DarkenEdges(Painter &painter)
{
	const Box seen = VisibleWorld();
	const Color clear{0, 0, 0, 0}, dark{0, 0, 0, 0.2f};
	const float deep = seen.size.y * 0.22f;
	// Each band starts in a corner and is turned so that its dark side lies along the edge and it
	// fades inward. All four are equally deep, 2.2 for a view 10 high.
	painter.FillGradient({{}, {seen.size.x, deep}}, Affine::From(seen.min, 0, {1, 1}), dark, clear);
	painter.FillGradient({{}, {seen.size.x, deep}}, Affine::From(seen.Max(), 180, {1, 1}), dark, clear);
	painter.FillGradient({{}, {seen.size.y, deep}}, Affine::From(seen.min + Vec2{0, seen.size.y}, -90, {1, 1}), dark,
	                     clear);
	painter.FillGradient({{}, {seen.size.y, deep}}, Affine::From(seen.min + Vec2{seen.size.x, 0}, 90, {1, 1}), dark,
	                     clear);
}

}

void ReadField(const FieldValue &from, Layer &to) { to = FindLayer(from, from.Text()); }

void ReadField(const FieldValue &from, std::vector<Layer> &to)
{
	// Read aside first, so that the names replace the former layers instead of joining them.
	std::vector<Layer> layers;
	for(const std::string &name : from.List())
		layers.push_back(FindLayer(from, name));
	to = std::move(layers);
}

void Visual::Describe(Fields &fields)
{
	fields("color", color);
	fields("order", order);
}

void SortingGroup::Describe(Fields &fields)
{
	fields("layer", layer);
	fields("order", order);
}

void OpacityGroup::Describe(Fields &fields)
{
	fields("opacity", opacity);
	fields("interactable", interactable);
	fields("blocksPointer", blocksPointer);
}

void Tint::Describe(Fields &fields) { fields("color", color); }

void Light::Describe(Fields &fields)
{
	fields("color", color);
	fields("layers", layers);
}

void DrawStage(Painter &painter)
{
	const DrawList list;
	painter.SetView(ViewOfWorld());
	int mask = -1;
	const auto draw = [&](const Visual &visual, const Inherited &from) {
		const Color tint = visual.color * from.tint * list.LightOf(from.layer);
		if(tint.a <= 0)
			return;
		// The clip is worked out anew only where the mask differs from that of the visual drawn
		// before.
		if(from.mask != mask) {
			mask = from.mask;
			painter.ClearClip();
			if(mask >= 0) {
				Box clip{{}, painter.Size()};
				// Goes outward from the innermost mask until -1, so that nested masks leave only
				// what all of them share.
				for(int each = mask; each >= 0; each = list.MaskOf(each).outer) {
					const Object &object = *list.MaskOf(each).object;
					clip = Common(clip, painter.PixelsOf(object.Area(), object.World()));
				}
				painter.SetClip(clip);
			}
		}
		Guarded([&] { visual.Draw(painter, {.tint = tint}); });
	};
	for(int i = 0; i < layerCount; ++i) {
		// The effects of the camera come after Effects and before Canvas, so they touch the four
		// layers behind and leave Canvas and Top as they are. The clip has to go first, or they
		// would reach only part of the picture; mask is reset with it, else a following visual
		// under the same mask would be drawn unclipped.
		if(static_cast<Layer>(i) == Layer::Canvas) {
			painter.ClearClip();
			mask = -1;
			const Camera *camera = Camera::Main();
			if(camera && camera->postProcessing) {
				DarkenEdges(painter);
				if(camera->grayscale > 0)
					painter.Grayscale(camera->grayscale);
			}
		}
		list.FromBack(static_cast<Layer>(i), draw);
	}
	painter.ClearClip();
}

std::vector<std::vector<Visual *>> VisualsAt(const std::vector<Vec2> &screens,
                                             const std::function<bool(const Visual &)> &counts)
{
	const DrawList list;
	std::vector<Vec2> points;
	for(const Vec2 screen : screens)
		points.push_back(ScreenToWorld(screen));
	std::vector<std::vector<Visual *>> all(points.size());
	const auto isUnmasked = [&](int mask, Vec2 point) {
		for(; mask >= 0; mask = list.MaskOf(mask).outer) {
			const Object &object = *list.MaskOf(mask).object;
			if(!object.Area().Contains(object.World().Inverse() * point))
				return false;
		}
		return true;
	};
	const auto look = [&](Visual &visual, const Inherited &from) {
		const Affine &world = visual.GetObject().World();
		// An object scaled to nothing has no inverse and covers no point.
		if(world.Determinant() == 0)
			return;
		const Affine inside = world.Inverse();
		const Box area = visual.GetObject().Area();
		// The tint is not looked at, so a wholly transparent visual is found too unless counts
		// refuses it. counts comes last and is asked once for each point that hits.
		for(std::size_t i = 0; i < points.size(); ++i)
			if(area.Contains(inside * points[i]) && isUnmasked(from.mask, points[i]) && counts(visual))
				all[i].push_back(&visual);
	};
	for(int i = 0; i < layerCount; ++i)
		list.FromBack(static_cast<Layer>(i), look);
	// They were gathered from back to front.
	for(std::vector<Visual *> &each : all)
		std::reverse(each.begin(), each.end());
	return all;
}

}

/*
 * Keeps the tree of objects, passes activity down to the components' steps and works out places on
 * demand. A change of place only clears a flag down the branch, and the next reader computes each
 * object after its parent. A change of activity acts at once: Refresh compares objects and
 * components with what the tree says and calls steps for the differences. Destroy ends the lives
 * of a whole branch and hands it to the stage; Retire runs the last steps.
 */
#include "engine/object.h"

#include "engine/failure.h"
#include "engine/if_alive.h"
#include "engine/stage.h"

#include <algorithm>

namespace engine {

Object &Object::Create(std::string name, Object *parent)
{
	Object &above = parent ? *parent : Stage::SceneRoot();
	above.children.emplace_back(new Object(std::move(name)));
	Object &object = *above.children.back();
	// The parent must be set before Refresh, which reads the parent's activity.
	object.parent = &above;
	object.Refresh();
	return object;
}

Object::~Object()
{
	EndLife();
	components.clear();
	children.clear();
}

// --- the tree

void Object::SetParent(Object *newParent, bool keepWorldPlace)
{
	Object &above = newParent ? *newParent : Stage::SceneRoot();
	// Checked before anything is changed, so a refused move leaves the tree as it was.
	for(const Object *each = &above; each; each = each->parent)
		if(each == this)
			throw std::logic_error("an object can't stand below itself: " + name);
	// Read before the move, because Moved makes the old place stale.
	const Vec2 position = Position();
	const Affine before = World();

	auto &siblings = parent->children;
	const auto self =
	    std::find_if(siblings.begin(), siblings.end(), [this](const auto &each) { return each.get() == this; });
	// Ownership is taken out first; erasing the entry while it still owned the object would
	// destroy it. Under the same parent the object simply becomes the last child.
	std::unique_ptr<Object> owned = std::move(*self);
	siblings.erase(self);
	above.children.push_back(std::move(owned));
	parent = &above;
	Moved();
	if(keepWorldPlace) {
		const Affine local = above.World().Inverse() * before;
		// Turn and width come from the x axis, height from the area, so a mirrored object gets a
		// negative y scale. Axes (0, 2) and (-3, 0) give 90 degrees and scale (2, 3). Shear can't
		// be kept, and the floor avoids a division by zero.
		rotation = std::atan2(local.x.y, local.x.x) * 57.29577951308232f;
		scale = {local.x.Length(), local.Determinant() / std::max(local.x.Length(), 1e-12f)};
		SetPosition(position);
	}
	Refresh();
}

int Object::SiblingIndex() const
{
	const auto &siblings = parent->children;
	return static_cast<int>(
	    std::find_if(siblings.begin(), siblings.end(), [this](const auto &each) { return each.get() == this; }) -
	    siblings.begin());
}

void Object::SetSiblingIndex(int index)
{
	auto &siblings = parent->children;
	const auto from = siblings.begin() + SiblingIndex();
	const auto to = siblings.begin() + std::clamp<int>(index, 0, static_cast<int>(siblings.size()) - 1);
	// Only the stretch between both places shifts: moving A to index 2 in A B C D turns A B C into
	// B C A, and D stays.
	if(from < to)
		std::rotate(from, from + 1, to + 1);
	else
		std::rotate(to, from, from + 1);
}

void Object::SetAsLast() { SetSiblingIndex(static_cast<int>(parent->children.size()) - 1); }

Object *Object::Find(std::string_view path)
{
	Object *here = this;
	// Each round takes one name off the path. A missing child or a step above the root makes here
	// null and ends the search.
	while(here && !path.empty()) {
		const std::size_t slash = path.find('/');
		const std::string_view step = path.substr(0, slash);
		path = slash == std::string_view::npos ? std::string_view() : path.substr(slash + 1);
		if(step == "..") {
			here = here->parent;
			continue;
		}
		Object *next = nullptr;
		for(const auto &child : here->children)
			if(child->name == step && !child->IsOver()) {
				next = child.get();
				break;
			}
		here = next;
	}
	return here;
}

Object *Object::FindBelow(std::string_view path)
{
	const std::size_t slash = path.find('/');
	const std::string_view name = path.substr(0, slash);
	// Searched row by row, so a shallow match wins over a deep one. The first match is final: if
	// the rest of the path fails below it, the answer is null.
	std::vector<Object *> row{this};
	while(!row.empty()) {
		std::vector<Object *> next;
		for(const Object *each : row)
			for(const auto &child : each->children) {
				if(child->name == name && !child->IsOver())
					return slash == path.npos ? child.get() : child->Find(path.substr(slash + 1));
				next.push_back(child.get());
			}
		row = std::move(next);
	}
	return nullptr;
}

void Object::EndLives()
{
	EndLife();
	for(const auto &component : components)
		component->EndLife();
	for(const auto &child : children)
		child->EndLives();
}

void Object::Destroy()
{
	// A second call does nothing, so the object is buried once.
	if(IsOver())
		return;
	EndLives();
	Stage::Bury(*this);
}

void Object::DestroyAfter(float seconds)
{
	Stage::After(seconds, IfAlive(this, [this] { Destroy(); }));
}

void Object::KeepAcrossScenes() { SetParent(&Stage::KeptRoot(), true); }

void Object::Retire()
{
	// Walked by index, since a step may add to the list while it runs.
	for(std::size_t i = 0; i < children.size(); ++i)
		children[i]->Retire();
	// With this off, Refresh disables the components and ends their routines. OnDestroy then goes
	// only to those that had their OnCreate.
	active = false;
	for(std::size_t i = 0; i < components.size(); ++i) {
		Component &component = *components[i];
		component.Refresh();
		if(component.created)
			Guarded([&component] { component.OnDestroy(); });
	}
}

// --- activity

void Object::SetActive(bool on)
{
	activeSelf = on;
	Refresh();
}

// A step may hide or show this object, or add to it: the state is read again after each.
void Object::Refresh()
{
	if(!built || IsOver())
		return;
	// Without a parent this comes out false.
	active = activeSelf && parent && parent->active;
	for(std::size_t i = 0; i < components.size(); ++i)
		components[i]->Refresh();
	// A child may move elsewhere in its first step; the next one then stands in its place.
	for(std::size_t i = 0; i < children.size();) {
		Object *child = children[i].get();
		// A child whose state already fits is skipped with its whole branch.
		if(child->active != (child->activeSelf && active))
			child->Refresh();
		if(i < children.size() && children[i].get() == child)
			++i;
	}
}

// --- place

void Object::Moved()
{
	// Place settles parents first, so nothing below an unplaced object is placed and the walk can
	// stop here.
	if(!placed)
		return;
	placed = false;
	for(const auto &child : children)
		child->Moved();
}

void Object::Place() const
{
	if(placed)
		return;
	const Affine *above = nullptr;
	if(parent) {
		parent->Place();
		above = &parent->world;
	}
	// In a parent 200 wide, anchors 0 and 1 with a size of -20 make a width of 180.
	if(frame)
		size = frame->size + (parent ? parent->size * (frame->anchorMax - frame->anchorMin) : Vec2{});
	const Affine local = Affine::From(frame ? AnchorPoint() + frame->position : localPosition, rotation, scale);
	world = above ? *above * local : local;
	placed = true;
}

Vec2 Object::AnchorPoint() const
{
	// The parent's box is counted from its own pivot. If it is 200 wide with pivot 0.5, it starts
	// at -100; anchors 0 and 1 with pivot 0.25 then give -50.
	const Box box = parent ? parent->Area() : Box{};
	const Vec2 at{Lerp(frame->anchorMin.x, frame->anchorMax.x, frame->pivot.x),
	              Lerp(frame->anchorMin.y, frame->anchorMax.y, frame->pivot.y)};
	return box.min + box.size * at;
}

const Affine &Object::World() const
{
	Place();
	return world;
}

Vec2 Object::LocalPosition() const { return frame ? AnchorPoint() + frame->position : localPosition; }

void Object::SetLocalPosition(Vec2 position)
{
	if(frame)
		frame->position = position - AnchorPoint();
	else
		localPosition = position;
	Moved();
}

void Object::SetPosition(Vec2 position) { SetLocalPosition(parent ? parent->World().Inverse() * position : position); }

void Object::SetRotation(float degrees)
{
	rotation = degrees;
	Moved();
}

void Object::SetScale(Vec2 value)
{
	scale = value;
	Moved();
}

void Object::SetFrame(const Frame &value)
{
	// An equal frame leaves the places of the whole branch valid.
	if(frame && *frame == value)
		return;
	frame = std::make_unique<Frame>(value);
	Moved();
}

void Object::SetAnchoredPosition(Vec2 position)
{
	(frame ? frame->position : localPosition) = position;
	Moved();
}

Box Object::Area() const
{
	if(!frame)
		return {};
	Place();
	return {-(frame->pivot * size), size};
}

void Object::SetSize(Vec2 value)
{
	// What the anchors span is the present size less the frame's own. With 200 spanned, asking for
	// 150 stores -50. An object without a frame gets one here, and its localPosition is no longer
	// read.
	const Vec2 spanned = Area().size - (frame ? frame->size : Vec2{});
	Frame changed = frame ? *frame : Frame{};
	changed.size = value - spanned;
	SetFrame(changed);
}

// --- components

Component &Object::Adopt(std::unique_ptr<Component> component)
{
	component->object = this;
	components.push_back(std::move(component));
	// Already in the list when Refresh runs, so OnCreate can find it through Get.
	Component &added = *components.back();
	if(built)
		added.Refresh();
	return added;
}

Component::~Component() = default;

void Component::SetEnabled(bool value)
{
	enabled = value;
	if(object->built)
		Refresh();
}

void Component::Refresh()
{
	if(object->active && !created && !IsOver()) {
		// Set before the call, so a Refresh from inside OnCreate doesn't run it again. A disabled
		// component gets this step too.
		created = true;
		Guarded([this] { OnCreate(); });
	}
	// Worked out only after OnCreate, which may have hidden the object or switched the component
	// off.
	const bool should = object->active && enabled && !object->IsOver();
	if(should != on) {
		on = should;
		if(on) {
			Stage::Register(*this);
			Guarded([this] { OnEnable(); });
		} else {
			Stage::Unregister(*this);
			Guarded([this] { OnDisable(); });
		}
	}
	// A component that is merely switched off keeps its routines; a hidden object ends them.
	if(hasRoutines && !object->active) {
		hasRoutines = false;
		Routines::StopAll(*this);
	}
}

RoutineHandle Component::StartRoutine(Routine routine)
{
	if(!object->active) {
		LogError("a routine can't run on a hidden object: " + object->Name());
		return nullptr;
	}
	// Set before the start, because the routine's first step runs inside that call.
	hasRoutines = true;
	return Routines::Start(std::move(routine), this);
}

}

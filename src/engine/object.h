// Scene objects: a tree of named places that carry components.
// Created with Object::Create or from a template (template.h); owned by their parent, looked at through Weak.
#pragma once

#include "engine/geometry.h"
#include "engine/life.h"
#include "engine/routine.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class ChildLink;
class Component;
class Fields;
class Object;

// How an object sits in the box of its parent, in units of the canvas. The anchors are points of the parent's box
// from (0, 0) lower left to (1, 1) upper right; where they lie apart, the object stretches with its parent.
struct Frame {
	Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};
	Vec2 pivot{0.5f, 0.5f}; // the point of its own box that the object is placed and turned by
	Vec2 position;          // from the anchors to the pivot
	Vec2 size;              // added to what the anchors span

	bool operator==(const Frame &) const = default;
};

class Object final : public Mortal {
public:
	// Without a parent the object stands at the top of the current scene.
	static Object &Create(std::string name, Object *parent = nullptr);

	const std::string &Name() const { return name; }

	// --- the tree
	Object *Parent() const { return parent; }
	const std::vector<std::unique_ptr<Object>> &Children() const { return children; }
	void SetParent(Object *newParent, bool keepWorldPlace = false);
	int SiblingIndex() const;
	void SetSiblingIndex(int index); // beyond the end is last
	void SetAsFirst() { SetSiblingIndex(0); }
	void SetAsLast();
	Object *Find(std::string_view path); // "Graphic/Pivot" from here; "" is this object, ".." its parent
	Object *
	FindBelow(std::string_view path); // the same, but the first name may stand anywhere below; the nearest counts
	// Gone at the end of this frame, with everything below it; handles read as null at once.
	void Destroy();
	void DestroyAfter(float seconds); // of game time
	// Scene loads leave this object alone from now on.
	void KeepAcrossScenes();

	// --- activity: an object acts and shows only while it and all above it are active
	bool IsActiveSelf() const { return activeSelf; }
	bool IsActive() const { return active; }
	void SetActive(bool on);

	// --- place
	Vec2 LocalPosition() const;
	void SetLocalPosition(Vec2 position);
	Vec2 Position() const { return World().origin; } // in the world
	void SetPosition(Vec2 position);
	float Rotation() const { return rotation; }
	void SetRotation(float degrees);
	Vec2 Scale() const { return scale; }
	void SetScale(Vec2 value);
	void SetScale(float uniform) { SetScale(Vec2{uniform, uniform}); }
	const Affine &World() const;

	// --- box, for everything that lies on a canvas
	const Frame *GetFrame() const { return frame.get(); }
	void SetFrame(const Frame &value);
	Vec2 AnchoredPosition() const { return frame ? frame->position : localPosition; }
	void SetAnchoredPosition(Vec2 position);
	Box Area() const;        // the object's own box in its own coordinates
	void SetSize(Vec2 size); // of the box as it is now, whatever the anchors span

	// --- components
	template <class T, class... Args> T &Add(Args &&...args);
	template <class T> T *Get() const;
	template <class T> std::vector<T *> GetAll() const;
	template <class T> T *GetBelow(bool alsoInactive = false) const; // here or below, first in tree order
	template <class T> std::vector<T *> GetAllBelow(bool alsoInactive = false) const;
	const std::vector<std::unique_ptr<Component>> &Components() const { return components; }
	Component &Adopt(std::unique_ptr<Component> component); // used by Add and by templates

	~Object();

private:
	friend class Stage;
	friend class Component;
	friend class Builder;
	explicit Object(std::string name) : name(std::move(name)) {}

	void Refresh(); // brings activity in line with the tree, calling the components' steps
	void Moved();   // places of this object and all below are worked out anew when next read
	void Place() const;
	void EndLives();
	void Retire();            // the last steps of the components, children first
	Vec2 AnchorPoint() const; // where position is counted from, in the parent's coordinates

	std::string name;
	Object *parent = nullptr;
	std::vector<std::unique_ptr<Object>> children;
	std::vector<std::unique_ptr<Component>> components;
	std::unique_ptr<Frame> frame;
	bool activeSelf = true, active = false, built = true;

	Vec2 localPosition, scale{1, 1};
	float rotation = 0;
	mutable bool placed = false;
	mutable Vec2 size; // of the box, worked out with the place
	mutable Affine world;
};

// A part of a scene object. The engine calls the steps; a component overrides those it needs, as public members.
class Component : public Mortal {
public:
	// What drawing looks for when it walks the tree, see visual.h.
	enum class Role : unsigned char { None, Visual, Group, Opacity, Tint, Mask, Canvas, Light };

	const Role role;

	explicit Component(Role role = Role::None) : role(role) {}
	virtual ~Component();

	Object &GetObject() const { return *object; }
	bool IsEnabled() const { return enabled; }
	void SetEnabled(bool on);
	bool IsActive() const { return enabled && object->IsActive(); }

	// Runs until its end, or until this object is hidden or destroyed.
	RoutineHandle StartRoutine(Routine routine);

	// Names what a template may set, see template.h.
	virtual void Describe(Fields &) {}

	virtual void OnCreate() {} // once, as soon as the object is active for the first time, inside the call that does it
	virtual void OnEnable() {} // each time it becomes active
	virtual void OnStart() {}  // once, before its first frame
	virtual void Update() {}
	virtual void LateUpdate() {}  // after everybody's Update, the routines and the tweens
	virtual void FixedUpdate() {} // fifty times a second of game time
	virtual void OnDisable() {}
	virtual void OnDestroy() {}

private:
	friend class Object;
	friend class Stage;
	friend class Builder;
	friend class ChildLink;

	enum Step : unsigned char { Start = 1, EachFrame = 2, Late = 4, Fixed = 8 };
	// Only steps that a class overrides cost anything.
	template <class T> static constexpr unsigned char StepsOf()
	{
		return (std::is_same_v<decltype(&T::OnStart), void (Component::*)()> ? 0 : Start) |
		       (std::is_same_v<decltype(&T::Update), void (Component::*)()> ? 0 : EachFrame) |
		       (std::is_same_v<decltype(&T::LateUpdate), void (Component::*)()> ? 0 : Late) |
		       (std::is_same_v<decltype(&T::FixedUpdate), void (Component::*)()> ? 0 : Fixed);
	}
	void Refresh();

	Object *object = nullptr;
	ChildLink *links = nullptr; // to what stands below it, see template.h
	unsigned char steps = 0;
	bool enabled = true, created = false, started = false, on = false;
	bool hasRoutines = false;
};

template <class T, class... Args> T &Object::Add(Args &&...args)
{
	auto component = std::make_unique<T>(std::forward<Args>(args)...);
	component->steps = Component::StepsOf<T>();
	return static_cast<T &>(Adopt(std::move(component)));
}

template <class T> T *Object::Get() const
{
	for(const auto &component : components)
		if(T *found = dynamic_cast<T *>(component.get()))
			return found;
	return nullptr;
}

template <class T> std::vector<T *> Object::GetAll() const
{
	std::vector<T *> all;
	for(const auto &component : components)
		if(T *found = dynamic_cast<T *>(component.get()))
			all.push_back(found);
	return all;
}

template <class T> T *Object::GetBelow(bool alsoInactive) const
{
	if(!alsoInactive && !active)
		return nullptr;
	if(T *found = Get<T>())
		return found;
	for(const auto &child : children)
		if(T *found = child->GetBelow<T>(alsoInactive))
			return found;
	return nullptr;
}

template <class T> std::vector<T *> Object::GetAllBelow(bool alsoInactive) const
{
	std::vector<T *> all;
	if(!alsoInactive && !active)
		return all;
	all = GetAll<T>();
	for(const auto &child : children) {
		const std::vector<T *> below = child->GetAllBelow<T>(alsoInactive);
		all.insert(all.end(), below.begin(), below.end());
	}
	return all;
}

}

// Objects made from data: a template is a YAML file under assets/templates/ that describes an object with its
// components and everything below it. Scenes are templates, too.
//
//     # UI/EndTurn.yaml
//     frame: {anchor: [1, 0], pivot: [1, 0], position: [-20, 20], size: [112, 60]}
//     components:
//       - Image: {picture: Panel/Button}
//       - Button: {}
//     children:
//       - name: Label
//         frame: {anchor: [0, 0, 1, 1]}          # two points: stretches with the parent
//         components:
//           - Label: {text: 턴 종료, size: 20}
//       - template: UI/Cost                      # another template, changed by what stands beside it
//         position: [0, 40]
//         children:
//           - name: Number                       # children of the same name are changed, not added
//             components:
//               - Label: {color: "#ffcc00"}      # so are components of the same type
//
// Many things of a kind stand in a sheet, a row each, with the fields of its first component. This is Vfx/OneShot.yaml;
// "Vfx/OneShot/Heal" is a template like any other, and a file of that name would come before the row:
//
//     components:
//       - Vfx_OneShot: {life: 1}
//     rows:
//       Heal: {particles: Heal, sound: heal}
//
// A component registers under its name and names its fields once:
//
//     static const engine::ComponentType<EndTurnButton> type{"EndTurnButton"};
//     void EndTurnButton::Describe(engine::Fields &fields)
//     {
//         fields("label", label);                  // Weak<Label>: a path such as "Label" or "../Cost/Number"
//         fields("delay", delay);                  // keeps its default when the template says nothing
//     }
//
// What stands below a component in its own template needs no field. It is linked by its name alone:
//
//     Child<Button> _btnSelect{this, "Select"};
//
// A field nobody has, a path to nothing or a value of the wrong kind is a DataError with file and line.
#pragma once

#include "engine/object.h"

#include <functional>
#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

namespace engine {

// A new object below the parent, or at the top of the scene; its components are created before the call returns.
// The path is that of the file below assets/templates/, without ".yaml".
Object &Instantiate(const std::string &path, Object *parent = nullptr);
Object &Instantiate(const std::string &path, Object *parent, Vec2 position); // at a place in the world
bool HasTemplate(const std::string &path);
// All templates of the pack, for a test that tries each.
std::vector<std::string> TemplatePaths();

// One value of a template, as far as a field may look at it.
class FieldValue {
public:
	virtual std::string Text() const = 0;
	virtual std::vector<std::string> List() const = 0;
	[[noreturn]] virtual void Fail(const std::string &what) const = 0;

protected:
	~FieldValue() = default;
};

void ReadField(const FieldValue &from, bool &to);
void ReadField(const FieldValue &from, int &to);
void ReadField(const FieldValue &from, float &to);
void ReadField(const FieldValue &from, std::string &to);
void ReadField(const FieldValue &from, Vec2 &to);  // [x, y]
void ReadField(const FieldValue &from, Color &to); // "gold", "gold *0.7", "#rrggbb", "#rrggbbaa"
void ReadField(const FieldValue &from, std::vector<std::string> &to);
void ReadField(const FieldValue &from, std::vector<float> &to);
void ReadField(const FieldValue &from, std::vector<Color> &to);
// Which of these it is: for enumerations, whose members count from 0.
int ReadWord(const FieldValue &from, std::initializer_list<const char *> words);
template <class T> void ReadField(const FieldValue &from, std::optional<T> &to)
{
	T value{};
	ReadField(from, value);
	to = std::move(value);
}

// A template that another one names, to be made when it is needed.
class Prefab {
public:
	explicit operator bool() const { return !path.empty(); }
	Object &Make(Object *parent) const { return Instantiate(path, parent); }
	const std::string &Path() const { return path; }

private:
	friend void ReadField(const FieldValue &from, Prefab &to);
	std::string path;
};
void ReadField(const FieldValue &from, Prefab &to); // there must be such a template

// Hands a component's fields their values.
class Fields {
public:
	// Things in the template: required, unless the component can do without.
	template <class T> void operator()(const char *name, Weak<T> &to) { Link(name, to, true); }
	template <class T> void Optional(const char *name, Weak<T> &to) { Link(name, to, false); }
	template <class T> void operator()(const char *name, std::vector<Weak<T>> &to)
	{
		const FieldValue *value = Take(name);
		to.clear();
		if(value)
			for(const std::string &path : value->List())
				to.push_back(Resolve<T>(*value, path));
	}

	// Plain values. An enumeration brings a ReadField of its own, see ReadWord.
	template <class T> void operator()(const char *name, T &to)
	{
		if(const FieldValue *value = Take(name))
			ReadField(*value, to);
	}

protected:
	explicit Fields(Object &object) : object(object) {}
	~Fields() = default;
	virtual const FieldValue *Take(const char *name) = 0; // null when the template says nothing
	[[noreturn]] virtual void FailMissing(const char *name) = 0;

private:
	template <class T> void Link(const char *name, Weak<T> &to, bool required)
	{
		if(const FieldValue *value = Take(name))
			to = Resolve<T>(*value, value->Text());
		else if(required && !to)
			FailMissing(name);
	}
	template <class T> T *Resolve(const FieldValue &value, const std::string &path)
	{
		Object *found = object.Find(path);
		if(!found)
			value.Fail("there is no object \"" + path + "\" from here");
		if constexpr(std::is_same_v<T, Object>) {
			return found;
		} else {
			T *component = found->Get<T>();
			if(!component)
				value.Fail("the object \"" + path + "\" has no such component");
			return component;
		}
	}

	Object &object;
};

// Parts of the template of a component, found by name below it when the template is loaded; the nearest counts, and
// "Card/Name" says more of the way. One that is missing is a DataError, unless the template can do without.
class ChildLink {
public:
	enum Need { Required, Optional };

	ChildLink(Component *owner, const char *path, Need need) : path(path), need(need), next(owner->links)
	{
		owner->links = this;
	}
	ChildLink(const ChildLink &) = delete;
	ChildLink &operator=(const ChildLink &) = delete;

protected:
	~ChildLink() = default;
	template <class T> static T *As(Object *found)
	{
		if constexpr(std::is_same_v<T, Object>)
			return found;
		else
			return found ? found->Get<T>() : nullptr;
	}
	const char *const path;

private:
	friend class Builder;
	virtual bool Link(Object &from) = 0; // false when it isn't there

	const Need need;
	ChildLink *const next;
};

template <class T> class Child final : public Weak<T>, private ChildLink {
public:
	using enum ChildLink::Need;
	Child(Component *owner, const char *path, Need need = Required) : ChildLink(owner, path, need) {}
	Child &operator=(T *thing)
	{
		Weak<T>::operator=(thing);
		return *this;
	}

private:
	bool Link(Object &from) override { return *this = As<T>(from.FindBelow(path)); }
};

// Children<Button> _btnAllies{this, "Ally"}; holds Ally0, Ally1 and so on, as many as there are.
template <class T> class Children final : public std::vector<Weak<T>>, private ChildLink {
public:
	Children(Component *owner, const char *path) : ChildLink(owner, path, Required) {}

private:
	bool Link(Object &from) override
	{
		this->clear();
		while(T *found = As<T>(from.FindBelow(path + std::to_string(this->size()))))
			this->push_back(found);
		return !this->empty();
	}
};

// Makes a component known to templates, by the name that they use.
class ComponentTypes {
public:
	using Make = Component &(*)(Object &);
	static bool Add(const char *name, Make make);
	static Make Find(const std::string &name);
};

template <class T> struct ComponentType {
	explicit ComponentType(const char *name)
	{
		ComponentTypes::Add(name, [](Object &object) -> Component & { return object.Add<T>(); });
	}
};

// Where the data of the game lie.
const std::string &AssetsFolder();
void SetAssetsFolder(std::string folder);
// The file below the assets folder, or nothing when the path would leave it.
std::optional<std::string> AssetFile(const std::string &path);

}

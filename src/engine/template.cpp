/*
 * Turns blueprints read from YAML into live objects. Instantiate hands one to Builder, which makes
 * the objects and components, then lets each component describe its fields through PartFields,
 * links its named children, and at last marks the tree built and refreshes it. The ReadField
 * functions turn a value's text into the field's type or fail at its place in the file. Component
 * types must be registered by name before a template uses them.
 */
#include "engine/template.h"

#include "engine/blueprint.h"
#include "engine/drawing/looks.h"
#include "engine/failure.h"
#include "engine/parse.h"
#include "engine/stage.h"

#include <algorithm>
#include <filesystem>
#include <map>

namespace engine {

namespace {

using Part = Blueprint::Part;

class YamlValue final : public FieldValue {
public:
	YamlValue() = default;
	explicit YamlValue(const Blueprint::Value &value) : value(value) {}

	std::string Text() const override
	{
		if(!value.node.IsScalar())
			Fail("a single value is wanted here");
		return value.node.Scalar();
	}
	std::vector<std::string> List() const override
	{
		// An empty value is a list of none and a single one a list of itself: "sound: heal" read
		// as a list gives {"heal"}.
		if(value.node.IsNull())
			return {};
		if(value.node.IsScalar())
			return {value.node.Scalar()};
		try {
			return value.node.as<std::vector<std::string>>();
		} catch(const YAML::Exception &) {
			Fail("a list of single values is wanted here");
		}
	}
	[[noreturn]] void Fail(const std::string &what) const override { value.Fail(what); }

private:
	Blueprint::Value value;
};

class PartFields final : public Fields {
public:
	PartFields(Object &object, const Part &part) : Fields(object), part(part) {}

	// Describe must ask for each field it knows, even one it doesn't need at the time, since a
	// name in the template that was never asked for counts as a mistake.
	void CheckAllTaken() const
	{
		for(const auto &[name, value] : part.fields)
			if(std::find(taken.begin(), taken.end(), name) == taken.end())
				value.Fail(part.type + " has no field \"" + name + "\"");
	}

private:
	// The result points to present, which the next Take overwrites, so it must be read before
	// another field is asked for.
	const FieldValue *Take(const char *name) override
	{
		const auto found = part.fields.find(name);
		if(found == part.fields.end())
			return nullptr;
		taken.push_back(name);
		present = YamlValue(found->second);
		return &present;
	}
	[[noreturn]] void FailMissing(const char *name) override
	{
		part.at.Fail(part.type + " needs its field \"" + name + "\"");
	}

	const Part &part;
	YamlValue present;
	std::vector<std::string> taken;
};

template <class Number> Number ReadNumber(const FieldValue &from, const char *kind)
{
	const std::string text = from.Text();
	const std::optional<Number> number = ParseNumber<Number>(text);
	if(!number)
		from.Fail("\"" + text + "\" is no " + kind);
	return *number;
}

std::string &Folder()
{
	static std::string folder = SEVENFLOORS_ASSETS;
	return folder;
}

// Local to the function, so that the map exists when ComponentType objects in other files register
// during static initialisation, whose order between files is not fixed.
std::map<std::string, ComponentTypes::Make> &Types()
{
	static std::map<std::string, ComponentTypes::Make> types;
	return types;
}

}

// Builds the whole tree first and fills the fields then, so that they may point anywhere in it.
// Only after that do the components take their first steps.
class Builder {
public:
	static Object &Build(const Blueprint &blueprint, Object &parent, const std::optional<Vec2> &position)
	{
		std::vector<std::pair<Component *, const Part *>> parts;
		Object &object = Make(blueprint, parent, parts);
		// A failure in a field or link destroys the half-built tree, then goes on to the caller.
		try {
			for(const auto &[component, part] : parts) {
				PartFields fields(component->GetObject(), *part);
				component->Describe(fields);
				fields.CheckAllTaken();
				for(ChildLink *link = component->links; link; link = link->next)
					if(!link->Link(component->GetObject()) && link->need == ChildLink::Required)
						part->at.Fail(part->type + " needs something below it that is called \"" + link->path + "\"");
			}
		} catch(...) {
			object.Destroy();
			throw;
		}
		if(position)
			object.SetPosition(*position);
		// The whole tree is marked before Refresh, which so finds no object in it still unbuilt.
		SetBuilt(object);
		object.Refresh();
		return object;
	}

private:
	static Object &Make(const Blueprint &blueprint, Object &parent,
	                    std::vector<std::pair<Component *, const Part *>> &parts)
	{
		parent.children.emplace_back(new Object(blueprint.name));
		Object &object = *parent.children.back();
		object.parent = &parent;
		object.built = false;
		object.activeSelf = blueprint.active.value_or(true);
		if(blueprint.frame)
			object.frame = std::make_unique<Frame>(*blueprint.frame);
		if(blueprint.position)
			object.SetAnchoredPosition(*blueprint.position);
		object.scale = blueprint.scale.value_or(Vec2{1, 1});
		object.rotation = blueprint.rotation.value_or(0);
		// An object's own parts come before those of its children: Image and Button above a
		// child's Label give Image, Button, Label. The pairs point into the blueprint, which must
		// outlive the build.
		for(const Part &part : blueprint.parts)
			parts.emplace_back(&ComponentTypes::Find(part.type)(object), &part);
		for(const Blueprint &child : blueprint.children)
			Make(child, object, parts);
		return object;
	}
	static void SetBuilt(Object &object)
	{
		object.built = true;
		for(const auto &child : object.children)
			SetBuilt(*child);
	}
};

Object &Instantiate(const std::string &path, Object *parent)
{
	return Builder::Build(Blueprint::Find(path), parent ? *parent : Stage::SceneRoot(), std::nullopt);
}

Object &Instantiate(const std::string &path, Object *parent, Vec2 position)
{
	return Builder::Build(Blueprint::Find(path), parent ? *parent : Stage::SceneRoot(), position);
}

bool HasTemplate(const std::string &path) { return Blueprint::Exists(path); }

std::vector<std::string> TemplatePaths()
{
	std::vector<std::string> paths;
	const std::filesystem::path root = std::filesystem::path(AssetsFolder()) / "templates";
	if(std::filesystem::exists(root))
		for(const auto &entry : std::filesystem::recursive_directory_iterator(root))
			if(entry.path().extension() == ".yaml")
				paths.push_back(std::filesystem::relative(entry.path(), root).replace_extension().string());
	// The count is fixed before the loop, since rows are appended to the same list: Heal in
	// Vfx/OneShot.yaml adds "Vfx/OneShot/Heal".
	for(std::size_t i = 0, files = paths.size(); i < files; ++i)
		try {
			for(const auto &[row, value] : Blueprint::Find(paths[i]).rows)
				paths.push_back(paths[i] + "/" + row);
		} catch(const DataError &) { // that is told when it is tried
		}
	// A file with the same path as a row is listed twice; unique drops only equal neighbours,
	// hence the sort.
	std::sort(paths.begin(), paths.end());
	paths.erase(std::unique(paths.begin(), paths.end()), paths.end());
	return paths;
}

void ReadField(const FieldValue &from, bool &to)
{
	const std::string text = from.Text();
	if(text != "true" && text != "false")
		from.Fail("\"" + text + "\" is neither true nor false");
	to = text == "true";
}
void ReadField(const FieldValue &from, int &to) { to = ReadNumber<int>(from, "whole number"); }
void ReadField(const FieldValue &from, float &to) { to = ReadNumber<float>(from, "number"); }
void ReadField(const FieldValue &from, std::string &to) { to = from.Text(); }
void ReadField(const FieldValue &from, std::vector<std::string> &to) { to = from.List(); }

int ReadWord(const FieldValue &from, std::initializer_list<const char *> words)
{
	const std::string text = from.Text();
	const auto found = std::find(words.begin(), words.end(), text);
	if(found == words.end()) {
		std::string all;
		for(const char *word : words)
			all += (all.empty() ? "" : ", ") + std::string(word);
		from.Fail("\"" + text + "\" is none of " + all);
	}
	// With the words left, center, right, the text "right" gives 2, so the words must stand in the
	// enumeration's order.
	return static_cast<int>(found - words.begin());
}

void ReadField(const FieldValue &from, Prefab &to)
{
	const std::string path = from.Text();
	// Checked while the naming template is built, so a wrong path fails there and not when Make is
	// called later.
	if(!HasTemplate(path))
		from.Fail("there is no template " + path);
	to.path = path;
}

void ReadField(const FieldValue &from, std::vector<float> &to)
{
	std::vector<float> numbers;
	for(const std::string &text : from.List()) {
		const std::optional<float> number = ParseNumber<float>(text);
		if(!number)
			from.Fail("\"" + text + "\" is no number");
		numbers.push_back(*number);
	}
	// Assigned only when each number was read; a failure leaves the field as it was.
	to = std::move(numbers);
}

void ReadField(const FieldValue &from, Vec2 &to)
{
	std::vector<float> numbers;
	ReadField(from, numbers);
	if(numbers.size() != 2)
		from.Fail("two numbers are wanted here");
	to = {numbers[0], numbers[1]};
}

static Color ReadColor(const FieldValue &from, const std::string &text)
{
	// Fail turns the reader's error into one that tells the place in the template.
	try {
		return ReadColor(text, Look{});
	} catch(const std::exception &error) {
		from.Fail(error.what());
		throw; // never reached, which not every compiler knows
	}
}

void ReadField(const FieldValue &from, Color &to) { to = ReadColor(from, from.Text()); }

void ReadField(const FieldValue &from, std::vector<Color> &to)
{
	std::vector<Color> colors;
	for(const std::string &text : from.List())
		colors.push_back(ReadColor(from, text));
	to = std::move(colors);
}

bool ComponentTypes::Add(const char *name, Make make)
{
	// emplace keeps the first entry, so a second component of that name is reported, not silently
	// swapped in.
	if(!Types().emplace(name, make).second)
		throw std::logic_error(std::string("two components are called ") + name);
	return true;
}

ComponentTypes::Make ComponentTypes::Find(const std::string &name)
{
	const auto found = Types().find(name);
	return found == Types().end() ? nullptr : found->second;
}

const std::string &AssetsFolder() { return Folder(); }

void SetAssetsFolder(std::string folder)
{
	Folder() = std::move(folder);
	// Blueprints read from the old folder must not answer for paths in the new one.
	Blueprint::ForgetAll();
}

std::optional<std::string> AssetFile(const std::string &path)
{
	const std::filesystem::path relative(path);
	// Judges the path's text alone: any ".." part is refused, so "a/../b" gives nothing though it
	// stays inside, while "a..b" passes. The file needn't exist.
	if(path.empty() || relative.is_absolute() || std::find(relative.begin(), relative.end(), "..") != relative.end())
		return std::nullopt;
	return (std::filesystem::path(AssetsFolder()) / relative).string();
}

}

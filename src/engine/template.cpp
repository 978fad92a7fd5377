#include "engine/template.h"

#include "engine/drawing/looks.h"
#include "engine/failure.h"
#include "engine/parse.h"
#include "engine/stage.h"

#include <yaml-cpp/yaml.h>

#include <algorithm>
#include <filesystem>
#include <map>
#include <unordered_map>

namespace engine {

namespace {

// --- the parsed form of a template, with other templates already worked in

struct Value {
	YAML::Node node;
	std::shared_ptr<const std::string> file;

	Value() = default;
	Value(YAML::Node node, std::shared_ptr<const std::string> file) : node(std::move(node)), file(std::move(file)) {}
	Value(const Value &) = default;
	// A node that is assigned to changes for all who share it, also for the template that it came from.
	Value &operator=(const Value &other)
	{
		node.reset(other.node);
		file = other.file;
		return *this;
	}
};

[[noreturn]] void Fail(const Value &at, const std::string &what)
{
	throw DataError(*at.file, at.node.Mark().line + 1, what);
}

struct Part {
	std::string type;
	Value at;
	std::map<std::string, Value> fields;
};

struct Blueprint {
	std::string name;
	Value at;
	std::optional<bool> active;
	std::optional<Frame> frame;
	std::optional<Vec2> position, scale;
	std::optional<float> rotation;
	std::vector<Part> parts;
	std::vector<Blueprint> children;
	std::map<std::string, Value> rows; // of a sheet
};

using File = std::shared_ptr<const std::string>;

std::vector<float> Numbers(const Value &value, std::initializer_list<std::size_t> counts)
{
	std::vector<float> numbers;
	try {
		if(value.node.IsSequence())
			numbers = value.node.as<std::vector<float>>();
		else
			numbers = {value.node.as<float>()};
	} catch(const YAML::Exception &) {
		Fail(value, "numbers are wanted here");
	}
	if(std::find(counts.begin(), counts.end(), numbers.size()) == counts.end())
		Fail(value, "this takes another count of numbers");
	return numbers;
}

Vec2 Point(const Value &value)
{
	const std::vector<float> n = Numbers(value, {1, 2});
	return {n[0], n[n.size() - 1]};
}

Frame ReadFrame(const Value &value, const Frame &base)
{
	if(!value.node.IsMap())
		Fail(value, "a frame is a map of anchor, pivot, position and size");
	Frame frame = base;
	for(const auto &entry : value.node) {
		const std::string key = entry.first.as<std::string>();
		const Value at{entry.second, value.file};
		if(key == "anchor") {
			const std::vector<float> n = Numbers(at, {2, 4});
			frame.anchorMin = {n[0], n[1]};
			frame.anchorMax = {n[n.size() - 2], n[n.size() - 1]};
		} else if(key == "pivot") {
			frame.pivot = Point(at);
		} else if(key == "position") {
			frame.position = Point(at);
		} else if(key == "size") {
			frame.size = Point(at);
		} else {
			Fail({entry.first, value.file}, "a frame has no \"" + key + "\"");
		}
	}
	return frame;
}

// What makes a template unusable for whoever names it; the game's data are not broken by that alone.
struct NoTemplate : std::runtime_error {
	using std::runtime_error::runtime_error;
};
const Blueprint &FindBlueprint(const std::string &path);

void ReadInto(Blueprint &to, const Value &from);

void ReadParts(Blueprint &to, const Value &from)
{
	if(!from.node.IsSequence())
		Fail(from, "components are a list");
	for(const auto &entry : from.node) {
		const Value at{entry, from.file};
		if(!entry.IsMap() || entry.size() != 1)
			Fail(at, "a component is written as \"- Type: {field: value}\"");
		const std::string type = entry.begin()->first.as<std::string>();
		if(!ComponentTypes::Find(type))
			Fail(at, "there is no component \"" + type + "\"");
		auto part =
		    std::find_if(to.parts.begin(), to.parts.end(), [&type](const Part &each) { return each.type == type; });
		if(part == to.parts.end())
			part = to.parts.insert(to.parts.end(), Part{type, at, {}});
		const YAML::Node fields = entry.begin()->second;
		if(!fields.IsNull() && !fields.IsMap())
			Fail(at, "the fields of a component are a map");
		for(const auto &field : fields)
			part->fields[field.first.as<std::string>()] = {field.second, from.file};
	}
}

void ReadChildren(Blueprint &to, const Value &from)
{
	if(!from.node.IsSequence())
		Fail(from, "children are a list");
	const std::size_t inherited = to.children.size();
	for(const auto &entry : from.node) {
		const Value at{entry, from.file};
		if(!entry.IsMap())
			Fail(at, "a child is a map");
		// Only a child that another template brought along is changed; equal names side by side are fine.
		const std::string name = entry["name"].as<std::string>("");
		const auto same = std::find_if(to.children.begin(), to.children.begin() + inherited,
		                               [&name](const Blueprint &each) { return !name.empty() && each.name == name; });
		if(same != to.children.begin() + inherited)
			ReadInto(*same, at);
		else
			ReadInto(to.children.emplace_back(), at);
	}
}

void ReadInto(Blueprint &to, const Value &from)
{
	if(!from.node.IsMap())
		Fail(from, "an object is a map");
	if(const YAML::Node base = from.node["template"]) {
		try {
			to = FindBlueprint(base.as<std::string>());
		} catch(const NoTemplate &failure) {
			Fail({base, from.file}, failure.what());
		}
		to.rows.clear();
	}
	to.at = from;
	for(const auto &entry : from.node) {
		const std::string key = entry.first.as<std::string>();
		const Value at{entry.second, from.file};
		if(key == "name")
			to.name = entry.second.as<std::string>();
		else if(key == "active")
			to.active = entry.second.as<bool>();
		else if(key == "frame")
			to.frame = ReadFrame(at, to.frame.value_or(Frame{}));
		else if(key == "position")
			to.position = Point(at);
		else if(key == "scale")
			to.scale = Point(at);
		else if(key == "rotation")
			to.rotation = Numbers(at, {1})[0];
		else if(key == "components")
			ReadParts(to, at);
		else if(key == "children")
			ReadChildren(to, at);
		else if(key == "rows")
			for(const auto &row : entry.second)
				to.rows[row.first.as<std::string>()] = {row.second, from.file};
		else if(key != "template")
			Fail({entry.first, from.file}, "an object has no \"" + key + "\"");
	}
}

std::unordered_map<std::string, std::unique_ptr<Blueprint>> &Blueprints()
{
	static std::unordered_map<std::string, std::unique_ptr<Blueprint>> blueprints;
	return blueprints;
}

bool HasFile(const std::string &path)
{
	const std::optional<std::string> file = AssetFile("templates/" + path + ".yaml");
	return file && std::filesystem::exists(*file);
}

// The sheet that a path may be a row of, and the row; null where there is none.
std::pair<const Blueprint *, const Value *> FindRow(const std::string &path)
{
	const std::size_t slash = path.rfind('/');
	if(slash == path.npos || !HasFile(path.substr(0, slash)))
		return {};
	const Blueprint &sheet = FindBlueprint(path.substr(0, slash));
	const auto row = sheet.rows.find(path.substr(slash + 1));
	return {&sheet, row == sheet.rows.end() ? nullptr : &row->second};
}

Blueprint ReadRow(const Blueprint &sheet, const Value &row)
{
	if(sheet.parts.empty() || !row.node.IsMap())
		Fail(row, "a row is a map of fields for the first component of its sheet");
	Blueprint blueprint = sheet;
	blueprint.rows.clear();
	blueprint.at = row;
	Part &part = blueprint.parts.front();
	part.at = row;
	for(const auto &field : row.node)
		part.fields[field.first.as<std::string>()] = {field.second, row.file};
	return blueprint;
}

const Blueprint &FindBlueprint(const std::string &path)
{
	const auto found = Blueprints().find(path);
	if(found != Blueprints().end()) {
		if(!found->second)
			throw NoTemplate("the template " + path + " contains itself");
		return *found->second;
	}
	const bool hasFile = HasFile(path);
	const auto [sheet, row] = hasFile ? std::pair<const Blueprint *, const Value *>() : FindRow(path);
	if(!hasFile && !row)
		throw NoTemplate("there is no template " + path);

	Blueprints()[path] = nullptr; // being read
	struct Forget {
		const std::string &path;
		bool read = false;
		~Forget()
		{
			if(!read)
				Blueprints().erase(path);
		}
	} forget{path};
	auto blueprint = std::make_unique<Blueprint>();
	const File name = std::make_shared<const std::string>("templates/" + path + ".yaml");
	try {
		if(row)
			*blueprint = ReadRow(*sheet, *row);
		else
			ReadInto(*blueprint, {YAML::LoadFile(*AssetFile(*name)), name});
	} catch(const YAML::Exception &failure) {
		throw DataError(*name, failure.mark.line + 1, failure.msg);
	}
	if(row || blueprint->name.empty())
		blueprint->name = path.substr(path.rfind('/') + 1);
	forget.read = true;
	return *(Blueprints()[path] = std::move(blueprint));
}

// --- fields

class YamlValue final : public FieldValue {
public:
	YamlValue() = default;
	explicit YamlValue(const Value &value) : value(value) {}

	std::string Text() const override
	{
		if(!value.node.IsScalar())
			Fail("a single value is wanted here");
		return value.node.Scalar();
	}
	std::vector<std::string> List() const override
	{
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
	[[noreturn]] void Fail(const std::string &what) const override { engine::Fail(value, what); }

private:
	Value value;
};

class PartFields final : public Fields {
public:
	PartFields(Object &object, const Part &part) : Fields(object), part(part) {}

	void CheckAllTaken() const
	{
		for(const auto &[name, value] : part.fields)
			if(std::find(taken.begin(), taken.end(), name) == taken.end())
				Fail(value, part.type + " has no field \"" + name + "\"");
	}

private:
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
		Fail(part.at, part.type + " needs its field \"" + name + "\"");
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
		try {
			for(const auto &[component, part] : parts) {
				PartFields fields(component->GetObject(), *part);
				component->Describe(fields);
				fields.CheckAllTaken();
				for(ChildLink *link = component->links; link; link = link->next)
					if(!link->Link(component->GetObject()) && link->need == ChildLink::Required)
						Fail(part->at, part->type + " needs something below it that is called \"" + link->path + "\"");
			}
		} catch(...) {
			object.Destroy();
			throw;
		}
		if(position)
			object.SetPosition(*position);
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
	return Builder::Build(FindBlueprint(path), parent ? *parent : Stage::SceneRoot(), std::nullopt);
}

Object &Instantiate(const std::string &path, Object *parent, Vec2 position)
{
	return Builder::Build(FindBlueprint(path), parent ? *parent : Stage::SceneRoot(), position);
}

bool HasTemplate(const std::string &path) { return HasFile(path) || FindRow(path).second; }

std::vector<std::string> TemplatePaths()
{
	std::vector<std::string> paths;
	const std::filesystem::path root = std::filesystem::path(AssetsFolder()) / "templates";
	if(std::filesystem::exists(root))
		for(const auto &entry : std::filesystem::recursive_directory_iterator(root))
			if(entry.path().extension() == ".yaml")
				paths.push_back(std::filesystem::relative(entry.path(), root).replace_extension().string());
	for(std::size_t i = 0, files = paths.size(); i < files; ++i)
		try {
			for(const auto &[row, value] : FindBlueprint(paths[i]).rows)
				paths.push_back(paths[i] + "/" + row);
		} catch(const DataError &) { // that is told when it is tried
		}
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
	return static_cast<int>(found - words.begin());
}

void ReadField(const FieldValue &from, Prefab &to)
{
	const std::string path = from.Text();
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
	Blueprints().clear();
}

std::optional<std::string> AssetFile(const std::string &path)
{
	const std::filesystem::path relative(path);
	if(path.empty() || relative.is_absolute() || std::find(relative.begin(), relative.end(), "..") != relative.end())
		return std::nullopt;
	return (std::filesystem::path(AssetsFolder()) / relative).string();
}

}

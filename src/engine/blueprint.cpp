/*
 * Reads templates from YAML into trees of Blueprint and keeps them by path. Find is the way in: it
 * looks among those already read, then for a file, then for a row in a sheet. ReadInto starts from
 * a copy of the base template, if one is named, and lays over it what the node itself says, going
 * down through the children. A Value carries its file along with its node, so that a failure can
 * name the place.
 */
#include "engine/blueprint.h"

#include "engine/failure.h"
#include "engine/template.h"

#include <algorithm>
#include <filesystem>
#include <unordered_map>

namespace engine {

// The parser counts lines from zero.
void Blueprint::Value::Fail(const std::string &what) const { throw DataError(*file, node.Mark().line + 1, what); }

namespace {

using Value = Blueprint::Value;
using Part = Blueprint::Part;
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
		value.Fail("numbers are wanted here");
	}
	if(std::find(counts.begin(), counts.end(), numbers.size()) == counts.end())
		value.Fail("this takes another count of numbers");
	return numbers;
}

Vec2 Point(const Value &value)
{
	const std::vector<float> n = Numbers(value, {1, 2});
	// A single number stands for both: 2 gives (2, 2).
	return {n[0], n[n.size() - 1]};
}

Frame ReadFrame(const Value &value, const Frame &base)
{
	if(!value.node.IsMap())
		value.Fail("a frame is a map of anchor, pivot, position and size");
	// What the map leaves out stays as in the base.
	Frame frame = base;
	for(const auto &entry : value.node) {
		const std::string key = entry.first.as<std::string>();
		const Value at{entry.second, value.file};
		if(key == "anchor") {
			// Two numbers put both corners on the same point; four are the min and then the max.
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
			Value{entry.first, value.file}.Fail("a frame has no \"" + key + "\"");
		}
	}
	return frame;
}

// What makes a template unusable for whoever names it; the game's data are not broken by that alone.
struct NoTemplate : std::runtime_error {
	using std::runtime_error::runtime_error;
};
void ReadInto(Blueprint &to, const Value &from);

void ReadParts(Blueprint &to, const Value &from)
{
	if(!from.node.IsSequence())
		from.Fail("components are a list");
	for(const auto &entry : from.node) {
		const Value at{entry, from.file};
		if(!entry.IsMap() || entry.size() != 1)
			at.Fail("a component is written as \"- Type: {field: value}\"");
		const std::string type = entry.begin()->first.as<std::string>();
		if(!ComponentTypes::Find(type))
			at.Fail("there is no component \"" + type + "\"");
		// A type named again, here or after a base template, adds to the part that is there:
		// fields of the same name are replaced, the others stay.
		auto part =
		    std::find_if(to.parts.begin(), to.parts.end(), [&type](const Part &each) { return each.type == type; });
		if(part == to.parts.end())
			part = to.parts.insert(to.parts.end(), Part{type, at, {}});
		// Null is a component written without fields.
		const YAML::Node fields = entry.begin()->second;
		if(!fields.IsNull() && !fields.IsMap())
			at.Fail("the fields of a component are a map");
		for(const auto &field : fields)
			part->fields[field.first.as<std::string>()] = {field.second, from.file};
	}
}

void ReadChildren(Blueprint &to, const Value &from)
{
	if(!from.node.IsSequence())
		from.Fail("children are a list");
	// Counted before the loop adds any. If the base brought an Icon and the list has Icon, Label,
	// Label, the first changes the old child and the others become two new ones.
	const std::size_t inherited = to.children.size();
	for(const auto &entry : from.node) {
		const Value at{entry, from.file};
		if(!entry.IsMap())
			at.Fail("a child is a map");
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
		from.Fail("an object is a map");
	// Looked up before the loop, since the copy replaces all that "to" held; wherever "template"
	// stands in the map, the other keys go on top of it. A base that can't be found or contains
	// itself is reported at the line that names it, while a DataError from inside the base passes
	// through with its own place.
	if(const YAML::Node base = from.node["template"]) {
		try {
			to = Blueprint::Find(base.as<std::string>());
		} catch(const NoTemplate &failure) {
			Value{base, from.file}.Fail(failure.what());
		}
		// Rows belong to the sheet that lists them, not to templates made from it.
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
			Value{entry.first, from.file}.Fail("an object has no \"" + key + "\"");
	}
}

std::unordered_map<std::string, std::unique_ptr<Blueprint>> &Blueprints()
{
	// A null entry marks a template that is still being read.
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
	// The file is checked first, because Find would throw for a path that has no sheet. It also
	// means that a row can't be a sheet itself.
	if(slash == path.npos || !HasFile(path.substr(0, slash)))
		return {};
	const Blueprint &sheet = Blueprint::Find(path.substr(0, slash));
	const auto row = sheet.rows.find(path.substr(slash + 1));
	return {&sheet, row == sheet.rows.end() ? nullptr : &row->second};
}

Blueprint ReadRow(const Blueprint &sheet, const Value &row)
{
	if(sheet.parts.empty() || !row.node.IsMap())
		row.Fail("a row is a map of fields for the first component of its sheet");
	// The row changes fields of the first component only; other components and the children come
	// from the sheet as they are.
	Blueprint blueprint = sheet;
	blueprint.rows.clear();
	blueprint.at = row;
	Part &part = blueprint.parts.front();
	part.at = row;
	for(const auto &field : row.node)
		part.fields[field.first.as<std::string>()] = {field.second, row.file};
	return blueprint;
}

}

// References that Find gave out are dead after this.
void Blueprint::ForgetAll() { Blueprints().clear(); }

// Asking for a row reads its whole sheet, so this can throw a DataError.
bool Blueprint::Exists(const std::string &path) { return HasFile(path) || FindRow(path).second; }

const Blueprint &Blueprint::Find(const std::string &path)
{
	const auto found = Blueprints().find(path);
	if(found != Blueprints().end()) {
		if(!found->second)
			throw NoTemplate("the template " + path + " contains itself");
		return *found->second;
	}
	const bool hasFile = HasFile(path);
	// A file goes before a row of the same path.
	const auto [sheet, row] = hasFile ? std::pair<const Blueprint *, const Value *>() : FindRow(path);
	if(!hasFile && !row)
		throw NoTemplate("there is no template " + path);

	Blueprints()[path] = nullptr; // being read
	// Takes the null mark away if reading throws; otherwise the next Find would say that the
	// template contains itself.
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
	// A row would carry the name copied from its sheet, so it takes the last part of its path. A
	// file does so only if neither it nor its base gave a name.
	if(row || blueprint->name.empty())
		blueprint->name = path.substr(path.rfind('/') + 1);
	forget.read = true;
	return *(Blueprints()[path] = std::move(blueprint));
}

}

// The parsed form of a template, with other templates already worked in. Only template.cpp builds objects from it.
#pragma once

#include "engine/geometry.h"
#include "engine/object.h"

#include <yaml-cpp/yaml.h>

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace engine {

struct Blueprint {
	struct Value {
		YAML::Node node;
		std::shared_ptr<const std::string> file;

		Value() = default;
		Value(YAML::Node node, std::shared_ptr<const std::string> file) : node(std::move(node)), file(std::move(file))
		{
		}
		Value(const Value &) = default;
		// A node that is assigned to changes for all who share it, also for the template that it came from.
		Value &operator=(const Value &other)
		{
			node.reset(other.node);
			file = other.file;
			return *this;
		}
		[[noreturn]] void Fail(const std::string &what) const;
	};
	struct Part { // a component
		std::string type;
		Value at;
		std::map<std::string, Value> fields;
	};

	std::string name;
	Value at;
	std::optional<bool> active;
	std::optional<Frame> frame;
	std::optional<Vec2> position, scale;
	std::optional<float> rotation;
	std::vector<Part> parts;
	std::vector<Blueprint> children;
	std::map<std::string, Value> rows; // of a sheet

	static bool Exists(const std::string &path);
	static const Blueprint &Find(const std::string &path); // fails where there is none
	static void ForgetAll();                               // they are read anew when asked for
};

}

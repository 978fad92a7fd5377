/*
 * Wraps the JSON library's parsing and writing, and reads single members of objects whose shape
 * can't be relied on. The readers look members up through Find, to which a missing member, a null
 * one and a value that is no object are all the same, then convert by the type they meet.
 */
#include "engine/json.h"

#include "engine/parse.h"

#include <nlohmann/json.hpp>

#include <cmath>
#include <limits>

namespace engine {

Json ParseJson(std::string_view text) { return Json::parse(text); }
Json TryParseJson(std::string_view text) { return Json::parse(text, nullptr, false); }
std::string JsonText(const Json &value) { return value.dump(); }
}

using engine::Json;

namespace {

constexpr int unconvertible = -99;

const Json *Find(const Json &object, std::string_view key)
{
	if(!object.is_object())
		return nullptr;
	const auto member = object.find(key);
	return member == object.end() || member->is_null() ? nullptr : &*member;
}

// Halves go to the even neighbour by default, so 2.5 gives 2. The range is checked first because
// casting a double that doesn't fit is undefined; NaN fails the comparisons too.
int ToInt(double number)
{
	const double rounded = std::nearbyint(number);
	const bool fits = rounded >= std::numeric_limits<int>::min() && rounded <= std::numeric_limits<int>::max();
	return fits ? static_cast<int>(rounded) : unconvertible;
}

int ToInt(const std::string &text) { return engine::ParseNumber<int>(text).value_or(unconvertible); }

}

int JsonObjectExtension::GetInt(const Json &object, std::string_view key)
{
	// Find would give null here as well, but no object must answer -99 and a missing member 0.
	if(!object.is_object())
		return unconvertible;
	const Json *value = Find(object, key);
	if(!value)
		return 0;
	if(value->is_boolean())
		return value->get<bool>();
	if(value->is_number())
		return ToInt(value->get<double>());
	return value->is_string() ? ToInt(value->get_ref<const std::string &>()) : unconvertible;
}

std::optional<std::string> JsonObjectExtension::GetString(const Json &object, std::string_view key)
{
	const Json *value = Find(object, key);
	if(!value)
		return std::nullopt;
	if(value->is_boolean())
		return value->get<bool>() ? "True" : "False";
	// Numbers, arrays and objects come back as JSON text; replace keeps broken UTF-8 from
	// throwing.
	return value->is_string() ? value->get<std::string>() : value->dump(-1, ' ', false, Json::error_handler_t::replace);
}

bool JsonObjectExtension::GetBool(const Json &object, std::string_view key)
{
	const Json *value = Find(object, key);
	if(!value)
		return false;
	if(value->is_string()) {
		const std::string &text = value->get_ref<const std::string &>();
		return text == "true" || text == "True" || text == "TRUE";
	}
	return value->is_boolean() ? value->get<bool>() : value->is_number() && value->get<double>() != 0;
}

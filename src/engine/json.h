// JSON whose members keep their order, and readers for objects that come from elsewhere.
// Who builds or walks values includes <nlohmann/json.hpp> as well.
#pragma once

#include <nlohmann/json_fwd.hpp>

#include <optional>
#include <string>
#include <string_view>

namespace engine {

using Json = nlohmann::ordered_json;

// Throws when the text is no JSON.
Json ParseJson(std::string_view text);
// The same, but what is no JSON gives a value that is discarded, and so no object.
Json TryParseJson(std::string_view text);
// On one line.
std::string JsonText(const Json &value);
}

// These never fail, whatever the object holds; a member that is null counts as missing.
struct JsonObjectExtension {
	// A text that holds a number counts as the number. 0 when the member is missing;
	// -99 when it can't be converted or there is no object.
	static int GetInt(const engine::Json &object, std::string_view key);
	// The member as text, or none.
	static std::optional<std::string> GetString(const engine::Json &object, std::string_view key);
	// False when the member is missing or can't be converted.
	static bool GetBool(const engine::Json &object, std::string_view key);
};

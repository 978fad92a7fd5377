/*
 * Pins down how JSON text is parsed and written back, and how lenient getters turn a member of any
 * kind into an int, a text or a bool.
 */
#include "engine/json.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

namespace {

TEST(Json, KeepsTheOrderOfMembers)
{
	const std::string text = R"({"b":1,"a":[true,null],"c":{"z":"끝","y":2}})";
	EXPECT_EQ(engine::ParseJson(text).dump(), text);
	// The cut falls inside null, after "nul", so the array is still open and parsing must throw.
	EXPECT_THROW(engine::ParseJson(text.substr(0, 20)), std::exception);
}

TEST(Json, ReadsWhatItCanOutOfAnyObject)
{
	struct Case {
		const char *value;
		int asInt;
		std::optional<std::string> asText;
		bool asBool;
	};
	// -99 marks what can't become an int, such as 3000000000, which is above 2147483647; null
	// gives 0, as an absent key does. The getters judge separately: the text "12" is the int 12
	// but the bool false.
	const Case cases[] = {
	    {"7", 7, "7", true},
	    {"-3", -3, "-3", true},
	    {"0", 0, "0", false},
	    {"2.5", 2, "2.5", true},
	    {"3000000000", -99, "3000000000", true},
	    {"true", 1, "True", true},
	    {"\"12\"", 12, "12", false},
	    {"\"true\"", -99, "true", true},
	    {"\"12x\"", -99, "12x", false},
	    {"\"\"", -99, "", false},
	    {"[1]", -99, "[1]", false},
	    {"null", 0, std::nullopt, false},
	};
	for(const Case &each : cases) {
		const engine::Json object = engine::ParseJson(std::string("{\"key\":") + each.value + "}");
		EXPECT_EQ(JsonObjectExtension::GetInt(object, "key"), each.asInt) << each.value;
		EXPECT_EQ(JsonObjectExtension::GetString(object, "key"), each.asText) << each.value;
		EXPECT_EQ(JsonObjectExtension::GetBool(object, "key"), each.asBool) << each.value;
		EXPECT_EQ(JsonObjectExtension::GetInt(object, "other"), 0);
	}
	EXPECT_EQ(JsonObjectExtension::GetInt(nullptr, "key"), -99) << "no object";
	EXPECT_EQ(JsonObjectExtension::GetString(nullptr, "key"), std::nullopt);
}

}

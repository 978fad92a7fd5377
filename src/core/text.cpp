/*
 * Cuts texts into parts and turns numbers into text and back, for values packed into one string.
 * The parts are views, so the text they were cut from must outlive them.
 */
#include "core/text.h"

#include "core/failures.h"
#include "engine/parse.h"

std::vector<std::string_view> Split(std::string_view text, char separator)
{
	std::vector<std::string_view> parts;
	// Only the view shrinks, past one separator a round: "a,,b" gives "a", "" and "b".
	for(size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
		parts.push_back(text.substr(0, end));
	// A separator at the end leaves an empty last part.
	parts.push_back(text);
	return parts;
}

std::vector<std::string_view> SplitList(std::string_view text, char separator)
{
	return text.empty() ? std::vector<std::string_view>() : Split(text, separator);
}

std::string Join(std::initializer_list<int> numbers, char separator)
{
	return Join(numbers, separator, [](int number) { return std::to_string(number); });
}

std::string ToUpper(std::string_view text)
{
	std::string upper(text);
	for(char &letter : upper)
		if(letter >= 'a' && letter <= 'z')
			letter += 'A' - 'a';
	return upper;
}

int ToInt(std::string_view text)
{
	const std::optional<int> value = engine::ParseNumber<int>(text);
	if(!value)
		throw TarselStringParseException("정수가 아님 : \"" + std::string(text) + "\"");
	return *value;
}

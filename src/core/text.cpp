#include "core/text.h"

#include "core/failures.h"

#include <charconv>

std::vector<std::string_view> Split(std::string_view text, char separator)
{
	std::vector<std::string_view> parts;
	for(size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
		parts.push_back(text.substr(0, end));
	parts.push_back(text);
	return parts;
}

int ToInt(std::string_view text)
{
	int value = 0;
	const char *end = text.data() + text.size();
	const auto [stop, error] = std::from_chars(text.data(), end, value);
	if(error != std::errc() || stop != end)
		throw TarselStringParseException("정수가 아님 : \"" + std::string(text) + "\"");
	return value;
}

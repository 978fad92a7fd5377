// Texts that hold several values: keys, table cells and saved state.
#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// The parts between the separators; an empty text has one empty part.
std::vector<std::string_view> Split(std::string_view text, char separator);
// The entries of a list; an empty text holds none.
std::vector<std::string_view> SplitList(std::string_view text, char separator);

template <class Range, class ToText> std::string Join(const Range &entries, char separator, ToText toText)
{
	std::string text;
	bool first = true;
	for(const auto &entry : entries) {
		if(!std::exchange(first, false))
			text += separator;
		text += toText(entry);
	}
	return text;
}
std::string Join(std::initializer_list<int> numbers, char separator);

std::string ToUpper(std::string_view text); // a to z; other letters stay as they are

// A signed decimal number that fills the whole text; everything else is a TarselStringParseException.
int ToInt(std::string_view text);

// Texts that hold several values: keys, table cells and saved state.
#pragma once

#include <string>
#include <string_view>
#include <vector>

// The parts between the separators; an empty text has one empty part.
std::vector<std::string_view> Split(std::string_view text, char separator);

// A signed decimal number that fills the whole text; everything else is a TarselStringParseException.
int ToInt(std::string_view text);

// Texts are UTF-8; whoever counts or cuts them takes their characters apart first.
#pragma once

#include <string>
#include <string_view>

namespace engine {

std::u32string ToCharacters(std::string_view text); // broken bytes become replacement marks
std::string ToText(std::u32string_view characters);

}

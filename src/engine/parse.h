// Numbers and colours out of texts. Whatever does not fill the whole text is none.
#pragma once

#include "engine/geometry.h"

#include <charconv>
#include <optional>
#include <string_view>

namespace engine {

template <class Number> std::optional<Number> ParseNumber(std::string_view text)
{
	Number number{};
	const char *end = text.data() + text.size();
	const auto read = std::from_chars(text.data(), end, number);
	return read.ec == std::errc() && read.ptr == end ? std::optional(number) : std::nullopt;
}

std::optional<Color> ParseColor(std::string_view text); // "#rrggbb", "#rrggbbaa"
constexpr Color ColorOf(unsigned rrggbbaa)
{
	const auto channel = [rrggbbaa](int shift) { return static_cast<float>(rrggbbaa >> shift & 0xff) / 255; };
	return {channel(24), channel(16), channel(8), channel(0)};
}

}

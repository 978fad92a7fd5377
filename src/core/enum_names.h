// The names of enumeration members as text, both ways.
// An enumeration takes part when a .cpp names it (see enum_table.h); otherwise its use does not link.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>

// "" for a number without a member.
template <class Enum> std::string_view NameOf(Enum value);
// The name, or the number in decimal when it has no member.
template <class Enum> std::string NameOrNumber(Enum value);
template <class Enum> std::optional<Enum> ParseEnum(std::string_view name);
// All members in ascending order.
template <class Enum> std::span<const Enum> MembersOf();

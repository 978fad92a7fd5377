// Gives enumerations their names. For the .cpp files that do so; everybody else includes enum_names.h.
#pragma once

#include "core/enum_names.h"

#include <unordered_map>
#include <utility>
#include <vector>

class EnumTable {
public:
	struct Member {
		int value;
		std::string_view name;
	};
	explicit EnumTable(std::span<const Member> list);
	static std::vector<Member> FromCompiler(std::span<const std::string_view> names, int first);

	std::string_view Name(int value) const;
	std::optional<int> Parse(std::string_view name) const;
	const std::vector<Member> &Members() const { return members; }

private:
	std::vector<Member> members; // ascending
	std::unordered_map<std::string_view, int> byName;
};

// The table of one enumeration; each has its own.
template <class Enum> const EnumTable &TableOf();

template <class Enum> std::string_view NameOf(Enum value) { return TableOf<Enum>().Name(static_cast<int>(value)); }

template <class Enum> std::string NameOrNumber(Enum value)
{
	const std::string_view name = NameOf(value);
	return name.empty() ? std::to_string(static_cast<int>(value)) : std::string(name);
}

template <class Enum> std::optional<Enum> ParseEnum(std::string_view name)
{
	const std::optional<int> value = TableOf<Enum>().Parse(name);
	return value ? std::optional(static_cast<Enum>(*value)) : std::nullopt;
}

template <class Enum> std::span<const Enum> MembersOf()
{
	static const std::vector<Enum> all = [] {
		std::vector<Enum> all;
		for(const EnumTable::Member &member : TableOf<Enum>().Members())
			all.push_back(static_cast<Enum>(member.value));
		return all;
	}();
	return all;
}

// What the compiler calls a value: a member appears as "Enum::name", a number that has none as "(Enum)3".
template <auto value> std::string_view NameByCompiler() { return __PRETTY_FUNCTION__; }

// The members of a short enumeration, which lie between -5 and 100.
template <class Enum> std::vector<EnumTable::Member> ShortEnum()
{
	return []<int... places>(std::integer_sequence<int, places...>)
	{
		const std::string_view names[] = {NameByCompiler<static_cast<Enum>(places - 5)>()...};
		return EnumTable::FromCompiler(names, -5);
	}
	(std::make_integer_sequence<int, 106>());
}

// Names an enumeration by a list of its members, or a short one by ShortEnum.
#define ENUM_NAMES(Enum, list)                                                                                         \
	template <> const EnumTable &TableOf<Enum>()                                                                       \
	{                                                                                                                  \
		static const EnumTable table(list);                                                                            \
		return table;                                                                                                  \
	}                                                                                                                  \
	template std::string_view NameOf(Enum);                                                                            \
	template std::string NameOrNumber(Enum);                                                                           \
	template std::optional<Enum> ParseEnum(std::string_view);                                                          \
	template std::span<const Enum> MembersOf();

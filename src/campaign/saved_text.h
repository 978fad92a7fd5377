// The texts in which the parts of a run are saved: fields with separators between them.
// They may come from elsewhere, so whatever is missing, left over or out of bounds is a TarselStringParseException.
#pragma once

#include "core/enum_names.h"
#include "core/text.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

enum class SaveDataKey : int;

std::string LoadSlot(SaveDataKey key); // a missing one is a failure
// Whatever a run keeps stops here, far from the limits, where it could no longer be added to.
inline constexpr int mostKept = 99'999'999;
inline int Kept(long long number) { return static_cast<int>(std::clamp<long long>(number, -mostKept, mostKept)); }
void RefuseHugeNumbers(std::string_view text);

class SavedFields {
public:
	static constexpr std::size_t any = std::string_view::npos;
	SavedFields(std::string_view text, char separator, std::size_t atLeast, std::size_t atMost);
	SavedFields(std::string_view text, char separator, std::size_t count) : SavedFields(text, separator, count, count)
	{
	}

	std::size_t Count() const { return fields.size(); }
	std::string_view operator[](std::size_t index) const { return fields.at(index); }
	int Int(std::size_t index) const;
	int Int(std::size_t index, int least, int most) const;
	bool Bool(std::size_t index) const; // "True" or "False"
	template <class Enum> Enum Member(std::size_t index) const
	{
		const Enum member = static_cast<Enum>(Int(index));
		if(NameOf(member).empty())
			Refuse(index);
		return member;
	}
	const std::vector<std::string_view> &All() const { return fields; }

private:
	[[noreturn]] void Refuse(std::size_t index) const;

	std::string_view text;
	std::vector<std::string_view> fields;
};

inline constexpr auto Number = [](auto member) { return std::to_string(static_cast<int>(member)); };
inline std::string_view Word(bool value) { return value ? "True" : "False"; }

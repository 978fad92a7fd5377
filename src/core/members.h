// The members of a family by identifier. Each .cpp of the family lists some in a table and adds them before main
// starts:
//   static const EffectRow rows[] = {{EffectID::출혈, ...}, ...};
//   static const Members<EffectRow> added(rows);
#pragma once

#include <algorithm>
#include <cstddef>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

template <class Row> class Members {
public:
	using ID = decltype(Row::id);

	template <std::size_t count> explicit Members(const Row (&rows)[count])
	{
		for(const Row &row : rows)
			if(!All().emplace(row.id, &row).second)
				throw std::logic_error("a member of a family is listed twice: " + Text(row.id));
	}

	// Null for an identifier without a member.
	static const Row *Find(ID id)
	{
		const auto found = All().find(id);
		return found == All().end() ? nullptr : found->second;
	}
	static std::vector<const Row *> List() // by identifier
	{
		std::vector<const Row *> list;
		for(const auto &member : All())
			list.push_back(member.second);
		std::sort(list.begin(), list.end(), [](const Row *a, const Row *b) { return a->id < b->id; });
		return list;
	}

private:
	static std::string Text(std::string_view id) { return std::string(id); }
	static std::string Text(auto id) { return std::to_string(static_cast<int>(id)); }
	static std::unordered_map<ID, const Row *> &All()
	{
		static std::unordered_map<ID, const Row *> all;
		return all;
	}
};

// The members of a family by identifier. Each .cpp of the family lists some in a table and adds them before main
// starts:
//   static const EffectRow rows[] = {{EffectID::출혈, ...}, ...};
//   static const Members<EffectRow> added(rows);
// Large families are compiled once, beside what looks them up, and declare so below their row (extern template).
#pragma once

#include <algorithm>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

template <class Row> class Members {
public:
	using ID = decltype(Row::id);

	explicit Members(std::span<const Row> rows);

	// Null for an identifier without a member.
	static const Row *Find(ID id);
	static std::vector<const Row *> List(); // by identifier

private:
	static std::unordered_map<ID, const Row *> &All();
};

template <class Row> Members<Row>::Members(std::span<const Row> rows)
{
	for(const Row &row : rows)
		if(!All().emplace(row.id, &row).second) {
			std::string id;
			if constexpr(std::is_enum_v<ID>)
				id = std::to_string(static_cast<int>(row.id));
			else
				id = row.id;
			throw std::logic_error("a member of a family is listed twice: " + id);
		}
}

template <class Row> const Row *Members<Row>::Find(ID id)
{
	const auto found = All().find(id);
	return found == All().end() ? nullptr : found->second;
}

template <class Row> std::vector<const Row *> Members<Row>::List()
{
	std::vector<const Row *> list;
	for(const auto &member : All())
		list.push_back(member.second);
	std::sort(list.begin(), list.end(), [](const Row *a, const Row *b) { return a->id < b->id; });
	return list;
}

template <class Row> std::unordered_map<typename Members<Row>::ID, const Row *> &Members<Row>::All()
{
	static std::unordered_map<ID, const Row *> all;
	return all;
}

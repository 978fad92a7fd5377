// Reads tables as a spreadsheet keeps them: CSV with a first line of column names. Cells with several values separate
// them by ';'. Whatever does not fit is an engine::DataError that names the file, the line, the row and the column.
#pragma once

#include "core/enum_names.h"
#include "core/tables/key.h"

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

class TableReader {
public:
	TableReader(std::string file, std::string_view text);

	// Goes on to the next row that is neither blank nor a comment, which begins with '#'.
	bool Next();
	std::string_view FirstCell() const { return cells.front(); }

	// Hand over the cells of the present row. Every row asks for the same columns in the same order.
	void operator()(std::string_view column, int &to);
	void operator()(std::string_view column, bool &to);
	void operator()(std::string_view column, Rarity &to);
	void operator()(std::string_view column, std::string &to) { to = Cell(column); }
	void operator()(std::string_view column, std::vector<int> &to);
	void operator()(std::string_view column, std::vector<std::string> &to);
	template <class ID> void operator()(std::string_view column, std::optional<ID> &to)
	{
		if(const std::string &cell = Cell(column); !NullKeyExtension::IsNullKey(cell))
			to = ToID<ID>(cell);
	}
	template <class ID> void operator()(std::string_view column, std::vector<ID> &to)
	{
		for(std::string_view key : List(Cell(column)))
			to.push_back(ToID<ID>(key));
	}
	// A word out of a few.
	void operator()(std::string_view column, std::string &to, std::span<const std::string_view> words);

	// A text that no other row has.
	void Unique(std::string_view column, std::string &to);
	// The key of the row, and the identifier or number that it names.
	void RowKey(std::string &to) { Unique("key", to); }
	template <class ID> void RowKey(std::string &to, ID &id)
	{
		RowKey(to);
		id = ToID<ID>(to);
	}
	void RowKey(std::string &to, std::string_view prefix, int &number);

	[[noreturn]] void Fail(const std::string &what) const;

private:
	void ReadRecord();
	const std::string &Cell(std::string_view column);
	static std::vector<std::string_view> List(std::string_view cell);
	int Number(std::string_view text) const;
	int NumberOfKey(std::string_view key, std::string_view prefix) const;
	template <class ID> ID ToID(std::string_view key) const
	{
		const ID id = static_cast<ID>(NumberOfKey(key, Key::Prefix<ID>()));
		if(NameOf(id).empty())
			Fail("nothing has the key \"" + std::string(key) + "\"");
		return id;
	}

	std::string file;
	std::string_view rest; // of the text, from the next row on
	int line = 1, nextLine = 1;
	std::vector<std::string> header, cells;
	std::vector<size_t> places; // of the columns, in the order in which rows ask for them
	size_t asked = 0;
	std::unordered_map<std::string, int> keys; // and their lines
	std::string_view column;                   // the last one asked for
};

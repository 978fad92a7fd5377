/*
 * Splits CSV text into records and hands the cells of the present one over as checked values. The
 * constructor takes the first record as the header; after that each call of Next loads one row
 * into cells, which the next call overwrites. Every typed read goes through Cell, which also notes
 * the column, so that Fail can name the place of a mistake.
 */
#include "core/tables/table_reader.h"

#include "core/failures.h"
#include "core/text.h"
#include "engine/failure.h"

#include <algorithm>

TableReader::TableReader(std::string file, std::string_view text) : file(std::move(file)), rest(text)
{
	// Left in place, the mark would become part of the first column's name, which then would not
	// be found.
	if(rest.starts_with("\xEF\xBB\xBF")) // spreadsheets mark their texts so
		rest.remove_prefix(3);
	ReadRecord();
	header = cells;
	if(header.size() == 1 && header[0].empty())
		throw engine::DataError(this->file, 1, "the table is empty");
}

void TableReader::ReadRecord()
{
	line = nextLine;
	size_t count = 0;
	for(bool more = true; more; ++count) {
		if(count == cells.size())
			cells.emplace_back();
		std::string &cell = cells[count];
		cell.clear();
		if(rest.starts_with('"')) {
			// Copies up to each quote and looks at the character after it: another quote is kept
			// as one and the cell goes on, anything else ends it. So "a ""b""" gives a "b".
			for(size_t from = 1;;) {
				const size_t quote = rest.find('"', from);
				if(quote == rest.npos)
					Fail("a quoted cell does not end");
				cell.append(rest, from, quote - from);
				from = quote + 1;
				if(from >= rest.size() || rest[from] != '"') {
					rest.remove_prefix(from);
					break;
				}
				cell += '"'; // doubled inside a cell
				++from;
			}
			// Line breaks inside quotes belong to the cell but still count, so that later rows
			// report their true line; line itself stays at the start of this record.
			nextLine += std::ranges::count(cell, '\n');
		}
		const size_t end = std::min(rest.find_first_of(",\n"), rest.size());
		cell.append(rest, 0, end);
		more = end < rest.size() && rest[end] == ',';
		rest.remove_prefix(std::min(end + 1, rest.size()));
		if(!more && cell.ends_with('\r'))
			cell.pop_back();
	}
	cells.resize(count);
	++nextLine;
}

// The check for unknown columns runs once, after the first row with a key. It needs that row to
// have asked for all its columns.
bool TableReader::Next()
{
	// After the first row it is known which columns there are.
	if(!places.empty() && asked == places.size() && keys.size() == 1)
		for(size_t i = 0; i < header.size(); ++i)
			if(!header[i].starts_with("dev") && std::ranges::find(places, i) == places.end())
				throw engine::DataError(file, 1, "nobody knows the column \"" + header[i] + "\"");
	asked = 0;
	// The view may point at a name that is already gone, such as the temporary "btn1next", and
	// ReadRecord can call Fail, which would read it.
	column = {};
	while(!rest.empty()) {
		ReadRecord();
		// A comment is split into cells before it is passed over, so quotes that open a cell in it
		// must close, but its number of cells is free.
		if((cells.size() == 1 && cells.front().empty()) || cells.front().starts_with('#'))
			continue;
		if(cells.size() != header.size())
			Fail("there are " + std::to_string(cells.size()) + " cells under " + std::to_string(header.size()) +
			     " columns");
		return true;
	}
	return false;
}

const std::string &TableReader::Cell(std::string_view name)
{
	column = name;
	// The first row looks each column up and records its place; later rows replay these places in
	// order without comparing names.
	if(asked == places.size()) {
		const auto found = std::ranges::find(header, name);
		if(found == header.end())
			throw engine::DataError(file, 1, "the column \"" + std::string(name) + "\" is missing");
		places.push_back(found - header.begin());
	}
	return cells[places[asked++]];
}

void TableReader::Fail(const std::string &what) const
{
	std::string where = cells.front();
	if(!column.empty())
		where += ", " + std::string(column);
	throw engine::DataError(file, line, where + ": " + what);
}

int TableReader::Number(std::string_view text) const
{
	try {
		return ToInt(text);
	} catch(const TarselStringParseException &) {
		Fail("\"" + std::string(text) + "\" is no number");
	}
}

std::vector<std::string_view> TableReader::List(std::string_view cell)
{
	return NullKeyExtension::IsNullKey(cell) ? std::vector<std::string_view>() : Split(cell, ';');
}

void TableReader::operator()(std::string_view column, int &to)
{
	if(const std::string &cell = Cell(column); !cell.empty())
		to = Number(cell);
}

void TableReader::operator()(std::string_view column, bool &to)
{
	const std::string &cell = Cell(column);
	// An empty cell means false, whatever the field held before. Only capitals are accepted, so
	// "true" fails.
	to = cell == "TRUE";
	if(!to && !cell.empty() && cell != "FALSE")
		Fail("\"" + cell + "\" is neither TRUE nor FALSE");
}

void TableReader::operator()(std::string_view column, Rarity &to)
{
	int number = 0;
	(*this)(column, number);
	to = static_cast<Rarity>(number);
	if(NameOf(to).empty())
		Fail("there is no rarity " + std::to_string(number));
}

void TableReader::operator()(std::string_view column, std::vector<int> &to)
{
	for(std::string_view number : List(Cell(column)))
		to.push_back(Number(number));
}

void TableReader::operator()(std::string_view column, std::vector<std::string> &to)
{
	for(std::string_view text : List(Cell(column)))
		to.emplace_back(text);
}

void TableReader::operator()(std::string_view column, std::string &to, std::span<const std::string_view> words)
{
	to = Cell(column);
	if(!NullKeyExtension::IsNullKey(to) && std::ranges::find(words, to) == words.end())
		Fail("nobody knows the word \"" + to + "\"");
}

void TableReader::Unique(std::string_view column, std::string &to)
{
	to = Cell(column);
	// When the key is taken, emplace keeps the older entry, so the message can name the line that
	// had it first.
	const auto [other, isNew] = keys.emplace(to, line);
	if(!isNew)
		Fail("line " + std::to_string(other->second) + " has the same key");
}

void TableReader::RowKey(std::string &to, std::string_view prefix, int &number)
{
	RowKey(to);
	number = NumberOfKey(to, prefix);
}

int TableReader::NumberOfKey(std::string_view key, std::string_view prefix) const
{
	const size_t end = key.rfind('_');
	// -1 marks a key without '_'. It always fails below, because Make puts a '_' into whatever it
	// builds.
	const int number = end == key.npos ? -1 : Number(key.substr(end + 1));
	if(key != Key::Make(prefix, number))
		Fail("\"" + std::string(key) + "\" is no key such as " + Key::Make(prefix, 1));
	return number;
}

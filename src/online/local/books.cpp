/*
 * Opens the SQLite file, or creates it, and mends it from two older copies next to it. OpenBooks
 * puts a copy in place of a file that is missing or empty, opens it, compares it with the first
 * copy by a count of changes in the header, and then repairs single JSON values. A database
 * failure on the way sets the file aside and starts over with the next copy. The count works only
 * if CountChange runs in the transactions that write, and CopyBooks supplies the copies.
 */
#include "online/local/books.h"

#include "engine/json.h"
#include "engine/log.h"

#include <nlohmann/json.hpp>

#include <vector>

using engine::Run;
using engine::Statement;
namespace fs = std::filesystem;

namespace {

// CheckTables looks up the stored text of each table and index in this same string. A changed
// space or line break in a statement is enough for books made earlier to be refused as damaged.
constexpr const char *tables = R"(
CREATE TABLE account (id TEXT PRIMARY KEY, created INTEGER NOT NULL, name TEXT UNIQUE COLLATE NOCASE,
	user TEXT UNIQUE COLLATE NOCASE, password TEXT, leaving INTEGER NOT NULL DEFAULT 0);
CREATE TABLE login (kind TEXT, key TEXT, account TEXT NOT NULL REFERENCES account ON DELETE CASCADE,
	PRIMARY KEY (kind, key));
CREATE TABLE user_data (account TEXT REFERENCES account ON DELETE CASCADE, key TEXT, value TEXT NOT NULL,
	PRIMARY KEY (account, key));
CREATE TABLE statistic (account TEXT REFERENCES account ON DELETE CASCADE, name TEXT, value INTEGER NOT NULL,
	since INTEGER NOT NULL, PRIMARY KEY (account, name));
CREATE TABLE item (account TEXT REFERENCES account ON DELETE CASCADE, item TEXT, uses INTEGER CHECK (uses > 0),
	PRIMARY KEY (account, item));
CREATE TABLE balance (account TEXT REFERENCES account ON DELETE CASCADE, code TEXT,
	amount INTEGER NOT NULL CHECK (amount BETWEEN 0 AND 2000000000), PRIMARY KEY (account, code));
CREATE TABLE unlocked (account TEXT REFERENCES account ON DELETE CASCADE, key TEXT, number INTEGER NOT NULL,
	PRIMARY KEY (account, key));
CREATE TABLE offer (account TEXT PRIMARY KEY REFERENCES account ON DELETE CASCADE, keys TEXT NOT NULL);
CREATE TABLE letter (id INTEGER PRIMARY KEY AUTOINCREMENT, account TEXT REFERENCES account ON DELETE CASCADE,
	letter TEXT, title TEXT, content TEXT, gives TEXT NOT NULL);
CREATE TABLE once (account TEXT REFERENCES account ON DELETE CASCADE, what TEXT, PRIMARY KEY (account, what));
CREATE TABLE day (account TEXT REFERENCES account ON DELETE CASCADE, what TEXT, last INTEGER NOT NULL,
	count INTEGER NOT NULL, PRIMARY KEY (account, what));
CREATE TABLE run (account TEXT PRIMARY KEY REFERENCES account ON DELETE CASCADE, state TEXT NOT NULL,
	taken TEXT NOT NULL, ranked INTEGER NOT NULL, floor INTEGER NOT NULL);
CREATE TABLE reply (account TEXT REFERENCES account ON DELETE CASCADE, number INTEGER, request TEXT NOT NULL,
	answer TEXT NOT NULL, PRIMARY KEY (account, number));
CREATE INDEX standing ON statistic (name, value);
)";

// What SQLite finds nothing wrong with, though no login could succeed: a column with another name, and pages of an
// account that isn't there.
void CheckTables(const engine::Database &books)
{
	// SQLite keeps the CREATE text in the sql column, so a result of 0 from instr means a
	// statement that isn't among ours. SQLite's own tables and automatic indexes are left out by
	// name.
	if(Statement other(books, "SELECT name FROM sqlite_schema WHERE name NOT LIKE 'sqlite_%' AND instr(?, sql) = 0",
	                   std::string_view(tables));
	   other.Step())
		throw engine::DatabaseFailure("the table " + other.Text(0) + " is another one");
	if(Statement lost(books, "PRAGMA foreign_key_check"); lost.Step())
		throw engine::DatabaseFailure("a " + lost.Text(0) + " belongs to nobody");
}

int Header(const engine::Database &books, const std::string &field)
{
	Statement header(books, "PRAGMA " + field);
	header.Step();
	return header.Int(0);
}

// How often the books were written to. New ones have seen less than any others.
constexpr const char *changes = "application_id";
// The first CountChange brings it to 0.
constexpr int unwritten = -1;

void SetHeader(const engine::Database &books, const std::string &field, int value)
{
	Run(books, "PRAGMA " + field + " = " + std::to_string(value));
}

engine::Database Open(const fs::path &path)
{
	engine::Database books = engine::OpenDatabase(path);
	engine::CheckDatabase(books);
	// This holds for one connection and has no effect inside a transaction, so it comes before the
	// creation. The DELETE below needs it to take the account's other rows along.
	Run(books, "PRAGMA foreign_keys = ON");
	const int version = Header(books, "user_version");
	if(version == 0) {
		// Tables and version arrive together. If the program ends before the commit, the version
		// is still 0 and the next opening creates everything again.
		engine::DatabaseTransaction creation(books);
		engine::RunAll(books, tables);
		SetHeader(books, "user_version", 1);
		SetHeader(books, changes, unwritten);
		creation.Commit();
	} else if(version == 1)
		CheckTables(books);
	Run(books, "DELETE FROM account WHERE leaving");
	return books;
}

fs::path Copy(const fs::path &path, int number) { return path.string() + ".copy" + std::to_string(number); }

// SQLite would accept an empty file as a new database, so one counts as missing and a copy gets
// its turn.
bool HoldsSomething(const fs::path &path) { return fs::exists(path) && fs::file_size(path) > 0; }

void Restore(const fs::path &path, const fs::path &copy)
{
	// The copy is written under another name and then renamed, so an interruption can't leave half
	// a file at the path. The old log must go before that, or SQLite might apply it to the
	// restored file.
	const std::string fresh = path.string() + ".new";
	fs::copy_file(copy, fresh, fs::copy_options::overwrite_existing);
	fs::remove(path.string() + "-wal"); // the log of what is gone
	fs::rename(fresh, path);
	engine::LogError("the account is taken from its copy");
}

// SQLite takes a log only as far as it is good, and what the books were before that looks sound.
void CheckLog(const engine::Database &books, const fs::path &copy)
{
	if(!HoldsSomething(copy))
		return;
	try {
		// With 12 in the copy and 9 here, three counted changes are missing. Equal numbers are
		// fine, as right after copying.
		if(Header(Open(copy), changes) <= Header(books, changes))
			return;
	} catch(const engine::DatabaseFailure &) {
		return; // it is the copy that is damaged
	}
	// Thrown outside the try, so that it isn't taken for a damaged copy. OpenBooks then sets the
	// books aside and restores the copy.
	throw engine::DatabaseFailure("the end of its log is lost");
}

// What is kept as JSON, and what takes its place when it is lost; without that, its row goes.
struct JsonColumn {
	std::string table, key, value;
	const char *ifLost;
};
// A run has one row for each account, so its key is the account again and the condition in Where
// names it twice.
const JsonColumn jsonColumns[] = {
    {"user_data", "key", "value", nullptr}, {"letter", "id", "gives", "[]"}, {"run", "account", "taken", "[]"}};

struct Value {
	const JsonColumn &column;
	std::string account, key;

	// The account is bound first and the key second, after any parameter that stands earlier in
	// the statement, such as the new text in an UPDATE.
	std::string Where() const { return " WHERE account = ? AND " + column.key + " = ?"; }
};

// SQLite doesn't notice a letter that has changed. A run is judged by whoever goes on with it.
std::vector<Value> DamagedValues(const engine::Database &books)
{
	// The list is complete before MendValues changes a row, so no table is altered while it is
	// being read.
	std::vector<Value> damaged;
	for(const JsonColumn &column : jsonColumns) {
		Statement rows(books, "SELECT account, " + column.key + ", " + column.value + " FROM " + column.table);
		while(rows.Step())
			if(rows.Text(1) != "C_CampaignData" && engine::TryParseJson(rows.Text(2)).is_discarded())
				damaged.push_back({column, rows.Text(0), rows.Text(1)});
	}
	return damaged;
}

std::string ValueInCopy(const fs::path &copy, const Value &value)
{
	// An empty result stands for a missing copy, a missing row, damaged text or a failing database
	// alike. Valid JSON is never empty, so the two can't be confused.
	if(!HoldsSomething(copy))
		return "";
	try {
		const engine::Database books = engine::OpenDatabase(copy);
		Statement row(books, "SELECT " + value.column.value + " FROM " + value.column.table + value.Where(),
		              value.account, value.key);
		const std::string text = row.Step() ? row.Text(0) : "";
		return engine::TryParseJson(text).is_discarded() ? "" : text;
	} catch(const engine::DatabaseFailure &) {
		return "";
	}
}

// Each is taken from the newest copy in which it is good. One that is good nowhere begins anew.
void MendValues(const engine::Database &books, const fs::path &path)
{
	for(const Value &value : DamagedValues(books)) {
		std::string text;
		// Books in memory have no copies, and their damaged values go straight to the replacement.
		for(int copy = 1; copy <= 2 && text.empty() && !path.empty(); ++copy)
			text = ValueInCopy(Copy(path, copy), value);
		engine::LogError(value.column.table + ' ' + value.key + " is damaged and " +
		                 (text.empty() ? "lost" : "taken from its copy"));
		if(text.empty() && value.column.ifLost)
			text = value.column.ifLost;
		// Text is still empty here only for a column without a replacement. A lost user_data row
		// is deleted, while a letter stays with an empty list.
		if(text.empty())
			Run(books, "DELETE FROM " + value.column.table + value.Where(), value.account, value.key);
		else
			Run(books, "UPDATE " + value.column.table + " SET " + value.column.value + " = ?" + value.Where(), text,
			    value.account, value.key);
	}
}

}

engine::Database OpenBooks(const fs::path &path)
{
	if(path.empty())
		return Open(path);
	// The number lives outside the inner loop, so a copy that proved bad isn't restored again.
	// Damaged books lead to copy 1, then copy 2, then new books.
	for(int copy = 1;;) {
		for(; copy <= 2 && !HoldsSomething(path); ++copy)
			if(HoldsSomething(Copy(path, copy)))
				Restore(path, Copy(path, copy));
		// Asked before Open, which creates the file. When even new books fail, damage isn't the
		// reason, and trying again would never end.
		const bool isNew = !HoldsSomething(path);
		try {
			engine::Database books = Open(path);
			CheckLog(books, Copy(path, 1));
			MendValues(books, path);
			return books;
		} catch(const engine::DatabaseFailure &failure) {
			if(isNew)
				throw engine::CantUse(path, failure);
			engine::SetAsideDamaged(path, failure);
		}
	}
}

// Goes from 4 to 5, say, and is undone with its transaction, so the number tells of committed
// changes.
void CountChange(const engine::Database &books) { SetHeader(books, changes, Header(books, changes) + 1); }

void CopyBooks(const engine::Database &books, const fs::path &path, bool isNewSession)
{
	const std::string fresh = path.string() + ".new";
	std::error_code none;
	// VACUUM INTO refuses a file that already has content, such as one left by an interrupted
	// copy. It also carries the header over, and with it the count that CheckLog compares. It
	// can't run inside a transaction.
	fs::remove(fresh, none);
	Run(books, "VACUUM INTO ?", fresh);
	// Happens after the new copy is complete, so a failure before that leaves both old ones as
	// they were. Without a first copy the renaming fails quietly.
	if(isNewSession)
		fs::rename(Copy(path, 1), Copy(path, 2), none);
	fs::rename(fresh, Copy(path, 1));
}

// SQLite as far as the game uses it: a file of tables, and statements that run on it.
#pragma once

#include "engine/failure.h"

#include <cstdint>
#include <filesystem>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>

struct sqlite3;
struct sqlite3_stmt;

namespace engine {

struct DatabaseFailure : std::runtime_error {
	explicit DatabaseFailure(sqlite3 *database);
	explicit DatabaseFailure(const std::string &damage);
	DatabaseFailure(const std::string &what, int code) : std::runtime_error(what), code(code) {}

	bool IsOfDisk() const; // that is full, or can't be written to

	int code;
};

struct CloseDatabase {
	void operator()(sqlite3 *database) const;
};
using Database = std::unique_ptr<sqlite3, CloseDatabase>;

// Belongs to this program alone from its first use on, and holds after a commit what was written, come what may.
// Without a path it is kept in memory.
Database OpenDatabase(const std::filesystem::path &path);

class Statement {
public:
	// The values take the places of the question marks.
	template <class... Values> Statement(const Database &database, std::string_view sql, const Values &...values)
	    : Statement(database.get(), sql)
	{
		int place = 0;
		(Bind(++place, values), ...);
	}
	~Statement();
	Statement(const Statement &) = delete;
	Statement &operator=(const Statement &) = delete;

	void Bind(int place, std::int64_t number);
	void Bind(int place, std::string_view text);

	// Goes to the next row; false when there is none.
	bool Step();
	void Run();

	bool HoldsInt(int column);
	std::int64_t Int64(int column);
	int Int(int column); // the nearest that there is
	std::string Text(int column);

private:
	Statement(sqlite3 *database, std::string_view sql);
	void Check(int result);

	sqlite3 *database;
	sqlite3_stmt *statement = nullptr;
};

template <class... Values> void Run(const Database &database, std::string_view sql, const Values &...values)
{
	Statement(database, sql, values...).Run();
}

void RunAll(const Database &database, const char *sql); // several statements

// Everything that is written until Commit, or nothing.
class DatabaseTransaction {
public:
	explicit DatabaseTransaction(const Database &database);
	~DatabaseTransaction();
	DatabaseTransaction(const DatabaseTransaction &) = delete;
	DatabaseTransaction &operator=(const DatabaseTransaction &) = delete;
	void Commit();

private:
	const Database &database;
	bool committed = false;
};

// Throws when something in the file doesn't fit together.
void CheckDatabase(const Database &database);

// Makes room for a new file where one is damaged. The old one is kept under a name of its own, since something may
// still be saved from it.
void SetAside(const std::filesystem::path &path, const std::string &damage);
// The same where a database has failed. Only what the file holds may be at fault: everything else, such as a disk that
// fails or another game that is running, is thrown on for the player to read.
void SetAsideDamaged(const std::filesystem::path &path, const DatabaseFailure &failure);
StartFailure CantUse(const std::filesystem::path &path, const DatabaseFailure &failure); // says why
// Whether that has happened since this was last asked, for the player to be told.
bool TakeNewsOfDamage();

}

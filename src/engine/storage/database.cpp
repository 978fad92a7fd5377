/*
 * Wraps SQLite so that connections, statements and transactions end with their scope and errors
 * arrive as DatabaseFailure. OpenDatabase sets up the connection, Statement prepares, binds and
 * steps on it, and DatabaseTransaction rolls back unless Commit succeeded. The code in a failure
 * decides what follows: SetAsideDamaged moves the file away when its contents are at fault and
 * otherwise throws a StartFailure. SetAside also leaves a flag that TakeNewsOfDamage reads and
 * clears.
 */
#include "engine/storage/database.h"

#include <sqlite3.h>

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <limits>
#include <utility>

namespace engine {

namespace fs = std::filesystem;

// Message and code are copied at once, because the next call on the connection may replace them.
DatabaseFailure::DatabaseFailure(sqlite3 *database)
    : std::runtime_error(sqlite3_errmsg(database)), code(sqlite3_errcode(database))
{
}
DatabaseFailure::DatabaseFailure(const std::string &damage) : std::runtime_error(damage), code(SQLITE_CORRUPT) {}

bool DatabaseFailure::IsOfDisk() const
{
	return code == SQLITE_FULL || code == SQLITE_IOERR || code == SQLITE_READONLY;
}

// With statements still open, this form puts off the closing until the last of them is finalized.
void CloseDatabase::operator()(sqlite3 *database) const { sqlite3_close_v2(database); }

Database OpenDatabase(const std::filesystem::path &path)
{
	sqlite3 *opened = nullptr;
	const std::string name = path.empty() ? ":memory:" : path.string();
	const int result = sqlite3_open_v2(name.c_str(), &opened, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr);
	// SQLite usually gives out a handle even when opening fails, so it is owned before the result
	// is checked. The failure reads its message from it, and then it is closed.
	Database database(opened);
	if(result != SQLITE_OK)
		throw DatabaseFailure(opened);
	sqlite3_busy_timeout(opened, 300);
	// Set before WAL is first used, this lets SQLite keep the index of the log in its own memory,
	// without a -shm file. Only the -wal file can then lie beside the database, and SetAside moves
	// that too.
	Run(database, "PRAGMA locking_mode = EXCLUSIVE");
	Run(database, "PRAGMA journal_mode = WAL");
	Run(database, "PRAGMA synchronous = FULL");
	Run(database, "PRAGMA secure_delete = ON"); // what is deleted can't be read any more
	return database;
}

Statement::Statement(sqlite3 *database, std::string_view sql) : database(database)
{
	Check(sqlite3_prepare_v2(database, sql.data(), static_cast<int>(sql.size()), &statement, nullptr));
}
Statement::~Statement() { sqlite3_finalize(statement); }

void Statement::Bind(int place, std::int64_t number) { Check(sqlite3_bind_int64(statement, place, number)); }
void Statement::Bind(int place, std::string_view text)
{
	// SQLITE_TRANSIENT makes SQLite copy the text, so the caller's string need not outlive the
	// call.
	Check(sqlite3_bind_text64(statement, place, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8));
}

bool Statement::Step()
{
	const int result = sqlite3_step(statement);
	if(result != SQLITE_ROW && result != SQLITE_DONE)
		throw DatabaseFailure(database);
	return result == SQLITE_ROW;
}

void Statement::Run()
{
	while(Step()) {
	}
	sqlite3_reset(statement);
}

bool Statement::HoldsInt(int column) { return sqlite3_column_type(statement, column) == SQLITE_INTEGER; }
std::int64_t Statement::Int64(int column) { return sqlite3_column_int64(statement, column); }
int Statement::Int(int column)
{
	using Limits = std::numeric_limits<int>;
	// With an int of 32 bits, 5000000000 becomes 2147483647 instead of wrapping round.
	return static_cast<int>(std::clamp<std::int64_t>(Int64(column), Limits::min(), Limits::max()));
}
std::string Statement::Text(int column)
{
	// The pointer is null for NULL and for an empty value, and both become "". Taking the length
	// from SQLite keeps zero bytes within the text.
	const void *text = sqlite3_column_blob(statement, column);
	return text ? std::string(static_cast<const char *>(text), sqlite3_column_bytes(statement, column)) : "";
}

void Statement::Check(int result)
{
	if(result != SQLITE_OK)
		throw DatabaseFailure(database);
}

void RunAll(const Database &database, const char *sql)
{
	if(sqlite3_exec(database.get(), sql, nullptr, nullptr, nullptr) != SQLITE_OK)
		throw DatabaseFailure(database.get());
}

DatabaseTransaction::DatabaseTransaction(const Database &database) : database(database)
{
	// The write lock is taken here, so a database that is busy fails at the start and not halfway
	// through the writes.
	Run(database, "BEGIN IMMEDIATE");
}
DatabaseTransaction::~DatabaseTransaction()
{
	// A destructor must not throw, so the result of the rollback is passed over.
	if(!committed)
		sqlite3_exec(database.get(), "ROLLBACK", nullptr, nullptr, nullptr);
}
void DatabaseTransaction::Commit()
{
	Run(database, "COMMIT");
	// Set only after COMMIT went through; if that throws, the destructor still rolls back.
	committed = true;
}

void CheckDatabase(const Database &database)
{
	Statement check(database, "PRAGMA integrity_check(1)");
	const std::string found = check.Step() ? check.Text(0) : "ok";
	if(found == "ok")
		return;
	// It also finds fault with pages that the disk didn't give.
	static constexpr std::string_view unread = "error code=";
	const std::size_t code = found.find(unread);
	// The lowest byte of an extended code is its primary code: 266 & 0xff is 10, SQLITE_IOERR.
	// SetAsideDamaged then blames the disk and leaves the file in place.
	throw DatabaseFailure(found, code == found.npos ? SQLITE_CORRUPT : std::atoi(&found[code + unread.size()]) & 0xff);
}

static bool isNewDamage = false;
bool TakeNewsOfDamage() { return std::exchange(isNewDamage, false); }

void SetAside(const fs::path &path, const std::string &damage)
{
	const std::string log = "-wal"; // what SQLite keeps beside the file
	std::string to = path.string() + ".damaged";
	// Tries .damaged, .damaged2, .damaged3 and so on; a name is taken if either the file or its
	// log has it, so neither overwrites an older one.
	for(int number = 2; fs::exists(to) || fs::exists(to + log); ++number)
		to = path.string() + ".damaged" + std::to_string(number);
	LogError(path.string() + " is damaged and set aside: " + damage);
	isNewDamage = true;
	fs::rename(path, to);
	// The log may hold commits that the file lacks, so it goes along under the matching name.
	if(fs::exists(path.string() + log))
		fs::rename(path.string() + log, to + log);
}

StartFailure CantUse(const fs::path &path, const DatabaseFailure &failure)
{
	return {failure.code == SQLITE_FULL ? StartFailure::DiskFull : StartFailure::NoFolder,
	        path.string() + ": " + failure.what()};
}

// The nineteenth byte tells SQLite whether it may write to the file.
static bool SaysThatItIsReadOnly(const fs::path &path)
{
	// The zeros remain if the file is too short or can't be opened, and the answer is then false.
	char header[19] = {};
	std::ifstream(path, std::ios::binary).read(header, sizeof header);
	return static_cast<unsigned char>(header[18]) > 2;
}

void SetAsideDamaged(const fs::path &path, const DatabaseFailure &failure)
{
	// Another connection still held the lock after the wait set in OpenDatabase, so the file
	// itself is not at fault.
	if(failure.code == SQLITE_BUSY)
		throw StartFailure(StartFailure::IsRunning, path.parent_path());
	// Our statements never change, so SQLite only finds an error in one when the file has other tables.
	if(failure.code != SQLITE_CORRUPT && failure.code != SQLITE_NOTADB && failure.code != SQLITE_ERROR &&
	   !SaysThatItIsReadOnly(path))
		throw CantUse(path, failure);
	SetAside(path, failure.what());
}
}

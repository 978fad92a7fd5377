#include "engine/storage/database.h"

#include <sqlite3.h>

namespace engine {

DatabaseFailure::DatabaseFailure(sqlite3 *database)
    : std::runtime_error(sqlite3_errmsg(database)), code(sqlite3_errcode(database))
{
}
DatabaseFailure::DatabaseFailure(const std::string &damage) : std::runtime_error(damage), code(SQLITE_CORRUPT) {}

bool DatabaseFailure::IsDamage() const
{
	switch(code) {
	case SQLITE_BUSY:
	case SQLITE_CANTOPEN:
	case SQLITE_FULL:
	case SQLITE_NOMEM:
	case SQLITE_PERM:
	case SQLITE_READONLY:
		return false;
	default:
		return true;
	}
}

void CloseDatabase::operator()(sqlite3 *database) const { sqlite3_close_v2(database); }

Database OpenDatabase(const std::filesystem::path &path)
{
	sqlite3 *opened = nullptr;
	const std::string name = path.empty() ? ":memory:" : path.string();
	const int result = sqlite3_open_v2(name.c_str(), &opened, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr);
	Database database(opened);
	if(result != SQLITE_OK)
		throw DatabaseFailure(opened);
	sqlite3_busy_timeout(opened, 300);
	Run(database, "PRAGMA locking_mode = EXCLUSIVE");
	Run(database, "PRAGMA journal_mode = WAL");
	Run(database, "PRAGMA synchronous = FULL");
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
	Check(sqlite3_bind_text64(statement, place, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8));
}
void Statement::Bind(int place, std::nullptr_t) { Check(sqlite3_bind_null(statement, place)); }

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
std::string Statement::Text(int column)
{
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
	Run(database, "BEGIN IMMEDIATE");
}
DatabaseTransaction::~DatabaseTransaction()
{
	if(!committed)
		sqlite3_exec(database.get(), "ROLLBACK", nullptr, nullptr, nullptr);
}
void DatabaseTransaction::Commit()
{
	Run(database, "COMMIT");
	committed = true;
}

void CheckDatabase(const Database &database)
{
	Statement check(database, "PRAGMA quick_check(1)");
	if(check.Step() && check.Text(0) != "ok")
		throw DatabaseFailure(check.Text(0));
}

void RenameDatabase(const std::filesystem::path &from, const std::filesystem::path &to)
{
	for(const char *ending : {"", "-wal"}) {
		std::error_code none;
		std::filesystem::rename(from.string() + ending, to.string() + ending, none);
	}
}

}

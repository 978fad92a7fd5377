/*
 * Holds the entries in a map in memory and mirrors them into two SQLite files. Getters read the
 * map alone; setters and deletions change it and note the key in changed, and Flush writes just
 * those keys to each open file under the next flush number. On opening, the readable file with the
 * higher number supplies the entries and the other is brought up to it. A Transaction holds
 * flushes back and keeps a copy of the state to return to.
 */
#include "engine/storage/key_value_store.h"

#include "engine/log.h"
#include "engine/storage/database.h"

#include <cstdint>
#include <stdexcept>
#include <utility>

namespace engine {

namespace fs = std::filesystem;

// A table of entries. The header of the file tells the number of the flush that it holds, and a checksum of all
// entries: SQLite itself doesn't notice when the end of a long text is lost.
struct KeyValueStore::File {
	explicit File(const fs::path &path) : database(OpenDatabase(path))
	{
		Run(database, "CREATE TABLE IF NOT EXISTS entries (key TEXT PRIMARY KEY, value) WITHOUT ROWID");
		flushes = Header("user_version");
	}

	int Header(const std::string &field) const
	{
		Statement header(database, "PRAGMA " + field);
		header.Step();
		return header.Int(0);
	}

	static int Checksum(const Entries &entries)
	{
		std::uint32_t sum = 2166136261;
		const auto add = [&sum](std::string_view text) {
			for(const unsigned char byte : text)
				sum = (sum ^ byte) * 16777619;
			// Marks the end of a text, as hashing a zero byte would. Without it "ab" then "c"
			// would give the same sum as "a" then "bc".
			sum *= 16777619;
		};
		for(const auto &[key, value] : entries) {
			add(key);
			if(const int *number = std::get_if<int>(&value))
				add(std::to_string(*number));
			else
				add(std::get<std::string>(value));
		}
		return static_cast<int>(sum);
	}

	Entries Read() const
	{
		CheckDatabase(database);
		Entries entries;
		Statement rows(database, "SELECT key, value FROM entries");
		while(rows.Step())
			entries.emplace(rows.Text(0), rows.HoldsInt(1) ? Value(rows.Int(1)) : Value(rows.Text(1)));
		// Flush 0 is not checked: a new file has 0 as its application_id, while the sum of no
		// entries is 2166136261.
		if(flushes && Checksum(entries) != Header("application_id"))
			throw DatabaseFailure("its entries are not those that were written");
		return entries;
	}

	// Touches only the rows in changed, yet the checksum covers all entries, so the rest of the
	// table must already match them. Rows, number and checksum share one transaction, and flushes
	// moves only after the commit.
	void Write(const Entries &entries, const Keys &changed, int flush)
	{
		DatabaseTransaction transaction(database);
		Statement put(database, "INSERT OR REPLACE INTO entries VALUES (?, ?)");
		Statement remove(database, "DELETE FROM entries WHERE key = ?");
		for(const std::string &key : changed) {
			const auto entry = entries.find(key);
			Statement &change = entry == entries.end() ? remove : put;
			change.Bind(1, key);
			if(entry != entries.end())
				std::visit([&put](const auto &value) { put.Bind(2, value); }, entry->second);
			change.Run();
		}
		Run(database, "PRAGMA user_version = " + std::to_string(flush));
		Run(database, "PRAGMA application_id = " + std::to_string(Checksum(entries)));
		transaction.Commit();
		flushes = flush;
	}

	Database database;
	int flushes;
};

KeyValueStore::KeyValueStore() = default;

KeyValueStore::KeyValueStore(const fs::path &file)
{
	const fs::path paths[] = {file, file.string() + ".copy"};
	for(int i = 0; i < 2; ++i) {
		try {
			files[i] = std::make_unique<File>(paths[i]);
			Entries read = files[i]->Read();
			if(files[i]->flushes > flushes) {
				flushes = files[i]->flushes;
				entries = std::move(read);
			}
		} catch(const DatabaseFailure &failure) {
			files[i].reset();
			SetAsideDamaged(paths[i], failure);
		}
	}

	// A file that was lost or left behind is filled from the other. All are written to: a game that could never save
	// doesn't begin.
	for(int i = 0; i < 2; ++i) {
		try {
			if(!files[i])
				files[i] = std::make_unique<File>(paths[i]);
			Keys missing;
			// Keys of both sides are needed: a file with a and b, filled from entries b and c,
			// must lose a and get b and c. With equal numbers the set stays empty and Write only
			// renews the header.
			if(files[i]->flushes != flushes)
				for(const Entries &each : {files[i]->Read(), entries})
					for(const auto &[key, value] : each)
						missing.insert(key);
			files[i]->Write(entries, missing, flushes);
		} catch(const DatabaseFailure &failure) {
			LogError(paths[i].string() + ": " + failure.what());
			files[i].reset();
			// The second file was just dropped, so this throws only when neither could be written;
			// one alone is enough to go on.
			if(!files[0] && i == 1)
				throw CantUse(paths[i], failure);
		}
	}
}

KeyValueStore::~KeyValueStore() { Flush(); }

int KeyValueStore::GetInt(std::string_view key, int byDefault) const
{
	const auto entry = entries.find(key);
	const int *number = entry == entries.end() ? nullptr : std::get_if<int>(&entry->second);
	return number ? *number : byDefault;
}

bool KeyValueStore::GetBool(std::string_view key, bool byDefault) const { return GetInt(key, byDefault) != 0; }

std::optional<std::string> KeyValueStore::GetText(std::string_view key) const
{
	const auto entry = entries.find(key);
	const std::string *text = entry == entries.end() ? nullptr : std::get_if<std::string>(&entry->second);
	return text ? std::optional(*text) : std::nullopt;
}

void KeyValueStore::Set(std::string_view key, Value value)
{
	entries.insert_or_assign(std::string(key), std::move(value));
	changed.emplace(key);
}

void KeyValueStore::SetInt(std::string_view key, int value) { Set(key, value); }
void KeyValueStore::SetBool(std::string_view key, bool value) { Set(key, value ? 1 : 0); }
void KeyValueStore::SetText(std::string_view key, std::string_view value) { Set(key, std::string(value)); }

void KeyValueStore::Delete(std::string_view key)
{
	const auto entry = entries.find(key);
	if(entry == entries.end())
		return;
	entries.erase(entry);
	changed.emplace(key);
}

void KeyValueStore::DeleteAll()
{
	// Noted before the map is cleared, or the next flush wouldn't know which rows to delete.
	for(const auto &[key, value] : entries)
		changed.insert(key);
	entries.clear();
}

bool KeyValueStore::Flush()
{
	if(transaction || changed.empty())
		return true;

	// Both are null only for a store in memory, which has nothing to write: a successful flush
	// keeps at least one file.
	bool written = !files[0] && !files[1];
	for(const auto &file : files) {
		try {
			if(file) {
				file->Write(entries, changed, flushes + 1);
				written = true;
			}
		} catch(const DatabaseFailure &failure) {
			LogError(std::string("the player's data could not be written: ") + failure.what());
		}
	}
	if(!written)
		return false;

	// If one file took 8 and the other failed at 7, the latter is dropped below. Had both failed,
	// number and changes would have stayed for the next try.
	++flushes;
	changed.clear();
	// A file that missed this flush can't take the next one; it is filled anew when the store is opened again.
	for(auto &file : files)
		if(file && file->flushes != flushes)
			file.reset();
	return true;
}

KeyValueStore::Transaction::Transaction(KeyValueStore &store)
    : store(store), outer(std::exchange(store.transaction, this)), entries(store.entries), changed(store.changed)
{
}

// Restores changed along with the entries, so changes from before the transaction still wait for a
// flush. Transactions must end in the reverse order of their beginning, since each puts back its
// outer one.
KeyValueStore::Transaction::~Transaction()
{
	if(committed)
		return;
	store.transaction = outer;
	store.entries = std::move(entries);
	store.changed = std::move(changed);
}

bool KeyValueStore::Transaction::Commit()
{
	committed = true;
	store.transaction = outer;
	// Inside an outer transaction this writes nothing and returns true; the changes reach the
	// files with the outermost Commit, or are taken back with it.
	return store.Flush();
}

}

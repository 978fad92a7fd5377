// Numbers, flags and texts that the game keeps on this device, each under a key.
// A change counts at once; it outlives the program from the next flush on.
#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <variant>

namespace engine {

class KeyValueStore {
public:
	// Kept in memory only.
	KeyValueStore();
	// Kept in two equal files, so that the last flushed state outlives the loss of either.
	// Throws when they can't be read or written, or belong to a game that is running. One whose content is damaged is
	// set aside, never thrown away.
	explicit KeyValueStore(const std::filesystem::path &file);
	~KeyValueStore();

	int GetInt(std::string_view key, int byDefault = 0) const;
	bool GetBool(std::string_view key, bool byDefault = false) const;
	// None when the key is absent, which is not the same as an empty text.
	std::optional<std::string> GetText(std::string_view key) const;

	void SetInt(std::string_view key, int value);
	void SetBool(std::string_view key, bool value);
	void SetText(std::string_view key, std::string_view value);
	void Delete(std::string_view key);
	void DeleteAll();

	// Writes all changes since the last flush, or none of them: then the log says why, they wait for the next flush,
	// and the result is false.
	bool Flush();

	// Changes that only make sense together. A flush waits for the end of the transaction;
	// one that ends without Commit takes back everything that was changed meanwhile.
	class Transaction;

private:
	using Value = std::variant<int, std::string>;
	using Entries = std::map<std::string, Value, std::less<>>;
	using Keys = std::set<std::string, std::less<>>;
	struct File;

	void Set(std::string_view key, Value value);

	Entries entries;
	Keys changed;
	std::unique_ptr<File> files[2]; // none when kept in memory
	int flushes = 0;
	Transaction *transaction = nullptr;
};

class KeyValueStore::Transaction {
public:
	explicit Transaction(KeyValueStore &store);
	~Transaction();
	Transaction(const Transaction &) = delete;
	Transaction &operator=(const Transaction &) = delete;

	// Keeps the changes and flushes them.
	bool Commit();

private:
	KeyValueStore &store;
	Transaction *outer;
	Entries entries;
	Keys changed;
	bool committed = false;
};

}

// Secrets of the player, each under a name: in the desktop's keyring or, where none takes them,
// in a file that only its user can read.
#pragma once

#include "engine/storage/keyring.h"

#include <filesystem>
#include <map>

namespace engine {

class CredentialStore {
public:
	// Kept in memory only.
	CredentialStore() = default;
	CredentialStore(std::filesystem::path file, bool useKeyring);

	void Put(const std::string &name, const std::string &secret);
	std::optional<std::string> Get(const std::string &name);
	void Delete(const std::string &name);
	void DeleteAll();

private:
	void WriteFile() const;

	std::filesystem::path file;
	std::optional<Keyring> keyring;
	std::map<std::string, std::string> secrets; // those that no keyring took
};

}

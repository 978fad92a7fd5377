/*
 * Keeps named secrets in the keyring if there is one and it accepts them, and otherwise in a map
 * that is mirrored to a JSON file. The constructor reads the file into the map, and changes to the
 * map write the whole file anew. Get asks the map before the keyring, so Put has to remove an
 * older entry there once the keyring has taken the new secret.
 */
#include "engine/storage/credential_store.h"

#include "engine/json.h"
#include "engine/log.h"
#include "engine/storage/database.h"

#include <nlohmann/json.hpp>

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cstring>
#include <fstream>

namespace engine {

CredentialStore::CredentialStore(std::filesystem::path path, bool useKeyring) : file(std::move(path))
{
	if(useKeyring)
		keyring.emplace();
	if(!std::filesystem::exists(file))
		return;
	try {
		std::ifstream in(file);
		secrets = Json::parse(in).get<std::map<std::string, std::string>>();
	} catch(const Json::exception &) {
		chmod(file.c_str(), S_IRUSR | S_IWUSR); // there may still be secrets in it
		SetAside(file, "it can't be read");     // the failure itself may quote one
	}
}

void CredentialStore::Put(const std::string &name, const std::string &secret)
{
	if(!keyring || !keyring->Put(name, secret))
		secrets[name] = secret;
	else if(!secrets.erase(name))
		return;
	WriteFile();
}

// The file comes first: what stands there was put when the keyring, which may hold something older, took nothing.
std::optional<std::string> CredentialStore::Get(const std::string &name)
{
	if(const auto secret = secrets.find(name); secret != secrets.end())
		return secret->second;
	return keyring ? keyring->Get(name) : std::nullopt;
}

void CredentialStore::Delete(const std::string &name)
{
	if(keyring)
		keyring->Delete(name);
	if(secrets.erase(name))
		WriteFile();
}

void CredentialStore::DeleteAll()
{
	if(keyring)
		keyring->DeleteAll();
	secrets.clear();
	WriteFile();
}

void CredentialStore::WriteFile() const
{
	if(file.empty())
		return;
	const std::string text = Json(secrets).dump();
	const std::string fresh = file.string() + ".new";
	// O_EXCL refuses a file that exists, so a leftover from an interrupted write has to go first.
	// Creating it anew also gives it the mode for its owner alone.
	unlink(fresh.c_str());
	const int out = open(fresh.c_str(), O_WRONLY | O_CREAT | O_EXCL, S_IRUSR | S_IWUSR);
	const bool written =
	    out >= 0 && write(out, text.data(), text.size()) == static_cast<ssize_t>(text.size()) && fsync(out) == 0;
	if(out >= 0)
		close(out);
	// The old file is replaced only once the new one is written in full and synced; until then it
	// stays as it was.
	if(!written || rename(fresh.c_str(), file.c_str()) != 0)
		LogError("credentials could not be written to " + file.string() + ": " + std::strerror(errno));
}

}

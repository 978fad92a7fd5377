// What the game keeps on this device for its player. It stays in memory until a PlayerData is opened in a folder,
// so tests and runs without a window leave the player's own data alone.
#pragma once

#include "engine/storage/credential_store.h"
#include "engine/storage/key_value_store.h"

namespace engine {

// The newest PlayerData is the one in use; its end brings back the one before.
class PlayerData {
public:
	// Empty, kept in memory only.
	PlayerData();
	explicit PlayerData(const std::filesystem::path &folder, bool useKeyring = false);
	~PlayerData();
	PlayerData(const PlayerData &) = delete;
	PlayerData &operator=(const PlayerData &) = delete;

	KeyValueStore store;
	CredentialStore credentials;

private:
	PlayerData *before;
};

KeyValueStore &Store();
CredentialStore &Credentials();

// Where the desktop keeps this game's data.
std::filesystem::path PlayerFolder();

}

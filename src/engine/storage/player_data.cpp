#include "engine/storage/player_data.h"

#include <SDL_filesystem.h>

#include <stdexcept>
#include <utility>

namespace engine {

namespace {

PlayerData *current = nullptr;

PlayerData &Current()
{
	if(!current)
		static PlayerData inMemory; // becomes the current one
	return *current;
}

const std::filesystem::path &Made(const std::filesystem::path &folder)
{
	std::filesystem::create_directories(folder);
	return folder;
}

}

PlayerData::PlayerData() : before(std::exchange(current, this)) {}

PlayerData::PlayerData(const std::filesystem::path &folder, bool useKeyring)
    : store(Made(folder) / "store.db"), credentials(folder / "credentials", useKeyring),
      before(std::exchange(current, this))
{
}

PlayerData::~PlayerData() { current = before; }

KeyValueStore &Store() { return Current().store; }
CredentialStore &Credentials() { return Current().credentials; }

std::filesystem::path PlayerFolder()
{
	char *found = SDL_GetPrefPath("", "sevenfloors");
	if(!found)
		throw std::runtime_error("no folder for the player's data");
	const std::filesystem::path folder = found;
	SDL_free(found);
	return folder;
}

}

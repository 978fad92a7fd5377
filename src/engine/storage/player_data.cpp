/*
 * Gives the engine one current PlayerData. Each new one takes the place of the last and remembers
 * it, so they must end in reverse order; when there is none, the first use makes one in memory.
 */
#include "engine/storage/player_data.h"

#include "engine/failure.h"

#include <SDL_error.h>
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
	try {
		std::filesystem::create_directories(folder);
	} catch(const std::filesystem::filesystem_error &failure) {
		throw StartFailure(StartFailure::NoFolder, folder.string() + ": " + failure.code().message());
	}
	return folder;
}

}

PlayerData::PlayerData() : before(std::exchange(current, this)) {}

// Made runs first because store is the first member, so the folder exists when both stores open. A
// constructor that throws leaves current untouched, as it is set last.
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
		throw StartFailure(StartFailure::NoFolder, SDL_GetError());
	const std::filesystem::path folder = found;
	SDL_free(found);
	return folder;
}

}

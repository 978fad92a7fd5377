/*
 * Finds clips by name and pitch, reading the recipes on first use. Each pair gets one clip, made
 * when first asked for and kept.
 */
#include "engine/sound/clip.h"
#include "engine/failure.h"
#include "engine/sound/recipes.h"
#include "engine/sound/synth.h"
#include "engine/template.h"

#include <map>
#include <vector>

namespace engine {

namespace {

struct Catalogue {
	bool loaded = false;
	SoundRecipes recipes;
	std::map<std::pair<std::string, float>, const SoundClip *> clips;
	std::vector<std::unique_ptr<const SoundClip>> handedOut; // whoever has one may keep it
};

Catalogue &Sounds()
{
	static Catalogue sounds;
	return sounds;
}

}

void LoadSounds(const std::string &folder)
{
	// Set before reading, so a failed read isn't repeated at every FindSound.
	Sounds().loaded = true;
	Sounds().recipes = ReadSoundRecipes(folder);
	// Only the lookup is emptied; clips in handedOut keep their addresses.
	Sounds().clips.clear();
}

const SoundClip *FindSound(std::string_view name, float pitch)
{
	Catalogue &sounds = Sounds();
	if(!sounds.loaded)
		Guarded([] { LoadSounds(AssetsFolder() + "/sounds"); });
	const auto recipe = sounds.recipes.find(name);
	if(recipe == sounds.recipes.end())
		return nullptr;
	const SoundClip *&clip = sounds.clips[{std::string(name), pitch}];
	if(!clip) {
		// A higher pitch plays shorter: length 3 at pitch 1.5 lasts 2.
		const float length = recipe->second->Length() / pitch;
		sounds.handedOut.push_back(
		    std::make_unique<SoundClip>(SoundClip{recipe->first, recipe->second, pitch, length}));
		clip = sounds.handedOut.back().get();
	}
	return clip;
}

}

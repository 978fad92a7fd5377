/*
 * Checks sounds from recipe to playback. Recipes are read from a folder, wrong ones must be
 * refused with file and line, and the game's own are turned into samples and measured. Sources are
 * played both without a device, where StepSounds alone moves their time, and on OpenAL's null
 * device, which keeps its own pace. The loaded sounds are global, so a test that replaces them has
 * to load the game's again.
 */
#include "engine/failure.h"
#include "engine/sound/clip.h"
#include "engine/sound/recipes.h"
#include "engine/sound/source.h"
#include "engine/sound/synth.h"
#include "engine/template.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <random>
#include <thread>

using namespace engine;

namespace {

// A folder of recipes that lasts as long as the test.
struct Recipes {
	std::filesystem::path folder =
	    std::filesystem::temp_directory_path() / ("sounds" + std::to_string(std::random_device()()));

	explicit Recipes(const std::string &text)
	{
		std::filesystem::create_directory(folder);
		std::ofstream(folder / "sounds.yaml") << text;
	}
	~Recipes() { std::filesystem::remove_all(folder); }
};

// Measured as int, since the magnitude of the lowest sample, 32768, doesn't fit into 16 bits.
int Peak(const std::vector<std::int16_t> &samples)
{
	int peak = 0;
	for(const std::int16_t sample : samples)
		peak = std::max(peak, std::abs(int{sample}));
	return peak;
}

}

TEST(Sound, PassesItsTimeWithoutADevice)
{
	const Recipes recipes("beep: [{attack: 0.1, hold: 0.2, decay: 0.2}]");
	LoadSounds(recipes.folder);
	EXPECT_EQ(FindSound("nobody wrote this"), nullptr);
	const SoundClip *beep = FindSound("beep"), *high = FindSound("beep", 2);
	ASSERT_TRUE(beep && high);
	// The length is attack, hold and decay together: 0.1 + 0.2 + 0.2. Asking for twice the pitch
	// halves it.
	EXPECT_FLOAT_EQ(beep->length, 0.5f);
	EXPECT_FLOAT_EQ(high->length, 0.25f);

	AudioSource source;
	source.Play();
	source.PlayOneShot(nullptr);
	EXPECT_FALSE(source.IsPlaying()) << "no clip, no sound";

	source.PlayOneShot(high);
	StepSounds(0.2f);
	source.PlayOneShot(high); // over the first
	// The first shot ended at 0.25, but the second began at 0.2 and lasts until 0.45, so the
	// source still plays at 0.4 and is silent at 0.5.
	StepSounds(0.2f);
	EXPECT_TRUE(source.IsPlaying());
	StepSounds(0.1f);
	EXPECT_FALSE(source.IsPlaying());

	source.SetClip(beep);
	source.SetPitch(0.5f); // half as fast
	source.Play();
	// At half speed the 0.5 seconds take a whole one, so 0.9 isn't the end yet.
	StepSounds(0.9f);
	EXPECT_TRUE(source.IsPlaying());
	source.SetLooping(true);
	StepSounds(5);
	EXPECT_TRUE(source.IsPlaying());
	source.SetLooping(false);
	// Without looping the current pass is the last, and a pass takes one second here.
	StepSounds(1);
	EXPECT_FALSE(source.IsPlaying());
	LoadSounds(AssetsFolder() + "/sounds");
}

TEST(Sound, RecipesThatDoNotFitAreNamed)
{
	// A range check written as two comparisons can let .nan through, so it has a case of its own.
	// For the unclosed list only the place is compared, as the rest of the message isn't fixed
	// here.
	const struct {
		const char *text, *complaint;
	} cases[] = {
	    {"a:\n  - {wave: sin}", "sounds.yaml:2: there is no wave \"sin\""},
	    {"a:\n  - {decya: 1}", "sounds.yaml:2: a tone has no \"decya\""},
	    {"a: [{decay: .nan}]", "sounds.yaml:1: a number from 0.001 to 180 belongs here"},
	    {"a: [{pitch: [440, 0]}]", "sounds.yaml:1: a number from 1 to 14000 belongs here"},
	    {"a: [{times: 1000, every: 1}]", "sounds.yaml:1: this sound is too long"},
	    {"a: []", "sounds.yaml:1: a list of tones belongs here"},
	    {"a: [{}]\nb: [{}]\na: [{}]", "sounds.yaml:3: there is a sound \"a\" already"},
	    {"a: [{}", "sounds.yaml:1: "},
	    {"a: {chords: 1 5, parts: [{play: lyre, bars: m}]}", "sounds.yaml:1: there is no instrument \"lyre\""},
	    {"a: {chords: 1 8, parts: []}", "sounds.yaml:1: chords are steps of the scale from 1 to 7, not \"8\""},
	    {"a: [{}]\nb: {chords: 1,\n  parts: [{play: a, bars: m--q}]}", "sounds.yaml:3: a bar is written with"},
	    {"a: {key: H major, parts: []}", "sounds.yaml:1: a key such as"},
	};
	for(const auto &[text, complaint] : cases) {
		const Recipes recipes(text);
		try {
			ReadSoundRecipes(recipes.folder);
			ADD_FAILURE() << "accepted: " << text;
		} catch(const DataError &error) {
			// Searched for inside the message, so text before and after the complaint doesn't
			// matter.
			EXPECT_NE(std::string(error.what()).find(complaint), std::string::npos) << error.what();
		}
	}
}

// Whoever writes a recipe can't hear on the build machine whether it sounds at all.
TEST(Sound, TheGamesSoundsAreHeardAndDoNotClick)
{
	for(const auto &[name, recipe] : ReadSoundRecipes(AssetsFolder() + "/sounds")) {
		// Null for music, which isn't a LayeredSound.
		const auto *sound = dynamic_cast<const LayeredSound *>(recipe.get());
		if(!sound && name != "world_desert")
			continue; // music is made of the same notes; one piece stands for all
		const std::vector<std::int16_t> samples = recipe->Make();
		ASSERT_EQ(samples.size(), static_cast<std::size_t>(recipe->Length() * sampleRate)) << name;
		// Loud enough to be heard, yet below 32767, the highest value a sample can hold, where the
		// wave would be cut flat.
		EXPECT_GT(Peak(samples), 1500) << name;
		EXPECT_LT(Peak(samples), 32767) << name;
		// A sound that doesn't loop has to fade out, or its end is heard as a click.
		if(sound && sound->loop == 0)
			EXPECT_LT(std::abs(samples.back()), 50) << name << " breaks off";
		// The largest step between neighbouring samples is the measure for the seam: if it is 900,
		// a jump of 1200 from the last sample back to the first would stand out.
		int steepest = 0;
		for(std::size_t i = 1; i < samples.size(); ++i)
			steepest = std::max(steepest, std::abs(samples[i] - samples[i - 1]));
		EXPECT_LE(std::abs(samples.front() - samples.back()), steepest) << name << " clicks where it begins again";
	}
}

// OpenAL's own stand-in for a sound card takes the samples at the pace of a real one.
TEST(Sound, MusicIsMadeBesideTheGame)
{
	// Has to be set before the device is opened, as OpenAL chooses its driver then.
	setenv("ALSOFT_DRIVERS", "null", 1);
	ASSERT_TRUE(OpenSoundDevice());
	AudioSource source;
	source.SetClip(FindSound("victory"));
	source.Play();
	StepSounds(100); // its time has not begun
	EXPECT_TRUE(source.IsPlaying());
	// Waits in real time for the piece to be made and played, but gives up after 1000 rounds of 10
	// milliseconds, so a hang becomes a failure.
	for(int i = 0; i < 1000 && source.IsPlaying(); ++i) {
		std::this_thread::sleep_for(std::chrono::milliseconds(10));
		StepSounds(1);
	}
	EXPECT_FALSE(source.IsPlaying());

	source.Play(); // and is dropped while it is being made again
	source.Stop();
	source.SetClip(FindSound("click"));
	source.SetLooping(true);
	source.Play();
	// Closed while a looping clip plays: the source must carry on without the device.
	CloseSoundDevice();
	StepSounds(1);
	EXPECT_TRUE(source.IsPlaying()) << "goes on in silence";
}

/*
 * Turns the YAML tables of a folder into a map from names to recipes. Each written value travels
 * as an Entry, which checks its kind and range and throws a DataError with file and line, so
 * reading stops at the first thing that does not fit. Layered sounds are read as they are met;
 * scores are put aside until all tables are through, because their parts look up instruments in
 * the same map. The length is checked after the members of a sound or score are read, as several
 * of them add to it.
 */
#include "engine/sound/recipes.h"
#include "engine/failure.h"
#include "engine/sound/score.h"

#include <yaml-cpp/yaml.h>

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <sstream>

namespace engine {

namespace {

constexpr float longest = 180; // seconds; more is a slip of the pen

// Something written in a table, with the place where it stands.
struct Entry {
	// Only a reference: the file name must outlive every Entry made from it, also the scores put
	// aside until the end.
	const std::string &file;
	YAML::Node node;

	[[noreturn]] void Fail(const std::string &what) const { throw DataError(file, node.Mark().line + 1, what); }

	std::string Text() const
	{
		if(!node.IsScalar())
			Fail("one word or number belongs here");
		return node.Scalar();
	}
	float Number(float least, float most) const
	{
		float number = 0;
		// Written as a negated test, so that .nan, which YAML reads as a number, fails too: no
		// comparison with it is true.
		if(!node.IsScalar() || !YAML::convert<float>::decode(node, number) || !(number >= least && number <= most)) {
			std::ostringstream range;
			range << "a number from " << least << " to " << most << " belongs here";
			Fail(range.str());
		}
		return number;
	}
	int Whole(int least, int most) const
	{
		// The range is checked first, so the conversion to int can't overflow. 3 and 3.0 pass; 3.5
		// is cut to 3, differs and fails.
		const float number = Number(static_cast<float>(least), static_cast<float>(most));
		if(number != static_cast<float>(static_cast<int>(number)))
			Fail("a whole number belongs here");
		return static_cast<int>(number);
	}
	// A single number gives a Glide that stays where it is: 440 becomes {440, 440}. Two numbers,
	// [440, 220], go from the first to the second, both under the same limits.
	Glide Way(float least, float most) const
	{
		if(node.IsScalar())
			return {Number(least, most), Number(least, most)};
		const auto [from, to] = Pair(least, most, most);
		return {from, to};
	}
	std::pair<float, float> Pair(float least, float most, float mostSecond) const
	{
		if(!node.IsSequence() || node.size() != 2)
			Fail("two numbers belong here");
		return {Entry{file, node[0]}.Number(least, most), Entry{file, node[1]}.Number(least, mostSecond)};
	}
	Swing Sway(float mostDepth) const
	{
		const auto [swingRate, depth] = Pair(0, 50, mostDepth);
		return {swingRate, depth};
	}
	template <class Call> void EachMember(Call call) const
	{
		if(!node.IsMap())
			Fail("members with names belong here");
		for(const auto &member : node)
			call(Entry{file, member.first}.Text(), Entry{file, member.second});
	}
};

// ReadWave casts the place in this list to Tone::Wave, so the order must stay that of the enum.
constexpr const char *waves[] = {"sine", "triangle", "square", "saw", "noise", "pluck"};

void Sift(Tone &tone, Tone::Filter filter, const Entry &entry)
{
	tone.filter = filter;
	tone.cutoff = entry.Way(20, 16000);
}

void ReadWave(Tone &tone, const Entry &entry)
{
	const std::string name = entry.Text();
	const auto found = std::find(std::begin(waves), std::end(waves), name);
	if(found == std::end(waves))
		entry.Fail("there is no wave \"" + name + "\"");
	tone.wave = static_cast<Tone::Wave>(found - waves);
}

void ReadHold(Tone &tone, const Entry &entry)
{
	tone.held = entry.node.IsScalar() && entry.node.Scalar() == "note";
	if(!tone.held)
		tone.hold = entry.Number(0, longest);
}

// A new member of a tone needs only a row here. The limits guard the arithmetic of the
// synthesizer: attack, decay and sharpness stay above 0 because it divides by them, and a vibrato
// of at most 0.9 keeps the frequency at a tenth of itself or more instead of letting it reach 0.
constexpr struct {
	const char *name;
	void (*read)(Tone &, const Entry &);
} toneMembers[] = {
    {"wave", ReadWave},
    {"hold", ReadHold},
    {"pitch", [](Tone &tone, const Entry &entry) { tone.pitch = entry.Way(1, 14000); }},
    {"gain", [](Tone &tone, const Entry &entry) { tone.gain = entry.Number(0, 10); }},
    {"at", [](Tone &tone, const Entry &entry) { tone.at = entry.Number(0, longest); }},
    {"attack", [](Tone &tone, const Entry &entry) { tone.attack = entry.Number(0.001f, longest); }},
    {"decay", [](Tone &tone, const Entry &entry) { tone.decay = entry.Number(0.001f, longest); }},
    {"low", [](Tone &tone, const Entry &entry) { Sift(tone, Tone::Filter::Low, entry); }},
    {"high", [](Tone &tone, const Entry &entry) { Sift(tone, Tone::Filter::High, entry); }},
    {"band", [](Tone &tone, const Entry &entry) { Sift(tone, Tone::Filter::Band, entry); }},
    {"sharpness", [](Tone &tone, const Entry &entry) { tone.sharpness = entry.Number(0.3f, 50); }},
    {"bell", [](Tone &tone, const Entry &entry) { tone.bell = entry.Sway(10); }},
    {"vibrato", [](Tone &tone, const Entry &entry) { tone.vibrato = entry.Sway(0.9f); }},
    {"tremolo", [](Tone &tone, const Entry &entry) { tone.tremolo = entry.Sway(1); }},
    {"drift", [](Tone &tone, const Entry &entry) { tone.drift = entry.Sway(1); }},
    {"times", [](Tone &tone, const Entry &entry) { tone.times = entry.Whole(1, 1000); }},
    {"every", [](Tone &tone, const Entry &entry) { tone.every = entry.Number(0, longest); }},
    {"spread", [](Tone &tone, const Entry &entry) { tone.spread = entry.Number(0, 1); }},
};

void ReadTones(LayeredSound &sound, const Entry &list)
{
	if(!list.node.IsSequence() || list.node.size() == 0)
		list.Fail("a list of tones belongs here");
	for(const YAML::Node &node : list.node) {
		Tone &tone = sound.tones.emplace_back();
		Entry{list.file, node}.EachMember([&tone](const std::string &name, const Entry &entry) {
			for(const auto &member : toneMembers)
				if(name == member.name)
					return member.read(tone, entry);
			entry.Fail("a tone has no \"" + name + "\"");
		});
	}
}

std::shared_ptr<const SoundRecipe> ReadLayered(const Entry &entry)
{
	auto sound = std::make_shared<LayeredSound>();
	if(entry.node.IsSequence())
		ReadTones(*sound, entry);
	else
		entry.EachMember([&sound](const std::string &name, const Entry &value) {
			if(name == "tones")
				ReadTones(*sound, value);
			else if(name == "loop")
				sound->loop = value.Number(0.1f, longest);
			else if(name == "gain")
				sound->gain = value.Number(0, 3);
			else if(name == "room")
				sound->room = value.Number(0, 2);
			else
				value.Fail("a sound has no \"" + name + "\"");
		});
	if(sound->tones.empty())
		entry.Fail("this sound has no tones");
	// Limits on single values are not enough: 1000 times, one every second, gives 999 seconds and
	// more.
	if(sound->Length() > longest)
		entry.Fail("this sound is too long");
	return sound;
}

constexpr struct {
	const char *name;
	std::array<int, 7> steps;
} scales[] = {
    {"major", {0, 2, 4, 5, 7, 9, 11}},    {"dorian", {0, 2, 3, 5, 7, 9, 10}},     {"phrygian", {0, 1, 3, 5, 7, 8, 10}},
    {"lydian", {0, 2, 4, 6, 7, 9, 11}},   {"mixolydian", {0, 2, 4, 5, 7, 9, 10}}, {"minor", {0, 2, 3, 5, 7, 8, 10}},
    {"harmonic", {0, 2, 3, 5, 7, 8, 11}}, {"eastern", {0, 1, 4, 5, 7, 8, 10}},
};

// "D dorian", "F# minor"
void ReadKey(Score &score, const Entry &entry)
{
	std::istringstream words(entry.Text());
	std::string root, scaleName;
	words >> root >> scaleName;
	// The place of a letter is its height in semitones, and the gaps are the black keys: C is 0, D
	// 2, E 4, F 5, B 11.
	constexpr const char *names = "C D EF G A B";
	const char *found = root.empty() || root[0] == ' ' ? nullptr : std::strchr(names, root[0]);
	const auto scale = std::find_if(std::begin(scales), std::end(scales),
	                                [&scaleName](const auto &candidate) { return scaleName == candidate.name; });
	const bool sharp = root.size() == 2 && root[1] == '#', flat = root.size() == 2 && root[1] == 'b';
	if(!found || (root.size() > 1 && !sharp && !flat) || scale == std::end(scales))
		entry.Fail("a key such as \"D dorian\" belongs here");
	// F# gives 5 + 1 = 6 and Cb 0 - 1 = -1, which may be, as the key is only added to other
	// semitones.
	score.key = static_cast<int>(found - names) + sharp - flat;
	score.scale = scale->steps;
}

// "1 4 5 1 | 6 4 5 1": a phrase after another
void ReadChords(Score &score, const Entry &entry)
{
	std::istringstream phrases(entry.Text());
	// A "|" at the very end adds no phrase, because getline finds nothing after it; two in a row
	// make an empty phrase, which fails.
	for(std::string phrase; std::getline(phrases, phrase, '|');) {
		std::vector<int> &chords = score.phrases.emplace_back();
		std::istringstream words(phrase);
		for(std::string word; words >> word;) {
			if(word.size() != 1 || word[0] < '1' || word[0] > '7')
				entry.Fail("chords are steps of the scale from 1 to 7, not \"" + word + "\"");
			chords.push_back(word[0] - '0');
		}
		if(chords.empty())
			entry.Fail("a phrase without chords");
	}
}

void ReadBars(Score::Part &part, const Entry &entry)
{
	std::istringstream bars(entry.Text());
	for(std::string bar; std::getline(bars, bar, '|');) {
		// Spaces are only for the eye, and must go before the signs are counted: "1 . 5 ." is a
		// bar of four steps.
		std::erase(bar, ' ');
		// An empty bar would have no steps, and Score::Make divides the bar's time by their
		// number.
		if(bar.empty() || bar.find_first_not_of("123456789cmx-.") != std::string::npos)
			entry.Fail("a bar is written with 1 to 9, c, m, x, - and ., not as \"" + bar + "\"");
		part.bars.push_back(std::move(bar));
	}
}

void ReadParts(Score &score, const Entry &list, const SoundRecipes &sounds)
{
	if(!list.node.IsSequence())
		list.Fail("a list of parts belongs here");
	for(const YAML::Node &node : list.node) {
		Score::Part &part = score.parts.emplace_back();
		const Entry entry{list.file, node};
		entry.EachMember([&](const std::string &name, const Entry &value) {
			if(name == "play") {
				// A score in the map is still null or no LayeredSound, so the cast gives null and
				// it is refused like an unknown name: scores can't play scores.
				const auto found = sounds.find(value.Text());
				if(found != sounds.end())
					part.instrument = std::dynamic_pointer_cast<const LayeredSound>(found->second);
				if(!part.instrument)
					value.Fail("there is no instrument \"" + value.Text() + "\"");
			} else if(name == "bars")
				ReadBars(part, value);
			else if(name == "octave")
				part.octave = value.Whole(-4, 4);
			else if(name == "gain")
				part.gain = value.Number(0, 10);
			else
				value.Fail("a part has no \"" + name + "\"");
		});
		if(!part.instrument || part.bars.empty())
			entry.Fail("a part needs an instrument to play and its bars");
	}
}

std::shared_ptr<const SoundRecipe> ReadScore(const Entry &entry, const SoundRecipes &sounds)
{
	auto score = std::make_shared<Score>();
	entry.EachMember([&](const std::string &name, const Entry &value) {
		if(name == "tempo")
			score->tempo = value.Number(30, 300);
		else if(name == "beats")
			score->beats = value.Whole(2, 12);
		else if(name == "key")
			ReadKey(*score, value);
		else if(name == "chords")
			ReadChords(*score, value);
		else if(name == "tune")
			score->tune = value.Whole(0, 9999);
		else if(name == "ends")
			score->ends = value.Text() == "true";
		else if(name == "gain")
			score->gain = value.Number(0, 3);
		else if(name == "room")
			score->room = value.Number(0, 2);
		else if(name == "parts")
			ReadParts(*score, value, sounds);
		else
			value.Fail("a score has no \"" + name + "\"");
	});
	if(score->phrases.empty())
		entry.Fail("this score has no chords");
	// 45 bars of 4 beats at tempo 60 are just 180 seconds and still pass; with ends, the tail
	// counts too.
	if(score->Length() > longest)
		entry.Fail("this score is too long");
	return score;
}

}

SoundRecipes ReadSoundRecipes(const std::string &folder)
{
	std::vector<std::string> files;
	for(const auto &file : std::filesystem::directory_iterator(folder))
		if(file.path().extension() == ".yaml")
			files.push_back(file.path());
	std::sort(files.begin(), files.end());

	SoundRecipes recipes;
	std::vector<std::pair<std::string, Entry>> scores; // read last, when every instrument is known
	for(const std::string &file : files) {
		YAML::Node table;
		try {
			table = YAML::LoadFile(file);
		} catch(const YAML::Exception &failure) {
			throw DataError(file, failure.mark.line + 1, failure.msg);
		}
		Entry{file, table}.EachMember([&](const std::string &name, const Entry &entry) {
			if(recipes.count(name))
				entry.Fail("there is a sound \"" + name + "\" already");
			// The member parts tells a score from a layered sound; a list has no members by name,
			// hence the test for a map before it.
			const bool isScore = entry.node.IsMap() && entry.node["parts"];
			// The null keeps a score's name taken, so that a second sound of that name fails here
			// as usual.
			recipes[name] = isScore ? nullptr : ReadLayered(entry);
			if(isScore)
				scores.emplace_back(name, entry);
		});
	}
	for(const auto &[name, entry] : scores)
		recipes[name] = ReadScore(entry, recipes);
	return recipes;
}

}

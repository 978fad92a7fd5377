/*
 * Reads two tables at the first request and answers from memory which sound and pitch a bank's
 * number stands for. Names are matched to sounds while the banks are read, so by_name.csv has to
 * be gone through before banks.csv. If reading fails, no bank is left, and Get then logs each
 * request and hands out an empty one.
 */
#include "presentation/sound/sound_bank.h"

#include "core/tables/table_reader.h"
#include "core/text.h"
#include "engine/failure.h"
#include "engine/sound/clip.h"
#include "engine/template.h"
#include "engine/text_file.h"

#include <iterator>
#include <map>

struct SoundBankTables {
	// References into the map stay valid because the tables don't change once read, so callers may
	// keep what Get returns. The transparent comparison lets a string_view be looked up without
	// making a string.
	std::map<std::string, SoundBank, std::less<>> banks;

	static const SoundBankTables &Get()
	{
		// Runs once; after a failure the empty result stays, and the files aren't tried again.
		static const SoundBankTables tables = [] {
			SoundBankTables read;
			if(!engine::Guarded([&read] { read.Read(engine::AssetsFolder() + "/sounds/banks/"); }))
				read.banks.clear(); // nothing half-read
			return read;
		}();
		return tables;
	}

private:
	struct Meaning {
		std::string part, sound;
		int pitch = 100;
	};
	std::vector<Meaning> meanings;

	void Read(const std::string &folder)
	{
		const std::string byName = engine::ReadTextFile(folder + "by_name.csv"),
		                  bankTable = engine::ReadTextFile(folder + "banks.csv");
		for(TableReader table(folder + "by_name.csv", byName); table.Next();) {
			Meaning meaning;
			table.Unique("part", meaning.part);
			table("sound", meaning.sound);
			table("pitch", meaning.pitch);
			// Checked while loading, so that a misspelt sound is reported with its table instead
			// of turning up later as silence.
			if(!engine::FindSound(meaning.sound))
				table.Fail("there is no sound \"" + meaning.sound + "\"");
			meanings.push_back(std::move(meaning));
		}
		for(TableReader table(folder + "banks.csv", bankTable); table.Next();) {
			std::string name;
			int pitch = 100;
			std::vector<std::string> operations, members;
			table.Unique("bank", name);
			table("pitch", pitch);
			table("operations", operations);
			table("names", members);
			SoundBank &bank = banks[name];
			for(const std::string &operation : operations)
				bank.operations.push_back(ReadOperation(operation));
			for(const std::string &member : members) {
				// The bank's name belongs to the searched text, so a part can be written to fit
				// one bank or a member of several.
				const Meaning *meaning = MeaningOf(name + "." + member);
				if(!meaning)
					table.Fail("by_name.csv has no sound for \"" + member + "\"");
				// Both pitches are percentages, hence the 10000: 90 for the bank and 110 for the
				// sound make 9900, or 0.99, before the variation.
				const int percent = pitch * meaning->pitch;
				bank.sounds.push_back({meaning->sound, static_cast<float>(percent) / 10000 * Variation(member)});
			}
		}
	}

	// "PlayVoice", or with a range "PlayRandomHurtVoice:0-2"
	static SoundBank::Operation ReadOperation(std::string_view text)
	{
		const std::vector<std::string_view> parts = Split(text, ':');
		// Without a range first and last stay -1, by which the caller knows to use its own number.
		if(parts.size() == 1)
			return {std::string(text)};
		const std::vector<std::string_view> range = Split(parts.at(1), '-');
		return {std::string(parts[0]), ToInt(range.at(0)), ToInt(range.at(1))};
	}

	const Meaning *MeaningOf(std::string_view name) const
	{
		const Meaning *best = nullptr;
		// The longest part found in the name wins, and of equally long ones the earliest row. With
		// "Hurt" and "HurtVoice", "A.HurtVoice2" takes the second.
		for(const Meaning &meaning : meanings)
			if(name.find(meaning.part) != name.npos && (!best || meaning.part.size() > best->part.size()))
				best = &meaning;
		return best;
	}

	// The second and third of a kind are a little lower and higher.
	static float Variation(std::string_view member)
	{
		// Only the last digit counts, and a name without one, or ending in 0, counts as 1. So 1
		// gives 1, 2 gives 0.94, 3 gives 1.06 and 4 gives 0.88. The name must have at least one
		// character.
		const int number = member.back() >= '1' && member.back() <= '9' ? member.back() - '0' : 1;
		return 1 + 0.06f * static_cast<float>(number / 2) * (number % 2 ? 1.f : -1.f);
	}
};

const SoundBank &SoundBank::Get(std::string_view name)
{
	// Static, so that the returned reference outlives the call; its Clip and Find give null.
	static const SoundBank none;
	const auto &banks = SoundBankTables::Get().banks;
	const auto bank = banks.find(name);
	if(bank != banks.end())
		return bank->second;
	engine::LogError("There is no sound bank \"" + std::string(name) + "\"");
	return none;
}

std::vector<std::string> SoundBank::Names()
{
	std::vector<std::string> names;
	// The map hands them out sorted by name.
	for(const auto &[name, bank] : SoundBankTables::Get().banks)
		names.push_back(name);
	return names;
}

const engine::SoundClip *SoundBank::Clip(int number) const
{
	if(number < 0 || number >= Size())
		return nullptr;
	return engine::FindSound(sounds[number].name, sounds[number].pitch);
}

const SoundBank::Operation *SoundBank::Find(std::string_view operation) const
{
	for(const Operation &candidate : operations)
		if(candidate.name == operation)
			return &candidate;
	return nullptr;
}

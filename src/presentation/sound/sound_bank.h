// Sounds that are asked for by number. Which numbers a bank has and what they sound like stands in
// assets/sounds/banks.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {
struct SoundClip;
}

class SoundBank {
public:
	// What animations call. One with a range chooses within it, the others play the number they are given.
	struct Operation {
		std::string name;
		int first = -1, last = -1;
	};

	// An empty bank, with a line in the log, where the tables have none of this name.
	static const SoundBank &Get(std::string_view name);
	static std::vector<std::string> Names();

	int Size() const { return static_cast<int>(sounds.size()); }
	const engine::SoundClip *Clip(int number) const; // none beyond the last
	const Operation *Find(std::string_view operation) const;

private:
	friend struct SoundBankTables;
	struct Sound {
		std::string name;
		float pitch;
	};
	std::vector<Operation> operations;
	std::vector<Sound> sounds;
};

// Music written as a key, chords and patterns; the tunes are found by rule.
//
// A pattern is one bar after another, separated by "|", each cut into as many even steps as it has signs:
//     1 to 9   that step of the scale, counted from the chord's root
//     c        the whole chord
//     m        the next note of the tune
//     x        a beat: the instrument at the pitch it is written in
//     -        goes on sounding
//     .        rest
#pragma once

#include "engine/sound/synth.h"

#include <array>
#include <string>

namespace engine {

class Score final : public SoundRecipe {
public:
	struct Part {
		std::shared_ptr<const LayeredSound> instrument;
		std::vector<std::string> bars; // played round and round
		int octave = 0;                // above the one that holds the A of 440 Hz
		float gain = 1;
	};

	Score() { gain = 0.5f; } // music lies under everything else

	float Length() const override;
	std::vector<std::int16_t> Make() const override;

	float tempo = 100; // beats a minute
	int beats = 4;     // a bar
	int key = 0;       // semitones above C
	std::array<int, 7> scale{0, 2, 4, 5, 7, 9, 11};
	std::vector<std::vector<int>> phrases; // the chords, one a bar; phrases with the same chords share their tune
	std::vector<Part> parts;
	int tune = 1;      // another number, another tune
	bool ends = false; // fades away at its end instead of going on at its beginning

private:
	std::size_t Bars() const;
	int Semitones(int step) const; // of the scale, above C
};

}

/*
 * Turns a score into samples. For every part it walks the bars of all phrases, works out the time,
 * strength and height of each sign, and mixes the instrument's note into one buffer; notes once
 * made are used again. A Melody, restarted for each phrase, supplies the tune. Chance comes from
 * dice seeded with the tune's number, so the same score gives the same samples each time. Room and
 * final loudness come last, over the whole mix.
 */
#include "engine/sound/score.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <tuple>

namespace engine {

namespace {

// Finds a tune over the chords: it goes by steps, and is at home in the chord on strong beats and at a phrase's end.
class Melody {
public:
	void Begin(int tune, const std::vector<int> &chords)
	{
		std::uint32_t seed = static_cast<std::uint32_t>(tune) * 2654435761u;
		for(int chord : chords)
			seed = (seed ^ static_cast<std::uint32_t>(chord)) * 16777619u;
		dice.state = seed;
		step = 4;
		way = 1;
	}

	int Next(int chord, bool strong, bool last)
	{
		if(dice.Next() > 0.35f)
			way = -way;
		if(step <= 0 || step >= 9)
			way = step <= 0 ? 1 : -1;
		const float mood = dice.Next();
		if(last)
			return step = InChord(chord, step - 1);
		if(mood > -0.8f) // now and then it stays
			step += mood > 0.75f ? 2 * way : way;
		return step = strong ? InChord(chord, step) : step;
	}

private:
	// The first tone of the chord from here on, the way the tune goes.
	int InChord(int chord, int from) const
	{
		// Ends soon, as the tones of a chord lie at most three steps apart. The remainder is made
		// positive: step 0 over chord 3 gives -3, then 4, the fifth of that chord.
		for(;; from += way) {
			const int above = ((from - chord) % 7 + 7) % 7;
			if(above == 0 || above == 2 || above == 4)
				return from;
		}
	}

	SoundDice dice{1};
	int step = 4, way = 1;
};

}

std::size_t Score::Bars() const
{
	std::size_t bars = 0;
	for(const std::vector<int> &phrase : phrases)
		bars += phrase.size();
	return bars;
}

float Score::Length() const
{
	return static_cast<float>(Bars()) * static_cast<float>(beats) * 60 / tempo + (ends ? 2 * roomSeconds : 0);
}

int Score::Semitones(int step) const
{
	// Rounds down also below 0: step -1 lies in octave -1, and in major becomes 11 - 12 = -1, the
	// tone just under the root.
	const int octave = step >= 0 ? step / 7 : -((6 - step) / 7);
	return scale[step - 7 * octave] + 12 * octave;
}

std::vector<std::int16_t> Score::Make() const
{
	const float barSeconds = static_cast<float>(beats) * 60 / tempo;
	std::vector<float> samples(static_cast<std::size_t>(Length() * sampleRate));

	// The same note comes often, so each is made once.
	std::map<std::tuple<const LayeredSound *, int, int>, std::vector<float>> notes;
	constexpr int hit = 1000; // no pitch of its own
	SoundDice human{static_cast<std::uint32_t>(tune)};
	const auto play = [&](const Part &part, int semitones, float at, int steps, float stepSeconds, float gain) {
		const int milliseconds = static_cast<int>(static_cast<float>(steps) * stepSeconds * 1000);
		std::vector<float> &note = notes[{part.instrument.get(), semitones, milliseconds}];
		if(note.empty()) {
			// 9 semitones above C is A, where an instrument has the pitch it is written in; 21
			// gives exp2(1) = 2, an octave higher.
			const float pitch = semitones == hit ? 1 : std::exp2(static_cast<float>(semitones - 9) / 12);
			note = part.instrument->MakeNote(pitch, static_cast<float>(steps) * stepSeconds * 0.95f);
			// Notes are brought to loudness 1, so that instruments balance by the part's gain and
			// not by how loud their tones are written; silence stays 0.
			const float loudness = Loudness(note, 0.4f);
			for(float &sample : note)
				sample *= loudness > 0 ? 1 / loudness : 0;
		}
		gain *= part.gain * (1 + 0.12f * human.Next());
		at = std::max(0.f, at + 0.004f * human.Next());
		std::size_t to = std::min(static_cast<std::size_t>(at * sampleRate), samples.size());
		for(std::size_t from = 0; from < note.size();) {
			const std::size_t count = std::min(note.size() - from, samples.size() - to);
			for(std::size_t i = 0; i < count; ++i)
				samples[to + i] += note[from + i] * gain;
			from += count;
			if(ends)
				break;
			to = 0; // what still sounds at the end is heard in the beginning
		}
	};

	for(const Part &part : parts) {
		Melody melody;
		std::size_t bar = 0;
		for(const std::vector<int> &chords : phrases) {
			melody.Begin(tune, chords);
			for(std::size_t i = 0; i < chords.size(); ++i, ++bar) {
				const std::string &signs = part.bars[bar % part.bars.size()];
				const int chord = chords[i] - 1, root = chord > 3 ? chord - 7 : chord; // near the key's own root
				const float stepSeconds = barSeconds / static_cast<float>(signs.size());
				for(std::size_t step = 0; step < signs.size(); ++step) {
					const char sign = signs[step];
					if(sign == '.' || sign == '-')
						continue;
					// Without a further sign the search gives npos, and the bar's end counts:
					// "1--." sounds three steps, and no note is held over into the next bar.
					const std::size_t end = std::min(signs.find_first_not_of('-', step + 1), signs.size());
					const int steps = static_cast<int>(end - step);
					// With 8 signs and 4 beats the even steps fall on a beat: 2 * 4 % 8 is 0, but
					// 1 * 4 % 8 is 4.
					const bool onBeat = step * static_cast<std::size_t>(beats) % signs.size() == 0;
					const bool strong = step == 0 || (beats % 2 == 0 && step * 2 == signs.size());
					const float at = static_cast<float>(bar) * barSeconds + static_cast<float>(step) * stepSeconds;
					const float gain = step == 0 ? 1.1f : onBeat ? 1 : 0.8f;
					const int base = key + 12 * part.octave;
					if(sign == 'x')
						play(part, hit, at, steps, stepSeconds, gain);
					else if(sign == 'c')
						for(int third : {0, 2, 4}) // within one octave, so that the chords flow into one another
							play(part, base + Semitones((chord + third) % 7), at, steps, stepSeconds, gain * 0.6f);
					else if(sign == 'm') {
						const bool last = i + 1 == chords.size() && signs.find('m', step + 1) == std::string::npos;
						play(part, base + Semitones(melody.Next(chord, strong, last)), at, steps, stepSeconds, gain);
					} else
						play(part, base + Semitones(root + sign - '1'), at, steps, stepSeconds, gain);
				}
			}
		}
	}
	AddRoom(samples, room, !ends);
	// Comes after the room, so that its echo fades too. The very last sample becomes 0; a piece
	// shorter than a second fades all along.
	if(ends)
		for(std::size_t i = 0, fade = std::min<std::size_t>(samples.size(), sampleRate); i < fade; ++i)
			samples[samples.size() - 1 - i] *= static_cast<float>(i) / static_cast<float>(fade);
	return Finish(samples, gain);
}

}

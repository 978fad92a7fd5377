// Sounds made by rule: oscillators, noise and strings with envelopes and filters, laid over one another.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace engine {

inline constexpr int sampleRate = 32000;

// Drawn the same way each time, so that a sound is the same wherever it is made.
struct SoundDice {
	std::uint32_t state;

	float Next() // from -1 to 1
	{
		state = state * 1664525u + 1013904223u;
		return static_cast<float>(static_cast<std::int32_t>(state)) * 0x1p-31f;
	}
};

// From one value to another over the life of a tone, in steps that sound even.
struct Glide {
	float from, to;
	float At(float way) const;
};

struct Swing {
	float rate = 0, depth = 0;
};

struct Tone {
	enum class Wave { Sine, Triangle, Square, Saw, Noise, Pluck };
	enum class Filter { None, Low, High, Band };

	Wave wave = Wave::Sine;
	Glide pitch{440, 440}; // in Hz, of an instrument that plays the A above middle C
	float gain = 1;
	float at = 0, attack = 0.001f, hold = 0, decay = 0.2f; // seconds
	bool held = false;                                     // holds as long as the note it plays
	Filter filter = Filter::None;
	Glide cutoff{1000, 1000};
	float sharpness = 0.7f; // of the filter
	Swing bell;             // sways its own pitch at a multiple of it: metal and glass
	Swing vibrato, tremolo; // depth as a part of pitch and loudness
	Swing drift;            // wanders in loudness and filter, for wind and flames
	int times = 1;
	float every = 0;  // seconds; strewn over the sound when it is 0
	float spread = 0; // how much the repetitions differ in time, pitch and loudness

	float Length(float note) const { return attack + (held ? note : hold) + decay; }
};

// Something that can be turned into samples, which is work for any thread: recipes never change once they are read.
class SoundRecipe {
public:
	virtual ~SoundRecipe() = default;
	virtual float Length() const = 0; // seconds
	virtual std::vector<std::int16_t> Make() const = 0;

	float gain = 1;
	float room = 0; // how much of the sound comes back from the walls
};

class LayeredSound final : public SoundRecipe {
public:
	float Length() const override;
	std::vector<std::int16_t> Make() const override;
	// As an instrument: a note of so many seconds, at a multiple of the pitch it is written in.
	std::vector<float> MakeNote(float pitch, float seconds) const;

	std::vector<Tone> tones;
	float loop = 0; // seconds after which it goes on at its beginning without a seam; 0 is a sound that ends
};

// How long the walls answer.
inline constexpr float roomSeconds = 1.2f;
void AddRoom(std::span<float> samples, float amount, bool loops);
// Brings samples to the loudness that all sounds share, times the gain, and keeps them from clipping.
std::vector<std::int16_t> Finish(std::span<float> samples, float gain);
// How loud the loudest moment is to an ear that hears deep sounds less, from 0, not at all less, to 1.
float Loudness(std::span<const float> samples, float deafness);

}

/*
 * Makes samples out of tones and gives them their final loudness. Make and MakeNote place each
 * tone in a float buffer and call Sound, which works in stretches: an oscillator or a string fills
 * a stretch, the filter passes over it, and the envelope scales it as it is added to the buffer.
 * Make then closes a loop's seam, adds the room and lets Finish turn the floats into 16-bit
 * samples; MakeNote leaves loudness and room to its caller. Seeds are fixed or drawn from fixed
 * ones, so the same recipe gives the same samples.
 */
#include "engine/sound/synth.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace engine {

namespace {

constexpr float rate = sampleRate;
// Pitch, filter and loudness are worked out once for so many samples.
constexpr int stretch = 32;
using Stretch = std::array<float, stretch>;

std::size_t Samples(float seconds) { return static_cast<std::size_t>(std::max(0.f, seconds) * rate); }

// Without std::floor, which is a call on common processors. For what is not below 0.
float Part(float turns) { return turns - static_cast<float>(static_cast<int>(turns)); }

// The sine of so many turns, near enough for the ear.
float Sine(float turns)
{
	// Holds from -0.5 turns up, as Part wants nothing below 0. A quarter turn gives a parabola of
	// 1; a twelfth gives 0.556, which the last line bends to 0.5, the true sine.
	const float x = Part(turns + 0.5f) - 0.5f;
	const float parabola = 8 * x - 16 * x * std::abs(x);
	return parabola * (0.775f + 0.225f * std::abs(parabola));
}

// Takes the edge off a jump at the turn's end, which would otherwise ring at pitches nobody wrote.
float Edge(float turn, float step)
{
	// Goes from -1 to 0 within a step after the jump, and below from 0 to 1 within a step before
	// it. Taken off a saw, both sides meet at 0 instead of jumping from 1 to -1.
	if(turn < step) {
		const float t = turn / step;
		return t + t - t * t - 1;
	}
	if(turn > 1 - step) {
		const float t = (turn - 1) / step;
		return t * t + t + t + 1;
	}
	return 0;
}

// Goes smoothly from one random value to the next.
class Wanderer {
public:
	Wanderer(float perSecond, std::uint32_t seed) : perSecond(perSecond), dice{seed} { to = dice.Next(); }
	float After(float seconds)
	{
		for(way += seconds * perSecond; way >= 1; way -= 1) {
			from = to;
			to = dice.Next();
		}
		return from + (to - from) * way * way * (3 - 2 * way);
	}

private:
	float perSecond, way = 1, from = 0, to = 0;
	SoundDice dice;
};

// A string: a burst of noise that runs round and loses its edge a little each time.
class String {
public:
	String(float pitch, SoundDice &dice) : line(std::max<std::size_t>(2, static_cast<std::size_t>(rate / pitch - 0.6f)))
	{
		// A round takes the line, half a sample from the averaging and the rest from the tuning
		// filter. For 100.3 samples a turn the line has 99, rest is 0.8 and tuning 0.2 / 1.8 =
		// 0.11.
		const float rest =
		    rate / pitch - 0.5f - static_cast<float>(line.size()); // what a whole number of samples lacks
		tuning = (1 - rest) / (1 + rest);
		float soft = 0, sum = 0;
		for(float &sample : line)
			sum += sample = soft += (dice.Next() - soft) * 0.6f;
		for(float &sample : line) // a string at rest lies in the middle
			sample -= sum / static_cast<float>(line.size());
	}

	float Next()
	{
		const float now = line[at];
		const float mean = 0.498f * (now + before);
		before = now;
		// An all-pass: it delays by the fraction and leaves the loudness alone. It needs the mean
		// and the result of the sample before, so meanBefore may only be set afterwards.
		line[at] = tuned = tuning * (mean - tuned) + meanBefore;
		meanBefore = mean;
		at = at + 1 == line.size() ? 0 : at + 1;
		return now * 2;
	}

private:
	std::vector<float> line;
	std::size_t at = 0;
	float tuning, before = 0, meanBefore = 0, tuned = 0;
};

// A state variable filter whose band and low live on from stretch to stretch. Set changes only the
// coefficients, so a moving cutoff does not start it anew.
class Sieve {
public:
	void Set(float cutoff, float sharpness)
	{
		const float g = std::tan(std::numbers::pi_v<float> * std::clamp(cutoff, 20.f, rate * 0.45f) / rate);
		k = 1 / sharpness;
		a1 = 1 / (1 + g * (g + k));
		a2 = g * a1;
		a3 = g * a2;
	}

	void Pass(Stretch &samples, Tone::Filter filter)
	{
		for(float &sample : samples) {
			const float v3 = sample - low;
			const float v1 = a1 * band + a2 * v3, v2 = low + a2 * band + a3 * v3;
			band = 2 * v1 - band;
			low = 2 * v2 - low;
			sample = filter == Tone::Filter::Low ? v2 : filter == Tone::Filter::Band ? k * v1 : sample - k * v1 - v2;
		}
	}

private:
	float k = 1, a1 = 0, a2 = 0, a3 = 0, band = 0, low = 0;
};

float Envelope(const Tone &tone, float hold, float time)
{
	if(time < tone.attack)
		return time / tone.attack;
	time -= tone.attack + hold;
	if(time <= 0)
		return 1;
	if(time >= tone.decay)
		return 0;
	constexpr float end = 0.0067f; // where exp(-5) is; taken off, so that it ends in silence
	return (std::exp(-5 * time / tone.decay) - end) / (1 - end);
}

void Oscillate(const Tone &tone, Stretch &samples, float &turn, float step, float bell, SoundDice &dice)
{
	const float start = turn;
	const auto each = [&](auto wave) {
		for(int i = 0; i < stretch; ++i) {
			samples[i] = wave(Part(start + step * static_cast<float>(i)));
		}
	};
	switch(tone.wave) {
	case Tone::Wave::Sine:
		if(bell > 0) // the inner turn is counted on the outer one, so that they stay together
			for(int i = 0; i < stretch; ++i) {
				const float t = start + step * static_cast<float>(i);
				// The bell is at most 10 * 0.16 = 1.6 for what the tables allow, so 2 whole turns
				// more keep Sine's argument above 0 without changing the result.
				samples[i] = Sine(t + 2 + bell * Sine(t * tone.bell.rate));
			}
		else
			each([](float t) { return Sine(t); });
		break;
	case Tone::Wave::Triangle:
		each([](float t) { return 1 - 4 * std::abs(t - 0.5f); });
		break;
	case Tone::Wave::Square:
		each([step](float t) {
			return (t < 0.5f ? 1.f : -1.f) + Edge(t, step) - Edge(t < 0.5f ? t + 0.5f : t - 0.5f, step);
		});
		break;
	case Tone::Wave::Saw:
		each([step](float t) { return 2 * t - 1 - Edge(t, step); });
		break;
	case Tone::Wave::Noise:
	case Tone::Wave::Pluck:
		for(float &sample : samples)
			sample = dice.Next();
		break;
	}
	turn = start + step * stretch;
	// With a bell the turn runs on: cut back to a fraction, t * tone.bell.rate would jump wherever
	// the rate is not whole.
	if(bell <= 0)
		turn = Part(turn);
}

// One sounding of a tone, added to what is there.
void Sound(const Tone &tone, float pitch, float gain, float note, std::uint32_t seed, std::span<float> out)
{
	SoundDice dice{seed};
	const float hold = tone.held ? note : tone.hold, length = tone.Length(note);
	const std::size_t end = std::min(out.size(), Samples(length));
	Wanderer drift(tone.drift.rate, seed + 1);
	Sieve sieve;
	// Other waves get a short string that is not heard. It still draws from dice, so leaving it
	// out would change their noise.
	String string(tone.wave == Tone::Wave::Pluck ? std::clamp(tone.pitch.from * pitch, 20.f, rate / 4) : rate / 4,
	              dice);
	Stretch samples;
	float turn = 0, loudness = 0;
	for(std::size_t at = 0; at < end; at += stretch) {
		const float time = static_cast<float>(at) / rate, way = time / length;
		const float wander = tone.drift.depth > 0 ? tone.drift.depth * drift.After(stretch / rate) : 0;

		if(tone.wave == Tone::Wave::Pluck)
			for(float &sample : samples)
				sample = string.Next();
		else {
			const float hertz = tone.pitch.At(way) * pitch * (1 + tone.vibrato.depth * Sine(time * tone.vibrato.rate));
			const float step = std::min(hertz / rate, 0.45f);
			Oscillate(tone, samples, turn, step, tone.bell.depth * (1 - way) * (1 - way) * 0.16f, dice);
		}
		if(tone.filter != Tone::Filter::None) {
			sieve.Set(tone.cutoff.At(way) * (1 + 0.6f * wander), tone.sharpness);
			sieve.Pass(samples, tone.filter);
		}

		const float later = time + stretch / rate;
		float next = gain * tone.gain * Envelope(tone, hold, later);
		next *= (1 + wander) * (1 - tone.tremolo.depth * (0.5f + 0.5f * Sine(later * tone.tremolo.rate)));
		const std::size_t count = std::min<std::size_t>(stretch, end - at);
		// Loudness runs in a straight line across the stretch and begins at 0, which avoids a
		// click: from 0 to 0.32, sample 16 gets 0.16.
		for(std::size_t i = 0; i < count; ++i)
			out[at + i] += samples[i] * (loudness + (next - loudness) * static_cast<float>(i) / stretch);
		loudness = next;
	}
}

}

float Glide::At(float way) const
{
	if(from == to)
		return from;
	// By ratio, equal times give equal intervals: 100 to 400 is at 200 halfway, not at 250. With a
	// 0 at either end there is no such ratio, so it goes straight.
	return from > 0 && to > 0 ? from * std::pow(to / from, way) : from + (to - from) * way;
}

float LayeredSound::Length() const
{
	if(loop > 0)
		return loop;
	// Counts the last repetition at its latest: 3 times, every 0.5 with spread 0.2, it begins up
	// to 0.5 * 2.2 = 1.1 seconds after at.
	float length = 0;
	for(const Tone &tone : tones)
		length = std::max(length,
		                  tone.at + tone.every * (static_cast<float>(tone.times - 1) + tone.spread) + tone.Length(0));
	return length + (room > 0 ? roomSeconds : 0);
}

std::vector<std::int16_t> LayeredSound::Make() const
{
	// A loop is made a little longer than it is; what is too much fades out over its beginning.
	const std::size_t length = Samples(Length()), seam = loop > 0 ? Samples(std::min(1.f, loop / 2)) : 0;
	std::vector<float> samples(length + seam);
	const float note = loop > 0 ? static_cast<float>(samples.size()) / rate : 0;
	SoundDice dice{static_cast<std::uint32_t>(tones.size()) * 7919u + 17u};
	for(const Tone &tone : tones)
		for(int i = 0; i < tone.times; ++i) {
			const float odds = tone.spread * dice.Next();
			float at = tone.at + tone.every * (static_cast<float>(i) + odds);
			// Without an interval the repetitions are strewn over the sound instead of all falling
			// on one moment.
			if(tone.every == 0 && tone.times > 1)
				at = tone.at + (0.5f + 0.5f * dice.Next()) * std::max(0.f, Length() - tone.at);
			const float pitch = 1 + 0.5f * tone.spread * dice.Next(), gain = 1 - tone.spread * std::abs(dice.Next());
			const std::size_t start = std::min(samples.size(), Samples(at));
			Sound(tone, pitch, gain, note, dice.state, std::span(samples).subspan(start));
		}
	// The first sample becomes the one that would have followed the end, so the loop runs on
	// unbroken. Square roots keep the power even: halfway both count 0.71.
	for(std::size_t i = 0; i < seam; ++i) {
		const float way = static_cast<float>(i) / static_cast<float>(seam);
		samples[i] = samples[i] * std::sqrt(way) + samples[length + i] * std::sqrt(1 - way);
	}
	samples.resize(length);
	AddRoom(samples, room, loop > 0);
	return Finish(samples, gain);
}

std::vector<float> LayeredSound::MakeNote(float pitch, float seconds) const
{
	float length = 0;
	for(const Tone &tone : tones)
		length = std::max(length, tone.at + tone.Length(seconds));
	std::vector<float> samples(Samples(length));
	std::uint32_t seed = 1;
	for(const Tone &tone : tones)
		Sound(tone, pitch, 1, seconds, seed += 7919,
		      std::span(samples).subspan(std::min(samples.size(), Samples(tone.at))));
	return samples;
}

void AddRoom(std::span<float> samples, float amount, bool loops)
{
	if(amount <= 0 || samples.empty())
		return;
	// Four delays that feed one another, each a little duller every time.
	std::array<std::vector<float>, 4> lines{std::vector<float>(1021), std::vector<float>(1429),
	                                        std::vector<float>(1777), std::vector<float>(2311)};
	std::array<std::size_t, 4> at{};
	std::array<float, 4> dull{};
	const auto answer = [&](float sample) {
		std::array<float, 4> out;
		for(int i = 0; i < 4; ++i)
			out[i] = dull[i] += (lines[i][at[i]] - dull[i]) * 0.55f;
		const float half = 0.5f * (out[0] + out[1] + out[2] + out[3]);
		for(int i = 0; i < 4; ++i) {
			// Mixing by half - out[i] keeps the energy of the four lines, so it is the 0.72, with
			// the dulling, that lets the room die away.
			lines[i][at[i]] = sample + 0.72f * (half - out[i]);
			at[i] = at[i] + 1 == lines[i].size() ? 0 : at[i] + 1;
		}
		return half;
	};
	// What begins again has its own end still in the air.
	if(loops)
		for(float sample : samples.last(std::min(samples.size(), Samples(roomSeconds))))
			answer(sample);
	for(float &sample : samples)
		sample += amount * answer(sample);
}

float Loudness(std::span<const float> samples, float deafness)
{
	float slow = 0, sum = 0, loudest = 0;
	const std::size_t window = Samples(0.1f);
	for(std::size_t i = 0; i < samples.size(); ++i) {
		slow += (samples[i] - slow) * 0.09f;
		const float heard = samples[i] - deafness * slow;
		sum += heard * heard;
		// A last window that is cut short is still divided by a full one, so an even sound of half
		// a window counts 0.71 as loud.
		if((i + 1) % window == 0 || i + 1 == samples.size()) {
			loudest = std::max(loudest, sum);
			sum = 0;
		}
	}
	return std::sqrt(loudest / static_cast<float>(window));
}

std::vector<std::int16_t> Finish(std::span<float> samples, float gain)
{
	float peak = 0;
	for(float sample : samples)
		peak = std::max(peak, std::abs(sample));
	const float loudness = Loudness(samples, 1);
	// The second limit holds back sounds with high peaks and little loudness. Loudness above 0
	// means a peak above 0, so neither division is by 0.
	const float scale = loudness > 0 ? std::min(0.12f * gain / loudness, 1.4f / peak) : 0;
	std::vector<std::int16_t> finished(samples.size());
	for(std::size_t i = 0; i < samples.size(); ++i) {
		// Peaks bend instead of breaking off.
		const float sample = samples[i] * scale, size = std::abs(sample);
		// Above 0.6 the curve nears 0.98 and does not pass it, so the cast fits 16 bits: 1.4, the
		// highest peak that scale allows, comes to 0.97.
		const float bent = size <= 0.6f ? size : 0.6f + 0.38f * std::tanh((size - 0.6f) / 0.38f);
		finished[i] = static_cast<std::int16_t>(std::copysign(bent, sample) * 32767);
	}
	return finished;
}

}

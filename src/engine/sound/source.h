// Places that sounds come from, and the device that lets them be heard. Without a device everything goes on as if
// there were one, in silence.
#pragma once

#include "engine/life.h"

#include <vector>

namespace engine {

struct SoundBuffer;
struct SoundClip;

class AudioSource final : public Mortal {
public:
	AudioSource();
	~AudioSource();

	const SoundClip *Clip() const { return clip; }
	void SetClip(const SoundClip *value); // stops the one before
	float Volume() const { return volume; }
	void SetVolume(float value);
	float Pitch() const { return pitch; }
	void SetPitch(float value);
	void SetMuted(bool value);
	bool IsLooping() const { return looping; }
	void SetLooping(bool value);

	void Play(); // its clip, from the start
	void Stop(); // everything
	// Once, over whatever sounds here already.
	void PlayOneShot(const SoundClip *clip);
	bool IsPlaying() const { return !soundings.empty(); }
	bool HasJustBegun(const SoundClip *clip) const;

private:
	friend class Speaker;
	friend void StepSounds(float realSeconds);

	// A clip that sounds now.
	struct Sounding {
		const SoundClip *clip;
		bool once;
		float position = 0; // seconds into the clip
		// With a device: the samples, which may still be in the making, and the voice that plays them.
		bool waits = true;
		SoundBuffer *buffer = nullptr;
		unsigned voice = 0;
	};
	void Begin(const SoundClip *what, bool once);
	void Tune() const;
	void Step(float seconds);

	const SoundClip *clip = nullptr;
	float volume = 1, pitch = 1;
	bool muted = false, looping = false;
	std::vector<Sounding> soundings;
};

// Says whether there is a device. Without one the game is silent, until one comes or comes back.
bool OpenSoundDevice();
void PauseSoundDevice(bool on); // nothing is heard, and time stands still for what is playing
void CloseSoundDevice();

// Called by the frame loop.
void StepSounds(float realSeconds);

}

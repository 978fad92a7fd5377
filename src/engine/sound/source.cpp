#include "engine/sound/source.h"
#include "engine/failure.h"
#include "engine/sound/clip.h"
#include "engine/sound/synth.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <future>
#include <map>
#include <utility>

namespace engine {

// The samples of one recipe, for as long as somebody plays them; short ones stay.
struct SoundBuffer {
	std::future<std::vector<std::int16_t>> coming;
	ALuint id = 0;
	int users = 0;
	bool isLong = false;

	bool IsMade() const
	{
		return !coming.valid() || coming.wait_for(std::chrono::seconds(0)) != std::future_status::timeout;
	}
};

// Sound libraries explain at length on standard error why they find no device.
class Hushed {
public:
	Hushed() : before(dup(STDERR_FILENO))
	{
		const int nowhere = open("/dev/null", O_WRONLY | O_CLOEXEC);
		dup2(nowhere, STDERR_FILENO);
		close(nowhere);
	}
	~Hushed()
	{
		dup2(before, STDERR_FILENO);
		close(before);
	}

private:
	int before;
};

// The device with everything it plays.
class Speaker {
public:
	std::vector<AudioSource *> sources;

	bool IsOpen() const { return context != nullptr; }

	bool Open()
	{
		const Hushed hushed;
		setenv("ALSOFT_LOGLEVEL", "0", 0);
		device = alcOpenDevice(nullptr);
		context = device ? alcCreateContext(device, nullptr) : nullptr;
		if(context && alcMakeContextCurrent(context))
			return true;
		Close();
		return false;
	}

	void Close()
	{
		if(context) {
			for(AudioSource *source : sources)
				for(AudioSource::Sounding &sounding : source->soundings)
					End(sounding);
			for(AudioSource::Sounding &sounding : fading)
				End(sounding);
			fading.clear();
			for(auto &[recipe, buffer] : buffers)
				alDeleteBuffers(1, &buffer.id);
			buffers.clear(); // waits for those that are being made
			alcMakeContextCurrent(nullptr);
			alcDestroyContext(std::exchange(context, nullptr));
		}
		if(device)
			alcCloseDevice(std::exchange(device, nullptr));
	}

	void Pause(bool on) const
	{
		if(const auto change = reinterpret_cast<void (*)(ALCdevice *)>(
		       alcGetProcAddress(device, on ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT"));
		   IsOpen() && change)
			change(device);
	}

	// A sound server may end, and begin again; what was playing then goes on.
	void LookForDevice(float realSeconds)
	{
		constexpr float pause = 3;
		sinceLook += realSeconds;
		if(!isWanted || sinceLook < pause)
			return;
		sinceLook = 0;
		constexpr ALCenum isConnected = 0x313;
		ALCint isThere = IsOpen();
		if(isThere && alcIsExtensionPresent(device, "ALC_EXT_disconnect"))
			alcGetIntegerv(device, isConnected, 1, &isThere);
		if(isThere)
			return;
		Close();
		Open();
	}
	bool isWanted = false;

	// Gives a sounding its voice, as soon as its samples are made.
	void Start(AudioSource::Sounding &sounding)
	{
		if(!sounding.buffer) {
			sounding.buffer = &BufferOf(sounding.clip->recipe);
			++sounding.buffer->users;
		}
		sounding.waits = !sounding.buffer->IsMade();
		if(sounding.waits)
			return;
		Fill(*sounding.buffer);
		alGetError();
		alGenSources(1, &sounding.voice);
		if(alGetError() != AL_NO_ERROR) { // more than the device can play at a time
			sounding.voice = 0;
			return;
		}
		alSourcei(sounding.voice, AL_BUFFER, static_cast<ALint>(sounding.buffer->id));
		alSourcef(sounding.voice, AL_SEC_OFFSET, sounding.position * sounding.clip->pitch);
	}

	void End(AudioSource::Sounding &sounding)
	{
		if(sounding.voice)
			alDeleteSources(1, &sounding.voice);
		if(sounding.buffer)
			--sounding.buffer->users;
		sounding.voice = 0;
		sounding.buffer = nullptr;
		sounding.waits = true;
	}

	// Its time is over, but the device may have a little left to play.
	void Fade(const AudioSource::Sounding &sounding) { fading.push_back(sounding); }

	// Breaking off would click, so it goes on to its end without being heard.
	void Hush(AudioSource::Sounding &sounding)
	{
		if(!sounding.voice)
			return End(sounding);
		alSourcef(sounding.voice, AL_GAIN, 0);
		alSourcei(sounding.voice, AL_LOOPING, AL_FALSE);
		Fade(sounding);
	}

	void Sweep()
	{
		std::erase_if(fading, [this](AudioSource::Sounding &sounding) {
			ALint state = AL_STOPPED;
			if(sounding.voice)
				alGetSourcei(sounding.voice, AL_SOURCE_STATE, &state);
			if(state == AL_PLAYING)
				return false;
			End(sounding);
			return true;
		});
		std::erase_if(buffers, [](const auto &entry) {
			const SoundBuffer &buffer = entry.second;
			if(!buffer.isLong || buffer.users > 0 || !buffer.IsMade())
				return false;
			alDeleteBuffers(1, &buffer.id);
			return true;
		});
	}

private:
	SoundBuffer &BufferOf(const std::shared_ptr<const SoundRecipe> &recipe)
	{
		const auto [place, isNew] = buffers.try_emplace(recipe);
		SoundBuffer &buffer = place->second;
		if(isNew) {
			// What takes more than a moment is made beside the game. Recipes never change, so nobody has to wait.
			buffer.isLong = recipe->Length() > 3;
			buffer.coming = std::async(buffer.isLong ? std::launch::async : std::launch::deferred,
			                           [recipe] { return recipe->Make(); });
		}
		return buffer;
	}

	void Fill(SoundBuffer &buffer)
	{
		if(buffer.coming.valid())
			Guarded([&buffer] {
				const std::vector<std::int16_t> samples = buffer.coming.get();
				alGenBuffers(1, &buffer.id);
				alBufferData(buffer.id, AL_FORMAT_MONO16, samples.data(), static_cast<ALsizei>(samples.size() * 2),
				             sampleRate);
			});
	}

	ALCdevice *device = nullptr;
	ALCcontext *context = nullptr;
	std::map<std::shared_ptr<const SoundRecipe>, SoundBuffer> buffers;
	std::vector<AudioSource::Sounding> fading;
	float sinceLook = 0;
};

// Never destroyed: sources may live as long as the program.
static Speaker &speaker = *new Speaker;

AudioSource::AudioSource() { speaker.sources.push_back(this); }

AudioSource::~AudioSource()
{
	Stop();
	std::erase(speaker.sources, this);
}

void AudioSource::SetClip(const SoundClip *value)
{
	std::erase_if(soundings, [](Sounding &sounding) {
		if(!sounding.once)
			speaker.Hush(sounding);
		return !sounding.once;
	});
	clip = value;
}

void AudioSource::SetVolume(float value)
{
	volume = std::clamp(value, 0.f, 1.f);
	Tune();
}

void AudioSource::SetPitch(float value)
{
	pitch = std::clamp(value, 0.01f, 16.f);
	Tune();
}

void AudioSource::SetMuted(bool value)
{
	muted = value;
	Tune();
}

void AudioSource::SetLooping(bool value)
{
	looping = value;
	Tune();
}

void AudioSource::Play()
{
	SetClip(clip);
	Begin(clip, false);
}

void AudioSource::PlayOneShot(const SoundClip *what) { Begin(what, true); }

bool AudioSource::HasJustBegun(const SoundClip *what) const
{
	return std::ranges::any_of(soundings, [what](const Sounding &sounding) {
		return sounding.clip == what && sounding.position < 0.04f; // closer than an ear tells apart
	});
}

void AudioSource::Stop()
{
	for(Sounding &sounding : soundings)
		speaker.Hush(sounding);
	soundings.clear();
}

void AudioSource::Begin(const SoundClip *what, bool once)
{
	if(!what)
		return;
	// A loop is loud from its very beginning, which would click. The device fades in what starts anywhere else.
	const bool isLoop = looping && !once;
	soundings.push_back({what, once, isLoop ? 0.001f : 0});
	Step(0);
}

void AudioSource::Tune() const
{
	for(const Sounding &sounding : soundings)
		if(sounding.voice) {
			alSourcef(sounding.voice, AL_GAIN, muted ? 0 : volume);
			alSourcef(sounding.voice, AL_PITCH, pitch * sounding.clip->pitch);
			alSourcei(sounding.voice, AL_LOOPING, looping && !sounding.once);
		}
}

void AudioSource::Step(float seconds)
{
	for(Sounding &sounding : soundings) {
		if(speaker.IsOpen() && sounding.waits) {
			speaker.Start(sounding);
			if(sounding.waits)
				continue; // its time begins when it is heard
			Tune();
			if(sounding.voice)
				alSourcePlay(sounding.voice);
		}
		sounding.position += seconds * pitch;
		if(looping && !sounding.once)
			sounding.position = std::fmod(sounding.position, sounding.clip->length);
	}
	std::erase_if(soundings, [](const Sounding &sounding) {
		const bool over = sounding.position >= sounding.clip->length;
		if(over)
			speaker.Fade(sounding);
		return over;
	});
}

void StepSounds(float realSeconds)
{
	speaker.LookForDevice(realSeconds);
	for(AudioSource *source : speaker.sources)
		source->Step(realSeconds);
	speaker.Sweep();
}

bool OpenSoundDevice()
{
	speaker.isWanted = true;
	if(speaker.IsOpen() || speaker.Open())
		return true;
	LogError("There is no sound device; the game is silent");
	return false;
}

void PauseSoundDevice(bool on) { speaker.Pause(on); }

void CloseSoundDevice()
{
	speaker.isWanted = false;
	speaker.Close();
}

}

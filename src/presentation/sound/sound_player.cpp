/*
 * Changes music by fading out what plays and starting the waiting track when the fade ends.
 * Tracked sounds with FadeBGM raise a count on starting and lower it on expiring; while it is
 * above zero the music aims at a fifth of its volume. Update must keep running, since it expires
 * sounds whose time is up and then lets the music rise again.
 */
#include "presentation/sound/sound_player.h"

#include "engine/sound/clip.h"
#include "engine/template.h"
#include "engine/time.h"

#include <algorithm>
#include <cmath>

static const engine::ComponentType<GameSoundPlayer> type{"SoundPlayer"};

static void Stop(const Ref<engine::Tween> &fade)
{
	if(fade)
		fade->Stop();
}

// One playing of a clip on a slot's source. It starts in the constructor and ends once, by Stop or
// by time, so that its request for low music is withdrawn once too.
struct GameSoundPlayer::Tracked final : SoundInstance::Sounding {
	Tracked(GameSoundPlayer &player, engine::AudioSource &source, const engine::SoundClip *clip, SoundPlayOption option)
	    : player(player), source(source), option(option),
	      end(engine::Time::Now() + (clip ? static_cast<double>(clip->length) : 0))
	{
		if(Has(option, SoundPlayOption::FadeBGM))
			player.ManualFadeOutBGM();
		source.SetLooping(Has(option, SoundPlayOption::Loop));
		source.SetClip(clip);
		source.Play();
	}

	bool IsExpired() const override { return expired; }
	void Stop() override
	{
		// A handle may outlive its sound while the source already plays another one; this keeps it
		// from silencing that.
		if(expired)
			return;
		source.Stop();
		Expire();
	}
	void Step()
	{
		// A looping sound has no end in time and keeps its slot until it is stopped.
		if(!expired && !source.IsLooping() && engine::Time::Now() >= end)
			Expire();
	}
	// Callers check expired first, as a second call would take away another sound's request.
	void Expire()
	{
		expired = true;
		if(Has(option, SoundPlayOption::FadeBGM))
			player.ManualFadeInBGM();
	}

	GameSoundPlayer &player;
	engine::AudioSource &source;
	const SoundPlayOption option;
	const double end; // in game time
	bool expired = false;
};

GameSoundPlayer::GameSoundPlayer(int sfxSources, int hpeSources) : _sfxPlayer(sfxSources), _hpePlayer(hpeSources)
{
	_bgmPlayer.SetLooping(true);
	_ambientPlayer.SetLooping(true);
}

GameSoundPlayer::~GameSoundPlayer()
{
	for(Slot &slot : _hpePlayer)
		if(slot.sound)
			slot.sound->Stop(); // whoever still holds it can't reach the player any more
}

void GameSoundPlayer::Update()
{
	for(Slot &slot : _hpePlayer)
		if(slot.sound)
			slot.sound->Step();
	// The rise waits for this moment instead of starting in ManualFadeInBGM. If one sound ends and
	// another begins in between, _isLow is still set and the music simply stays low.
	if(_isLow && _fadeRequestCount == 0) {
		_isLow = false;
		FadeToTargetLevel();
	}
}

// --- music

void GameSoundPlayer::PlayBGM(const engine::SoundClip *clip, bool loop)
{
	_bgmPlayer.SetLooping(loop);
	ChangeBGM(clip);
}

void GameSoundPlayer::DisposeBGM()
{
	_bgmPlayer.SetLooping(true);
	ChangeBGM(nullptr);
}

void GameSoundPlayer::ChangeBGM(const engine::SoundClip *next)
{
	// Read when the fade ends, so of several tracks asked for during one fade the last is played.
	// Null fades to silence.
	_next = next;
	if(_bgmPlayer.IsPlaying() || !next) {
		FadeTrack(1, &GameSoundPlayer::StartNextTrack);
	} else {
		_bgmPlayer.SetPitch(1);
		StartNextTrack();
	}
}

void GameSoundPlayer::FadeTrack(float seconds, void (GameSoundPlayer::*then)())
{
	Stop(_trackFade);
	// Starts from wherever the track's volume stands now, so a fade that replaces another doesn't
	// jump. Real time keeps slowed game time from stretching it.
	_trackFade = Animate(*this, seconds, 0.f, &GameSoundPlayer::Track, &GameSoundPlayer::SetTrack);
	_trackFade->InRealTime()->Then([this, then] { (this->*then)(); });
}

void GameSoundPlayer::StartNextTrack()
{
	Stop(_trackFade);
	Stop(_levelFade);
	// Must come before SetLevel, which multiplies by it: after a fade it is 0 and the new track
	// would be silent. The level is set at once, so a track that starts while music is kept low
	// starts low.
	_track = 1;
	SetLevel(TargetLevel());
	_bgmPlayer.SetClip(_next);
	_bgmPlayer.Play();
}

void GameSoundPlayer::StopMusic() { _bgmPlayer.Stop(); }

void GameSoundPlayer::SetLevel(float value)
{
	_level = value;
	_bgmPlayer.SetVolume(_level * _track);
}

void GameSoundPlayer::SetTrack(float value)
{
	_track = value;
	_bgmPlayer.SetVolume(_level * _track);
}

void GameSoundPlayer::ChangePitchOfCurrentBGM(float pitch) { _bgmPlayer.SetPitch(pitch); }

void GameSoundPlayer::ManualFadeOutBGM()
{
	++_fadeRequestCount;
	if(!_isLow) {
		_isLow = true;
		FadeToTargetLevel();
	}
}

// Held at 0 because Dispose clears the count first and then stops sounds that still withdraw their
// requests.
void GameSoundPlayer::ManualFadeInBGM() { _fadeRequestCount = std::max(0, _fadeRequestCount - 1); }

void GameSoundPlayer::FadeToTargetLevel()
{
	Stop(_levelFade);
	// Half a second for a full unit of volume, so the speed is the same at any setting: from 1
	// down to 0.2 takes 0.4 seconds. At the target already, no fade is needed.
	const float seconds = std::abs(_level - TargetLevel()) * 0.5f;
	if(seconds > 0) {
		_levelFade = Animate(*this, seconds, TargetLevel(), &GameSoundPlayer::Level, &GameSoundPlayer::SetLevel);
		_levelFade->InRealTime();
	}
}

// --- ambience and sounds

void GameSoundPlayer::PlayAmbient(const engine::SoundClip *clip)
{
	// A fade begun by Dispose may still be running; it would lower the new ambience and stop it at
	// its end. The volume is set again because that fade has changed it.
	Stop(_ambientFade);
	_ambientPlayer.SetVolume(_bgmVolume);
	_ambientPlayer.SetClip(clip);
	_ambientPlayer.Play();
}

void GameSoundPlayer::PlaySFX(const engine::SoundClip *clip)
{
	// Three who are struck at once are heard as one, not three times as loud.
	if(std::ranges::any_of(_sfxPlayer, [clip](const auto &source) { return source.HasJustBegun(clip); }))
		return;
	// The sources take turns, starting from 0 as the index begins at -1; with twelve, 0 follows
	// 11.
	_currentPlayerIndex = (_currentPlayerIndex + 1) % static_cast<int>(_sfxPlayer.size());
	_sfxPlayer[_currentPlayerIndex].PlayOneShot(clip);
}

SoundPlayer::SoundInstance GameSoundPlayer::PlayHPE(const engine::SoundClip *clip, SoundPlayOption option)
{
	const int size = static_cast<int>(_hpePlayer.size());
	// Looks from the slot after the last one used and comes to that one last: of eight, after 6 it
	// tries 7, 0, 1 and so on to 6.
	for(int i = 1; i <= size; ++i) {
		const int index = (_lastPlayerIndex + i) % size;
		Slot &slot = _hpePlayer[index];
		if(slot.sound && !slot.sound->IsExpired())
			continue;
		_lastPlayerIndex = index;
		// Takes the place of an expired sound, whose remaining handles then do nothing.
		slot.sound = new Tracked(*this, slot.source, clip, option);
		return SoundInstance(slot.sound);
	}
	return {}; // all are busy: this one isn't heard
}

// --- settings

void GameSoundPlayer::SetVolumeBGM(float volume)
{
	_bgmVolume = volume;
	// Left running, it would overwrite the new level with its next step.
	Stop(_levelFade); // it was on its way to the old volume
	SetLevel(volume);
	_ambientPlayer.SetVolume(volume);
}

void GameSoundPlayer::SetVolumeSFX(float volume)
{
	for(engine::AudioSource &source : _sfxPlayer)
		source.SetVolume(volume);
	for(Slot &slot : _hpePlayer)
		slot.source.SetVolume(volume);
}

void GameSoundPlayer::SetActiveBGM(bool isActive)
{
	_bgmPlayer.SetMuted(!isActive);
	_ambientPlayer.SetMuted(!isActive);
}

void GameSoundPlayer::SetActiveSFX(bool isActive)
{
	for(engine::AudioSource &source : _sfxPlayer)
		source.SetMuted(!isActive);
	for(Slot &slot : _hpePlayer)
		slot.source.SetMuted(!isActive);
}

void GameSoundPlayer::Dispose()
{
	// What sounds now has no say in the next scene: neither those that keep the music low nor a track that was to come.
	_fadeRequestCount = 0;
	_isLow = false;
	Stop(_levelFade);
	Stop(_trackFade);
	// Ends in StopMusic instead of StartNextTrack, so a track still waiting in _next isn't
	// started.
	if(_bgmPlayer.IsPlaying())
		FadeTrack(2, &GameSoundPlayer::StopMusic);
	if(_ambientPlayer.IsPlaying()) {
		Stop(_ambientFade);
		_ambientFade = Animate(_ambientPlayer, 2, 0.f, &engine::AudioSource::Volume, &engine::AudioSource::SetVolume);
		_ambientFade->InRealTime()->Then([this] { _ambientPlayer.Stop(); });
	}
	for(Slot &slot : _hpePlayer)
		if(slot.sound)
			slot.sound->Stop();
	for(engine::AudioSource &source : _sfxPlayer)
		source.Stop();
}

// Plays every sound of the game: one music, one ambience, sounds that are played and forgotten, and tracked ones, which
// can be stopped and may keep the music low. One object in the first scene carries it through all others.
#pragma once

#include "core/sound.h"
#include "engine/object.h"
#include "engine/sound/source.h"
#include "engine/tween.h"

#include <memory>
#include <vector>

class GameSoundPlayer final : public engine::Component, public Heard<SoundPlayer> {
public:
	explicit GameSoundPlayer(int sfxSources = 12, int hpeSources = 8);
	~GameSoundPlayer() override;

	void PlayBGM(const engine::SoundClip *clip, bool loop) override;
	void DisposeBGM() override;
	void PlayAmbient(const engine::SoundClip *clip) override;
	void PlaySFX(const engine::SoundClip *clip) override;
	SoundInstance PlayHPE(const engine::SoundClip *clip, SoundPlayOption option) override;
	void SetVolumeBGM(float volume) override;
	void SetVolumeSFX(float volume) override;
	void SetActiveBGM(bool isActive) override;
	void SetActiveSFX(bool isActive) override;
	void ChangePitchOfCurrentBGM(float pitch) override;
	void ManualFadeOutBGM() override;
	void ManualFadeInBGM() override;
	void Dispose() override;

	void Update() override;

	const engine::AudioSource &Music() const { return _bgmPlayer; }
	const engine::AudioSource &Ambience() const { return _ambientPlayer; }
	const engine::AudioSource &SfxSource(int index) const { return _sfxPlayer[index]; }
	const engine::AudioSource &HpeSource(int index) const { return _hpePlayer[index].source; }

private:
	struct Tracked;
	struct Slot {
		engine::AudioSource source;
		Ref<Tracked> sound; // the last one, until another needs the source
	};

	// The music's volume is its level, which sounds that keep it low and the settings change, times how far the
	// present track has faded. So neither gets in the other's way.
	void ChangeBGM(const engine::SoundClip *next);
	void FadeTrack(float seconds, void (GameSoundPlayer::*then)());
	void StartNextTrack();
	void StopMusic();
	void SetLevel(float value);
	void SetTrack(float value);
	float Level() const { return _level; }
	float Track() const { return _track; }
	float TargetLevel() const { return _fadeRequestCount > 0 ? _bgmVolume * 0.2f : _bgmVolume; }
	void FadeToTargetLevel();

	engine::AudioSource _bgmPlayer, _ambientPlayer;
	std::vector<engine::AudioSource> _sfxPlayer;
	std::vector<Slot> _hpePlayer;
	int _currentPlayerIndex = -1, _lastPlayerIndex = -1;
	float _bgmVolume = 1;

	const engine::SoundClip *_next = nullptr;
	float _level = 1, _track = 1;
	Ref<engine::Tween> _levelFade, _trackFade, _ambientFade;
	int _fadeRequestCount = 0;
	bool _isLow = false;
};

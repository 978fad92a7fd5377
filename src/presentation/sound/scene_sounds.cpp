// The banks behind the sounds of the interface and of the scenes. Each lies in the template of its scene.
#include "campaign/artifacts.h"
#include "campaign/environment.h"
#include "campaign/world.h"
#include "core/ids/artifact_id.h"
#include "core/ids/scene_type.h"
#include "core/scene_manager.h"
#include "core/sound.h"
#include "engine/chance.h"
#include "engine/sound/clip.h"
#include "engine/template.h"
#include "presentation/sound/sound_bank.h"

namespace {

// The id's number is the clip's place in the bank, so the names in the bank's table must stand in
// the order of the enum. An id beyond the bank's last sound gives null.
template <class ID> const engine::SoundClip *Clip(std::string_view bank, ID id)
{
	return SoundBank::Get(bank).Clip(static_cast<int>(id));
}

// Such a bank is indexed by the theme's number, so its clips must stand in the order of the
// themes.
const engine::SoundClip *OfTheme(std::string_view bank) { return Clip(bank, Global_CampaignData::월드::현재테마()); }

bool IsBadWeather() { return Global_CampaignData::환경::기상효과상태() >= 1; }

struct GlobalSounds final : engine::Component, Heard<Sound_Global> {
	void Play(ID id) override
	{
		// These three stay silent on the title scene, while other ids are heard in whatever scene
		// is current.
		const bool ofARun = id == UI_골드획득 || id == UI_골드소모 || id == UI_랜덤이벤트보상;
		if(!ofARun || Global_SceneManager::CurrentScene() != SceneType::Title)
			SoundPlayer::Instance->PlaySFX(Clip("Sound_Global", id));
	}
	void PlayPotionSound() override
	{
		// The draw is made on the ids' numbers, so the potion sounds must follow one another
		// without a gap and lie directly before the scroll's.
		Play(static_cast<ID>(
		    engine::RandomBetween(static_cast<int>(소모품사용_포션공통1), static_cast<int>(소모품사용_스크롤공통))));
	}
	void PlayScrollSound() override { Play(소모품사용_스크롤공통); }
};

struct CombatSounds final : engine::Component, Heard<Sound_Combat> {
	// True from the start of either battle or special music until StopBGM.
	bool _nowPlaying = false;

	void Play(SFXID id) override { SoundPlayer::Instance->PlaySFX(Clip("Sound_Combat", id)); }
	SoundPlayer::SoundInstance Play(SFXID id, SoundPlayOption option) override
	{
		return SoundPlayer::Instance->PlayHPE(Clip("Sound_Combat", id), option);
	}

	void PlayBattleBgm() override
	{
		// A repeated call would fade the track out and begin it anew. It also leaves a special
		// track alone that was started before.
		if(_nowPlaying)
			return;
		_nowPlaying = true;
		SoundPlayer::Instance->PlayBGM(BattleMusic(), true);
	}
	void PlayBGM(BGMID id, bool loop) override
	{
		// Special music doesn't ask for the flag and replaces what is playing, but sets it so that
		// a later PlayBattleBgm can't take over.
		_nowPlaying = true;
		SoundPlayer::Instance->PlayBGM(Clip("Sound_Combat_specialBgms", id), loop);
	}
	void StopBGM() override
	{
		// Without this the next battle would keep silent, as PlayBattleBgm would return at once.
		_nowPlaying = false;
		SoundPlayer::Instance->DisposeBGM();
	}

	void PlayEnvironment_BeforeBattleEvent() override
	{
		SoundPlayer::Instance->PlayAmbient(
		    OfTheme(IsBadWeather() ? "Sound_Combat_eventAmbients" : "Sound_Combat_ambients"));
	}
	void PlayBlizzard() override { SoundPlayer::Instance->PlayAmbient(engine::FindSound("blizzard")); }

	static const engine::SoundClip *BattleMusic()
	{
		using Global_CampaignData::유물;
		// Matters for BATTLESET_4600 alone, where it chooses the second phase's music instead of
		// the first's.
		const bool seed = 유물::Has활성화된유물(ArtifactID::생명의씨앗);
		const struct {
			const char *combatSet;
			BGMID music;
		} ofBosses[] = {
		    {"BATTLESET_3600", 레일리아},    {"BATTLESET_4600", seed ? 하킨스2페이즈 : 하킨스1페이즈},
		    {"BATTLESET_5600", 라슬1페이즈}, {"BATTLESET_6000", 길리아전투},
		    {"BATTLESET_1700", 닥터전투},
		};
		const std::string key = Global_CampaignData::월드::CurrentCombatSetKey();
		// The whole key has to match: BATTLESET_6000 gets 길리아전투, and a key that isn't listed falls
		// through to the theme's music.
		for(const auto &boss : ofBosses)
			if(key == boss.combatSet)
				return Clip("Sound_Combat_specialBgms", boss.music);
		return OfTheme("Sound_Combat_bgms");
	}
};

struct WorldSounds final : engine::Component, Heard<Sound_World> {
	void Play(ID id) override { SoundPlayer::Instance->PlaySFX(Clip("Sound_World", id)); }
	SoundPlayer::SoundInstance Play(ID id, SoundPlayOption option) override
	{
		return SoundPlayer::Instance->PlayHPE(Clip("Sound_World", id), option);
	}
	void PlayEnvironment() override
	{
		// Here the weather chooses the ambience; whoever calls PlayAmbient directly chooses it
		// regardless of the weather.
		PlayAmbient(IsBadWeather());
		SoundPlayer::Instance->PlayBGM(OfTheme("Sound_World_bgms"), true);
	}
	void PlayAmbient(bool isFieldEvent) override
	{
		SoundPlayer::Instance->PlayAmbient(
		    OfTheme(isFieldEvent ? "Sound_World_eventAmbients" : "Sound_World_ambients"));
	}
};

struct TitleSounds final : engine::Component, Heard<Sound_Title> {
	// The intro runs on a tracked source, not as music, so this handle is what StopIntro needs to
	// end it early.
	SoundPlayer::SoundInstance _introHPE;

	void PlayLoginTheme() override { SoundPlayer::Instance->PlayBGM(engine::FindSound("title"), true); }
	// Shares the one music source with the login theme, so whichever is asked for later replaces
	// the other.
	void PlayStartQuestion() override { SoundPlayer::Instance->PlayBGM(engine::FindSound("question"), true); }
	void StopBgm() override { SoundPlayer::Instance->DisposeBGM(); }
	void PlayIntro() override
	{
		_introHPE = SoundPlayer::Instance->PlayHPE(engine::FindSound("intro"), SoundPlayOption::None);
	}
	void StopIntro() override { _introHPE.Stop(); }
	void Play(ID id) override { SoundPlayer::Instance->PlaySFX(Clip("Sound_Title", id)); }
};

const engine::ComponentType<GlobalSounds> global{"Sound_Global"};
const engine::ComponentType<CombatSounds> combat{"Sound_Combat"};
const engine::ComponentType<WorldSounds> world{"Sound_World"};
const engine::ComponentType<TitleSounds> title{"Sound_Title"};

}

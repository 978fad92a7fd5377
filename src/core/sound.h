// What the rules and the screens can have heard. They speak to whoever stands behind Instance: the sound player and
// the banks of the presentation, or, where there are none, somebody who does nothing.
#pragma once

#include "core/flags.h"
#include "engine/ref.h"

#include <utility>

namespace engine {
struct SoundClip;
}

enum class SoundPlayOption {
	None = 0,
	FadeBGM = 1, // the music is low while the sound plays
	Loop = 2,    // plays until it is stopped
};
template <> inline constexpr bool isFlags<SoundPlayOption> = true;

class SoundPlayer {
public:
	// A sound that can be stopped. An empty one has expired, and stopping it does nothing.
	class SoundInstance {
	public:
		struct Sounding : Shared<Sounding> {
			virtual bool IsExpired() const = 0;
			virtual void Stop() = 0;
		};
		SoundInstance() = default;
		explicit SoundInstance(Ref<Sounding> sounding) : sounding(std::move(sounding)) {}
		bool IsExpired() const { return !sounding || sounding->IsExpired(); }
		void Stop() const
		{
			if(sounding)
				sounding->Stop();
		}

	private:
		Ref<Sounding> sounding;
	};

	static SoundPlayer *Instance;

	virtual void PlayBGM(const engine::SoundClip *, bool /*loop*/) {}
	virtual void DisposeBGM() {} // fades out
	virtual void PlayAmbient(const engine::SoundClip *) {}
	virtual void PlaySFX(const engine::SoundClip *) {}
	virtual SoundInstance PlayHPE(const engine::SoundClip *, SoundPlayOption) { return {}; }
	virtual void SetVolumeBGM(float) {} // music and ambience, 0 to 1
	virtual void SetVolumeSFX(float) {}
	virtual void SetActiveBGM(bool) {} // muted while false
	virtual void SetActiveSFX(bool) {}
	virtual void ChangePitchOfCurrentBGM(float) {}
	virtual void ManualFadeOutBGM() {} // the music stays low until as many calls have faded it in again
	virtual void ManualFadeInBGM() {}
	virtual void Dispose() {} // the end of a scene
};

// Sounds of the interface and of items, in every scene.
class Sound_Global {
public:
	enum class ID {
		UI_골드획득,
		UI_골드소모,
		UI_일반클릭,
		UI_컨펌,
		UI_부정적,
		UI_텍스트팝업,
		UI_책열기,
		UI_책닫기,
		UI_책탭변경,
		UI_양피지열기,
		UI_양피지닫기,
		UI_랜덤이벤트보상,
		UI_버튼클릭,
		UI_중요한결정,
		소모품사용_포션공통1,
		소모품사용_포션공통2,
		소모품사용_포션공통3,
		소모품사용_스크롤공통,
		스크롤회수,
		선택보상열기,
		선택보상선택,
	};
	using enum ID;

	static Sound_Global *Instance;

	virtual void Play(ID) {}
	virtual void PlayPotionSound() {}
	virtual void PlayScrollSound() {}
};

// Music, ambience and jingles of the combat scene.
class Sound_Combat {
public:
	enum class BGMID {
		레일리아,
		다크레일리아,
		치유레일리아,
		하킨스1페이즈,
		하킨스2페이즈,
		하킨스3페이즈,
		라슬1페이즈,
		라슬2페이즈,
		허무,
		자멸,
		파국,
		길리아전투,
		닥터전투,
		새드엔딩,
		쿠엔전투,
		라스트리와의대화,
		제이드를만나다,
	};
	using enum BGMID;
	enum class SFXID {
		전투승리,
		보스전투승리,
		전투패배,
		최후의일격,
		상점진입,
		캠핑,
		휴식_만찬,
		휴식_기도,
		휴식_수련,
		휴식_치료,
	};
	using enum SFXID;

	static Sound_Combat *Instance;

	virtual void Play(SFXID) {}
	virtual SoundPlayer::SoundInstance Play(SFXID, SoundPlayOption) { return {}; }
	virtual void PlayBattleBgm() {} // unless some music of this combat plays already
	virtual void PlayBGM(BGMID, bool /*loop*/) {}
	virtual void StopBGM() {}
	virtual void PlayEnvironment_BeforeBattleEvent() {}
	virtual void PlayBlizzard() {}
};

// Music, ambience and sounds of the world scene. Data tables name these sounds by number.
class Sound_World {
public:
	enum class ID {
		주사위굴림,
		함정발동,
		전투타일밟음,
		전투돌입,
		휴식타일_휴식,
		휴식타일_기도,
		휴식타일_만찬,
		휴식타일_치료,
		휴식타일_훈련,
		상점진입,
		UI_스킬습득,
		낮to밤,
		밤to낮,
		노숙,
		전직선택,
		전직완료,
		보물타일,
		엘레베이터,
	};
	using enum ID;

	static Sound_World *Instance;

	virtual void Play(ID) {}
	virtual SoundPlayer::SoundInstance Play(ID, SoundPlayOption) { return {}; }
	virtual void PlayEnvironment() {}
	virtual void PlayAmbient(bool /*isFieldEvent*/) {}
};

// Music of the title scene, and the sounds of a reward box.
class Sound_Title {
public:
	enum class ID { 상자_달그락, 상자_열림, 상자_기대감, 상자아이템_등장 };
	using enum ID;

	static Sound_Title *Instance;

	virtual void PlayLoginTheme() {}
	virtual void PlayStartQuestion() {}
	virtual void StopBgm() {}
	virtual void PlayIntro() {}
	virtual void StopIntro() {}
	virtual void Play(ID) {}
};

// Who stands behind Instance while nobody else does.
template <class Role> inline constinit Role silent{};
inline SoundPlayer *SoundPlayer::Instance = &silent<SoundPlayer>;
inline Sound_Global *Sound_Global::Instance = &silent<Sound_Global>;
inline Sound_Combat *Sound_Combat::Instance = &silent<Sound_Combat>;
inline Sound_World *Sound_World::Instance = &silent<Sound_World>;
inline Sound_Title *Sound_Title::Instance = &silent<Sound_Title>;

// Whoever derives from this is reached as long as it lives; of several, the last one created.
template <class Role> class Heard : public Role {
protected:
	Heard() { Role::Instance = this; }
	~Heard()
	{
		if(Role::Instance == this)
			Role::Instance = &silent<Role>;
	}
};

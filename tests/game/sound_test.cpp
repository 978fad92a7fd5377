/*
 * Plays sounds on a stage that is advanced by hand, then checks what the audio sources report
 * after a given time. The first tests share a fixture with a real player and cover track changes,
 * volume holds, the end of a scene, time scaling and the use of sources. Several later ones put a
 * recording player in its place and compare which clips were asked for. Sounds reach the player
 * through a global Instance that falls back to a silent object, so the stage is cleared before the
 * next test.
 */
#include "campaign/campaign.h"
#include "campaign/options.h"
#include "campaign/world.h"
#include "characters/figure.h"
#include "core/enum_names.h"
#include "core/ids/character_id.h"
#include "core/random.h"
#include "core/scene_manager.h"
#include "engine/sound/clip.h"
#include "engine/stage.h"
#include "engine/template.h"
#include "engine/time.h"
#include "game/pack.h"
#include "presentation/sound/animation_sounds.h"
#include "presentation/sound/sound_bank.h"
#include "presentation/sound/sound_player.h"
#include "run/combat_set.h"

#include <gtest/gtest.h>

#include <set>

namespace {

struct Sounds : testing::Test {
	GameSoundPlayer &player = engine::Object::Create("Sound").Add<GameSoundPlayer>(3, 3);
	const engine::AudioSource &music = player.Music();
	const engine::SoundClip *forest = engine::FindSound("world_forest"), *battle = engine::FindSound("battle_forest"),
	                        *boss = engine::FindSound("leylia"), *jingle = engine::FindSound("final_blow");

	~Sounds() override
	{
		// The time scale is global and a test may set it to 0, so it is put back here. Instance is
		// checked after the stage is cleared, because removing the player is what brings the
		// silent one back.
		engine::Time::SetScale(1);
		engine::Stage::Clear();
		EXPECT_EQ(SoundPlayer::Instance, &silent<SoundPlayer>);
	}

	static void Pass(float seconds)
	{
		// Fifty frames make a second, so Pass(1) advances 50 times by 0.02. A part of a frame
		// counts as a whole one.
		for(int frame = 0; static_cast<float>(frame) < seconds * 50; ++frame)
			engine::Stage::Advance(0.02f);
	}
	void ExpectMusic(const engine::SoundClip *clip, float volume) const
	{
		EXPECT_EQ(music.Clip(), clip);
		EXPECT_EQ(music.IsPlaying(), clip != nullptr);
		EXPECT_FLOAT_EQ(music.Volume(), volume);
	}
};

// Notes what it is to play.
struct Ear : Heard<SoundPlayer> {
	std::vector<const engine::SoundClip *> heard;
	std::vector<std::string> music;
	void PlaySFX(const engine::SoundClip *clip) override { heard.push_back(clip); }
	// Reads the name at once, so a null clip must not come here. A stop is noted as an empty
	// string, which keeps its place among the tracks.
	void PlayBGM(const engine::SoundClip *clip, bool) override { music.push_back(clip->name); }
	void DisposeBGM() override { music.push_back(""); }
};

}

TEST_F(Sounds, AnotherTrackComesOnceTheOldOneHasFaded)
{
	player.ChangePitchOfCurrentBGM(0.5f);
	player.PlayBGM(forest, true);
	ExpectMusic(forest, 1);
	EXPECT_EQ(music.Pitch(), 1);

	player.PlayBGM(battle, true);
	// Set while battle is waiting for its turn, this pitch must still hold once boss is on.
	player.ChangePitchOfCurrentBGM(0.9f);
	Pass(0.8f);
	EXPECT_EQ(music.Clip(), forest);
	EXPECT_LT(music.Volume(), 0.5f);
	player.PlayBGM(boss, true); // the one before is forgotten
	Pass(0.8f);
	EXPECT_EQ(music.Clip(), forest);
	Pass(0.4f);
	ExpectMusic(boss, 1);
	EXPECT_EQ(music.Pitch(), 0.9f);

	player.DisposeBGM();
	Pass(1.1f);
	// The volume has to be back at 1 when the fade is over, or forest would start unheard.
	ExpectMusic(nullptr, 1);
	player.PlayBGM(forest, false);
	ExpectMusic(forest, 1);
}

TEST_F(Sounds, KeepTheMusicLowUntilAllHaveEnded)
{
	player.PlayBGM(forest, true);
	const auto first = player.PlayHPE(jingle, SoundPlayOption::FadeBGM);
	const auto camp = player.PlayHPE(battle, SoundPlayOption::FadeBGM | SoundPlayOption::Loop);
	// Two sounds hold the music down now. The jingle runs out by itself, but the looping one keeps
	// its hold until it is stopped.
	Pass(1);
	ExpectMusic(forest, 0.2f);
	Pass(jingle->length);
	EXPECT_TRUE(first.IsExpired());
	ExpectMusic(forest, 0.2f);

	// The manual fade is a hold of its own, taken before the loop lets go. Were the second Stop
	// counted, it would release this one too and the music would be back at 1.
	player.ManualFadeOutBGM();
	camp.Stop();
	camp.Stop(); // counts once
	Pass(1);
	ExpectMusic(forest, 0.2f);
	player.ManualFadeInBGM();
	// The holds may not sink below zero: at -1, the next fade-out would only bring them to 0 and
	// leave the music loud.
	player.ManualFadeInBGM();
	Pass(1);
	ExpectMusic(forest, 1);
	player.ManualFadeOutBGM(); // one too many before has left no credit
	Pass(1);
	ExpectMusic(forest, 0.2f);
}

TEST_F(Sounds, ThatKeepTheMusicLowNeverLoseATrackChange)
{
	for(const engine::SoundClip *next : {battle, static_cast<const engine::SoundClip *>(nullptr)}) {
		player.PlayBGM(forest, true);
		// In the second round battle is still on from the first, so forest needs this time to take
		// over.
		Pass(1.1f);
		player.ManualFadeOutBGM();
		Pass(0.5f);
		player.PlayBGM(next, true);
		// The change is 0.3 seconds old when the hold ends. Raising the volume again must not
		// cancel the fade-out that the next track is waiting for.
		Pass(0.3f);
		player.ManualFadeInBGM(); // ends while the old track fades out
		Pass(0.3f);
		player.ManualFadeOutBGM(); // and another begins
		Pass(1);
		ExpectMusic(next, 0.2f);
		player.ManualFadeInBGM();
		Pass(1);
		ExpectMusic(next, 1);
	}
}

TEST_F(Sounds, EndWithTheirScene)
{
	player.PlayBGM(forest, true);
	player.PlayAmbient(engine::FindSound("rain"));
	const auto camp = player.PlayHPE(jingle, SoundPlayOption::FadeBGM | SoundPlayOption::Loop);
	player.PlaySFX(jingle);
	Pass(0.5f);
	// This track is still waiting when the scene ends, and it must be dropped rather than start
	// after the fade.
	player.PlayBGM(battle, true);
	player.Dispose();
	// Effects stop at once, while the music takes about two seconds: still on at 1.9, gone at 2.2.
	EXPECT_TRUE(camp.IsExpired());
	EXPECT_FALSE(player.SfxSource(0).IsPlaying());
	Pass(1.9f);
	EXPECT_TRUE(music.IsPlaying());
	Pass(0.3f);
	EXPECT_FALSE(music.IsPlaying());
	EXPECT_FALSE(player.Ambience().IsPlaying());
	Pass(2);
	EXPECT_FALSE(music.IsPlaying()) << "the next scene begins in silence";

	// The hold of the looping jingle must have gone with the scene, or boss would play at 0.2.
	player.PlayBGM(boss, true);
	player.PlayAmbient(engine::FindSound("cave"));
	ExpectMusic(boss, 1);
	EXPECT_EQ(player.Ambience().Volume(), 1);
}

TEST_F(Sounds, FadeInRealTimeAndExpireInGameTime)
{
	player.PlayBGM(forest, true);
	const auto sound = player.PlayHPE(engine::FindSound("hit"), SoundPlayOption::FadeBGM);
	// At scale 0 the music still comes down within these five seconds, but the hit doesn't age.
	// Back at scale 1 it is over in 0.3.
	engine::Time::SetScale(0);
	Pass(5);
	ExpectMusic(forest, 0.2f);
	EXPECT_FALSE(sound.IsExpired());
	engine::Time::SetScale(1);
	Pass(0.3f);
	EXPECT_TRUE(sound.IsExpired());

	player.SetVolumeBGM(0.5f); // while the music rises again
	Pass(1);
	ExpectMusic(forest, 0.5f);
}

TEST_F(Sounds, TakeTheSourcesInTurn)
{
	// Dispose silences the sources without starting the turn anew, so the fourth sound wraps round
	// to source 0. It also lets the same clip sound again within one frame.
	for(int source : {0, 1, 2, 0}) {
		player.Dispose();
		player.PlaySFX(jingle);
		for(int i = 0; i < 3; ++i)
			EXPECT_EQ(player.SfxSource(i).IsPlaying(), i == source);
	}

	player.PlaySFX(jingle); // at once with the first, which it would only make louder
	EXPECT_FALSE(player.SfxSource(1).IsPlaying());
	Pass(0.1f);
	player.PlaySFX(jingle);
	EXPECT_TRUE(player.SfxSource(1).IsPlaying());

	// Looping keeps the three sources taken, since none of these sounds ends by itself. A fourth
	// gets a handle that is already expired and takes nothing from the others.
	const auto play = [this] { return player.PlayHPE(jingle, SoundPlayOption::Loop); };
	const auto first = play(), second = play(), third = play();
	EXPECT_TRUE(play().IsExpired()) << "no source is free";
	second.Stop();
	EXPECT_FALSE(player.HpeSource(1).IsPlaying());
	EXPECT_FALSE(play().IsExpired());
	EXPECT_TRUE(player.HpeSource(1).IsPlaying());
	second.Stop(); // has no say over the one that took its source
	EXPECT_TRUE(player.HpeSource(1).IsPlaying());
	EXPECT_FALSE(first.IsExpired() || third.IsExpired());
}

TEST_F(Sounds, OfEveryBankAreThere)
{
	const std::vector<std::string> names = SoundBank::Names();
	EXPECT_GE(names.size(), 87u + 11u);
	for(const std::string &name : names)
		for(int i = 0; i < SoundBank::Get(name).Size(); ++i)
			EXPECT_TRUE(SoundBank::Get(name).Clip(i)) << name << " " << i;
	// The last enumerator has to be the position of the last clip, so a value of 9 needs a bank of
	// ten.
	const auto expectLast = [](const char *bank, auto last) {
		EXPECT_EQ(SoundBank::Get(bank).Size(), static_cast<int>(last) + 1) << bank;
	};
	expectLast("Sound_Global", Sound_Global::선택보상선택);
	expectLast("Sound_Combat", Sound_Combat::휴식_치료);
	expectLast("Sound_Combat_specialBgms", Sound_Combat::제이드를만나다);
	expectLast("Sound_World", Sound_World::엘레베이터);
	expectLast("Sound_Title", Sound_Title::상자아이템_등장);
}

TEST(AnimationSounds, AreCalledByOperation)
{
	Ear ear;
	engine::Object &figure = engine::Object::Create("Rabbit");
	auto &handler = figure.Add<AnimationSoundHandler>();
	handler.Init("ASH_JadeVoicePack");
	const SoundBank &jade = SoundBank::Get("ASH_JadeVoicePack");
	EXPECT_TRUE(handler.Play("PlayVoice", 3));
	EXPECT_EQ(ear.heard.back(), jade.Clip(3));
	std::set<const engine::SoundClip *> hurt;
	// Enough draws to bring up each of the three clips: if they are equally likely, the chance of
	// missing one is about 3 * (2/3)^200.
	for(int i = 0; i < 200; ++i) {
		handler.Play("PlayRandomHurtVoice");
		hurt.insert(ear.heard.back());
	}
	EXPECT_EQ(hurt, (std::set{jade.Clip(0), jade.Clip(1), jade.Clip(2)}));
	EXPECT_FALSE(handler.Play("PlayBlockSFX"));

	handler.Init("ASH_ElementalRabbit");
	const SoundBank &rabbit = SoundBank::Get("ASH_ElementalRabbit");
	handler.element = 1;
	handler.Play("PlayCurrentElementalAttack");
	EXPECT_EQ(ear.heard.back(), rabbit.Clip(7));
	handler.Play("PlayCurrentElemental");
	EXPECT_EQ(ear.heard.back(), rabbit.Clip(3));
	engine::Stage::Clear();
}

TEST(AnimationSounds, NobodyIsHeardAtRest)
{
	Ear ear;
	for(const CharacterID id : MembersOf<CharacterID>())
		FigureLoader::Instance->LoadCharacterGraphic(id, &engine::Object::Create("Place"));
	// A hundred steps of 0.05 are five seconds, in which figures that merely stand there may not
	// set off a sound.
	for(int frame = 0; frame < 100; ++frame)
		engine::Stage::Advance(0.05f);
	EXPECT_EQ(ear.heard.size(), 0u);
	engine::Stage::Clear();
}

TEST(SceneSounds, LieInTheirScenes)
{
	for(const char *scene : {"Sound", "Scene/Title", "Scene/World", "Scene/Combat"})
		engine::Instantiate(scene);
	// Compares addresses: loading a scene has to put its own object in place of the silent one.
	EXPECT_NE(SoundPlayer::Instance, &silent<SoundPlayer>);
	EXPECT_NE(Sound_Global::Instance, &silent<Sound_Global>);
	EXPECT_NE(Sound_Title::Instance, &silent<Sound_Title>);
	EXPECT_NE(Sound_World::Instance, &silent<Sound_World>);
	EXPECT_NE(Sound_Combat::Instance, &silent<Sound_Combat>);
	engine::Stage::Clear();
}

// The banks are parts of templates, so that is how they are made here, too.
static void AddPart(const char *name) { engine::ComponentTypes::Find(name)(engine::Object::Create(name)); }

TEST(SceneSounds, ABattleHasItsMusicOnce)
{
	using Global_CampaignData::월드;
	using Music = std::vector<std::string>;
	Ear ear;
	Global_Random::Init();
	Global_CampaignData::CreateNewCampaign(
	    {CampaignMode::시련의탑, 0, CharacterID::Scarlett_Warrior, CampaignBonus::None, {}, 0, {}}, {}, 0);
	AddPart("Sound_Combat");
	const auto fight = [](const char *key) {
		월드::SetCurrentCombatSet(new Data_CombatSet(TileType::BossMonster, {}, {}, nullptr, "", key, ""));
		Sound_Combat::Instance->PlayBattleBgm();
	};
	// Two battle calls without a stop between them give one entry. After a stop the next call is
	// heard again, with the empty string in between.
	fight("BATTLESET_3600");
	fight("BATTLESET_5600");
	EXPECT_EQ(ear.music, Music{"leylia"});
	Sound_Combat::Instance->StopBGM();
	fight("BATTLESET_4600");
	Sound_Combat::Instance->StopBGM();
	fight("BATTLESET_36000");
	EXPECT_EQ(ear.music, (Music{"leylia", "", "harkins_1", "", "battle_facility"}));

	AddPart("Sound_Combat"); // another fight
	Sound_Combat::Instance->PlayBGM(Sound_Combat::길리아전투, true);
	Sound_Combat::Instance->PlayBattleBgm();
	EXPECT_EQ(ear.music.back(), "gilia") << "what the story plays stays";
	Global_CampaignData::DeleteCampaign();
	engine::Stage::Clear();
}

TEST(SceneSounds, GoldIsSilentInTheTitle)
{
	Ear ear;
	AddPart("Sound_Global");
	for(SceneType scene : {SceneType::Title, SceneType::World}) {
		Global_SceneManager::RegisterCurrentScene(scene);
		Sound_Global::Instance->Play(Sound_Global::UI_골드획득);
		Sound_Global::Instance->Play(Sound_Global::UI_일반클릭);
	}
	// Two sounds in each of two scenes make four, less the gold in the title.
	EXPECT_EQ(ear.heard.size(), 3u);

	ear.heard.clear();
	for(int i = 0; i < 200; ++i)
		Sound_Global::Instance->PlayPotionSound();
	// Three different clips share one name, so they are told apart by pointer.
	EXPECT_EQ(std::set(ear.heard.begin(), ear.heard.end()).size(), 3u);
	for(const engine::SoundClip *clip : ear.heard)
		EXPECT_EQ(clip->name, "potion");
	Global_SceneManager::RegisterCurrentScene(SceneType::Entry);
	engine::Stage::Clear();
}

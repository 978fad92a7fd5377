// The effects of a fight, its light, its weather and what lies behind it.
#include "campaign/environment.h"
#include "campaign/world.h"
#include "characters/figure.h"
#include "core/enum_names.h"
#include "core/ids/bullet_vfx_type.h"
#include "core/ids/one_shot_vfx_type.h"
#include "core/ids/stream_vfx_type.h"
#include "core/random.h"
#include "core/sound.h"
#include "core/ui_event_id.h"
#include "engine/stage.h"
#include "engine/storage/player_data.h"
#include "engine/template.h"
#include "engine/ui/graphic.h"
#include "engine/ui/label.h"
#include "game/pack.h"
#include "presentation/combat_background.h"
#include "presentation/effects/custom_effects.h"
#include "presentation/effects/vfx_pool.h"
#include "presentation/environment_renderer.h"
#include "presentation/figures/figure_kind.h"

#include <gtest/gtest.h>

using engine::Object;
using engine::Stage;
using engine::Vec2;

namespace {

// Runs the effects of a fight on the stage without playing a fight. The fixture instantiates the
// field and finds the pool of effects below it; a test then asks for a text, a bullet, a stream or
// a change of light, lets time pass in small steps and looks at where things are and whether they
// still exist. The ear counts the sounds that are played meanwhile. Stage and scene events are
// global, so the fixture clears both after each test.
struct Ear : Heard<SoundPlayer> {
	int count = 0;
	void PlaySFX(const engine::SoundClip *) override { ++count; }
};

struct Effects : testing::Test {
	~Effects() override
	{
		Stage::Clear();
		Global_UIEventSystem::Clear_SceneLocalUIEvent();
	}
	// Goes on in steps of 0.05 seconds. The small allowance keeps a rounding error from adding a
	// step, so 0.2 gives four; less than a step still takes a whole one, so 0.01 advances by 0.05.
	static void Pass(float seconds)
	{
		for(float time = 0; time < seconds - 1e-4f; time += 0.05f)
			Stage::Advance(0.05f);
	}
	// The texts that show now, from left to right.
	std::vector<Vec2> Texts() const
	{
		std::vector<Vec2> places;
		for(const Vfx_DamageText *text : pool.GetObject().GetAllBelow<Vfx_DamageText>())
			places.push_back(text->GetObject().Position());
		return places;
	}

	// Members are set up in the order of their declaration, so the field must stand before the
	// pool that is looked up in it.
	Object &field = engine::Instantiate("Combat/Field");
	VfxPool &pool = *field.GetBelow<VfxPool>();
};

}

TEST_F(Effects, AllThatAreNamedExist)
{
	// Gathers the paths instead of stopping at the first, so that one run names everything that is
	// missing.
	std::vector<std::string> missing;
	const auto want = [&missing](const char *folder, std::string_view name) {
		if(const std::string path = std::string("Vfx/") + folder + std::string(name); !engine::HasTemplate(path))
			missing.push_back(path);
	};
	for(const OneShotVfxType type : MembersOf<OneShotVfxType>())
		if(type != OneShotVfxType::None)
			want("OneShot/", NameOf(type));
	for(const StreamVfxType type : MembersOf<StreamVfxType>())
		want("Stream/", NameOf(type));
	for(const BulletVfxType type : MembersOf<BulletVfxType>())
		want("Bullet/", NameOf(type));
	// Steps name their effect by a string, which the compiler can't check. The kind of the step
	// decides the folder, with OneShot for whatever is neither stream nor bullet, and an empty
	// name is passed over.
	const auto wantSteps = [&want](const Steps &steps) {
		for(const Step &step : steps)
			if(*step.effect)
				want(step.kind == Step::ShowStream                                      ? "Stream/"
				     : step.kind == Step::ShootBullet || step.kind == Step::ReadyBullet ? "Bullet/"
				                                                                        : "OneShot/",
				     step.effect);
	};
	for(const FigureKind *kind : FigureKind::All()) {
		for(const FigureKind::Act &act : kind->acts) {
			wantSteps(act.atEvent);
			wantSteps(act.steps);
		}
		for(const FigureKind::Event &event : kind->events)
			wantSteps(event.steps);
		for(const FigureKind::Aura &aura : kind->auras)
			want("Stream/", aura.stream);
	}
	EXPECT_EQ(missing, std::vector<std::string>{});
}

TEST_F(Effects, TextsNeverCoverEachOther)
{
	CharacterHud &one = Object::Create("One").Add<CharacterHud>(), &other = Object::Create("Other").Add<CharacterHud>();
	other.GetObject().SetPosition({3, 0});
	for(const char *text : {"7", "8", "9"})
		pool.EnqueueVfxText(one, text, TextType::생명력피해량_크리티컬);
	pool.EnqueueVfxText(other, "3", TextType::회복량);
	EXPECT_EQ(Texts().size(), 2u); // each place begins at once
	// The next text at the same place has to wait longer than 0.2 seconds, but no longer than 0.3.
	Pass(0.2f);
	EXPECT_EQ(Texts().size(), 2u);
	Pass(0.1f);
	EXPECT_EQ(Texts().size(), 3u);
	// Looks again after each step until the last text is gone. Neighbours in the list either
	// differ in x, or the earlier one has risen more than 0.45 above the later.
	for(; !Texts().empty(); Pass(0.05f)) {
		const std::vector<Vec2> flying = Texts();
		for(std::size_t i = 1; i < flying.size(); ++i)
			EXPECT_TRUE(flying[i].x != flying[i - 1].x || flying[i - 1].y - flying[i].y > 0.45f);
	}

	// Lost block stays where it is, one above the other.
	for(int i = 0; i < 3; ++i)
		pool.EmitText({1, 1}, "-4", TextType::방어도피해량);
	const std::vector<Vec2> resting = Texts();
	for(std::size_t i = 1; i < resting.size(); ++i)
		EXPECT_GT(resting[i].y - resting[i - 1].y, 0.4f);
	Pass(0.3f);
	EXPECT_EQ(Texts(), resting);
}

// Else what happened to them would be read over whoever comes into their place.
TEST_F(Effects, TextsGoAlongWithWhoeverIsPushedAway)
{
	CharacterHud &hud = Object::Create("One").Add<CharacterHud>();
	pool.EnqueueVfxText(hud, "7", TextType::생명력피해량);
	pool.EnqueueVfxText(hud, "8", TextType::생명력피해량);
	// The first text is already flying and the second still waits; both have to end up at the new
	// x of 3.
	hud.GetObject().SetPosition({3, 0});
	Pass(0.3f);
	ASSERT_EQ(Texts().size(), 2u);
	for(const Vec2 place : Texts())
		EXPECT_FLOAT_EQ(place.x, 3);
}

// A whole side may be given the same at once.
TEST_F(Effects, WordsJumpOutNoFurtherThanToTheNextFigure)
{
	CharacterHud &hud = Object::Create("One").Add<CharacterHud>();
	pool.EnqueueVfxText(hud, "Flame Shield", TextType::효과);
	for(Pass(0.01f); !Texts().empty(); Pass(0.02f))
		for(const engine::Label *label : pool.GetObject().GetAllBelow<engine::Label>()) {
			const Object &text = label->GetObject();
			EXPECT_LT(label->LaidOut().Size().x * text.Scale().x, 160); // from one figure to the next
		}
}

TEST_F(Effects, LiveAsLongAsTheyShould)
{
	const Ear ear;
	// The weak handle turns false once the bullet is destroyed. Loaded with false, the bullet
	// stays hidden, and neither its flight nor its sound may start before it is activated.
	const engine::Weak<Vfx_Bullet> bullet = VfxPool::LoadBulletVfx("MagicMissile", {0, 0}, {3, 1}, false);
	Pass(0.5f);
	EXPECT_EQ(bullet->GetObject().Position(), Vec2{}); // flies once it is shown
	EXPECT_EQ(ear.count, 0);
	bullet->GetObject().SetActive(true);
	EXPECT_EQ(ear.count, 1);
	Pass(0.35f);
	EXPECT_NEAR(bullet->GetObject().Position().x, 3, 0.01f); // whatever way it took
	EXPECT_NEAR(bullet->GetObject().Position().y, 1, 0.01f);
	Pass(0.5f);
	EXPECT_FALSE(bullet);

	// A stream outlasts its given time a little: the one of 1.5 seconds is still there after 2.2
	// and gone after 2.5. With -1 it stays until it is destroyed by hand, which may take up to a
	// second.
	const engine::Weak<Vfx_Stream> timed = VfxPool::LoadStreamVfx("HellFire", 1.5f, Vec2{}),
	                               endless = VfxPool::LoadStreamVfx("HellFire", -1, Vec2{});
	Pass(2.2f);
	EXPECT_TRUE(timed);
	Pass(0.3f);
	EXPECT_FALSE(timed);
	EXPECT_TRUE(endless);
	endless->ManualDestroy();
	Pass(1);
	EXPECT_FALSE(endless);

	const int before = ear.count;
	VfxPool::LoadOneShotVfx("DimensionCrack", {});
	EXPECT_EQ(ear.count, before + 1);
}

// Whoever it comes from and whichever way they look.
TEST_F(Effects, LightningReachesFromOneToTheNext)
{
	for(const float direction : {1.f, -1.f}) {
		// Both starting points are static and outlive an effect, so each round sets them anew.
		// From x = 2 to x = 4 the picture has its middle at 3, also when mirrored.
		Vfx_ChainLightning::LastPosition = Vfx_LightningBolt::StartPosition = {2, -1};
		for(const char *effect : {"ChainLightning", "LightningBolt"}) {
			Vfx_OneShot *lightning = VfxPool::LoadOneShotVfx(effect, {4, -1});
			lightning->SetDirection(direction);
			EXPECT_NEAR(lightning->GetObject().Find("Picture")->Position().x, 3, 0.01f) << effect;
		}
	}
}

TEST_F(Effects, TheVeilOfTheBackgroundGoesWithTheNewest)
{
	const Object &veil = *field.Find("Background/Veil");
	const auto darkness = [&veil] { return veil.Get<engine::Graphic>()->GetAlpha(); };
	Graphic_CombatBG::DimBG(0.8f);
	Pass(0.5f);
	EXPECT_NEAR(darkness(), 0.7f, 1e-3f);
	Graphic_CombatBG::DimBG(0.8f); // the first one doesn't end this
	Pass(1);
	EXPECT_NEAR(darkness(), 0.7f, 1e-3f);
	// Now the second call is 1.5 seconds old, and the veil has to be switched off altogether.
	Pass(0.5f);
	EXPECT_FALSE(veil.IsActive());
}

TEST_F(Effects, TheLightIsThatOfTheHour)
{
	const engine::PlayerData device;
	// The random generators are global and not reset by the fixture, so the test clears them
	// itself at its end.
	Global_Random::Init();
	Global_CampaignData::월드::SetFloor(1);
	Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_On전투씬로드);
	const Object &environment = *field.Find("Environment");
	const auto &renderer = *environment.Get<Global_EnvironmentRenderer>();
	const auto light = [&environment] {
		return const_cast<Object &>(environment).Find("Hour")->Get<engine::Light>()->color;
	};

	const engine::Color day = renderer.GetColorOfTime(4), evening = renderer.GetColorOfTime(6),
	                    night = renderer.GetColorOfTime(8);
	EXPECT_EQ(renderer.GetColorOfTime(11), night);
	// The change isn't even: at 7, halfway from 6 to 8, the light has gone 0.375 of the way.
	EXPECT_FLOAT_EQ(renderer.GetColorOfTime(7).b, engine::Lerp(evening, night, 0.375f).b);
	EXPECT_GT(day.b, evening.b);

	EXPECT_EQ(light(), renderer.GetColorOfTime(0));
	Global_EnvironmentRenderer::OverrideThemeLight({1, 0, 0, 1});
	Pass(1.1f);
	Global_CampaignData::환경::SetCurrentTime(8); // a cut-scene keeps its light
	Pass(1.1f);
	EXPECT_EQ(light(), (engine::Color{1, 0, 0, 1}));
	// The hour moved on to 8 under the fixed light, so the light must go to that of the night and
	// not back to that of hour 0.
	Global_EnvironmentRenderer::CancelOverrideThemeLight();
	Pass(1.1f);
	EXPECT_EQ(light(), night);
	EXPECT_TRUE(const_cast<Object &>(environment).Find("Fireflies")->IsActive());
	Global_Random::ClearAll();
}

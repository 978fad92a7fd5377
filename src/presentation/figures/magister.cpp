// Jade among her scrolls, in her blood, and with her machines. Whatever she knew before looks as it always did.
#include "characters/character.h"
#include "core/ids/artifact_id.h"
#include "core/ui_event_id.h"
#include "engine/animator.h"
#include "presentation/effects/effect_objects.h"
#include "presentation/effects/vfx_pool.h"
#include "presentation/figures/character_tween.h"
#include "presentation/figures/graphic_character.h"
#include "presentation/figures/jade.h"
#include "run/combat.h"

#include <algorithm>

using Vec2 = engine::Vec2;
using namespace show;
using namespace jade;
using enum ActiveEntityType;

namespace {

// --- what all three know

void ReachOut(Graphic_Character &, Ref<Showing> bond) // from both sides, a hand towards the other
{
	// Both places lie 0.7 above the figures' own. If one of them cannot be found, or both have the
	// same x, there is no left and right to reach across, and no hand is shown.
	const auto here = PlaceOf(Subject + Up(0.7f), *bond->action), there = PlaceOf(heart, *bond->action);
	if(!here || !there || here->x == there->x)
		return;
	// The left hand gets direction 1, the right one -1, so they point at each other. With x at -3
	// and 2 the larger is 2: -3 is below it and gives 1, while 2 is not and gives -1. If the pool
	// has no effect to give, that hand is left out.
	for(const Vec2 place : {*here, *there})
		if(Vfx_OneShot *hand = VfxPool::LoadOneShotVfx("Solidarity", place))
			hand->SetDirection(place.x < std::max(here->x, there->x) ? 1.f : -1.f);
}

// The shared base of the three figures below, which name it in .like; it has no name and no
// characters of its own. As mage is declared extern it may be constructed later than this, so only
// its address is handed over. Spells of several classes share a row if they look the same. The
// bond lands twice, 0.45 and 0.75 seconds after it begins.
const AddedFigure scholar({
    .like = &mage,
    .acts =
        {
            Spell({Magister_파이어버스트}, Drops("Inferno"), "Fire"),
            Spell({Magister_마나공급}, Blesses("CommonBuff", Subject), "Accel"),
            Spell({Magister_미러이미지}, Blesses("DefensiveBuff", Target), "Buff"),
            Spell({Magister_스크롤제작}, Blesses("SecretScroll", Subject + Up(1)), "Write"),
            Spell({Magister_비책전개, Warlock_죽음의향연, Summoner_최고출력전개},
                  Blesses("SecretScroll", Subject + Up(1)), "Secret"),
            Spell({Magister_포이즌}, Strikes("PoisonField", Enemies), "Poison"),
            Spell({Magister_페인버스트, Warlock_디스페어, Summoner_집중포화}, Blesses("PainBurst_Lock", heart),
                  "PainBurst"),
            {.types = {Magister_결속, Warlock_부당계약},
             .trigger = "Solidarity",
             .steps = {Wait(raised), Land(), Wait(0.3f), Land(), Wait(0.3f)},
             .rule = ReachOut},
            Spell({Magister_골렘소환_알파, Summoner_골렘소환_베타, Summoner_골렘소환_감마},
                  {Wait(raised), OneShot("Teleport", Target), Wait(0.2f), LandAll(), Wait(0.5f)}, "Summon"),
        },
});

// Adds only a name, a character and sounds. Her spells are those of scholar, so a change there
// reaches the warlock and the summoner, too.
const AddedFigure magister({
    .name = "Mage/Magister",
    .who = {CharacterID::Jade_Magister},
    .like = &scholar,
    .sounds = {"ASH_Mage", "ASH_JadeCommonSFX", "ASH_JadeVoicePack"},
});

// --- darkness and blood

const Steps spear{Bullet("DarkSpear", staff, heart), WaitForArrival(), LandAll(), LittleShake()};

// Pulls the first victim of the sacrifice to the middle of the field and back, alongside the steps
// of the row that names it as its rule.
void DragsToTheMiddle(Graphic_Character &, Ref<Showing> showing)
{
	const ActiveEntity &sacrifice = *showing->action;
	// The count is checked first, because the first event may be asked for only if there is one.
	// An event without victims ends it as well.
	if(sacrifice.EventCount() == 0 || sacrifice.GetSubEntities(0).empty())
		return;
	const Data_Character *victim = sacrifice.GetSubEntities(0)[0]->대상캐릭터();
	if(!victim || !victim->graphic)
		return;
	engine::Object &figure = victim->graphic->GetObject(); // by the time it would come back it is gone, if it has died
	// Only x changes: a figure at {3, -1} is drawn to {0, -1} and keeps its height.
	CharacterTween::MoveToTargetAndBack(figure, {0, figure.Position().y}, 0.25f, 0.3f, 4, engine::Ease::OutCirc);
}

const AddedFigure warlock({
    .name = "Mage/Magister/Warlock",
    .who = {CharacterID::Jade_Warlock},
    .like = &scholar,
    .sounds = {"ASH_Mage", "ASH_JadeCommonSFX", "ASH_JadeVoicePack", "ASH_Warlock"},
    .acts =
        {
            Spell({Warlock_금기의발현}, Blesses("ForbiddenScroll", Subject), "Write"),
            Spell({Warlock_다크스피어},
                  {Wait(raised), Bullet("DarkSpear", staff, heart), WaitForArrival(), LandAll(), LittleShake()},
                  "DarkSpear"),
            {.types = {다크스피어}, .steps = spear},
            Spell({Warlock_이터널어비스},
                  {OneShot("EternalAbyss", Enemies + Up(0.3f)), Wait(0.7f), Land(), Wait(0.4f), Shake(), Land(),
                   Wait(0.4f)},
                  "EternalAbyss"),
            Spell({Warlock_허무의감옥}, Strikes("Chains", heart), "Jail"),
            Spell({Warlock_혈인증폭}, Blesses("Zheral_PowerUp", Subject), "Amp"),
            Spell({Warlock_사혈}, Blesses("BloodExplosion", Subject + Up(0.7f)), "Blood"),
            Spell({Warlock_피의교리}, Blesses("Zheral_PowerUp", Victims), "Gospel"),
            {.types = {Warlock_새크리파이스},
             .trigger = "Sacrifice",
             .steps = {Wait(raised), OneShot("BloodySpear", FirstVictim), Wait(0.25f), Land(), Wait(0.4f),
                       OneShot("EternalAbyss", Field + Up(0.3f)), Wait(0.5f), Shake(), Land(), Wait(0.3f), Land()},
             .rule = DragsToTheMiddle},
            Spell({Warlock_역천의비술},
                  {Wait(raised), OneShot("SoulExplosion", FirstVictim + Up(0.7f)), Wait(0.3f), LandAll(), Wait(0.5f)},
                  "Raise"),
            Spell({G_차원균열}, {Wait(raised), OneShot("DimensionCrack", Victims + Up(1)), Shake(), LandAll()}),
            Spell({G_블러드크러쉬}, {Wait(raised), LandAll()}),
            Spell({G_파멸의일격}, {OneShot("Doom", Subject + Up(1)), Wait(0.6f),
                                   Bullet("DoomBall", Subject + Up(1), Target + Up(1)), WaitForArrival(), LandAll()}),
        },
});

// --- with the arbiter, which comes into the fight with her

void BringsTheArbiter(Graphic_Character &)
{
	// A weak reference to a place shared by the whole combat. If the place is gone or was never
	// set, no arbiter is brought.
	engine::Weak<engine::Object> &place = Master_Combat::CombatInstance::_arbiterPos;
	// The look below the place keeps it to one arbiter, however often this is called. A new one is
	// turned the way the allies face.
	if(place && !place->GetBelow<Graphic_Character>(true))
		FigureLoader::Instance->LoadCharacterGraphic(CharacterID::Arbiter, place)->SetDirection(CharacterSide::Ally);
}

// Through .dress the arbiter arrives with her figure, not with a spell. The row for TargetLock
// names no trigger and so falls back on "Spell".
const AddedFigure summoner({
    .name = "Mage/Magister/Summoner",
    .who = {CharacterID::Jade_Summoner},
    .like = &scholar,
    .sounds = {"ASH_Mage", "ASH_JadeCommonSFX", "ASH_JadeVoicePack"},
    .acts =
        {
            Spell({Summoner_긴급전송}, Blesses("Teleport", Target), "Teleport"),
            Spell({Summoner_목표지목}, Blesses("TargetLock", heart)),
        },
    .dress = BringsTheArbiter,
});

// Its lights show how high its output is.
struct Graphic_Arbiter final : Graphic_Character {
	void OnCreate() override
	{
		// The base class sets up the figure first, since ShowOutput looks for the lights in its
		// object.
		Graphic_Character::OnCreate();
		Global_UIEventSystem::Register_UIEvent(UIEventID::Global_On유물수치변동, this, &Graphic_Arbiter::ShowOutput);
	}
	// Called for changes of any artifact, so everything but the mana control device is passed
	// over. A figure without lights at that path is left alone, too.
	void ShowOutput(ArtifactID id, int output)
	{
		engine::Object *lights = id == ArtifactID::마나제어장치 ? GetObject().Find("Body/Graphic/Lights") : nullptr;
		if(!lights)
			return;
		// Counts down while going through the lights: with an output of 2 the first two see 2 and
		// 1 and go on, the rest see 0 or less and go off. Too high an output lights them all, zero
		// or less none.
		for(const auto &light : lights->Children())
			light->SetActive(output-- > 0);
	}
};

// In the rows without designators the position counts: "OverClock" and "Disable" stand fourth in
// the row that begins the state and fifth in the one that ends it. The satellite beam is the one
// row with ForEachDatum, and it uses Land() where the other rows with steps use LandAll(). Without
// .make the figure would not be a Graphic_Arbiter and its lights would not follow the output.
const AddedFigure arbiter({
    .name = "Arbiter",
    .who = {CharacterID::Arbiter},
    .sounds = {"ASH_Mediator"},
    .acts =
        {
            {{Arbiter_오버클럭}, "", {}, "OverClock"},
            {{Arbiter_오버클럭해제}, "", {}, "", "OverClock"},
            {{Arbiter_비활성}, "", {}, "Disable"},
            {{Arbiter_비활성해제}, "", {}, "", "Disable"},
            Spell({Arbiter_중재자의눈}, {Wait(0.5f), Bullet("Arbiter_Shot", Subject, heart), Wait(0.3f), LandAll()},
                  "Attack"),
            {.types = {Arbiter_폭격_시작}, .steps = {LandAll()}},
            {.types = {Arbiter_폭격_공격}, .steps = {Bullet("Arbiter_Bomb", Subject, heart), Wait(0.2f), LandAll()}},
            {.types = {Arbiter_추격}, .steps = {LightningFrom(Subject), OneShot("LightningBolt", heart), LandAll()}},
            {.types = {Arbiter_지원}, .steps = {Bullet("Arbiter_Plating", Subject, heart), Wait(0.3f), LandAll()}},
            Spell({Arbiter_강습}, {OneShot("Teleport", FirstVictim), Wait(0.5f), LandAll()}, "Support"),
            Spell({Arbiter_에너지전송}, {Wait(0.5f), OneShot("Awakening", Victims + Up(0.7f)), LandAll()}, "Support"),
            Spell({Arbiter_새틀라이트빔},
                  {Wait(0.41f), ForEachDatum(), Wait(0.25f), OneShot("SatelliteBeam", Victims), Land(), LittleShake()},
                  "Laser"),
        },
    .make = MakeFigure<Graphic_Arbiter>,
});

// --- the golems

const AddedFigure alphaGolem({
    .name = "ManaGolem",
    .who = {CharacterID::ManaGolem_Alpha, CharacterID::ManaGolem_Omega},
    .sounds = {"ASH_ManaGolem"},
    .acts =
        {
            {{ManaGolem_Alpha_공격}, "Attack"},
            {{ManaGolem_Alpha_방어}, "Defense"},
            {{ManaGolem_Alpha_몸통박치기}, "HeavyAttack"},
            Spell({ManaGolem_Alpha_역장}, Blesses("DefensiveBuff", Target), "Shield"),
        },
    .moves = {{"Attack", Front}, {"HeavyAttack", Front}},
});

const AddedFigure betaGolem({
    .name = "ManaGolem/Beta",
    .who = {CharacterID::ManaGolem_Beta},
    .sounds = {"ASH_ManaGolem_Beta"},
    .acts =
        {
            Spell({ManaGolem_Beta_공격}, Shoots("IceBullet"), "Shoot"),
            Spell({ManaGolem_Beta_보호}, Blesses("DefensiveBuff", Target), "Protect"),
            Spell({ManaGolem_Beta_활성입자방출}, Blesses("Awakening", Victims + Up(0.7f)), "Buff"),
            Spell({ManaGolem_Beta_마나웨이브}, Blesses("Resonance", Victims + Up(0.7f)), "Mana"),
        },
});

// The attack spells out its steps instead of using Shoots, because it goes through the data with
// ForEachDatum and lands them with Land(), where Shoots sends one bullet and lands everything at
// once.
const AddedFigure gammaGolem({
    .name = "ManaGolem/Gamma",
    .who = {CharacterID::ManaGolem_Gamma},
    .sounds = {"ASH_ManaGolem_Gamma"},
    .acts =
        {
            {{ManaGolem_Gamma_방어}, "Defense"},
            Spell({ManaGolem_Gamma_공격},
                  {Wait(raised), ForEachDatum(), Bullet("Arbiter_Bomb", staff, heart), WaitForArrival(), Land()},
                  "Shoot"),
            Spell({ManaGolem_Gamma_플레임블래스트}, Strikes("FireExplosion", Victims + Up(0.7f)), "FlameBlast"),
            Spell({ManaGolem_Gamma_초고열광선},
                  {Wait(raised), OneShot("HeatBeam", heart), LandAll(), Shake(), Wait(0.4f)}, "Laser"),
        },
});

}

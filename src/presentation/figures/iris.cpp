// Iris's figures, who shoot from where they stand. What her bow sends off, the steps of her kinds say; the later
// classes know what the first one does.
#include "core/waiting.h"
#include "engine/animator.h"
#include "presentation/effects/vfx_pool.h"
#include "presentation/figures/graphic_character.h"

using engine::Seconds;
using Vec2 = engine::Vec2;
using namespace show;
using enum ActiveEntityType;

namespace {

constexpr At bow = Subject + Vec2{0.7f, 0.8f};
// Aimed at the first victim, where event 0 aims at the target. The steps have a name because they
// belong to the act itself and not to a number of the animation.
const Steps oneByOne = {Bullet("Feline_Arrow", bow, FirstVictim + Up(0.8f))};

// An act picks the animation, and the numbers which that animation sends pick the steps under
// .events. So several actions can share one animation: all three of "EasyHunt" look the same.
// Whoever names this kind in .like builds on these rows, so a change here reaches the hunter and
// the engineer too.
const AddedFigure ranger({
    .name = "Ranger",
    .who = {CharacterID::Iris_Ranger},
    .sounds = {"ASH_Ranger", "ASH_IrisCommonSFX"},
    .acts =
        {
            {{Ranger_공격}, "Attack"},
            {{Ranger_방어}, "Defense"},
            {{Ranger_트리플샷}, "TripleShot", oneByOne},
            {{Ranger_재사격}, "RepeatShot"},
            {{Ranger_천리안}, "Eyes"},
            {{Ranger_엄폐사격}, "BackStepAttack"},
            {{Ranger_위기탈출}, "JumpShot"},
            {{Ranger_저격}, "Snipe"},
            {{Ranger_정령의노래}, "Heal"},
            {{Ranger_엘리멘탈애로우}, "ElementalArrow"},
            {{Ranger_손쉬운사냥, G_속사, G_다크피스톨}, "EasyHunt"},
        },
    .events =
        {
            {0, {Bullet("Feline_Arrow", bow, Target + Up(0.8f))}},
            {2, {OneShot("GreatHeal", Target + Up(0.7f))}},
            {3, {OneShot("Awakening", Target + Up(1))}},
        },
});

// Only what differs from the ranger stands here. Events 0, 2 and 3 are the ranger's, so new
// numbers begin at 4. Events 4 and 5 are the two halves of one high shot: the arrow leaves the bow
// for a point 8 above it, then another falls from 8 above the target. In 9 the chains wait until
// the arrow has arrived.
const AddedFigure hunter({
    .name = "Hunter",
    .who = {CharacterID::Iris_Hunter},
    .like = &ranger,
    .sounds = {"ASH_Hunter", "ASH_Ranger", "ASH_IrisCommonSFX"},
    .acts =
        {
            {{Hunter_윈드러너}, "JumpShot"},
            {{Hunter_숲의노래}, "Heal"},
            {{Hunter_표적사격, Hunter_절단화살}, "ElementalArrow"},
            {{Hunter_지원사격}, "EasyHunt"},
            {{Hunter_곡사}, "Target"},
            {{Hunter_그래플링}, "Grap"},
            {{Hunter_교감}, "Gyogam"},
            {{Hunter_에테리얼애로우}, "Ethereal", {OneShot("SpiritAttack", FirstVictim + Up(0.7f))}},
            {{Hunter_애로우스톰}, "Storm", {OneShot("ArrowFromTheSky", FirstVictim + Up(0.5f))}},
            {{Hunter_덩굴화살}, "SeedAttack"},
            {{Hunter_사냥시작}, "StartHunt"},
        },
    .events =
        {
            {4, {Bullet("Feline_Arrow", bow, bow + Up(8))}},
            {5, {Bullet("Feline_Arrow", Target + Up(8), Target)}},
            {6, {OneShot("EyeOfUnderworld", Target + Up(1))}},
            {9,
             {Bullet("Feline_Arrow", bow, Target + Up(0.8f)), WaitForArrival(), OneShotOnTarget("Chains", Up(0.7f))}},
            {10, {OneShot("SeedBoom", Target + Up(0.7f))}},
        },
});

// Each shot of a barrage after the first comes as an action of its own.
engine::Routine ShootOnce(engine::Weak<Graphic_Character> figure, Ref<Showing> showing)
{
	// One set of steps serves every shot. The routine outlives the rule that starts it, so it
	// holds the figure weakly and the showing by a Ref of its own.
	static const Steps shot{Bullet("Engineer_Shot", bow, Target + Up(0.7f))};
	// The shot leaves after 0.2 and the datum lands 0.1 later, 0.3 in all. If the figure is gone
	// after the first wait there is no bullet, but the datum still lands.
	co_await Seconds(0.2f);
	if(figure)
		PlayEventSteps(shot, showing->action, 0);
	co_await Seconds(0.1f);
	showing->Land();
}
// The first action raises the weapon for the barrage, the later ones only shoot on. Both go
// through the same routine and so keep the same beat.
template <bool isFirst> void ShootOfBarrage(Graphic_Character &figure, Ref<Showing> showing)
{
	figure.MainAnimator().SetTrigger(isFirst ? "Spree" : "SpreeShoot");
	Global_AsyncDelegate::StartRoutineDelegate(ShootOnce(&figure, std::move(showing)));
}

// Here event 0 is given again, so the animations taken over from the ranger send off the
// engineer's shot and not an arrow. The triple shot needs a row of its own for the same reason, as
// its bullet stands in the act.
const AddedFigure engineer({
    .name = "Engineer",
    .who = {CharacterID::Iris_Engineer},
    .like = &ranger,
    .sounds = {"ASH_Engineer", "ASH_Ranger", "ASH_IrisCommonSFX"},
    .acts =
        {
            {{Ranger_트리플샷}, "TripleShot", {Bullet("Engineer_Shot", bow, FirstVictim + Up(0.8f))}},
            {{Engineer_부동진}, "Defense"},
            {{Engineer_포커스}, "Eyes"},
            {{Engineer_긴급탈출}, "JumpShot"},
            {{Engineer_프리즘스트라이크, Engineer_파이널샷}, "Snipe"},
            {{Engineer_엔트로피역전}, "Heal"},
            {{Engineer_튜닝}, "Tuning"},
            {{Engineer_룬사격, Engineer_공명탄}, "RuneArrow"},
            {.types = {Engineer_무차별난사}, .rule = ShootOfBarrage<true>},
            {.types = {무차별난사}, .rule = ShootOfBarrage<false>},
            {{Engineer_임펄스밤}, "Throw"},
        },
    .events =
        {
            {0, {Bullet("Engineer_Shot", bow, Target + Up(0.8f))}},
            {4, {Bullet("Bomb", Subject + Vec2{0.5f, 1}, Target + Vec2{1.1f, 0.8f})}},
            {5, {OneShot("TuraniumCore", Subject + Up(0.7f))}},
            {6, {Bullet("Engineer_RuneShot", bow, Target + Up(0.8f))}},
        },
});

}

// The figures of those who keep the tower running, and of those who want to rule it.
#include "characters/data_entity.h"
#include "engine/animator.h"
#include "engine/tween.h"
#include "presentation/effects/vfx_pool.h"
#include "presentation/figures/character_tween.h"
#include "presentation/figures/graphic_character.h"

using Vec2 = engine::Vec2;
using namespace show;
using enum ActiveEntityType;

namespace {

// --- Gilia, who answers blows while she is on guard, but not what nobody strikes

bool Answers(Graphic_Character &gilia, const ActiveEntity &blow, const DataEntity &datum)
{
	// "CounterMode" is the flag that her bearings below tie to the effect 반격, so the animator is
	// asked here and not the character. Data other than damage never make her answer.
	if(datum.type != DataEntity::Type::피해량 || !blow.주체캐릭터 || !gilia.MainAnimator().GetBool("CounterMode"))
		return false;
	gilia.MainAnimator().SetTrigger("Counter");
	return true;
}

// Her attacks don't undo this colour. In a story FallsForGood sets it back to 0.
void Rages(Graphic_Character &gilia, const ActiveEntity &) { gilia.SetColor(1); }

// Whoever falls in a story doesn't get up by themselves. No anger is left then, nor whatever hovered about them.
void FallsForGood(Graphic_Character &figure, std::string_view cue)
{
	// Both cues end in the same lasting flag, so "Die" needs no trigger of its own. A trigger
	// would be used up once, but the flag keeps the figure down until something clears it.
	if(cue == "KnockDown" || cue == "Die") {
		figure.MainAnimator().SetBool("KnockDown", true);
		figure.SetColor(0);
		figure.Clear_RefEffect();
	} else {
		// Any other cue is handed on as it is, so its name has to be that of a trigger in the
		// figure's animator.
		figure.MainAnimator().SetTrigger(cue);
	}
}

// "KnockDown" is a flag shared by two acts: Gilia_경직 turns it on and Gilia_폭주 turns it off again
// as she starts to rage. The acts that raise no trigger or have steps of their own name their
// fields, the others need only a type and a trigger. Her bearings keep "CounterMode" in step with
// the effect, and Answers relies on that.
const AddedFigure gilia({
    .name = "Gilia",
    .who = {CharacterID::Gilia},
    .acts =
        {
            {.types = {Gilia_요새화}, .trigger = "CounterDefense", .steps = {LandAll(), Wait(0.1f)}},
            {{Gilia_무장해제}, "CounterBreak"},
            {{Gilia_몸풀기}, "CounterWarmUp"},
            {{Gilia_발목부수기}, "CounterDebuff"},
            {{Gilia_상처헤집기}, "CounterBlood"},
            {{Gilia_공격}, "Attack"},
            {{Gilia_횡베기}, "Across"},
            {{Gilia_더블슬래시}, "DoubleSlash"},
            {{Gilia_데들리스트라이크}, "DeadlyStrike"},
            {{Gilia_명예로운결투}, "Duel"},
            {.types = {Gilia_폭주}, .trigger = "Rage", .turnsOff = "KnockDown"},
            {.types = {Gilia_경직}, .turnsOn = "KnockDown", .steps = {LandAll()}},
        },
    .moves =
        {
            {"Attack", Front, 0.1f},
            {"DoubleSlash", Front, 0.1f},
            {"DeadlyStrike", Front, 0.3f, 0.5f},
            {"Across", Field + Vec2{1, 0}, 0.1f},
            {"CounterBreak", Front, 0},
            {"CounterBlood", Front + Vec2{3.6f, 0}, 0, 0.1f}, // through her target, and past it
            {"Back", Home, 0.1f},
        },
    .events =
        {
            {0, {OneShot("Warrior_Across", Victims + Up(0.7f))}},
            {.number = 1, .rule = Rages},
            {2, {Bullet("DarkSpear", Subject + Vec2{0.6f, 1.1f}, Target + Up(0.7f))}},
            {3, {OneShotOnTarget("Chains", Up(0.7f))}}, // her duel draws them before her
        },
    .bearings = {{EffectID::반격, "CounterMode"}},
    .takesHit = Answers,
    .onCue = FallsForGood,
});

// --- Croydon shows what he makes others forget

void ShowsWhatIsForgotten(Graphic_Character &croydon, const ActiveEntity &wave)
{
	// A wave without events has no datum to read, and then nothing is shown.
	const DataEntity *note = wave.EventCount() > 0 ? wave.GetData(0) : nullptr;
	// A negative number means that no skill was forgotten. 0 is a valid skill here and is shown.
	if(note && note->효과변화.before >= 0)
		VfxPool::LoadSkillLockVfx(croydon.TargetPos() + Vec2{0, 0.7f}, static_cast<SkillID>(note->효과변화.before));
}
// Event 0 only sends the spear. What was forgotten comes with event 1, so the animation decides
// when the lock appears above the target.
const AddedFigure croydon({
    .name = "Croydon",
    .who = {CharacterID::Croydon},
    .sounds = {"ASH_Quen"},
    .acts = {{{Croydon_망각의파동}, "Forget"}, {{Croydon_허무의감옥}, "Spell"}},
    .events = {{0, {Bullet("DarkSpear", Subject + Vec2{0.6f, 1.2f}, Target + Up(0.7f))}},
               {.number = 1, .rule = ShowsWhatIsForgotten}},
    .onCue = FallsForGood,
});

// --- Quen, who is hard to hit. What she chants can be counted.

void PlaysQuensPart(Graphic_Character &quen, std::string_view cue)
{
	// Taken before any cue acts, so the effects below start from where she stands now.
	const Vec2 at = quen.GetObject().Position();
	// The cues that return here never reach the trigger at the end. They are shown by colour,
	// marks or effects alone.
	if(cue == "OpenEye")
		return quen.SetColor(1);
	if(cue == "Targeted")
		return quen.Mark("TargetLock", {at});
	if(cue == "Teleport") {
		VfxPool::LoadOneShotVfx("Teleport", at + Vec2{0, 0.7f});
		return quen.PlayTeleportScale_ForCutScene();
	}
	// This one doesn't return: after the marks are gone and the thunder is shown, the trigger
	// "Struck" below still has to make her fall.
	if(cue == "Struck") {
		// Takes back every mark, however often "Targeted" came before. With none left, or none
		// ever set, the loop ends at once.
		while(quen.TakeMark())
			;
		VfxPool::LoadOneShotVfx("Thunder", at + Vec2{0, 0.7f});
	}
	quen.MainAnimator().SetTrigger(cue);
}
const AddedFigure quen({
    .name = "Quen",
    .who = {CharacterID::Quen},
    .acts =
        {
            {.types = {블링크}, .trigger = "Blink", .steps = {OneShot("Mage_AfterImage", Subject), LandAll()}},
            {{Quen_개안}, "Ultimate"},
            {{Quen_주문외우기}, "Chant"},
            {.types = {Quen_사망}, .trigger = "Struck", .steps = {LandAll()}},
        },
    .auras = {{.effects = {EffectID::주문}, .stream = "Quen_Rune", .offset = {-0.8f, 3.1f}},
              {.effects = {EffectID::주문}, .stream = "Quen_Rune", .offset = {0, 3.5f}, .from = 2},
              {.effects = {EffectID::주문}, .stream = "Quen_Rune", .offset = {0.8f, 3.1f}, .from = 3},
              {.effects = {EffectID::쿠엔블링크}, .stream = "Katsee_Aura"}},
    .onCue = PlaysQuensPart,
});

// --- the Doctor

const AddedFigure doctor({
    .name = "Doctor",
    .who = {CharacterID::Doctor},
    .acts =
        {
            {{Doctor_견인}, "Laser"},
            {{Doctor_자가수리}, "Heal"},
            {{Doctor_지지모듈, Doctor_정비모듈}, "Transform"},
            {{Doctor_정지장발사}, "Arm"},
        },
    .moves = {{"Back", Home, 0.6f}, {"Scan", Front, 0.6f}},
    .events = {{0, {Bullet("Doctor_Stasis", Subject + Vec2{0.9f, 1.4f}, Target + Up(1))}}},
    .reach = 2.5f,
});

// --- caretakers mark a place before they pierce it

void Pierce(Graphic_Character &caretaker, const ActiveEntity &)
{
	// Each mark is used up by its pierce, so a second event 1 without new marks shows nothing. The
	// marks are those that event 0 of the caretaker lays, which has to come first.
	while(const auto place = caretaker.TakeMark())
		VfxPool::LoadOneShotVfx("Numan_Pierce", *place);
}
// The x part turns with the figure: a caretaker at 4 who faces left shoots from 3.5, one who faces
// right from 4.5.
constexpr At head = Subject + Vec2{0.5f, 1.4f};

// Three characters share this figure. A single missile of a volley lands 0.3 seconds after it is
// shot, whatever its flight takes, but the burst of event 2 waits for its bullet and only then
// explodes. The explosion looks up its place after that wait, so it appears where the target is by
// then. Events 0 and 1 belong together: the first marks the places, the second pierces them.
const AddedFigure caretaker({
    .name = "Numan",
    .who = {CharacterID::E_129, CharacterID::E_213, CharacterID::E_111},
    .acts =
        {
            {{Numan_정신집중}, "Focus"},
            {{Numan_마나미사일}, "Missile"},
            {{Numan_마나버스트}, "Burst"},
            {{Numan_주문외우기}, "Prepare"},
            {{Numan_마나피어스}, "Pierce"},
            {.types = {마나미사일}, // each of those that follow
             .steps = {Bullet("MagicMissile", head, Target + Up(0.7f)), Wait(0.3f), Land()}},
        },
    .events =
        {
            {.number = 0,
             .rule = [](Graphic_Character &caretaker,
                        const ActiveEntity &spell) { caretaker.Mark("Numan_PierceField", spell); }},
            {.number = 1, .rule = Pierce},
            {2,
             {Bullet("Numan_Burst", Subject + Vec2{0.7f, 0.8f}, Target + Up(0.7f)), WaitForArrival(),
              OneShotOnTarget("MagicExplosion", Up(0.7f))}}, // also when it is thrown back
            {3, {Bullet("MagicMissile", head, Target + Up(0.7f))}},
        },
    .auras = {{.effects = {EffectID::주문}, .stream = "Numan_Charge", .offset = {0, 2.2f}},
              {.effects = {EffectID::주문}, .stream = "Numan_Charge", .offset = {0.45f, 2}, .from = 2},
              {.effects = {EffectID::주문}, .stream = "Numan_Charge", .offset = {-0.45f, 2}, .from = 3}},
});

// --- a cube, whose colour says what it does next. Its copies come out of it.

void ComesOutOfItsMaker(Graphic_Character &copy, Ref<Showing> showing)
{
	// The maker is the subject of the action that caused this one. A copy without such a parent
	// simply appears at its place.
	const ActiveEntity *making = showing->action->parentEntity;
	const Graphic_Character *maker = making ? Graphic_Character::Of(making->주체캐릭터.get()) : nullptr;
	// With itself as maker there would be no way to travel.
	if(!maker || maker == &copy)
		return;
	// Has to come before the tween, which starts from wherever the copy is. With the maker at 3
	// and its home at 5 it slides from 3 to 5.
	copy.GetObject().SetPosition(maker->GetObject().Position());
	CharacterTween::MoveToTarget(copy.GetObject(), copy.HomePos(), 0.3f);
}
void ChangesColour(Graphic_Character &cube, EffectID id, int, int after)
{
	// Only the new value counts, and the colours repeat after five: 7 shows the same as 2. Changes
	// of other effects arrive here too and are passed over.
	if(id == EffectID::Inv_큐브컬러)
		cube.SetColor(after % 5);
}
// The copying takes two acts: Cube_복제 is what the maker plays, and Cube_복제완료 is played by the
// copy, which appears and then slides out by the rule. Its colour isn't set by any act but by
// ChangesColour alone.
const AddedFigure cube({
    .name = "Cube",
    .who = {CharacterID::Cube},
    .acts =
        {
            {{Cube_공격}, "Attack"},
            {{Cube_방어}, "Defense"},
            {{Cube_회복}, "Heal"},
            {{Cube_섬멸}, "Explosion"},
            {{Cube_자가점검}, "Immune"},
            {{Cube_복제}, "Duplicate"},
            {.types = {Cube_복제완료}, .appears = true, .rule = ComesOutOfItsMaker},
        },
    .moves = {{"Attack", Front}, {"Explosion", OtherSide}},
    .events = {{0, {OneShot("ShadowExplosion", OtherSide + Up(0.7f))}}},
    .whenEffect = ChangesColour,
});

// --- those who are only seen in stories

void Flickers(Graphic_Character &hologram, std::string_view cue)
{
	// An earlier "Noise" or "Error" leaves its flag set, so it is cleared before the hologram is
	// seen again.
	if(cue == "On") {
		hologram.MainAnimator().SetBool("Noise", false);
		hologram.SetActive(true);
		hologram.FadeIn();
	} else if(cue == "Off" || cue == "Disappear") {
		hologram.Dissolve();
	} else if(cue == "Noise" || cue == "Error") {
		hologram.MainAnimator().SetBool("Noise", true);
	} else if(cue == "NoiseOff") {
		hologram.MainAnimator().SetBool("Noise", false);
	} else if(cue == "Red") {
		// No cue here takes the red away again. Cues that aren't listed do nothing, unlike those
		// of FallsForGood, which become triggers.
		hologram.SetColor(1);
	}
}
const AddedFigure hologram({
    .name = "Hologram",
    .who = {CharacterID::HologramCroydon, CharacterID::HologramHarkins},
    .sounds = {"ASH_Doctor"},
    .onCue = Flickers,
});

void LosesHerWill(Graphic_Character &figure, std::string_view cue)
{
	engine::Object &object = figure.GetObject();
	if(cue == "MindControl") {
		VfxPool::LoadStreamVfx("Katsee_Aura", -1, object, {});
	} else if(cue == "EyeBlack") {
		figure.SetColor(1);
	} else if(cue == "WalkOut") {
		// Allies look to the right, and that is where she walks, towards 12.
		figure.SetDirection(CharacterSide::Ally);
		figure.MainAnimator().SetBool("Walk", true);
		// She keeps her own height, and the even pace suits a walk that repeats. The flag "Walk"
		// stays on, as nothing here ends it.
		engine::MoveTo(object, {12, object.Position().y}, 5)->With(engine::Ease::Linear);
	}
}
const AddedFigure giliaInWhite({
    .name = "GiliaInWhite",
    .who = {CharacterID::Gilia_Numan},
    .sounds = {"ASH_Gilia"},
    .onCue = LosesHerWill,
});

void ComesAndGoes(Graphic_Character &warrior, std::string_view cue)
{
	// Shows the effect and goes on, so "Teleport" also reaches the animator as a trigger below.
	if(cue == "Teleport")
		VfxPool::LoadOneShotVfx("Teleport", warrior.GetObject().Position() + Vec2{0, 0.7f});
	// Both cues set one flag: "Walk" turns it on and "Stand" off. "Stand" must therefore not be
	// sent as a trigger.
	if(cue == "Walk" || cue == "Stand")
		warrior.MainAnimator().SetBool("Walk", cue == "Walk");
	else
		warrior.MainAnimator().SetTrigger(cue);
}
const AddedFigure giliaTheWarrior({
    .name = "GiliaTheWarrior",
    .who = {CharacterID::Gilia_Warrior},
    .sounds = {"ASH_Gilia"},
    .onCue = ComesAndGoes,
});

}

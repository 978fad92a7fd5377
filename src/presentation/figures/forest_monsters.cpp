// The figures of those who live in the forest, where the tower begins, and of a few who have come there from elsewhere.
#include "characters/data_entity.h"
#include "core/waiting.h"
#include "engine/animator.h"
#include "presentation/effects/effect_objects.h"
#include "presentation/effects/vfx_pool.h"
#include "presentation/figures/graphic_character.h"
#include "run/combat_position.h"

using engine::Seconds;
using Vec2 = engine::Vec2;
using namespace show;
using enum ActiveEntityType;

namespace {

// --- the cube of the tutorial stays behind its shield until that is gone

bool DropsShield(Graphic_Character &figure, const ActiveEntity &, const DataEntity &datum)
{
	// Only armour that is set directly, and to exactly 0, drops the shield. Anything else returns
	// false and leaves the animator alone.
	if(datum.type != DataEntity::Type::방어도직접대입 || datum.방어도변화.after != 0)
		return false;
	figure.MainAnimator().SetBool("IsDefensive", false);
	return true;
}

// 수리 turns IsDefensive on along with its trigger, and it stays on through other actions until
// DropsShield clears it.
const AddedFigure tutoCube({
    .name = "TutoCube",
    .who = {CharacterID::TutoCube},
    .sounds = {"ASH_Cube"},
    .acts = {{{TutoCube_공격}, "Attack"}, {.types = {TutoCube_수리}, .trigger = "Defense", .turnsOn = "IsDefensive"}},
    .moves = {{"Attack", Front, 0.15f}},
    .takesHit = DropsShield,
});

// --- mushrooms, whose colour says what they do next

const AddedFigure mushroam({
    .name = "Mushroam",
    .who = {CharacterID::Mushroam},
    .acts =
        {
            {{Mushroam_공격}, "Attack"},
            {{Mushroam_방어}, "Defense"},
            {{Mushroam_포자번식}, "Heal"},
            {.types = {Mushroam_소환완료}, .appears = true, .steps = {OneShot("MushBoom", Subject + Up(0.3f))}},
        },
    .moves = {{"Attack", Front}},
});

// Each of the three spore explosions has its own event number, sent by its animation. Event 0 also
// bursts on the victims, the other two show spores over the mushlord alone.
const AddedFigure mushlord({
    .name = "Mushlord",
    .who = {CharacterID::Mushlord},
    .acts =
        {
            {{Mushlord_공격}, "Attack"},
            {{Mushlord_방어}, "Defense"},
            {{Mushlord_포자대번식}, "Heal"},
            {{Mushlord_빨강포자폭발}, "RedBoom"},
            {{Mushlord_파랑포자폭발}, "BlueBoom"},
            {{Mushlord_초록포자폭발}, "GreenBoom"},
            {{Mushlord_머쉬롬소환}, "Summon"},
        },
    .moves = {{"Attack", Front}},
    .events = {{0, {OneShot("RedSpores", Subject + Up(1.8f)), OneShot("MushBoom", Victims + Up(0.5f))}},
               {1, {OneShot("BlueSpores", Subject + Up(1.8f))}},
               {2, {OneShot("GreenSpores", Subject + Up(1.8f))}}},
});

// Shares the name, and so the animation table "Figure/Mushroam", with the common mushroom. The
// picture comes from the look and not from this name.
const AddedFigure goldMushroam({
    .name = "Mushroam",
    .who = {CharacterID::GoldMushroam},
    .acts = {{{GoldMushroam_번쩍번쩍}, "Defense"}},
    .runsAway = true,
});

// --- trees, which prick whoever strikes their sharpened bark

bool AnswersWithThorns(Graphic_Character &figure, const ActiveEntity &, const DataEntity &datum)
{
	// Only damage is answered here, other data returns false.
	if(datum.type != DataEntity::Type::피해량)
		return false;
	// The bool is the one that the trees' own actions set, so the animator itself remembers
	// whether the bark is sharp. After 날카로운껍질 a hit plays ThornRevenge, after the next attack it
	// plays Ouch.
	figure.MainAnimator().SetTrigger(figure.MainAnimator().GetBool("Thorns") ? "ThornRevenge" : "Ouch");
	return true;
}

// Thorns is switched off before the Attack trigger is set, so a tree that strikes has already
// given up its sharp bark.
const AddedFigure treant({
    .name = "Treant",
    .who = {CharacterID::Treant},
    .acts = {{.types = {Treant_공격}, .trigger = "Attack", .turnsOff = "Thorns"},
             {.types = {Treant_날카로운껍질}, .trigger = "Defense", .turnsOn = "Thorns"}},
    .moves = {{"Attack", Front}},
    .takesHit = AnswersWithThorns,
});

// It has the same thorns as the small tree but no move for its attack, so it strikes from where it
// stands, and event 0 shows the hit at the target.
const AddedFigure oldTreant({
    .name = "OldTreant",
    .who = {CharacterID::OldTreant},
    .acts = {{.types = {OldTreant_공격}, .trigger = "Attack", .turnsOff = "Thorns"},
             {.types = {OldTreant_날카로운껍질}, .trigger = "Defense", .turnsOn = "Thorns"}},
    .events = {{0, {OneShot("OldTreant_Hit", Target + Up(0.8f))}}},
    .takesHit = AnswersWithThorns,
});

// --- beasts and flowers

const AddedFigure knightBoar({
    .name = "KnightBoar",
    .who = {CharacterID::KnightBoar},
    .acts = {{{KnightBoar_공격}, "Attack"}, {{KnightBoar_짜증내기}, "PowerUp"}},
    .moves = {{"Attack", Front}},
});

// 매드블라썸 has no trigger, so turning Blossom on is itself what carries the landing of the action.
// Attack and Shake close the blossom again, while Bite leaves it as it is.
const AddedFigure madFlower({
    .name = "MadFlower",
    .who = {CharacterID::MadFlower},
    .acts =
        {
            {.types = {MadFlower_공격}, .trigger = "Attack", .turnsOff = "Blossom"},
            {.types = {MadFlower_봉오리흔들기}, .trigger = "Shake", .turnsOff = "Blossom"},
            {.types = {MadFlower_매드블라썸}, .turnsOn = "Blossom"},
            {{MadFlower_씹어삼키기}, "Bite"},
        },
    .moves = {{"Attack", Front}, {"Bite", Front, 0.5f}},
});

// --- Deeroth marks the places that it will strike

void ShowMarks(Graphic_Character &figure, const ActiveEntity &stomp) { figure.Mark("Deeroth_Target", stomp); }

// One root for each mark.
void StrikeMark(Graphic_Character &figure, const ActiveEntity &)
{
	// Marks are taken in the order in which they were laid. When none is left the result is empty
	// and no root grows, even if the animation sends the event once more.
	if(const auto place = figure.TakeMark())
		VfxPool::LoadOneShotVfx("Deeroth_Root", *place);
}

// Event 0 has to come before event 1, since the roots grow only where marks lie. Event 1 is sent
// once for each root: three marks need three of them.
const AddedFigure deeroth({
    .name = "Deeroth",
    .who = {CharacterID::Deeroth},
    .acts =
        {
            {{Deeroth_뿔찌르기}, "Attack"},
            {{Deeroth_송곳뿌리}, "Spell"},
            {{Deeroth_스톰프}, "Stomp"},
        },
    .moves = {{"Attack", Front, 0.4f}},
    .events = {{.number = 0, .rule = ShowMarks}, {.number = 1, .rule = StrikeMark}},
});

// --- popos grow up in the middle of a fight: each stage makes room for the next

engine::Routine MakeRoom(engine::Weak<Graphic_Character> figure)
{
	// The figure may be destroyed during this second, hence the weak reference and the check after
	// the wait.
	co_await Seconds(1);
	if(figure)
		figure->LeaveAtOnce();
}

// The glow is placed at a point of the stage and not on the figure, so it doesn't depend on the
// figure staying. The egg asks for 2.5 seconds of glow but is told to leave after 1, which lets
// the light cover the change.
void Evolve(Graphic_Character &figure, float seconds, float height)
{
	figure.MainAnimator().Play("Evolution");
	VfxPool::LoadStreamVfx("GlowOrb", seconds, figure.GetObject().Position() + Vec2{0, height});
	Global_AsyncDelegate::StartRoutineDelegate(MakeRoom(&figure));
}

// The common and the golden egg share one kind. The evolution row has no trigger, because its rule
// plays the state directly through Evolve.
const AddedFigure egg({
    .name = "Popo_Egg",
    .who = {CharacterID::Popo_Egg, CharacterID::GoldPopo_Egg},
    .acts = {{{Popo_Egg_방어, GoldPopo_Egg_방어}, "Defense"},
             {.types = {Popo_진화시작},
              .rule = [](Graphic_Character &figure, Ref<Showing>) { Evolve(figure, 2.5f, 0.6f); }}},
});

// Listens to the same 진화시작 as the egg, with a shorter glow of 1 second that is set slightly
// higher, at 0.7.
const AddedFigure hatchling({
    .name = "Popo_Hatchling",
    .who = {CharacterID::Popo_Hatchling, CharacterID::GoldPopo_Hatchling},
    .acts = {{{Popo_Hatchling_무럭무럭, GoldPopo_Hatchling_무럭무럭}, "Heal"},
             {.types = {Popo_진화시작},
              .rule = [](Graphic_Character &figure, Ref<Showing>) { Evolve(figure, 1, 0.7f); }}},
});

// Both grown popos share the animations, but Attack is reached only by the common one and
// GoldStorm only by the golden one.
const AddedFigure popo({
    .name = "Popo",
    .who = {CharacterID::Popo, CharacterID::GoldPopo},
    .acts = {{{Popo_자연의섭리, GoldPopo_번쩍번쩍}, "Defense"},
             {{Popo_공격}, "Attack"},
             {{GoldPopo_금화폭풍}, "GoldStorm", {OneShot("GoldExplosion", Victims + Up(0.7f))}}},
    .events = {{0, {OneShot("GreenChargeExplosion", Target + Up(0.8f))}}},
});

// --- strangers in the forest

const AddedFigure mimic({
    .name = "Mimic",
    .who = {CharacterID::Mimic},
    .acts = {{{Mimic_포효}, "Defense"}, {{Mimic_핥기}, "DebuffAttack"}, {{Mimic_깨물기}, "Attack"}},
    .moves = {{"Attack", Front, 0.3f, 0.2f}, {"DebuffAttack", Front}},
});

// Only the Attack state has a move, so the other three actions are played from its own place.
const AddedFigure pumpkinReaper({
    .name = "PumpkinReaper",
    .who = {CharacterID::PumpkinReaper},
    .acts =
        {
            {{PumpkinReaper_수확}, "Attack"},
            {{PumpkinReaper_죽음의교향곡}, "DeathAttack", {OneShot("SoulExplosion", Victims + Up(0.7f))}},
            {{PumpkinReaper_영혼흡수}, "Buff"},
            {{PumpkinReaper_명계의힘}, "Summon"},
        },
    .moves = {{"Attack", Front}},
});

}

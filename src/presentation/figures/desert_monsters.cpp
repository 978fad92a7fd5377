// The figures of those who live in the desert and beyond it, where the ground burns.
#include "engine/animator.h"
#include "presentation/effects/vfx_pool.h"
#include "presentation/figures/graphic_character.h"

using Vec2 = engine::Vec2;
using namespace show;
using enum ActiveEntityType;

namespace {

// --- beasts

const AddedFigure desertTurtle({
    .name = "DesertTurtle",
    .who = {CharacterID::DesertTurtle},
    .acts = {{.types = {DesertTurtle_공격}, .trigger = "Attack", .turnsOff = "Hiding"},
             {.types = {DesertTurtle_사막등껍질다지기}, .trigger = "Defense", .turnsOff = "Hiding"},
             {.types = {DesertTurtle_사막등껍질숨기}, .trigger = "Hide", .turnsOn = "Hiding"}},
    .moves = {{"Attack", Front}},
});
// Without moves of its own it finds none for its three states, and so does everything from its
// place.
const AddedFigure mojave({
    .name = "Mojave",
    .who = {CharacterID::Mojave},
    .acts = {{{Mojave_방어}, "Defense"}, {{Mojave_모하모하}, "Spell"}, {{Mojave_엉엉울기}, "Cry"}},
});
const AddedFigure sandBeholder({
    .name = "SandBeholder",
    .who = {CharacterID::SandBeholder},
    .acts = {{{SandBeholder_공격}, "Attack"},
             {{SandBeholder_입맛다시기}, "Spell"},
             {{SandBeholder_석화의시선}, "Beam"}},
    .moves = {{"Attack", Front}},
});
// One effect drives two things here: from the first stack the aura shows the raised weapon, and
// the bearing keeps isRage on. Both end when no stack is left. Its moves wait for the animation to
// get going: "Attack" leaves at 0.33 and is there at 0.48 seconds.
const AddedFigure desertBigHand({
    .name = "DesertBigHand",
    .who = {CharacterID::DesertBighand},
    .acts = {{{DesertBighand_공격}, "Attack"},
             {{DesertBighand_방어}, "Defense"},
             {{DesertBighand_분노}, "Rage"},
             {{DesertBighand_난타}, "RageAttack"}},
    .moves = {{"Attack", Front, 0.15f, 0.33f}, {"RageAttack", Front, 0.15f, 0.4f}},
    .auras = {StrikesWith(EffectID::광포화, 1)},
    .bearings = {{EffectID::광포화, "isRage"}},
});
// The name is that of its animations, not of the character, and the sound bank follows it:
// "ASH_Spider".
const AddedFigure toothSpider({
    .name = "Spider",
    .who = {CharacterID::ToothSpider},
    .acts = {{{ToothSpider_깨물기}, "Attack"}, {{ToothSpider_식사준비}, "Defense"}, {{ToothSpider_발악}, "Rage"}},
    .moves = {{"Attack", Front}},
});

// --- ghosts don't walk: they vanish, and are there

void Rages(Graphic_Character &ghost, EffectID id, int before, int after)
{
	// Both ghosts share this kind, so only their appearance tells them apart here.
	const bool isRed = ghost.Appearance() == "RedDesertGhost"; // who isn't calmed by less of it
	// The blue one rages only when the stacks grow, the red one at each change that leaves some.
	// From 3 to 2 only the red one rages, from 2 to 3 both do, and from 2 to 0 neither.
	if(id == EffectID::광포화 && after > (isRed ? 0 : before))
		ghost.MainAnimator().SetTrigger("Rage");
}
// Moves of 0 seconds with both manners joined by |, so a ghost is gone here and there at once. The
// "Back" row is needed because Everybody's would let it slide home; a kind's own rows for a state
// replace those further on.
const AddedFigure desertGhosts({
    .name = "DesertGhost",
    .who = {CharacterID::BlueDesertGhost, CharacterID::RedDesertGhost},
    .acts = {{{BlueDesertGhost_공격, BlueDesertGhost_발도, RedDesertGhost_공격, RedDesertGhost_발도}, "Attack"},
             {{BlueDesertGhost_저주, RedDesertGhost_저주}, "Spell"},
             {{BlueDesertGhost_열처리, RedDesertGhost_납도}, "Heal"}},
    .moves = {{"Attack", Front, 0, 0, FigureKind::Vanishes | FigureKind::LeavesImage},
              {"Back", Home, 0, 0, FigureKind::Vanishes | FigureKind::LeavesImage}},
    .auras = {StrikesWith(EffectID::투지, 1)},
    .arrival = "DesertGhost_Trace",
    .whenEffect = Rages,
});

// --- the dead, who lie in their graves until they rise

const FigureKind whiteSkull{
    .acts = {{{WhiteSkull_Swordsman_망자의부활, WhiteSkull_Archer_망자의부활, WhiteSkull_Leader_망자의부활}, "Awake"},
             {{WhiteSkull_Swordsman_망자의기다림, WhiteSkull_Archer_망자의기다림, WhiteSkull_Leader_망자의기다림},
              "Wait"}},
    .moves = {{"Attack", Front}, {"FastAttack", Front, 0.1f, 0.25f}, {"Assult", Front, 0.1f, 0.3f}},
};
// Given to each of the three by itself, because the searches along like cover acts, events and
// moves but not bearings. It is copied as each kind is built, so it must stand above them.
const std::vector<FigureKind::Bearing> grave{{EffectID::무덤, "isGrave"}};
// Rising, waiting and the moves come from whiteSkull, which is no AddedFigure and so is never
// found for a character itself. "FastAttack" thus leaves after 0.25 seconds and takes 0.1.
const AddedFigure swordsman({
    .name = "WhiteSkullSwordsman",
    .who = {CharacterID::WhiteSkull_Swordsman},
    .like = &whiteSkull,
    .acts = {{{WhiteSkull_Swordsman_공격}, "Attack"}, {{WhiteSkull_Swordsman_습격}, "FastAttack"}},
    .bearings = grave,
});
// Its states "Shot" and "Poison" have no move in whiteSkull, which is why it shoots from its place
// although the others run to the front.
const AddedFigure archer({
    .name = "WhiteSkullArcher",
    .who = {CharacterID::WhiteSkull_Archer},
    .like = &whiteSkull,
    .acts = {{{WhiteSkull_Archer_공격}, "Shot"}, {{WhiteSkull_Archer_맹독화살촉}, "Poison"}},
    .events = {{0, {OneShot("ArrowHit", Target + Up(0.7f))}},
               {1, {Bullet("Feline_Arrow", Subject + Vec2{0.4f, 0.8f}, Target + Up(0.7f))}}},
    .bearings = grave,
});
// The raised weapon shows from two stacks on and goes when fewer than two are left; a single one
// shows nothing.
const AddedFigure leader({
    .name = "WhiteSkullLeader",
    .who = {CharacterID::WhiteSkull_Leader},
    .like = &whiteSkull,
    .acts = {{{WhiteSkull_Leader_공격}, "Attack"},
             {{WhiteSkull_Leader_돌격}, "Assult"},
             {{WhiteSkull_Leader_고삐당기기}, "Defense"}},
    .auras = {StrikesWith(EffectID::분노, 2)},
    .bearings = grave,
});

// --- what was made of paper and stone

void IsLeftAlone(Graphic_Character &book, std::string_view) { book.SetColor(1); }
// Its onCue stands in for the animation that a cue would call by name. It doesn't look at the cue,
// so whichever comes just sets the colour to 1.
const AddedFigure codexUmbra({
    .name = "CodexUmbra",
    .who = {CharacterID::CodexUmbra},
    .acts = {{{CodexUmbra_미지의언어}, "Spell"}, {{CodexUmbra_모독}, "Blasphemy"}},
    .moves = {{"Blasphemy", Front}},
    .events = {{0, {Bullet("UmbraBall", Subject + Vec2{0.4f, 0.9f}, Target + Up(1))}}},
    .onCue = IsLeftAlone,
});

// The effect keeps on the same parameter that two of Everybody's rows switch by action. The bank
// is named because the one made from the name would be "ASH_AkhetonStatue".
const AddedFigure akhetonStatue({
    .name = "AkhetonStatue",
    .who = {CharacterID::AkhetonStatue},
    .sounds = {"ASH_StoneGolem"},
    .acts = {{{Akheton_반발}, "React"}, {{Akheton_강화}, "Buff"}, {{Akheton_소환}, "Summon"}},
    .events = {{0, {OneShot("RageBuff", Victims)}}},
    .bearings = {{EffectID::반격, "CounterMode"}},
});
// "Assult" holds still for a second and then dives within 0.3. The stone skin is an atEvent step,
// so it waits for the animation's event -1.
const AddedFigure sandGargoyle({
    .name = "SandGargoyle",
    .who = {CharacterID::SandGargoyle},
    .acts = {{{SandGargoyle_샌드미사일}, "Missile"},
             {{SandGargoyle_박치기}, "Assult"},
             {{SandGargoyle_석화}, "Ultimate", {OneShot("StoneSkin", Victims)}}},
    .moves = {{"Missile", Front}, {"Ultimate", Front}, {"Assult", Front, 0.3f, 1, FigureKind::Dives}},
    .auras = {StrikesWith(EffectID::분노, 2)},
});

// --- the burning ground

const AddedFigure fireRockster({
    .name = "Rockster",
    .who = {CharacterID::FireRockster},
    .acts = {{{FireRockster_공격}, "Attack"}, {{FireRockster_불꽃껍질굳히기}, "Defense"}},
    .moves = {{"Attack", Front}},
});
const AddedFigure fireFox({
    .name = "FireFox",
    .who = {CharacterID::FireFox},
    .acts = {{{FireFox_회복의화염}, "Heal"}, {{FireFox_화염방패}, "Defense"}, {{FireFox_불여우의불꽃}, "Spell"}},
    .events = {{0, {OneShot("FireProtect", Target + Up(0.7f))}}},
});
// The weapon goes up at the second stack of the effect and comes down when fewer than two are
// left.
const AddedFigure flameBlaster({
    .name = "FlameBlaster",
    .who = {CharacterID::FlameBlaster},
    .acts = {{{FlameBlaster_화염충전}, "Spell"}, {{FlameBlaster_화염방사}, "Blast"}},
    .events = {{0, {OneShot("NovaExplosion", OtherSide + Up(0.5f))}}},
    .auras = {StrikesWith(EffectID::주문, 2)},
});
// Strikes from 2.2 before the target instead of the usual 1.6, and takes half a second to get
// there.
const AddedFigure flameDrake({
    .name = "FlameDrake",
    .who = {CharacterID::FlameDrake},
    .acts = {{{FlameDrake_화염내뿜기}, "Breath"}, {{FlameDrake_화염키우기}, "Drain"}},
    .moves = {{"Breath", Front, 0.5f}},
    .events = {{0, {OneShot("FireExplosion", Target + Up(0.7f))}}},
    .reach = 2.2f,
});

}

// The figures of those who live in the caves.
#include "engine/animator.h"
#include "presentation/effects/vfx_pool.h"
#include "presentation/figures/graphic_character.h"

using Vec2 = engine::Vec2;
using namespace show;
using enum ActiveEntityType;

namespace {

// --- beasts

const AddedFigure darkFire({
    .name = "DarkFire",
    .who = {CharacterID::DarkFire},
    .acts = {{{DarkFire_방어}, "Defense"}, {{DarkFire_어둠삼키기}, "Dark"}},
    .events = {{0, {OneShot("ShadowExplosion", Victims + Up(1))}}},
    .auras = {StrikesWith(EffectID::요력, 1)},
});

// The move bears the same name as the trigger of the act, "Attack", so the two must be renamed
// together. "Defense" has no move.
const AddedFigure rockster({
    .name = "Rockster",
    .who = {CharacterID::Rockster},
    .acts = {{{Rockster_공격}, "Attack"}, {{Rockster_껍질굳히기}, "Defense"}},
    .moves = {{"Attack", Front}},
});

// The figure goes by "Spider" and not by its ID, so the name can't be derived from who.
const AddedFigure redToothSpider({
    .name = "Spider",
    .who = {CharacterID::RedToothSpider},
    .acts = {{{RedToothSpider_깨물기}, "Attack"},
             {{RedToothSpider_식사준비}, "Defense"},
             {{RedToothSpider_발악}, "Rage"}},
    .moves = {{"Attack", Front}},
    .reach = 2,
});

// Tyracco and its cousin of the desert leap at their prey, and are back before it has turned round.
const FigureKind pack{
    .moves = {{"Attack", Front},
              {"Smash", Front, 0, 0.5f},
              {"Sudden", Front},
              {"Sudden", Front + Vec2{-1, 0}, 0.5f, 0.5f}},
};
// The moves come from pack, which knows them by the names "Attack", "Smash" and "Sudden"; the
// triggers here must keep to these. "Summon" has no entry there. As pack is held by its address,
// it has to outlive the figures that point to it.
const AddedFigure tyracco({
    .name = "Tyracco",
    .who = {CharacterID::Tyracco},
    .like = &pack,
    .acts = {{{Tyracco_공격}, "Attack"},
             {{Tyracco_공룡박치기}, "Smash"},
             {{Tyracco_불시의일격}, "Sudden"},
             {{Tyracco_티라코호출}, "Summon"}},
});
// Shares both the figure name and the pack with Tyracco, and only the types of its acts are its
// own. A change to pack therefore changes the leaps of both.
const AddedFigure spyco({
    .name = "Tyracco",
    .who = {CharacterID::Spyco},
    .like = &pack,
    .acts = {{{Spyco_공격}, "Attack"},
             {{Spyco_뿔공룡박치기}, "Smash"},
             {{Spyco_불시의일격}, "Sudden"},
             {{Spyco_스파이코호출}, "Summon"}},
});

// The bat drinks from its friends, and everybody sees from whom. It is but a shadow until it comes out.
void Darkens(Graphic_Character &bat, EffectID id, int before, int after)
{
	// Other effects that change on the bat must not touch its colour.
	if(id != EffectID::Inv_섀도우뱃_숨어있음)
		return;
	bat.SetColor(after > 0 ? 1 : 0);
	// Fades in only at the moment the effect runs out: from 1 to 0 it does, from 2 to 1 the bat
	// stays hidden, and from 0 to 0 nothing was hidden before.
	if(before > 0 && after < 1)
		bat.FadeIn();
}
// In the drain the bullet flies backwards, from the victims to the bat. The first Land goes with
// the burst of blood and the second comes after the bullet has had its 0.5 to fly, so the order of
// the steps and the waits belong together. The hiding effect is used twice, for the bearing
// "Hiding" and in Darkens, and both have to name the same one.
const AddedFigure shadowBat({
    .name = "ShadowBat",
    .who = {CharacterID::ShadowBat},
    .acts = {{.types = {ShadowBat_흡혈},
              .trigger = "Drain",
              .steps = {OneShot("BloodExplosion", Victims + Up(0.8f)), Land(), Wait(0.8f),
                        Bullet("BloodLady", Victims + Up(0.8f), Subject + Up(0.8f)), Wait(0.5f), Land(), Wait(1)}},
             {{ShadowBat_하이퍼소닉레이지}, "Beam", {OneShot("ScreamExplosion", OtherSide)}},
             {{ShadowBat_드러냄}, "Discover"}},
    .bearings = {{EffectID::Inv_섀도우뱃_숨어있음, "Hiding"}},
    .whenEffect = Darkens,
});

// --- stone and crystal

const AddedFigure tonze({
    .name = "Tonze",
    .who = {CharacterID::Tonze},
    .acts = {{{Tonze_공격}, "Attack"}, {{Tonze_길목막기}, "Taunt"}, {{Tonze_매스임팩트}, "MassImpact"}},
    .moves = {{"Attack", Front}, {"MassImpact", Field, 1, 0.25f}},
    .events = {{0, {OneShot("FloorNovaExplosion", Field)}}},
    .auras = {StrikesWith(EffectID::투지, 2)},
});
// The sounds are named outright, and the name given is that of Tonze rather than of this figure.
// Its attack has the trigger "HeavyAttack", and the move follows that name.
const AddedFigure giantTonze({
    .name = "GiantTonze",
    .who = {CharacterID::GiantTonze},
    .sounds = {"ASH_Tonze"},
    .acts = {{{GiantTonze_공격}, "HeavyAttack"}, {{GiantTonze_벽돌다지기}, "Taunt"}, {{GiantTonze_톤즈소환}, "Summon"}},
    .moves = {{"HeavyAttack", Front, 0.4f, 0.25f}},
});

// Where a rock will fall is marked a turn before.
const AddedFigure stoneGolem({
    .name = "StoneGolem",
    .who = {CharacterID::StoneGolem},
    .acts = {{{StoneGolem_거암다지기}, "Defense"},
             {{StoneGolem_바위던지기}, "Throw"},
             {{StoneGolem_거암의지진}, "Quake", {OneShot("FloorNovaExplosion", OtherSide)}},
             {.types = {StoneGolem_지각변동},
              .steps = {Shake(), Wait(0.5f), LittleShake(), LandAll(), Wait(0.5f)},
              .rule = [](Graphic_Character &golem,
                         Ref<Showing> showing) { golem.Mark("StoneGolem_Target", *showing->action); }},
             {.types = {StoneGolem_낙석},
              .steps = {OneShot("StoneGolem_Rock", TargetPlace), Wait(0.33f), LargeShake(), LandAll(), Wait(0.5f)},
              .rule = [](Graphic_Character &golem, Ref<Showing>) { golem.TakeMark(); }}},
    .events = {{0, {Bullet("Rock", Subject + Up(2), Target + Up(0.7f))}}},
    .auras = {StrikesWith(EffectID::분노, 2)},
});

// A crack lies where the next wave begins: between the sides, or behind those whom it will hit.
void ShowCrack(Graphic_Character &golem, EffectID id, int, int crack)
{
	// The effect counts through more values than these; only 1 and 2 lay a crack.
	if(id != EffectID::Inv_카운트용공용 || (crack != 1 && crack != 2))
		return;
	// The centre of the side that the golem faces: direction 1 looks at the enemies, otherwise at
	// the allies.
	const Vec2 opposite = golem.Direction() == 1 ? Graphic_Character::enemyCenter : Graphic_Character::allyCenter;
	const float aside = crack == 1 ? -4.4f : 3.6f; // any farther back, and the picture would cut it
	// The direction mirrors the distance. Facing -1, crack 1 lies at -4.4 * -1 = 4.4 to the right
	// of the allies' centre, between the sides, and crack 2 at 3.6 to the left of it, behind them.
	golem.Mark("CrystalGolem_Crack", {opposite + Vec2{aside * static_cast<float>(golem.Direction()), 0}});
}
void BreakOut(Graphic_Character &golem, const ActiveEntity &)
{
	// The mark laid by ShowCrack tells where the wave starts. If there is none, this adds no wave.
	if(const auto crack = golem.TakeMark())
		VfxPool::LoadOneShotVfx("CrystalGolem_Wave", *crack);
}
// Both directions of the attack share one trigger. Event 0 does two things: it shows a wave at the
// first victim, and through BreakOut another one at the crack, if one was marked before.
const AddedFigure crystalGolem({
    .name = "CrystalGolem",
    .who = {CharacterID::CrystalGolem},
    .acts = {{{CrystalGolem_순행, CrystalGolem_역행}, "Attack"}, {{CrystalGolem_코어강화}, "Defense"}},
    .events = {{0, {OneShot("CrystalGolem_Wave", FirstVictim)}, BreakOut}}, // it rolls from one to the next
    .whenEffect = ShowCrack,
});

// --- the Goku tribe

const AddedFigure gokuWorker({
    .name = "GokuWorker",
    .who = {CharacterID::Goku_Worker},
    .acts = {{.types = {Goku_Worker_공격}, .trigger = "Attack", .turnsOff = "Fake"},
             {.types = {Goku_Worker_기회살피기}, .trigger = "Defense", .turnsOff = "Fake"},
             {.types = {Goku_Worker_죽은척하기}, .turnsOn = "Fake"}},
    .moves = {{"Attack", Front}},
    .reach = 2,
});
// Only "Attack" is listed among the moves; the other two acts have none. Unlike the worker, the
// fighter has no "Fake" to turn on or off.
const AddedFigure gokuFighter({
    .name = "GokuFighter",
    .who = {CharacterID::Goku_Fighter},
    .acts = {{{Goku_Fighter_공격}, "Attack"}, {{Goku_Fighter_방어}, "Defense"}, {{Goku_Fighter_투사의고함}, "Rage"}},
    .moves = {{"Attack", Front}},
    .reach = 2,
});

// The shaman's curses lie on places until they strike.
void StrikeCurses(Graphic_Character &shaman, const ActiveEntity &)
{
	// Each call has to take a mark away, or the loop would never end. It runs until none is left,
	// so no old curse strikes again with the next spell, and without marks it does nothing.
	while(const auto place = shaman.TakeMark())
		VfxPool::LoadOneShotVfx("GokuShaman_Curse", *place);
}
// The events share the marks: number 1 lays them on the places of the spell, and number 2 strikes
// them all and clears them. So 1 has to come before 2, though not in the same act. Number 0 stands
// apart and only shows a burst at the target.
const AddedFigure gokuShaman({
    .name = "GokuShaman",
    .who = {CharacterID::Goku_Shaman},
    .acts = {{{Goku_Shaman_해골흔들기}, "Attack"},
             {{Goku_Shaman_주문외우기}, "LongSpell"},
             {{Goku_Shaman_커스스트라이크}, "Spell"}},
    .events = {{0, {OneShot("SoulExplosion", Target + Up(0.7f))}},
               {.number = 1,
                .rule = [](Graphic_Character &shaman,
                           const ActiveEntity &spell) { shaman.Mark("GokuShaman_Target", spell); }},
               {.number = 2, .rule = StrikeCurses}},
});
// The way back is a move of its own, "Back", which is no trigger of any act here; it leads Home
// after the "Attack" has led to the Front.
const AddedFigure gokuChief({
    .name = "GokuChief",
    .who = {CharacterID::Goku_Chief},
    .acts = {{{Goku_Chief_곤봉내려치기}, "Attack"},
             {{Goku_Chief_우두머리의도발}, "Taunt"},
             {{Goku_Chief_야만의함성}, "Roar"}},
    .moves = {{"Attack", Front, 0.5f}, {"Back", Home, 0.4f}},
    .reach = 2,
});

}

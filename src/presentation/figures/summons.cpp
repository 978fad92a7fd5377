// The figures of those who are called into a fight: angels, hounds and pets. And of a beggar, who comes by himself.
#include "campaign/world.h"
#include "characters/character.h"
#include "presentation/effects/vfx_pool.h"
#include "presentation/figures/graphic_character.h"

using Vec2 = engine::Vec2;
using namespace show;
using enum ActiveEntityType;

namespace {

// --- angels strike from farther away than others

const AddedFigure archAngel({
    .name = "ArchAngel",
    .who = {CharacterID::ArchAngel},
    .acts = {{{ArchAngel_공격, G_라이트닝소드, G_마그마스피어, G_독성격류}, "Attack"},
             {{ArchAngel_디바인소드}, "Divine"}},
    .moves =
        {
            {"Attack", Front + Vec2{1.5f, 0}},
            {"Divine", Field + Vec2{-7, 1}, 1, 0.6f}, // up and away, and down again at the target
            {"Divine", Front, 0, 2.15f},
        },
    .events = {{0, {OneShot("LightningSword", Target), OneShot("HolyBuff", Target)}}},
    .reach = 3,
});

// Dimension Crack brings steps of its own, a crack above each victim and a shake, while the three
// other borrowed attacks share one trigger and one place to stand. The effects of event 0 stand on
// the target itself, not on whoever else is hit.
const AddedFigure chaosAngel({
    .name = "ChaosAngel",
    .who = {CharacterID::ChaosAngel},
    .acts =
        {
            {{ChaosAngel_공격}, "Attack"},
            {{ChaosAngel_카오스퍼니쉬먼트}, "Chaos"},
            {{G_라이트닝소드, G_마그마스피어, G_독성격류}, "GAttack"},
            {{G_차원균열}, "GAttackOnAll", {OneShot("DimensionCrack", Victims + Up(1)), Shake()}},
        },
    .moves =
        {
            {"Attack", OtherSide + Vec2{-3, 0}, 0, 0.5f},
            {"Chaos", Target + Vec2{-1, 0}, 0, 0.5f},
            {"GAttack", Front, 0, 0.5f},
            {"GAttackOnAll", OtherSide + Vec2{-3, 0}, 0, 0.5f},
        },
    .events = {{0, {OneShot("EternalAbyss", Target), OneShot("ShadowExplosion", Target + Up(0.7f))}}},
    .reach = 3,
});

// --- pets

const AddedFigure hound({
    .name = "Hound",
    .who = {CharacterID::Hound},
    .acts = {{{Hound_물어뜯기}, "Attack"}, {{Hound_방어}, "Defense"}},
    .moves = {{"Attack", Front}},
});

// The rabbit comes with a gift of its colour, see what its summons does.
void BringsItsElement(Graphic_Character &rabbit, const ActiveEntity &arrival)
{
	// The index is the colour, so the order here has to agree with the colours SetColor knows, and
	// the length with the remainder below.
	static constexpr const char *gifts[] = {"FireExplosion", "None", "DefensiveBuff"};
	// One number chooses both the look and the gift: an effect value of 5 leaves 2, which brings
	// "DefensiveBuff". An arrival without a subject counts as 1 and gets "None".
	const int color = arrival.주체캐릭터 ? arrival.주체캐릭터->GetEffectValue(EffectID::Inv_래빗컬러) % 3 : 1;
	rabbit.SetColor(color);
	// PlacesOf prefers those who are hurt and otherwise gives everyone the arrival is meant for,
	// so a gift that harms nobody still finds its places.
	for(const Vec2 place : PlacesOf(Victims + Up(0.7f), arrival))
		VfxPool::LoadOneShotVfx(gifts[color], place);
}
const AddedFigure rabbit({
    .name = "ElementalRabbit",
    .who = {CharacterID::ElementalRabbit},
    .acts = {{{ElementalRabbit_공격}, "Attack"}, {{ElementalRabbit_속성변환}, "Phase"}},
    .moves = {{"Attack", Front}},
    .events = {{.number = 0, .rule = BringsItsElement}},
});

// Two moves share the trigger "Attack": the first brings it just past the middle of the field, the
// second far to the other end. The offsets turn with the figure, so facing left it goes to -1 and
// then -7. It doesn't stay after going home, since "Back" makes it vanish.
const AddedFigure littleDevil({
    .name = "LittleDevil",
    .who = {CharacterID::LittleDevil},
    .acts = {{{LittleDevil_공격}, "Attack"}, {{LittleDevil_생명강탈}, "Drain"}},
    .moves =
        {
            {"Attack", Field + Vec2{1, 0}},
            {"Attack", Field + Vec2{7, 0}, 0.1f, 0.4f}, // through them all
            {"Drain", Front},
            {"Back", Home, 0, 0, FigureKind::Vanishes},
        },
    .events = {{0, {OneShot("Warrior_Across", OtherSide + Up(0.7f))}}},
    .arrival = "SmokeBoom",
});

// A slime has the colour of the floor.
const AddedFigure wingSlime({
    .name = "WingSlime",
    .who = {CharacterID::WingSlime},
    .acts = {{{WingSlime_공격}, "Attack"},
             {{WingSlime_재생}, "Heal", {OneShot("Heal", Subject + Up(0.5f))}},
             {{WingSlime_과잉성장}, "Grow"}},
    .moves = {{"Attack", Front}},
    .dress = [](Graphic_Character &slime) { slime.SetColor(Global_CampaignData::월드::CurrentFloor()); },
});

void BurstsInItsColor(Graphic_Character &pumpkin, const ActiveEntity &)
{
	// Asked anew at each burst instead of being remembered, because the look can change between
	// two of them.
	const std::string look = pumpkin.Appearance(); // by the rules it may have another colour by now
	// The slash belongs to the test: a look that ends in "/11" is not taken for "/1". A look
	// without a known ending gets the red spores.
	const char *spores = look.ends_with("/1") ? "GreenSpores" : look.ends_with("/2") ? "BlueSpores" : "RedSpores";
	// The spores rise from the pumpkin itself, while the "MushBoom" of the same event stands on
	// the victims.
	VfxPool::LoadOneShotVfx(spores, pumpkin.GetObject().Position() + Vec2{0, 0.5f});
}
// Event 0 has both steps and a rule, as the explosion needs the places of the victims and the
// spores need the colour of the figure.
const AddedFigure pumpkinroam({
    .name = "Pumpkinroam",
    .who = {CharacterID::Pumpkinroam},
    .acts = {{{Pumpkinroam_공격}, "Attack"},
             {{Pumpkinroam_방어}, "Defense"},
             {{Pumpkinroam_포자번식}, "Heal"},
             {{Pumpkinroam_포자대폭발}, "Boom"}},
    .moves = {{"Attack", Front}},
    .events = {{0, {OneShot("MushBoom", Victims + Up(0.5f))}, BurstsInItsColor}},
});

// --- who does next to nothing

const AddedFigure ancientGolem({.name = "AncientGolem", .who = {CharacterID::AncientGolem}});
// He has no trigger, so the steps carry the whole act. Everything lands at once, and the wait
// after it keeps the routine, and with it the showing, alive for another second.
const AddedFigure beggar({
    .name = "Beggar",
    .who = {CharacterID::Beggar},
    .sounds = {"ASH_General"},
    .acts = {{.types = {Beggar_방어}, .steps = {LandAll(), Wait(1)}}},
});

}

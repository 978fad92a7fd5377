// The figures of those who may join the party.
#include "core/ids/effect_id.h"
#include "core/waiting.h"
#include "engine/animator.h"
#include "engine/time.h"
#include "presentation/effects/custom_effects.h"
#include "presentation/effects/vfx_pool.h"
#include "presentation/figures/graphic_character.h"

using engine::Seconds;
using Vec2 = engine::Vec2;
using namespace show;
using enum ActiveEntityType;

namespace {

// --- what those have in common who fight with their fists: they learn the same skills

const AddedFigure brawler({
    .acts =
        {
            {{G_폭풍연타}, "Oraora"},
            {{G_파동권}, "GPadong", {OneShot("Padong", Front + Vec2{0.2f, 1})}},
            {{G_헤비크러쉬}, "GHeavyCrush", {OneShot("HeavyCrush", Target)}},
            {{G_태클}, "GTackle"},
        },
    .moves =
        {
            {"Oraora", Front},
            {"GHeavyCrush", Front + Vec2{0.5f, 0}, 0.4f, 0.5f},
            {"GTackle", Front, 0.1f, 0.65f},
        },
});

// --- Drokans

const AddedFigure drokan({
    .name = "Drokan",
    .who = {CharacterID::Drokan_Servant, CharacterID::Drokan_Blacksmith, CharacterID::Drokan_Master},
    .like = &brawler,
    .acts =
        {
            {{Drokan_공격}, "Attack"},
            {{Drokan_방어, G_결의}, "Defense"},
            {{Drokan_인상찌푸리기}, "Taunt"},
            {{Drokan_마그마스킨}, "Magma"},
            {{Drokan_철판덧대기}, "Buff"},
            {{Drokan_투혼}, "Ultimate"},
            {{Drokan_기합}, "Roar"},
            {{Drokan_파괴, G_라이트닝소드, G_마그마스피어, G_독성격류}, "Destroy"},
            {{Drokan_무장해제}, "WeaponBreak"},
            {{Drokan_정권지르기}, "Punch"},
        },
    .moves =
        {
            {"Attack", Front, 0.15f},
            {"Destroy", Front + Vec2{0.5f, 0}, 0.15f, 0.5f},
            {"WeaponBreak", Front, 0.15f},
            {"Punch", Front, 0, 1.5f},
            {"GPadong", Front + Vec2{-0.4f, 0}, 0.15f},
        },
    .events = {{0, {OneShot("FireProtect", Victims + Up(0.7f))}}},
    .runsAway = true,
});

// --- elves, who call storms

struct Graphic_Elf final : Graphic_Character {
	// Seconds that the storm still has. Tornado sets it to 1 and counts it down, and
	// HitWithTornado adds 0.2 for each hit, so three hits in time make 1.6 in all. A hit after the
	// loop has ended prolongs nothing, and the next call starts again from 1.
	float _tornadoTimer = 0;

	// Once the storm is there its hits begin. It goes on by itself, and longer with each of them.
	static engine::Routine Tornado(engine::Weak<Graphic_Elf> self, Vec2 target, Ref<Showing> showing)
	{
		// Up to the first wait self is used unchecked, so the elf must be there when the routine
		// starts; after it each use asks the weak pointer first. The countdown begins only in the
		// loop below, which leaves the storm its full second after the half second of casting.
		self->_tornadoTimer = 1;
		engine::Animator &animator = self->MainAnimator();
		animator.SetTrigger("Tornado");
		animator.SetBool("TornadoSustain", true);
		co_await Seconds(0.5f);
		// Held weakly, because the stream may be gone before the loop is over.
		const engine::Weak<Vfx_Stream> storm = VfxPool::LoadStreamVfx("Elf_Tornado", -1, target);
		// The call counts as shown from here on, while the routine itself runs on to look after
		// the storm.
		showing->End();
		while(self && self->_tornadoTimer >= 0) {
			co_await engine::NextFrame();
			// The elf can vanish during the frame just waited for, which the check in the loop's
			// head came too early to see.
			if(self)
				self->_tornadoTimer -= engine::Time::Delta();
		}
		// Reached also when the elf is gone: the loop ends then, and the storm is taken down
		// rather than left standing.
		if(storm)
			storm->ManualDestroy();
		// The parameter was turned on at the start and nothing else here turns it off, so without
		// this line she would keep casting after the storm.
		if(self)
			self->MainAnimator().SetBool("TornadoSustain", false);
	}
	// Takes no figure, since it only waits and lands the data of one hit. These land even if the
	// elf has gone meanwhile.
	static engine::Routine TornadoHit(Ref<Showing> showing)
	{
		co_await Seconds(0.2f);
		showing->Land();
	}
};

// The cast is unchecked. It holds because the row with this rule stands in the elf kind, whose
// make is MakeFigure<Graphic_Elf>; in a kind that makes another figure it would reach into memory
// that isn't there. The same goes for HitWithTornado.
void CallTornado(Graphic_Character &figure, Ref<Showing> showing)
{
	auto &elf = static_cast<Graphic_Elf &>(figure);
	// The target's position is read now and handed over by value, so the storm comes up where the
	// target was at the call, whatever happens in the half second before it appears.
	Global_AsyncDelegate::StartRoutineDelegate(Graphic_Elf::Tornado(&elf, elf.TargetPos(), std::move(showing)));
}
void HitWithTornado(Graphic_Character &figure, Ref<Showing> showing)
{
	// As much as TornadoHit waits, so that the storm outlasts the hit. If 0.05 seconds are left
	// they become 0.25, and the data land after 0.2, while it still turns.
	static_cast<Graphic_Elf &>(figure)._tornadoTimer += 0.2f;
	Global_AsyncDelegate::StartRoutineDelegate(Graphic_Elf::TornadoHit(std::move(showing)));
}

// Leaves its showing alone, neither landing nor ending it. The others get the same effect from the
// atEvent steps of the row that names this rule.
void Resounds(Graphic_Character &elf, Ref<Showing>) // first she, then the others
{
	VfxPool::LoadOneShotVfx("Resonance", elf.GetObject().Position() + Vec2{0, 1});
}

// Builds the steps for the two heavy blows below, which differ only in their effect. They stand
// third in their rows, which is atEvent, so time slows when the animation calls its event -1 and
// not when the blow is begun.
constexpr auto strongBlow = [](const char *effect) {
	return Steps{SlowTime(0.3f, 0.5f), Shake(), OneShot(effect, Target + Up(1))};
};

// A row without field names fills types, trigger and atEvent in this order. The storm needs two
// rows: Elf_토네이도 calls it and 토네이도 is one hit of it. Both have nothing but a rule, as the routines
// set the animation and land the data themselves.
const AddedFigure elf({
    .name = "Elf",
    .who = {CharacterID::Elf_Wanderer, CharacterID::Elf_Pilgrim, CharacterID::Elf_Elder},
    .acts =
        {
            {{Elf_공격}, "Attack"},
            {{Elf_방어, Elf_자연의보호, Elf_가호, G_인버전}, "Spell"},
            {{Elf_치유의손길}, "Heal"},
            {{Elf_바람의격노}, "UltimateSpell"},
            {{Elf_한계돌파, Elf_정신연결}, "Unlimited"},
            {.types = {Elf_토네이도}, .rule = CallTornado},
            {{Elf_치유의물결}, "HealWave"},
            {.types = {토네이도}, .rule = HitWithTornado},
            {.types = {G_공명},
             .trigger = "GSpell1",
             .atEvent = {OneShot("Resonance", OtherVictims + Up(1))},
             .rule = Resounds},
            {{G_자연의파동}, "GSpell1", {OneShot("NatureWave", Victims + Up(1))}},
            {{G_성장의파도}, "GSpell1", {OneShot("GreatHeal", Target + Up(0.7f))}},
            {{G_정화}, "GSpell1", {OneShot("Purify", Target + Up(1))}},
            {{G_스파크}, "GSpell1"},
            {{G_정령강타}, "GAttack1", strongBlow("SpiritAttack")},
            {{G_오버차지}, "GAttack1", strongBlow("OverCharge")},
        },
    .events =
        {
            {0, {OneShot("Elf_Hit", Target + Up(0.7f))}},
            {1, {OneShot("DefensiveBuff", Target)}},
            {2, {OneShot("Elf_Spear", Target)}},
        },
    .auras = {{{EffectID::한계}, "UnlimitedPower"}},
    .runsAway = true,
    .make = MakeFigure<Graphic_Elf>,
});

// --- felines, who shoot from where they stand

struct Graphic_Feline final : Graphic_Character {
	// The rain last called, which each hit sets off again. It is weak because the stream may be
	// gone by then; the hit lands all the same, only without the rain.
	engine::Weak<Vfx_ArrowRain> _rainObject;

	// As with the storm, self is unchecked only before the first wait. If the feline goes during
	// that second the rain still falls, but no figure remembers it.
	static engine::Routine ArrowRain(engine::Weak<Graphic_Feline> self, Vec2 place, Ref<Showing> showing)
	{
		self->MainAnimator().SetTrigger("ArrowRain");
		co_await Seconds(1);
		// The cast gives null if the loaded stream isn't an arrow rain. The showing is ended below
		// in that case too, so whoever waits for it isn't held up by a missing effect.
		auto *rain = dynamic_cast<Vfx_ArrowRain *>(VfxPool::LoadStreamVfx("Feline_ArrowRain", -1, place));
		if(self)
			self->_rainObject = rain;
		if(rain)
			rain->ActiveRain();
		showing->End(); // now it can hit
	}
	// The data land 0.4 seconds after the start, 0.1 after the rain is set off again, which gives
	// the arrows time to come down.
	static engine::Routine ArrowRainHit(engine::Weak<Graphic_Feline> self, Ref<Showing> showing)
	{
		co_await Seconds(0.3f);
		// Both are asked only after the wait, since either the feline or its rain may have gone
		// during it.
		if(self && self->_rainObject)
			self->_rainObject->ActiveRain();
		co_await Seconds(0.1f);
		showing->Land();
	}
};

void CallArrowRain(Graphic_Character &figure, Ref<Showing> showing)
{
	// Must be a statement of its own: the next one moves showing into the routine, and the order
	// in which arguments are evaluated isn't fixed, so reading the action there could find showing
	// already emptied. Where the other side yields no place, the rain falls at the target.
	const auto place = PlaceOf(OtherSide, *showing->action);
	Global_AsyncDelegate::StartRoutineDelegate(Graphic_Feline::ArrowRain(
	    static_cast<Graphic_Feline *>(&figure), place.value_or(figure.TargetPos()), std::move(showing)));
}
void HitWithArrowRain(Graphic_Character &figure, Ref<Showing> showing)
{
	// The unchecked cast relies, here and in CallArrowRain, on the feline kind making its figures
	// as Graphic_Feline.
	Global_AsyncDelegate::StartRoutineDelegate(
	    Graphic_Feline::ArrowRainHit(static_cast<Graphic_Feline *>(&figure), std::move(showing)));
}

// Has no moves, and Everybody has none for these states either, so it acts from its place. Events
// 0 and 2 aim at the target and 1 and 3 at the victims, in each case once for the hit alone and
// once for an arrow in flight.
const AddedFigure feline({
    .name = "Feline",
    .who = {CharacterID::Feline_Private, CharacterID::Feline_Mercenary, CharacterID::Feline_Leader},
    .acts =
        {
            {{Feline_공격, G_속사, G_날카로운일격, G_다크피스톨}, "Attack"},
            {{Feline_방어}, "Defense"},
            {{Feline_전술재장전}, "Reload"},
            {{Feline_멀티샷}, "MultiShot"},
            {{Feline_파쇄살}, "Destroy"},
            {{Feline_숨통끊기}, "Finish"},
            {{Feline_인챈티드애로우}, "Enchanted"},
            {{Feline_헤이스트}, "Haste"},
            {{Feline_정조준일격}, "FocusedShot"},
            {.types = {Feline_화살비}, .rule = CallArrowRain},
            {.types = {화살비}, .rule = HitWithArrowRain},
        },
    .events =
        {
            {0, {OneShot("ArrowHit", Target + Up(0.7f))}},
            {1, {OneShot("ArrowHit", Victims + Up(0.7f))}},
            {2, {Bullet("Feline_Arrow", Subject + Vec2{0.7f, 0.75f}, Target + Up(0.7f))}},
            {3, {Bullet("Feline_Arrow", Subject + Vec2{0.7f, 0.75f}, Victims + Up(0.7f))}},
        },
    .runsAway = true,
    .make = MakeFigure<Graphic_Feline>,
});

// --- halfrins, who throw knives and run

constexpr At hand = Subject + Vec2{0.5f, 0.7f};

// Several rows for one state are all taken, and their delays count from the same moment. "Attack"
// runs to the front in the default 0.3 seconds, and its second row, delayed by just these 0.3,
// draws back over half a second. "Assassin" dashes past the target at 0.3 and with 0 seconds is
// back in front of it at 1. "Escape" has four legs, starting at 0, 0.45, 2 and 2.4. Whoever
// changes a duration must look at the next delay too.
const AddedFigure halfrin({
    .name = "Halfrin",
    .who = {CharacterID::Halfrin_SlowHand, CharacterID::Halfrin_Theif, CharacterID::Halfrin_Shadow},
    .acts =
        {
            {{Halfrin_공격, G_라이트닝소드, G_마그마스피어, G_날카로운일격, G_독성격류}, "Attack"},
            {{Halfrin_방어, G_곡예, G_그림자춤}, "Defense"},
            {{Halfrin_독바르기}, "Poison"},
            {{Halfrin_단검던지기}, "Throw"},
            {{Halfrin_암살}, "Assassin"},
            {{Halfrin_그림자탈주}, "Escape"},
            {{Halfrin_독살}, "PoisonAttack"},
            {.types = {Halfrin_위험수당}, .steps = {OneShot("Awakening", Subject + Up(0.7f))}},
            {{Halfrin_정신집중}, "Focus"},
            {{Halfrin_트리플슬래시}, "TripleSlash"},
            {{G_속사, G_다크피스톨}, "GRange", {Bullet("Halfrin_Knife1", hand, Target + Up(0.7f))}},
            {{G_태클}, "GTackle"},
        },
    .moves =
        {
            {"Attack", Front},
            {"Attack", Front + Vec2{-1, 0}, 0.5f, 0.3f},
            {"TripleSlash", Front + Vec2{-0.5f, 0}, 0.2f},
            {"Assassin", Front + Vec2{3, 0}, 0.1f, 0.3f}, // through the target
            {"Assassin", Front, 0, 1},
            {"Escape", Field + Vec2{1, 0}, 0.1f},
            {"Escape", Field + Vec2{-0.5f, 0}, 1, 0.45f},
            {"Escape", Field + Vec2{7, 0}, 0.1f, 2},
            {"Escape", Field + Vec2{13, 0}, 0.3f, 2.4f}, // and out of sight
            {"PoisonAttack", Front + Vec2{1, 0}, 0, 0.5f},
            {"PoisonAttack", Front + Vec2{3, 0}, 0.5f, 0.52f},
            {"GTackle", Front},
        },
    .events =
        {
            {0, {Bullet("Halfrin_Knife1", hand, FirstVictim + Up(0.7f))}},
            {1, {Bullet("Halfrin_Knife1", hand, SecondVictims + Up(0.7f))}},
            {2, {OneShot("Halfrin_Poison", Target)}},
            {3, {Bullet("Halfrin_Knife2", hand, Victims + Up(0.7f))}},
            {4, {OneShot("LongHit", VictimsSide + Up(0.7f))}},
            {5, {OneShot("Halfrin_Poison", Subject)}},
            {6, {OneShot("PoisonExplosion", Target + Up(0.7f))}},
        },
    .runsAway = true,
});

// --- maids

const AddedFigure maid({
    .name = "Maid",
    .who = {CharacterID::Maid, CharacterID::ChiefMaid},
    .like = &brawler,
    .acts =
        {
            {{Maid_가방휘두르기, ChiefMaid_노련한가방휘두르기, G_라이트닝소드, G_마그마스피어, G_독성격류}, "Attack"},
            {{Maid_방어, ChiefMaid_노련한방어}, "Defense"},
            {{Maid_비상품꺼내기}, "Gacha"},
            {{ChiefMaid_메이드장의부름}, "Buff", {OneShot("Awakening", Victims + Up(1))}},
            {{G_인버전}, "Buff", {OneShot("DefensiveBuff", Target)}},
        },
    .moves = {{"Attack", Front}, {"GPadong", Front + Vec2{0.4f, 0}, 0.15f}},
});

// --- slave traders

const AddedFigure slave({
    .name = "Slave",
    .who = {CharacterID::Slave_Chaser, CharacterID::Slave_Merchant, CharacterID::Slave_Master},
    .acts =
        {
            {{Slave_공격}, "Attack"},
            {{Slave_방어, Slave_나를지켜라}, "Defense"},
            {{Slave_기절시키기, G_라이트닝소드, G_마그마스피어, G_독성격류, G_태클}, "Stun"},
            {{Slave_사슬당기기}, "Grab"},
            {{Slave_목표지목, Slave_주박}, "Target"},
            {{Slave_사냥개풀기}, "Summon"},
            {{Slave_고함}, "Roar"},
            {{Slave_약점강타, G_그로기임팩트}, "Smash"},
            {{G_폭풍연타}, "Oraora"},
        },
    .moves = {{"Attack", Front}, {"Smash", Front, 0.2f, 0.25f}, {"Stun", Front}, {"Oraora", Front}},
    .events = {{0, {OneShotOnTarget("Chains", Up(0.7f))}}},
    .runsAway = true,
});

// --- zherals, who pray with blood

const AddedFigure zheral({
    .name = "Zheral",
    .who = {CharacterID::Zheral_Layman, CharacterID::Zheral_Priest, CharacterID::Zheral_Bishop},
    .sounds = {"ASH_Zural"},
    .acts =
        {
            {{Zheral_공격}, "Attack"},
            {{Zheral_피묻은기도, Zheral_믿음의방패}, "Faith"},
            {{Zheral_살점찢기}, "Tear"},
            {{Zheral_산제물선포}, "Target"},
            {{Zheral_자폭}, "Boom"},
            {{Zheral_찢어발기기}, "Tears"},
            {{Zheral_광분}, "Rage"},
            {{Zheral_저돌맹진, G_라이트닝소드, G_마그마스피어, G_그로기임팩트, G_독성격류, G_태클}, "Assult"},
        },
    .moves =
        {
            {"Attack", Front, 0.25f},
            {"Attack", Front + Vec2{0.5f, 0}, 0.3f, 0.25f},
            {"Tear", Front},
            {"Assult", Front, 0, 0.5f},
            {"Boom", Front + Vec2{0.5f, 0}},
            {"Tears", Field + Vec2{1, 0}},
        },
    .events =
        {
            {0, {OneShot("Impact_Zheral", Subject + Up(0.7f))}},
            {1, {OneShot("Zheral_Hit", Victims + Up(0.7f))}},
        },
    .runsAway = true,
});

// Shares nothing with the kind above: it has no like, so what it lacks is looked for in Everybody.
// It has no moves and therefore fights from its place, and it doesn't run away. As it names no
// sounds its bank is "ASH_ZheralArchon", whereas the others must name theirs, which is spelled
// differently from their kind.
const AddedFigure zheralArchon({
    .name = "ZheralArchon",
    .who = {CharacterID::Zheral_Archon},
    .acts =
        {
            {{ZheralArchon_집정관의기도, G_스파크}, "Attack"},
            {{ZheralArchon_피의강타, G_블러드크러쉬}, "BloodySmash"},
            {{ZheralArchon_자기희생}, "Sacrifice"},
            {{ZheralArchon_피의교리}, "Buff"},
            {{G_차원균열}, "GAttack", {OneShot("DimensionCrack", Victims + Up(1)), Shake()}},
            {{G_파멸의일격},
             "GDoom",
             {OneShot("Doom", Subject + Up(1)), NextTime(), Bullet("DoomBall", Subject + Up(1), Target + Up(1))}},
        },
    .events =
        {
            {0, {OneShot("Zheral_Protect", Target + Up(0.7f))}},
            {1, {OneShot("BloodySpear", Target)}},
            {2, {OneShot("Zheral_Hit", Target + Up(0.7f))}},
            {3, {OneShot("Zheral_PowerUp", Victims)}},
        },
});

}

/*
 * Gives each spell of the mage, her later classes and the forest spirit its steps, and a rule
 * where steps alone do not say enough. Both kinds build on withSeraph, which holds what goes on
 * whichever of them stands on the field. The marks on the ground and the seraph belong to no
 * figure: one action sets them, a later one finds them again, even after druid and spirit have
 * changed places. Routines hold figures weakly. In a change of figures the datum lands first, a
 * frame passes, the seraph moves over, and only then does the old figure go.
 */
#include "presentation/figures/jade.h"

#include "characters/character.h"
#include "core/resource_loader.h"
#include "core/waiting.h"
#include "effects/effect.h"
#include "engine/animator.h"
#include "engine/visual.h"
#include "presentation/combat_background.h"
#include "presentation/effects/custom_effects.h"
#include "presentation/effects/vfx_pool.h"
#include "presentation/figures/graphic_character.h"
#include "run/combat_position.h"

#include <map>

using engine::Routine;
using engine::Seconds;
using Vec2 = engine::Vec2;
using namespace show;
using namespace jade;
using enum ActiveEntityType;

namespace {

// --- marks on the ground: where she heals, and where something will come down, be it on the spirit in her place

std::map<std::string_view, engine::Weak<Vfx_Stream>> marks;

// The spell that sets a mark and the one that comes down on it share a name, and by this the
// second finds what the first has left. What has no case here counts as a field of healing, so a
// new spell that strikes the ground needs its own.
const char *MarkOf(ActiveEntityType spell)
{
	switch(spell) {
	case Sorcerer_아이스버그:
	case 아이스버그:
		return "TargetLock_Icebug";
	case ArchMage_메테오:
	case 메테오:
		return "TargetLock_Meteor";
	case 콜라이트닝위치지정:
	case 콜라이트닝:
		return "TargetLock_Lightning";
	default:
		return "HealField_Small";
	}
}
void EndMark(const ActiveEntity &spell)
{
	// Asking for a name not used yet makes an empty entry, which does nothing here, just like a
	// mark that has already ended.
	if(const auto &mark = marks[MarkOf(spell.type)])
		mark->ManualDestroy();
}

// A place that she remembers lies in the effect that follows.
std::optional<Vec2> MarkedPlace(const ActiveEntity &spell)
{
	// The action's own place comes first. Otherwise the first datum of the first action that
	// follows holds an effect whose amount stands for places, and the first of these counts.
	// Without data or followers there is no place.
	if(const Data_CombatPosition *place = spell.대상위치())
		return place->pos();
	if(spell.EventCount() == 0 || spell.GetSubEntities(0).empty())
		return {};
	const ActiveEntity &gift = *spell.GetSubEntities(0)[0];
	const DataEntity *datum = gift.EventCount() > 0 ? gift.GetData(0) : nullptr;
	const auto places =
	    Global_CombatPositionHelper::GetCombatPositions(datum && datum->ref효과 ? datum->ref효과->EffectAmount() : 0);
	return places.empty() ? std::nullopt : std::optional(places.front().pos());
}
void ShowMark(const ActiveEntity &spell)
{
	// There is one mark of each name, so a new one replaces the old. The old one goes even when no
	// new place is found.
	EndMark(spell);
	const char *mark = MarkOf(spell.type);
	if(const auto place = MarkedPlace(spell))
		marks[mark] = VfxPool::LoadStreamVfx(mark, -1, *place);
}
// Makes a rule out of a function that needs only the action. It lands nothing; in rows such as
// 아이스버그 the steps do that.
template <void (*change)(const ActiveEntity &)> void AtOnce(Graphic_Character &, Ref<Showing> showing)
{
	change(*showing->action);
}

// --- the seraph hovers beside her, and beside the spirit in her place

engine::Weak<engine::Object> seraph;

void StandBeside(const Data_Character *who)
{
	// Nothing happens without a seraph or while the one she should join cannot be seen.
	const Graphic_Character *figure = Graphic_Character::Of(who);
	if(!seraph || !figure)
		return;
	seraph->SetParent(&figure->GetObject());
	// Set after the parent, as a place in the world. It is behind her back: an ally at x = -4.4
	// has it at -5.35, 1.5 above her feet.
	seraph->SetPosition(figure->GetObject().Position() + Vec2{-0.95f * static_cast<float>(figure->Direction()), 1.5f});
}
void SeraphComes(Graphic_Character &figure, Ref<Showing> showing)
{
	seraph = &Global_ResourceLoader::LoadSylph(&figure.GetObject());
	StandBeside(showing->action->주체캐릭터.get());
}

// What flies takes its time, lightning is there at once.
const Vfx_Bullet *SeraphShoots(Vec2 from, Vec2 to, const DataEntity &hit)
{
	// The first element that fits decides, in the order fire, ice, lightning, forest. A bullet is
	// returned so that the caller can wait for its flight; lightning and a hit without any of
	// these return null, and the data land without a wait.
	if(hit.Has(DataEntity::불속성))
		return VfxPool::LoadBulletVfx("FireArrow", from, to);
	if(hit.Has(DataEntity::얼음속성))
		return VfxPool::LoadBulletVfx("IceBullet", from, to);
	if(hit.Has(DataEntity::전기속성)) {
		// The bolt is loaded with its end only, so its start has to be known before.
		Vfx_LightningBolt::StartPosition = from;
		VfxPool::LoadOneShotVfx("LightningBolt", to);
	} else if(hit.Has(DataEntity::숲속성)) {
		return VfxPool::LoadBulletVfx("NatureMissile", from, to);
	}
	return nullptr;
}
Routine SeraphStrikes(Ref<Showing> showing)
{
	if(seraph)
		seraph->GetBelow<engine::Animator>()->SetTrigger("Attack");
	// The strike takes half a second to get going. In that time the seraph may have gone, so it is
	// asked for again below.
	co_await Seconds(0.5f);
	const ActiveEntity &strike = *showing->action;
	const auto victim = PlaceOf(Target + Up(0.7f), strike);
	if(seraph && victim && strike.EventCount() > 0)
		if(const Vfx_Bullet *shot = SeraphShoots(seraph->Position(), *victim, *strike.GetData(0)))
			co_await Seconds(shot->FlightTime());
	// Reached on every path: without a seraph, a victim or a datum only the shot is missing, and
	// the damage still lands.
	showing->LandAll();
	co_await Seconds(0.3f);
}
Routine SeraphLeaves(Ref<Showing> showing)
{
	if(seraph)
		seraph->GetBelow<engine::Animator>()->SetTrigger("Disappear");
	// The animation gets a second before the object is destroyed. The data land after that,
	// whether or not there was a seraph to send away.
	co_await Seconds(1);
	if(seraph)
		seraph->Destroy();
	showing->LandAll();
	if(const auto place = PlaceOf(Subject + Up(1), *showing->action))
		VfxPool::LoadOneShotVfx("NatureWave", *place);
	co_await Seconds(0.3f);
}

// For routines that need no figure, only the showing, which they take over.
template <Routine (*show)(Ref<Showing>)> void Run(Graphic_Character &, Ref<Showing> showing)
{
	Global_AsyncDelegate::StartRoutineDelegate(show(std::move(showing)));
}

// --- she makes room for the spirit of the forest, and it for her. Whoever comes appears with the datum.

void TakeSeraphAlong(const ActiveEntity &change)
{
	// Whoever comes is the subject of the first action that follows. Their figure must be visible
	// by now, or the seraph stays where it is.
	if(change.EventCount() > 0 && !change.GetSubEntities(0).empty())
		StandBeside(change.GetSubEntities(0)[0]->주체캐릭터.get());
}
Routine MakesRoom(engine::Weak<Graphic_Character> druid, Ref<Showing> showing)
{
	// The order counts. Landing brings the spirit, and the frame after it gives its figure time to
	// be there. The seraph hangs below the druid's object, so it has to move over before she
	// leaves.
	co_await Seconds(1.5f);
	showing->Land();
	co_await engine::NextFrame();
	TakeSeraphAlong(*showing->action);
	if(druid)
		druid->LeaveAtOnce();
}
void CallsTheSpirit(Graphic_Character &druid, Ref<Showing> showing)
{
	druid.MainAnimator().SetTrigger("Evolution");
	VfxPool::LoadOneShotVfx("Awakening", druid.GetObject().Position() + Up(0.7f));
	Global_AsyncDelegate::StartRoutineDelegate(MakesRoom(&druid, std::move(showing)));
}

Routine Uncovers(engine::Weak<Graphic_Character> spirit, Ref<Showing> showing)
{
	// No wait before landing: she is there from the start and comes into view as the spirit
	// dissolves over her.
	showing->Land();
	co_await engine::NextFrame();
	TakeSeraphAlong(*showing->action);
	if(spirit)
		spirit->Dissolve();
}
void GivesHerBack(Graphic_Character &spirit, Ref<Showing> showing) // who is inside, in its last glow
{
	// With a value of 0 the flames around its head go out before the body dissolves.
	spirit.ShowEffect(EffectID::신령불, 0);
	spirit.MainAnimator().SetTrigger("Evolution");
	// Raises the spirit above her who appears in the same place; otherwise she would cover it
	// before it has faded.
	spirit.GetObject().Get<engine::SortingGroup>()->order = 11;
	Global_AsyncDelegate::StartRoutineDelegate(Uncovers(&spirit, std::move(showing)));
}

// No character is named, because this is only a base for the two kinds below. An iceberg called by
// the druid may fall when the spirit stands in her place, so both must know how to show it and how
// to end its mark.
const AddedFigure withSeraph({
    .acts =
        {
            {.types = {아이스버그},
             .steps = {OneShot("Icebug", TargetPlace), Wait(0.3f), LandAll(), LittleShake(), Wait(0.4f)},
             .rule = AtOnce<EndMark>},
            {.types = {세라핌_공격}, .rule = Run<SeraphStrikes>},
        },
});

// --- spells

Steps Roots() // one for each datum
{
	// What follows ForEachDatum is done once for each: with three data there are three roots, each
	// with its shake and its own Land. LandAll here would give away everything with the first
	// root.
	return {Wait(raised), ForEachDatum(), OneShot("RootAttack", FirstVictim), LittleShake(), Land(), Wait(0.3f)};
}

void ChangesTheWorld(Graphic_Character &, Ref<Showing>) // in the white light of her animation
{
	// The same 0.9 as the first wait in the row of Druid_알프헤임, so that the ground changes as the
	// healing starts. Change both together.
	Global_AsyncDelegate::InvokeDelay([] { Graphic_CombatBG::ChangeBG(Graphic_CombatBG::Elf); }, 0.9f);
}

Routine PutsMark(Ref<Showing> showing)
{
	// The mark appears when the staff is up, in the same moment as the data land.
	co_await Seconds(raised);
	ShowMark(*showing->action);
	showing->LandAll();
}
void Marks(Graphic_Character &mage, Ref<Showing> showing)
{
	mage.MainAnimator().SetTrigger("Spell");
	Global_AsyncDelegate::StartRoutineDelegate(PutsMark(std::move(showing)));
}
void HealsAField(Graphic_Character &mage, Ref<Showing> showing) // the last one is gone as soon as she begins
{
	// The action is read before the showing is moved on, since afterwards it is empty. PutsMark
	// will end the mark once more, which does no harm.
	EndMark(*showing->action);
	Marks(mage, std::move(showing));
}

// One table for all four classes. Spell takes the actions, their steps and, where given, the
// animation; the other rows fill in the fields themselves. Land gives out one datum and LandAll
// what remains, so the number of Lands must fit the data: the earthquake has two, 0.8 apart, one
// for each shock. A row may have steps and a rule together, as the meteor does, whose rule takes
// its mark away.
const std::vector<FigureKind::Act> spells{
    // --- fire
    Spell({Mage_파이어애로우}, Shoots("FireArrow"), "Fire"),
    Spell({Mage_파이어볼, Sorcerer_인페르노, 인페르노}, Drops("Inferno"), "Fire"),
    Spell({Sorcerer_익스플로전, ArchMage_메가플레어},
          {OneShot("MagicExplosion", staff), Wait(raised), OneShot("FireExplosion", Victims + Up(0.7f)), Shake(),
           LandAll(), Wait(0.3f)},
          "Fire"),
    Spell({ArchMage_화염집중},
          {OneShot("FireExplosion", OtherVictims + Up(0.7f)), Wait(raised), Shake(), OneShot("Pyroclasm", heart),
           LandAll(), Wait(0.3f)},
          "Fire"),
    {.types = {메테오},
     .trigger = "Fire",
     .steps = {OneShot("Meteor", TargetPlace), Wait(0.3f), Shake(), LandAll(), Wait(0.4f)},
     .rule = AtOnce<EndMark>},

    // --- ice
    Spell({Mage_공격, Sorcerer_아이스볼트}, Shoots("IceBullet"), "Ice"),
    Spell({Sorcerer_아이스스톰, ArchMage_영구동토, Druid_아이스에이지, 아이스스톰}, Drops("IceStorm"), "Ice"),
    Spell({ArchMage_프로즌브레이크}, StrikesHard("IceSpear", heart), "Ice"),
    Spell({ArchMage_블리자드}, Strikes("IceSpear", Victims + Up(0.7f)), "Blizzard"),
    Spell({Sorcerer_템페스트, ArchMage_디스트럭션, Druid_스톰레이지}, Strikes("Tempest", Enemies + Up(1)), "Ice"),

    // --- lightning
    Spell({Mage_체인라이트닝}, {Wait(raised), LightningFrom(staff), OneShot("ChainLightning", heart), LandAll()},
          "Lightning"),
    Spell({Sorcerer_썬더, ArchMage_궁니르, Druid_천벌}, Strikes("Thunder", Target), "Lightning"),
    {.types = {콜라이트닝위치지정}, .rule = AtOnce<ShowMark>},
    {.types = {콜라이트닝},
     .steps = {Wait(0.2f), OneShot("Thunder", TargetPlace), LittleShake(), LandAll(), Wait(0.3f)},
     .rule = AtOnce<EndMark>},

    // --- magic
    Spell({Mage_매직미사일}, {Wait(raised), Bullet("MagicMissile", staff, heart), WaitForArrival(), LandAll()}),
    {.types = {매직미사일}, // each of those that follow
     .trigger = "MagicMissileShoot",
     .steps = {Bullet("MagicMissile", Subject + Vec2{1.8f, 0.7f}, heart), Wait(0.3f), Land()}},
    Spell({Sorcerer_엘리멘탈볼트},
          {OneShot("MagicExplosion", staff), Wait(raised), Bullet("MagicMissile", staff, heart), WaitForArrival(),
           OneShot("GreenChargeExplosion", heart), Shake(), LandAll(), Wait(0.3f)}),
    Spell({ArchMage_에어버스트}, Shoots("AirBurst")),
    Spell({Sorcerer_어스퀘이크}, {Wait(raised), OneShot("FloorNovaExplosion_Small", Enemies), Shake(), Land(),
                                  Wait(0.8f), OneShot("FloorNovaExplosion", Enemies), Shake(), Land(), Wait(0.4f)}),
    {.types = {Mage_힐링필드, Druid_생츄어리}, .rule = HealsAField},
    {.types = {Sorcerer_아이스버그, ArchMage_메테오}, .rule = Marks},

    // --- for herself and her friends
    Spell({Mage_마나집중}, Blesses("Reflux", Subject + Up(0.8f)), "Meditation"),
    Spell({Mage_가속, Sorcerer_증폭, ArchMage_순리역행}, Blesses("CommonBuff", Subject), "Accel"),
    Spell({Mage_마나실드, Mage_블링크, Sorcerer_플래시}, Blesses("DefensiveBuff", Target), "Buff"),
    Spell({Mage_화염방패}, Blesses("FireProtect", heart), "Shield"),
    Spell({Sorcerer_스톤스킨}, Blesses("StoneSkin", Victims), "Shield"),
    Spell({Mage_텔레포트}, Blesses("Teleport", Target), "Teleport"),
    Spell({ArchMage_원소변환}, Blesses("MagicExplosion", Subject + Up(1)), "Elemental"),
    Spell({ArchMage_증폭마법진}, Blesses("Awakening", Subject + Up(0.7f)), "Enhance"),
    Spell({ArchMage_타임스톱},
          {Wait(raised), OneShot("TimeStop", Subject + Up(1.2f)), SlowTime(0.1f, 0.6f), LandAll(), Wait(0.3f)},
          "TimeStop"),
    {.types = {블링크, 플래시, 미러이미지},
     .trigger = "Blink",
     .steps = {OneShot("Mage_AfterImage", Subject), LandAll()},
     .rule = [](Graphic_Character &mage, Ref<Showing>) { mage.LeaveImage(); }},

    // --- the forest
    Spell({Druid_자연의섭리}, {OneShot("NatureWave", Subject + Up(1)), Wait(0.5f), LandAll()}),
    Spell({Druid_송곳뿌리}, Roots()),
    Spell({Druid_광휘폭발}, Shoots("NatureMissile", Victims + Up(0.7f)), "Light"),
    Spell({Druid_흡혈수_만개}, Strikes("GreenChargeExplosion", heart), "Blossom"),
    Spell({Druid_생명의안개}, {Wait(raised), Stream("LifeFog", 3, VictimsSide), Wait(0.4f), LandAll(), Wait(0.3f)}),
    {.types = {Druid_알프헤임},
     .trigger = "World",
     .steps = {Wait(0.9f), Stream("HealField", 1.5f, Party), OneShot("NatureWave", Victims + Up(0.7f)), Shake(),
               LandAll(), Wait(0.4f)},
     .rule = ChangesTheWorld},
    {.types = {Druid_세라핌소환}, .rule = SeraphComes},
    {.types = {Druid_결속해제}, .rule = Run<SeraphLeaves>},
    {.types = {Druid_신령강림}, .rule = CallsTheSpirit},
    {.types = {Druid_강림해제}, .appears = true},

    // --- what books teach her
    Spell({G_오버차지}, StrikesHard("OverCharge", Target + Up(1))),
    Spell({G_파이로클라즘}, StrikesHard("Pyroclasm", Target + Up(1), 0.3f), "Fire"),
    Spell({G_정령강타}, StrikesHard("SpiritAttack", Target + Up(1))),
    Spell({G_강제수복}, StrikesHard("RageBuff", Target, 0.3f)),
    Spell({G_서리칼날}, Strikes("IceSpear", heart), "Ice"),
    Spell({G_공명}, {OneShot("Resonance", Subject + Up(1)), Wait(raised), OneShot("Resonance", OtherVictims + Up(1)),
                     LandAll(), Wait(0.3f)}),
    Spell({G_자연의파동}, Blesses("NatureWave", Victims + Up(1))),
    Spell({G_성장의파도}, Blesses("GreatHeal", heart)),
    Spell({G_정화}, Blesses("Purify", Target + Up(1))),
};

}

// Four classes are one figure here, so a spell learnt in an earlier class looks the same in a
// later one. The iceberg and the seraph's attack are not in spells but come from withSeraph.
const AddedFigure mage({
    .name = "Mage",
    .who = {CharacterID::Jade_Mage, CharacterID::Jade_Sorcerer, CharacterID::Jade_ArchMage, CharacterID::Jade_Druid},
    .like = &withSeraph,
    .sounds = {"ASH_Mage", "ASH_JadeCommonSFX", "ASH_JadeVoicePack", "ASH_Sorcerer", "ASH_ArchMage", "ASH_Druid"},
    .acts = spells,
});

namespace {

// --- the spirit of the forest wears its fire around its head, a flame for each stack

std::vector<FigureKind::Aura> Flames()
{
	// The order is kept in the figure's list of auras too, and TakeAura searches that from the
	// back: the flame furthest out is blown first.
	std::vector<FigureKind::Aura> flames;
	for(int i = 0; i < 6; ++i) { // from the middle outwards
		// i / 2 drops the rest, so each pair shares a distance: 1, 3 and 5 times 0.22. The sides
		// are -0.22, 0.22, -0.66, 0.66, -1.1 and 1.1, even steps of 0.44 across the head. The
		// height sinks with the square of the distance, from about 2.18 in the middle to 1.72 at
		// the ends, which makes an arc.
		const float side = (i % 2 ? 0.22f : -0.22f) * static_cast<float>(i / 2 * 2 + 1);
		// Flame i needs i + 1 stacks: at three the first three burn, and above six none is added.
		flames.push_back({.effects = {EffectID::신령불},
		                  .stream = "SpiritFire",
		                  .offset = {side, 2.2f - side * side * 0.4f},
		                  .from = i + 1});
	}
	return flames;
}
void BlowsFlame(Graphic_Character &spirit, Ref<Showing> showing)
{
	// The flame goes out even when there is no victim to send it to. If either is missing no
	// missile flies, but the steps of the row land the data as usual.
	const auto flame = spirit.TakeAura(EffectID::신령불), victim = PlaceOf(heart, *showing->action);
	if(flame && victim)
		VfxPool::LoadBulletVfx("NatureMissile", *flame, *victim);
}

// The blast comes in two parts: the first action only raises and lands, then each 스피릿블래스트 sends
// one flame as an action of its own. Of four flames the fourth goes; when the value then falls to
// 3, that row finds 3 below its 4 and stays dark, while the other three burn on.
const AddedFigure forestSpirit({
    .name = "ForestSpirit",
    .who = {CharacterID::ForestSpirit},
    .like = &withSeraph,
    .sounds = {"ASH_Druid"},
    .acts =
        {
            Spell({ForestSpirit_송곳뿌리}, Roots()),
            Spell({ForestSpirit_스파이럴피어스}, {Wait(raised), OneShot("Elf_Spear", Target), Wait(0.2f),
                                                  SlowTime(0.3f, 0.5f), Shake(), LandAll(), Wait(0.3f)}),
            Spell({ForestSpirit_숲의진노}, Strikes("ForestRage", Enemies), "Rage"),
            Spell({ForestSpirit_스피릿블래스트}, {Wait(raised), LandAll()}),
            {.types = {스피릿블래스트},
             .trigger = "Blast",
             .steps = {Wait(0.3f), LittleShake(), LandAll()},
             .rule = BlowsFlame},
            Spell({ForestSpirit_숲의축복}, Blesses("Awakening", Victims + Up(0.7f)), "Buff"),
            {.types = {ForestSpirit_강림해제}, .rule = GivesHerBack},
        },
    .auras = Flames(),
});

}

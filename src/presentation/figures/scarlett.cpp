// Scarlett's figures, a class each. The later ones know what the earlier ones do, and have their own way with it.
#include "campaign/party.h"
#include "core/ids/tendency.h"
#include "presentation/effects/effect_objects.h"
#include "presentation/effects/vfx_pool.h"
#include "presentation/figures/graphic_character.h"

using Vec2 = engine::Vec2;
using namespace show;
using enum ActiveEntityType;

namespace {

// Describes Scarlett's forms for the combat stage, as tables handed to AddedFigure objects built
// during static initialization. An entry maps action types to an animation trigger, then gives the
// moves for that trigger and the effects for numbered events. A form points to an earlier one
// through .like and lists what differs, so a change to the warrior or the lancer also reaches the
// forms built on it. What tables cannot express sits in small hooks: the paladin's gate at event 7
// and the reaper's lantern when she gains a fate.
const AddedFigure warrior({
    .name = "Warrior",
    .who = {CharacterID::Scarlett_Warrior},
    .sounds = {"ASH_Warrior", "ASH_Scarlett_CommonSFX", "ASH_Scarlett_VoicePack"},
    .acts =
        {
            {{Warrior_공격, Warrior_악식, Warrior_포식, G_라이트닝소드, G_마그마스피어, G_독성격류}, "Attack"},
            {{Warrior_방어, Warrior_카운터디펜스, Warrior_전력방어}, "Defense"},
            {{Warrior_더블슬래시}, "DoubleSlash"},
            {{Warrior_횡베기}, "Across"},
            {{Warrior_약점노리기}, "WeakPoint"},
            {{Warrior_데들리스트라이크}, "DeadlyStrike"},
        },
    .moves =
        {
            {"Across", Field + Vec2{1, 0}},
            {"Attack", Front},
            {"DoubleSlash", Front},
            {"WeakPoint", Front, 0.15f, 0.35f},
            {"DeadlyStrike", Front, 1},
        },
    .events = {{0, {OneShot("Warrior_Across", Victims + Up(0.7f))}}},
});

// --- with a shield

const AddedFigure knight({
    .name = "Knight",
    .who = {CharacterID::Scarlett_Knight},
    .like = &warrior,
    .sounds = {"ASH_Knight", "ASH_Warrior", "ASH_Scarlett_CommonSFX", "ASH_Scarlett_VoicePack"},
    .acts =
        {
            {{Knight_분쇄}, "Attack"},
            {{Knight_철통방어, Knight_요새화, Knight_전진방어, Knight_철벽방어, G_결의}, "Defense"},
            {{Knight_단호한응징, G_라이트닝소드, G_마그마스피어, G_독성격류}, "WeakPoint"},
            {{Knight_거인사냥}, "DeadlyStrike"},
            {{Knight_수호집중}, "Spell"},
            {{Knight_포인트가드}, "Protect"},
            {{Knight_티탄즈배리어}, "Barrier"},
            {{Knight_실드태클, G_태클}, "Tackle"},
            {{Knight_명예로운결투}, "Duel"},
            {{Knight_의지단결}, "Union"},
            {.types = {Knight_요새화해제}, .steps = {LandAll()}},
        },
    .moves = {{"Across", Field}, {"Tackle", Front, 0.15f, 0.3f}},
    .events =
        {
            {2, {OneShot("Shield", Target + Up(0.7f))}},
            {3, {OneShot("Barrier", VictimsSide)}},
            {4, {OneShot("Union", Victims + Up(0.7f))}},
        },
});

// Runs as the rule for the paladin's event 7, which needs code because the effect depends on the
// campaign and not on the action alone.
void OpensTheGate(Graphic_Character &, const ActiveEntity &summons) // nobody holy comes to the worst of all
{
	// Compared with one grade, so whatever other value the tendency has opens the angel gate.
	const bool isChaos = Global_CampaignData::캐릭터::성향::성향등급 == Tendency::인간말종;
	// The place can come back empty, and then no gate appears.
	if(const auto place = PlaceOf(Target, summons))
		VfxPool::LoadOneShotVfx(isChaos ? "Paladin_ChaosGate" : "Paladin_AngelGate", *place);
}

// Built on the knight, itself built on the warrior, so the event numbers go on from 5 and leave
// the inherited 0, 2, 3 and 4 as they are. Knight_거인사냥 shows how a later form overrides an earlier
// one: the knight plays it as DeadlyStrike, the paladin as Scourge. DeadlyStrike still has a move
// here, for the warrior's act of that name.
const AddedFigure paladin({
    .name = "Paladin",
    .who = {CharacterID::Scarlett_Paladin},
    .like = &knight,
    .sounds = {"ASH_Paladin", "ASH_Knight", "ASH_Warrior", "ASH_Scarlett_CommonSFX", "ASH_Scarlett_VoicePack"},
    .acts =
        {
            {{Paladin_심판}, "Attack"},
            {{Paladin_치유의기도}, "Spell"},
            {{Paladin_신성보호}, "Protect"},
            {{Paladin_홀리배리어}, "Barrier"},
            {{Knight_거인사냥, Paladin_신의징벌}, "Scourge"},
            {{Paladin_크루세이드, Paladin_홀리나이트, Paladin_축복}, "Buff"},
            {{Paladin_대천사소환}, "Summon"},
            {{Paladin_스톰프}, "Stomp"},
            {{Paladin_수호자}, "Protecter"},
        },
    .moves =
        {
            {"WeakPoint", Front, 0.1f, 0.4f},
            {"Across", Field + Vec2{1, 0}},
            {"DeadlyStrike", Front, 0.55f, 0.45f},
            {"Tackle", Front, 0, 0.33f},
            {"Stomp", Field + Vec2{1, 0}, 0.6f},
        },
    .events =
        {
            {5, {OneShot("Lightning", Target), OneShot("HolyBuff", Target)}},
            {6, {OneShot("HolyBuff", Target)}},
            {.number = 7, .rule = OpensTheGate},
            {8, {OneShot("FloorNovaExplosion", Subject)}},
        },
    .auras = {{{EffectID::수호자}, "Protection"}},
});

// A sibling of the paladin: both start from the knight, so event 5 can be a long hit here and
// lightning there without a clash. WeakPoint has two moves, first to the field and then two units
// beyond the target; swapped, the dash would no longer pass through. The three acts on GSpell
// carry their own effects, since the shared trigger could not tell them apart.
const AddedFigure archKnight({
    .name = "ArchKnight",
    .who = {CharacterID::Scarlett_ArchKnight},
    .like = &knight,
    .sounds = {"ASH_ArchKnight", "ASH_Knight", "ASH_Warrior", "ASH_Scarlett_CommonSFX", "ASH_Scarlett_VoicePack"},
    .acts =
        {
            {{ArchKnight_전광석화}, "WeakPoint"},
            {{Knight_수호집중, ArchKnight_순환}, "ShortSpell"},
            {{ArchKnight_그레이트월}, "Barrier"},
            {{ArchKnight_체크메이트}, "Checkmate"},
            {{ArchKnight_연격}, "Combo"},
            {{ArchKnight_무거운일격}, "HeavyAttack"},
            {{ArchKnight_검기해방}, "LongSpell"},
            {{ArchKnight_명상}, "Meditation"},
            {{ArchKnight_응전태세}, "Spell"},
            {{G_자연의파동}, "GSpell", {OneShot("NatureWave", Victims + Up(1))}},
            {{G_성장의파도}, "GSpell", {OneShot("GreatHeal", Target + Up(0.7f))}},
            {{G_정화}, "GSpell", {OneShot("Purify", Target + Up(1))}},
        },
    .moves =
        {
            {"Back", Home, 0.2f},
            {"Attack", Front, 0.1f, 0, FigureKind::LeavesImage},
            {"Combo", Front, 0.1f, 0, FigureKind::LeavesImage},
            {"HeavyAttack", Front, 0.1f, 0, FigureKind::LeavesImage},
            {"DoubleSlash", Front, 0.2f, 0, FigureKind::LeavesImage},
            {"Across", Field + Vec2{1, 0}, 0.5f},
            {"WeakPoint", Field, 0},
            {"WeakPoint", Target + Vec2{2, 0}, 0, 0.25f}, // through it
            {"DeadlyStrike", Front, 0.5f},
            {"Tackle", Front, 0, 0, FigureKind::LeavesImage},
            {"Checkmate", Front, 0, 0, FigureKind::LeavesImage},
        },
    .events = {{5, {OneShot("LongHit", Target + Up(0.8f))}}},
    .auras = {{{EffectID::깨우침}, "Nirvana"},
              {.effects = {EffectID::충격파}, .stream = "BladeGlow", .offset = {0.72f, 1.55f}, .onWeapon = true}},
    .reach = 2,
});

// --- with a lance

std::vector<FigureKind::Aura> SpearGlows() // a tenth of the light for each
{
	std::vector<FigureKind::Aura> glows;
	// The ten auras lie over each other and differ in the amount they need. At an amount of 4
	// those from 1 to 4 are lit, at 10 all of them, and a higher amount adds no more light.
	for(int from = 1; from <= 10; ++from)
		glows.push_back({.effects = {EffectID::연참},
		                 .stream = "SpearGlow",
		                 .offset = {0.7f, 1.85f},
		                 .from = from,
		                 .onWeapon = true});
	return glows;
}

// Starts from the warrior but gives event 0 its own hit effect. KnockBack goes to the field first
// and to the front next, so the order of those two rows matters. SpearGlows is called once, as
// this object is built, and easternLancer copies the result.
const AddedFigure lancer({
    .name = "Lancer",
    .who = {CharacterID::Scarlett_Lancer},
    .like = &warrior,
    .sounds = {"ASH_Lancer", "ASH_Warrior", "ASH_Scarlett_CommonSFX", "ASH_Scarlett_VoicePack"},
    .acts =
        {
            {{Lancer_날카로운일격}, "Attack"},
            {{Lancer_경계태세, Lancer_방세전환}, "Defense"},
            {{Lancer_회전방어}, "SpiralDefense"},
            {{Lancer_이중찌르기}, "DoubleSlash"},
            {{Lancer_급소찌르기, Lancer_깊이찌르기, G_라이트닝소드, G_마그마스피어, G_독성격류, G_날카로운일격},
             "WeakPoint"},
            {{Lancer_트리플스탭}, "TripleStab"},
            {{Lancer_투창}, "Throw"},
            {{Lancer_몸풀기}, "WarmUp"},
            {{Lancer_사우전드드롭스}, "Thousand"},
            {{Lancer_전진찌르기}, "FrontAttack"},
            {{Lancer_발경, G_태클}, "KnockBack"},
            {{Lancer_혼신의일격}, "Ultimate"},
        },
    .moves =
        {
            {"Attack", Front, 0.2f},
            {"Across", Field, 0.3f},
            {"FrontAttack", Front, 0.2f, 0.3f},
            {"DoubleSlash", Front, 0.2f},
            {"TripleStab", Front, 0.2f},
            {"Ultimate", Front, 0, 0.94f},
            {"KnockBack", Field, 0.3f},
            {"KnockBack", Front, 0, 0.5f},
        },
    .events =
        {
            {0, {OneShot("Lancer_Hit", Victims + Up(0.7f))}},
            {2, {OneShot("Lancer_SpearThrow", Target + Up(0.7f))}},
            {3, {OneShot("Lancer_ThousandDrops", Enemies)}},
        },
    .auras = SpearGlows(),
});

// Known by its look, as it names no CharacterID. Sounds and auras are copied from the lancer while
// this object is constructed, so it has to stay below the lancer: objects in one source file are
// constructed in the order of their definitions, and higher up the copy would read an object not
// yet built.
const AddedFigure easternLancer({
    // bides her time, then thrusts at once
    .name = "Lancer/Eastern",
    .look = "Scarlett_Lancer_1",
    .like = &lancer,
    .sounds = lancer.sounds,
    .acts = {{{Lancer_회전방어}, "Defense"}},
    .moves =
        {
            {"WeakPoint", Front, 0.05f, 0.65f},
            {"DeadlyStrike", Front, 0.75f, 0.25f},
            {"Ultimate", Front + Vec2{0.5f, 0}, 0.4f, 0.4f},
            {"KnockBack", Field, 0.1f},
            {"KnockBack", Front + Vec2{0.3f, 0}, 0, 0.5f},
            {"KnockBack", Home, 0.3f, 1},
        },
    .auras = lancer.auras,
    .reach = 1.9f,
});

// Event 2 is redefined, so a lancer animation that raises it now sends an axe through the air
// instead of playing Lancer_SpearThrow at the target. Event 3 stays the lancer's, and 4 to 6 are
// new. The three auras belong to three separate effects, not to rising amounts of one as in
// SpearGlows.
const AddedFigure berserker({
    .name = "Berserker",
    .who = {CharacterID::Scarlett_Berserker},
    .like = &lancer,
    .sounds = {"ASH_Berserker", "ASH_Lancer", "ASH_Warrior", "ASH_Scarlett_CommonSFX", "ASH_Scarlett_VoicePack"},
    .acts =
        {
            {{Lancer_회전방어}, "Defense"},
            {{Berserker_고통즐기기}, "WarmUp"},
            {{Lancer_사우전드드롭스, Berserker_블러디드롭스}, "BloodyDrops"},
            {{Berserker_페이탈블로우}, "FrontAttack"},
            {{Berserker_최후의일격}, "Ultimate"},
            {{Berserker_피흘리는심장, Berserker_폭주, Berserker_블러드피에스타, Berserker_필사의각오,
              Berserker_피의맹세},
             "Buff"},
            {{Berserker_라그나로크}, "Ragnarok"},
        },
    .moves =
        {
            {"Across", Field + Vec2{1, 0}},
            {"FrontAttack", Front, 0, 0.5f},
            {"WeakPoint", Front, 0.15f},
            {"KnockBack", Front, 0, 0.5f},
            {"Ultimate", Front, 0.3f, 0.49f},
            {"Ragnarok", Field, 0.1f, 1},
        },
    .events =
        {
            {2, {Bullet("Berserker_Axe", Subject + Vec2{0.5f, 0.8f}, Target + Up(0.7f))}},
            {4, {OneShot("Berserker_BloodyDrops", Enemies)}},
            {5, {OneShot("Berserker_Ragnarok", Field)}},
            {6, {OneShot("RageBuff", Subject)}},
        },
    .auras = {{{EffectID::격분}, "Berserker_Lv1"},
              {{EffectID::흉포}, "Berserker_Lv2"},
              {{EffectID::광폭}, "Berserker_Lv3"}},
});

// The light of her lantern tells which fate is hers. Once lit, it stays with her.
struct Graphic_Reaper final : Graphic_Character {
	// Empty until the first fate comes. Being weak, it does not keep the stream alive, so it has
	// to be tested before use.
	engine::Weak<Vfx_Stream> lantern;
};
// Called through .whenEffect for other effects too, which is why those without a light fall
// through to null.
void LightsHerLantern(Graphic_Character &figure, EffectID fate, int, int amount)
{
	const char *light = fate == EffectID::파괴의운명   ? "Reaper_LanternOfRuin"
	                    : fate == EffectID::수호의운명 ? "Reaper_LanternOfShelter"
	                    : fate == EffectID::방랑의운명 ? "Reaper_LanternOfRoads"
	                                                   : nullptr;
	// An amount of 0 means the fate is gone, and returning here leaves the lantern burning. When
	// one fate gives way to another, the old light stays until the new one arrives with 1 or more.
	if(!light || amount <= 0)
		return;
	// The cast is unchecked. It holds because the reaper's entry sets this hook together with
	// MakeFigure<Graphic_Reaper>; with another figure type it would be undefined behaviour. Taken
	// by reference, so that the assignment below changes the figure's own handle.
	engine::Weak<Vfx_Stream> &lantern = static_cast<Graphic_Reaper &>(figure).lantern;
	// The old stream goes first, or overwriting the handle would leave it burning beside the new
	// one with nothing here to reach it by. The test covers the first fate and a stream that is
	// already gone.
	if(lantern)
		lantern->ManualDestroy();
	lantern = VfxPool::LoadStreamVfx(light, -1, figure.GetObject(), {});
}

// The reaper never walks: she is gone in smoke, and there.
constexpr int ghostly = FigureKind::Vanishes | FigureKind::LeavesImage;
// WeakPoint takes three steps: three units past the front, back to just beside it, then to the
// front itself, and of these the first alone is ghostly. GDoom splits at NextTime: Doom plays at
// the first signal and the ball flies at the next. GrimReaper runs its steps once for each datum
// of the action, so three data give three bolts, each landing its own blow.
const AddedFigure reaper({
    .name = "Reaper",
    .who = {CharacterID::Scarlett_Reaper},
    .like = &lancer,
    .sounds = {"ASH_Reaper", "ASH_Lancer", "ASH_Scarlett_CommonSFX", "ASH_Scarlett_VoicePack"},
    .acts =
        {
            {{Lancer_깊이찌르기}, "Attack"},
            {{G_라이트닝소드, G_마그마스피어, G_날카로운일격, G_독성격류}, "GAttack"},
            {{Lancer_회전방어, Reaper_소울아머}, "Defense"},
            {{Warrior_악식, Warrior_포식, Reaper_영혼강탈, G_제물의식}, "Drain"},
            {{Reaper_죽음의저주}, "Curse"},
            {{Lancer_혼신의일격, Reaper_소울스트라이크, G_블러드크러쉬}, "Ultimate"},
            {.types = {Reaper_그림리퍼}, // wave after wave: her hands are free for the next one with the last blow
             .trigger = "GrimReaper",
             .steps = {ForEachDatum(), Wait(0.2f), OneShot("Reaper_Lightning", FirstVictim), Land(), LittleShake()}},
            {{Lancer_몸풀기, Reaper_영혼태우기, G_마법각성, G_영혼흡수}, "Spell"},
            {{Reaper_예언, Reaper_새로운운명}, "LongSpell"},
            {{Reaper_죽음의상흔}, "DeathSymbol"},
            {{G_차원균열}, "GAttack2", {OneShot("DimensionCrack", Victims + Up(1)), Shake()}},
            {{G_파멸의일격},
             "GDoom",
             {OneShot("Doom", Subject + Up(1)), NextTime(), Bullet("DoomBall", Subject + Up(1), Target + Up(1))}},
            {{G_곡예}, "GCircus", {OneShot("SmokeBoom", Subject + Up(0.7f))}},
        },
    .moves =
        {
            {"Back", Home, 0, 0, FigureKind::Vanishes},
            {"Attack", Front, 0, 0, ghostly},
            {"FrontAttack", Front, 0, 0, FigureKind::Vanishes},
            {"DoubleSlash", Front, 0, 0, ghostly},
            {"TripleStab", Front, 0, 0, FigureKind::Vanishes},
            {"WeakPoint", Front + Vec2{3, 0}, 0, 0, ghostly}, // through the target
            {"WeakPoint", Front + Vec2{0.2f, 0}, 0, 0.5f},
            {"WeakPoint", Front, 0.25f, 0.5f},
            {"Across", Field, 0, 0, ghostly},
            {"Curse", Field, 0, 0, FigureKind::Vanishes},
            {"DeadlyStrike", Front, 0, 0, ghostly},
            {"Drain", Front, 0, 0, ghostly},
            {"Ultimate", Front, 0, 0, ghostly},
            {"KnockBack", Front, 0, 0, FigureKind::Vanishes},
            {"GAttack", Front, 0, 0, FigureKind::Vanishes},
            {"GAttack2", Field, 0, 0, ghostly},
            {"GCircus", Home, 0, 0, ghostly},
        },
    .events =
        {
            {2, {Bullet("Reaper_Scythe", Subject + Vec2{0.5f, 0.8f}, Target + Up(0.7f))}},
            {4, {OneShot("SoulExplosion", Victims + Up(0.7f))}},
            {5, {OneShot("EyeOfUnderworld", Target + Up(1))}},
            {6, {OneShot("SmokeBoom", Subject + Up(0.7f))}},
        },
    .arrival = "Reaper_Arrives",
    .make = MakeFigure<Graphic_Reaper>,
    .whenEffect = LightsHerLantern,
});

}

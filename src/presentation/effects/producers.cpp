// How the work of items, artifacts and effects is shown, which no figure does. What has no row here is over at once.
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "effects/effect.h"
#include "engine/animator.h"
#include "engine/template.h"
#include "presentation/effects/effect_objects.h"
#include "presentation/effects/vfx_pool.h"
#include "presentation/figures/graphic_character.h"
#include "presentation/showing.h"
#include "run/combat.h"
#include "story/dialogue_loader.h"

#include <algorithm>

using namespace show;
using enum ActiveEntityType;

namespace {

struct ItemRow {
	std::vector<ActiveEntityType> types;
	Steps steps;
};

// StepsFor hands out pointers into these tables. They last as long as the program, so steps may
// still be playing after the call that started them has returned.
const ItemRow items[] = {
    {{Scroll_불화살}, {Bullet("FireArrow", Subject + Up(0.7f), Target + Up(0.7f)), WaitForArrival(), Land(2)}},
    {{Scroll_화염지옥}, {Stream("HellFire", 1.5f, VictimsSide), ForEachDatum(), Wait(0.3f), Land()}},
    {{Scroll_광역치유}, {Stream("HealField", 1, VictimsSide), Wait(0.5f), Land()}},
    {{Scroll_낙뢰, Scroll_천둥}, {ForEachDatum(), Land(), OneShot("Lightning", FirstVictim), Shake(), Wait(0.5f)}},
    {{Scroll_물방울}, {OneShot("WaterBubble", Target + Up(0.7f)), Land(), Wait(0.3f)}},
    {{Scroll_물의장벽},
     {OneShot("WaterWall", VictimsSide), ForEachDatum(), Wait(0.3f), OneShot("DefensiveBuff", Victims), Land()}},
    {{Scroll_사일런스}, {OneShot("CureBuff", Target + Up(0.7f)), Land()}},
    {{Scroll_블러디스피어}, {OneShot("BloodySpear", Target), Wait(0.25f), Land(2)}},
    {{Scroll_축복}, {OneShot("HolyBuff", Target), Land(2)}},
    {{Scroll_지진}, {OneShot("FloorNovaExplosion", VictimsSide), Land(2)}},
    {{Scroll_바인드}, {OneShot("Chains", Target + Up(0.7f)), Land(2)}},
    {{Scroll_각성}, {OneShot("Awakening", Victims + Up(0.7f)), Land()}},
    {{Scroll_피의격노}, {OneShot("RageBuff", Victims), Land()}},
    {{Scroll_포이즌샤워}, {OneShot("PoisonField", VictimsSide), Land()}},
    {{Scroll_컨퓨전}, {OneShot("RedSoulExplosion", Victims), Land()}},
    {{Scroll_연막}, {OneShot("SmokeBoom", Victims), Land()}},
    {{Scroll_금지된주문}, {OneShot("ForbiddenScroll", Target), Wait(0.5f), Land(3), Wait(0.5f)}},
    {{만드라고라},
     {OneShot("MandragoraWave", VictimsSide + Up(1)), Wait(0.4f), Shake(), ForEachDatum(), Wait(0.6f), Land()}},
};

// A row is found by id and type together. One effect can have several rows, as 폭탄 has for 폭탄터짐 and
// 폭탄이동.
struct EffectRow {
	EffectID id;
	ActiveEntityType type; // Empty is for all
	Steps steps;
};

// Shared by the effects that differ just in the picture of their burst: 0.7 above the target, then
// the landing, then a pause of 0.3.
Steps Burst(const char *effect) { return {OneShot(effect, Target + Up(0.7f)), Land(), Wait(0.3f)}; }

// The first match wins, so a row with Empty has to stand below rows of the same id that name a
// type; above them it would take everything.
const EffectRow effects[] = {
    {EffectID::출혈, Empty, Burst("BloodExplosion")},
    {EffectID::중독, Empty, Burst("PoisonExplosion")},
    {EffectID::화상, Empty, Burst("FireExplosion")},
    {EffectID::업화, Empty, Burst("BlueFireExplosion")},
    {EffectID::씨앗, Empty, Burst("SeedBoom")},
    {EffectID::뇌전, Effect_뇌전, {OneShot("Lightning", Target), Land()}},
    {EffectID::전도체,
     Empty,
     {LightningFrom(Subject + Up(0.7f)), OneShot("ChainLightning", Target + Up(0.7f)), Land()}},
    {EffectID::폭탄, 폭탄터짐, {OneShot("BombBoom", Target + Up(0.7f)), LandAll(), Shake(), Wait(0.5f)}},
    {EffectID::폭탄, 폭탄이동, {Bullet("BombMove", Target + Up(1.5f), FirstVictim + Up(1.5f)), LandAll(), Wait(0.5f)}},
    {EffectID::페인버스트, 페인버스트, {OneShot("PainBurst", Target + Up(0.7f)), Wait(1), Land(2)}},
    {EffectID::비명지르는,
     비명지르는몬스터폭발,
     {OneShot("ScreamCharge", Target + Up(1)), Wait(0.5f), LandAll(), OneShot("ScreamExplosion", Target), Shake(),
      Wait(1)}},
    {EffectID::Outer_폭풍우, Empty, {OneShot("Lightning", TargetPlace), LandAll(), Wait(0.3f)}},
    {EffectID::Inv_분노하는영혼, Empty, {OneShot("Reaper_StigmaBoom", Target + Up(0.7f)), Land()}},
    {EffectID::Inv_몬스터난입, Empty, {OneShot("MushBoom", Target + Up(0.7f)), TargetAppears()}},
};

// Found by type alone. An artifact that shows two things at different moments therefore needs a
// type for each, as with Artifact_보석박힌사암_시작 and Artifact_보석박힌사암_미사일.
struct ArtifactRow {
	ActiveEntityType type;
	Steps steps;
};

// The waits line a step up with the picture before it: Artifact_미니초신성 gives its charge 2.2 seconds
// before the impact and 0.5 after the landing, 2.7 in all.
const ArtifactRow artifacts[] = {
    {Artifact_잿더미, {OneShot("FireExplosion", Victims + Up(0.7f)), Land(), Wait(0.7f)}},
    {Artifact_블러드레이디,
     {Bullet("BloodLady", Subject + Up(0.7f), Target + Up(0.7f)), Wait(0.5f), Land(), Wait(0.2f)}},
    {Artifact_폭살검폭발, {OneShot("ShadowExplosion", Target + Up(0.7f)), Shake(), LandAll()}},
    {Artifact_폭살검, {OneShot("SoulExplosion", Target + Up(0.7f)), Land(), Wait(0.5f)}},
    {Artifact_쿠룬타의쇠망치, {OneShot("HammerHit", TargetsBlock), LandAll()}},
    {Artifact_피뢰침, {ForEachDatum(), Land(), OneShot("Lightning", TargetPlace), Shake(), Wait(0.3f)}},
    {Artifact_운명의랜턴낙인, {OneShot("Reaper_Lightning", Target), LandAll(), Shake()}},
    {Artifact_영혼의활, {OneShot("ArrowHitFromAbove", Target + Up(0.7f)), LandAll()}},
    {Artifact_광대의동전, {OneShot("ClownCoin", VictimsSide + Up(3.5f)), Wait(2), LandAll()}},
    {Artifact_미니초신성,
     {OneShot("Charge_Supernova", Enemies + Up(0.7f)), Wait(2.2f), OneShot("Impact_Supernova", Enemies + Up(0.7f)),
      Land(), Shake(), Wait(0.5f)}},
    {Artifact_청동향로, {Wait(1), Land()}}, // the hero coughs, see below
    {Artifact_환영나비, {OneShotOnTarget("ButterFly", Up(2.6f)), Land()}},
    {Artifact_먹물주머니, {OneShotOnTarget("SmokeBoom", {}), Land()}},
    {Artifact_망가진튜라늄코어, {OneShotOnTarget("TuraniumCore", Up(3.5f)), Wait(0.8f), Land(2)}},
    {Artifact_비수, {SlowTime(0.5f, 1.5f), OneShotOnTarget("Bisu", Up(0.7f))}},
    {Artifact_보석박힌사암_시작, {OneShot("ScreamCharge", Party + Up(3.5f)), Wait(0.5f), Land()}},
    {Artifact_보석박힌사암_미사일, {Bullet("MagicMissile", Party + Up(3.5f), Target + Up(0.7f)), Wait(0.3f), Land()}},
    {Artifact_명계를보는눈, {OneShotOnTarget("EyeOfUnderworld", Up(0.7f)), Land()}},
    {Artifact_세실문양, {OneShot("Sesil", Victims + Up(0.7f)), Wait(0.42f), Land()}},
    {Artifact_캣시데들리, {SlowTime(0.2f, 0.5f), OneShotOnTarget("Katsee_Deadly", {}), Land(2)}},
    {Artifact_캣시오오라, {StreamOnTarget("Katsee_Aura"), Land()}},
    {Artifact_예정된죽음,
     {OneShot("IntendedDeath", Enemies + Up(1)), Wait(3), OneShot("Impact_Supernova", Enemies + Up(1)), Land(),
      Wait(0.5f)}},
    {Artifact_조개껍데기, {OneShot("ShellDefense", TargetsBlock), Wait(0.33f), Land(), Wait(0.2f)}},
    {Artifact_분노의쌍도끼_영원한흉터, {OneShotOnTarget("Scar", Up(0.7f))}},
};

// The archer of the skull key comes with its first shot, and stays at the edge of the field.
engine::Routine SkullArcherShoots(Ref<Showing> showing)
{
	// The showing comes by value, so that the routine's own Ref keeps it alive through the waits,
	// after the caller has let go of its own. The place refers to a static that CombatField fills,
	// and it is tested again after a wait because the field may have gone meanwhile.
	engine::Weak<engine::Object> &place = Master_Combat::CombatInstance::_skullKeyPos;
	// Fixed before the waits: arrow and hit go to this spot even if the target moves or falls
	// meanwhile.
	const auto target = PlaceOf(Target + Up(0.7f), *showing->action);
	if(!place || !target)
		co_return;
	// No children means that the archer hasn't come yet. Its first shot takes 0.8 + 0.4 + 0.1 +
	// 0.3 = 1.6 seconds, the later ones 0.8.
	if(place->Children().empty()) {
		engine::Instantiate("Character/Special/SkullKeyArcher", place.Get())
		    .GetBelow<engine::Animator>()
		    ->Play("Appear");
		co_await engine::Seconds(0.8f);
	}
	if(place)
		place->GetBelow<engine::Animator>()->SetTrigger("Attack");
	co_await engine::Seconds(0.4f);
	if(place)
		VfxPool::LoadBulletVfx("Feline_Arrow", place->Position() + engine::Vec2{0.5f, 0.6f}, *target);
	co_await engine::Seconds(0.1f);
	if(Vfx_OneShot *hit = VfxPool::LoadOneShotVfx("ArrowHit", *target))
		hit->GetObject().SetRotation(-7); // from above
	// Not bound to the place: the hits land even when the archer vanished during the waits.
	showing->LandAll();
	co_await engine::Seconds(0.3f);
}

const Steps *StepsFor(const ActiveEntity &action)
{
	// Just one table is searched, that of the first subject found. An item without a row gives
	// null even if an artifact is set as well.
	if(action.주체소모품) {
		for(const ItemRow &row : items)
			if(std::ranges::find(row.types, action.type) != row.types.end())
				return &row.steps;
	} else if(action.주체유물) {
		for(const ArtifactRow &row : artifacts)
			if(row.type == action.type)
				return &row.steps;
	} else if(action.주체효과) {
		for(const EffectRow &row : effects)
			if(row.id == action.주체효과->id() && (row.type == Empty || row.type == action.type))
				return &row.steps;
	}
	return nullptr;
}

}

// Chooses one way of showing the action, in a fixed order: a drone that acts for it, the archer, a
// row of steps, the words of 노예. The first that fits shuts out the rest, so a drone is used even
// where a row exists. The callbacks and the archer's routine hold a Ref to the showing; if nothing
// fits, the local Ref goes as the function returns.
void VfxPool::ShowVfxAsSubject(ActiveEntity *action, std::function<void()> onEvent, std::function<void()> onEnd)
{
	const Ref<Showing> showing = new Showing(action, std::move(onEvent), std::move(onEnd));
	// An action that has an item as well isn't announced as an artifact's, which matches StepsFor,
	// where the item comes first too.
	if(action->주체유물 && !action->주체소모품)
		Global_UIEventSystem::Call_UIEvent(UIEventID::Global_On유물효과발동, action->주체유물.get());
	// Opens beside the steps, whose row just waits and lands. This Ref lives until the call
	// returns, so a listener that needs the dialog longer must keep its own.
	if(action->type == Artifact_청동향로)
		Global_UIEventSystem::Call_UIEvent(
		    UIEventID::Combat_ShowSimpleDialog,
		    Ref<Data_Dialog>(new Data_Dialog(action->대상캐릭터(), "SDIALOG_ARTIFACT_4014")).get());
	// The figure plays at its own pace: its event lands the hits, its end closes the showing.
	if(Graphic_Character *drone = Graphic_Character::DroneOf(*action))
		drone->PlayAsSubject(
		    action, [showing] { showing->Land(); }, [showing] { showing->End(); });
	else if(action->type == Artifact_해골열쇠)
		Global_AsyncDelegate::StartRoutineDelegate(SkullArcherShoots(showing));
	else if(const Steps *steps = StepsFor(*action))
		PlaySteps(*steps, showing);
	else if(action->주체효과 && action->주체효과->id() == EffectID::노예 && action->대상캐릭터())
		// Whoever makes up their mind to run says so first.
		Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_ShowDialogChain,
		                                   Global_DialogueLoader::LoadDialog_노예_도망결심(action->대상캐릭터()),
		                                   [showing] { showing->End(); });
}

// How the work of items, artifacts and effects is shown, which no figure does. What has no row here is over at once.
#include "core/ui_event_id.h"
#include "effects/effect.h"
#include "presentation/effects/vfx_pool.h"
#include "presentation/showing.h"
#include "story/dialogue_loader.h"

#include <algorithm>

using namespace show;
using enum ActiveEntityType;

namespace {

struct ItemRow {
	std::vector<ActiveEntityType> types;
	Steps steps;
};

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

struct EffectRow {
	EffectID id;
	ActiveEntityType type; // Empty is for all
	Steps steps;
};

Steps Burst(const char *effect) { return {OneShot(effect, Target + Up(0.7f)), Land(), Wait(0.3f)}; }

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

const Steps *StepsFor(const ActiveEntity &action)
{
	if(action.주체소모품) {
		for(const ItemRow &row : items)
			if(std::ranges::find(row.types, action.type) != row.types.end())
				return &row.steps;
	} else if(action.주체효과 && !action.주체유물) {
		for(const EffectRow &row : effects)
			if(row.id == action.주체효과->id() && (row.type == Empty || row.type == action.type))
				return &row.steps;
	}
	return nullptr;
}

}

void VfxPool::ShowVfxAsSubject(ActiveEntity *action, std::function<void()> onEvent, std::function<void()> onEnd)
{
	const Ref<Showing> showing = new Showing(action, std::move(onEvent), std::move(onEnd));
	if(action->주체유물 && !action->주체소모품)
		Global_UIEventSystem::Call_UIEvent(UIEventID::Global_On유물효과발동, action->주체유물.get());
	if(const Steps *steps = StepsFor(*action))
		PlaySteps(*steps, showing);
	else if(action->주체효과 && action->주체효과->id() == EffectID::노예 && action->대상캐릭터())
		// Whoever makes up their mind to run says so first.
		Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_ShowDialogChain,
		                                   Global_DialogueLoader::LoadDialog_노예_도망결심(action->대상캐릭터()),
		                                   [showing] { showing->End(); });
}

// Items that do more than change somebody's numbers: they sell, flee, call, copy.
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/environment.h"
#include "campaign/skill_tree.h"
#include "campaign/world.h"
#include "characters/character_factory.h"
#include "characters/figure.h"
#include "characters/playback.h"
#include "core/constants.h"
#include "core/ids/artifact_id.h"
#include "core/ids/character_id.h"
#include "core/ids/one_shot_vfx_type.h"
#include "core/ids/seed_type.h"
#include "core/ids/tile_type.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "items/words.h"
#include "run/combat_set.h"
#include "run/rest.h"

using Combat = CombatSelectConstraint;
using World = WorldSelectConstraint;
using Party = Global_CampaignData::캐릭터;
using Bag = Global_CampaignData::소모품;
using Dice = Global_CampaignData::월드::주사위;
using UI = Global_UIEventSystem;

static World Nobody(Consumable &) { return World::None(); }
static Combat AtOnce(Consumable &) { return Combat::AllOurSide_AlwaysImmdeiate(); }

// --- dice, gold, a way out, time

// Not where no die leads anywhere.
static std::string_view WhereItCanRoll(const Consumable &)
{
	// Three things stand in the way: a die already chosen, a change of class that is waiting, and
	// a boss that has to be fought. One of them is enough to refuse.
	const bool isOfUse = Dice::현재상태 != Dice::상태::선택후 && !Global_CampaignData::스킬트리::플레이어전직가능() &&
	                     !Global_CampaignData::월드::needToBossBattle();
	return isOfUse ? "" : CONSTKEY::MSG_소모품사용불가;
}
// Just raises the event; the dice are rolled by whoever listens to it.
static void RollAnew(Consumable &, Who *) { UI::Call_UIEvent(UIEventID::World_RollDiceUI_All); }

static int SellTheBag(const Consumable &self)
{
	int sold = 0;
	// Empty places are skipped, and so is the potion being drunk: it is neither removed nor paid
	// for here.
	for(Consumable *item : Bag::consumableList())
		if(item && item != &self) {
			Bag::소모품제거(item);
			++sold;
		}
	// One price for each item, whatever it was: three sold at 20 bring 60, and an empty bag brings
	// 0.
	return sold * self.Scaled(0);
}
static void SellOnTheWay(Consumable &self, Who *) { Global_CampaignData::유물::금화::Add(SellTheBag(self)); }
static void Sell(Consumable &self, Target &target)
{
	// The items leave the bag at once, while the gold travels with the entity and comes when that
	// is applied. On the way there is no entity, so the gold is added directly.
	const int gold = SellTheBag(self);
	self.Act(target.singleTarget)->Add커스텀데이터(DataEntity::금화수치변동(gold))->ApplyDataAndGraphic();
}

static std::string_view FromAnOrdinaryFight(const Consumable &)
{
	const Data_CombatSet *fight = Global_CampaignData::월드::currentCombatSet();
	// Also guards the lines below, which read the tile from the fight and need one to be there.
	if(IsCombatEnd() || !fight)
		return CONSTKEY::MSG_전투중에만사용가능;
	// Random events are named apart because the test for elites and bosses doesn't speak for them.
	const bool isOrdinary = !IsEliteOrBoss(fight->tileType) && fight->tileType != TileType::RandomEvent;
	return isOrdinary ? "" : CONSTKEY::MSG_현재전투에서사용불가;
}
static void Escape(Consumable &self, Target &)
{
	Master_Combat::GlobalCommand::SetForceCombatEnd(false);
	self.Act(PlayerCharacter())->Add추상이벤트()->ApplyDataAndGraphic();
}

static void RestSooner(Consumable &self, Who *)
{
	// The wait is shortened by the difference, and then value 0 passes as real time. With values 2
	// and 8, 6 are taken off and 2 are spent, 8 in all.
	Global_CampaignData::환경::휴식쿨감소(self.Value(1) - self.Value(0));
	Global_CampaignData::환경::SpendTimeWithEvent(self.Value(0));
}

// --- angels

static std::string_view WithRoomInTheParty(const Consumable &)
{
	return Party::HasEmptyAllySlot() ? "" : CONSTKEY::MSG_동료칸부족;
}
static void Befriend(Who *angel)
{
	// The cast is unchecked, so this may be given nobody but an ally. Affection is raised three
	// times before the angel joins.
	for(int step = 0; step < 3; ++step)
		static_cast<Data_AllyCharacter &>(*angel).Add친밀도();
	Party::TryAddNewAlly(angel, nullptr, true);
}
// The angel, the gate and the arrival are template arguments because the lambdas in the row
// capture nothing; as ordinary arguments they couldn't be used inside them.
template <CharacterID angel, OneShotVfxType gate, ActiveEntityType arrival>
static constexpr ConsumableRow Call(ConsumableID id)
{
	return {
	    .id = id,
	    .onWorld = [](Consumable &, Who *) { Befriend(Global_CharacterDataGenerator::GetCharacterData(angel).get()); },
	    .onCombat =
	        [](Consumable &, Target &target) {
		        // The aim picks an empty place, so there is no single target; index and position
		        // say where the angel goes. Befriend is handed along so that the newcomer joins by
		        // the same steps as on the way.
		        const Ref<Who> newcomer = Master_Combat::GlobalCommand::CreateNewCharacterAt(
		            target.targetSide, angel, target.targetIndex, Befriend, true);
		        // Without a newcomer there is neither a gate nor an arrival.
		        if(!newcomer)
			        return;
		        Global_VfxPool::Instance->LoadOneShotVfx(gate, target.targetPosition->pos());
		        // The arrival waits until the gate has had its time. The reference is captured by
		        // value, as this function is long over when the delay ends.
		        Global_AsyncDelegate::InvokeDelay(
		            [newcomer] {
			            Who *who = newcomer.get();
			            Then(who, who)
			                ->Add추상이벤트()
			                ->AddSubEntity(Shows(arrival, who), 0)
			                ->AddSubEntity(Then(who, who)->Add효과부여(EffectID::맹우, 1), 0)
			                ->ApplyDataAndGraphic();
		            },
		            1.33f);
	        },
	    .aimOnWorld = Nobody,
	    .aimInCombat = [](Consumable &) { return Combat::SingleOurSideEmptyPlace(); },
	    .refusal = WithRoomInTheParty};
}

// --- more of the same, and what somebody left behind

static std::vector<Consumable *> WhatCanBeCopied()
{
	std::vector<Consumable *> items = Bag::availableConsumableList();
	// The cookie bears this mark itself, so one cookie never copies another.
	std::erase_if(items, [](const Consumable *item) { return item->Has(ConsumableProperty::UnCopyable); });
	return items;
}
static std::string_view WithSomethingToCopy(const Consumable &)
{
	return WhatCanBeCopied().empty() ? CONSTKEY::MSG_타겟없음 : "";
}
static std::optional<ConsumableID> Copy()
{
	// The list is made again here, though the refusal has asked before: what matters is the bag at
	// the moment of use. An empty one gives nothing instead of a pick from no items.
	const std::vector<Consumable *> items = WhatCanBeCopied();
	if(items.empty())
		return {};
	return Global_Random::GetRandom(SeedType::별모양쿠키)->Pick(items)->id();
}

static void OpenTheRelic(Consumable &)
{
	using Relics = Global_CampaignData::유물;
	std::vector<ArtifactID> relics;
	// Walks the numbers from the first relic to the last, both included, so each number between
	// them has to be a relic that may be found. Those already owned are left out.
	for(int id = static_cast<int>(ArtifactID::강도의나이프); id <= static_cast<int>(ArtifactID::유랑배낭); ++id)
		if(!Relics::Has유물(static_cast<ArtifactID>(id)))
			relics.push_back(static_cast<ArtifactID>(id));
	// With every relic of the range owned, this step is skipped and the can below is all there is.
	if(!relics.empty())
		Relics::AddNew유물(Global_Random::CreateInstance()->Pick(relics), Arrival::Seen);
	Bag::TryAdd소모품(ConsumableID::현대식통조림, nullptr, Arrival::Seen);
}

// --- a longer rest

static std::string_view AtTheFire(const Consumable &)
{
	return Resting::IsAtCamp() ? "" : CONSTKEY::MSG_소모품사용불가;
}
static void PutUpTheTent(Consumable &, Target &)
{
	// The points count even when the hero has no figure; the check below is just for the effect.
	Resting::Now()->AddPoints(2);
	if(const Figure *hero = PlayerCharacter()->graphic.Get())
		Global_VfxPool::Instance->LoadOneShotVfx(OneShotVfxType::DefensiveBuff, hero->GetObject().Position());
}

// Rows with both onWorld and onCombat work in either place and need an aim for each. The tent has
// its aim for combat, but its refusal keeps it to the camp.
static const ConsumableRow rows[] = {
    {.id = ConsumableID::캠핑키트, .onCombat = PutUpTheTent, .aimInCombat = AtOnce, .refusal = AtTheFire},
    {.id = ConsumableID::주사위포션,
     .properties = ConsumableProperty::Potion,
     .onWorld = RollAnew,
     .aimOnWorld = Nobody,
     .refusal = WhereItCanRoll},
    {.id = ConsumableID::판매포션,
     .properties = ConsumableProperty::Potion,
     .onWorld = SellOnTheWay,
     .onCombat = Sell,
     .aimOnWorld = Nobody,
     .aimInCombat = AtOnce},
    {.id = ConsumableID::탈출포션,
     .properties = ConsumableProperty::Potion,
     .onCombat = Escape,
     .aimInCombat = [](Consumable &) { return Combat::AllOurSide(); },
     .refusal = FromAnOrdinaryFight},
    {.id = ConsumableID::휴식포션,
     .properties = ConsumableProperty::Potion,
     .onWorld = RestSooner,
     .aimOnWorld = Nobody},
    Call<CharacterID::ArchAngel, OneShotVfxType::Paladin_AngelGate, ActiveEntityType::ArchAngel_소환완료>(
        ConsumableID::신성한촛대),
    Call<CharacterID::ChaosAngel, OneShotVfxType::Paladin_ChaosGate, ActiveEntityType::ChaosAngel_소환완료>(
        ConsumableID::다크스톤),
    {.id = ConsumableID::별모양쿠키,
     .properties = ConsumableProperty::UnCopyable,
     .onWorld =
         [](Consumable &, Who *) {
	         // Copy may come back with nothing, so it is asked before it is used.
	         if(const auto item = Copy())
		         Bag::TryAdd소모품(*item, nullptr, Arrival::Seen);
         },
     .onCombat =
         [](Consumable &self, Target &target) {
	         // In a fight the copy is handed over by the entity, not put into the bag directly as
	         // above.
	         if(const auto item = Copy())
		         self.Act(target.singleTarget)->Add커스텀데이터(DataEntity::소모품획득(*item))->ApplyDataAndGraphic();
         },
     .aimOnWorld = Nobody,
     .aimInCombat = AtOnce,
     .refusal = WithSomethingToCopy},
    {.id = ConsumableID::모험가의유품,
     .onWorld = [](Consumable &self, Who *) { OpenTheRelic(self); },
     .onCombat =
         [](Consumable &self, Target &) {
	         // Relic and can are given right here; the entity applied after it carries nothing of
	         // them.
	         OpenTheRelic(self);
	         ActiveEntity::Create()->ApplyDataAndGraphic();
         },
     .aimOnWorld = Nobody,
     .aimInCombat = [](Consumable &) { return Combat::SingleSelf(); }},
};
// Stands last so that the rows, with those made by Call, are ready when it takes them.
static const Members<ConsumableRow> added(rows);

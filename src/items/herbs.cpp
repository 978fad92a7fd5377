// Herbs, snacks and pouches: whatever else a traveller puts into the bag.
#include "campaign/artifacts.h"
#include "core/constants.h"
#include "core/scene_manager.h"
#include "items/words.h"
#include "run/reward_generator.h"

using Combat = CombatSelectConstraint;
using World = WorldSelectConstraint;
using Party = Global_CampaignData::캐릭터;

// Gives the message just while the current scene is a combat that has not ended; on the map, or
// once the fight is won or lost, the text is empty. The rows that use it can therefore aim at the
// whole party without asking whose turn it is.
static std::string_view AfterAFight(const Consumable &) // nobody chews herbs in the thick of it
{
	return Global_SceneManager::CurrentScene() == SceneType::Combat && !IsCombatEnd() ? CONSTKEY::MSG_전투중사용불가
	                                                                                  : "";
}
// The end of the fight is asked at each call, so the same row offers one of our side once it is
// over and the one whose turn it is before that.
static Combat WhoeverHasTheTurn(Consumable &)
{
	return IsCombatEnd() ? Combat::SingleOurSideAvailable() : Combat::SingleSelf();
}

// --- herbs

static void EatHerbOnTheWay(Consumable &self, Who *eater)
{
	// The table numbers are used in reverse: the second is the lasting growth, the first the
	// healing. Growth comes first, so the healing meets the stat already raised.
	Grow(*eater, Stat::생명력, self.Value(1));
	eater->ApplyWorld회복(self.Value(0));
}
static void EatHerb(Consumable &self, Target &target)
{
	Grow(*target.singleTarget, Stat::생명력, self.Value(1));
	self.Act(target.singleTarget)->Add회복(self.Value(0))->ApplyDataAndGraphic();
}
static constexpr ConsumableRow Herb(ConsumableID id)
{
	// The lambdas capture nothing and so can become plain function pointers, which lets the row be
	// built as a constant.
	return {.id = id,
	        .onWorld = EatHerbOnTheWay,
	        .onCombat = EatHerb,
	        .aimOnWorld = [](Consumable &) { return World::AnyAlly(); },
	        .aimInCombat = [](Consumable &) { return Combat::SingleOurSideAvailable(); },
	        .refusal = AfterAFight};
}

// One table number feeds both stats: a value of 2 means 2 attack and 2 defence. It takes Value and
// not Scaled, so what strengthens potions leaves it alone.
static void GrowByMushroom(const Consumable &self, Who &eater)
{
	Grow(eater, Stat::공격력, self.Value(0));
	Grow(eater, Stat::방어력, self.Value(0));
}
static void EatMushroomOnTheWay(Consumable &self, Who *eater)
{
	GrowByMushroom(self, *eater);
	Party::RestoreStamina(self.Value(1));
}
static void EatMushroom(Consumable &self, Target &target)
{
	// Grow changes the lasting stats directly, while the effects below repeat the same amount
	// through the event chain. Stamina travels in that chain too, instead of going straight to the
	// party as on the map.
	GrowByMushroom(self, *target.singleTarget);
	self.Act(target.singleTarget)
	    ->Add효과부여(EffectID::공격력, self.Value(0))
	    ->Add효과부여(EffectID::방어력, self.Value(0))
	    ->Add커스텀데이터(DataEntity::기력변동(self.Value(1)))
	    ->ApplyDataAndGraphic();
}

// --- snacks

static void EatOnionOnTheWay(Consumable &self, Who *eater)
{
	eater->ApplyWorld회복(self.Value(0));
	Party::RestoreStamina(self.Value(1));
}
static void EatOnion(Consumable &self, Target &target)
{
	self.Act(target.singleTarget)
	    ->Add회복(self.Value(0))
	    ->Add커스텀데이터(DataEntity::기력변동(self.Value(1)))
	    ->ApplyDataAndGraphic();
}
// Both kinds of heat are taken off in one chain. The table number is action points here, but the
// strength of the immunity in CoolDownAndResist.
static void CoolDown(Consumable &self, Target &target)
{
	self.Act(target.singleTarget)
	    ->Add효과제거(EffectID::더위)
	    ->Add효과제거(EffectID::폭염)
	    ->AddAP변동(self.Value(0))
	    ->ApplyDataAndGraphic();
}
static void CoolDownAndResist(Consumable &self, Target &target)
{
	self.Act(target.singleTarget)
	    ->Add효과부여(EffectID::면역, self.Value(0))
	    ->Add효과제거(EffectID::더위)
	    ->Add효과제거(EffectID::폭염)
	    ->ApplyDataAndGraphic();
}
static void Scream(Consumable &self, Target &target)
{
	// The chosen target only tells which side is meant: each one available on that side gets its
	// own stun of 1. The nodes hang under one abstract event whose source is the mandragora, so a
	// single apply at the end covers them all.
	OnEach(self.Act(ActiveEntity::만드라고라, nullptr)->Add추상이벤트(), 0, GetSameSideAvailable(target.targetSide),
	       [&self](Who *who) { return self.Act(who)->Add효과부여(EffectID::혼절, 1); })
	    ->ApplyDataAndGraphic();
}

// --- pouches with a relic

template <Rarity rarity> static void Open(Consumable &)
{
	Global_CampaignData::유물::AddNew유물(Global_RewardGenerator::GetRandomArtifactID(rarity), Arrival::Seen);
}
// The rarity is a template argument because a lambda without captures could not use a function
// parameter. Nobody has to be chosen, and both handlers ignore whom they are given. There is no
// refusal, unlike in Herb.
template <Rarity rarity> static constexpr ConsumableRow Pouch(ConsumableID id)
{
	return {.id = id,
	        .onWorld = [](Consumable &self, Who *) { Open<rarity>(self); },
	        .onCombat = [](Consumable &self, Target &) { Open<rarity>(self); },
	        .aimOnWorld = [](Consumable &) { return World::None(); },
	        .aimInCombat = [](Consumable &) { return Combat::AllOurSide_AlwaysImmdeiate(); }};
}

static const ConsumableRow rows[] = {
    Herb(ConsumableID::약초),
    Herb(ConsumableID::희귀약초),
    {.id = ConsumableID::태고의버섯,
     .onWorld = EatMushroomOnTheWay,
     .onCombat = EatMushroom,
     .onGet = [](Consumable &) { Party::전역효과::Add효과(EffectID::Outer_Inv_태고의버섯, 1); }, // it soon rots
     .aimOnWorld = [](Consumable &) { return World::비약섭취가능(); },
     .aimInCombat =
         [](Consumable &) {
	         return IsCombatEnd() ? Combat::비약섭취가능Only_전투중아님() : Combat::비약섭취가능Only_전투중();
         },
     .refusal = AfterAFight},
    {.id = ConsumableID::겔로트담배,
     .onWorld = [](Consumable &, Who *smoker) { dynamic_cast<Data_AllyCharacter &>(*smoker).Add친밀도(); },
     .aimOnWorld = [](Consumable &) { return World::DrokanOnly(); },
     .aimInCombat = WhoeverHasTheTurn},
    {.id = ConsumableID::만드라고라, .onCombat = Scream, .aimInCombat = [](Consumable &) { return Combat::AnySide(); }},
    {.id = ConsumableID::아빠는우주해적, .onCombat = CoolDown, .aimInCombat = WhoeverHasTheTurn},
    {.id = ConsumableID::트로피칼토네이도, .onCombat = CoolDownAndResist, .aimInCombat = WhoeverHasTheTurn},
    {.id = ConsumableID::멍든양파,
     .onWorld = EatOnionOnTheWay,
     .onCombat = EatOnion,
     .aimOnWorld = [](Consumable &) { return World::AnyAlly(); },
     .aimInCombat = WhoeverHasTheTurn},
    Pouch<Rarity::Common>(ConsumableID::일반유물주머니),
    Pouch<Rarity::Uncommon>(ConsumableID::희귀유물주머니),
    Pouch<Rarity::Rare>(ConsumableID::레어유물주머니),
    {.id = ConsumableID::None, .refusal = [](const Consumable &) { return CONSTKEY::MSG_소모품없음; }},
};
// Nothing reads this object by name; constructing it hands the rows to Members, where they are
// looked up by id. It has to stand below the array.
static const Members<ConsumableRow> added(rows);

// Whatever is drunk. In a fight whoever has the turn drinks it; afterwards anybody of the party may.
// Nearly all of it grows with what strengthens potions.
#include "campaign/artifacts.h"
#include "campaign/skill_tree.h"
#include "items/words.h"

using Combat = CombatSelectConstraint;
using World = WorldSelectConstraint;

// Unlike the other drinks, these stay with the hero after the fight as well.
static Combat ByTheHero(Consumable &) { return IsCombatEnd() ? Combat::PlayerOnly() : Combat::PlayerSelfOnly(); }

// --- a taste of something

template <EffectID effect> static void Gives(Consumable &self, Target &target)
{
	// The effect is a template argument, so each instance has the plain signature that Drink
	// takes, and one body serves most of the rows.
	self.Act(target.singleTarget)->Add효과부여(effect, self.Scaled(0))->ApplyDataAndGraphic();
}
template <EffectID more, EffectID less> static void Trades(Consumable &self, Target &target)
{
	// The table holds the loss as a positive number and the sign is turned here: scaled values of
	// 6 and 3 give +6 and -3. Both are scaled, so stronger potions also cost more.
	self.Act(target.singleTarget)
	    ->Add효과부여(more, self.Scaled(0))
	    ->Add효과부여(less, -self.Scaled(1))
	    ->ApplyDataAndGraphic();
}

static void MakesGiant(Consumable &self, Target &target)
{
	self.Act(target.singleTarget)->Add효과부여(EffectID::거인, 1)->ApplyDataAndGraphic();
}
static void GivesAP(Consumable &self, Target &target)
{
	self.Act(target.singleTarget)->Add추상이벤트()->AddAP변동(self.Scaled(0))->ApplyDataAndGraphic();
}
static void OneLastStand(Consumable &self, Target &target)
{
	// Three readings of numbers stand side by side. Value(0) is the life that is set, not scaled;
	// Scale(1) scales the literal 1; Scaled(1) scales the second number of the table.
	self.Act(target.singleTarget)
	    ->Add생명력지정(self.Value(0))
	    ->Add효과부여(EffectID::상급강화, self.Scale(1))
	    ->AddAP변동(self.Scaled(1))
	    ->ApplyDataAndGraphic();
}
static void BurnsTheThroat(Consumable &self, Target &target)
{
	// The hangover goes to the party-wide effects at once and is not part of the chain that Gives
	// builds and applies afterwards.
	Global_CampaignData::캐릭터::전역효과::Add효과(EffectID::Outer_숙취, 1);
	Gives<EffectID::공격력>(self, target);
}

// --- healing

static void HealsOnWorld(Consumable &self, Who *drinker) { drinker->ApplyWorld회복(self.Scaled(0)); }
static void Heals(Consumable &self, Target &target)
{
	self.Act(target.singleTarget)->Add회복(self.Scaled(0))->ApplyDataAndGraphic();
}

// Takes away all that ails the drinker, and what its skills cost more by now.
static void Cleanse(const Node &drink, const Node &cleansing, Who *drinker)
{
	// The cleansing hangs below the drink, so one apply covers both and callers must not apply
	// either node themselves. The overload is reset directly on the drinker, outside the chain.
	drink->AddSubEntity(cleansing, 0)->ApplyDataAndGraphic();
	drinker->progress.ResetAllOverload();
}
static void Protects(Consumable &self, Target &target)
{
	Who *drinker = target.singleTarget;
	// What is removed is chosen by the predicate Is정화가능, not by a list of effects. The immunity is
	// the parent node and the removal its child.
	const Node cleansing = self.Act(drinker)->Add효과제거(Is정화가능);
	Cleanse(self.Act(drinker)->Add효과부여(EffectID::면역, self.Scaled(0)), cleansing, drinker);
}
// With 80 at most and 55 left this is 25, and at full life it is 0. It is not scaled, since it
// already closes the whole gap.
static int MissingHP(Who &who) { return who.최대생명력() - who.현재생명력; }
static void RestoresOnWorld(Consumable &, Who *drinker) { drinker->ApplyWorld회복(MissingHP(*drinker)); }
static void Restores(Consumable &self, Target &target)
{
	Who *drinker = target.singleTarget;
	// The missing life is worked out while the chain is built, before anything is applied. The
	// empty abstract event below gives the cleansing a parent. On the map there is healing alone,
	// without cleansing.
	const Node cleansing = self.Act(drinker)->Add효과제거(Is정화가능)->Add회복(MissingHP(*drinker));
	Cleanse(self.Act(drinker)->Add추상이벤트(), cleansing, drinker);
}

// --- skill points, stamina, gold

using SkillTree = Global_CampaignData::스킬트리;

static void GivesSPOnWorld(Consumable &self, Who *) { SkillTree::AddSkillPoint(self.Scaled(0)); }
static void GivesSP(Consumable &self, Target &target)
{
	// In a fight the points travel in the event chain, while on the map they are added directly.
	// Stamina and gold below follow the same pattern.
	self.Act(target.singleTarget)->Add커스텀데이터(DataEntity::SP변동(self.Scaled(0)))->ApplyDataAndGraphic();
}
static void RefreshesOnWorld(Consumable &self, Who *) { Global_CampaignData::캐릭터::RestoreStamina(self.Scaled(0)); }
static void Refreshes(Consumable &self, Target &target)
{
	self.Act(target.singleTarget)->Add커스텀데이터(DataEntity::기력변동(self.Scaled(0)))->ApplyDataAndGraphic();
}

// All skill points become gold.
static int TakeSkillPoints(const Consumable &self)
{
	// The points are read before they are removed, as nothing would be left to count afterwards.
	// With 3 points and a table value of 10, Scale gets 30. The call empties the points, so it may
	// be made just once for each drink.
	const int points = SkillTree::remainSkillPoint();
	SkillTree::RemoveSkillPoint(points);
	return self.Scale(self.Value(0) * points);
}
static void TurnsSPToGoldOnWorld(Consumable &self, Who *)
{
	Global_CampaignData::유물::금화::Add(TakeSkillPoints(self));
}
static void TurnsSPToGold(Consumable &self, Target &target)
{
	// The points are gone as soon as this line has run; the gold follows when the chain is
	// applied.
	const int gold = TakeSkillPoints(self);
	self.Act(target.singleTarget)->Add커스텀데이터(DataEntity::금화수치변동(gold))->ApplyDataAndGraphic();
}

// --- elixirs: something grows for good. The subtle ones take something else in return.

static Combat ByWhoeverGrows(Consumable &)
{
	return IsCombatEnd() ? Combat::비약섭취가능Only_전투중아님() : Combat::비약섭취가능Only_전투중();
}

// A price equal to the stat means that there is no price, which is what the default argument of
// the callers amounts to. With scaled values of 2 and 5, attack bought with life gives +2 attack
// and -5 life.
template <Stat stat, Stat price> static void GrowBy(Consumable &self, Who &drinker)
{
	Grow(drinker, stat, self.Scaled(0));
	if(price != stat)
		Grow(drinker, price, -self.Scaled(1));
}

template <Stat stat, Stat price = stat> static void GrowsOnWorld(Consumable &self, Who *drinker)
{
	// Growth comes first, because the steps below depend on the changed stat. Grown life is also
	// healed by the same amount, and life paid as a price calls for a refresh. Attack and defence
	// need nothing more here.
	GrowBy<stat, price>(self, *drinker);
	if(stat == Stat::생명력)
		drinker->ApplyWorld회복(self.Scaled(0));
	else if(price == Stat::생명력)
		drinker->WorldRefresh생명력();
}

// In a fight it is felt at once.
template <Stat stat, Stat price = stat> static void Grows(Consumable &self, Target &target)
{
	Who *drinker = target.singleTarget;
	GrowBy<stat, price>(self, *drinker);
	const Node drink = self.Act(drinker);
	// Life is healed by what has grown. Otherwise only attack is tested for and any other stat
	// counts as defence, so a new kind of elixir needs its own case here.
	if(stat == Stat::생명력)
		drink->Add회복(self.Scaled(0));
	else
		drink->Add효과부여(stat == Stat::공격력 ? EffectID::공격력 : EffectID::방어력, self.Scaled(0));
	// Only attack and life are followed up as prices, which covers the rows below. Defence as a
	// price would lower the lasting stat without being felt in the fight.
	if(stat != price && price == Stat::공격력)
		drink->Add효과부여(EffectID::공격력, -self.Scaled(1));
	drink->ApplyDataAndGraphic();
	// The refresh comes after the chain has been applied, so it works on the outcome of the whole
	// drink.
	if(stat != price && price == Stat::생명력)
		drinker->CombatRefresh생명력(true);
}

// --- the rows: in a fight, and on the map, where somebody or nobody is chosen for it

using OnWorld = void (*)(Consumable &self, Who *drinker);
using InCombat = void (*)(Consumable &self, Target &target);

// Without a map handler or an aim, such a row leaves those fields at their defaults. Two of the
// rows below pass nullptr, so onCombat can be empty as well.
static constexpr ConsumableRow Drink(ConsumableID id, InCombat inCombat)
{
	return {.id = id, .properties = ConsumableProperty::Potion, .onCombat = inCombat};
}
static constexpr ConsumableRow HealingDrink(ConsumableID id, OnWorld onWorld, InCombat inCombat)
{
	return {.id = id,
	        .properties = ConsumableProperty::Potion,
	        .onWorld = onWorld,
	        .onCombat = inCombat,
	        .aimOnWorld = [](Consumable &) { return World::AnyAlly(); }};
}
// On the map nobody is chosen, so a handler given here must not use its drinker; those in the
// table leave it unnamed. The stamina potions give no aim for the fight, and it stays null.
static constexpr ConsumableRow PartyDrink(ConsumableID id, OnWorld onWorld, InCombat inCombat,
                                          Combat (*aim)(Consumable &) = nullptr)
{
	return {.id = id,
	        .properties = ConsumableProperty::Potion,
	        .onWorld = onWorld,
	        .onCombat = inCombat,
	        .aimOnWorld = [](Consumable &) { return World::None(); },
	        .aimInCombat = aim};
}
// One pair of template arguments fills both handlers, so that map and fight cannot disagree about
// what grows and what is paid.
template <Stat stat, Stat price = stat> static constexpr ConsumableRow Elixir(ConsumableID id)
{
	return {.id = id,
	        .properties = ConsumableProperty::Potion,
	        .onWorld = GrowsOnWorld<stat, price>,
	        .onCombat = Grows<stat, price>,
	        .aimOnWorld = [](Consumable &) { return World::비약섭취가능(); },
	        .aimInCombat = ByWhoeverGrows};
}

using enum ConsumableID;
static const ConsumableRow rows[] = {
    Drink(행동력포션, GivesAP),
    Drink(공격력포션, Gives<EffectID::공격력>),
    Drink(방어력포션, Gives<EffectID::방어력>),
    Drink(반격포션, Gives<EffectID::반격>),
    Drink(광포화포션, Gives<EffectID::광포화>),
    Drink(철갑포션, Gives<EffectID::철갑>),
    Drink(재생포션, Gives<EffectID::재생>),
    Drink(면역포션, Protects),
    Drink(활력포션, Gives<EffectID::활력>),
    Drink(흡혈포션, Gives<EffectID::흡혈>),
    Drink(오뚜기포션, nullptr),
    Drink(투명포션, nullptr),
    Drink(최후의포션, OneLastStand),
    Drink(거인화포션, MakesGiant),
    Drink(무적포션, Gives<EffectID::무적>),
    Drink(보드카한잔, BurnsTheThroat),
    Drink(미묘한공격력포션, Trades<EffectID::공격력, EffectID::방어력>),
    Drink(미묘한방어력포션, Trades<EffectID::방어력, EffectID::공격력>),
    Drink(마나포션, Gives<EffectID::마나>),

    HealingDrink(생명력포션, HealsOnWorld, Heals),
    HealingDrink(요정의눈물, RestoresOnWorld, Restores),
    PartyDrink(스킬포션, GivesSPOnWorld, GivesSP, ByTheHero),
    PartyDrink(대용량스킬포션, GivesSPOnWorld, GivesSP, ByTheHero),
    PartyDrink(엘릭서, TurnsSPToGoldOnWorld, TurnsSPToGold, ByTheHero),
    PartyDrink(소형기력포션, RefreshesOnWorld, Refreshes),
    PartyDrink(중형기력포션, RefreshesOnWorld, Refreshes),

    Elixir<Stat::공격력>(공격의비약),
    Elixir<Stat::방어력>(방어의비약),
    Elixir<Stat::생명력>(생명의비약),
    Elixir<Stat::공격력, Stat::생명력>(미묘한공격의비약),
    Elixir<Stat::생명력, Stat::공격력>(미묘한생명의비약),
    Elixir<Stat::방어력, Stat::공격력>(미묘한방어의비약),
};
// Being static, this name and that of the array don't clash with the same names in herbs.cpp.
static const Members<ConsumableRow> added(rows);

// The companions: who they are, and how they fight when they stand against the party.
#include "characters/ally_character.h"
#include "characters/words.h"
#include "core/ids/skill_id.h"

using enum SkillID;

// A chance in a hundred, drawn from the companion's own stream: only when it comes to it.
static bool Chance(Who &self, int percent) { return self.랜덤_행동->Next(0, 100) < percent; }
// The count takes in the companion itself while it is available, so the rules below read 1 as
// fighting alone.
static int SideCount(const Who &self) { return AvailableCount(self.characterSide); }
// Both sides are cast before dividing, since whole numbers would give 0 for anyone below full
// health. 30 of 60 gives 0.5.
static float HealthLeft(const Who &self)
{
	return static_cast<float>(self.현재생명력) / static_cast<float>(self.최대생명력_Default);
}

// One decision after another while there are points left. A use that costs nothing ends the turn.
template <void (*decide)(Who &)> static void UntilSpent(Who &self)
{
	// Both conditions are asked again before each decision, because the last action may have
	// changed them. The cast is unchecked, so this template fits only rows whose character is a
	// Data_AllyCharacter.
	while(self.현재행동력 > 0 && static_cast<Data_AllyCharacter &>(self).IsAbleToAutoTurnPlay()) {
		const int before = self.현재행동력;
		decide(self);
		// This also ends the turn when decide returns without acting, as SlaveMerchant does when
		// it finds no target; otherwise the loop would never finish. Going from 3 points to 1
		// continues, from 3 to 3 stops.
		if(self.현재행동력 >= before)
			break;
	}
}

// --- Halfrin

static void HalfrinSlowHand(Who &self)
{
	// Opponents with 반격 are the preferred targets of the thrown dagger, the first in the list
	// before the others. A random opponent is taken only when there are none.
	const auto countering = GetSameSideAvailableWithCondition(
	    self.상대진영(), [](const Who &each) { return each.GetEffectValue(EffectID::반격) > 0; });
	const int stealth = self.GetEffectValue(EffectID::은밀), points = self.현재행동력;
	// The roll stands last, so nothing is drawn from the stream when stealth or points are
	// lacking. Moving it forward would shift every later roll of this companion. With a single
	// point left and a place other than 0, the choice always falls through to 독바르기.
	if(stealth > 2 && points > 1 && Chance(self, 70))
		self.HandleAction(Halfrin_단검던지기, countering.empty() ? self.GetSingleTarget_Random(true) : countering[0]);
	else if(self.characterOrder == 0)
		self.HandleAction(Halfrin_방어, &self);
	else if(points > 1 && (self.GetEffectValue(EffectID::독성) > 0 || Chance(self, 70) || SideCount(self) == 1))
		self.HandleAction(Halfrin_공격, self.GetSingleTarget_Auto());
	else
		self.HandleAction(Halfrin_독바르기, &self);
}

static void HalfrinThief(Who &self)
{
	const auto countering = [](const Who &each) { return each.GetEffectValue(EffectID::반격) > 0; };
	// The assassination waits until no available opponent has 반격. If one has it, the choice passes
	// to HalfrinSlowHand, whose dagger goes for exactly that opponent.
	if(self.GetEffectValue(EffectID::은밀) > 1 && self.현재행동력 > 1 &&
	   !HasAvailableWithCondition(self.상대진영(), countering))
		self.HandleAction(Halfrin_암살, self.GetSingleTarget_Lowest현재생명력());
	else
		HalfrinSlowHand(self);
}

// --- Drokan

static void DrokanAttackOrDefend(Who &self)
{
	const int side = SideCount(self);
	// Alone, it attacks with 2 points or more and defends with 1, without any roll. In company it
	// attacks three times in ten if the points allow; otherwise 도발 already in place gives an even
	// choice between defending and 인상찌푸리기, and without 도발 it is 인상찌푸리기.
	if(self.현재행동력 > 1 && (side == 1 || Chance(self, 30)))
		self.HandleAction(Drokan_공격, self.GetSingleTarget_Auto());
	else if(side < 2 || (self.GetEffectValue(EffectID::도발) > 0 && !Chance(self, 50)))
		self.HandleAction(Drokan_방어, &self);
	else
		self.HandleAction(Drokan_인상찌푸리기, &self);
}

static void DrokanServant(Who &self)
{
	// A running 화염 blocks the skin, so it isn't used again before that has worn off.
	if(self.GetEffectValue(EffectID::투지) >= 3 && self.GetEffectValue(EffectID::화염) <= 0 && Chance(self, 80))
		self.HandleAction(Drokan_마그마스킨, &self);
	else
		DrokanAttackOrDefend(self);
}

static void DrokanBlacksmith(Who &self)
{
	const int spirit = self.GetEffectValue(EffectID::투지);
	// A failed roll here still leaves the next branch open. In company, with 3 투지 and no 화염, that
	// makes 70% plates, 24% skin (0.3 * 0.8) and 6% the plain choice.
	if(spirit > 1 && SideCount(self) > 1 && Chance(self, 70))
		self.HandleAction(Drokan_철판덧대기, self.characterSide);
	else if(spirit > 2 && self.GetEffectValue(EffectID::화염) <= 0 && Chance(self, 80))
		self.HandleAction(Drokan_마그마스킨, &self);
	else
		DrokanAttackOrDefend(self);
}

static void DrokanMaster(Who &self)
{
	const bool hurt = static_cast<float>(self.현재생명력) < 0.7f * static_cast<float>(self.최대생명력_Default);
	// Being hurt makes the roll unnecessary: at 69 of 100 hit points 투혼 is certain, at 71 it comes
	// three times in ten. Either way it needs the granted effect and 2 points.
	if(self.GetEffectValue(EffectID::Inv_드로칸_투혼) > 0 && self.현재행동력 >= 2 && (hurt || Chance(self, 30)))
		self.HandleAction(Drokan_투혼, &self);
	else
		DrokanBlacksmith(self);
}

// --- Zheral

static void ZheralLayman(Who &self)
{
	// The negated part means "in company, and a roll of 20 succeeds". So it prays throughout the
	// first turn, whenever fewer than 2 points are left, and otherwise one time in five unless it
	// is alone.
	if(self.TurnCount() == 1 || !(SideCount(self) <= 1 || !Chance(self, 20)) || self.현재행동력 < 2)
		self.HandleAction(Zheral_피묻은기도, &self);
	else
		self.HandleAction(Chance(self, 40) ? Zheral_살점찢기 : Zheral_공격, self.GetSingleTarget_MostFront());
}

static void ZheralPriest(Who &self)
{
	Who *front = self.GetSingleTarget_MostFront();
	// The null test has to come before the next branch, which reads the effects of front. Only a
	// front that already has 무방비 is torn at, and with less than 2 points it prays instead.
	if(self.TurnCount() == 1 || !front)
		self.HandleAction(Zheral_피묻은기도, &self);
	else if(front->GetEffectValue(EffectID::무방비) <= 0)
		self.HandleAction(Zheral_산제물선포, front);
	else if((SideCount(self) <= 1 || !Chance(self, 10)) && self.현재행동력 >= 2)
		self.HandleAction(Zheral_살점찢기, front);
	else
		self.HandleAction(Zheral_피묻은기도, &self);
}

// --- slave hunters

static void StunOrHitTheFront(Who &self)
{
	// The front is used without a null test. Both callers come here only after their search for
	// the weakest opponent found somebody, and with more than 1 point; a new caller has to ensure
	// the same.
	Who *front = self.GetSingleTarget_MostFront();
	self.HandleAction(front->GetEffectValue(EffectID::기절) > 0 ? Slave_공격 : Slave_기절시키기, front);
}

static void SlaveChaser(Who &self)
{
	if(self.현재행동력 >= 2 && Chance(self, 50))
		return self.HandleAction(Slave_공격, self.GetSingleTarget_Auto());
	Who *weakest = self.GetSingleTarget_Lowest최대생명력();
	// An opponent at place 0 needs no pulling forward, so the front is struck instead. With a
	// single point left the chain is used even then.
	if(weakest && weakest->characterOrder == 0 && self.현재행동력 > 1)
		StunOrHitTheFront(self);
	else
		self.HandleAction(Slave_사슬당기기, weakest);
}

static void SlaveMerchant(Who &self)
{
	Who *weakest = self.GetSingleTarget_Lowest최대생명력();
	// Nothing is spent here, which UntilSpent takes as the end of the turn.
	if(!weakest)
		return;
	// 도발 rules out only this early choice. The last branch names the target again regardless, when
	// it stands at place 0 and 1 point is left.
	if(weakest->GetEffectValue(EffectID::도발) <= 0 && Chance(self, 30))
		self.HandleAction(Slave_목표지목, weakest);
	else if(self.현재행동력 >= 2 && Chance(self, 50))
		self.HandleAction(Slave_공격, self.GetSingleTarget_Auto());
	else if(weakest->characterOrder != 0)
		self.HandleAction(Slave_사슬당기기, weakest);
	else if(self.현재행동력 > 1)
		StunOrHitTheFront(self);
	else
		self.HandleAction(Slave_목표지목, weakest);
}

static void SlaveMaster(Who &self)
{
	const auto isHound = [](const Who &each) { return each.characterID() == CharacterID::Hound; };
	// One hound at a time: while one is available the place is -1, the same as for a side without
	// room, and the choice passes to SlaveMerchant.
	const int place = HasAvailableWithCondition(self.characterSide, isHound) ? -1 : GetEmptyPlace(self.characterSide);
	if(place >= 0 && self.현재행동력 >= 2 && self.GetEffectValue(EffectID::Inv_사냥개풀기) >= 1)
		self.HandleAction(Slave_사냥개풀기, self.characterSide, place);
	else
		SlaveMerchant(self);
}

// --- elves: one decision a turn

static Who *FirstWounded(const Characters &side)
{
	// The first in the order of the side is returned, not the worst off: with 40% before 10%, the
	// 40% one is healed. Exactly half does not count as wounded.
	for(Who *each : side)
		if(HealthLeft(*each) < 0.5f)
			return each;
	return nullptr;
}

static void ElfWanderer(Who &self)
{
	if(self.현재행동력 < 2)
		return self.HandleAction_Stay();
	const auto side = GetSameSideAvailable(self.characterSide);
	// Alone, the elf never heals: up to 1 인내 it attacks, above that it protects itself.
	if(side.size() == 1 && self.GetEffectValue(EffectID::인내) <= 1)
		self.HandleAction(Elf_공격, self.GetSingleTarget_Auto());
	else if(side.size() == 1)
		self.HandleAction(Elf_자연의보호, &self);
	else if(Who *wounded = FirstWounded(side))
		self.HandleAction(Elf_치유의손길, wounded);
	else if(Chance(self, 50))
		self.HandleAction(Elf_자연의보호, side[0]);
	else
		self.HandleAction_Stay();
}

static void ElfHealOrRage(Who &self)
{
	const auto side = GetSameSideAvailable(self.characterSide);
	// Null when alone, which leads on to the rage. Alone, that takes less than 70% health or an
	// even roll; in company it takes 2 인내 and no roll.
	Who *wounded = side.size() > 1 ? FirstWounded(side) : nullptr;
	if(wounded)
		self.HandleAction(Elf_치유의손길, wounded);
	else if(side.size() == 1 ? HealthLeft(self) < 0.7f || Chance(self, 50) : self.GetEffectValue(EffectID::인내) >= 2)
		self.HandleAction(Elf_바람의격노, self.상대진영());
	else if(side.size() > 1 && Chance(self, 50))
		self.HandleAction(Elf_자연의보호, side[0]);
	else
		self.HandleAction_Stay();
}

static void ElfPilgrim(Who &self)
{
	if(self.현재행동력 < 3)
		self.HandleAction_Stay();
	else
		ElfHealOrRage(self);
}

static void ElfElder(Who &self)
{
	const int patience = self.GetEffectValue(EffectID::인내);
	// A side of three changes the plan. With 2 or 3 인내 the elder stays, even if somebody is
	// wounded; from 4 to 7 it uses 한계돌파, and from 8 on the rage. With fewer at its side, 4 is
	// already enough for the rage.
	const bool full = SideCount(self) == 3;
	if(self.현재행동력 < 2)
		self.HandleAction_Stay();
	else if(patience >= 4 && patience < 8 && full)
		self.HandleAction(Elf_한계돌파, &self);
	else if(patience >= 4)
		self.HandleAction(Elf_바람의격노, self.상대진영());
	else if(patience >= 2 && full)
		self.HandleAction_Stay();
	else
		ElfHealOrRage(self);
}

// --- Feline: one decision a turn; each rank knows one trick more than the one below

template <int rank> static void Feline(Who &self)
{
	const int arrows = self.GetEffectValue(EffectID::화살);
	// One arrow for each available opponent is required: 3 against 3 will do, 2 against 3 will
	// not.
	if(arrows >= AvailableCount(self.상대진영()) && Chance(self, 30))
		return self.HandleAction(Feline_멀티샷, self.상대진영());
	if(rank >= 2) {
		const auto armoured = GetSameSideAvailableWithCondition(self.상대진영(), [](const Who &each) {
			return each.현재방어도 >= 1 || each.GetEffectValue(EffectID::철갑) > 0;
		});
		if(!armoured.empty()) {
			// The pick is made before the arrows are counted and the chance is rolled. Moving it
			// below them would change how often 랜덤_타겟팅 is used, and so the later targets.
			Who *target = self.랜덤_타겟팅->Pick(armoured);
			if(arrows > 1 && Chance(self, 30))
				return self.HandleAction(Feline_파쇄살, target);
		}
	}
	if(rank >= 3 && arrows > 1 && Chance(self, 50))
		return self.HandleAction(Feline_숨통끊기, self.GetSingleTarget_Lowest현재생명력());
	if(arrows > 0)
		return self.HandleAction(Feline_공격, self.GetSingleTarget_Auto());
	// Reached without arrows. No UntilSpent repeats this turn, so the second reload has to be
	// asked for here.
	self.HandleAction(Feline_전술재장전, &self);
	self.HandleAction(Feline_전술재장전, &self);
}

// --- who they are

static CharacterRow Companion(CharacterID id, SpeciesID species, CompanionTraits traits, std::optional<EffectID> cost,
                              CharacterRow::Rule turn, std::vector<EffectGrant> atStart = {})
{
	// Designated initializers must keep the order in which CharacterRow declares its members.
	return {.id = id,
	        .species = species,
	        .cost = cost,
	        .atStart = std::move(atStart),
	        .actionPoints = 3,
	        .luck = true,
	        .playedByUser = true,
	        .turn = turn,
	        .companion = traits};
}

constexpr CompanionTraits angel{.countsAsCompanion = false, .tierValue = 3};

// Some ranks share the decisions of the one below, as the shadow does with the thief. The beggar
// is written out without Companion, and so gets none of the values that it fills in.
static const CharacterRow rows[] = {
    Companion(CharacterID::Halfrin_SlowHand, SpeciesID::Halfrin, {}, EffectID::은밀, UntilSpent<HalfrinSlowHand>),
    Companion(CharacterID::Halfrin_Theif, SpeciesID::Halfrin, {}, EffectID::은밀, UntilSpent<HalfrinThief>),
    Companion(CharacterID::Halfrin_Shadow, SpeciesID::Halfrin, {}, EffectID::은밀, UntilSpent<HalfrinThief>),
    Companion(CharacterID::Elf_Wanderer, SpeciesID::Elf, {}, EffectID::인내, ElfWanderer),
    Companion(CharacterID::Elf_Pilgrim, SpeciesID::Elf, {}, EffectID::인내, ElfPilgrim),
    Companion(CharacterID::Elf_Elder, SpeciesID::Elf, {}, EffectID::인내, ElfElder),
    Companion(CharacterID::Drokan_Servant, SpeciesID::Drokan, {}, EffectID::투지, UntilSpent<DrokanServant>,
              {{EffectID::Inv_기합}}),
    Companion(CharacterID::Drokan_Blacksmith, SpeciesID::Drokan, {}, EffectID::투지, UntilSpent<DrokanBlacksmith>,
              {{EffectID::Inv_기합}}),
    Companion(CharacterID::Drokan_Master, SpeciesID::Drokan, {}, EffectID::투지, UntilSpent<DrokanMaster>,
              {{EffectID::Inv_드로칸_투혼}, {EffectID::Inv_기합}}),
    Companion(CharacterID::Zheral_Layman, SpeciesID::Zheral, {}, {}, UntilSpent<ZheralLayman>),
    Companion(CharacterID::Zheral_Priest, SpeciesID::Zheral, {}, {}, UntilSpent<ZheralPriest>),
    Companion(CharacterID::Zheral_Bishop, SpeciesID::Zheral, {}, {}, UntilSpent<ZheralPriest>),
    Companion(CharacterID::Slave_Chaser, SpeciesID::Slave, {}, {}, UntilSpent<SlaveChaser>),
    Companion(CharacterID::Slave_Merchant, SpeciesID::Slave, {}, {}, UntilSpent<SlaveMerchant>),
    Companion(CharacterID::Slave_Master, SpeciesID::Slave, {}, {}, UntilSpent<SlaveMaster>,
              {{EffectID::Inv_사냥개풀기}}),
    Companion(CharacterID::ArchAngel, SpeciesID::ArchAngel, angel, EffectID::분노, nullptr),
    Companion(CharacterID::ChaosAngel, SpeciesID::ChaosAngel, angel, EffectID::분노, nullptr),
    Companion(CharacterID::Maid, SpeciesID::Maid, {}, {}, nullptr),
    Companion(CharacterID::ChiefMaid, SpeciesID::Maid, {}, EffectID::투지, nullptr),
    Companion(CharacterID::Zheral_Archon, SpeciesID::ZheralArchon, {.tierValue = 3}, {}, nullptr),
    {.id = CharacterID::Beggar, .turn = [](Who &self) { self.HandleAction(Beggar_방어, &self); }},
    Companion(CharacterID::Feline_Private, SpeciesID::Feline, {}, EffectID::화살, Feline<1>),
    Companion(CharacterID::Feline_Mercenary, SpeciesID::Feline, {}, EffectID::화살, Feline<2>),
    Companion(CharacterID::Feline_Leader, SpeciesID::Feline, {}, EffectID::화살, Feline<3>),
};
// It must stay below rows: within one file, statics are initialized in the order of their
// definition.
static const Members<CharacterRow> added(rows);

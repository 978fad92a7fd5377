// The words that effects are written in, besides those of effect.h and affector.h.
#pragma once

#include "campaign/party.h"
#include "characters/character.h"
#include "core/numbers.h"
#include "effects/effect.h"
#include "run/combat.h"

using Who = Data_Character;
using Node = ActiveEntity::Node;
using Party = Global_CampaignData::캐릭터;
using PartyEffects = Party::전역효과;
using namespace Master_Combat::Datas; // the questions about the fight
using enum EffectProperty;
using enum EffectDurationType;
using enum EffectLook;

// --- numbers that the carrier changes. Damage changes show before the choice of a target, too.

template <class Change> void WhenIAttack(Effect &self, Change change)
{
	self.OnMine(Bus::onCalc피해량, [change](Who *, Who *, DataEntity *damage) { change(*damage); });
	self.OnMine(Bus::onCalc피해량예측,
	            [change](Who *, Who *, ICombatTargetSelectable *, DataEntity *damage) { change(*damage); });
}

// By whom, if anybody, comes with it.
template <class Change> void WhenIAmHit(Effect &self, Change change)
{
	self.OnMine(Bus::onCalc받는피해량,
	            [change](Who *, Who *attacker, DataEntity *damage) { change(*damage, attacker); });
	self.On(Bus::onCalc피해량예측,
	        [&self, change](Who *attacker, Who *target, ICombatTargetSelectable *, DataEntity *damage) {
		        if(target == self.Owner())
			        change(*damage, attacker);
	        });
}

template <class Change> void WhenIGiveBlock(Effect &self, Change change)
{
	self.OnMine(Bus::onCalc획득할방어도, [change](Who *, Who *, DataEntity *block) { change(*block); });
}
template <class Change> void WhenIGetBlock(Effect &self, Change change)
{
	self.On(Bus::onCalc획득할방어도, [&self, change](Who *, Who *receiver, DataEntity *block) {
		if(receiver == self.Owner())
			change(*block);
	});
}
template <class Change> void WhenIHeal(Effect &self, Change change)
{
	self.OnMine(Bus::onCalc회복량, [change](Who *, Who *, DataEntity *healing) { change(*healing); });
}

// How likely a hit on the carrier is to be a critical one.
template <class Change> void CriticalHitsOnMe(Effect &self, Change change)
{
	self.On(Bus::onCalc치명타율, [&self, change](Who *, Who *victim, DataEntity *chance) {
		if(victim == self.Owner())
			change(*chance);
	});
}

// --- turns: the carrier's own

template <class Act> void AsMyTurnBegins(Effect &self, Act act) // before stacks pass
{
	self.OnMine(Bus::on개별턴시작_효과적용시점, [act](Who *) { act(); });
}
template <class Act> void OnceMyTurnHasBegun(Effect &self, Act act) // after stacks have passed
{
	self.OnMine(Bus::on개별턴시작_효과부여시점, [act](Who *) { act(); });
}
template <class Act> void AsMyTurnEnds(Effect &self, Act act)
{
	self.OnMine(Bus::on개별턴종료_효과적용시점, [act](Who *) { act(); });
}

// --- effects about to be given to the carrier

template <class Judge> void WhenIAmGiven(Effect &self, Event<ActiveEntity *, int> &stage, Judge judge)
{
	self.OnAtMe(stage, [judge](ActiveEntity *action, int index) {
		DataEntity &datum = *action->GetData(index);
		if(datum.ref효과)
			judge(datum, *datum.ref효과);
	});
}

// --- actions of the effect itself, on the carrier or on somebody else. No modifier of the carrier touches them, and
// nobody has done them: where the carrier has, it stands as the third argument of ActiveEntity::Create.

inline Node ActAsEffect(Effect &self, Who *target) { return ActiveEntity::Create(&self, target, nullptr); }
inline Node ActAsEffect(Effect &self) { return ActAsEffect(self, self.Owner()); }
// One of its stacks is used up.
inline Node Spend(Effect &self) { return ActAsEffect(self)->Add효과회수(self.id(), 1); }

template <EffectID effect, int amount = 1> void GainsEachTurn(Effect &self)
{
	OnceMyTurnHasBegun(self, [&self] { ActAsEffect(self)->Add효과부여(effect, amount)->ApplyDataAndGraphic(); });
}

// --- effects of the whole party: what they give as a fight begins

void GiveEach(const Characters &those, std::initializer_list<EffectGrant> effects); // in one action, nobody's doing
Characters Allies();
Characters Enemies();
Characters Everybody(); // allies first

template <EffectGrant... effects> void GivesAllies(Effect &self)
{
	self.On(Bus::on전투시작전_외부효과부여, [] { GiveEach(Allies(), {effects...}); });
}
template <EffectGrant... effects> void GivesHero(Effect &self)
{
	self.On(Bus::on전투시작전_외부효과부여, [] { GiveEach({Party::PlayerCharacter()}, {effects...}); });
}

// A share of a whole number, cut toward zero.
inline int Share(int whole, float factor) { return ToWhole(static_cast<float>(whole) * factor); }

// --- kinds of rows

// An innate trait: the tooltip lists it, and nothing takes it away.
constexpr EffectRow Trait(EffectID id, EffectRow::Rule rule = nullptr)
{
	return {.id = id, .properties = 고유특성, .rule = rule, .look = Hidden};
}
// What only the rules know.
constexpr EffectRow Mark(EffectID id, EffectProperty properties = None, EffectRow::Rule rule = nullptr)
{
	return {.id = id, .properties = properties, .rule = rule, .look = Hidden};
}

// The words that the rules of all families are written in, besides those of affector.h and active_entity.h. Effects,
// skills, artifacts and items have a words.h of their own for what is only theirs.
//
// Inside templates say ActiveEntityType::X, not ActiveEntity::X: g++ 12 crashes on the latter.
#pragma once

#include "characters/character.h"
#include "core/numbers.h"
#include "run/combat.h"

#include <type_traits>

using Who = Data_Character;
using Node = ActiveEntity::Node;
using namespace Master_Combat::Datas; // the questions about the fight

Who *PlayerCharacter(); // the hero of the run, whoever owns the rule

Characters Allies();
Characters Enemies();
Characters Everybody();                  // allies first
Characters OthersBeside(const Who &who); // the rest of its side
Characters NextTo(const Who &who);       // those of its side in the places beside it

// A share of a whole number, cut toward zero. With a Percent as its factor, 20 percent of 50 are a little less than 10.
inline int Share(int whole, float factor) { return ToWhole(static_cast<float>(whole) * factor); }

// The share of its hit points that it has left. 15 of 50 are a little more than a Percent of 30.
inline float LifeLeft(Who &who) { return static_cast<float>(who.현재생명력) / static_cast<float>(who.최대생명력()); }

// --- actions

// A data-only action, to hang under another one: Then(user, target)->Add효과부여(...)
inline Node Then(Who *src, Who *dst) { return ActiveEntity::Create(src, dst); }

// Hangs an action on each of them under a datum of another one. make(who) builds it, or none.
//     OnEach(shout, 0, Enemies(), [&](Who *each) { return Then(user, each)->Add효과부여(EffectID::당황, 1); });
template <class Make> Node OnEach(const Node &root, int index, const Characters &those, Make make)
{
	for(Who *each : those)
		if(const Node action = make(each))
			root->AddSubEntity(action, index);
	return root;
}

// Only seen: somebody appears, flees, is caught.
inline Node Shows(ActiveEntityType what, Who *who) { return ActiveEntity::Create(what, who, who); }
// Paid with life. It is nobody's doing, so that no modifier touches it.
inline Node PayLife(Who *who, int hp) { return ActiveEntity::Create(who)->Add방어무시고정피해(hp); }

// --- numbers that a rule changes for its owner: change(number), or change(number, other) with the character on the
// other side of it, which may be null. Changes of damage show before the choice of a target, too.

template <class Change> void ChangeNumber(const Change &change, DataEntity *number, Who *other)
{
	if constexpr(std::is_invocable_v<const Change &, DataEntity &, Who *>)
		change(*number, other);
	else
		change(*number);
}

template <class Change> void WhenIAttack(Affector &self, Change change)
{
	self.OnMine(Bus::onCalc피해량,
	            [change](Who *, Who *victim, DataEntity *damage) { ChangeNumber(change, damage, victim); });
	self.OnMine(Bus::onCalc피해량예측, [change](Who *, Who *victim, ICombatTargetSelectable *, DataEntity *damage) {
		ChangeNumber(change, damage, victim);
	});
}
inline bool IsCritical(const DataEntity &damage) { return damage.Has(DataEntity::크리티컬); }
template <class Change> void WhenIAmHit(Affector &self, Change change)
{
	self.OnMine(Bus::onCalc받는피해량,
	            [change](Who *, Who *attacker, DataEntity *damage) { ChangeNumber(change, damage, attacker); });
	self.On(Bus::onCalc피해량예측,
	        [&self, change](Who *attacker, Who *target, ICombatTargetSelectable *, DataEntity *damage) {
		        if(target == self.Owner() && !IsCritical(*damage)) // as with the hit itself
			        ChangeNumber(change, damage, attacker);
	        });
}

template <class Change> void WhenIGiveBlock(Affector &self, Change change)
{
	self.OnMine(Bus::onCalc획득할방어도,
	            [change](Who *, Who *receiver, DataEntity *block) { ChangeNumber(change, block, receiver); });
}
template <class Change> void WhenIGetBlock(Affector &self, Change change)
{
	self.On(Bus::onCalc획득할방어도, [&self, change](Who *giver, Who *receiver, DataEntity *block) {
		if(receiver == self.Owner())
			ChangeNumber(change, block, giver);
	});
}
template <class Change> void WhenIHeal(Affector &self, Change change)
{
	self.OnMine(Bus::onCalc회복량,
	            [change](Who *, Who *healed, DataEntity *healing) { ChangeNumber(change, healing, healed); });
}

// Whatever anybody opposite hits with, and how much life they have.
template <class Change> void WhenTheyAttack(Affector &self, Change change)
{
	self.On(Bus::onCalc피해량, [&self, change](Who *attacker, Who *victim, DataEntity *damage) {
		if(self.IsTheirs(attacker))
			ChangeNumber(change, damage, victim);
	});
	self.On(Bus::onCalc피해량예측,
	        [&self, change](Who *attacker, Who *victim, ICombatTargetSelectable *, DataEntity *damage) {
		        if(self.IsTheirs(attacker))
			        ChangeNumber(change, damage, victim);
	        });
}
void TheyHitBy(Affector &self, float factor);
void TheyEndureBy(Affector &self, float factor);
// The same for everybody on my side.
template <class Change> void WhenWeAttack(Affector &self, Change change)
{
	self.On(Bus::onCalc피해량, [&self, change](Who *attacker, Who *victim, DataEntity *damage) {
		if(self.IsOurs(attacker))
			ChangeNumber(change, damage, victim);
	});
	self.On(Bus::onCalc피해량예측,
	        [&self, change](Who *attacker, Who *victim, ICombatTargetSelectable *, DataEntity *damage) {
		        if(self.IsOurs(attacker))
			        ChangeNumber(change, damage, victim);
	        });
}

// How likely a hit is to be a critical one, in hundredths.
template <class Change> void MyCriticalHits(Affector &self, Change change)
{
	self.OnMine(Bus::onCalc치명타율,
	            [change](Who *, Who *victim, DataEntity *chance) { ChangeNumber(change, chance, victim); });
}
template <class Change> void CriticalHitsOnMe(Affector &self, Change change)
{
	self.On(Bus::onCalc치명타율, [&self, change](Who *attacker, Who *victim, DataEntity *chance) {
		if(victim == self.Owner())
			ChangeNumber(change, chance, attacker);
	});
}

// --- what is about to be given to the owner, or taken from it: judge(datum), or judge(datum, effect) for effects

template <class Judge> void WhenIAmGiven(Affector &self, Event<ActiveEntity *, int> &stage, Judge judge)
{
	self.OnAtMe(stage, [judge](ActiveEntity *action, int index) {
		DataEntity &datum = *action->GetData(index);
		if constexpr(std::is_invocable_v<const Judge &, DataEntity &>)
			judge(datum);
		else if(datum.ref효과)
			judge(datum, *datum.ref효과);
	});
}

// --- the owner's own turns: act()

template <class Act> void AsMyTurnBegins(Affector &self, Act act) // before stacks pass
{
	self.OnMine(Bus::on개별턴시작_효과적용시점, [act](Who *) { act(); });
}
template <class Act> void OnceMyTurnHasBegun(Affector &self, Act act) // after stacks have passed
{
	self.OnMine(Bus::on개별턴시작_효과부여시점, [act](Who *) { act(); });
}
template <class Act> void AsMyTurnEnds(Affector &self, Act act)
{
	self.OnMine(Bus::on개별턴종료_효과적용시점, [act](Who *) { act(); });
}

// --- what the owner has done

// Somebody has died of it, by whatever way: act(dead, cause, index), to hang what follows under the cause.
template <class Act> void WhenIHaveKilled(Affector &self, Act act)
{
	self.On(Bus::on사망, [&self, act](Who *dead, ActiveEntity *cause, int index) {
		if(cause->주체캐릭터.get() == self.Owner())
			act(dead, cause, index);
	});
}

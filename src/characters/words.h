// The words that the rules of all families are written in, besides those of affector.h and active_entity.h. Effects,
// skills, artifacts and items have a words.h of their own for what is only theirs.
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

// A share of a whole number, cut toward zero.
inline int Share(int whole, float factor) { return ToWhole(static_cast<float>(whole) * factor); }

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
template <class Change> void WhenIAmHit(Affector &self, Change change)
{
	self.OnMine(Bus::onCalc받는피해량,
	            [change](Who *, Who *attacker, DataEntity *damage) { ChangeNumber(change, damage, attacker); });
	self.On(Bus::onCalc피해량예측,
	        [&self, change](Who *attacker, Who *target, ICombatTargetSelectable *, DataEntity *damage) {
		        if(target == self.Owner())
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

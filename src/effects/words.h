// The words that effects are written in, besides those of effect.h and affector.h.
#pragma once

#include "characters/character.h"
#include "core/numbers.h"
#include "effects/effect.h"
#include "run/combat.h"

using Who = Data_Character;
using Node = ActiveEntity::Node;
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

// An action of the effect itself, on the carrier or on somebody else: no modifier of the carrier touches it.
inline Node ActAsEffect(Effect &self, Who *target) { return ActiveEntity::Create(&self, target, self.Owner()); }
inline Node ActAsEffect(Effect &self) { return ActAsEffect(self, self.Owner()); }

// A share of a whole number, cut toward zero.
inline int Share(int whole, float factor) { return ToWhole(static_cast<float>(whole) * factor); }

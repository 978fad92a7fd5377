// The words that artifacts are written in, besides those of artifact.h and characters/words.h.
#pragma once

#include "artifacts/artifact.h"
#include "characters/words.h"

// An action of the artifact itself, on the hero or on somebody else. Amounts are worked out as if the hero gave them.
// (self.Act() would be nobody's doing.)
inline Node ActAsArtifact(Artifact &self, Who *target) { return ActiveEntity::Create(&self, target, nullptr); }
inline Node ActAsArtifact(Artifact &self) { return ActAsArtifact(self, self.Owner()); }

// One on each of the party who is there, in a single action: each(action).
template <class Each> Node OnEachAlly(Artifact &self, Each each)
{
	const Node all = ActAsArtifact(self)->Add추상이벤트();
	for(Who *ally : Allies()) {
		const Node its = ActAsArtifact(self, ally);
		each(its);
		all->AddSubEntity(its, 0);
	}
	return all;
}

// Gives effects to the party as each fight begins, as many of each as the artifact's values say in their order.
template <EffectID... effects> void AlliesStartWith(Artifact &self)
{
	self.On(Bus::on전투시작, [&self] {
		OnEachAlly(self, [&self](const Node &gift) {
			int value = 0;
			(gift->Add효과부여(effects, self.EffectValue(value++)), ...);
		})->ApplyDataAndGraphic();
	});
}

// Changes the damage of everybody in the party, also where it is shown before the choice of a target:
// change(damage, victim).
template <class Change> void WhenAlliesAttack(Artifact &self, Change change)
{
	const auto isAlly = [](const Who *who) { return who && who->characterSide == CharacterSide::Ally; };
	self.On(Bus::onCalc피해량, [isAlly, change](Who *attacker, Who *victim, DataEntity *damage) {
		if(isAlly(attacker))
			change(*damage, *victim);
	});
	self.On(Bus::onCalc피해량예측,
	        [isAlly, change](Who *attacker, Who *victim, ICombatTargetSelectable *, DataEntity *damage) {
		        if(isAlly(attacker))
			        change(*damage, *victim);
	        });
}

// What Iris's classes have in common.
#pragma once

#include "skills/words.h"

// She leaps to the back and shakes off what ails her, before the shot at datum 1 lands.
inline Node LeapsBack(const Node &shot, Who *user)
{
	return shot->AddSubEntity(Then(user, user)->Add이동(2)->Add효과제거(Is정화가능), 0);
}
inline bool StandsInFront(Skill &self) { return self.Owner()->characterOrder == 0; }

// Whoever of her side attacks somebody stunned gets help from her bow: hit(shot).
template <class Hit> void HelpsAgainstTheStunned(Skill &self, Hit hit)
{
	self.OnOurs(Bus::on스킬사용, [&self, hit](Who *, Skill *used, Target *target) {
		Who *victim = target->singleTarget;
		if(!used->Has(공격스킬로분류) || target->targetType != CombatSelectConstraint::Type::SelectSingle || !victim ||
		   (!victim->HasEffect(EffectID::기절) && !victim->HasEffect(EffectID::혼절)))
			return;
		const Node shot = ActiveEntity::Create(ActiveEntityType::Ranger_손쉬운사냥, self.Owner(), victim);
		hit(shot);
		shot->ApplyDataAndGraphic();
	});
}

// What she shoots without thinking carries a dose of these, as many of each as the first value says.
template <EffectID... effects> void PoisonsPlainShots(Skill &self)
{
	self.OnCausedByMe(Bus::on피해입힐예정, [&self](ActiveEntity *hit, int index) {
		if(hit->type != ActiveEntityType::Ranger_공격)
			return;
		const Node dose = Then(self.Owner(), hit->대상캐릭터());
		(dose->Add효과부여(effects, self.Value(0)), ...);
		hit->AddSubEntity(dose, index);
	});
}

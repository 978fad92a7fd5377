/*
 * Builds two action trees from shared helpers: a block whose added entity lowers the user's own
 * defence, and a finishing blow that leaves fixed steps for its parts.
 */
#include "skills/heroes/scarlett.h"

Node AllOutBlock(Skill &self, Who *user, Target *target)
{
	return Block<EffectID::공격력>(self, user, target)
	    ->AddSubEntity(Then(user, user)->Add효과부여(EffectID::방어력, -self.Value(2)), 0);
}

Node LastBlow(Skill &self, Who *user, Target *target, int more)
{
	const int damage = self.GetRandomSkillValue(0, 1) + more;
	// Event 0 carries the leap and event 1 the hit, so she lands first.
	return Use(self, user, target->singleTarget)
	    ->Add추상이벤트()
	    ->Add추상이벤트()
	    ->AddSubEntity(Then(user, user)->Add이동(0), 0)
	    ->AddSubEntity(Then(user, target->singleTarget)->Add피해(damage), 1)
	    ->AddSubEntity(Then(user, user)->Add효과제거(EffectID::연참), 1);
}

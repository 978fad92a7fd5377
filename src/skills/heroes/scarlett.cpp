#include "skills/heroes/scarlett.h"

Node AllOutBlock(Skill &self, Who *user, Target *target)
{
	return Block<EffectID::공격력>(self, user, target)
	    ->AddSubEntity(Then(user, user)->Add효과부여(EffectID::방어력, -self.Value(2)), 0);
}

#include "skills/words.h"

Node BlockSelf(Skill &self, Who *user, Target *) { return Use(self, user, user)->Add방어도(self.Value(0)); }
Node StrikeAll(Skill &self, Who *user, Target *target)
{
	return UseOnEach(self, user, target->targetSide,
	                 [&](const Node &hit) { hit->Add피해(self.GetRandomSkillValue(0, 1)); });
}
Node HealAll(Skill &self, Who *user, Target *target)
{
	return UseOnEach(self, user, target->targetSide, [&](const Node &healing) { healing->Add회복(self.Value(0)); });
}

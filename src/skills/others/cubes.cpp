// What the machines of the tower can do: the cube that teaches, and the one that multiplies.
#include "characters/monsters.h"
#include "skills/words.h"

static Node Cube_방어(Skill &self, Who *user, Target *target) // the worse it is hurt, the harder it gets
{
	return Use(self, user, user)
	    ->Add방어도(Share(self.Value(0), MoreWhenHurt(*target->singleTarget, self.Value(2))))
	    ->AddSubEntity(Then(user, user)->Add효과부여(EffectID::반격, self.Value(1)), 0);
}
static Node Cube_회복(Skill &self, Who *user, Target *)
{
	return Use(self, user, user)->Add고정회복(user->최대생명력() - user->현재생명력);
}
static Node Cube_섬멸(Skill &self, Who *user, Target *) // whatever it was aimed at
{
	return UseOnEach(self, user, user->상대진영(),
	                 [&](const Node &hit) { hit->Add피해(self.GetRandomSkillValue(0, 1)); });
}
static Node Cube_자가점검(Skill &self, Who *user, Target *)
{
	const auto isFault = [](const Effect &effect) { return effect.is정화가능() || effect.id() == EffectID::기절저항; };
	return Use(self, user, user)
	    ->Add효과부여(EffectID::무적, self.Value(0))
	    ->AddSubEntity(Then(user, user)->Add효과제거(isFault), 0);
}

static const SkillRow rows[] = {
    {SkillID::TutoCube_공격, 공격스킬로분류, Strike},
    {SkillID::TutoCube_수리, None, Block<EffectID::재생>},

    {SkillID::Cube_공격, 공격스킬로분류, Strike<EffectID::현기증>},
    {SkillID::Cube_방어, None, Cube_방어},
    {SkillID::Cube_회복, 회복스킬로분류, Cube_회복},
    {SkillID::Cube_섬멸, 공격스킬로분류, Cube_섬멸},
    {SkillID::Cube_자가점검, 당황효과를받지않음, Cube_자가점검},
    {SkillID::Cube_복제, 당황효과를받지않음, [](Skill &, Who *user, Target *) { return CloneCube(*user); }},
};
static const Members<SkillRow> added(rows);

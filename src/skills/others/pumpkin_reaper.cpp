// The reaper of the pumpkin fields gathers rage and souls, and spends them.
#include "skills/others/monsters.h"

// The blow lands on the target, while the rage is a sub-entity addressed to the user.
static Node 수확(Skill &self, Who *user, Target *target)
{
	return Strike<EffectID::출혈>(self, user, target)
	    ->AddSubEntity(Then(user, user)->Add효과부여(EffectID::분노, self.Value(3)), 0);
}

// The rage is taken back outside the lambda, so once for the whole use and not once per opponent.
static Node 죽음의교향곡(Skill &self, Who *user, Target *)
{
	return UseOnEach(self, user, user->상대진영(),
	                 [&](const Node &hit) {
		                 hit->Add피해(self.GetRandomSkillValue(0, 1))
		                     ->AddSubEntity(
		                         Then(user, hit->대상캐릭터())->Add효과부여(EffectID::메스꺼움, self.Value(2)), 0);
	                 })
	    ->AddSubEntity(Then(user, user)->Add효과회수(EffectID::분노, self.Value(3)), 0);
}

static Node 영혼흡수(Skill &self, Who *user, Target *target)
{
	// Read once while the action is built, so the gift and the withdrawal go by the same number.
	// Whole tens count: 37 souls give 3 공격력, and all 37 are taken.
	const int souls = user->GetEffectValue(EffectID::영혼);
	return Use(self, user, target->singleTarget)
	    ->Add효과부여(EffectID::공격력, souls / 10)
	    ->AddSubEntity(Then(user, user)->Add효과회수(EffectID::영혼, souls), 0);
}

static const SkillRow rows[] = {
    {SkillID::PumpkinReaper_수확, 공격스킬로분류, 수확},
    {SkillID::PumpkinReaper_죽음의교향곡, 공격스킬로분류, 죽음의교향곡},
    {SkillID::PumpkinReaper_영혼흡수, None, 영혼흡수},
    {SkillID::PumpkinReaper_명계의힘, 당황효과를받지않음, Call<ActiveEntityType::Pumpkinroam_소환완료>},
};
static const Members<SkillRow> added(rows);

// Skills that don't belong to one class.
#include "skills/words.h"

// One step to a neighbouring place of the own side, where somebody may stand.
static Node 이동(Skill &, Who *user, Target *target)
{
	return ActiveEntity::Create(ActiveEntity::Warrior_이동, user, user)->Add이동(target->targetIndex);
}
static CombatSelectConstraint NextToUser(Skill &)
{
	return CombatSelectConstraint::SingleAnySide_WithCondition([](Who *user, Who *, int index, CharacterSide side) {
		return side == user->characterSide && std::abs(index - user->characterOrder) == 1;
	});
}

// Who ends a fight on the threshold of death stands up again.
static void 데들리(Skill &self)
{
	self.On(Bus::on전투종료, [] {
		if(PlayerCharacter()->현재생명력 < 1)
			ActiveEntity::Create(PlayerCharacter())->Add생명력지정(1)->ApplyDataAndGraphic();
	});
}

static Node 걸인방어(Skill &self, Who *user, Target *target) // as all beggars do
{
	return Use(self, user, target->singleTarget)->Add효과부여(EffectID::Inv_카운트용공용, 1)->Add방어도(self.Value(0));
}

static const SkillRow rows[] = {
    {.id = SkillID::Share_이동,
     .properties = 당황효과를받지않음 | 이동스킬로분류,
     .build = 이동,
     .aim = NextToUser,
     .usable = [](Skill &self) { return self.Owner()->GetEffectValue(EffectID::이동불가) == 0; }},
    {.id = SkillID::Share_치명타, .properties = 제외되지않음}, // only a mark
    {.id = SkillID::Beggar_방어, .build = 걸인방어},
    {.id = SkillID::Share_데들리, .properties = 제외되지않음, .rule = 데들리},
};
static const Members<SkillRow> added(rows);

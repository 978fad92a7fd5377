// What the skills of several monsters have in common, besides skills/words.h.
#pragma once

#include "skills/words.h"

// --- with each use the user gains or spends what its turns go by, as much as one of the skill's values says
//     {SkillID::Tonze_공격, 공격스킬로분류, Gaining<Strike<>, EffectID::투지, 2>}

template <SkillRow::Build act, EffectID effect, int value> Node Gaining(Skill &self, Who *user, Target *target)
{
	return act(self, user, target)->AddSubEntity(Then(user, user)->Add효과부여(effect, self.Value(value)), 0);
}
template <SkillRow::Build act, EffectID effect, int value> Node Spending(Skill &self, Who *user, Target *target)
{
	return act(self, user, target)->AddSubEntity(Then(user, user)->Add효과회수(effect, self.Value(value)), 0);
}

// For the user alone, though a panic may have aimed it at somebody else.
template <EffectID effect> Node GiveSelf(Skill &self, Who *user, Target *)
{
	return Use(self, user, user)->Add효과부여(effect, self.Value(0));
}

// --- blows

// Where it hurts most, without the luck that it takes.
inline Node HitCritically(Who *user, const Node &hit, int damage)
{
	hit->Add피해(damage);
	hit->GetData(hit->EventCount() - 1)->Macro_치명타피해로설정(user, hit->대상캐릭터(), true);
	return hit;
}
// for .preview
template <DataEntity::Property marks> void DealsMarked(Skill &, Who *, Who *, DataEntity *damage)
{
	damage->AddProperty(marks);
}
inline constexpr auto DealsCritical = DealsMarked<DataEntity::크리티컬>;

Node Ram(Skill &self, Who *user, Target *target); // and drives it a place back

Node LastStand(Skill &self, Who *user, Target *target); // of a spider: wild, and hard to kill

// As many places of a side as were asked for, in one number: where somebody stands, as long as there are such.
int ChoosePlaces(Skill &self, CharacterSide side, int count);

// --- calls

// Somebody was created to be called; this shows how they come.
template <ActiveEntityType arrival> Node Call(Skill &self, Who *user, Target *target)
{
	return Use(self, user, target->singleTarget)
	    ->Add추상이벤트()
	    ->AddSubEntity(Shows(arrival, target->singleTarget), 0);
}

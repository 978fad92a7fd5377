// The words that skills are written in, besides those of skill.h and characters/words.h.
#pragma once

#include "characters/words.h"
#include "skills/skill.h"

using Skill = Data_Skill;
using Target = Data_CombatTarget;
using enum SkillProperty;
using enum SkillUseCountResetPhase;

// A skill that strikes a whole side: an empty moment of its own type, and under it an action on each who is there.
//     return OnEach(ActiveEntity::Warrior_횡베기, user, target->targetSide,
//                   [&](Node hit) { hit->Add피해(self.GetRandomSkillValue(0, 1)); });
template <class Hit> Node OnEach(ActiveEntityType type, Who *user, CharacterSide side, Hit hit)
{
	Node root = ActiveEntity::Create(type, user, user)->Add추상이벤트();
	for(Who *each : Master_Combat::Datas::GetSameSideAvailable(side)) {
		Node child = ActiveEntity::Create(user, each);
		hit(child);
		root->AddSubEntity(child, 0);
	}
	return root;
}

// The plainest skills, which many characters have under names of their own.
template <ActiveEntityType type>
Node Strike(Skill &self, Who *user, Target *target) // damage between the first two values
{
	return ActiveEntity::Create(type, user, target->singleTarget)->Add피해(self.GetRandomSkillValue(0, 1));
}
template <ActiveEntityType type> Node StrikeAll(Skill &self, Who *user, Target *target)
{
	return OnEach(type, user, target->targetSide,
	              [&](const Node &hit) { hit->Add피해(self.GetRandomSkillValue(0, 1)); });
}
template <ActiveEntityType type> Node HealAll(Skill &self, Who *user, Target *target)
{
	return OnEach(type, user, target->targetSide, [&](const Node &healing) { healing->Add회복(self.Value(0)); });
}
template <ActiveEntityType type> Node Block(Skill &self, Who *user, Target *target)
{
	return ActiveEntity::Create(type, user, target->singleTarget)->Add방어도(self.Value(0));
}
template <ActiveEntityType type> Node BlockSelf(Skill &self, Who *user, Target *)
{
	return ActiveEntity::Create(type, user, user)->Add방어도(self.Value(0));
}

// A data-only action, to hang under another one: Then(user, target)->Add효과부여(...)
inline Node Then(Who *src, Who *dst) { return ActiveEntity::Create(src, dst); }

// Drives the target one place back, unless it stands at the end.
inline void PushBack(const Node &hit, Who *user, Who *target)
{
	if(target->characterOrder < 2)
		hit->AddSubEntity(Then(user, target)->Add이동(target->characterOrder + 1), 0);
}

// A factor that grows as its hit points go: 1 for somebody unhurt, up to so many percent for somebody with none left.
inline float MoreWhenHurt(Who &who, int percent)
{
	const int most = who.최대생명력();
	const float lost = static_cast<float>(most - who.현재생명력) / static_cast<float>(most);
	return lost * (static_cast<float>(percent) * 0.01f - 1) + 1;
}

// --- skills that work by themselves

// Gives the owner these as each fight begins, as many as its values say in their order.
template <EffectID... effects> void GrantAtStart(Skill &self)
{
	self.On(Bus::on전투시작, [&self] {
		int value = 0;
		self.Owner()->GrantSelf({EffectGrant{effects, self.Value(value++)}...});
	});
}

// Once the owner has used a skill that attacks: act(skill).
template <class Act> void WhenIHaveAttacked(Skill &self, Act act)
{
	self.OnMine(Bus::on스킬사용, [act](Who *, Skill *used, Target *) {
		if(used->Has(공격스킬로분류))
			act(*used);
	});
}

// What Jade's classes from the Magister on have in common: scrolls that bring scrolls, pain that is handed on, linked
// lives, and golems.
#pragma once

#include "characters/golems.h"
#include "skills/heroes/jade.h"

struct Consumable;

// --- scrolls. For half of those that were used since her last turn, rounded up, she can have new ones.

bool IsScroll(const Consumable *item); // also nothing at all
int ScrollsDue(const Who &who);
int ScrollsToCome(const Who &who); // with no more than the room in the bag
void CountsScrolls(Skill &self);
Node NewScrolls(Skill &self, Who *user);
Node ForgetsScrolls(Who *user); // those that were used, once she has her new ones
Node WriteScrolls(Skill &self, Who *user, Target *target);
inline constexpr SkillCostRule manaForScrolls{.effect = EffectID::마나,
                                              .count = [](const Skill &self) { return ScrollsDue(*self.Owner()); }};
inline bool CanWriteScrolls(Skill &self) { return ScrollsDue(*self.Owner()) > 0; }
bool HasRoomInBag(Skill &self);

// --- a pain burst. Whoever dies of it leaves all that ailed them to their neighbours.

Node PainBurst(Skill &self, Who *user, Target *target);
CombatSelectConstraint OneWithoutPain(Skill &self);
void HandOn(Skill &self, Who &dead, ActiveEntity &burst, int index);
template <class Act> void WhenPainKills(Skill &self, Act act) // act(dead, burst, index)
{
	self.On(Bus::on사망_Dispose이전, [act](Who *dead, ActiveEntity *cause, int index) {
		if(cause->주체효과 && cause->주체효과->id() == EffectID::페인버스트)
			act(*dead, *cause, index);
	});
}
void HandsPainOn(Skill &self);

// --- two lives become one, and the worse off is lifted up to the other

Node LinkLives(Skill &self, Who *user, Target *target);

// --- golems, one of each kind a fight

Node CallGolem(Skill &self, Who *user, Target *target, const Golem &golem);
template <const Golem &golem> Node CallGolem(Skill &self, Who *user, Target *target)
{
	return CallGolem(self, user, target, golem);
}
Node SendGolem(const Node &action, const Golem &golem, Who *hero, int place); // it appears with the action
template <const Golem &golem> bool HasGolem(Skill &self) { return self.Owner()->HasEffect(golem.left); }

// Each golem of the kind comes with its better half.
void ImprovesGolem(Skill &self, const Golem &golem);
template <const Golem &golem> void ImprovesGolem(Skill &self) { ImprovesGolem(self, golem); }

inline bool UsesMana(const Who &who)
{
	return who.row.cost == EffectID::마나 || who.row.secondaryCost == EffectID::마나;
}

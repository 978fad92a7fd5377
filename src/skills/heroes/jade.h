// What Jade's classes have in common: mana, the elements, and places that a spell remembers.
#pragma once

#include "run/combat_position.h"
#include "skills/words.h"

using Positions = Global_CombatPositionHelper;

// --- what spells cost, by the value that says how much

constexpr SkillCostRule Costs(EffectID effect, int value) { return {.effect = effect, .value = value}; }
constexpr SkillCostRule Mana(int value) { return Costs(EffectID::마나, value); }

// Who fights in her place has no use for mana and elements.
inline bool IsForestSpirit(const Who &who) { return who.characterID() == CharacterID::ForestSpirit; }

// Mana that its sickness takes back as the turn ends, as much of it as another value says.
template <int sickness> Node LendMana(Skill &self, Who *user, Target *)
{
	return Use(self, user, user)
	    ->Add효과부여(EffectID::마나, self.Value(0))
	    ->AddSubEntity(Then(user, user)->Add효과부여(EffectID::마나멀미, self.Value(sickness)), 0);
}

// One of hers is healed by so many percent, and out of the fight. Companions wait outside; whoever was only summoned is
// gone.
Node SendHome(Skill &self, Who *user, Target *target);

// --- the elements of what hits. For .preview: the hit itself has them from there, too.

template <DataEntityProperty elements> void Of(Skill &, Who *, Who *, DataEntity *damage)
{
	damage->AddProperty(elements);
}

// Whatever hits with the element, by whoever's hand, leaves something behind.
template <DataEntityProperty element, EffectID effect> void LeavesBehind(Skill &self)
{
	self.On(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		if(hit->GetData(index)->Has(element))
			hit->AddSubEntity(Then(hit->주체캐릭터.get(), hit->대상캐릭터())->Add효과부여(effect, self.Value(0)),
			                  index);
	});
}

// --- burns and frostbite feed a storm: it blows them away, and hits harder for each stack

int StormFood(const Who &who);
template <DataEntityProperty elements> void StormOf(Skill &self, Who *, Who *target, DataEntity *damage)
{
	damage->AddProperty(elements);
	damage->Add기본값(StormFood(*target) * self.Value(2));
}
Node Storm(Skill &self, Who *user, Target *target);

// --- a flare rolls over her own friends before it comes to the enemies. It grows by a share with each that it has
// passed, and throws her back.

Characters PathOfFlare(Skill &self); // each side from its front on
Node Flare(Skill &self, Who *user, const Characters &path, int growth);

// --- places: the user bears the mark of one, in place of the one before

template <EffectID mark> Node MarkPlace(Skill &self, Who *user, Target *target)
{
	const int place = Positions::ToPosition(target->targetSide, target->targetIndex);
	return Use(self, user, user)->Add효과제거(mark)->AddSubEntity(Then(user, user)->Add효과부여(mark, place), 0);
}
inline CombatSelectConstraint AnyOfOurPlaces(Skill &) { return CombatSelectConstraint::SingleOurSideAnywhere(); }
inline CombatSelectConstraint AnyOfTheirPlaces(Skill &) { return CombatSelectConstraint::SingleOtherSideAnywhere(); }

// As her turn begins, whatever she has called down comes to the marked place: strike(place)
template <EffectID mark, class Strike> void ComesDown(Skill &self, Strike strike)
{
	AsMyTurnBegins(self, [&self, strike] {
		const int marked = self.Owner()->GetEffectValue(mark);
		if(marked > 0)
			strike(Positions::GetCombatPositions(marked).at(0));
	});
}

// Tends whoever stands on her field as each turn of her side begins.
void TendField(Skill &self, bool cleanses);

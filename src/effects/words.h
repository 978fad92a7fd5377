// The words that effects are written in, besides those of effect.h and characters/words.h.
#pragma once

#include "campaign/party.h"
#include "characters/foretold.h"
#include "characters/words.h"
#include "effects/effect.h"

using PartyEffects = Global_CampaignData::캐릭터::전역효과;
using enum EffectProperty;
using enum EffectDurationType;
using enum EffectLook;

// --- what it keeps from the carrier

void RefusesStuns(Effect &self); // without a word
void RefusesAilments(Effect &self);

// --- actions of the effect itself, on the carrier or on somebody else. No modifier of the carrier touches them, and
// nobody has done them: where the carrier has, it stands as the third argument of ActiveEntity::Create.

inline Node ActAsEffect(Effect &self, Who *target) { return ActiveEntity::Create(&self, target, nullptr); }
inline Node ActAsEffect(Effect &self) { return ActAsEffect(self, self.Owner()); }
// One of its stacks is used up.
inline Node Spend(Effect &self) { return ActAsEffect(self)->Add효과회수(self.id(), 1); }

template <EffectID effect, int amount = 1> void GainsEachTurn(Effect &self)
{
	OnceMyTurnHasBegun(self, [&self] { ActAsEffect(self)->Add효과부여(effect, amount)->ApplyDataAndGraphic(); });
}

template <EffectID effect, int amount> void StartsWith(Effect &self)
{
	self.On(Bus::on전투시작, [&self] { ActAsEffect(self)->Add효과부여(effect, amount)->ApplyDataAndGraphic(); });
}

// --- the same for a hit on the carrier that is only foretold, while there are stacks left: change(damage)

using Forecast = Bus::OnCalc데이터_3형식;
template <class Change> void ForetellAtMe(Effect &self, Forecast &stage, Change change)
{
	self.On(stage, [&self, change](Who *, Who *victim, ICombatTargetSelectable *, DataEntity *damage) {
		if(victim == self.target && StacksFor(*damage, self) > 0)
			change(*damage);
	});
}
// The same for a hit by the carrier: change(damage), or change(damage, victim).
template <class Change> void ForetellByMe(Effect &self, Forecast &stage, Change change)
{
	self.OnMine(stage, [&self, change](Who *, Who *victim, ICombatTargetSelectable *, DataEntity *damage) {
		if(StacksFor(*damage, self) > 0)
			ChangeNumber(change, damage, victim);
	});
}
inline void ForetellSpent(const Effect &self, const DataEntity &damage, int stacks = 1)
{
	damage.foretold->spent[&self] += stacks;
}

// --- a bound to what a single blow takes

// A part of the carrier's life in hundredths, also for the tooltip.
template <int percent> int PartOfLife(const Effect &self)
{
	return self.target ? Share(self.target->최대생명력(), percent / 100.f) : 0;
}
// Lets so much of a blow through block and plating, and returns how much was kept off.
int KeepOffBeyond(int most, const Who &victim, DataEntity &damage);

// --- effects of the whole party: what they give as a fight begins

void GiveEach(const Characters &those, std::initializer_list<EffectGrant> effects); // in one action, nobody's doing

template <EffectGrant... effects> void GivesAllies(Effect &self)
{
	self.On(Bus::on전투시작전_외부효과부여, [] { GiveEach(Allies(), {effects...}); });
}
template <EffectGrant... effects> void GivesHero(Effect &self)
{
	self.On(Bus::on전투시작전_외부효과부여, [] { GiveEach({PlayerCharacter()}, {effects...}); });
}

// To everybody who takes part, as many as stacks(who) says.
template <class Stacks> void GiveEverybody(EffectID effect, Stacks stacks)
{
	const Node gifts = ActiveEntity::Create(PlayerCharacter())->Add추상이벤트();
	for(Who *each : Everybody())
		if(const int amount = stacks(*each))
			gifts->AddSubEntity(ActiveEntity::Create(each)->Add효과부여(effect, amount), 0);
	if(!gifts->GetSubEntities(0).empty())
		gifts->ApplyDataAndGraphic();
}

// The same as a fight begins, and to whoever joins later.
template <class Stacks> void GivesAllWhoCome(Effect &self, EffectID effect, Stacks stacks)
{
	self.On(Bus::on전투시작전_외부효과부여, [effect, stacks] { GiveEverybody(effect, stacks); });
	self.On(Bus::on전투중캐릭터생성, [effect, stacks](Who *who) {
		if(const int amount = stacks(*who))
			ActiveEntity::Create(who)->Add효과부여(effect, amount)->ApplyDataAndGraphic();
	});
}

// --- kinds of rows

// For an effect that has to remember more than its note: .make = Make<Leap>
template <class Kind> Effect *Make(const EffectRow &row, int amount) { return new Kind(row, amount); }

// An innate trait: the tooltip lists it, and nothing takes it away.
constexpr EffectRow Trait(EffectID id, EffectRow::Rule rule = nullptr)
{
	return {.id = id, .properties = 고유특성, .rule = rule, .look = Hidden};
}
// What only the rules know.
constexpr EffectRow Mark(EffectID id, EffectProperty properties = None, EffectRow::Rule rule = nullptr)
{
	return {.id = id, .properties = properties, .rule = rule, .look = Hidden};
}

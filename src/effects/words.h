// The words that effects are written in, besides those of effect.h and characters/words.h.
#pragma once

#include "campaign/party.h"
#include "characters/words.h"
#include "effects/effect.h"

using PartyEffects = Global_CampaignData::캐릭터::전역효과;
using enum EffectProperty;
using enum EffectDurationType;
using enum EffectLook;

// --- effects about to be given to the carrier

template <class Judge> void WhenIAmGiven(Effect &self, Event<ActiveEntity *, int> &stage, Judge judge)
{
	self.OnAtMe(stage, [judge](ActiveEntity *action, int index) {
		DataEntity &datum = *action->GetData(index);
		if(datum.ref효과)
			judge(datum, *datum.ref효과);
	});
}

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

// --- kinds of rows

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

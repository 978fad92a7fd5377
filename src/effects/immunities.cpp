// Effects that keep other effects away, or keep their carrier where it stands.
#include "effects/words.h"

#include <algorithm>
#include <cstdlib>

// --- those that refuse one thing or another

template <EffectID... refused> static void Refuses(Effect &self)
{
	WhenIAmGiven(self, Bus::on효과부여할예정, [](DataEntity &datum, Effect &given) {
		if(((given.id() == refused) || ...) && !datum.is효과무효)
			datum.효과무효화();
	});
}

static void 기절저항(Effect &self)
{
	WhenIAmGiven(self, Bus::on효과부여할예정_선처리, [](DataEntity &datum, Effect &given) {
		if(TypeOf(given.id()) == EffectType::기절류)
			datum.효과무효화();
	});
}

static void 죽음극복(Effect &self)
{
	OnceMyTurnHasBegun(self, [&self] { ActAsEffect(self)->AddAP변동(1)->ApplyDataAndGraphic(); });
	RefusesAilments(self);
}

// Its poison is the hero's own, and no other takes hold of the hero.
static void 맹독성(Effect &self)
{
	StartsWith<EffectID::독성, 3>(self);
	self.On(Bus::on효과부여할예정, [](ActiveEntity *action, int index) {
		DataEntity &datum = *action->GetData(index);
		if(datum.ref효과->id() == EffectID::중독 && action->대상캐릭터() == PlayerCharacter())
			datum.효과무효화();
	});
}

// --- immunity pays for each stack that it refuses

namespace {

struct Immunity : Effect {
	using Effect::Effect;

	void Collect(const Effect &other) override
	{
		promised -= other.EffectAmount();
		Effect::Collect(other);
	}

	// As much of the harm as it can. What it can't goes through, and is shown as resisted all the same.
	void Refuse(ActiveEntity &action, int index)
	{
		DataEntity &datum = *action.GetData(index);
		Effect &given = *datum.ref효과;
		if(amount - promised < 1 || datum.is효과무효 || !given.is정화가능())
			return;
		const int stacks = given.EffectAmount(), harm = std::abs(stacks);
		const int refused = std::min(amount, harm);
		if(refused == harm) {
			datum.효과무효화();
		} else {
			given.Collect(*GetNewEffect(given.id(), stacks < 0 ? -refused : refused));
			datum.AddProperty(DataEntity::효과면역됨);
		}
		promised += refused;
		action.AddSubEntity(ActAsEffect(*this)->Add효과회수(EffectID::면역, refused), index);
	}

private:
	int promised = 0; // stacks that are to be taken as soon as the action at hand is through
};

}

static void 면역(Effect &self)
{
	self.OnAtMe(Bus::on효과부여할예정_일반면역,
	            [&self](ActiveEntity *action, int index) { static_cast<Immunity &>(self).Refuse(*action, index); });
}

// --- nobody but the carrier itself moves it, and nobody of its side walks past

static void StaysInPlace(Effect &self)
{
	self.On(Bus::on이동할예정, [&self](ActiveEntity *action, int index) {
		DataEntity &move = *action->GetData(index);
		const Who &mover = *action->대상캐릭터();
		if(move.type != DataEntity::Type::이동 || mover.characterSide != self.target->characterSide)
			return;
		const int mine = self.target->characterOrder, to = move.FinalValue();
		const bool allowed = &mover == self.target         ? action->주체캐릭터.get() == self.target
		                     : mover.characterOrder > mine ? to > mine
		                                                   : to < mine;
		if(!allowed)
			move.이동무효화();
	});
}

static const EffectRow rows[] = {
    {.id = EffectID::면역, .properties = 중첩가능, .rule = 면역, .make = Make<Immunity>},
    {EffectID::죽음극복, 중첩가능 | 절대적, N턴후회수_개별턴종료, 죽음극복},
    {EffectID::질병, 부정적영향 | 절대적, 반영구지속, Refuses<EffectID::면역>},
    {EffectID::맹독성, None, 반영구지속, 맹독성},
    {EffectID::기절저항, 중첩가능 | 절대적, N턴후회수_진영턴시작, 기절저항},
    {EffectID::이동저항, 중첩가능, N턴후회수_진영턴시작, StaysInPlace},
    Trait(EffectID::출혈면역, Refuses<EffectID::출혈>),
    Trait(EffectID::중독면역, Refuses<EffectID::중독>),
    Trait(EffectID::화상면역, Refuses<EffectID::화상>),
    Trait(EffectID::기절면역, Refuses<EffectID::기절, EffectID::혼절>),
    Trait(EffectID::이동면역, StaysInPlace),
};
static const Members<EffectRow> added(rows);

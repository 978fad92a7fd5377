/*
 * Hands out effects in one shared action, voids unwanted ones before they are given, and caps what
 * a blow may take.
 */
#include "effects/words.h"

void GiveEach(const Characters &those, std::initializer_list<EffectGrant> effects)
{
	OnEach(ActiveEntity::Create(PlayerCharacter())->Add추상이벤트(), 0, those, [&](Who *each) {
		const Node gift = ActiveEntity::Create(each);
		for(const EffectGrant &effect : effects)
			gift->Add효과부여(effect.id, effect.amount);
		return gift;
	})->ApplyDataAndGraphic();
}

void RefusesStuns(Effect &self)
{
	WhenIAmGiven(self, Bus::on효과부여할예정_선처리, [](DataEntity &datum, Effect &given) {
		if(TypeOf(given.id()) == EffectType::기절류)
			datum.효과무효화_면역아님();
	});
}
void RefusesAilments(Effect &self)
{
	WhenIAmGiven(self, Bus::on효과부여할예정_선처리, [](DataEntity &datum, Effect &given) {
		if(given.is정화가능())
			datum.효과무효화();
	});
}

int KeepOffBeyond(int most, const Who &victim, DataEntity &damage)
{
	// Armour is added on top because it still comes off later: with most 10 and armour 4, a blow
	// of 20 is set to 14 and 6 is returned.
	if(!damage.Has(DataEntity::방어도무시))
		most += ArmourFor(damage, victim);
	const int beyond = damage.FinalValue() - most;
	if(beyond <= 0)
		return 0;
	damage.수치초기화(most);
	return beyond;
}

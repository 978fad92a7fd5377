#include "effects/words.h"

void GiveEach(const Characters &those, std::initializer_list<EffectGrant> effects)
{
	Node gifts = ActiveEntity::Create(Party::PlayerCharacter())->Add추상이벤트();
	for(Who *each : those) {
		Node gift = ActiveEntity::Create(each);
		for(const EffectGrant &effect : effects)
			gift->Add효과부여(effect.id, effect.amount);
		gifts->AddSubEntity(gift, 0);
	}
	gifts->ApplyDataAndGraphic();
}

Characters Allies() { return GetSameSideAvailable(CharacterSide::Ally); }
Characters Enemies() { return GetSameSideAvailable(CharacterSide::Enemy); }
Characters Everybody()
{
	Characters everybody = Allies();
	for(Who *enemy : Enemies())
		everybody.push_back(enemy);
	return everybody;
}

#include "effects/words.h"

void GiveEach(const Characters &those, std::initializer_list<EffectGrant> effects)
{
	Node gifts = ActiveEntity::Create(PlayerCharacter())->Add추상이벤트();
	for(Who *each : those) {
		Node gift = ActiveEntity::Create(each);
		for(const EffectGrant &effect : effects)
			gift->Add효과부여(effect.id, effect.amount);
		gifts->AddSubEntity(gift, 0);
	}
	gifts->ApplyDataAndGraphic();
}

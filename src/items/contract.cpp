#include "items/contract.h"

#include "campaign/consumables.h"
#include "campaign/party.h"
#include "characters/ally_character.h"
#include "core/ids/ally_favorability.h"
#include "items/consumable.h"

void Contract::계약완료()
{
	for(const Ref<Data_Character> &each : Global_CampaignData::캐릭터::allies())
		if(auto *companion = dynamic_cast<Data_AllyCharacter *>(each.get());
		   companion && companion->친밀도() == AllyFavorability::계약관계) {
			companion->SetAs계약완료();
			break;
		}
	계약파기();
}

void Contract::계약파기()
{
	using Bag = Global_CampaignData::소모품;
	const auto isContract = [](const Consumable &item) { return item.Has(ConsumableProperty::Promise); };
	if(const auto papers = Bag::GetConsumablesWithCondition(isContract); !papers.empty())
		Bag::소모품제거(papers.front());
}

/*
 * Opens and closes the contract of a companion. Owe runs as the paper enters the bag and adds the
 * debt as an effect on the whole party. 계약완료 and Withdraw both end by tearing up a paper, and both
 * count on a single contract being open at a time.
 */
#include "items/contract.h"

#include "campaign/consumables.h"
#include "campaign/party.h"
#include "characters/ally_character.h"
#include "core/ids/ally_favorability.h"
#include "items/consumable.h"

static void TearUpPaper()
{
	using Bag = Global_CampaignData::소모품;
	const auto isContract = [](const Consumable &item) { return item.Has(ConsumableProperty::Promise); };
	if(const auto papers = Bag::GetConsumablesWithCondition(isContract); !papers.empty())
		Bag::소모품제거(papers.front());
}

void Contract::계약완료()
{
	for(const Ref<Data_Character> &each : Global_CampaignData::캐릭터::allies())
		if(auto *companion = dynamic_cast<Data_AllyCharacter *>(each.get());
		   companion && companion->친밀도() == AllyFavorability::계약관계) {
			companion->SetAs계약완료();
			// Stops at the first one under contract, to match the single paper torn up below.
			break;
		}
	TearUpPaper();
}

// Nobody promises anything while another promise is open, so whatever is owed is owed to this one.
void Contract::Withdraw(const Data_Character &companion)
{
	const auto *hired = dynamic_cast<const Data_AllyCharacter *>(&companion);
	// Whoever isn't a companion under contract leaves debts and paper untouched.
	if(!hired || hired->친밀도() != AllyFavorability::계약관계)
		return;
	using enum EffectID;
	// Which kind was promised isn't looked up; all four debts are deleted.
	for(const EffectID debt :
	    {Outer_Inv_금화계약스택, Outer_Inv_유물계약스택, Outer_Inv_선행계약스택, Outer_Inv_만찬계약스택})
		Global_CampaignData::캐릭터::전역효과::Delete효과(debt);
	TearUpPaper();
}

// From the moment the paper is in the bag, the party counts down what it owes.
template <EffectID debt> static void Owe(Consumable &self)
{
	// The amount owed is the first value in the item's table row.
	Global_CampaignData::캐릭터::전역효과::Add효과(debt, self.Value(0));
}
static constexpr ConsumableRow Paper(ConsumableID id, void (*owe)(Consumable &self))
{
	using enum ConsumableProperty;
	return {.id = id, .properties = Promise | Unusable | Undiscardable | UnCopyable, .onGet = owe};
}
static const ConsumableRow rows[] = {
    Paper(ConsumableID::계약_금화, Owe<EffectID::Outer_Inv_금화계약스택>),
    Paper(ConsumableID::계약_유물, Owe<EffectID::Outer_Inv_유물계약스택>),
    Paper(ConsumableID::계약_선행, Owe<EffectID::Outer_Inv_선행계약스택>),
    Paper(ConsumableID::계약_만찬, Owe<EffectID::Outer_Inv_만찬계약스택>),
};
static const Members<ConsumableRow> added(rows);

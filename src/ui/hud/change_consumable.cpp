// A new item doesn't fit into the full bag: the player gives one up for it, or does without.
#include "campaign/consumables.h"
#include "core/ui_event_id.h"
#include "engine/ui/button.h"
#include "items/consumable.h"
#include "ui/framework/exchange.h"
#include "ui/framework/rich_text.h"
#include "ui/hud/item_card.h"

using 소모품 = Global_CampaignData::소모품;
using Action = std::function<void()>;

// Offers the items of the bag in exchange for one that doesn't fit. Open_Consumable gives Ask a
// function that calls Init, which shows the new item and makes a card for each item that may be
// given up. A click on a card only marks it and unlocks Okay; Okay then reports the item, the
// exchange is made and End is called. Cancel calls End without an exchange.
class UI_ChangeConsumable final : public UI_Base {
public:
	using OnSelectConsumable = std::function<void(Consumable *)>;

	void Describe(engine::Fields &fields) override;
	void Init(Consumable *newConsumable, OnSelectConsumable onSelect, const Action &onCancel);

private:
	void OnClick_EachConsumable(ItemCard &card, Consumable *consumable);
	void OnClick_Confirm();

	engine::Child<ItemCard> _newConsumableUI{this, "New"};
	engine::Child<engine::Object> _consumableLayout{this, "Bag"};
	engine::Child<TextRich> _txtNew{this, "NewText"}, _txtGiven{this, "GivenText"};
	engine::Prefab _prefabItem;
	engine::Child<engine::Button> _btnOkay{this, "Okay"}, _btnCancel{this, "Cancel"};
	engine::Weak<ItemCard> _selectedCard;
	Ref<Consumable> _currentSelected;
	OnSelectConsumable _onSelect;
};
static const engine::ComponentType<UI_ChangeConsumable> screenType{"UI_ChangeConsumable"};

void UI_ChangeConsumable::Describe(engine::Fields &fields)
{
	UI_Base::Describe(fields);
	fields("prefabItem", _prefabItem);
}

void UI_ChangeConsumable::Init(Consumable *newConsumable, OnSelectConsumable onSelect, const Action &onCancel)
{
	_onSelect = std::move(onSelect);
	_newConsumableUI->Show(newConsumable->id());
	_txtNew->SetText(_newConsumableUI->Description());
	_btnOkay->onClick.Set(this, &UI_ChangeConsumable::OnClick_Confirm);
	// Nothing is chosen yet. The first click on a card unlocks it.
	_btnOkay->SetInteractable(false);
	_btnCancel->onClick.Set(onCancel);
	// Stays false if nothing in the bag may be discarded. Cancel is then shown even for a new item
	// that is itself undiscardable, or the player would be stuck.
	bool canGiveUp = false;
	for(Consumable *each : 소모품::consumableList()) {
		// Empty slots and undiscardable items get no card, and so can't be chosen.
		if(!each || each->Has(ConsumableProperty::Undiscardable))
			continue;
		canGiveUp = true;
		ItemCard &card = *_prefabItem.Make(_consumableLayout).Get<ItemCard>();
		card.Show(each->id());
		// The item is held as a Ref, since the click comes after this loop's pointer is gone.
		card.GetObject().Get<engine::Button>()->onClick.Add(
		    [this, &card, each = Ref<Consumable>(each)] { OnClick_EachConsumable(card, each.get()); });
	}
	// There is always a way out.
	_btnCancel->GetObject().SetActive(!newConsumable->Has(ConsumableProperty::Undiscardable) || !canGiveUp);
}

void UI_ChangeConsumable::OnClick_EachConsumable(ItemCard &card, Consumable *consumable)
{
	// Unmarked before the new one is marked, so a second click on the same card leaves it marked.
	if(_selectedCard)
		_selectedCard->SetChosen(false);
	_selectedCard = &card;
	card.SetChosen(true);
	_currentSelected = consumable;
	_txtGiven->SetText(card.Description());
	_btnOkay->SetInteractable(true);
}

void UI_ChangeConsumable::OnClick_Confirm()
{
	// Emptied before the callback, so a second press finds nothing and the exchange is made once.
	// The local Ref holds the item meanwhile.
	if(const Ref<Consumable> selected = std::exchange(_currentSelected, nullptr))
		_onSelect(selected.get());
}

class Interface_ChangeConsumable final : public Interface_Exchange<UI_ChangeConsumable> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		CallOn(UIEventID::Share_OpenChangeConsumableUI, &Interface_ChangeConsumable::Open_Consumable);
	}

private:
	void Open_Consumable(Consumable *newConsumable, const Action &onEnd)
	{
		const auto fill = [this, item = Ref<Consumable>(newConsumable)](UI_ChangeConsumable &screen) {
			const auto exchange = [this, item](Consumable *chosen) {
				소모품::Exchange(chosen, item.get());
				End();
			};
			screen.Init(item.get(), exchange, [this] { End(); });
		};
		Ask(fill, onEnd);
	}
};
static const engine::ComponentType<Interface_ChangeConsumable> controllerType{"Interface_ChangeConsumable"};

/*
 * Asks for a yes or no before currency is spent, and reads the price of a catalog item for those
 * who ask. The opening event brings a Data_PurchasePanel, which Init spreads over the screen; each
 * button then runs its action and raises the closing event. Price stands apart from the panel:
 * shop cards use it to show a cost and to colour it by whether it can be paid.
 */
#include "ui/lobby/purchase_panel.h"

#include "account/inventory.h"
#include "core/ids/currency_type.h"
#include "core/resource_loader.h"
#include "core/ui_event_id.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "online/backend_key.h"
#include "online/catalog_item.h"
#include "ui/framework/interface_base.h"

// An item without a price keeps the type Undefined and the amount 0.
Price::Price(const CatalogItem &item) : type(CurrencyType::Undefined), amount(0)
{
	if(const auto *price = item.Price()) {
		type = BackendKey::GetCurrencyType(price->first);
		amount = price->second;
	}
}

bool Price::CanBePaid() const { return Global_UserData::인벤토리::재화::CanSpend(type, amount, false); }

void Price::Show(engine::Image &icon, engine::Label &label) const
{
	icon.SetPicture(Global_ResourceLoader::LoadIcon(type, true));
	label.SetText(std::to_string(amount));
}

namespace {

class UI_PurchasePanel final : public UI_Base {
public:
	void Init(const Data_PurchasePanel &data)
	{
		// The title's label lies inside this object, so an empty title hides both.
		_titlePanel->SetActive(!data.title.empty());
		_txtTitle->SetText(data.title);
		_txtContent->SetText(data.content);
		_imgCost->SetPicture(Global_ResourceLoader::LoadIcon(data.costType, true));
		_txtCost->SetText(std::to_string(data.cost));
		Link(*_btnYes, data._onYes);
		Link(*_btnNo, data._onNo);
	}

private:
	// Gives a button its action and the closing of the panel. The action is captured by value,
	// because the data handed to Init need not live until the press.
	static void Link(engine::Button &button, const Data_PurchasePanel::Action &action)
	{
		// An empty action is allowed and means closing only; the shop passes nullptr for No.
		button.onClick.Set([action] {
			if(action)
				action();
			// Comes after the action, so the closing event follows whatever the action has raised.
			Global_UIEventSystem::Call_UIEvent(UIEventID::Share_ClosePurchasePopUp);
		});
	}

	engine::Child<engine::Object> _titlePanel{this, "Title"};
	engine::Child<engine::Label> _txtTitle{this, "Title/Label"}, _txtContent{this, "Content"}, _txtCost{this, "Amount"};
	engine::Child<engine::Image> _imgCost{this, "Currency"};
	engine::Child<engine::Button> _btnYes{this, "Yes"}, _btnNo{this, "No"};
};
const engine::ComponentType<UI_PurchasePanel> screenType{"UI_PurchasePanel"};

const engine::ComponentType<PlainInterface<UI_PurchasePanel, UIEventID::Share_OpenPurchasePopUp,
                                           UIEventID::Share_ClosePurchasePopUp, &UI_PurchasePanel::Init>>
    controllerType{"Interface_PurchasePanel"};

}

// Who in the party gets an item that is used on the way?
#include "core/ui_event_id.h"
#include "items/consumable.h"
#include "ui/framework/interface_base.h"
#include "ui/hud/party_choice.h"

// Lets the player pick who gets a consumable in the world. The event opens the party choice with
// the targets that the item's own constraint names, and the pick uses the item and closes the
// choice.
class UI_SelectWorldTarget final : public UI_PartyChoice {};
static const engine::ComponentType<UI_SelectWorldTarget> screenType{"UI_SelectWorldTarget"};

class Interface_SelectWorldTarget final : public Interface_Base<UI_SelectWorldTarget> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		CallOn(UIEventID::World_OpenTargetSelectUI_Consumable, &Interface_SelectWorldTarget::Open_Consumable);
	}

private:
	void Open_Consumable(Consumable *consumable)
	{
		// Holds a Ref of its own, because the pick comes long after this call has returned.
		const auto use = [this, item = Ref<Consumable>(consumable)](Data_Character *target) {
			item->UseOnWorld(target);
			Close();
		};
		Open();
		_refObject->Set(consumable->GetWorldSelectConstraint().Targets(), use);
	}
};
static const engine::ComponentType<Interface_SelectWorldTarget> controllerType{"Interface_SelectWorldTarget"};

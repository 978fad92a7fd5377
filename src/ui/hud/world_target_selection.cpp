// Who in the party gets an item that is used on the way?
#include "campaign/consumables.h"
#include "campaign/party.h"
#include "characters/character.h"
#include "core/ui_event_id.h"
#include "engine/ui/button.h"
#include "items/consumable.h"
#include "ui/framework/interface_base.h"
#include "ui/hud/party_slot.h"

using namespace Global_CampaignData;
using engine::Button, engine::Child, engine::Object;

static const engine::ComponentType<SubUI_TargetAllyCharacter> slotType{"SubUI_TargetAllyCharacter"};

class UI_SelectWorldTarget final : public UI_Base {
public:
	using OnSelectTarget = std::function<void(Data_Character *)>;

	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("targets", _targets);
	}

	void Set(const std::function<bool(Data_Character *)> &isSelectable, OnSelectTarget onSelect)
	{
		_onSelect = std::move(onSelect);
		_btnOkay->onClick.Set(this, [this] { _onSelect(_currentSelectedCharacter.get()); });
		_btnCancel->onClick.Set(this, &UI_SelectWorldTarget::OnClickClose);
		for(const auto &target : _targets)
			target->GetObject().SetActive(false);
		std::size_t next = 0;
		for(Data_Character *ally : 캐릭터::availableAllies()) {
			if(!isSelectable(ally) || next == _targets.size())
				continue;
			SubUI_TargetAllyCharacter &target = *_targets[next++];
			target.GetObject().SetActive(true);
			target.SetCharacter(ally);
			target._btnSelect->onClick.Set(this, [this, &target] { Choose(target); });
		}
		_selectEffect->SetActive(false);
		_btnOkay->SetInteractable(false);
	}

private:
	void Choose(const SubUI_TargetAllyCharacter &target)
	{
		_currentSelectedCharacter = target.refCharacter();
		_selectEffect->SetActive(true);
		_selectEffect->SetPosition(target.GetObject().Position());
		_btnOkay->SetInteractable(true);
	}

	std::vector<engine::Weak<SubUI_TargetAllyCharacter>> _targets;
	Child<Object> _selectEffect{this, "Chosen"};
	Child<Button> _btnOkay{this, "Okay"}, _btnCancel{this, "Cancel"};
	OnSelectTarget _onSelect;
	Ref<Data_Character> _currentSelectedCharacter;
};
static const engine::ComponentType<UI_SelectWorldTarget> screenType{"UI_SelectWorldTarget"};

class Interface_SelectWorldTarget final : public Interface_Base<UI_SelectWorldTarget> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		CallOn(UIEventID::World_OpenTargetSelectUI_Consumable, &Interface_SelectWorldTarget::Open_Consumable);
		CloseOn(UIEventID::World_CloseTargetSelectUI);
	}

private:
	void Open_Consumable(Consumable *consumable)
	{
		const auto use = [this, item = Ref<Consumable>(consumable)](Data_Character *target) {
			소모품::소모품제거(item.get());
			item->CallAffectOnWorld(target);
			Close();
		};
		const WorldSelectConstraint rule = consumable->GetWorldSelectConstraint();
		if(!rule.IsAvailable()) // nobody to choose
			return use(nullptr);
		Open();
		_refObject->Set(rule.isSelectable, use);
	}
};
static const engine::ComponentType<Interface_SelectWorldTarget> controllerType{"Interface_SelectWorldTarget"};

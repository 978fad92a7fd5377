// Somebody wants to join a full party: one of the others leaves, or the newcomer does.
#include "campaign/party.h"
#include "core/ui_event_id.h"
#include "run/combat_target.h"
#include "ui/framework/exchange.h"
#include "ui/hud/party_slot.h"

using Party = Global_CampaignData::캐릭터;
using engine::Button, engine::Child, engine::Object;

class UI_ChangeTarget final : public UI_Base {
public:
	using OnSelectTarget = std::function<void(Data_Character *)>;

	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("targets", _targets);
	}

	void Set(const WorldSelectConstraint &canLeave, Data_Character *newcomer, OnSelectTarget onSelect,
	         const std::function<void()> &onCancel)
	{
		_newCharUI->SetCharacter(newcomer);
		_btnCancel->onClick.Set(onCancel);
		_btnOkay->onClick.Set(this, [this, onSelect = std::move(onSelect)] {
			if(const Ref<Data_Character> chosen = std::exchange(_currentSelectedCharacter, nullptr))
				onSelect(chosen.get());
		});
		_btnOkay->SetInteractable(false);
		_selectEffect->SetActive(false);
		for(const auto &target : _targets)
			target->GetObject().SetActive(false);
		std::size_t next = 0;
		for(Data_Character *ally : Party::availableAllies()) {
			if(!canLeave.isSelectable(ally) || next == _targets.size())
				continue;
			SubUI_TargetAllyCharacter &target = *_targets[next++];
			target.GetObject().SetActive(true);
			target.SetCharacter(ally);
			target._btnSelect->onClick.Set(this, [this, &target] { Choose(target); });
		}
	}

private:
	void Choose(const SubUI_TargetAllyCharacter &target)
	{
		_currentSelectedCharacter = target.refCharacter();
		_selectEffect->SetActive(true);
		_selectEffect->SetPosition(target.GetObject().Position());
		_btnOkay->SetInteractable(true);
	}

	Child<SubUI_TargetAllyCharacter> _newCharUI{this, "New"};
	std::vector<engine::Weak<SubUI_TargetAllyCharacter>> _targets;
	Child<Object> _selectEffect{this, "Chosen"};
	Child<Button> _btnOkay{this, "Okay"}, _btnCancel{this, "Cancel"};
	Ref<Data_Character> _currentSelectedCharacter;
};
static const engine::ComponentType<UI_ChangeTarget> screenType{"UI_ChangeTarget"};

class Interface_ChangeTarget final : public Interface_Exchange<UI_ChangeTarget> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		CallOn(UIEventID::Share_OpenChangeAllyUI, &Interface_ChangeTarget::Open_Ally);
	}

private:
	void Open_Ally(Data_Character *newCharacter, bool 스킬셋생성필요, const Action &onEnd)
	{
		const auto fill = [this, 스킬셋생성필요,
		                   newcomer = Ref<Data_Character>(newCharacter)](UI_ChangeTarget &screen) {
			const auto exchange = [this, 스킬셋생성필요, newcomer](Data_Character *chosen) {
				Party::RemoveAlly(chosen);
				Party::ForceAddNewAlly(newcomer.get(), 스킬셋생성필요);
				End();
			};
			const auto sendAway = [this, newcomer] {
				newcomer->Dispose();
				End();
			};
			screen.Set(WorldSelectConstraint::AllyWithoutPlayer(), newcomer.get(), exchange, sendAway);
		};
		Ask(fill, onEnd);
	}
};
static const engine::ComponentType<Interface_ChangeTarget> controllerType{"Interface_ChangeTarget"};

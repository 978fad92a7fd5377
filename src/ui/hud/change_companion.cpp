// Somebody wants to join a full party: one of the others leaves, or the newcomer does.
#include "campaign/party.h"
#include "core/popup_data.h"
#include "core/ui_event_id.h"
#include "run/combat_target.h"
#include "ui/framework/exchange.h"
#include "ui/hud/party_choice.h"

using Party = Global_CampaignData::캐릭터;

// Lets the player decide who stays when a newcomer meets a full party. Open_Ally fills the screen
// with the newcomer and, as choices, the allies other than the player. Choosing one exchanges the
// two, while cancelling asks first and then turns the newcomer away; both ways finish with End.
class UI_ChangeTarget final : public UI_PartyChoice {
public:
	void Set(Data_Character *newcomer, OnSelectTarget onSelect, const std::function<void()> &onCancel)
	{
		UI_PartyChoice::Set(WorldSelectConstraint::AllyWithoutPlayer().Targets(), std::move(onSelect));
		_newCharUI->SetCharacter(newcomer);
		_btnCancel->onClick.Set(onCancel);
	}

private:
	engine::Child<SubUI_TargetAllyCharacter> _newCharUI{this, "New"};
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
		// The newcomer is captured as a Ref, because the callbacks run only when the player
		// decides, long after this method has returned.
		const auto fill = [this, 스킬셋생성필요,
		                   newcomer = Ref<Data_Character>(newCharacter)](UI_ChangeTarget &screen) {
			const auto exchange = [this, 스킬셋생성필요, newcomer](Data_Character *chosen) {
				Party::Exchange(chosen, newcomer.get(), 스킬셋생성필요);
				End();
			};
			const auto turnAway = [this, newcomer] {
				Party::TurnAway(newcomer.get());
				End();
			};
			// They may have cost something.
			const auto ask = [turnAway] {
				// turnAway is handed to the question and not run here, so pressing cancel alone
				// settles nothing and the choice stays open.
				Global_UIEventSystem::Call_UIEvent(
				    UIEventID::Share_OpenYesNoPopUp,
				    Data_YesNoPanel("UI_NOTICE_REALLYTURNAWAY", turnAway, nullptr, false).AsWarning());
			};
			screen.Set(newcomer.get(), exchange, ask);
		};
		Ask(fill, onEnd);
	}
};
static const engine::ComponentType<Interface_ChangeTarget> controllerType{"Interface_ChangeTarget"};

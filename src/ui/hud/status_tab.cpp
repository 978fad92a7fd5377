// The party: who the hero has become, and who stands where. Two taps move somebody: the first opens that one's page.
#include "campaign/party.h"
#include "characters/character.h"
#include "core/resource_loader.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/portrait.h"
#include "ui/hud/screen_figure.h"
#include "ui/hud/tooltip_source.h"

#include <algorithm>

using Party = Global_CampaignData::캐릭터;
using UI = Global_UIEventSystem;
using engine::Button, engine::Child, engine::Image, engine::Label, engine::Object;

class SubUI_AllyMember final : public engine::Component {
public:
	void Show(Data_Character *member)
	{
		// The earlier figure goes first, or two would stand in one place. Without a member the
		// place stays empty.
		for(const auto &before : _characterPivot->Children())
			before->Destroy();
		if(member)
			StandOnScreen(*_characterPivot, member->characterID(), 58);
	}
	void Mark(bool isChosen, bool isChangable)
	{
		_chosen->SetActive(isChosen);
		_changePosImage->SetActive(isChangable);
	}

	Child<Button> _btnSelect{this, "Touch"};

private:
	Child<Object> _characterPivot{this, "Figure"}, _changePosImage{this, "Free"}, _chosen{this, "Chosen"};
};
static const engine::ComponentType<SubUI_AllyMember> memberType{"SubUI_AllyMember"};

class UI_StatusTab final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("places", _allyUIs);
	}
	void OnStart() override
	{
		UI_Base::OnStart();
		const CharacterID hero = Party::PlayerCharacter()->characterID();
		_txtClassName->SetText(EnumExtension::DataSheetName(hero));
		_badge->SetPicture(Global_ResourceLoader::LoadIcon_Badge(hero));
		// Comes before RefreshVp, which also sets the expression of the portrait. A hero without
		// one leaves the pointer empty, and the rest of the page works as usual.
		if(Object *portrait = Global_ResourceLoader::LoadCharacterPortraitObject(hero, _portraitPos)) {
			_currentPortrait = portrait->Get<Graphic_Portrait>();
			_currentPortrait->SetLayerOrder(101);
		}
		RefreshVp();
		// The index of a button is also the index into allies(), so the buttons must be listed in
		// the order of the party.
		for(int place = 0; place < static_cast<int>(_allyUIs.size()); ++place)
			_allyUIs[static_cast<std::size_t>(place)]->_btnSelect->onClick.Set(this,
			                                                                   [this, place] { OnClickAlly(place); });
		ShowParty();
		_btnOutsideUI->onClick.Set(this, [] { UI::Call_UIEvent(UIEventID::Share_CloseStatusTab); });
		_formationInfo->SetData("UI_STATUS_FORMATION", true, false, false).SetOption(false, true);
		_standingInfo->SetData("UI_STATUS_STANDING", true, false, false);
	}

	void RefreshVp()
	{
		const float half = _vpRange->Area().size.x / 2;
		const float good = static_cast<float>(Party::성향::PlayerVp()) / 100;
		// Higher values move the marker to the left: in a range 400 wide, 50 gives -100 from the
		// middle, and 150 is held at the edge, -200.
		_vpGauge->SetAnchoredPosition({std::clamp(-good, -1.f, 1.f) * half, 0});
		if(_currentPortrait)
			_currentPortrait->SetAs(PortraitOf(Party::성향::성향등급));
	}
	void ShowParty()
	{
		for(std::size_t place = 0; place < _allyUIs.size(); ++place)
			_allyUIs[place]->Show(Party::allies()[place].get());
		// After a change the remembered index could point to somebody else, so the choice is
		// dropped.
		ChooseNobody();
	}
	void ChooseNobody() { Choose(-1); }

private:
	void Choose(int place)
	{
		_currentSelectedAlly = place;
		// With place 1 of three chosen, 0 and 2 are marked as places to move to. With -1 no place
		// gets either mark.
		for(int i = 0; i < static_cast<int>(_allyUIs.size()); ++i)
			_allyUIs[static_cast<std::size_t>(i)]->Mark(i == place, place >= 0 && i != place);
		_hint->SetText(KeyExtension::GetText(place >= 0 ? "UI_STATUS_MOVE" : "UI_STATUS_CHOOSE"));
	}
	void OnClickAlly(int place)
	{
		Data_Character *member = Party::allies()[static_cast<std::size_t>(place)].get();
		// The second tap ends the move: 0 and then 2 swaps the two, also if 2 is empty, while 0
		// twice just lets go. A first tap on an empty place does nothing.
		if(_currentSelectedAlly >= 0) {
			if(place != _currentSelectedAlly)
				Party::SwapAllies(_currentSelectedAlly, place);
			ShowParty();
			// This also calls ChooseNobody through the controller below, which changes nothing
			// more, as ShowParty has already dropped the choice.
			UI::Call_UIEvent(UIEventID::World_Close동료정보창);
		} else if(member) {
			// The choice is in place before the event goes out, so whatever reacts to it finds the
			// page up to date.
			Choose(place);
			UI::Call_UIEvent(UIEventID::World_Open동료정보창, member);
		}
	}

	Child<Label> _txtClassName{this, "Name"}, _hint{this, "Hint"};
	Child<Image> _badge{this, "Badge"};
	Child<Object> _portraitPos{this, "Portrait"}, _vpGauge{this, "Standing"}, _vpRange{this, "Range"};
	std::vector<engine::Weak<SubUI_AllyMember>> _allyUIs; // from the front
	// "Range" is also _vpRange: the object that gives the gauge its width explains it too.
	Child<SubUI_ToolTipableObject> _formationInfo{this, "Formation"}, _standingInfo{this, "Range"};
	Child<Button> _btnOutsideUI{this, "Outside"};
	engine::Weak<Graphic_Portrait> _currentPortrait;
	// An index into _allyUIs and allies(), or -1 while nobody is chosen.
	int _currentSelectedAlly = -1;
};
static const engine::ComponentType<UI_StatusTab> screenType{"UI_StatusTab"};

class Interface_StatusTab final : public Interface_Base<UI_StatusTab> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::Share_OpenStatusTab);
		CloseOn(UIEventID::Share_CloseStatusTab);
		DoOn(UIEventID::Global_On성향수치변동, [](UI_StatusTab &tab, auto...) { tab.RefreshVp(); });
		// Somebody who leaves must vanish from the page, and a half-finished move ends with it.
		DoOn(UIEventID::Global_On동료해산, [](UI_StatusTab &tab, auto...) { tab.ShowParty(); });
		// However the companion's page is closed, the pending move is dropped with it, so the next
		// tap counts as a first one.
		DoOn(UIEventID::World_Close동료정보창, &UI_StatusTab::ChooseNobody);
	}

private:
	void OnRefObjectClosed() override { UI::Call_UIEvent(UIEventID::Share_OnCloseStatusTab); }
};
static const engine::ComponentType<Interface_StatusTab> controllerType{"Interface_StatusTab"};

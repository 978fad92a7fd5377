// The page of one of the party, beside the party itself: how somebody is, has grown and feels. And what they can do,
// which they learn by themselves.
#include "campaign/companion_lines.h"
#include "campaign/party.h"
#include "characters/ally_character.h"
#include "core/ids/ally_favorability.h"
#include "core/ids/skill_id.h"
#include "core/popup_data.h"
#include "core/resource_loader.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "events/in_world_events.h"
#include "ui/framework/gauge.h"
#include "ui/framework/interface_base.h"
#include "ui/hud/screen_figure.h"
#include "ui/hud/skill_tree_grid.h"
#include "ui/hud/tooltip_cards.h"
#include "ui/hud/tooltip_data.h"
#include "ui/hud/tooltip_source.h"

using Party = Global_CampaignData::캐릭터;
using UI = Global_UIEventSystem;
using engine::Button, engine::Child, engine::Image, engine::Label, engine::Object;

// --- experience, in steps

class Graphic_ExpGaugeBar final : public Graphic_GaugeBar {
public:
	void Describe(engine::Fields &fields) override
	{
		Graphic_GaugeBar::Describe(fields);
		fields("prefabMark", _prefabMark);
	}
	void SetValue(int current, int max)
	{
		Graphic_GaugeBar::SetValue(current, max);
		// The number of marks depends on max, so the old ones go before new ones are set.
		for(const auto &mark : _marks->Children())
			mark->Destroy();
		// A bar 200 wide with a max of 5 gets marks at 40, 80, 120 and 160, none at either end. A
		// max of 0 is divided as 1 and, like 1, gives no marks.
		const float step = _marks->Area().size.x / static_cast<float>(std::max(max, 1));
		for(int i = 1; i < max; ++i)
			_prefabMark.Make(_marks).SetAnchoredPosition({step * static_cast<float>(i), 0});
	}

private:
	engine::Prefab _prefabMark;
	Child<Object> _marks{this, "Marks"};
};
static const engine::ComponentType<Graphic_ExpGaugeBar> gaugeType{"Graphic_ExpGaugeBar"};

class SubUI_ExpToolTipHandler final : public TooltipSource {
	void ShowTooltip() override
	{
		using KeyExtension::GetText;
		const Data_Tooltip about(GetText("UI_STATUS_ALLYEXP"), GetText("UI_STATUS_ALLYEXP_DESCRIPTION"), {}, false);
		UI::Call_UIEvent(UIEventID::ToolTipShow, about, GetObject().Position());
	}
};
static const engine::ComponentType<SubUI_ExpToolTipHandler> expHelpType{"SubUI_ExpToolTipHandler"};

class SubUI_AllyToolTipHandler final : public TooltipSource {
public:
	void SetCharacter(std::optional<CharacterID> id) { _refID = id; }

private:
	void ShowTooltip() override
	{
		// Without an id there is nothing to tell, so pointing at it shows nothing.
		if(_refID)
			UI::Call_UIEvent(UIEventID::ToolTipShow_Ally, *_refID, GetObject().Position());
	}
	std::optional<CharacterID> _refID;
};
static const engine::ComponentType<SubUI_AllyToolTipHandler> allyHelpType{"SubUI_AllyToolTipHandler"};

// --- the page

class UI_AllyInfo final : public UI_Base {
public:
	// Fills the whole page from one character. The old figure is destroyed first, so it may be
	// called again on a page that is already filled.
	void SetCharacter(Data_Character *who)
	{
		_refCharacter = who;
		for(const auto &before : _characterPivot->Children())
			before->Destroy();
		StandOnScreen(*_characterPivot, who->characterID(), 78);
		_txtCharacterName->SetText(EnumExtension::DataSheetName(who->characterID()));
		_hp->SetValue(who->현재생명력, who->최대생명력());

		// Null for anybody who is no Data_AllyCharacter. Experience, favour, growth and the button
		// for the skills are then all hidden, so each use below has to allow for null.
		const auto *companion = dynamic_cast<const Data_AllyCharacter *>(who);
		const bool isKnown = companion || who->IsPlayer();
		// Somebody who is neither a companion nor the player gets no tooltip, yet can still be
		// dismissed.
		_toolTipHandler->SetCharacter(isKnown ? std::optional(who->characterID()) : std::nullopt);
		_btnDismiss->GetObject().SetActive(!who->IsPlayer());
		_btnShowSkills->GetObject().SetActive(companion);
		_btnDismiss->onClick.Set(this, &UI_AllyInfo::OnClick_Dismiss);
		_btnShowSkills->onClick.Set(
		    this, [this] { UI::Call_UIEvent(UIEventID::Share_OpenAllySkillTab, _refCharacter.get()); });
		ShowExperience(companion);
		ShowFavour(companion);
		// A bonus of 0 hides its part; a negative one would be shown with its sign.
		const auto show = [](Object &part, int bonus) {
			part.SetActive(bonus != 0);
			part.Find("Number")->Get<Label>()->SetText(std::to_string(bonus));
		};
		show(*_attack, companion ? companion->추가공격력 : 0);
		show(*_defence, companion ? companion->추가방어력 : 0);
		show(*_life, companion ? companion->추가생명력 : 0);
		// Hidden as a whole when all three bonuses are 0, so no empty frame is left.
		_growth->SetActive(companion && (companion->추가공격력 || companion->추가방어력 || companion->추가생명력));
	}

private:
	void ShowExperience(const Data_AllyCharacter *companion)
	{
		const bool learns = companion && companion->is경험치사용함();
		_experience->SetActive(learns);
		if(!learns)
			return;
		const int needed = companion->승급필요경험치();
		// The bar is set to its maximum only if the experience suffices and no further automatic
		// step exists. With 5 of 5 and a step to come it shows 5 of 5; with 3 of 5 it shows that
		// in either case.
		if(companion->is자동승급가능한다음단계존재() || companion->현재경험치 < needed)
			_exp->SetValue(companion->현재경험치, needed);
		else
			_exp->SetMax();
	}
	void ShowFavour(const Data_AllyCharacter *companion)
	{
		// The ordinary degree of favour has no picture here; only the others show an icon.
		const bool isSpecial = companion && companion->친밀도() != AllyFavorability::일반;
		_imgFavorIcon->GetObject().SetActive(isSpecial);
		if(isSpecial)
			_imgFavorIcon->SetPicture(Global_ResourceLoader::LoadIcon(companion->친밀도()));
	}

	void OnClick_Dismiss()
	{
		// The answer may come when the page is long closed. So the screen is held weakly and asked
		// for before use, and the character is captured by itself and not read from the page.
		const auto partWays = [screen = engine::Weak<UI_AllyInfo>(this), who = _refCharacter] {
			if(!Party::ContainsAlly(who.get())) // a second answer
				return;
			// Removed before the events go out, so that whoever listens finds the party without
			// them. The tab with their skills is closed next, and the page last.
			Party::RemoveAlly(who.get());
			UI::Call_UIEvent(UIEventID::Global_On동료해산);
			UI::Call_UIEvent(UIEventID::Share_CloseAllySkillTab);
			if(screen)
				screen->OnClickClose();
		};
		UI::Call_UIEvent(UIEventID::Share_OpenYesNoPopUp,
		                 Data_YesNoPanel("UI_STATUS_DISMISS", "UI_STATUS_DISMISS_WARNING", "UI_COMMON_YES",
		                                 "UI_COMMON_NO", partWays, nullptr, true)
		                     .AsWarning());
	}

	Child<Object> _characterPivot{this, "Figure"}, _experience{this, "Experience"}, _growth{this, "Growth"},
	    _attack{this, "Growth/Attack"}, _defence{this, "Growth/Defence"}, _life{this, "Growth/Life"};
	Child<Label> _txtCharacterName{this, "Name"};
	Child<Image> _imgFavorIcon{this, "Favour"};
	Child<Graphic_GaugeBar> _hp{this, "Health"};
	Child<Graphic_ExpGaugeBar> _exp{this, "Experience/Bar"};
	Child<SubUI_AllyToolTipHandler> _toolTipHandler{this, "Help"};
	Child<Button> _btnDismiss{this, "Dismiss"}, _btnShowSkills{this, "Skills"};
	Ref<Data_Character> _refCharacter;
};
static const engine::ComponentType<UI_AllyInfo> screenType{"UI_AllyInfo"};

class Interface_AllyInfo final : public Interface_Base<UI_AllyInfo> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::World_Open동료정보창, &UI_AllyInfo::SetCharacter);
		// This event is also raised by the page itself when it closes, and the tab with the skills
		// closes on it too.
		CloseOn(UIEventID::World_Close동료정보창);
		CloseOn(UIEventID::Share_OnCloseStatusTab);
	}

private:
	// However it was closed: what hangs on it goes along, and nobody is chosen any more.
	void OnRefObjectClosed() override { UI::Call_UIEvent(UIEventID::World_Close동료정보창); }
};
static const engine::ComponentType<Interface_AllyInfo> controllerType{"Interface_AllyInfo"};

// --- their skills

class UI_AllySkillTab final : public UI_Base {
public:
	// Starts with nothing selected: the content is hidden and the words are set to no skill. Then
	// the tree is loaded for those who have a line to learn.
	void Init(Data_Character *who)
	{
		_btnOutsideUI->onClick.Set(this, [] { UI::Call_UIEvent(UIEventID::Share_CloseAllySkillTab); });
		_toolTipContent->SetActive(false);
		_skillInfo->SetData(SkillID::None);
		// Without a line the tab stays open with an empty place for the tree, and _skillTree stays
		// empty. OnSkillSelected is not reached then, as only the tree calls it.
		if(!CompanionLine::Of(who->characterID())) // it learns nothing
			return;
		// Kept in the member before Init, since the callback handed over there reads the selection
		// through it.
		_skillTree = Global_ResourceLoader::LoadAllySkillTreeGrid(_gridParent).Get<SubUI_SkillTreeGrid>();
		_skillTree->Init(who, [this] { OnSkillSelected(); });
		_skillTree->Refresh();
	}

private:
	void OnSkillSelected()
	{
		const SkillID id = _skillTree->currentSelectedSkillID();
		// With nothing selected the content is hidden and its tooltip is left alone, while the
		// words are still told, so that they don't go on describing the last skill.
		_toolTipContent->SetActive(id != SkillID::None);
		_skillInfo->SetData(id);
		if(id != SkillID::None)
			_skillToolTip->SetSkillData(id);
	}

	Child<Object> _gridParent{this, "Tree"}, _toolTipContent{this, "Content"};
	Child<ToolTip_Skill> _skillToolTip{this, "Content/Skill"};
	Child<SubUI_SkillInfo> _skillInfo{this, "Words"};
	Child<Button> _btnOutsideUI{this, "Outside"};
	engine::Weak<SubUI_SkillTreeGrid> _skillTree;
};
static const engine::ComponentType<UI_AllySkillTab> skillScreenType{"UI_AllySkillTab"};

class Interface_AllySkillTab final : public Interface_Base<UI_AllySkillTab> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		CallOn(UIEventID::Share_OpenAllySkillTab, [this](Data_Character *who) {
			// A tab that is already open keeps its companion; a request for another one is ignored
			// until it has been closed.
			if(IsShowing())
				return;
			Open();
			// Only after Open, which makes the screen that _refObject points to.
			_refObject->Init(who);
		});
		CloseOn(UIEventID::Share_CloseAllySkillTab);
		// The tab belongs to the page beside it and goes when that one does.
		CloseOn(UIEventID::World_Close동료정보창);
	}

private:
	void OnRefObjectClosed() override { UI::Call_UIEvent(UIEventID::Share_OnCloseAllySkillTab); }
};
static const engine::ComponentType<Interface_AllySkillTab> skillControllerType{"Interface_AllySkillTab"};

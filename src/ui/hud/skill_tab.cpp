// Where the hero learns: a tree of skills on the left, what one of them does and costs on the right.
#include "artifacts/skill_lore.h"
#include "campaign/artifacts.h"
#include "campaign/campaign.h"
#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "core/format.h"
#include "core/ids/artifact_id.h"
#include "core/ids/campaign_mode.h"
#include "core/numbers.h"
#include "core/popup_data.h"
#include "core/resource_loader.h"
#include "core/sound.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "skills/skill.h"
#include "ui/framework/colors.h"
#include "ui/framework/interface_base.h"
#include "ui/hud/skill_tree_grid.h"
#include "ui/hud/tooltip_cards.h"
#include "ui/hud/tooltip_source.h"
#include "ui/run/tutorial.h"

#include <algorithm>

using namespace Global_CampaignData;
using UI = Global_UIEventSystem;
using engine::Button, engine::Child, engine::Image, engine::Label, engine::Object;
using KeyExtension::GetText;

// --- a tree is chosen by its tab

class SubUI_SkillTreeTab final : public engine::Component {
public:
	// The picture goes onto the same "Touch" child that takes the tap, so the button itself shows
	// which tree is open.
	void SetChosen(bool on) { _face->SetPicture(on ? "Panel/Button" : "Panel/Slot"); }

	Child<Button> _button{this, "Touch"};
	Child<Image> _badge{this, "Badge"};
	Child<Label> _name{this, "Name"};

private:
	Child<Image> _face{this, "Touch"};
};
static const engine::ComponentType<SubUI_SkillTreeTab> tabType{"SubUI_SkillTreeTab"};

// --- the screen

class UI_SkillTab final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("tabs", _tabs);
	}
	void OnCreate() override
	{
		UI_Base::OnCreate();
		_btnTrain->onClick.Add(this, &UI_SkillTab::OnClickTrain);
		_btnRefund->onClick.Add(this, &UI_SkillTab::OnClickRefund);
		_btnOutsideUI->onClick.Add(this, [] { UI::Call_UIEvent(UIEventID::Share_ClosePlayerSkillTab); });
	}

	void Init();
	void RefreshSP();
	void FocusSkill(SkillID id); // in whichever tree it stands

private:
	void AddTree(Object &tree);
	void OnTabSelected(int index);
	void OnSkillSelected();
	// The skill may be null when nothing is chosen. The two flags are never both true, as
	// OnSkillSelected rules out a refund while the skill can be learned.
	void ShowPrice(Data_Skill *skill, bool canLearn, bool canRefund);
	void OnClickTrain();
	void OnClickRefund();
	void Refund(SkillID id);
	void ShowChange();

	Child<Label> _txtRemainSP{this, "Points"}, _txtCostSP{this, "Cost"}, _txtCostHP_Optional{this, "CostInLife"},
	    _txtUpgradeSp{this, "Upgrade/Number"}, _txtTrain{this, "Train/Label"};
	Child<Object> _gridParent{this, "Trees"}, _toolTipContent{this, "Content"};
	Child<Button> _btnTrain{this, "Train"}, _btnRefund{this, "Refund"}, _btnOutsideUI{this, "Outside"},
	    _btnClose{this, "Window/Close"};
	Child<Image> _upgradeGauge{this, "Upgrade/Fill"}, _skillIcon{this, "Content/Icon"};
	Child<ToolTip_Skill> _skillToolTip{this, "Content/Skill"};
	Child<SubUI_SkillInfo> _skillInfo{this, "Words"};
	// Tab i belongs to tree i of _skillTreeUIs. There may be more tabs than trees, but not fewer.
	std::vector<engine::Weak<SubUI_SkillTreeTab>> _tabs;
	std::vector<engine::Weak<SubUI_SkillTreeGrid>> _skillTreeUIs;
	engine::Weak<SubUI_SkillTreeGrid> _currentSelectedSkillTree;
};
static const engine::ComponentType<UI_SkillTab> screenType{"UI_SkillTab"};

// Expects _skillTreeUIs to be empty, because the default tree must land at index 0 and the tabs of
// the classes are counted from there.
void UI_SkillTab::Init()
{
	const CharacterID hero = 캐릭터::PlayerCharacter()->characterID();
	AddTree(Global_ResourceLoader::LoadDefaultSkillTreeGrid(hero, _gridParent));
	_skillTreeUIs[0]->LoadVariableSkills();
	for(const CharacterID playerClass : 캐릭터::전직트리()) {
		// Before AddTree, the number of trees is the index that the next one will get: with only
		// the default tree there, the first class takes tab 1. More classes than tabs make at()
		// throw.
		SubUI_SkillTreeTab &tab = *_tabs.at(_skillTreeUIs.size());
		tab._badge->SetPicture(Global_ResourceLoader::LoadIcon_Badge(playerClass));
		tab._name->SetText(EnumExtension::DataSheetName(playerClass));
		AddTree(Global_ResourceLoader::LoadSkillTreeGrid(playerClass, _gridParent));
	}
	for(std::size_t i = 0; i < _tabs.size(); ++i) {
		// With five tabs and three trees, tabs 3 and 4 are hidden, so their handlers can't pass an
		// index that has no tree.
		_tabs[i]->GetObject().SetActive(i < _skillTreeUIs.size());
		_tabs[i]->_button->onClick.Set(this, [this, i] {
			Sound_Global::Instance->Play(Sound_Global::UI_일반클릭);
			OnTabSelected(static_cast<int>(i));
		});
	}
	// The tutorial starts on the default tree, where the slot that it registers below stands.
	// Otherwise the tree added last opens, which is the default one again if there are no classes.
	OnTabSelected(캠페인모드 == CampaignMode::튜토리얼 ? 0 : static_cast<int>(_skillTreeUIs.size()) - 1);
	RefreshSP();
	if(캠페인모드 == CampaignMode::튜토리얼) {
		// Slot 3 is the fourth in the order of adding, not a position on the screen.
		Global_TutorialSystem::RegisterTutorialObject(TutorialObjectID::더슬버튼,
		                                              &_skillTreeUIs[0]->GetSkillSlotButton(3));
		Global_TutorialSystem::RegisterTutorialObject(TutorialObjectID::배우기버튼, _btnTrain);
		Global_TutorialSystem::RegisterTutorialObject(TutorialObjectID::닫기버튼, _btnClose);
	}
}

void UI_SkillTab::AddTree(Object &tree)
{
	_skillTreeUIs.emplace_back(tree.Get<SubUI_SkillTreeGrid>());
	// The callback names neither tree nor skill. OnSkillSelected asks the current tree, which is
	// the one left active for tapping.
	_skillTreeUIs.back()->Init(캐릭터::PlayerCharacter(), [this] { OnSkillSelected(); });
}

void UI_SkillTab::OnTabSelected(int index)
{
	for(int i = 0; i < static_cast<int>(_skillTreeUIs.size()); ++i) {
		_skillTreeUIs[static_cast<std::size_t>(i)]->GetObject().SetActive(i == index);
		_tabs[static_cast<std::size_t>(i)]->SetChosen(i == index);
	}
	// Must be set before OnSkillSelected, which reads the choice from it. Each tree keeps its own
	// choice, so coming back to a tab brings back the skill chosen there.
	_currentSelectedSkillTree = _skillTreeUIs.at(static_cast<std::size_t>(index));
	// ShowChange refreshes just the tree in front, so a hidden one may be out of date until it is
	// opened here.
	_currentSelectedSkillTree->Refresh();
	OnSkillSelected();
}

void UI_SkillTab::FocusSkill(SkillID id)
{
	const auto tree = std::ranges::find_if(_skillTreeUIs, [id](const auto &each) { return each->Shows(id); });
	if(tree != _skillTreeUIs.end() && *tree != _currentSelectedSkillTree)
		OnTabSelected(static_cast<int>(tree - _skillTreeUIs.begin()));
	// Looks for the skill that a slot shows, which is why a newly opened tree is refreshed by
	// OnTabSelected first. If no tree shows the skill, no slot matches and the choice stays as it
	// is.
	_currentSelectedSkillTree->FocusSkill(id);
}

void UI_SkillTab::RefreshSP()
{
	_txtRemainSP->SetText(Format(GetText("UI_SKILLTAB_POINTS"), 스킬트리::remainSkillPoint()));
	const int spent = 스킬트리::누적소모SP(), needed = 스킬트리::전직필요SP();
	// A negative number means that there is no next step to count towards, so the whole line is
	// hidden.
	_txtUpgradeSp->GetObject().SetActive(needed >= 0);
	_txtUpgradeSp->SetText(Format("{0} ({1}/{2})", GetText("UI_SKILLTAB_UPGRADE"), spent, needed));
	// 10 spent of 40 needed fills a quarter, and 50 of 40 stays at full. Zero or less counts as
	// full, which also avoids dividing by zero.
	_upgradeGauge->SetFill(needed > 0 ? std::min(1.f, static_cast<float>(spent) / static_cast<float>(needed)) : 1);
}

// --- the chosen skill

void UI_SkillTab::OnSkillSelected()
{
	const SkillID id = _currentSelectedSkillTree->currentSelectedSkillID();
	Data_Skill *skill = 스킬트리::GetSkill(id);
	_skillInfo->SetData(id);
	_toolTipContent->SetActive(id != SkillID::None);
	// With nothing chosen, the card and the icon keep their last content, unseen because the panel
	// around them is hidden.
	if(id != SkillID::None) {
		_skillToolTip->SetSkillData(id);
		_skillIcon->SetPicture(Global_ResourceLoader::LoadIcon(id));
	}
	const bool canLearn = skill && 스킬트리::Trainable(id);
	ShowPrice(skill, canLearn, !canLearn && 스킬트리::Refundable(id));
}

// A line of its own, or nothing. The lines of the tree don't show everything that must be learned first. It is called
// as the tree calls it: a class change may have put something better in its place.
static std::string NamesNeededFor(const Data_Skill &skill)
{
	if(skill.isTrained())
		return "";
	// Missing skills A and B give "A, B": the comma goes in front of every name but the first.
	std::string names;
	for(const SkillID needed : 스킬트리::StillNeeded(skill.id()))
		names += (names.empty() ? "" : ", ") + EnumExtension::DataSheetName(스킬트리::GetUpgradedID(needed));
	return names.empty() ? "" : Format(GetText("UI_SKILLTAB_NEEDED"), names) + "\n";
}

void UI_SkillTab::ShowPrice(Data_Skill *skill, bool canLearn, bool canRefund)
{
	// The two buttons replace each other. Training stays visible but can't be tapped when the
	// skill can't be learned, while the refund shows up only when it is possible.
	_btnTrain->GetObject().SetActive(!canRefund);
	_btnTrain->SetInteractable(canLearn);
	_txtTrain->SetText(GetText(!skill || !skill->isTrained() ? "UI_SKILLTAB_TRAIN"
	                           : skill->isObsolete()         ? "UI_SKILLTAB_FORGOTTEN"
	                                                         : "UI_SKILLTAB_LEARNT"));
	_btnRefund->GetObject().SetActive(canRefund);
	_btnRefund->SetInteractable(canRefund);
	// Stays empty without a skill. A learned skill that can't be refunded still shows what it
	// costs.
	std::string price;
	if(skill && canRefund)
		price = Format(GetText("UI_SKILLTAB_REFUNDCOST"), 스킬트리::RefundOf(*skill));
	else if(skill)
		price = NamesNeededFor(*skill) + Format(GetText("UI_SKILLTAB_COST"), skill->costSP());
	_txtCostSP->SetText(price);
	constexpr engine::Color paper{1, 0.96f, 0.86f, 1};
	// A skill for 3 points turns the text to badColor when 2 are left, whether or not its other
	// conditions are met. A learned one never does.
	const bool isTooDear = skill && !skill->isTrained() && skill->costSP() > 스킬트리::remainSkillPoint();
	_txtCostSP->SetColor(isTooDear ? badColor : paper);

	// The artifact adds its price in life only where a purchase is still open: the skill is
	// unlocked, not learned, and at least one point remains. A null skill ends the test first, so
	// GetHpCost gets a real one.
	const bool paysWithLife = skill && 유물::Has활성화된유물(ArtifactID::붉은역오망성) &&
	                          스킬트리::Unlocked(skill->id()) && !skill->isTrained() && !canRefund &&
	                          스킬트리::remainSkillPoint() >= 1;
	const int life = paysWithLife ? Artifact_붉은역오망성::GetHpCost(skill) : 0;
	// A price of 7 reads "-7"; nothing is written for zero.
	_txtCostHP_Optional->SetText(life > 0 ? "-" + std::to_string(life) : "");
}

void UI_SkillTab::ShowChange()
{
	// The tree has to be refreshed before OnSkillSelected, since learning or refunding may change
	// which skill the chosen slot shows, and the description is read from that slot. Both actions
	// end here, so both make the slot flash.
	RefreshSP();
	_currentSelectedSkillTree->Refresh();
	_currentSelectedSkillTree->ShowTrainEffect();
	OnSkillSelected();
}

void UI_SkillTab::OnClickTrain()
{
	Sound_World::Instance->Play(Sound_World::UI_스킬습득);
	// Nothing is checked here: the button takes taps only while ShowPrice has found the skill
	// trainable.
	스킬트리::Train(_currentSelectedSkillTree->currentSelectedSkillID());
	ShowChange();
}

void UI_SkillTab::OnClickRefund()
{
	// The id is taken when the question is asked, so the answer concerns that skill even if
	// another has been chosen since. The screen is held weakly, because it may be gone before the
	// answer comes.
	const auto refund = [screen = engine::Weak<UI_SkillTab>(this),
	                     id = _currentSelectedSkillTree->currentSelectedSkillID()] {
		if(screen)
			screen->Refund(id);
	};
	UI::Call_UIEvent(UIEventID::Share_OpenYesNoPopUp,
	                 Data_YesNoPanel("UI_NOTICE_REALLYREFUNDSKILL", refund, nullptr, false).AsWarning());
}

void UI_SkillTab::Refund(SkillID id)
{
	if(!스킬트리::Refundable(id)) // a second answer finds it refunded
		return;
	Sound_World::Instance->Play(Sound_World::UI_스킬습득);
	스킬트리::Refund(id);
	ShowChange();
}

// --- who opens it

class Interface_SkillTab final : public Interface_Base<UI_SkillTab> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		CallOn(UIEventID::Share_OpenSkillTab, &Interface_SkillTab::OpenPlayerSkillTab);
		CallOn(UIEventID::Share_OpenSkillTabWithFocus, &Interface_SkillTab::OpenPlayerSkillTab_WithFocus);
		CloseOn(UIEventID::World_Open전직UI);
		CloseOn(UIEventID::Share_ClosePlayerSkillTab);
		// Redraws the points and the gauge alone; slots and price stay as they are until the next
		// selection or ShowChange.
		DoOn(UIEventID::Global_OnSP변동, &UI_SkillTab::RefreshSP);
	}

private:
	void OpenPlayerSkillTab()
	{
		// A screen that is already open goes first, as Init appends its trees and counts on
		// starting with none.
		Close();
		Open();
		_refObject->Init();
	}
	void OpenPlayerSkillTab_WithFocus(SkillID id)
	{
		OpenPlayerSkillTab();
		// The focus is set in a delayed call, after Init has chosen a tab and filled its slots. By
		// then the screen may have been closed, hence the check.
		const auto focus = [screen = _refObject, id] {
			if(screen)
				screen->FocusSkill(id);
		};
		Global_AsyncDelegate::InvokeDelay(focus, 0);
	}
	void OnRefObjectClosed() override { UI::Call_UIEvent(UIEventID::Share_OnClosePlayerSkillTab); }
};
static const engine::ComponentType<Interface_SkillTab> controllerType{"Interface_SkillTab"};

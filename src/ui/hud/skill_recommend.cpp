// Beside the dice waits what the hero could learn right now: at most two skills, the cheaper one first.
#include "account/settings.h"
#include "campaign/artifacts.h"
#include "campaign/skill_tree.h"
#include "campaign/world.h"
#include "core/ids/artifact_id.h"
#include "core/ids/skill_id.h"
#include "core/resource_loader.h"
#include "core/sound.h"
#include "core/tables/key.h"
#include "core/tables/rows.h"
#include "core/ui_event_id.h"
#include "engine/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/pointer.h"
#include "skills/skill.h"
#include "skills/skill_set.h"
#include "ui/framework/interface_base.h"
#include "ui/hud/tooltip_source.h"

#include <algorithm>

using namespace Global_CampaignData;
using UI = Global_UIEventSystem;
using engine::Button, engine::Child, engine::Image, engine::Label;

// One offered skill. It only shows; the screen hangs the handlers on its public buttons, because
// learning and dismissing change the list of offers, which the panel doesn't know.
class SubUI_SkillRecommendPanel final : public engine::Component {
public:
	void SetData(SkillID id)
	{
		Data_Skill &skill = *스킬트리::GetSkill(id);
		_skillIconImg->SetPicture(Global_ResourceLoader::LoadIcon(id));
		_about->SetThing(Key::GetKey(id));
		_skillNameTxt->SetText(EnumExtension::DataSheetName(id));
		_requiredSPTxt->SetText(std::to_string(skill.costSP()));
		_skillTypeTxt->SetText(
		    KeyExtension::GetText("UI_SKILLRECOMMEND_SKILLTYPE_" + std::to_string(skill.data.skilltype)));
	}

	Child<Button> _skillIconBtn{this, "About"}, _acquireBtn{this, "Learn"}, _exitBtn{this, "Dismiss"};

private:
	Child<ThingTooltip> _about{this, "About"}; // held; a tap shows where in the tree it stands
	Child<Image> _skillIconImg{this, "About/Icon"};
	Child<Label> _skillNameTxt{this, "Name"}, _skillTypeTxt{this, "Kind"}, _requiredSPTxt{this, "Cost"};
};
static const engine::ComponentType<SubUI_SkillRecommendPanel> panelType{"SubUI_SkillRecommendPanel"};

// Keeps offers and panels in step by index: the skill at i is shown on panel i. Changes go to
// _skillIDs first, and RefreshUI then brings the panels in line. Whether the dice need the place
// is kept apart in _isShown, so the offers outlast being hidden.
class UI_SkillRecommend final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("panels", _panels);
	}
	void OnStart() override;

	void RecommendSkill();
	void CloseRecommendSkill();
	void ShowBeforeRoll(bool isBefore) // then the dice need the place
	{
		_isShown = isBefore;
		RefreshUI();
	}

private:
	static std::vector<SkillID> Choose();
	void RefreshUI();
	void AcquireSkill(int index);
	void ClosePanel(int index);

	std::vector<engine::Weak<SubUI_SkillRecommendPanel>> _panels;
	std::vector<SkillID> _skillIDs; // at most one for each panel
	bool _isShown = true;
};
static const engine::ComponentType<UI_SkillRecommend> screenType{"UI_SkillRecommend"};

void UI_SkillRecommend::OnStart()
{
	UI_Base::OnStart();
	for(int i = 0; i < static_cast<int>(_panels.size()); ++i) {
		// The handlers are added once but the offers change, so they hold the index and look up
		// the skill at the moment of the tap.
		_panels[i]->_skillIconBtn->onClick.Add(
		    this, [this, i] { UI::Call_UIEvent(UIEventID::Share_OpenSkillTabWithFocus, _skillIDs.at(i)); });
		_panels[i]->_acquireBtn->onClick.Add(this, [this, i] { AcquireSkill(i); });
		_panels[i]->_exitBtn->onClick.Add(this, [this, i] { ClosePanel(i); });
	}
	// RecommendSkill may return before it refreshes anything; this call hides the panels while
	// there are no offers yet.
	RefreshUI();
	RecommendSkill();
}

// Of the three that come latest in the tree, those that can be paid.
std::vector<SkillID> UI_SkillRecommend::Choose()
{
	std::vector<Ref<Data_Skill>> skills = 스킬트리::PlayerSkillSet()->GetSkills([](const Data_Skill &skill) {
		return skill.스킬추천사용() && !skill.isTrained() && 스킬트리::Unlocked(skill.id()) &&
		       !스킬트리::HasUpgradedSkill(skill.id());
	});
	// Latest means the highest ID, so the order is descending.
	std::ranges::sort(skills, std::greater(), [](const Ref<Data_Skill> &skill) { return skill->id(); });
	// The cut comes before the price is looked at, so a cheaper fourth never moves up: of 9, 8, 7
	// and 5, with points only for 5, nothing is offered.
	skills.resize(std::min<std::size_t>(skills.size(), 3));
	std::erase_if(skills, [](const Ref<Data_Skill> &skill) { return skill->costSP() > 스킬트리::remainSkillPoint(); });
	// Equal costs keep the higher ID first. If 9 and 8 cost 2 and 7 costs 1, the order is 7, 9, 8,
	// and two panels show 7 and 9.
	std::ranges::stable_sort(skills, {}, [](const Ref<Data_Skill> &skill) { return skill->costSP(); });
	std::vector<SkillID> ids;
	for(const Ref<Data_Skill> &skill : skills)
		ids.push_back(skill->id());
	return ids;
}

// What the points don't suffice for may still be had for life, but only the tree tells how much.
static bool IsAffordable(SkillID id)
{
	return 스킬트리::Trainable(id) && 스킬트리::GetSkill(id)->costSP() <= 스킬트리::remainSkillPoint();
}

void UI_SkillRecommend::RecommendSkill()
{
	// In these cases the call ends before it chooses, and the list and panels stay as they are.
	if(!Global_UserData::설정::skillRecommend || 월드::CurrentFloor() == 0 ||
	   유물::Has유물(ArtifactID::이계의서_스킬랜덤))
		return;
	const std::vector<SkillID> before = std::exchange(_skillIDs, Choose());
	// Cut before the comparison, since the earlier list was cut as well; otherwise a third skill
	// would make every call look like a change.
	_skillIDs.resize(std::min(_skillIDs.size(), _panels.size()));
	// Only a real change is reported, so a repeated call with the same offers doesn't disturb the
	// pointer.
	if(_skillIDs != before)
		engine::Pointer::HasNewMeaning(GetObject());
	RefreshUI();
}

void UI_SkillRecommend::CloseRecommendSkill()
{
	_skillIDs.clear();
	RefreshUI();
}

void UI_SkillRecommend::RefreshUI()
{
	for(std::size_t i = 0; i < _panels.size(); ++i) {
		// Panels beyond the last offer are hidden. The data is set even while the dice hide the
		// rest, as only the index decides that.
		_panels[i]->GetObject().SetActive(_isShown && i < _skillIDs.size());
		if(i < _skillIDs.size())
			_panels[i]->SetData(_skillIDs[i]);
	}
}

void UI_SkillRecommend::AcquireSkill(int index)
{
	const SkillID id = _skillIDs.at(index);
	// The list may have changed since the panel was drawn, so the price is checked again before
	// anything is learned; if it fails, the offers are just chosen anew.
	if(!IsAffordable(id)) // a second tap
		return RecommendSkill();
	Sound_World::Instance->Play(Sound_World::UI_스킬습득);
	스킬트리::Train(id);
	// Choose passes over trained skills, so the one just learned gives its panel to the next.
	RecommendSkill();
}

// It comes back with the next skill points.
void UI_SkillRecommend::ClosePanel(int index)
{
	Sound_Global::Instance->Play(Sound_Global::UI_일반클릭);
	// Later offers move down by one: when the first of two is dismissed, the second goes to panel
	// 0 and panel 1 is hidden. The panel under the finger may thus mean another skill, which the
	// pointer is told next.
	_skillIDs.erase(_skillIDs.begin() + index);
	engine::Pointer::HasNewMeaning(GetObject());
	RefreshUI();
}

// Links the screen to the events of the world. Some change the offers, others only whether they
// are seen.
class Interface_SkillRecommend final : public Interface_Base<UI_SkillRecommend> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		// The number that comes with the event isn't needed, since Choose asks for the remaining
		// points itself. Choosing anew can also bring back a dismissed skill, as dismissals are
		// not remembered.
		DoOn(UIEventID::World_OnSP변동, [](UI_SkillRecommend &screen, int) { screen.RecommendSkill(); });
		DoOn(UIEventID::World_RecommendSkill, &UI_SkillRecommend::RecommendSkill);
		DoOn(UIEventID::World_CloseRecommendSkill, &UI_SkillRecommend::CloseRecommendSkill);
		// One event shows the offers and the two after it hide them; the list itself is not
		// touched.
		DoOn(UIEventID::World_OpenDiceUI, [](UI_SkillRecommend &screen) { screen.ShowBeforeRoll(true); });
		DoOn(UIEventID::World_CloseDiceUI, [](UI_SkillRecommend &screen) { screen.ShowBeforeRoll(false); });
		DoOn(UIEventID::World_예상도착지점보이기,
		     [](UI_SkillRecommend &screen, const std::vector<Data_Dice *> &) { screen.ShowBeforeRoll(false); });
	}
};
static const engine::ComponentType<Interface_SkillRecommend> controllerType{"Interface_SkillRecommend"};

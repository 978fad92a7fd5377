// Spends the points of a rest: on training, prayer and treatment, and on the sleep that ends it. The same screen serves
// the tents of the world and the camp after a floor's last fight.
#include "run/rest.h"
#include "campaign/party.h"
#include "core/constants.h"
#include "core/format.h"
#include "core/popup_data.h"
#include "core/scene_manager.h"
#include "core/sound.h"
#include "core/tables/data_sheet_loader.h"
#include "core/ui_event_id.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "events/in_world_events.h"
#include "story/dialogue_loader.h"
#include "ui/framework/condition_button.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/rich_text.h"
#include "ui/hud/descriptions.h"
#include "ui/hud/tooltip_source.h"

#include <algorithm>

using Bus = Global_InWorldEventSystem;
using KeyExtension::GetText;
using UI = Global_UIEventSystem;

namespace {

bool IsInCombat() { return Global_SceneManager::CurrentScene() == SceneType::Combat; }

// --- one way to spend them

class SubUI_RestSkill final : public engine::Component {
public:
	void Describe(engine::Fields &fields) override { fields("type", _type); }
	void Init(std::function<void()> onClick) { Btn().onClick.Set(std::move(onClick)); }
	void SetSelect(bool isSelected) { _selectEffect->SetActive(isSelected); }
	void RefreshColor(int points)
	{
		Btn().SetColor(IsDisabled || points < refCostRP() ? engine::Color{0.5f, 0.5f, 0.5f, 1}
		                                                  : engine::Color{1, 1, 1, 1});
	}
	RestSkillType refType() const { return static_cast<RestSkillType>(_type); }
	int refCostRP() const { return Resting::Cost(refType()); }

	bool IsDisabled = false; // used up

private:
	int _type = 0;
	engine::Button &Btn() const { return *GetObject().Get<engine::Button>(); }

	engine::Child<engine::Object> _selectEffect{this, "Chosen"};
};
const engine::ComponentType<SubUI_RestSkill> skillType{"SubUI_RestSkill"};

}

// --- the screen

class RestScreen final : public UI_Base, public UI_RestTile {
public:
	void Init(const std::function<void()> &onRestEnd);
	void AddRP(int rp);
	void RegisterRestSkill(RestSkillType type) override;

private:
	void RefreshRPAndRestSkills();
	void OnClickSkill(SubUI_RestSkill &skill);
	std::string Refusal() const;
	void OnClickUse();
	void OnUse(SubUI_RestSkill &skill);
	void AfterTalk(const Global_DialogueLoader::Lines &lines, RestSkillType what);
	void OnRestSkillComplete();
	void End();

	std::vector<SubUI_RestSkill *> Skills() const { return GetObject().GetAllBelow<SubUI_RestSkill>(true); }

	engine::Child<SubUI_ButtonWithCondition> _btnConfirm{this, "Confirm"};
	engine::Child<engine::Label> _txtRP{this, "Points"}, _txtStamina{this, "StaminaNow"},
	    _txtSkillName{this, "SkillName"};
	engine::Child<TextRich> _txtSkillDesc{this, "SkillText"};
	engine::Child<SubUI_ToolTipableObject> _rpInfo{this, "PointsInfo"};
	engine::Child<engine::Object> _dimObj{this, "Busy"}, _about{this, "About"};
	engine::Weak<SubUI_RestSkill> _currentSelectRSkill;
	int _currentRP = 0;
	std::function<void()> _onRestEnd;
	bool _휴식스킬진행중 = false;
};
static const engine::ComponentType<RestScreen> screenType{"UI_RestTile"};

void RestScreen::Init(const std::function<void()> &onRestEnd)
{
	_onRestEnd = onRestEnd;
	_휴식스킬진행중 = false;
	_currentSelectRSkill = nullptr;
	_dimObj->SetActive(false);
	_about->SetActive(false);
	for(SubUI_RestSkill *skill : Skills()) {
		skill->IsDisabled = false;
		skill->SetSelect(false);
		skill->Init([this, skill] { OnClickSkill(*skill); });
	}
	_btnConfirm->SetData([this] { OnClickUse(); });
	_btnConfirm->SetCondition(new Data_Condition({[this] { return Refusal(); }}));
	_btnConfirm->SetInteractable(false);
	const Resting::Points points = Resting::PointsNow();
	_currentRP = points.amount;
	_rpInfo->SetData(GetText("UI_RPNAME"), points.reasons, std::nullopt, false).SetOption(false, true);
	RefreshRPAndRestSkills();
	Bus::CallOn휴식스킬등록(this);
}

void RestScreen::RegisterRestSkill(RestSkillType type)
{
	for(SubUI_RestSkill *skill : Skills())
		if(skill->refType() == type)
			skill->GetObject().SetActive(true);
}

void RestScreen::AddRP(int rp)
{
	_currentRP += rp;
	RefreshRPAndRestSkills();
}

void RestScreen::RefreshRPAndRestSkills()
{
	_txtRP->SetText(std::to_string(_currentRP));
	_txtStamina->SetText(Format(GetText("UI_REST_END"), Global_CampaignData::캐릭터::PlayerStamina()));
	for(SubUI_RestSkill *skill : Skills())
		skill->RefreshColor(_currentRP);
	_btnConfirm->RefreshColor();
}

void RestScreen::OnClickSkill(SubUI_RestSkill &skill)
{
	_btnConfirm->SetInteractable(_onRestEnd != nullptr);
	_currentSelectRSkill = &skill;
	const auto &texts = Global_DataSheetLoader::Instance();
	const std::string key = Format("RESTSKILL_{0}", static_cast<int>(skill.refType()));
	_about->SetActive(true);
	_txtSkillName->SetText(texts.GetNameByKey(key));
	const std::string description = texts.GetDescriptionByKey(key);
	if(skill.refType() == RestSkillType::수련) {
		const auto [points, experience] = Resting::TrainingNow();
		_txtSkillDesc->SetText(FillGaps(description, {points, experience}));
	} else {
		_txtSkillDesc->SetText(description);
	}
	for(SubUI_RestSkill *each : Skills())
		each->SetSelect(each == &skill);
	_btnConfirm->RefreshColor();
}

std::string RestScreen::Refusal() const
{
	const SubUI_RestSkill *skill = _currentSelectRSkill;
	return std::string(!skill                            ? CONSTKEY::MSG_에러
	                   : _휴식스킬진행중                 ? CONSTKEY::MSG_현재수행불가
	                   : skill->IsDisabled               ? CONSTKEY::MSG_스킬사용불가
	                   : _currentRP < skill->refCostRP() ? CONSTKEY::MSG_휴식포인트없음
	                                                     : "");
}

void RestScreen::OnClickUse()
{
	SubUI_RestSkill &skill = *_currentSelectRSkill;
	skill.SetSelect(false);
	if(!Resting::Ends(skill.refType()) || _currentRP <= skill.refCostRP())
		return OnUse(skill);
	// What is left over would pay for something before, or all of it for a better sleep.
	const int cost = skill.refCostRP();
	const bool canDoMore = std::ranges::any_of(Skills(), [this, cost](const SubUI_RestSkill *each) {
		const int price = each->refCostRP();
		return each->GetObject().IsActive() && !each->IsDisabled &&
		       (Resting::Ends(each->refType()) ? price > cost && price <= _currentRP : price <= _currentRP - cost);
	});
	const auto endAllTheSame = [screen = engine::Weak<RestScreen>(this), &skill] {
		if(!screen || !screen->_onRestEnd)
			return;
		screen->OnUse(skill);
		Bus::CallOn휴식포인트남기고종료(screen ? screen->_currentRP : 0);
	};
	if(!canDoMore)
		return endAllTheSame();
	UI::Call_UIEvent(UIEventID::Share_OpenYesNoPopUp,
	                 Data_YesNoPanel("", GetText("UI_RESTEND_REMAINRP"), GetText("UI_COMMON_YES"),
	                                 GetText("UI_COMMON_NO"), endAllTheSame, nullptr, false)
	                     .AsWarning());
}

static std::vector<Ref<Data_Dialog>> TalkBefore(RestSkillType what)
{
	switch(what) {
	case RestSkillType::수련:
		return Global_DialogueLoader::LoadDialog_휴식_수련();
	case RestSkillType::기도:
		return Global_DialogueLoader::LoadDialog_휴식_기도();
	case RestSkillType::치료:
		return Global_DialogueLoader::LoadDialog_휴식_치료();
	default:
		return {};
	}
}

void RestScreen::OnUse(SubUI_RestSkill &skill)
{
	skill.IsDisabled = true;
	_휴식스킬진행중 = true;
	_currentRP -= skill.refCostRP();
	_about->SetActive(false);
	_dimObj->SetActive(true);
	const RestSkillType what = skill.refType();
	if(Resting::Ends(what)) {
		Resting::Spend(what, _currentRP);
		End();
	} else {
		AfterTalk(TalkBefore(what), what);
	}
	RefreshRPAndRestSkills();
}

// Whatever fails in between, the rest goes on.
void RestScreen::AfterTalk(const Global_DialogueLoader::Lines &lines, RestSkillType what)
{
	const std::function<void()> then = [screen = engine::Weak<RestScreen>(this), what] {
		if(!screen)
			return;
		engine::Guarded([&] { Resting::Spend(what, screen->_currentRP); });
		if(screen)
			screen->OnRestSkillComplete();
	};
	if(IsInCombat() && !lines.empty())
		UI::Call_UIEvent(UIEventID::Combat_ShowDialogChain, lines, then);
	else
		then();
}

void RestScreen::OnRestSkillComplete()
{
	_휴식스킬진행중 = false;
	_dimObj->SetActive(false);
	RefreshRPAndRestSkills();
}

void RestScreen::End()
{
	_btnConfirm->SetInteractable(false);
	if(const auto onRestEnd = std::exchange(_onRestEnd, nullptr))
		onRestEnd();
}

// --- who opens it

class Interface_RestTile final : public Interface_Base<RestScreen> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::Share_OpenRestUI, &RestScreen::Init);
		CloseOn(UIEventID::Share_CloseRestUI);
		DoOn(UIEventID::Share_AddRestPoint, &RestScreen::AddRP);
		UI_RestTile::isRestUIOpen = [controller = engine::Weak<Interface_RestTile>(this)] {
			return controller && controller->IsShowing() && IsInCombat();
		};
	}
	void OnRefObjectOpenedOrPrewarmed() override
	{
		if(Global_SceneManager::CurrentScene() == SceneType::World)
			_restAmbientInstance = Sound_World::Instance->Play(Sound_World::휴식타일_휴식,
			                                                   SoundPlayOption::FadeBGM | SoundPlayOption::Loop);
	}
	void OnAfterCloseCalled() override { std::exchange(_restAmbientInstance, {}).Stop(); }

private:
	SoundPlayer::SoundInstance _restAmbientInstance;
};
static const engine::ComponentType<Interface_RestTile> controllerType{"Interface_RestTile"};

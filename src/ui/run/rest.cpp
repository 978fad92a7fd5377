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
#include "engine/if_alive.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "story/dialogue_loader.h"
#include "ui/framework/condition_button.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/rich_text.h"
#include "ui/hud/descriptions.h"
#include "ui/hud/tooltip_source.h"

#include <optional>

using KeyExtension::GetText;
using UI = Global_UIEventSystem;

namespace {

// Lets the player pick a way to spend rest points, pays for it and carries it out, until one of
// them ends the rest. Init starts a fresh Resting, which holds the points and decides what is
// offered or refused. A click on a skill selects and describes it; confirming leads through
// OnClickUse, OnUse and CarryOut. Payment comes before the talk and the effect after it, so the
// screen may be gone in between, and the later steps check for that.
bool IsInCombat() { return Global_SceneManager::CurrentScene() == SceneType::Combat; }

// --- one way to spend them

class SubUI_RestSkill final : public engine::Component {
public:
	void Describe(engine::Fields &fields) override { fields("type", _type); }
	void Init(std::function<void()> onClick) { Btn().onClick.Set(std::move(onClick)); }
	void SetSelect(bool isSelected) { _selectEffect->SetActive(isSelected); }
	// Only a tint: a grey skill can still be selected and read about, and the confirm button does
	// the refusing.
	void SetColor(bool canBeUsed)
	{
		Btn().SetColor(canBeUsed ? engine::Color{1, 1, 1, 1} : engine::Color{0.5f, 0.5f, 0.5f, 1});
	}
	RestSkillType refType() const { return static_cast<RestSkillType>(_type); }

private:
	// Filled through Describe and cast to RestSkillType, so the number set there has to match the
	// enum.
	int _type = 0;
	engine::Button &Btn() const { return *GetObject().Get<engine::Button>(); }

	engine::Child<engine::Object> _selectEffect{this, "Chosen"};
};
const engine::ComponentType<SubUI_RestSkill> skillType{"SubUI_RestSkill"};

}

// --- the screen

class RestScreen final : public UI_Base {
public:
	void Init(const std::function<void()> &onRestEnd);
	void RefreshRPAndRestSkills();

private:
	void OnClickSkill(SubUI_RestSkill &skill);
	std::string Refusal() const;
	void OnClickUse();
	void OnUse(RestSkillType what);
	void CarryOut(RestSkillType what);

	std::vector<SubUI_RestSkill *> Skills() const { return GetObject().GetAllBelow<SubUI_RestSkill>(true); }

	engine::Child<SubUI_ButtonWithCondition> _btnConfirm{this, "Confirm"};
	engine::Child<engine::Label> _txtRP{this, "Points"}, _txtStamina{this, "StaminaNow"},
	    _txtSkillName{this, "SkillName"};
	engine::Child<TextRich> _txtSkillDesc{this, "SkillText"};
	engine::Child<SubUI_ToolTipableObject> _rpInfo{this, "PointsInfo"};
	engine::Child<engine::Object> _dimObj{this, "Busy"}, _about{this, "About"};
	engine::Weak<SubUI_RestSkill> _currentSelectRSkill;
	std::optional<Resting> _rest;
	std::function<void()> _onRestEnd;
};
static const engine::ComponentType<RestScreen> screenType{"UI_RestTile"};

void RestScreen::Init(const std::function<void()> &onRestEnd)
{
	_onRestEnd = onRestEnd;
	// Replaces whatever an earlier rest left in it. Everything below reads from _rest, so this has
	// to come first.
	_rest.emplace();
	_currentSelectRSkill = nullptr;
	_about->SetActive(false);
	for(SubUI_RestSkill *skill : Skills()) {
		skill->GetObject().SetActive(_rest->Offers(skill->refType()));
		skill->SetSelect(false);
		skill->Init([this, skill] { OnClickSkill(*skill); });
	}
	_btnConfirm->SetData([this] { OnClickUse(); });
	// The condition calls Refusal when it is checked, so it follows the current selection and
	// points. An empty text means that nothing stands in the way.
	_btnConfirm->SetCondition(new Data_Condition({[this] { return Refusal(); }}));
	_btnConfirm->SetInteractable(false);
	_rpInfo->SetData(GetText("UI_RPNAME"), _rest->reasons(), std::nullopt, false).SetOption(false, true);
	RefreshRPAndRestSkills();
}

void RestScreen::RefreshRPAndRestSkills()
{
	_txtRP->SetText(std::to_string(_rest->points()));
	_txtStamina->SetText(Format(GetText("UI_REST_END"), Global_CampaignData::캐릭터::PlayerStamina()));
	for(SubUI_RestSkill *skill : Skills())
		skill->SetColor(_rest->Refusal(skill->refType()).empty());
	_btnConfirm->RefreshColor();
}

void RestScreen::OnClickSkill(SubUI_RestSkill &skill)
{
	// _onRestEnd is empty once the rest has ended, so selecting a skill then no longer enables the
	// button.
	_btnConfirm->SetInteractable(_onRestEnd != nullptr);
	_currentSelectRSkill = &skill;
	const auto &texts = Global_DataSheetLoader::Instance();
	// The enum's number is part of the key: a skill of type 2 takes its name and text from
	// RESTSKILL_2.
	const std::string key = Format("RESTSKILL_{0}", static_cast<int>(skill.refType()));
	_about->SetActive(true);
	_txtSkillName->SetText(texts.GetNameByKey(key));
	_txtSkillDesc->SetText(FillGaps(texts.GetDescriptionByKey(key), Resting::NumbersOf(skill.refType())));
	for(SubUI_RestSkill *each : Skills())
		each->SetSelect(each == &skill);
	_btnConfirm->RefreshColor();
}

// With nothing selected the answer is an error text, which counts as a refusal. OnClickUse depends
// on this, as it uses the selection without asking.
std::string RestScreen::Refusal() const
{
	return std::string(_currentSelectRSkill ? _rest->Refusal(_currentSelectRSkill->refType()) : CONSTKEY::MSG_에러);
}

void RestScreen::OnClickUse()
{
	_currentSelectRSkill->SetSelect(false);
	const RestSkillType what = _currentSelectRSkill->refType();
	// Asks first only if the skill ends the rest and points would be left over: with 5 points and
	// a cost of 2 it asks, with 2 points it goes straight on.
	if(!Resting::Ends(what) || _rest->points() <= Resting::Cost(what))
		return OnUse(what);
	// Time passes until the answer, so both the screen and the refusal are checked again before
	// anything is paid.
	const auto endAllTheSame = [screen = engine::Weak<RestScreen>(this), what] {
		if(screen && screen->_rest->Refusal(what).empty())
			screen->OnUse(what);
	};
	UI::Call_UIEvent(UIEventID::Share_OpenYesNoPopUp,
	                 Data_YesNoPanel("", GetText("UI_RESTEND_REMAINRP"), GetText("UI_COMMON_YES"),
	                                 GetText("UI_COMMON_NO"), endAllTheSame, nullptr, false)
	                     .AsWarning());
}

// Skills without a talk get an empty list, which makes OnUse go straight to the effect.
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

void RestScreen::OnUse(RestSkillType what)
{
	// Paid before the talk starts, so the refreshed screen already shows what is left while the
	// effect is still to come.
	_rest->Pay(what);
	_about->SetActive(false);
	_dimObj->SetActive(true);
	RefreshRPAndRestSkills();
	// Runs after the talk, or at once, but only if the screen still exists by then.
	const auto then = IfAlive(this, [this, what] { CarryOut(what); });
	// The lines are loaded in either scene, but only shown in combat.
	if(const Global_DialogueLoader::Lines lines = TalkBefore(what); IsInCombat() && !lines.empty())
		UI::Call_UIEvent(UIEventID::Combat_ShowDialogChain, lines, then);
	else
		then();
}

void RestScreen::CarryOut(RestSkillType what)
{
	// Whatever fails, the rest goes on, and the night ends.
	const engine::Weak<RestScreen> isThere(this);
	engine::Guarded([&] { _rest->CarryOut(what); });
	if(!isThere)
		return;
	// After the skill that ends the rest the screen stays dimmed; after others it is free for the
	// next choice.
	_dimObj->SetActive(Resting::Ends(what));
	if(Resting::Ends(what)) {
		_btnConfirm->SetInteractable(false);
		// Taken out before the call, so it runs once. It may also close the screen, which is why
		// isThere is asked again below.
		if(const auto onRestEnd = std::exchange(_onRestEnd, nullptr))
			onRestEnd();
	}
	if(isThere)
		RefreshRPAndRestSkills();
}

// --- who opens it

class Interface_RestTile final : public Interface_Base<RestScreen> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::Share_OpenRestUI, &RestScreen::Init);
		CloseOn(UIEventID::Share_CloseRestUI);
		// The number sent along is not used; the screen reads its points from _rest again.
		DoOn(UIEventID::Share_AddRestPoint, [](RestScreen &screen, int) { screen.RefreshRPAndRestSkills(); });
	}
	void OnRefObjectOpenedOrPrewarmed() override
	{
		// Elsewhere no sound is started, and the instance stays an empty one.
		if(Global_SceneManager::CurrentScene() == SceneType::World)
			_restAmbientInstance = Sound_World::Instance->Play(Sound_World::휴식타일_휴식,
			                                                   SoundPlayOption::FadeBGM | SoundPlayOption::Loop);
	}
	// Stops the loop and leaves an empty instance behind, so a later close does not stop the old
	// one again.
	void OnAfterCloseCalled() override { std::exchange(_restAmbientInstance, {}).Stop(); }

private:
	SoundPlayer::SoundInstance _restAmbientInstance;
};
static const engine::ComponentType<Interface_RestTile> controllerType{"Interface_RestTile"};

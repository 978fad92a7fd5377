// Aims a skill, an item or the choice of a dialogue: a button over each place that it may be aimed at, and for blows
// how much they will hurt there. A choice that has only one answer may be made without a tap.
#include "account/settings.h"
#include "campaign/party.h"
#include "characters/character.h"
#include "characters/figure.h"
#include "characters/foretold.h"
#include "characters/interpreter.h"
#include "core/constants.h"
#include "core/failures.h"
#include "core/format.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/fade.h"
#include "engine/time.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "items/consumable.h"
#include "run/combat.h"
#include "skills/skill.h"
#include "ui/framework/interface_base.h"
#include "ui/hud/tooltip_source.h"

#include <algorithm>

using Type = CombatSelectConstraint::Type;
using Smart = CombatSelectConstraint::SmartTargetingType;
using OnTargetSelected = std::function<void(Data_CombatTarget *)>;
using Action = std::function<void()>;
using UI = Global_UIEventSystem;
namespace Datas = Master_Combat::Datas;

// A tap on somebody decides; whoever rests a finger there wants to know first who that is.
class SubUI_AimedCharacter final : public TooltipSource {
public:
	Ref<Data_Character> who;

	void OnPress(const engine::PointerEvent &) override { _explaining = StartRoutine(ExplainLater()); }

private:
	engine::Routine ExplainLater()
	{
		co_await engine::RealSeconds(0.4f);
		ShowTooltip();
	}
	void ShowTooltip() override
	{
		if(who)
			UI::Call_UIEvent(UIEventID::ToolTipShow_Character, who.get(), GetObject().Position());
	}
	void HideTooltip() override
	{
		engine::Routines::Stop(_explaining);
		TooltipSource::HideTooltip();
	}
	engine::RoutineHandle _explaining;
};
static const engine::ComponentType<SubUI_AimedCharacter> aimedType{"SubUI_AimedCharacter"};

class UI_SelectTargetArea final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override;
	void OnCreate() override;
	void Update() override;
	void Dispose(Action onEndDispose) override;

	Ref<Consumable> item; // that is aimed, if it is one

	// onDropped hears of it when the screen goes without an answer; for those who wait for one.
	void ConstructUI(Data_Character *actor, ICombatTargetSelectable &thing, OnTargetSelected onSelected,
	                 Action onCanceled, Action onDropped = {});
	void ShowResultPrediction(Data_Character *actor, Data_Skill &skill);
	void ShowQuestion() { _question->SetActive(true); } // for those who didn't just tap what they aim

private:
	using Button = engine::Weak<engine::Button>;

	void HideButtons();
	void PutOverPlaces();
	const Button &ButtonFor(const Data_CombatTarget &target) const;
	void Select(const Ref<Data_CombatTarget> &target);
	void OnCancel();

	std::vector<Button> _btnAllies, _btnEnemies; // from the front; at the camp the hero and both companions
	Button _btnWholeAllies, _btnWholeEnemies, _btnCancel;
	std::vector<engine::Weak<engine::Label>> _txtDmgEstEnemies;
	engine::Child<engine::Object> _question{this, "Question"};
	OnTargetSelected _onSelected;
	Action _onCanceled, _onDropped;
};
static const engine::ComponentType<UI_SelectTargetArea> screenType{"UI_SelectTargetArea"};

void UI_SelectTargetArea::Describe(engine::Fields &fields)
{
	UI_Base::Describe(fields);
	fields("btnAllies", _btnAllies);
	fields("btnEnemies", _btnEnemies);
	fields("btnWholeAllies", _btnWholeAllies);
	fields("btnWholeEnemies", _btnWholeEnemies);
	fields("btnCancel", _btnCancel);
	fields("txtDmgEstEnemies", _txtDmgEstEnemies);
}

void UI_SelectTargetArea::OnCreate()
{
	UI_Base::OnCreate();
	if(_btnAllies.size() != 3 || _btnEnemies.size() != 3 || _txtDmgEstEnemies.size() != 3)
		throw TarselException("버튼개수가 틀립니다.");
	_btnCancel->onClick.Add(this, &UI_SelectTargetArea::OnCancel);
	HideButtons();
}

// Somebody speaks up, or the others' turn begins: the item stays in the bag.
void UI_SelectTargetArea::Update()
{
	if(item && !item->UseRefusal().empty())
		OnCancel();
}

void UI_SelectTargetArea::Dispose(Action onEndDispose)
{
	if(const Action onDropped = std::exchange(_onDropped, nullptr))
		engine::Guarded(onDropped);
	UI_Base::Dispose(std::move(onEndDispose));
}

// --- what can be chosen

void UI_SelectTargetArea::HideButtons()
{
	for(const auto *buttons : {&_btnAllies, &_btnEnemies})
		for(const Button &button : *buttons)
			button->GetObject().SetActive(false);
	_btnWholeAllies->GetObject().SetActive(false);
	_btnWholeEnemies->GetObject().SetActive(false);
	_question->SetActive(false);
	for(const auto &label : _txtDmgEstEnemies)
		label->GetObject().SetActive(false);
}

void UI_SelectTargetArea::PutOverPlaces()
{
	for(int i = 0; i < 3; ++i) {
		_btnAllies[i]->GetObject().SetPosition(Datas::GetPosition(CharacterSide::Ally, i));
		_btnEnemies[i]->GetObject().SetPosition(Datas::GetPosition(CharacterSide::Enemy, i));
		_txtDmgEstEnemies[i]->GetObject().SetPosition(Datas::GetPosition(CharacterSide::Enemy, i));
	}
	_btnWholeAllies->GetObject().SetPosition(Datas::GetCenterPos(CharacterSide::Ally));
	_btnWholeEnemies->GetObject().SetPosition(Datas::GetCenterPos(CharacterSide::Enemy));
}

// There is but one answer, and the player doesn't want to be asked.
static bool NeedsNoTap(Smart type)
{
	if(type == Smart::옵션과상관없이무조건아군전체대상으로스마트시전함)
		return true;
	return Global_UserData::설정::smartKey &&
	       (type == Smart::아군전체대상 || (type == Smart::스스로또는플레이어만 && !Datas::IsRestPhase()));
}

void UI_SelectTargetArea::ConstructUI(Data_Character *actor, ICombatTargetSelectable &thing,
                                      OnTargetSelected onSelected, Action onCanceled, Action onDropped)
{
	if(const Action earlier = std::exchange(_onDropped, std::move(onDropped)))
		engine::Guarded(earlier);
	_onSelected = std::move(onSelected);
	_onCanceled = std::move(onCanceled);
	item = nullptr;
	HideButtons();
	PutOverPlaces();
	const CombatSelectConstraint rule = thing.GetSelectConstraint();
	const std::vector<Ref<Data_CombatTarget>> targets = rule.Targets(actor);
	for(const Ref<Data_CombatTarget> &target : targets) {
		const Button &button = ButtonFor(*target);
		button->GetObject().SetActive(true);
		button->GetObject().Get<SubUI_AimedCharacter>()->who = target->singleTarget;
		button->onClick.Set(this, [this, target] {
			if(target->targetType == Type::SelectSingle) // whoever stands there by now
				target->SetSingle(target->targetSide, target->targetIndex);
			Select(target);
		});
	}
	if(targets.empty()) {
		UI::Call_UIEvent(UIEventID::Global_ShowMsg, std::string(rule.refusal));
		OnCancel();
	} else if(NeedsNoTap(rule.smartTargetingType)) {
		Select(targets.front()); // allies come first
	}
}

const UI_SelectTargetArea::Button &UI_SelectTargetArea::ButtonFor(const Data_CombatTarget &target) const
{
	const bool isAlly = target.targetSide == CharacterSide::Ally;
	if(target.targetType == Type::SelectSide)
		return isAlly ? _btnWholeAllies : _btnWholeEnemies;
	if(!isAlly)
		return _btnEnemies[target.targetIndex];
	if(!Datas::IsRestPhase())
		return _btnAllies[target.targetIndex];
	// Around the fire the hero sits in front, then the companions.
	std::vector<Data_Character *> party = Global_CampaignData::캐릭터::availableAllies();
	std::ranges::stable_partition(party, &Data_Character::IsPlayer);
	return _btnAllies.at(std::ranges::find(party, target.singleTarget) - party.begin());
}

// --- the choice, which is made once

void UI_SelectTargetArea::Select(const Ref<Data_CombatTarget> &target)
{
	HideButtons();
	_onDropped = nullptr;
	_onCanceled = nullptr;
	if(const OnTargetSelected onSelected = std::exchange(_onSelected, nullptr))
		onSelected(target.get());
}

void UI_SelectTargetArea::OnCancel()
{
	HideButtons();
	_onDropped = nullptr;
	_onSelected = nullptr;
	if(const Action onCanceled = std::exchange(_onCanceled, nullptr))
		onCanceled();
}

// --- how much it will hurt, with the least and the most that the skill may do by itself, and who is out of reach

static std::string TextOf(const Foretold &blow)
{
	const std::string each =
	    blow.least == blow.most ? std::to_string(blow.least) : Format("{0}~{1}", blow.least, blow.most);
	return blow.hits > 1 ? Format("{0} ×{1}", each, blow.hits) : blow.hits == 1 ? each : "";
}

static bool IsBeyondReach(const Data_Character &target, Data_Skill &skill)
{
	const int reach = skill.row.aim ? 0 : skill.range();
	return reach >= 1 && reach <= 3 && target.IsAvailable() && !target.Is은신() && target.relativeOrder() >= reach;
}

void UI_SelectTargetArea::ShowResultPrediction(Data_Character *actor, Data_Skill &skill)
{
	for(int i = 0; i < 3; ++i) {
		Data_Character *target = Datas::GetCharacter(CharacterSide::Enemy, i);
		std::string text;
		const bool isHit = target && skill.CanHit(*target);
		if(target && !isHit && IsBeyondReach(*target, skill))
			text = "<color=#cfc4dc>" + KeyExtension::GetText("UI_TARGET_TOOFAR") + "</color>";
		else if(isHit && skill.UseDamagePrediction())
			text = TextOf(Foretell(actor, target, skill));
		_txtDmgEstEnemies[i]->GetObject().SetActive(!text.empty());
		_txtDmgEstEnemies[i]->SetText(text);
	}
}

// --- who opens it

class Interface_SelectTargetArea final : public Interface_Base<UI_SelectTargetArea> {
public:
	void OnCreate() override;

private:
	void Open_Skill(Data_Character *actor, Data_Skill *skill);
	void Open_ConsumableUI(Consumable *consumable);
	void KeepCardsAside();
	void Open_DLEventUI(ICombatTargetSelectable *choice, const OnTargetSelected &onSelected, const Action &onCancel);
};
static const engine::ComponentType<Interface_SelectTargetArea> controllerType{"Interface_SelectTargetArea"};

void Interface_SelectTargetArea::OnCreate()
{
	Interface_Base::OnCreate();
	CallOn(UIEventID::Combat_OpenTargetSelectUI_Skill, &Interface_SelectTargetArea::Open_Skill);
	CallOn(UIEventID::Combat_OpenTargetSelectUI_Consumable, &Interface_SelectTargetArea::Open_ConsumableUI);
	CallOn(UIEventID::Combat_OpenTargetSelectUI_DLEvent, &Interface_SelectTargetArea::Open_DLEventUI);
	CallOn(UIEventID::Combat_OpenActionUI, [this](Data_Character *) { KeepCardsAside(); });
	CloseOn(UIEventID::Combat_CloseAllActionUI);
	CloseOn(UIEventID::Combat_CloseSelectTargetUI);
	CloseOn(UIEventID::Combat_OnTargetSelectCanceled);
}

static void Cancel() { UI::Call_UIEvent(UIEventID::Combat_OnTargetSelectCanceled); }

void Interface_SelectTargetArea::Open_Skill(Data_Character *actor, Data_Skill *skill)
{
	Open();
	const auto onSelected = [actor = Ref<Data_Character>(actor), skill = Ref<Data_Skill>(skill)](auto *target) {
		Global_GraphicInterpreter::CancelWait(); // the fight goes on, whether or not there is something to see
		engine::Guarded([&] { actor->HandleAction(skill.get(), target, true); });
		UI::Call_UIEvent(UIEventID::Combat_CloseAllActionUI);
	};
	_refObject->ConstructUI(actor, *skill, onSelected, Cancel);
	if(_refObject)
		_refObject->ShowResultPrediction(actor, *skill);
}

void Interface_SelectTargetArea::Open_ConsumableUI(Consumable *consumable)
{
	Open();
	const auto onSelected = [item = Ref<Consumable>(consumable)](Data_CombatTarget *target) {
		engine::Guarded([&] { item->UseInCombat(target); });
		UI::Call_UIEvent(UIEventID::Combat_CloseAllActionUI);
	};
	_refObject->ConstructUI(Datas::FocusedCharacter(), *consumable, onSelected, Cancel);
	if(_refObject)
		_refObject->item = consumable;
}

// The cards have come up below an item that was aimed before them. They make room as if it had been taken up now.
void Interface_SelectTargetArea::KeepCardsAside()
{
	if(_refObject && _refObject->item)
		UI::Call_UIEvent(UIEventID::Combat_OpenDescriptionUI_Consumable, _refObject->item.get());
}

// A dialogue waits for its answer: it is also told when the choice is taken away.
void Interface_SelectTargetArea::Open_DLEventUI(ICombatTargetSelectable *choice, const OnTargetSelected &onSelected,
                                                const Action &onCancel)
{
	Open();
	const auto select = [onSelected](Data_CombatTarget *target) {
		if(onSelected)
			engine::Guarded([&] { onSelected(target); });
		UI::Call_UIEvent(UIEventID::Combat_CloseSelectTargetUI);
	};
	const auto cancel = [onCancel] {
		if(onCancel)
			engine::Guarded(onCancel);
		Cancel();
	};
	_refObject->ConstructUI(Global_CampaignData::캐릭터::PlayerCharacter(), *choice, select, cancel, onCancel);
	if(_refObject)
		_refObject->ShowQuestion();
}

// --- what would lie in front of it

// Somebody who was called comes out of a gate a moment later.
static bool IsSomebodyExpected()
{
	return std::ranges::any_of(Datas::GetSameSideAvailable(CharacterSide::Ally), [](const Data_Character *who) {
		return who->graphic && !who->graphic->GetObject().IsActive();
	});
}

// Those who can be aimed at must be seen and reached. All screens below this object give way to that, also if they open
// later, and come back once what the aim has led to was seen.
class GivesWayToAim final : public engine::Component {
public:
	void OnCreate() override { _group = &GetObject().Add<engine::OpacityGroup>(); }
	void OnStart() override { _aim = GetObject().Parent()->GetBelow<Interface_SelectTargetArea>(); }
	void Update() override
	{
		const bool isAside = !_group->blocksPointer;
		_patience = _aim->IsShowing() ? 3 : _patience - engine::Time::Delta();
		const bool givesWay = _aim->IsShowing() || (isAside && IsStillToBeSeen());
		if(givesWay == isAside)
			return;
		_group->blocksPointer = _group->interactable = !givesWay;
		engine::Tweens::Stop(*_group);
		FadeTo(*_group, givesWay ? 0 : 1, givesWay ? 0.2f : 0.5f)->InRealTime(); // a number may still rise
	}

private:
	bool IsStillToBeSeen() const
	{
		return Global_GraphicInterpreter::IsPlaying() || (_patience > 0 && IsSomebodyExpected());
	}

	engine::Weak<engine::OpacityGroup> _group;
	engine::Weak<Interface_SelectTargetArea> _aim;
	float _patience = 0; // seconds; some may never come
};
static const engine::ComponentType<GivesWayToAim> givesWayType{"GivesWayToAim"};

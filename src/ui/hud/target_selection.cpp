// Aims a skill, an item or the choice of a dialogue: a button over each place that it may be aimed at, and for blows
// how much they will hurt there. A choice that has only one answer may be made without a tap.
#include "campaign/consumables.h"
#include "campaign/party.h"
#include "account/settings.h"
#include "characters/character.h"
#include "characters/interpreter.h"
#include "core/constants.h"
#include "core/failures.h"
#include "core/format.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "items/consumable.h"
#include "run/combat.h"
#include "skills/skill.h"
#include "ui/framework/interface_base.h"

#include <array>

using Type = CombatSelectConstraint::Type;
using Smart = CombatSelectConstraint::SmartTargetingType;
using OnTargetSelected = std::function<void(Data_CombatTarget *)>;
using Action = std::function<void()>;
using UI = Global_UIEventSystem;
namespace Datas = Master_Combat::Datas;

class UI_SelectTargetArea final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override;
	void OnCreate() override;
	void Dispose(Action onEndDispose) override;

	// onDropped hears of it when the screen goes without an answer; for those who wait for one.
	void ConstructUI(Data_Character *actor, ICombatTargetSelectable &thing, OnTargetSelected onSelected,
	                 Action onCanceled, Action onDropped = {});
	void ShowResultPrediction(Data_Character *actor, ICombatTargetSelectable &thing);

private:
	using Button = engine::Weak<engine::Button>;

	void HideButtons();
	void PutOverPlaces();
	std::array<Data_Character *, 3> FindAllies();
	bool OfferPlaces(const CombatSelectConstraint &rule);
	void ChooseWithoutTap(Smart type);
	void SelectAlly(int button) { Select(new Data_CombatTarget(CharacterSide::Ally, _places[button])); }
	void SelectEnemy(int place) { Select(new Data_CombatTarget(CharacterSide::Enemy, place)); }
	void SelectSide(CharacterSide side) { Select(new Data_CombatTarget(side)); }
	void Select(const Ref<Data_CombatTarget> &target);
	void OnCancel();

	std::vector<Button> _btnAllies, _btnEnemies; // from the front; at the camp the hero and both companions
	std::array<int, 3> _places{0, 1, 2};         // of those whom the allies' buttons choose
	Button _btnWholeAllies, _btnWholeEnemies, _btnCancel;
	std::vector<engine::Weak<engine::Label>> _txtDmgEstEnemies;
	Data_Character *_refActor = nullptr;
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
	for(int i = 0; i < 3; ++i) {
		_btnAllies[i]->onClick.Add(this, [this, i] { SelectAlly(i); });
		_btnEnemies[i]->onClick.Add(this, [this, i] { SelectEnemy(i); });
	}
	_btnWholeAllies->onClick.Add(this, [this] { SelectSide(CharacterSide::Ally); });
	_btnWholeEnemies->onClick.Add(this, [this] { SelectSide(CharacterSide::Enemy); });
	_btnCancel->onClick.Add(this, &UI_SelectTargetArea::OnCancel);
	HideButtons();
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

void UI_SelectTargetArea::ConstructUI(Data_Character *actor, ICombatTargetSelectable &thing,
                                      OnTargetSelected onSelected, Action onCanceled, Action onDropped)
{
	if(const Action earlier = std::exchange(_onDropped, std::move(onDropped)))
		engine::Guarded(earlier);
	_refActor = actor;
	_onSelected = std::move(onSelected);
	_onCanceled = std::move(onCanceled);
	HideButtons();
	PutOverPlaces();
	const CombatSelectConstraint rule = thing.GetSelectConstraint();
	if(OfferPlaces(rule))
		return ChooseWithoutTap(rule.smartTargetingType);
	UI::Call_UIEvent(UIEventID::Global_ShowMsg, std::string(rule.refusal));
	OnCancel();
}

// Who stands where the allies' buttons are.
std::array<Data_Character *, 3> UI_SelectTargetArea::FindAllies()
{
	std::array<Data_Character *, 3> allies{};
	_places = {0, 1, 2};
	if(!Datas::IsRestPhase()) {
		for(int i = 0; i < 3; ++i)
			allies[i] = Datas::GetCharacter(CharacterSide::Ally, i);
		return allies;
	}
	allies[0] = Global_CampaignData::캐릭터::PlayerCharacter();
	for(Data_Character *each : Global_CampaignData::캐릭터::availableAllies())
		if(!each->IsPlayer())
			allies[allies[1] ? 2 : 1] = each;
	for(int i = 0; i < 3; ++i)
		if(allies[i])
			_places[i] = allies[i]->characterOrder;
	return allies;
}

// Says whether there is any.
bool UI_SelectTargetArea::OfferPlaces(const CombatSelectConstraint &rule)
{
	bool any = false;
	const auto show = [&any](const Button &button) {
		button->GetObject().SetActive(true);
		any = true;
	};
	const auto fits = [&](CharacterSide side, Data_Character *who, int place) {
		return rule.isSelectable(_refActor, who, place, side);
	};
	if(rule.type == Type::SelectSingle) {
		const std::array<Data_Character *, 3> allies = FindAllies();
		for(int i = 0; i < 3; ++i) {
			const bool isThere = allies[i] || !Datas::IsRestPhase(); // in a fight also an empty place can be aimed at
			if(isThere && fits(CharacterSide::Ally, allies[i], _places[i]))
				show(_btnAllies[i]);
			if(fits(CharacterSide::Enemy, Datas::GetCharacter(CharacterSide::Enemy, i), i))
				show(_btnEnemies[i]);
		}
	} else if(rule.type == Type::SelectSide) {
		for(const CharacterSide side : {CharacterSide::Ally, CharacterSide::Enemy})
			for(int i = 0; i < 3; ++i)
				if(fits(side, Datas::GetCharacter(side, i), i)) {
					show(side == CharacterSide::Ally ? _btnWholeAllies : _btnWholeEnemies);
					break;
				}
	}
	return any;
}

void UI_SelectTargetArea::ChooseWithoutTap(Smart type)
{
	if(type == Smart::옵션과상관없이무조건아군전체대상으로스마트시전함)
		return SelectSide(CharacterSide::Ally);
	if(!Global_UserData::설정::smartKey)
		return;
	if(type == Smart::아군전체대상)
		return SelectSide(CharacterSide::Ally);
	if(type != Smart::스스로또는플레이어만 || Datas::IsRestPhase())
		return;
	for(int i = 0; i < 3; ++i)
		if(_btnAllies[i]->GetObject().IsActiveSelf())
			return SelectAlly(i);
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

// --- how much it will hurt, with the least and the most that the thing may do by itself, and who is out of reach

static std::string PredictDamage(Data_Character *actor, Data_Character *target, ICombatTargetSelectable &thing)
{
	const auto predict = [&](int amount) { // some changes depend on it
		DataEntity damage = DataEntity::피해량(amount);
		thing.Calc스킬자체로직(actor, target, &damage);
		if(!damage.Has(DataEntity::고정수치))
			Bus::CallOnCalc피해량예측(actor, target, &thing, &damage);
		return damage.FinalValue();
	};
	const int least = thing.MajorMinDamage(), most = thing.MajorMaxDamage();
	return least == most ? std::to_string(predict(least)) : Format("{0}~{1}", predict(least), predict(most));
}

static bool IsTooFar(const Data_Character *target, Data_Skill *skill)
{
	const int reach = skill && !skill->row.aim ? skill->range() : 0;
	return reach >= 1 && reach <= 3 && target && target->IsAvailable() && !target->Is은신() &&
	       target->relativeOrder() >= reach;
}

void UI_SelectTargetArea::ShowResultPrediction(Data_Character *actor, ICombatTargetSelectable &thing)
{
	const CombatSelectConstraint rule = thing.GetSelectConstraint();
	for(int i = 0; i < 3; ++i) {
		Data_Character *target = Datas::GetCharacter(CharacterSide::Enemy, i);
		std::string text;
		if(IsTooFar(target, thing.refSkill()))
			text = "<color=#cfc4dc>" + KeyExtension::GetText("UI_TARGET_TOOFAR") + "</color>";
		else if(thing.UseDamagePrediction() && rule.isSelectable(actor, target, i, CharacterSide::Enemy))
			text = PredictDamage(actor, target, thing);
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
	void Open_DLEventUI(ICombatTargetSelectable *choice, const OnTargetSelected &onSelected, const Action &onCancel);
};
static const engine::ComponentType<Interface_SelectTargetArea> controllerType{"Interface_SelectTargetArea"};

void Interface_SelectTargetArea::OnCreate()
{
	Interface_Base::OnCreate();
	CallOn(UIEventID::Combat_OpenTargetSelectUI_Skill, &Interface_SelectTargetArea::Open_Skill);
	CallOn(UIEventID::Combat_OpenTargetSelectUI_Consumable, &Interface_SelectTargetArea::Open_ConsumableUI);
	CallOn(UIEventID::Combat_OpenTargetSelectUI_DLEvent, &Interface_SelectTargetArea::Open_DLEventUI);
	CloseOn(UIEventID::Combat_CloseAllActionUI);
	CloseOn(UIEventID::Combat_CloseSelectTargetUI);
	CloseOn(UIEventID::Combat_OnTargetSelectCanceled);
}

static void Cancel() { UI::Call_UIEvent(UIEventID::Combat_OnTargetSelectCanceled); }

// The fight waits for the player until an action is played. One that brings nothing to play, or fails, must not keep it
// waiting: whatever the action itself holds up comes after this.
static void Act(const Action &act)
{
	Global_GraphicInterpreter::CancelWait();
	engine::Guarded(act);
	UI::Call_UIEvent(UIEventID::Combat_CloseAllActionUI);
}

void Interface_SelectTargetArea::Open_Skill(Data_Character *actor, Data_Skill *skill)
{
	Open();
	const auto onSelected = [actor = Ref<Data_Character>(actor), skill = Ref<Data_Skill>(skill)](auto *target) {
		Act([&] { actor->HandleAction(skill.get(), target, true); });
	};
	_refObject->ConstructUI(actor, *skill, onSelected, Cancel);
	if(_refObject)
		_refObject->ShowResultPrediction(actor, *skill);
}

// How long the rewards stay aside, so that the item can be seen at work.
static float TimeToSee(ConsumableID id)
{
	switch(id) {
	case ConsumableID::화염지옥스크롤:
		return 2.5f;
	case ConsumableID::신성한촛대:
	case ConsumableID::다크스톤:
		return 3;
	case ConsumableID::금지된주문스크롤:
		return 1.5f;
	default:
		return 0.5f;
	}
}

void Interface_SelectTargetArea::Open_ConsumableUI(Consumable *consumable)
{
	Open();
	UI::Call_UIEvent(UIEventID::Combat_HideCombatRewardUI);
	const auto onSelected = [item = Ref<Consumable>(consumable)](Data_CombatTarget *target) {
		Act([&] {
			Global_CampaignData::소모품::소모품제거(item.get());
			item->CallAffectOnCombat(target);
		});
		Global_AsyncDelegate::InvokeDelay([] { UI::Call_UIEvent(UIEventID::Combat_ReshowCombatRewardUI); },
		                                  TimeToSee(item->id()));
	};
	_refObject->ConstructUI(Datas::FocusedCharacter(), *consumable, onSelected, Cancel);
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
}

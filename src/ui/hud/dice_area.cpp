// The dice by which the party moves, and the buttons beside them: camp, a new class, the floor's last fight.
#include "campaign/artifacts.h"
#include "campaign/campaign.h"
#include "campaign/consumables.h"
#include "campaign/environment.h"
#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "core/format.h"
#include "core/ids/artifact_id.h"
#include "core/ids/campaign_mode.h"
#include "core/ids/consumable_id.h"
#include "core/ids/dice_type.h"
#include "core/popup_data.h"
#include "core/resource_loader.h"
#include "core/sound.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/animator.h"
#include "engine/if_alive.h"
#include "engine/log.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "run/dice.h"
#include "run/world_scene.h"
#include "ui/framework/colors.h"
#include "ui/framework/interface_base.h"

using namespace Global_CampaignData;
using 주사위 = 월드::주사위;
using UI = Global_UIEventSystem;
using engine::Button, engine::Child, engine::Image, engine::Object;
using KeyExtension::GetText;

using Action = Data_YesNoPanel::Action;

// yes and no are text keys like the question itself, which goes with the true at the end.
// OnClick_Reroll fills numbers into its question, so it hands over finished texts and false
// instead.
static void Ask(const char *textKey, const char *yes, const char *no, Action onYes, Action onNo = {})
{
	UI::Call_UIEvent(UIEventID::Share_OpenYesNoPopUp,
	                 Data_YesNoPanel("", textKey, yes, no, std::move(onYes), std::move(onNo), true));
}

// Returns nothing, so a handler can leave with "return Refuse(...)" in one statement.
static void Refuse(const char *notice)
{
	Sound_Global::Instance->Play(Sound_Global::UI_일반클릭);
	UI::Call_UIEvent(UIEventID::Global_ShowMsg, notice);
}

// --- a die

class SubUI_Dice final : public engine::Component {
public:
	// Meant for a fresh widget: each call adds two more handlers to the button, so after a second
	// call one tap would choose twice.
	void Init(Ref<Data_Dice> rolled, std::function<void()> onClick)
	{
		// Face() reads the die, so it must be stored before the picture is picked.
		dice = std::move(rolled);
		_diceImage->SetPicture(Global_ResourceLoader::LoadDice(Face()));
		_diceButton->onClick.Add(std::move(onClick));
		_diceButton->onClick.Add(this, [this] { _diceAnimator->Play("Selected"); });
		SetInteractable(true);
		_diceAnimator->Play("Roll");
	}
	void SetInteractable(bool on) { _diceButton->SetInteractable(on); }

	Ref<Data_Dice> dice;

private:
	// A die that was set shows its face, whatever kind it is of; the mysterious ones hide theirs.
	int Face() const
	{
		// A normal 4 gives 4, a backwards 3 gives 103, and what is left gives 200 whatever its
		// value. isPreset is asked first, so a preset backwards 3 shows as a plain 3.
		return dice->isPreset || dice->diceType == DiceType::Normal ? dice->Value
		       : dice->IsBackwards()                                ? 100 + dice->Value
		                                                            : 200;
	}

	Child<Image> _diceImage{this, "Face"};
	Child<Button> _diceButton{this, "Button"};
	Child<engine::Animator> _diceAnimator{this, "Moves"};
};
static const engine::ComponentType<SubUI_Dice> diceType{"SubUI_Dice"};

// --- the screen

class UI_DiceRollArea final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("prefabDice", _prefabDice);
	}
	void OnCreate() override;

	// Nothing here empties the value again, so each press of the roll button on this screen hands
	// the same number to RollDice.
	void Tutorial_PresetDiceValue(int value) { presetValue = value; }
	void Refresh();
	void Show(const RolledDice &dice);
	void TryClick_Roll();
	void OnDiceClosing();

private:
	void ShowButtons();
	void ShowCamping();
	void ShowLifeCost();
	void RemoveDice();
	void DisableDice();

	void OnClick_Roll();
	void OnClick_Dice(const Ref<Data_Dice> &chosen);
	void OnClick_Reroll();
	void OnClick_Camping();
	void OnClick_ClassUpgrade();
	void OnClick_BossBattle();

	Child<Object> _buttonFrame{this, "Buttons"};
	Child<Button> _btnRoll{this, "Roll"}, _btnClassUpgrade{this, "ClassUpgrade"}, _btnBossBattle{this, "BossBattle"},
	    _btnCamping{this, "Camping"}, _btnReroll{this, "Reroll"};
	Child<Image> _imgBossBattle{this, "BossBattle/Icon"}, _imgCampingDim{this, "Camping/Dim"};
	Child<Object> _highLightCamping{this, "Camping/Highlight"}, _highLightReroll{this, "Reroll/Highlight"};
	Child<engine::Label> _txtReroll{this, "Reroll/Cost"}, _txtCamping{this, "Camping/Name"},
	    _txtRoll{this, "Roll/Label"}, _txtRollCost{this, "Roll/Cost"}, _txtHint{this, "Hint"};
	Child<Object> _diceUIParent{this, "Dice"};
	engine::Prefab _prefabDice;
	// These only remember the widgets, which live under _diceUIParent. Whether the list is empty,
	// and how long it is, also decides on the hint and the reroll button.
	std::vector<engine::Weak<SubUI_Dice>> _diceList;
	std::optional<int> presetValue; // in the first lesson
	// Set in OnClick_Dice and not cleared again by this class, so from then on Refresh does
	// nothing.
	bool _isChosen = false;         // what is left is to close
};
static const engine::ComponentType<UI_DiceRollArea> screenType{"UI_DiceRollArea"};

void UI_DiceRollArea::OnCreate()
{
	UI_Base::OnCreate();
	_btnRoll->onClick.Add(this, &UI_DiceRollArea::OnClick_Roll);
	_btnClassUpgrade->onClick.Add(this, &UI_DiceRollArea::OnClick_ClassUpgrade);
	_btnCamping->onClick.Add(this, &UI_DiceRollArea::OnClick_Camping);
	_btnBossBattle->onClick.Add(this, &UI_DiceRollArea::OnClick_BossBattle);
	_btnReroll->onClick.Add(this, &UI_DiceRollArea::OnClick_Reroll);
}

// Works out the whole look anew from the state of the campaign and _diceList, so it can follow any
// event and run any number of times. The hint shows beside one to three dice in any case; beside
// four or more it gives way as long as a reroll is possible.
void UI_DiceRollArea::Refresh()
{
	// The screen stays for half a second after the choice. An event that arrives in that time must
	// not bring the buttons back.
	if(_isChosen)
		return;
	if(스킬트리::플레이어전직가능()) { // the dice wait until that is decided
		RemoveDice();
		PutAway();
		// Show switches the frame off and nothing else here switches it on, so this has to happen
		// once the dice have been taken away.
		_buttonFrame->SetActive(true);
	}
	ShowButtons();
	ShowCamping();
	ShowLifeCost();
	_diceUIParent->SetActive(!_diceList.empty());
	// Beside more dice its place is the other button's.
	_txtHint->GetObject().SetActive(!_diceList.empty() && (_diceList.size() < 4 || !CanRollAgain()));
}

void UI_DiceRollArea::ShowButtons()
{
	// Exactly one of the three is true: a new class goes before the last fight, and that before
	// the usual buttons. A new case must keep them apart, or two main buttons would show together.
	const bool upgrade = 스킬트리::플레이어전직가능(), boss = !upgrade && 월드::needToBossBattle(),
	           usual = !upgrade && !boss, tutorial = usual && 캠페인모드 == CampaignMode::튜토리얼;
	const auto show = [](const Child<Button> &button, bool on) { button->GetObject().SetActive(on); };
	show(_btnClassUpgrade, upgrade);
	show(_btnBossBattle, boss);
	show(_btnRoll, usual);
	// Before the last fight camping takes a 캠핑키트. Otherwise the button also shows while the party
	// cannot rest yet, and OnClick_Camping then refuses.
	show(_btnCamping, boss ? 소모품::HasConsumable(ConsumableID::캠핑키트) : usual && !tutorial);
	// Without dice there is nothing to roll again, so the button stays hidden before the first
	// roll even if CanRollAgain() agrees.
	show(_btnReroll, usual && !tutorial && CanRollAgain() && !_diceList.empty());
	_highLightReroll->SetActive(유물::Get유물Value(ArtifactID::주사위컵) > 0);
	_txtReroll->SetText(Format(GetText("UI_DICE_REROLLCOST"), 주사위::rerollCost()));
	_imgBossBattle->SetPicture(Global_ResourceLoader::LoadIcon(월드::GetLastTile()));
}

void UI_DiceRollArea::ShowCamping()
{
	_highLightCamping->SetActive(환경::휴식쿨아님());
	_txtCamping->SetText(환경::휴식쿨아님() ? GetText("UI_DICE_CAMP")
	                                        : Format(GetText("UI_DICE_CAMPLATER"), 환경::휴식쿨타임()));
	// The dimming is a share of ten: a wait of 7 covers 0.7 of the button, a wait of 0 none of it.
	_imgCampingDim->SetFill(static_cast<float>(환경::휴식쿨타임()) / 10.f);
}

// An empty text means that no life is lost. The callers test for that instead of comparing numbers
// again.
static std::string LifeCost(int life)
{
	if(life <= 0)
		return "";
	// Losing all that is left already counts as deadly: with 10 life, a cost of 9 is named, while
	// a cost of 10 gives the other text.
	return life < 캐릭터::PlayerCharacter()->현재생명력 ? Format(GetText("UI_DICE_LIFECOST"), life)
	                                                    : GetText("UI_DICE_DEADLY");
}

// Before the dice lie there, as afterwards nobody can camp any more.
void UI_DiceRollArea::ShowLifeCost()
{
	// One text serves both the roll button and the hint beside the dice, so the two cannot
	// contradict each other.
	const std::string cost = LifeCost(LifeForDie());
	_txtRollCost->SetText(cost);
	// Alone, the label stands at height 2; at 12 it leaves room for the cost on the same button.
	_txtRoll->GetObject().SetAnchoredPosition({26, cost.empty() ? 2.f : 12.f});
	_txtHint->SetText(cost.empty() ? GetText("UI_DICE_CHOOSE") : cost);
	constexpr engine::Color paper{1, 0.96f, 0.86f, 1};
	_txtHint->SetColor(cost.empty() ? paper : badColor);
}

// --- rolling

void UI_DiceRollArea::OnClick_Roll() { Show(RollDice(presetValue)); }

// The roll button, a reroll, the two events with given numbers and a screen opened again with dice
// still lying there all end here. It replaces whatever dice were shown before.
void UI_DiceRollArea::Show(const RolledDice &dice)
{
	// A reroll finds the last dice still in place, and the new ones would join them in the list.
	// The old preview goes with them, before the new one is asked for below.
	RemoveDice();
	_buttonFrame->SetActive(false);
	_diceUIParent->SetActive(true);
	Sound_World::Instance->Play(Sound_World::주사위굴림);
	std::vector<Data_Dice *> shown;
	for(const Ref<Data_Dice> &die : dice) {
		SubUI_Dice *widget = _prefabDice.Make(_diceUIParent).Get<SubUI_Dice>();
		// The handler copies the Ref, so it keeps its die alive and does not depend on the list
		// that was passed in.
		widget->Init(die, [this, die] { OnClick_Dice(die); });
		_diceList.emplace_back(widget);
		shown.push_back(die.get());
	}
	// The event carries bare pointers. The dice behind them are held by the Refs in the widgets
	// just made.
	UI::Call_UIEvent(UIEventID::World_예상도착지점보이기, shown);
	// Comes after the loop, because the hint, the reroll button and the parent of the dice go by
	// the filled _diceList.
	Refresh();
}

// The shortcut runs the button's own handlers directly, past the checks a tap would meet. So it
// has to ask itself whether the button is shown and open to input.
void UI_DiceRollArea::TryClick_Roll()
{
	if(_btnRoll->IsActive() && _btnRoll->IsInteractable())
		_btnRoll->onClick();
}

void UI_DiceRollArea::RemoveDice()
{
	// The list is empty before the first widget is destroyed, so nothing that runs meanwhile can
	// find a dying one in it.
	for(const engine::Weak<SubUI_Dice> &die : std::exchange(_diceList, {}))
		die->GetObject().Destroy();
	UI::Call_UIEvent(UIEventID::World_예상도착지점숨기기);
}

// The dice stay in sight but no longer answer, both after a choice and while the screen closes.
void UI_DiceRollArea::DisableDice()
{
	for(const engine::Weak<SubUI_Dice> &die : _diceList)
		die->SetInteractable(false);
}

// --- what follows

void UI_DiceRollArea::OnClick_Dice(const Ref<Data_Dice> &chosen)
{
	// Locked first: the dice remain visible for another half second, and a second tap would choose
	// again.
	DisableDice();
	UI::Call_UIEvent(UIEventID::World_예상도착지점숨기기);
	// Stands before ChooseDie, so that a Refresh which that may set off already turns back.
	_isChosen = true;
	ChooseDie(*chosen);
	// The delay leaves the die's "Selected" move in view. The function holds the die and not the
	// screen, so it still works if the screen has gone by then. The choice is announced before the
	// closing.
	Global_AsyncDelegate::InvokeDelay(
	    [chosen] {
		    UI::Call_UIEvent(UIEventID::World_On주사위선택, chosen.get());
		    UI::Call_UIEvent(UIEventID::World_CloseDiceUI);
	    },
	    0.5f);
}

void UI_DiceRollArea::OnClick_Reroll()
{
	// The button goes by the widgets on the screen, this by the state of the throw itself; only
	// dice that were rolled and not yet chosen can be rolled again.
	if(주사위::현재상태 != 주사위::상태::굴린후)
		return Refuse("NOTICE_REQUIREDICEOPENED");
	// The answer may come after the screen has gone; IfAlive then drops it instead of calling into
	// a dead screen.
	const auto rollAgain = IfAlive(this, [this] { Show(RollAgain()); });
	const int stamina = 주사위::rerollCost();
	std::string question = Format(GetText("REROLL_NOTICE"), stamina);
	// The price of the reroll is passed along, and the warning is added only if that comes to more
	// than 0 life.
	if(const std::string life = LifeCost(LifeForDie(stamina)); !life.empty())
		question += '\n' + Format(GetText("REROLL_NOTICE_LIFE"), life);
	UI::Call_UIEvent(UIEventID::Share_OpenYesNoPopUp,
	                 Data_YesNoPanel("", question, GetText("UI_COMMON_YES"), GetText("UI_COMMON_NO"), rollAgain, {},
	                                 false));
}

void UI_DiceRollArea::OnClick_Camping()
{
	if(!환경::휴식쿨아님())
		return Refuse("NOTICE_CANTREST");
	// Without food the party may still camp; only the question changes to say so.
	Ask(소모품::식재료List().empty() ? "SLEEP_CAMPING_HUNGRY" : "SLEEP_CAMPING", "UI_COMMON_YES", "UI_COMMON_NO",
	    Master_World::Camp);
}

static void OpenAgain() { UI::Call_UIEvent(UIEventID::World_OpenDiceUI); }

// The screen closes before the first question, so none of the steps below holds on to it. Yes
// leads to the choice of a class. No leads to a second question: a yes there rejects the class for
// good measure and opens the dice again, a no only opens them again, where the class is offered as
// before.
void UI_DiceRollArea::OnClick_ClassUpgrade()
{
	_btnClassUpgrade->SetEnabled(false);
	UI::Call_UIEvent(UIEventID::World_CloseDiceUI);
	const auto upgrade = [] {
		Sound_World::Instance->Play(Sound_World::전직선택);
		UI::Call_UIEvent(UIEventID::World_Open전직UI);
	};
	const auto refuse = [] {
		// Rejected before the screen opens again, because opening it ends in Refresh, which asks
		// 플레이어전직가능() what to show.
		스킬트리::RejectClassUpgrade();
		OpenAgain();
	};
	// The first question must have gone before the second can be asked.
	const auto askAgain = [refuse] {
		Global_AsyncDelegate::InvokeDelay(
		    [refuse] { Ask("CLASSUPGRADE_NOTICE_CANCEL", "UI_COMMON_YES", "UI_COMMON_NO", refuse, OpenAgain); }, 0.5f);
	};
	Ask("CLASSUPGRADE_NOTICE", "UI_COMMON_CONFIRM", "UI_COMMON_REJECT", upgrade, askAgain);
}

void UI_DiceRollArea::OnClick_BossBattle()
{
	// The question can outlast the screen, so the button is held weakly and checked. The fight
	// begins either way.
	const auto begin = [button = engine::Weak<Button>(_btnBossBattle.Get())] {
		if(button)
			button->SetEnabled(false);
		UI::Call_UIEvent(UIEventID::World_HandleTileEvent, 월드::GetLastTile());
	};
	// On floor 5 with no food the question warns of hunger; from floor 6 on it is the plain one,
	// whatever the party carries.
	const bool campsHungry = 월드::CurrentFloor() < 6 && 소모품::식재료List().empty(); // after the victory
	Ask(campsHungry ? "BOSSBATTLE_NOTICE_HUNGRY" : "BOSSBATTLE_NOTICE", "UI_COMMON_YES", "UI_COMMON_NO", begin);
}

void UI_DiceRollArea::OnDiceClosing()
{
	// Stands in the order of 주사위::상태, whose number picks the name. A new state needs its name here
	// at the same place.
	static constexpr const char *states[] = {"굴리기전", "굴린후", "선택후"};
	const std::string count = std::to_string(_diceList.size());
	engine::Log(states[static_cast<int>(주사위::현재상태)] + (" , " + count));
	// Only this line of the log depends on the state; TakeBack below is called in each of them.
	if(주사위::현재상태 == 주사위::상태::굴린후)
		engine::Log("주사위가 굴려졌는데 Close 호출됨, 주사위 시드를 " + count + " 만큼 역행");
	TakeBack();
	DisableDice();
}

// --- who opens it

class Interface_DiceRollArea final : public Interface_Base<UI_DiceRollArea> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::World_OpenDiceUI);
		OpenOn(UIEventID::Tutorial_OpenDiceUI_WithPreset, &UI_DiceRollArea::Tutorial_PresetDiceValue);
		DoOn(UIEventID::World_RollDiceUIWithPresets,
		     [](UI_DiceRollArea &screen, const std::vector<int> &numbers) { screen.Show(RollNumbers(numbers)); });
		DoOn(UIEventID::World_RollDiceUI_All, [](UI_DiceRollArea &screen) { screen.Show(RollEveryNumber()); });
		CloseOn(UIEventID::World_CloseDiceUI);
		DoOn(UIEventID::Global_OnSP변동, &UI_DiceRollArea::Refresh);
		// Both events carry a number that Refresh does not take, so a small function drops it.
		for(const auto event : {UIEventID::World_On스테미너변동, UIEventID::World_On생명력변동})
			DoOn(event, [](UI_DiceRollArea &screen, int) { screen.Refresh(); });
		DoOn(UIEventID::WorldCombat_On시간변동, &UI_DiceRollArea::Refresh);
		DoOn(UIEventID::Global_On소모품갱신, &UI_DiceRollArea::Refresh);
		DoOn(UIEventID::WShortCut_RollDice, &UI_DiceRollArea::TryClick_Roll);
	}

private:
	void OnRefObjectOpenedOrPrewarmed() override
	{
		// Either way ends in Refresh, as Show calls it itself; calling both would do the work
		// twice.
		if(주사위::thrown.empty())
			_refObject->Refresh();
		else
			_refObject->Show(주사위::thrown); // as they lay when the run was left
	}
	void OnCloseCalled() override
	{
		// A close may be called while there is no screen.
		if(_refObject)
			_refObject->OnDiceClosing();
	}
};
static const engine::ComponentType<Interface_DiceRollArea> controllerType{"Interface_DiceRollArea"};

// What lies over a fight: the count of its rounds with the clock and the speed, the sign that it takes long, and the
// flash of a grave wound.
#include "campaign/campaign.h"
#include "campaign/environment.h"
#include "campaign/world.h"
#include "core/format.h"
#include "core/ids/campaign_mode.h"
#include "core/ids/floor_theme.h"
#include "core/tables/key.h"
#include "core/time_scale.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "effects/effect.h"
#include "engine/time.h"
#include "engine/ui/button.h"
#include "engine/ui/graphic.h"
#include "engine/ui/label.h"
#include "run/combat_loop.h"
#include "ui/framework/interface_base.h"
#include "ui/hud/clock.h"
#include "ui/hud/effect_icons.h"

#include <algorithm>

using KeyExtension::GetText;
using UI = Global_UIEventSystem;
using 환경 = Global_CampaignData::환경;

// --- rounds

class UI_TurnCount final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override;
	void OnStart() override;
	void OnDestroy() override;

	// The number of the round comes with the event; the last round before the next loss is worked
	// out from it.
	void RefreshTurnCount(int turn);
	void RefreshClock();
	void RefreshPlace(Data_Character *who, Effect *effect, int amount);
	void HideTurns();
	void SetActiveFastBtn(bool active);

private:
	void NextSpeed();
	void SetSpeed(int speed);

	engine::Child<engine::Label> _txtCurrentTurn{this, "Turn"};
	engine::Child<engine::Button> _btnSetting{this, "Settings"}, _btnFast{this, "Fast"};
	std::vector<engine::Weak<engine::Object>> _imgFast; // one arrow for each speed
	engine::Child<Graphic_Clock> _clock{this, "Clock"};
	engine::Child<SubUI_EffectList> _ofThePlace{this, "Effects"}; // what holds for everybody
	engine::Child<engine::Object> _clockUnknown{this, "Unknown"}, _turnCount{this, "Round"}, _order{this, "Order"};
	// An index into speeds, not the factor itself: 2 stands for the factor 7.
	int _speed = 0; // which of the speeds
	// The change of the time scale that this screen has asked for. It is empty at speed 0.
	Global_Time::TimeScaleInstance _scaleInstance;
};
static const engine::ComponentType<UI_TurnCount> turnCountType{"UI_TurnCount"};

void UI_TurnCount::Describe(engine::Fields &fields)
{
	UI_Base::Describe(fields);
	fields("imgFast", _imgFast);
}

// In the depths of the facility nobody knows the time.
static bool KnowsTheTime() { return Global_CampaignData::월드::현재테마() != FloorTheme::시설_진; }

void UI_TurnCount::OnStart()
{
	UI_Base::OnStart();
	_btnSetting->onClick.Add(this, [] { UI::Call_UIEvent(UIEventID::Share_OpenSettingUI); });
	_btnFast->onClick.Add(this, &UI_TurnCount::NextSpeed);
	if(Global_CampaignData::캠페인모드 == CampaignMode::튜토리얼) // there is enough to look at
		for(const auto &button : {_btnSetting.Get(), _btnFast.Get()})
			button->GetObject().SetActive(false);
	// Either the clock or the sign for an unknown hour is active, never both.
	_clock->GetObject().SetActive(KnowsTheTime());
	_clockUnknown->SetActive(!KnowsTheTime());
	if(KnowsTheTime())
		_clock->InitTime(환경::currentTime(), 환경::currentTimeForGraphic());
	SetSpeed(0);
}

void UI_TurnCount::OnDestroy()
{
	// The screen gives back its time scale when it goes, whatever speed was chosen last.
	_scaleInstance.Resume();
	UI_Base::OnDestroy();
}

// The present round, and the last one before the fight wears the party out again.
void UI_TurnCount::RefreshTurnCount(int turn)
{
	const int next = Master_Combat::LastRoundBeforeLoss(turn);
	_turnCount->SetActive(true);
	_txtCurrentTurn->SetText(Format(GetText("UI_COMBAT_TURN"), turn, next));
	// The present round counts too: in round 3 with the last one at 5, three rounds remain, 3, 4
	// and 5.
	_clock->ForCombatOnly_SetRemainTurn(next - turn + 1);
}

void UI_TurnCount::HideTurns()
{
	_turnCount->SetActive(false);
	_order->SetActive(false);
}

// Where the hour is unknown the clock was never given a first time in OnStart, so it is left alone
// here as well.
void UI_TurnCount::RefreshClock()
{
	if(KnowsTheTime())
		_clock->RefreshTime(환경::currentTime(), 환경::currentTimeForGraphic());
}

// Whom the effect is on and how strong it is play no part here. An effect that holds for everybody
// is put on the list; one that belongs to the place but no longer holds for everybody is taken
// off, and others are passed over.
void UI_TurnCount::RefreshPlace(Data_Character *, Effect *effect, int)
{
	if(effect->HoldsForAll())
		_ofThePlace->SetEffect(nullptr, effect->id(), 1, false);
	else if(effect->IsOfThePlace())
		_ofThePlace->RemoveEffect(effect->id());
}

static constexpr float speeds[] = {1, 3, 7};

// Takes an index from 0 to 2. Index 0 asks for no time scale at all, so the game runs at whatever
// pace it has without this screen. Index 1 asks for the factor 3 and lights the first two arrows.
void UI_TurnCount::SetSpeed(int speed)
{
	_speed = speed;
	// The old scale is let go before the new one is asked for, so that this field doesn't hold on
	// to one while another is being set.
	_scaleInstance = {};
	if(speed > 0)
		_scaleInstance = Global_Time::SetTimeScale(speeds[speed]);
	for(int i = 0; i < static_cast<int>(_imgFast.size()); ++i)
		_imgFast[i]->SetActive(i <= speed);
}

// Goes round through the indices: 0, 1, 2 and back to 0.
void UI_TurnCount::NextSpeed() { SetSpeed((_speed + 1) % static_cast<int>(std::size(speeds))); }

void UI_TurnCount::SetActiveFastBtn(bool active)
{
	_btnFast->GetObject().SetActive(active);
	// The speed falls back in both cases. A scene that hides the button isn't hurried, and when
	// the button returns the player has to choose a speed again.
	SetSpeed(0);
}

// Leads the events of the fight to the methods of the screen. What an event carries has to match
// the parameters of its method, which is why RefreshPlace takes two that it doesn't use.
class Interface_TurnCount final : public Interface_Base<UI_TurnCount> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		DoOn(UIEventID::Combat_RefreshTurnCount, &UI_TurnCount::RefreshTurnCount);
		DoOn(UIEventID::Combat_SetActiveFastBtnForCutScene, &UI_TurnCount::SetActiveFastBtn);
		DoOn(UIEventID::WorldCombat_On시간변동, &UI_TurnCount::RefreshClock);
		DoOn(UIEventID::Combat_On효과변동, &UI_TurnCount::RefreshPlace);
		DoOn(UIEventID::Combat_On휴식시작, &UI_TurnCount::HideTurns);
	}
};
static const engine::ComponentType<Interface_TurnCount> turnCountControllerType{"Interface_TurnCount"};

// --- a long fight

class UI_LongCombat final : public UI_Base {
public:
	void OnCreate() override
	{
		UI_Base::OnCreate();
		_txt->SetText(GetText("UI_COMBAT_LONG"));
	}
	void OnStart() override
	{
		UI_Base::OnStart();
		StartRoutine(CloseLater());
	}

private:
	// Runs from OnStart and closes the sign by the same call that a click on close would make.
	engine::Routine CloseLater()
	{
		co_await engine::Seconds(2);
		OnClickClose();
	}
	engine::Child<engine::Label> _txt{this, "Text"};
};
static const engine::ComponentType<UI_LongCombat> longCombatType{"UI_LongCombat"};

class Interface_LongCombat final : public Interface_Base<UI_LongCombat> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::Combat_Show장기전연출);
	}
};
static const engine::ComponentType<Interface_LongCombat> longCombatControllerType{"Interface_LongCombat"};

// --- a grave wound

class UI_OverlayOuch final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("ouchImage", _ouchImage);
		fields("ouchColor", _ouchColor);
		fields("clearColor", _clearColor);
	}
	void Show()
	{
		// A second wound may come while the first still flashes. The old routine would reach its
		// end first and close the overlay in the middle of the new flash.
		engine::Routines::Stop(_ouchRoutine);
		_ouchRoutine = StartRoutine(Fade());
	}

private:
	engine::Routine Fade()
	{
		// The way grows by 3 in a second, so the flash fades within about a third of one. With
		// frames of 0.1 seconds it goes 0, 0.3, 0.6, 0.9 and 1.2, and the last is cut to 1. The
		// colour is set before the check, so the fade ends on exactly _clearColor.
		for(float way = 0;; way += 3 * engine::Time::Delta()) {
			_ouchImage->SetColor(Lerp(_ouchColor, _clearColor, std::min(way, 1.f)));
			if(way >= 1)
				break;
			co_await engine::NextFrame();
		}
		OnClickClose();
	}
	engine::Weak<engine::Graphic> _ouchImage;
	engine::Color _ouchColor, _clearColor;
	// Kept so that Show can stop a fade that is still running.
	engine::RoutineHandle _ouchRoutine;
};
static const engine::ComponentType<UI_OverlayOuch> ouchType{"UI_OverlayOuch"};

class Interface_OverlayOuch final : public Interface_Base<UI_OverlayOuch> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::Share_ShowOverlayOuch, &UI_OverlayOuch::Show);
	}
};
static const engine::ComponentType<Interface_OverlayOuch> ouchControllerType{"Interface_OverlayOuch"};

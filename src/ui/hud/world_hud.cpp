// What stays on the screen while the party walks: the hero, the hour, what lies on everybody. Changes fly up over the
// hero's figure.
#include "account/settings.h"
#include "campaign/environment.h"
#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "core/format.h"
#include "core/ids/floor_theme.h"
#include "core/ids/tendency.h"
#include "core/resource_loader.h"
#include "core/sound.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "effects/effect.h"
#include "engine/fade.h"
#include "engine/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "presentation/effects/vfx_pool.h"
#include "run/world_scene.h"
#include "ui/framework/gauge.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/portrait.h"
#include "ui/hud/clock.h"
#include "ui/hud/effect_icons.h"
#include "ui/run/tutorial.h"

#include <algorithm>

using namespace Global_CampaignData;
using UI = Global_UIEventSystem;
using engine::Button, engine::Child, engine::Image, engine::Label, engine::Object;
using KeyExtension::GetText;

// --- stamina, in steps

class Graphic_StaminaBar final : public Graphic_GaugeBar {
public:
	void Describe(engine::Fields &fields) override
	{
		Graphic_GaugeBar::Describe(fields);
		fields("prefabGrad", _prefabGrad);
	}

	// Draws one step for each point of stamina, but at least 12. With 5 stamina there are 12
	// steps, 11 marks and a bar filled to 5/12; with 15 there are 15 steps, 14 marks and a full
	// bar.
	void RefreshStamina()
	{
		const int stamina = 캐릭터::PlayerStamina(), steps = std::max(stamina, 12);
		const float width = _layoutRect->Area().size.x / static_cast<float>(steps);
		// Marks lie between the steps, so there is one fewer than steps. They are made when they
		// run short and kept afterwards; the loop below hides the surplus.
		while(static_cast<int>(_gradList.size()) < steps - 1)
			_gradList.emplace_back(&_prefabGrad.Make(_layoutRect));
		for(int i = 0; i < static_cast<int>(_gradList.size()); ++i) {
			Object &mark = *_gradList[static_cast<std::size_t>(i)];
			mark.SetActive(i < steps - 1);
			// Set again for all marks, since the width of a step changes with their number. A bar
			// 240 wide with 12 steps has its marks at 20, 40 and so on up to 220.
			mark.SetAnchoredPosition({width * static_cast<float>(i + 1), 0});
		}
		constexpr int boundary = 캐릭터::staminaPenaltyBoundary;
		_thresholdNiddle->SetActive(boundary >= 0); // below that it would stand beside the bar
		// Measured in the same steps as the marks, so it moves when their width changes. Its
		// height is left alone.
		_thresholdNiddle->SetAnchoredPosition({width * boundary, _thresholdNiddle->AnchoredPosition().y});
		SetValue(stamina, steps);
	}

private:
	Child<Object> _layoutRect{this, "Marks"}, _thresholdNiddle{this, "Needle"};
	engine::Prefab _prefabGrad;
	std::vector<engine::Weak<Object>> _gradList;
};
static const engine::ComponentType<Graphic_StaminaBar> staminaType{"Graphic_StaminaBar"};

// --- the screen

class UI_World final : public UI_Base {
public:
	void OnCreate() override; // stands in the scene from the start, so there is nothing to open or close
	void OnStart() override;

private:
	void OnHPChanged(int change);
	void OnStaminaChanged(int change);
	void OnSpChanged(int change);
	void RefreshHP();
	void RefreshStamina();
	void RefreshSkillPoint();
	void RefreshClock();
	void RefreshGlobalEffects(Effect *effect, int value, int before);
	void RefreshPortrait();
	void RefreshPortraitVpState();
	void Fly(const std::string &text, TextType type) const;
	void FlyChange(const char *textKey, int change, TextType type) const;
	void Tutorial_HideWorldUI();
	void Tutorial_AppearWorldUI();

	Child<Object> _rect_CharacterStatusUI{this, "Hero"}; // with the buttons
	Child<Graphic_GaugeBar> _playerHpBar{this, "Health"};
	Child<Graphic_StaminaBar> _playerStaminaBar{this, "Stamina"};
	// The tooltip sits on the same object as the bar above.
	Child<SubUI_ToolTipableObject> _staminaToolTip{this, "Stamina"};
	Child<SubUI_EffectList> _globalEffectList{this, "Effects"};
	Child<Button> _buttonSkillTab{this, "Skills"}, _buttonStatusTab{this, "Status"}, _buttonSetting{this, "Settings"};
	Child<Object> _statusTabNoticeObject{this, "Status/Notice"};
	Child<Image> _skillPointNotice{this, "Skills/Notice"}; // pale once the skills have been looked at
	Child<Label> _textSkillPoint{this, "Skills/Notice/Number"}, _txtFloor{this, "Floor"};
	Child<Graphic_Clock> _clock{this, "Clock"};
	Child<Object> _clockUnknown{this, "UnknownHour"}, _portraitParent{this, "Portrait"};
	Child<Image> _imgJobBadge{this, "Badge"};
	// Comes with an event once the figure is loaded. Until then it is empty, so whoever uses it
	// has to check.
	engine::Weak<Graphic_WorldScarlett> _worldCharacter;
	engine::Weak<Graphic_Portrait> _currentPortrait;
};
static const engine::ComponentType<UI_World> screenType{"UI_World"};

// Ties the handlers to their events and buttons. The first values are drawn in OnStart; after that
// the events redraw the parts they concern.
void UI_World::OnCreate()
{
	const auto on = [this](const auto &event, auto handler) { UI::Register_UIEvent(event, this, handler); };
	on(UIEventID::World_On월드캐릭터로드, [this](Graphic_WorldScarlett *figure) { _worldCharacter = figure; });
	on(UIEventID::World_On생명력변동, &UI_World::OnHPChanged);
	on(UIEventID::World_On스테미너변동, &UI_World::OnStaminaChanged);
	// Gold has no label on this screen, so its change just flies up and nothing is redrawn.
	on(UIEventID::World_On금화변동, [this](int change) { FlyChange("VFX_GOLD", change, TextType::금화); });
	on(UIEventID::World_OnSP변동, &UI_World::OnSpChanged);
	// Redraws the number without a flying text, unlike the event above.
	on(UIEventID::Global_OnSP변동, &UI_World::RefreshSkillPoint);
	on(UIEventID::World_On상태탭알림, [this] { _statusTabNoticeObject->SetActive(true); });
	on(UIEventID::WorldCombat_On시간변동, &UI_World::RefreshClock);
	on(UIEventID::World_전역효과변동, &UI_World::RefreshGlobalEffects);
	on(UIEventID::Share_캐릭터초상화갱신, &UI_World::RefreshPortrait);
	on(UIEventID::Global_On성향단계변동, &UI_World::RefreshPortraitVpState);
	on(UIEventID::Tutorial_AppearWorldUI, &UI_World::Tutorial_AppearWorldUI);
	on(UIEventID::Tutorial_HideWorldUI, &UI_World::Tutorial_HideWorldUI);
	// Stories and camps lie where the hero's board is.
	const auto showHero = [this](bool isShown) { _rect_CharacterStatusUI->SetActive(isShown); };
	on(UIEventID::Share_OpenRandomEventUI, [showHero](const auto &...) { showHero(false); });
	on(UIEventID::World_OnTileEventEnd, [showHero](const auto &...) { showHero(true); });
	on(UIEventID::Share_OpenRestUI, [showHero](const auto &...) { showHero(false); });
	on(UIEventID::Share_CloseRestUI, [showHero] { showHero(true); });
	Global_TutorialSystem::RegisterTutorialObject(TutorialObjectID::스킬창여는버튼, _buttonSkillTab);

	_buttonSkillTab->onClick.Add(this, [this] {
		UI::Call_UIEvent(UIEventID::Share_OpenSkillTab);
		// Stays pale until RefreshSkillPoint makes it white again, which happens with the next
		// change of the points.
		_skillPointNotice->SetColor({0.55f, 0.55f, 0.6f, 1});
	});
	_buttonStatusTab->onClick.Add(this, [this] {
		UI::Call_UIEvent(UIEventID::Share_OpenStatusTab);
		_statusTabNoticeObject->SetActive(false);
	});
	_buttonSetting->onClick.Add(this, [] { UI::Call_UIEvent(UIEventID::Share_OpenSettingUI); });
}

void UI_World::OnStart()
{
	UI_Base::OnStart();
	RefreshHP();
	RefreshStamina();
	const bool isHourKnown = 월드::현재테마() != FloorTheme::시설_진;
	_clock->GetObject().SetActive(isHourKnown);
	_clockUnknown->SetActive(!isHourKnown);
	if(isHourKnown)
		_clock->InitTime(환경::currentTime(), 환경::currentTimeForGraphic());
	RefreshSkillPoint();
	RefreshPortrait();
	// The whole list is read once, for effects that were there before this screen. Later changes
	// arrive one by one in RefreshGlobalEffects.
	for(const Ref<Effect> &effect : 캐릭터::전역효과::ReadOnlyList())
		if(effect->ShowAtUI())
			_globalEffectList->SetEffect(nullptr, effect->id(), effect->EffectAmount(), effect->Countable());
	const int floor = 월드::CurrentFloor();
	// Floors up to 7 share one text with the number put in; those above have a text each. Floor 3
	// fills UI_FLOOR with 3, floor 8 takes UI_FLOOR_8.
	_txtFloor->SetText(floor > 7 ? GetText("UI_FLOOR_" + std::to_string(floor)) : Format(GetText("UI_FLOOR"), floor));
	캐릭터::성향::RefreshVP_ForWorldOnly();
	캐릭터::RefreshAllyCount();
}

// --- changes

void UI_World::Fly(const std::string &text, TextType type) const
{
	// Without a pool of this type or a figure to fly from, the text is dropped. Callers refresh
	// their bars and numbers themselves, so these stay right regardless.
	if(VfxPool *pool = dynamic_cast<VfxPool *>(Global_VfxPool::Instance); pool && _worldCharacter)
		pool->EnqueueWorldVfxText(_worldCharacter->VFXText위치(), text, type);
}

void UI_World::FlyChange(const char *textKey, int change, TextType type) const
{
	// std::to_string writes a minus but no plus, so the plus is added here: 3 becomes \" +3\", -3
	// becomes \" -3\" and 0 becomes \" 0\".
	Fly(GetText(textKey) + (change > 0 ? " +" : " ") + std::to_string(change), type);
}

void UI_World::OnHPChanged(int change)
{
	// A change of 0 flies no text, yet the bar is still redrawn, as it reads the maximum anew too.
	// With 0 ruled out, below 1 means a loss.
	if(change != 0)
		Fly(std::to_string(change), change < 1 ? TextType::생명력피해량 : TextType::회복량);
	RefreshHP();
}

void UI_World::OnStaminaChanged(int change)
{
	FlyChange("VFX_STAMINA", change, TextType::기력);
	RefreshStamina();
}

void UI_World::OnSpChanged(int change)
{
	FlyChange("VFX_SP", change, TextType::SP변동량);
	RefreshSkillPoint();
}

void UI_World::RefreshHP()
{
	Data_Character &hero = *캐릭터::PlayerCharacter();
	_playerHpBar->SetValue(hero.현재생명력, hero.최대생명력());
}

void UI_World::RefreshStamina()
{
	_playerStaminaBar->RefreshStamina();
	const std::string explained =
	    Format(GetText("STAMINA_DESCRIPTION"), 캐릭터::PlayerStamina(), 캐릭터::staminaPenaltyBoundary);
	// The sentence contains the current stamina, so it is made again at each refresh. A string and
	// {} are no bools, which selects the overload that takes finished texts instead of a key.
	_staminaToolTip->SetData(GetText("STAMINA_NAME"), explained, {}, false).SetOffset({1.5f, 0});
}

void UI_World::RefreshSkillPoint()
{
	_skillPointNotice->SetColor({1, 1, 1, 1});
	_textSkillPoint->SetText(std::to_string(스킬트리::remainSkillPoint()));
}

void UI_World::RefreshClock()
{
	// The clock was neither shown nor given a time in this theme, see OnStart.
	if(월드::현재테마() != FloorTheme::시설_진)
		_clock->RefreshTime(환경::currentTime(), 환경::currentTimeForGraphic());
}

void UI_World::RefreshGlobalEffects(Effect *effect, int value, int before)
{
	// An amount of 0 takes the icon away, except for effects that may stand at zero.
	if(value != 0 || effect->Zeroable())
		_globalEffectList->SetEffect(nullptr, effect->id(), value, effect->Countable());
	else
		_globalEffectList->RemoveEffect(effect->id());
	// A text flies when the amount has not fallen: 2 to 3 does, 3 to 2 doesn't. At 0 or below,
	// effects with ShowAtUI stay silent, while the others may still be announced.
	if(value < before || (value <= 0 && effect->ShowAtUI()))
		return;
	// For these two the word for a rise is added to the name; the rest fly up with the name alone.
	const bool grows = effect->id() == EffectID::Outer_공격력증가 || effect->id() == EffectID::Outer_방어력증가;
	Fly(EnumExtension::DataSheetName(effect->id()) + (grows ? " " + GetText("VFX_UP") : ""), TextType::효과);
}

void UI_World::RefreshPortrait()
{
	// The old portrait goes first, or two of them would lie under the same parent.
	if(_currentPortrait)
		_currentPortrait->GetObject().Destroy();
	const CharacterID hero = 캐릭터::PlayerCharacter()->characterID();
	Object *portrait = Global_ResourceLoader::LoadCharacterPortraitObject(hero, _portraitParent);
	_currentPortrait = portrait ? portrait->Get<Graphic_Portrait>() : nullptr;
	// Set before the check below, so a hero without a portrait still gets the right badge.
	_imgJobBadge->SetPicture(Global_ResourceLoader::LoadIcon_Badge(hero));
	if(!_currentPortrait)
		return;
	_currentPortrait->SetLayerOrder(-20);
	// The setting merely hides the portrait. It is made and given its state all the same.
	portrait->SetActive(Global_UserData::설정::displayStandingIllust);
	RefreshPortraitVpState();
}

void UI_World::RefreshPortraitVpState()
{
	// Portrait and figure are checked separately, because either can be there without the other.
	if(_currentPortrait)
		_currentPortrait->SetAs(PortraitOf(캐릭터::성향::성향등급));
	if(_worldCharacter)
		_worldCharacter->On플레이어성향변동();
}

// --- before the tutorial has come to them

void UI_World::Tutorial_HideWorldUI()
{
	_clock->GetObject().SetActive(false);
	_buttonSetting->GetObject().SetActive(false);
	// Pushed out to the side instead of being switched off, so that Tutorial_AppearWorldUI can
	// slide it in. Stories and camps switch its activity, which leaves this position untouched.
	_rect_CharacterStatusUI->SetAnchoredPosition({-600, 0});
}

// Zero is the target, so the board has to have its resting place there.
void UI_World::Tutorial_AppearWorldUI() { MoveAnchoredTo(*_rect_CharacterStatusUI, {}, 0.5f)->InRealTime(); }

// Registers no events of its own, since the screen does that itself in OnCreate.
struct Interface_World final : Interface_Base<UI_World> {};
static const engine::ComponentType<Interface_World> controllerType{"Interface_World"};

// --- a new day

class UI_DayChange final : public UI_Base {
public:
	void Init(int day)
	{
		_txtDay->SetText(Format(GetText("UI_DAY"), day));
		StartRoutine(CloseLater());
	}

private:
	engine::Routine CloseLater()
	{
		// Closes after two seconds through the same method as a click, so both ways end alike.
		co_await engine::Seconds(2);
		OnClickClose();
	}
	Child<Label> _txtDay{this, "Day"};
};
static const engine::ComponentType<UI_DayChange> dayType{"UI_DayChange"};

struct Interface_DayChange final : Interface_Base<UI_DayChange> {
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::World_Open몇일째, &UI_DayChange::Init);
	}
};
static const engine::ComponentType<Interface_DayChange> dayControllerType{"Interface_DayChange"};

// --- what people say about the hero now

class UI_VPChange final : public UI_Base {
public:
	void Init(Tendency before, Tendency after)
	{
		// Relies on Tendency being ordered from worse to better. Rising from 1 to 2 gives
		// SHOW_BECOME_GOOD_2, falling from 2 to 1 gives SHOW_BECOME_EVIL_1. Equal values would
		// count as a fall, so ShowChange filters them out.
		const bool better = before < after;
		_msgText->SetText(GetText("SHOW_BECOME_" + std::string(better ? "GOOD_" : "EVIL_") +
		                          std::to_string(static_cast<int>(after))));
		Sound_Global::Instance->Play(Sound_Global::UI_양피지열기);
		StartRoutine(ShowMsg());
	}

private:
	engine::Routine ShowMsg()
	{
		_group->SetOpacity(0);
		// The fade isn't awaited, so it runs within the wait below: half a second to appear, then
		// two seconds in full view.
		FadeTo(*_group, 1, 0.5f);
		co_await engine::Seconds(2.5f);
		FadeTo(*_group, 0, 0.5f);
		// Lets the message fade out before the event closes the screen, three seconds after the
		// start.
		co_await engine::Seconds(0.5f);
		UI::Call_UIEvent(UIEventID::World_CloseVPChange);
	}
	Child<engine::OpacityGroup> _group{this, "Message"};
	Child<Label> _msgText{this, "Text"};
};
static const engine::ComponentType<UI_VPChange> tendencyType{"UI_VPChange"};

class Interface_VPChange final : public Interface_Base<UI_VPChange> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		CallOn(UIEventID::World_OnRefresh성향수치, &Interface_VPChange::ShowChange);
		CloseOn(UIEventID::World_CloseVPChange);
	}

private:
	void ShowChange(Tendency before, Tendency after)
	{
		// The event can come without a new step of tendency, and then there is nothing to tell.
		if(before == after)
			return;
		// Has to come before Init, which needs the opened screen in _refObject.
		Open();
		_refObject->Init(before, after);
	}
};
static const engine::ComponentType<Interface_VPChange> tendencyControllerType{"Interface_VPChange"};

// The talks of a fight: lines in a bubble that follows whoever speaks, what happens in between, and up to three
// answers. An answer may first ask for a person, a trade, a shop or a word. Whatever goes wrong on the way, the next
// line comes or the talk ends, and the fight goes on.
#include "account/settings.h"
#include "campaign/consumables.h"
#include "characters/character.h"
#include "characters/figure.h"
#include "characters/interpreter.h"
#include "core/failures.h"
#include "core/ids/consumable_id.h"
#include "core/ids/shop_type.h"
#include "core/tables/key.h"
#include "core/tables/rows.h"
#include "core/time_scale.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/tween.h"
#include "engine/ui/button.h"
#include "run/combat_target.h"
#include "run/condition_keys.h"
#include "run/dialogue.h"
#include "run/trade.h"
#include "run/trigger_keys.h"
#include "story/endings.h"
#include "story/stage_directions.h"
#include "story/talk_finder.h"
#include "story/talk_lines.h"
#include "ui/framework/condition_button.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/rich_text.h"
#include "ui/run/talk_bubble.h"

#include <array>
#include <charconv>
#include <memory>
#include <optional>

using engine::Routine;
using engine::Weak;
using Action = std::function<void()>;
using Lines = std::vector<std::string>;
using Search = Global_PossibleDLEventFinder;
using UI = Global_UIEventSystem;

namespace {

// Aims an answer at somebody.
struct SelectConstraint final : ICombatTargetSelectable {
	explicit SelectConstraint(CombatSelectConstraint (*rule)()) : rule(rule) {}
	CombatSelectConstraint GetSelectConstraint() override { return rule(); }
	bool UseDamagePrediction() const override { return false; }
	int MajorMaxDamage() override { return 0; }
	int MajorMinDamage() override { return 0; }

	CombatSelectConstraint (*const rule)();
};
SelectConstraint 공용Constraint_ESelect{CombatSelectConstraint::SingleOtherSideTargetable};
SelectConstraint 공용Constraint_ASelect{CombatSelectConstraint::SingleOurSideAvailable};

// Talks go at their own pace, until the last one is over.
struct OwnPace {
	OwnPace()
	{
		if(talks++ == 0)
			Global_UserData::설정::DisableQuickBattle_ForCutscene();
	}
	OwnPace(const OwnPace &) = delete;
	~OwnPace()
	{
		if(--talks == 0)
			Global_UserData::설정::EnableQuickBattle_ForCutscene();
	}

private:
	static inline int talks = 0;
};

}

class UI_DLEvent final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override;
	void OnCreate() override;
	void LateUpdate() override;
	void Dispose(Action onEndDispose) override;

	void LoadDLEvent(const DLEventTableData &data);
	void LoadSimpleDLEvent(const std::string &key, Data_Character *speaker); // lines alone, without answers
	void ForceStop();
	Data_Character *현재화자() const { return _화자.get(); }

private:
	using CallNextDLEventWithParam = std::function<void(int param)>;

	// --- lines
	void Begin(Lines lines);
	Routine 대사출력루틴(Lines lines);
	Routine Stage(std::string line);
	Routine Say(std::string line);
	void FollowSpeaker();

	// --- answers
	void OnLinesEnd();
	void OfferChoices();
	int 선택지자동선택() const;
	bool Holds(int index) const;
	void OnClickChoice(int index);
	void HandleNext(const std::string &next, CallNextDLEventWithParam loadNext, Action cancel);
	void SelectPerson(ICombatTargetSelectable &rule, const CallNextDLEventWithParam &loadNext, const Action &cancel);
	void ShowChoices(bool on);
	void 선택지Interactable(bool on);

	// --- skipping all
	void SetActiveAllSkipButton(bool on);
	Routine HideAllSkipButton();
	void OnClickAllSkip();
	void ResetAllSkipPhase();

	Weak<engine::Object> _choicesParent;
	std::vector<Weak<SubUI_ConditionalButton>> _btnChoices;
	std::vector<Weak<TextRich>> _txtChoices;
	Weak<SubUI_DLBubble> _dialogBubble;
	Weak<engine::Button> _btnDialogSkip, _btnAllSkip;
	engine::RoutineHandle _대사출력Routine, _전체스킵버튼들락날락Routine;

	Ref<Data_Character> _화자;
	std::optional<engine::Vec2> _offset; // of the bubble, while it follows the speaker
	const DLEventTableData *_currentData = nullptr;
	bool _DL전체스킵버튼눌림 = false;
	Global_Time::TimeScaleInstance ALLSKIP_TIMEINSTANCE;
	std::optional<OwnPace> _pace{std::in_place};
};
static const engine::ComponentType<UI_DLEvent> screenType{"UI_DLEvent"};

void UI_DLEvent::Describe(engine::Fields &fields)
{
	UI_Base::Describe(fields);
	fields("choicesParent", _choicesParent);
	fields("btnChoices", _btnChoices);
	fields("txtChoices", _txtChoices);
	fields("dialogBubble", _dialogBubble);
	fields("btnDialogSkip", _btnDialogSkip);
	fields("btnAllSkip", _btnAllSkip);
}

void UI_DLEvent::OnCreate()
{
	UI_Base::OnCreate();
	_btnDialogSkip->onClick.Add(this, [this] { _dialogBubble->TrySkip(); });
	_btnAllSkip->onClick.Add(this, &UI_DLEvent::OnClickAllSkip);
	_btnAllSkip->SetInteractable(false);
	for(std::size_t i = 0; i < _btnChoices.size(); ++i)
		_btnChoices[i]->SetListener([this, i] { OnClickChoice(static_cast<int>(i)); });
}

void UI_DLEvent::Dispose(Action onEndDispose)
{
	ForceStop();
	ResetAllSkipPhase();
	_pace.reset();
	UI_Base::Dispose(std::move(onEndDispose));
}

void UI_DLEvent::ForceStop()
{
	engine::Routines::Stop(_대사출력Routine);
	engine::Routines::Stop(_전체스킵버튼들락날락Routine);
	_dialogBubble->Interrupt();
	_offset.reset();
}

void UI_DLEvent::LoadDLEvent(const DLEventTableData &data)
{
	_currentData = &data;
	for(const std::string &trigger : data.triggers)
		engine::Guarded([&] { RunTriggers({&trigger, 1}, 현재화자()); });
	Begin(TalkLines::LoadDialogs(data.key));
	if(!Global_EndingConditionChecker::이DL스킵가능(data) || _DL전체스킵버튼눌림)
		return;
	SetActiveAllSkipButton(true);
	engine::Routines::Stop(_전체스킵버튼들락날락Routine);
	_전체스킵버튼들락날락Routine = StartRoutine(HideAllSkipButton());
}

void UI_DLEvent::LoadSimpleDLEvent(const std::string &key, Data_Character *speaker)
{
	_currentData = nullptr;
	_화자 = speaker;
	Begin(TalkLines::LoadDialogs(key));
}

// --- lines

void UI_DLEvent::Begin(Lines lines)
{
	선택지Interactable(false);
	engine::Routines::Stop(_대사출력Routine);
	_dialogBubble->Interrupt();
	_대사출력Routine = StartRoutine(대사출력루틴(std::move(lines)));
}

Routine UI_DLEvent::대사출력루틴(Lines lines)
{
	for(std::size_t i = 0; i < lines.size(); ++i) {
		const std::string line = lines[i];
		if(StageDirection::Is(line)) {
			co_await Stage(line);
		} else if(!line.starts_with("<rdl")) {
			co_await Say(line);
		} else if(!_DL전체스킵버튼눌림) {
			std::size_t place = i + 1;
			for(const std::string &reaction : TalkLines::DynamicLoadAllyReaction(line))
				for(std::string &said : TalkLines::LoadDialogs(reaction))
					lines.insert(lines.begin() + static_cast<std::ptrdiff_t>(place++), std::move(said));
		}
	}
	co_await engine::NextFrame(); // whoever began the talk is done by then
	OnLinesEnd();
}

// A pause of so many tenths of a second.
static std::optional<int> PauseOf(std::string_view line)
{
	constexpr std::string_view begin = "<cut_delay_";
	int tenths = 0;
	if(!line.starts_with(begin) ||
	   std::from_chars(line.data() + begin.size(), line.data() + line.size(), tenths).ec != std::errc())
		return {};
	return tenths;
}

Routine UI_DLEvent::Stage(std::string line)
{
	const StageDirection *direction = Members<StageDirection>::Find(line);
	const std::optional<int> pause = PauseOf(line);
	if(!direction && !pause) {
		engine::LogError("nobody stages " + line);
		co_return;
	}
	const bool waits = !line.starts_with("<vfx");
	if(waits)
		_dialogBubble->SetActiveGraphic(false);
	try {
		if(pause && !_DL전체스킵버튼눌림)
			co_await engine::Seconds(static_cast<float>(*pause) * 0.1f);
		if(direction && direction->act)
			direction->act(현재화자());
		if(direction && direction->scene)
			co_await direction->scene(_DL전체스킵버튼눌림);
	} catch(const std::exception &failure) {
		engine::LogException(failure);
	}
	if(line.starts_with("<act"))
		co_await WaitForEndOfGraphicInterpret();
	if(waits)
		_dialogBubble->SetActiveGraphic(true);
}

Routine UI_DLEvent::Say(std::string line)
{
	// How it is shown stands before it.
	const auto cut = [&line](std::string_view prefix) {
		const bool has = line.starts_with(prefix);
		if(has)
			line.erase(0, prefix.size());
		return has;
	};
	SubUI_DLBubble::Manner manner;
	bool canBeHurried = !cut("noskip");
	if(cut("notauto")) {
		canBeHurried = false;
		manner.버블자연대기시간 = 999999;
		manner.onEndTyping = [this] {
			_btnDialogSkip->GetObject().SetActive(true);
			_dialogBubble->EnableBlinkObjectForNotAuto();
		};
	}
	if(cut("atonce")) {
		manner.즉시출력모드 = true;
		manner.버블자연대기시간 = 1;
	}
	if(line.starts_with("format"))
		line = TalkLines::Format(line);

	const bool namesSpeaker = line.starts_with('<') && line.size() >= 5;
	_화자 = namesSpeaker ? TalkLines::화자추출(line, 현재화자()) : TalkLines::단일화자추출();
	if(_DL전체스킵버튼눌림)
		co_return;
	_btnDialogSkip->GetObject().SetActive(canBeHurried);
	FollowSpeaker();
	const Ref<WaitForEvent> isSaid = new WaitForEvent;
	_dialogBubble->LoadDialog(namesSpeaker ? line.substr(5) : line, std::move(manner), isSaid->Callback());
	co_await isSaid;
	_offset.reset();
}

void UI_DLEvent::FollowSpeaker()
{
	if(!_화자 || !_화자->graphic)
		return; // it stays where the last one spoke
	_offset = Graphic_EventTextBubble::GetBubbleOffset(*_화자);
	const bool isFirst = _화자->characterOrder == 0, isEnemy = _화자->characterSide == CharacterSide::Enemy;
	// On the left of those in the back there are the artifacts.
	const bool hangsRight = _화자->characterSide == CharacterSide::Nuetral || isFirst == isEnemy;
	_dialogBubble->SetDirection(hangsRight ? TextBubbleDirection::FromLeftToRight
	                                       : TextBubbleDirection::FromRightToLeft);
	LateUpdate();
}

void UI_DLEvent::LateUpdate()
{
	if(_offset && _화자 && _화자->graphic)
		_dialogBubble->GetObject().SetPosition(_화자->graphic->GetObject().Position() + *_offset);
}

// --- answers

static bool IsThere(const DLEventTableData::Choice &choice) { return !NullKeyExtension::IsNullKey(choice.text); }

bool UI_DLEvent::Holds(int index) const
{
	return ToCondition(_currentData->choicebtn[index].conditions)->ConditionCheck();
}

void UI_DLEvent::OnLinesEnd()
{
	_btnDialogSkip->GetObject().SetActive(false);
	if(!_currentData)
		return OnClickClose();
	const auto &choices = _currentData->choicebtn;
	if(choices[0].text == "AUTO")
		return OnClickChoice(선택지자동선택());
	if(_DL전체스킵버튼눌림) {
		if(IsThere(choices[0]) && !IsThere(choices[1]) && !IsThere(choices[2]) && Holds(0))
			return OnClickChoice(0);
		ResetAllSkipPhase();
		_dialogBubble->SetActiveGraphic(false);
	}
	OfferChoices();
}

int UI_DLEvent::선택지자동선택() const
{
	const auto &choices = _currentData->choicebtn;
	for(int i = 0; i < 3; ++i)
		if(choices[i].text != "AUTO" || Holds(i))
			return i;
	return 0;
}

void UI_DLEvent::OfferChoices()
{
	if(_btnAllSkip->IsInteractable())
		SetActiveAllSkipButton(false);
	bool canAnswer = false;
	for(int i = 0; i < 3; ++i) {
		const DLEventTableData::Choice &choice = _currentData->choicebtn[i];
		_btnChoices[i]->GetObject().SetActive(IsThere(choice));
		if(!IsThere(choice))
			continue;
		_btnChoices[i]->SetCondition(ToCondition(choice.conditions));
		_txtChoices[i]->SetText(KeyExtension::GetText("DLCHOICE_" + choice.text));
		canAnswer |= Holds(i);
	}
	if(canAnswer)
		return ShowChoices(true);
	engine::LogError("nothing can be answered to " + _currentData->key);
	UI::Call_UIEvent(UIEventID::Combat_LoadDLEvent_FromPrevDL, nullptr);
}

void UI_DLEvent::선택지Interactable(bool on)
{
	for(const Weak<SubUI_ConditionalButton> &button : _btnChoices)
		button->SetInteractable(on);
}

void UI_DLEvent::ShowChoices(bool on)
{
	선택지Interactable(on);
	engine::Tweens::Stop(*_choicesParent);
	engine::MoveAnchoredYTo(*_choicesParent, on ? 32.f : -120.f, 0.25f)->InRealTime();
}

void UI_DLEvent::OnClickChoice(int index)
{
	ShowChoices(false);
	const DLEventTableData::Choice &choice = _currentData->choicebtn[index]; // rows last
	const auto loadNext = [self = Weak<UI_DLEvent>(this), &choice, isDone = std::make_shared<bool>()](int param) {
		if(!self || std::exchange(*isDone, true))
			return;
		for(const std::string &trigger : choice.triggers)
			engine::Guarded([&] { RunTriggers({&trigger, 1}, self->현재화자()); });
		Search::FindAndShowDLEvent_FromPrevDLEvent(choice.next, param);
	};
	const auto cancel = [self = Weak<UI_DLEvent>(this)] {
		if(self)
			self->ShowChoices(true);
	};
	HandleNext(choice.next, loadNext, cancel);
}

void UI_DLEvent::SelectPerson(ICombatTargetSelectable &rule, const CallNextDLEventWithParam &loadNext,
                              const Action &cancel)
{
	_dialogBubble->SetActiveGraphic(false);
	const auto onSelected = [self = Weak<UI_DLEvent>(this), loadNext](Data_CombatTarget *target) {
		if(!self)
			return;
		self->_화자 = target->singleTarget;
		self->_dialogBubble->SetActiveGraphic(true);
		loadNext(target->targetIndex);
	};
	const auto onCancel = [self = Weak<UI_DLEvent>(this), cancel] {
		if(self)
			self->_dialogBubble->SetActiveGraphic(true);
		cancel();
	};
	UI::Call_UIEvent(UIEventID::Combat_OpenTargetSelectUI_DLEvent, &rule, onSelected, onCancel);
}

// What must be asked for before the talk can go on.
void UI_DLEvent::HandleNext(const std::string &next, CallNextDLEventWithParam loadNext, Action cancel)
{
	if(next.starts_with("ESELECT_"))
		return SelectPerson(공용Constraint_ESelect, loadNext, cancel);
	if(next.starts_with("ASELECT_"))
		return SelectPerson(공용Constraint_ASelect, loadNext, cancel);
	if(next.starts_with("GETPROM_")) {
		const auto paper = Key::GetID<ConsumableID>(next);
		// Without the paper there is no promise.
		return Global_CampaignData::소모품::TryAdd소모품(
		    paper, [=] { Global_CampaignData::소모품::HasConsumable(paper) ? loadNext(-1) : cancel(); }, true);
	}
	if(!next.starts_with("UI_"))
		return loadNext(-1);

	_dialogBubble->SetActiveGraphic(false);
	const std::string_view screen = std::string_view(next).substr(3);
	if(screen == "TRADE")
		TradeMaker::StartPreladedTrade(
		    [loadNext](int exchanges) { loadNext(exchanges > 1 ? exchanges - 1 : exchanges); });
	else if(screen == "FELINESHOP_0")
		UI::Call_UIEvent(UIEventID::Share_OpenShopUI, ShopType::필라인상점, loadNext);
	else if(screen.starts_with("FELINESHOP"))
		UI::Call_UIEvent(UIEventID::Share_OpenShopUI, ShopType::필라인특별상점, loadNext);
	else if(screen == "BUYSTOLEN")
		UI::Call_UIEvent(UIEventID::Share_OpenShopUI, ShopType::장물거래, loadNext);
	else if(screen == "PASSWORDIRIS")
		UI::Call_UIEvent(UIEventID::Combat_OpenPasswordEvent,
		                 [loadNext](const std::string &word) { loadNext(word == "YDHH"); });
	else
		loadNext(-1);
}

// --- skipping all

void UI_DLEvent::SetActiveAllSkipButton(bool on)
{
	_btnAllSkip->SetInteractable(on);
	engine::Object &button = _btnAllSkip->GetObject();
	engine::Tweens::Stop(button);
	engine::MoveAnchoredYTo(button, on ? -14.f : 80.f, 0.5f);
}

Routine UI_DLEvent::HideAllSkipButton()
{
	co_await engine::Seconds(5);
	SetActiveAllSkipButton(false);
}

void UI_DLEvent::OnClickAllSkip()
{
	if(std::exchange(_DL전체스킵버튼눌림, true))
		return;
	_dialogBubble->TrySkip(); // shows the line ...
	_dialogBubble->TrySkip(); // ... and ends it
	ALLSKIP_TIMEINSTANCE = Global_Time::SetTimeScale(3);
	SetActiveAllSkipButton(false);
	engine::Routines::Stop(_전체스킵버튼들락날락Routine);
}

void UI_DLEvent::ResetAllSkipPhase()
{
	ALLSKIP_TIMEINSTANCE = {};
	_DL전체스킵버튼눌림 = false;
}

// --- who opens it. Somebody may say something by the way on a screen of their own.

class Interface_DLEvent final : public Interface_Base<UI_DLEvent> {
public:
	void OnCreate() override;
	void OnRefObjectOpenedOrPrewarmed() override { _speaking.emplace(); }
	void OnCloseCalled() override { _speaking.reset(); }

private:
	void LoadDLEvent(const DLEventTableData *dlData);
	void LoadDLEvent_Continue(const DLEventTableData *dlData);
	void LoadSimpleDLEvent(const std::string &eventKey, Data_Character *speaker);
	void AddSimpleDLEvent(const std::string &eventKey, Data_Character *speaker);
	void ForceStopDLEvent();

	ScreenSlot<UI_DLEvent> _simpleRefObject;
	std::optional<Dialogue::Speaking> _speaking;
};
static const engine::ComponentType<Interface_DLEvent> controllerType{"Interface_DLEvent"};

void Interface_DLEvent::OnCreate()
{
	Interface_Base::OnCreate();
	CallOn(UIEventID::Combat_LoadDLEvent_FromRootDL, &Interface_DLEvent::LoadDLEvent);
	CallOn(UIEventID::Combat_LoadDLEvent_FromPrevDL, &Interface_DLEvent::LoadDLEvent_Continue);
	CallOn(UIEventID::Combat_LoadSimpleDLEvent, &Interface_DLEvent::LoadSimpleDLEvent);
	CallOn(UIEventID::Combat_AddSimpleDLEvent, &Interface_DLEvent::AddSimpleDLEvent);
	CallOn(UIEventID::Combat_ForceStopDLevent, &Interface_DLEvent::ForceStopDLEvent);
}

void Interface_DLEvent::LoadDLEvent(const DLEventTableData *dlData)
{
	if(IsShowing())
		throw TarselException("기존UI가 있는 상태에서는 호출불가능");
	if(!dlData)
		return;
	CloseSpecificObject(_simpleRefObject);
	Open();
	_refObject->LoadDLEvent(*dlData);
}

void Interface_DLEvent::LoadDLEvent_Continue(const DLEventTableData *dlData)
{
	if(!IsShowing())
		throw TarselException("기존UI가 없는 상태에서 호출불가능");
	if(dlData)
		_refObject->LoadDLEvent(*dlData);
	else
		Close();
}

void Interface_DLEvent::LoadSimpleDLEvent(const std::string &eventKey, Data_Character *speaker)
{
	if(IsShowing())
		return;
	OpenSpecificObject(_simpleRefObject);
	_simpleRefObject->LoadSimpleDLEvent(eventKey, speaker);
}

void Interface_DLEvent::AddSimpleDLEvent(const std::string &eventKey, Data_Character *speaker)
{
	if(!IsShowing())
		return;
	OpenSpecificObject(_simpleRefObject);
	_simpleRefObject->LoadSimpleDLEvent(eventKey, speaker ? speaker : _refObject->현재화자());
}

void Interface_DLEvent::ForceStopDLEvent()
{
	for(UI_DLEvent *screen : {_refObject.Get(), _simpleRefObject.Get()})
		if(screen)
			screen->ForceStop();
}

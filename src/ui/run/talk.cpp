// Shows the talks of a fight (story/talk.h): lines in a bubble that follows whoever speaks, and up to three answers.
#include "story/talk.h"
#include "account/settings.h"
#include "campaign/party.h"
#include "characters/character.h"
#include "characters/figure.h"
#include "core/failures.h"
#include "core/format.h"
#include "core/tables/key.h"
#include "core/time_scale.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/tween.h"
#include "engine/ui/button.h"
#include "run/condition_keys.h"
#include "run/dialogue.h"
#include "story/endings.h"
#include "ui/framework/condition_button.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/rich_text.h"
#include "ui/run/talk_bubble.h"

#include <optional>

using engine::Routine;
using engine::Weak;
using Action = std::function<void()>;

namespace {

// Talks go at their own pace, until the last one is over.
struct OwnPace {
	// Two screens can talk at once. The first takes the count from 0 to 1 and disables quick
	// battle; a second makes it 2 and changes nothing. Only the step from 1 back to 0 enables it
	// again.
	OwnPace()
	{
		if(talks++ == 0)
			Global_UserData::설정::DisableQuickBattle_ForCutscene();
	}
	// A copy would be counted down without ever having been counted up.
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

class UI_DLEvent final : public UI_Base, TalkPartner {
public:
	void Describe(engine::Fields &fields) override;
	void OnCreate() override;
	void LateUpdate() override;
	void Dispose(Action onEndDispose) override;

	void LoadDLEvent(const DLEventTableData &data);
	void LoadSimpleDLEvent(const std::string &key, Data_Character *speaker); // lines alone, without answers
	// Silences the talk but leaves the screen open: the stopped routine no longer reaches its own
	// closing.
	void ForceStop();
	Data_Character *현재화자() const { return _talk.Speaker(); }

private:
	void Begin(Routine talk);
	Routine SayAndClose(std::string key, Ref<Data_Character> speaker);

	// --- of the talk
	Routine Hear(TalkLine line) override;
	void OnInterlude(bool isOn) override { _dialogBubble->SetActiveGraphic(!isOn); }
	bool SkipsAll() const override { return _DL전체스킵버튼눌림; }
	void Choose() override;
	void ChooseAgain() override;

	void FollowSpeaker();
	void OnClickChoice(int index);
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

	// Talk gets this screen as its TalkPartner and calls Hear for a line and Choose or ChooseAgain
	// for answers. The screen replies through Answer.
	Talk _talk{*this};
	std::optional<engine::Vec2> _offset; // of the bubble, while it follows the speaker
	// Stays set from one linked talk to the next, until a choice needs the player or the screen is
	// disposed of.
	bool _DL전체스킵버튼눌림 = false;
	Global_Time::TimeScaleInstance ALLSKIP_TIMEINSTANCE;
	// Held from construction on and given back in Dispose, or by the destructor if Dispose never
	// ran.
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
	// Interactable also serves as the sign that this button is showing; ChooseAgain asks for it.
	_btnAllSkip->SetInteractable(false);
	for(std::size_t i = 0; i < _btnChoices.size(); ++i)
		_btnChoices[i]->SetListener([this, i] { OnClickChoice(static_cast<int>(i)); });
}

void UI_DLEvent::Dispose(Action onEndDispose)
{
	// Talk, time scale and pace are all given up before the base class begins to dispose, so none
	// of them lasts until onEndDispose.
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
	Begin(_talk.Tell(data));
	// While everything is being skipped, a following talk doesn't offer the button again.
	if(!Global_EndingConditionChecker::이DL스킵가능(data) || _DL전체스킵버튼눌림)
		return;
	SetActiveAllSkipButton(true);
	// The timer of the talk before would otherwise hide the button before its five seconds are
	// over.
	engine::Routines::Stop(_전체스킵버튼들락날락Routine);
	_전체스킵버튼들락날락Routine = StartRoutine(HideAllSkipButton());
}

void UI_DLEvent::LoadSimpleDLEvent(const std::string &key, Data_Character *speaker)
{
	Begin(SayAndClose(key, speaker));
}

// Key and speaker are taken by value, because the routine goes on after the caller's arguments are
// gone.
Routine UI_DLEvent::SayAndClose(std::string key, Ref<Data_Character> speaker)
{
	co_await _talk.Say(std::move(key), speaker.get());
	co_await engine::NextFrame(); // whoever opened it is done by then
	OnClickClose();
}

void UI_DLEvent::Begin(Routine talk)
{
	// Answers of the talk before can't be clicked any more. Its routine is stopped before the
	// bubble is interrupted, so the interruption can't carry the old talk on.
	선택지Interactable(false);
	engine::Routines::Stop(_대사출력Routine);
	_dialogBubble->Interrupt();
	_대사출력Routine = StartRoutine(std::move(talk));
}

// --- lines

Routine UI_DLEvent::Hear(TalkLine line)
{
	SubUI_DLBubble::Manner manner;
	// The bubble's own waiting time is the minimum. If reading takes 3 seconds, the line stays for
	// at least 2.8.
	manner.버블자연대기시간 = std::max(manner.버블자연대기시간, TimeToRead(line.text) - 0.2f);
	// The wait is so long that in practice only a touch ends it. The button for that appears once
	// the line is fully typed.
	if(line.waitsForTouch) {
		manner.버블자연대기시간 = 999999;
		manner.onEndTyping = [this] {
			_btnDialogSkip->GetObject().SetActive(true);
			_dialogBubble->EnableBlinkObjectForNotAuto();
		};
	}
	if(line.comesAtOnce) {
		manner.즉시출력모드 = true;
		manner.버블자연대기시간 = TimeToRead(line.text) + 1; // nobody has seen it typed
	}
	_btnDialogSkip->GetObject().SetActive(line.canBeHurried && !line.waitsForTouch);
	// Placed and turned before the text is loaded, so the line doesn't start where the last
	// speaker stood.
	FollowSpeaker();
	const Ref<WaitForEvent> isSaid = new WaitForEvent;
	_dialogBubble->LoadDialog(line.text, std::move(manner), isSaid->Callback());
	co_await isSaid;
	_btnDialogSkip->GetObject().SetActive(false);
	// Between lines the bubble stays where it is, even if the speaker moves.
	_offset.reset();
}

void UI_DLEvent::FollowSpeaker()
{
	const Data_Character *speaker = 현재화자();
	if(!speaker || !speaker->graphic)
		return; // it stays where the last one spoke
	_offset = Graphic_EventTextBubble::GetBubbleOffset(*speaker);
	const bool isFirst = speaker->characterOrder == 0, isEnemy = speaker->characterSide == CharacterSide::Enemy;
	// On the left of those in the back there are the artifacts.
	const bool hangsRight = speaker->characterSide == CharacterSide::Nuetral || isFirst == isEnemy;
	// In the party the first one's bubble opens to the left and the others' to the right; among
	// the foes it is the other way round. Neutral speakers always get the right.
	_dialogBubble->SetDirection(hangsRight ? TextBubbleDirection::FromLeftToRight
	                                       : TextBubbleDirection::FromRightToLeft);
	// Puts the bubble in its place now instead of at the next update.
	LateUpdate();
}

void UI_DLEvent::LateUpdate()
{
	const Data_Character *speaker = 현재화자();
	// The figure may vanish in the middle of a line; the bubble then keeps its last position.
	if(!_offset || !speaker || !speaker->graphic)
		return;
	constexpr float edge = 8; // who runs off is read to the end
	const engine::Object &body = speaker->graphic->GetObject();
	// Whoever of the party has run among the foes is heard from the own place, which a guest of the story doesn't have.
	const bool isAmongFoes = speaker->characterSide == CharacterSide::Ally && speaker->hud && body.Position().x > 0;
	const engine::Vec2 place = (isAmongFoes ? body.Parent()->Position() : body.Position()) + *_offset;
	// Only x is limited: a place at 9.5 becomes 8 and one at -11 becomes -8, while the height
	// stays as it is.
	_dialogBubble->GetObject().SetPosition({std::clamp(place.x, -edge, edge), place.y});
}

// --- answers

void UI_DLEvent::Choose()
{
	const auto &choices = _talk.Answers();
	// Skipping answers by itself only if there is exactly one answer and the first is open. Any
	// real choice goes to the player.
	if(_DL전체스킵버튼눌림 && std::ranges::count_if(choices, Talk::IsThere) == 1 && Talk::IsOpen(choices[0]))
		_talk.Answer(0);
	else
		ChooseAgain();
}

void UI_DLEvent::ChooseAgain()
{
	// Skipping ends here, and the normal time scale returns before the player has to decide.
	if(_DL전체스킵버튼눌림) {
		ResetAllSkipPhase();
		_dialogBubble->SetActiveGraphic(false);
	}
	if(_btnAllSkip->IsInteractable())
		SetActiveAllSkipButton(false);
	// Button and answer share an index, which OnClickChoice later passes to Answer. Answers() must
	// therefore have an entry for each button, even if it isn't there for the player.
	for(std::size_t i = 0; i < _btnChoices.size(); ++i) {
		const Talk::Choice &choice = _talk.Answers()[i];
		_btnChoices[i]->GetObject().SetActive(Talk::IsThere(choice));
		if(!Talk::IsThere(choice))
			continue;
		_btnChoices[i]->SetCondition(ToCondition(choice.conditions));
		// Some cost stamina, which isn't seen here.
		_txtChoices[i]->SetText(
		    Format(KeyExtension::GetText("DLCHOICE_" + choice.text), Global_CampaignData::캐릭터::PlayerStamina()));
	}
	ShowChoices(true);
}

void UI_DLEvent::선택지Interactable(bool on)
{
	for(const Weak<SubUI_ConditionalButton> &button : _btnChoices)
		button->SetInteractable(on);
}

void UI_DLEvent::ShowChoices(bool on)
{
	선택지Interactable(on);
	engine::Pointer::HasNewMeaning(*_choicesParent);
	// A slide still under way in the other direction would pull against the new one.
	engine::Tweens::Stop(*_choicesParent);
	engine::MoveAnchoredYTo(*_choicesParent, on ? 32.f : -120.f, 0.25f)->InRealTime();
}

void UI_DLEvent::OnClickChoice(int index)
{
	// Comes before the answer: it locks the buttons against a second click, and if Answer leads
	// straight to another choice, that one isn't hidden again.
	ShowChoices(false);
	_talk.Answer(index);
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
	// The flag is set before the line is ended, so a talk that goes on at once already finds
	// SkipsAll true. Further clicks do nothing.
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
	// Assigning an empty instance gives up the threefold speed.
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

	// A slot of its own, so that a remark can be shown beside the main talk without replacing it.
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
	// A talk from the root must not replace a running one. This is checked before the null test,
	// so even a call without data throws while a talk is showing.
	if(IsShowing())
		throw TarselException("기존UI가 있는 상태에서는 호출불가능");
	if(!dlData)
		return;
	// A remark gives way to a proper talk.
	CloseSpecificObject(_simpleRefObject);
	Open();
	_refObject->LoadDLEvent(*dlData);
}

void Interface_DLEvent::LoadDLEvent_Continue(const DLEventTableData *dlData)
{
	if(!IsShowing())
		throw TarselException("기존UI가 없는 상태에서 호출불가능");
	// No data means that the previous talk was the last, and the screen closes.
	if(dlData)
		_refObject->LoadDLEvent(*dlData);
	else
		Close();
}

void Interface_DLEvent::LoadSimpleDLEvent(const std::string &eventKey, Data_Character *speaker)
{
	// A remark on its own is dropped while a main talk is showing; AddSimpleDLEvent is the way to
	// add one to it.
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
	// Without a speaker, the remark comes from whoever is speaking in the main talk.
	_simpleRefObject->LoadSimpleDLEvent(eventKey, speaker ? speaker : _refObject->현재화자());
}

void Interface_DLEvent::ForceStopDLEvent()
{
	// Either slot may be empty. The screens stay open; only their talks stop.
	for(UI_DLEvent *screen : {_refObject.Get(), _simpleRefObject.Get()})
		if(screen)
			screen->ForceStop();
}

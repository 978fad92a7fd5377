// What characters say during a fight: barks that pass by themselves, and lines that somebody waits for, maybe with
// answers to choose from. Whoever waits is told once, also when others speak up in between.
#include "characters/character.h"
#include "characters/figure.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "story/dialog.h"
#include "ui/framework/interface_base.h"
#include "ui/run/text_bubble.h"

using engine::Routine;
using Action = std::function<void()>;
using Lines = std::vector<Ref<Data_Dialog>>;
using Choices = std::vector<Data_DialogChoice>;
using UI = Global_UIEventSystem;

// Shows spoken lines in one bubble, one after another, and answers to choose from.
// Interface_Dialogue turns each event into a routine that awaits the screen line by line, and
// Begin is the one place where such a routine starts. Two fields carry the state between them:
// _chain, the routine started last, and _onEnd, the callback owed to whoever waits for it. Begin
// replaces both together and calls the earlier callback. A chain with answers stays on the screen
// after its routine has ended, until an answer is tapped.
class UI_Dialogue final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override;
	void LateUpdate() override;

	// Until it is said. One whose speaker is gone is not said at all.
	Routine ShowSimpleDialog(Ref<Data_Dialog> line);
	Routine ShowDialog(Ref<Data_Dialog> line);
	void ShowChoices(const Choices &choices);

private:
	bool Speaks(const Data_Dialog &line);
	// Needs a speaker with a graphic; callers check this first, through Speaks or in LateUpdate.
	engine::Vec2 PlaceOfBubble() const;
	void HangBubble(); // to the side where it has room

	engine::Child<Graphic_EventTextBubble> _textBubble{this, "Bubble"};
	engine::Child<engine::Object> _choiceParent{this, "Choices"};
	std::vector<engine::Weak<engine::Button>> _choiceButtons;
	std::vector<engine::Weak<engine::Label>> _choiceTexts;
	Ref<Data_Character> _refCharacter;
	bool _chases = false; // the bubble goes along with the speaker
};
static const engine::ComponentType<UI_Dialogue> screenType{"UI_Dialogue"};

void UI_Dialogue::Describe(engine::Fields &fields)
{
	UI_Base::Describe(fields);
	fields("choiceButtons", _choiceButtons);
	fields("choiceTexts", _choiceTexts);
}

engine::Vec2 UI_Dialogue::PlaceOfBubble() const
{
	return _refCharacter->graphic->GetObject().Position() + Graphic_EventTextBubble::GetBubbleOffset(*_refCharacter);
}

void UI_Dialogue::HangBubble()
{
	const engine::Vec2 place = PlaceOfBubble();
	_textBubble->GetObject().SetPosition(place);
	// A bubble at x = 0 runs from right to left, one at -1 or further left runs from left to
	// right. LateUpdate moves only the position, so the direction stays as it was when the line
	// began.
	_textBubble->SetDirection(place.x > -1 ? TextBubbleDirection::FromRightToLeft
	                                       : TextBubbleDirection::FromLeftToRight);
}

void UI_Dialogue::LateUpdate()
{
	// _chases is set only after Speaks has found a speaker, so _refCharacter is not null here. The
	// graphic may vanish while the line is still up; then the bubble stays where it was last.
	if(_chases && _refCharacter->graphic)
		_textBubble->GetObject().SetPosition(PlaceOfBubble());
}

bool UI_Dialogue::Speaks(const Data_Dialog &line)
{
	_choiceParent->SetActive(false);
	_refCharacter = line.owner;
	// Must be off before LateUpdate runs again, because the new line may have no owner.
	_chases = false;
	return _refCharacter && _refCharacter->graphic;
}

Routine UI_Dialogue::ShowSimpleDialog(Ref<Data_Dialog> line)
{
	if(!Speaks(*line))
		co_return;
	HangBubble();
	_chases = true;
	co_await _textBubble->Say(line->textKey);
}

Routine UI_Dialogue::ShowDialog(Ref<Data_Dialog> line)
{
	if(!Speaks(*line))
		co_return;
	HangBubble();
	_textBubble->ResetScale();
	co_await _textBubble->Say(line->textKey);
}

void UI_Dialogue::ShowChoices(const Choices &choices)
{
	// Needs as many texts as buttons, in the same order. With two answers the buttons from the
	// third on are hidden; answers beyond the last button are not shown.
	for(std::size_t i = 0; i < _choiceButtons.size(); ++i) {
		_choiceButtons[i]->GetObject().SetActive(i < choices.size());
		if(i >= choices.size())
			continue;
		_choiceTexts[i]->SetText(KeyExtension::GetText(choices[i].choiceTextKey));
		// The callback is copied, because the list belongs to ChoiceChain, which is over by the
		// time somebody taps.
		_choiceButtons[i]->onClick.Set([this, onChoice = choices[i].onChoice] {
			for(const auto &button : _choiceButtons)
				button->onClick.Clear(); // one answer is enough
			onChoice();
		});
	}
	_choiceParent->SetActive(true);
	engine::Pointer::HasNewMeaning(*_choiceParent);
}

// --- who lets them speak

class Interface_Dialogue final : public Interface_Base<UI_Dialogue> {
public:
	void OnCreate() override;

private:
	void OpenSimpleDialogChain(const Lines &lines);
	void OpenDialogChain(const Lines &lines, const Action &onChainEnd);
	void OpenDialogChain_SingleChoice(const Lines &lines, const std::string &choiceKey, const Action &onEnd);
	void OpenDialogChain_WithChoices(const Lines &lines, const Choices &choices);

	void Begin(Routine chain, Action onEnd);
	void OnChoice(const Action &onChoice);
	// The routines take their lists by value: they run on long after the event call whose
	// references they came from has returned.
	Routine Barks(Lines lines);
	Routine Chain(Lines lines);
	Routine ChoiceChain(Lines lines, Choices choices);

	engine::RoutineHandle _chain; // the present one
	Action _onEnd;                // of whoever waits for it
};
static const engine::ComponentType<Interface_Dialogue> controllerType{"Interface_Dialogue"};

void Interface_Dialogue::OnCreate()
{
	Interface_Base::OnCreate();
	CallOn(UIEventID::Combat_ShowSimpleDialog, [this](Data_Dialog *line) { OpenSimpleDialogChain({line}); });
	CallOn(UIEventID::Combat_ShowSimpleDialogChain, &Interface_Dialogue::OpenSimpleDialogChain);
	CallOn(UIEventID::Combat_ShowDialogChain, &Interface_Dialogue::OpenDialogChain);
	CallOn(UIEventID::Combat_ShowDialogChainSingleChoice, &Interface_Dialogue::OpenDialogChain_SingleChoice);
	CallOn(UIEventID::Combat_ShowDialogChainWithChoices, &Interface_Dialogue::OpenDialogChain_WithChoices);
}

void Interface_Dialogue::OpenSimpleDialogChain(const Lines &lines)
{
	// Barks never interrupt: while the screen is showing they are dropped. The other chains go
	// through Begin without this check and do cut barks short.
	if(!IsShowing())
		Begin(Barks(lines), nullptr);
}

void Interface_Dialogue::OpenDialogChain(const Lines &lines, const Action &onChainEnd)
{
	// With nothing to say the caller is told at once, and whatever is being said goes on
	// undisturbed.
	if(!lines.empty())
		Begin(Chain(lines), onChainEnd);
	else if(onChainEnd)
		onChainEnd();
}

void Interface_Dialogue::OpenDialogChain_SingleChoice(const Lines &lines, const std::string &choiceKey,
                                                      const Action &onEnd)
{
	// onEnd is passed twice, as the answer and as the waiting callback. If the answer is tapped,
	// OnChoice drops the second; if another chain takes over first, Begin calls it. Either way it
	// runs once.
	Begin(ChoiceChain(lines, {{onEnd, choiceKey}}), onEnd);
}

void Interface_Dialogue::OpenDialogChain_WithChoices(const Lines &lines, const Choices &choices)
{
	// Nothing to call if another chain takes over, since no answer was chosen then.
	Begin(ChoiceChain(lines, choices), nullptr);
}

// Takes the screen over from whoever spoke before; nobody waits for them any longer.
void Interface_Dialogue::Begin(Routine chain, Action onEnd)
{
	engine::Routines::Stop(_chain);
	const Action earlier = std::exchange(_onEnd, std::move(onEnd));
	Open();
	_chain = StartRoutine(std::move(chain));
	// Called last, when the new chain and its callback are in place. If it starts a chain of its
	// own, that one takes over in the ordinary way.
	if(earlier)
		engine::Guarded(earlier);
}

Routine Interface_Dialogue::Barks(Lines lines)
{
	for(const Ref<Data_Dialog> &line : lines)
		co_await _refObject->ShowSimpleDialog(line);
	co_await engine::NextFrame();
	Close();
}

Routine Interface_Dialogue::Chain(Lines lines)
{
	for(const Ref<Data_Dialog> &line : lines)
		co_await _refObject->ShowDialog(line);
	co_await engine::NextFrame();
	// Closed before the callback runs, because the callback may begin another chain, which a later
	// Close would take off the screen. _onEnd is emptied first for a like reason: Begin would
	// otherwise find it and call it again.
	Close();
	if(const Action onEnd = std::exchange(_onEnd, nullptr))
		onEnd();
}

Routine Interface_Dialogue::ChoiceChain(Lines lines, Choices choices)
{
	for(const Ref<Data_Dialog> &line : lines)
		co_await _refObject->ShowDialog(line);
	// Wraps every answer so that it passes through OnChoice. The routine ends after showing them
	// without closing; OnChoice does that.
	for(Data_DialogChoice &choice : choices)
		choice.onChoice = [this, onChoice = choice.onChoice] { OnChoice(onChoice); };
	_refObject->ShowChoices(choices);
}

// The answer may let somebody speak again; then the screen stays.
void Interface_Dialogue::OnChoice(const Action &onChoice)
{
	// If the answer starts another chain, Begin puts a new handle into _chain. The comparison
	// below then fails and the screen stays open for the new speaker.
	const engine::RoutineHandle answered = _chain;
	// Emptied before the answer runs, or a chain started by it would call the same callback again
	// from Begin.
	_onEnd = nullptr;
	if(onChoice)
		engine::Guarded(onChoice);
	if(_chain == answered)
		Close();
}

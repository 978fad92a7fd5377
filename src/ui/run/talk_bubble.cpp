/*
 * Types a line of talk into a label, lets it rest and then tells the caller. LoadDialog starts
 * Type, or Wait when the manner wants all of it at once, and both pass through EndTyping to
 * Finish. Only one of the two runs at a time, because Begin stops the last through _typingRoutine.
 * The idle flag turns a second line away until Finish or Interrupt sets it again.
 */
#include "ui/run/talk_bubble.h"

#include "engine/characters.h"
#include "engine/log.h"
#include "engine/template.h"
#include "engine/time.h"
#include "engine/tween.h"
#include "engine/ui/label.h"

#include <algorithm>

using engine::NextFrame;
using engine::Routine;

static const engine::ComponentType<SubUI_DLBubble> type{"SubUI_DLBubble"};

void SubUI_DLBubble::Describe(engine::Fields &fields)
{
	SpeechBubble::Describe(fields);
	fields("txtDialog", _txtDialog);
	fields("blinkObjectForNotAutoParent", _blinkObjectForNotAutoParent);
	fields("blinkObjectForNotAuto", _blinkObjectForNotAuto);
}

void SubUI_DLBubble::OnCreate()
{
	_blinkObjectForNotAutoParent->SetActive(false);
	SetActiveGraphic(false); // until somebody speaks
}

// --- a line

void SubUI_DLBubble::LoadDialog(const std::string &line, Manner manner, std::function<void()> onEndTypingAndWaiting)
{
	if(!_버블이현재유휴상태)
		return engine::LogError("유휴상태가 아닌데 로드하면 안됨..");
	engine::Routines::Stop(_blinkObjectRoutine);
	_blinkObjectForNotAutoParent->SetActive(false);
	_onEndTypingAndWaiting = std::move(onEndTypingAndWaiting);
	_manner = std::move(manner);
	_rawString = engine::ToCharacters(line);
	std::string text = line;
	// The rests are cut from what is shown but stay in _rawString: "ab@c" shows three characters
	// and is typed in four steps.
	std::erase(text, '@');
	_txtDialog->SetText(text);
	_txtDialog->shownCharacters = 0;
	_버블이현재유휴상태 = false;
	SetActiveGraphic(!text.empty());
	// A line that is empty, or nothing but rests, hides the bubble and tells its end before
	// LoadDialog returns.
	if(text.empty())
		return Finish();
	if(_manner.즉시출력모드)
		return Begin(Wait());
	_타이핑중 = true;
	Begin(Type());
}

void SubUI_DLBubble::Begin(Routine routine)
{
	engine::Routines::Stop(_typingRoutine);
	_typingRoutine = StartRoutine(std::move(routine));
}

Routine SubUI_DLBubble::Type()
{
	engine::ScaleTo(GetObject(), 1.1f, 0.1f)->Then([this] { engine::ScaleTo(GetObject(), 1, 0.2f); });
	// Where in the time of the line the next character is due, however long the frames are.
	double clock = engine::Time::Delta(), schedule = 0;
	for(const char32_t character : _rawString) {
		schedule += character == U'@' ? 골뱅이지연시간 : 글자당시간;
		// Several characters may come in one frame: if the first frame took 0.2 s, those due at
		// 0.07 and 0.14 appear together and the third, due at 0.21, waits.
		while(clock < schedule) {
			co_await NextFrame();
			clock += engine::Time::Delta();
		}
		if(character != U'@')
			++_txtDialog->shownCharacters;
	}
	EndTyping();
	schedule += _manner.버블자연대기시간;
	while(clock < schedule) { // a fast fight types faster, but nobody reads faster
		co_await NextFrame();
		clock += std::min(engine::Time::Delta(), engine::Time::RealDelta());
	}
	Finish();
}

Routine SubUI_DLBubble::Wait()
{
	EndTyping();
	co_await engine::Seconds(_manner.버블자연대기시간);
	Finish();
}

void SubUI_DLBubble::EndTyping()
{
	_타이핑중 = false;
	_txtDialog->shownCharacters = -1;
	if(const auto tell = std::exchange(_manner.onEndTyping, nullptr))
		tell();
}

void SubUI_DLBubble::Finish()
{
	// The flag is set and the callback taken out before the call. A listener that loads the next
	// line at once would otherwise be refused, or lose its new callback.
	_버블이현재유휴상태 = true;
	if(const auto tell = std::exchange(_onEndTypingAndWaiting, nullptr))
		tell();
}

void SubUI_DLBubble::TrySkip()
{
	if(_버블이현재유휴상태)
		return;
	// The first skip swaps the typing for Wait, which shows the whole line and then rests in full;
	// the next skip ends that rest.
	if(_타이핑중)
		return Begin(Wait());
	engine::Routines::Stop(_typingRoutine);
	Finish();
}

void SubUI_DLBubble::Interrupt()
{
	engine::Routines::Stop(_typingRoutine);
	// The callback is dropped without being told, so whoever loaded the line hears nothing more of
	// it.
	_onEndTypingAndWaiting = nullptr;
	_txtDialog->shownCharacters = -1;
	_타이핑중 = false;
	_버블이현재유휴상태 = true;
}

// --- how it looks

void SubUI_DLBubble::SetActiveGraphic(bool isActive)
{
	if(isActive == _isActiveGraphic)
		return;
	_isActiveGraphic = isActive;
	// A tween still running would write over the scale set below. Hidden means scale zero here,
	// and the scale it had is kept for its return.
	engine::Tweens::Stop(GetObject());
	if(!isActive)
		_recentScale = GetObject().Scale();
	GetObject().SetScale(isActive ? _recentScale : engine::Vec2{});
}

void SubUI_DLBubble::EnableBlinkObjectForNotAuto()
{
	engine::Routines::Stop(_blinkObjectRoutine);
	_blinkObjectRoutine = StartRoutine(Blink());
}

Routine SubUI_DLBubble::Blink()
{
	_blinkObjectForNotAutoParent->SetActive(true);
	for(bool on = true; _blinkObjectForNotAuto; on = !on) {
		_blinkObjectForNotAuto->SetActive(on);
		co_await engine::Seconds(0.5f);
	}
}

/*
 * Types a label's text by raising the count of shown characters from a coroutine. Stream and
 * StreamAppend set the whole text first, then Begin replaces the running routine with TypeOut,
 * which asks the virtual Pace for the wait before a character. The end callback runs when the
 * count reaches the end or when Skip cuts it short, while Stop, Clear and SetTextWithoutEffect
 * halt the typing without telling it.
 */
#include "ui/framework/typing_text.h"

#include "core/time_scale.h"
#include "engine/program.h"
#include "engine/template.h"

static const engine::ComponentType<TypingText> type{"TypingText"};
static const engine::ComponentType<TypingText_Obsolete> obsoleteType{"TypingText_Obsolete"};

void TypingText::Stream(std::string targetString, std::function<void()> onStreamEnd)
{
	SetText(std::move(targetString));
	Begin(0, std::move(onStreamEnd));
}

void TypingText::StreamAppend(const std::string &additionalString, std::function<void()> onStreamEnd)
{
	// A negative count means that everything is shown. It is read before the text grows, so only
	// the addition is typed.
	const int shown = shownCharacters < 0 ? static_cast<int>(Characters().size()) : shownCharacters;
	SetText(GetText() + additionalString);
	Begin(shown, std::move(onStreamEnd));
}

void TypingText::Begin(int from, std::function<void()> onStreamEnd)
{
	Stop();
	_onStreamEnd = std::move(onStreamEnd);
	shownCharacters = from;
	isStreaming = true;
	if(!IsActive())
		return Skip();
	// One that is over already may have begun the next text by now.
	if(const engine::RoutineHandle started = StartRoutine(TypeOut()); started && started->IsRunning())
		_streamRoutine = started;
}

engine::Routine TypingText::TypeOut()
{
	const std::u32string characters = Characters();
	float passed = 0;
	while(shownCharacters < static_cast<int>(characters.size())) {
		if(characters[shownCharacters] != U'\n')
			co_await Pace(passed);
		else if(useLineInterval)
			co_await engine::Seconds(_intervalPerLine);
		++shownCharacters;
	}
	// Cleared before the callback, which may begin the next text and set it again.
	isStreaming = false;
	if(const auto end = _onStreamEnd)
		end();
}

engine::Routine TypingText::Pace(float &passed)
{
	const float budget = engine::Program::FrameRate() >= 60 ? 0.016f : 0.029f; // about a frame
	// At 60 frames, 0.03 seconds at double speed make 0.015: the first character comes without a
	// wait, the second brings 0.030, waits a frame and carries 0.014 over.
	const float real = _intervalPerText / Global_Time::TimeScale();
	if(real > budget) {
		co_await engine::Seconds(_intervalPerText);
	} else if((passed += real) > budget) {
		// Faster than the frames are, several characters come in one.
		passed -= budget;
		co_await engine::NextFrame();
	}
}

engine::Routine TypingText_Obsolete::Pace(float &) { co_await engine::Seconds(_intervalPerText); }

void TypingText::Skip()
{
	if(!isStreaming)
		return;
	Stop();
	shownCharacters = -1;
	if(const auto end = _onStreamEnd)
		end();
}

void TypingText::SetTextWithoutEffect(std::string targetString)
{
	Stop();
	SetText(std::move(targetString));
	shownCharacters = -1;
}

void TypingText::AddLineFeed()
{
	Skip();
	SetTextWithoutEffect(GetText() + "\n");
}

void TypingText::Stop()
{
	engine::Routines::Stop(_streamRoutine);
	isStreaming = false;
}

void TypingText::Clear()
{
	Stop();
	SetText({});
	shownCharacters = -1;
}

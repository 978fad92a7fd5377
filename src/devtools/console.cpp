/*
 * Turns typed lines into commands, shows how they went, and saves pictures of the stage. A press
 * of the button splits the text into lines; the first word of each finds its row among those the
 * command files have added, and the handler runs if scene and run allow it. What is wrong with a
 * line travels as an exception up to the button's handler, which shows and logs it. The capture
 * key works apart from this, in a routine that survives scene changes.
 */
#include "devtools/console.h"

#include "campaign/party.h"
#include "core/failures.h"
#include "core/scene_manager.h"
#include "core/text.h"
#include "core/waiting.h"
#include "engine/camera.h"
#include "engine/drawing/painter.h"
#include "engine/input.h"
#include "engine/log.h"
#include "engine/parse.h"
#include "engine/stage.h"
#include "engine/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/text_input.h"

#include <algorithm>
#include <ctime>

static const engine::ComponentType<Global_CommandLine> type{"Global_CommandLine"};

// --- a line

Tokens::Tokens(std::string_view line)
{
	for(const std::string_view word : Split(line, ' '))
		words.push_back(ToUpper(word));
}

const std::string &Tokens::Word(std::size_t index) const
{
	// Number and IsOneOf read through here too, so a missing argument fails the line instead of
	// reading past the end.
	if(index >= words.size())
		throw TarselException("명령인수가 모자람");
	return words[index];
}

int Tokens::Number(std::size_t index, int most) const
{
	constexpr std::string_view blanks = "\t\r\v\f"; // pasted lines may have them
	std::string_view text = Word(index);
	// Text of nothing but blanks gives npos here, which min cuts to the size. In the next line
	// npos + 1 is 0, which leaves an empty text.
	text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
	text = text.substr(0, text.find_last_not_of(blanks) + 1);
	// "+5" becomes 5. "+-5" keeps its plus, as without it the text would pass for -5.
	if(text.starts_with('+') && !text.starts_with("+-"))
		text.remove_prefix(1);
	const std::optional<int> number = engine::ParseNumber<int>(text);
	if(!number)
		throw TarselException("숫자가 아님 : " + Word(index));
	// With the usual limit two numbers add up to 1'999'999'998 at most, which still fits an int.
	if(*number < -most || *number > most)
		throw TarselException("너무 큰 숫자 : " + Word(index));
	return *number;
}

bool Tokens::IsOneOf(std::size_t index, std::initializer_list<std::string_view> choices) const
{
	return std::ranges::count(choices, Word(index)) > 0;
}

static bool IsThere(Where where)
{
	const SceneType scene = Global_SceneManager::CurrentScene();
	const bool isInRun = Global_CampaignData::캐릭터::PlayerCharacter(); // which may be over before its scene is left
	switch(where) {
	case Where::Anywhere:
		return true;
	case Where::Run:
		return isInRun;
	case Where::Title:
		return scene == SceneType::Title;
	case Where::World:
		return isInRun && scene == SceneType::World;
	case Where::Combat:
		return isInRun && scene == SceneType::Combat;
	}
	return false;
}

// An unknown command throws; false means a known one that can't be done now. The place is checked
// first, so a handler for Where::Run can count on a player character.
bool Global_CommandLine::ParseText(std::string_view line)
{
	const Tokens tokens(line);
	const CommandRow *command = Members<CommandRow>::Find(tokens.Word(0));
	if(!command)
		throw TarselException("해당 명령어를 찾을 수 없음.");
	return IsThere(command->where) && command->handle(tokens);
}

// --- the panel

void Global_CommandLine::OnCreate() { _btnExecute->onClick.Add(this, &Global_CommandLine::OnClickExcuteCommand); }

// A refused line lets the next ones run, but a failing one ends the loop: what earlier lines did
// stays done, and later ones are not read. The text is a local because the lines are views into
// it.
void Global_CommandLine::OnClickExcuteCommand()
{
	const std::string text = _commandInputField->GetText();
	try {
		for(const std::string_view line : Split(text, '\n'))
			ShowResult(ParseText(line) ? "명령어 파싱 성공" : "현재상황에서 사용할 수 없는 명령어.");
	} catch(const std::exception &failure) {
		ShowResult(std::string("명령어 파싱 실패 : ") + failure.what());
		engine::LogException(failure);
	}
}

// Stops the label's running tweens first, so that results in quick succession don't pull at its
// size together.
void Global_CommandLine::ShowResult(const std::string &text)
{
	_txtResult->SetText(text);
	engine::Object &label = _txtResult->GetObject();
	engine::Tweens::Stop(label);
	ScaleTo(label, 1.2f, 0.1f)->InRealTime()->Then([&label] { ScaleTo(label, 1, 0.4f)->InRealTime(); });
}

void Global_CommandLine::EnableCommand() { engine::Instantiate("Devtools/Debug"); }

// --- pictures

static void SavePicture()
{
	// The time takes 19 characters and the closing zero. It has dashes throughout, as Windows
	// allows no colon in a file name.
	char time[32];
	const std::time_t now = std::time(nullptr);
	std::strftime(time, sizeof time, "%Y-%m-%d_%H-%M-%S", std::localtime(&now));
	const std::string file = std::string("Capture_") + time + ".png";
	const engine::Vec2 size = engine::ScreenSize();
	engine::Painter painter;
	painter.Begin(static_cast<int>(size.x), static_cast<int>(size.y));
	engine::DrawStage(painter);
	painter.Save(file);
	engine::Log("Screen Captured : " + file);
}

static engine::Routine FollowCaptureKey()
{
	// The wait stands in the loop's step, so the keys are asked for once a frame. Holding Space
	// saves one picture, not one a frame.
	for(;; co_await engine::NextFrame())
		if(engine::Input::IsHeld(engine::Key::LeftControl) && engine::Input::WentDown(engine::Key::Space))
			engine::Guarded(SavePicture);
}

void Global_CommandLine::EnableScreenCaptureKey() { Global_AsyncDelegate::StartRoutineDelegate(FollowCaptureKey()); }

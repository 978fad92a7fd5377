// What lies over the game while the console is on: version, frame rate, and a button for the console and the log.
#include "core/constants.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "engine/template.h"
#include "engine/time.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/text_input.h"
#include "engine/ui/toggle.h"

#include <cmath>
#include <deque>

namespace {

// Shows the version, the frame rate and the latest log lines over the game, and opens or closes
// the console. OnCreate wires the buttons, starts the frame-rate routine and begins listening to
// the log. The listener only stores lines and marks them stale; Update builds the visible text
// from them, and only while the console is open.
class Global_Logger final : public engine::Component {
public:
	void OnCreate() override
	{
		_txtVersion->SetText("v" + std::string(CONST::VERSION));
		_screenOnOffButton->onClick.Add(this, &Global_Logger::OnClickScreenOnOff);
		_btnExecuteCommand->onClick.Add(this, &Global_Logger::OnClickExcuteCommand);
		_toggleAutoClose->SetOn(true);
		StartRoutine(FPSCheckRoutine());
		// The handle is kept in _ear for as long as this component lives, because the listener
		// captures this and writes to its members.
		_ear = engine::ListenToLog([this](engine::LogLevel, std::string_view line) {
			_lines.emplace_back(line);
			// The thirteenth line pushes out the oldest, so at most twelve are kept.
			if(_lines.size() > 12)
				_lines.pop_front();
			_isStale = true;
		});
	}
	void Update() override
	{
		// The order of the tests matters: while the console is closed the stale mark is left
		// alone, so lines logged meanwhile show up at the first Update after it opens.
		if(!_debugScreenIsActive || !std::exchange(_isStale, false))
			return;
		std::string text;
		for(const std::string &line : _lines)
			text += line + '\n';
		_txtLog->SetText(text);
	}

private:
	void OnClickScreenOnOff()
	{
		_debugScreenIsActive = !_debugScreenIsActive;
		_commandLine->SetActive(_debugScreenIsActive);
		_screen->SetActive(_debugScreenIsActive);
		if(!_debugScreenIsActive)
			return;
		_input->Enter();
		_input->ChooseAll(); // the last command is there to be repeated, or written over
	}
	void OnClickExcuteCommand()
	{
		// Closing goes through the same switch as the on/off button, so the flag and both panels
		// stay in step.
		if(_toggleAutoClose->IsOn())
			OnClickScreenOnOff();
	}
	engine::Routine FPSCheckRoutine()
	{
		for(;;) {
			const auto frames = engine::Time::FrameCount();
			const double time = engine::Time::RealNow();
			co_await engine::Seconds(1);
			// The wait can last longer than a second, so the frames are divided by the time really
			// passed: 90 frames in 1.5 seconds give 60.
			const double passed = engine::Time::RealNow() - time;
			const double rate = static_cast<double>(engine::Time::FrameCount() - frames) / passed;
			_txtFPS->SetText("FPS: " + std::to_string(std::lrint(rate)));
		}
	}

	engine::Child<engine::Label> _txtVersion{this, "Version"}, _txtFPS{this, "FrameRate"}, _txtLog{this, "Log/Lines"};
	engine::Child<engine::Button> _screenOnOffButton{this, "OnOff"}, _btnExecuteCommand{this, "Execute"};
	engine::Child<engine::Object> _commandLine{this, "Console"}, _screen{this, "Log"};
	engine::Child<engine::TextInput> _input{this, "Commands"};
	engine::Child<engine::Toggle> _toggleAutoClose{this, "AutoClose"};
	bool _debugScreenIsActive = false, _isStale = false;
	std::deque<std::string> _lines;
	std::shared_ptr<void> _ear;
};
const engine::ComponentType<Global_Logger> type{"Global_Logger"};

}

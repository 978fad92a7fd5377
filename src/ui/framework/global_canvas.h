// The canvas over all screens of all scenes: keeps touches away while something moves, darkens everything between two
// scenes, and shows short messages. Everything is counted, so whoever asked last is served until they are done.
#pragma once

#include "engine/template.h"
#include "engine/ui/graphic.h"
#include "engine/ui/label.h"
#include "ui/framework/input_manager.h"

#include <functional>
#include <string>

namespace engine {
struct Color;
}

class Global_Canvas final : public engine::Component {
public:
	void OnCreate() override;
	void OnStart() override;

private:
	void GlobalInputBlockOn();
	void GlobalInputBlockOff();
	void ShowInputBlocker();

	void GlobalDimOn();
	void GlobalDimOff();
	void GlobalAllDimOff();
	void GlobalDimImmediateOff();
	void GlobalDim(float time); // seconds of game time
	void FadeDim(float alpha, float seconds);
	void HideDim();

	void GlobalLoadingOn();
	void GlobalLoadingOff();
	engine::Routine ShowLoadingLater();

	void ShowMsg(const std::string &key);
	void ShowMsgError(const std::string &key);
	void ShowMsg_NotImplemented();
	void ShowMessage(const std::string &key, engine::Color color);
	engine::Routine HideMessageLater();

	engine::Child<InputBlocker> _inputBlocker{this, "Blocker"};
	engine::Child<engine::Graphic> _globalDim{this, "Dim"};
	engine::Child<engine::Object> _loadingOverlay{this, "Waiting"}, _msgObject{this, "Message"};
	engine::Child<engine::Graphic> _msgBg{this, "Message"};
	engine::Child<engine::Label> _txtMsg{this, "Label"};
	int _blockingRequest = 0, _dimRequest = 0, _loadingRequest = 0;
	engine::RoutineHandle _loadingRoutine, _showMessageRoutine;
};

// The canvas over all screens of all scenes: keeps touches away while something moves, darkens everything between two
// scenes, and shows short messages. Everything is counted, so whoever asked last is served until they are done.
#pragma once

#include "engine/object.h"

#include <functional>
#include <string>

namespace engine {
class Graphic;
class Label;
struct Color;
}
class InputBlocker;

class Global_Canvas final : public engine::Component {
public:
	void Describe(engine::Fields &fields) override;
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

	engine::Weak<InputBlocker> _inputBlocker;
	engine::Weak<engine::Graphic> _globalDim;
	engine::Weak<engine::Object> _loadingOverlay, _msgObject;
	engine::Weak<engine::Graphic> _msgBg;
	engine::Weak<engine::Label> _txtMsg;
	int _blockingRequest = 0, _dimRequest = 0, _loadingRequest = 0;
	engine::RoutineHandle _loadingRoutine, _showMessageRoutine;
};

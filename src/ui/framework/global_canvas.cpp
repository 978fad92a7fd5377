/*
 * Answers global UI events by blocking input, darkening the screen, showing a waiting sign and
 * showing messages. Blocking, darkness and waiting each keep a count of open requests: the first
 * turns the effect on and the last one to end turns it off, so On and Off calls must come in
 * pairs. Waiting also holds an input block of its own. Messages aren't counted; a new one replaces
 * the one that shows.
 */
#include "ui/framework/global_canvas.h"

#include "core/sound.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/fade.h"
#include "engine/if_alive.h"
#include "engine/log.h"
#include "engine/template.h"
#include "engine/tween.h"
#include "engine/ui/label.h"
#include "ui/framework/input_manager.h"

using engine::Color;
using engine::ColorTo;
using engine::Tweens;

static const engine::ComponentType<Global_Canvas> type{"Global_Canvas"};
static constexpr const char *unmatched = "Blocking On Off 짝이 맞지않음";
static constexpr Color clear{0, 0, 0, 0};

void Global_Canvas::OnCreate()
{
	const auto serve = [this](const auto &event, auto handler) {
		Global_UIEventSystem::Register_UIEvent(event, this, handler, EventRegistOption::Permanent);
	};
	serve(UIEventID::Global_입력차단, &Global_Canvas::GlobalInputBlockOn);
	serve(UIEventID::Global_입력차단해제, &Global_Canvas::GlobalInputBlockOff);
	serve(UIEventID::Global_암전, &Global_Canvas::GlobalDimOn);
	serve(UIEventID::Global_암전해제, &Global_Canvas::GlobalDimOff);
	serve(UIEventID::Global_모든암전해제, &Global_Canvas::GlobalAllDimOff);
	serve(UIEventID::Global_암전즉시해제, &Global_Canvas::GlobalDimImmediateOff);
	serve(UIEventID::Global_일정시간동안암전, &Global_Canvas::GlobalDim);
	serve(UIEventID::Global_네트워크대기, &Global_Canvas::GlobalLoadingOn);
	serve(UIEventID::Global_네트워크대기해제, &Global_Canvas::GlobalLoadingOff);
	serve(UIEventID::Global_ShowMsg, &Global_Canvas::ShowMsg);
	serve(UIEventID::Global_ShowMsg_Error, &Global_Canvas::ShowMsgError);
	serve(UIEventID::Global_ShowMsg_NotImplemented, &Global_Canvas::ShowMsg_NotImplemented);
}

// Brings the blocker in line with the count, however the template left it.
void Global_Canvas::OnStart() { ShowInputBlocker(); }

// --- keeping touches away

void Global_Canvas::ShowInputBlocker()
{
	const bool blocked = _blockingRequest > 0;
	_inputBlocker->GetObject().SetActive(blocked);
	// The input manager keeps its own flag, which holds back shortcuts that the blocker over the
	// screen can't catch.
	if(Global_InputManager::Instance)
		Global_InputManager::Instance->OnSetActiveInputBlocker(blocked);
}

void Global_Canvas::GlobalInputBlockOn()
{
	++_blockingRequest;
	ShowInputBlocker();
}

void Global_Canvas::GlobalInputBlockOff()
{
	// Going below zero would make the next On reach only 0 and block nothing.
	if(_blockingRequest == 0)
		return engine::LogError(unmatched);
	--_blockingRequest;
	ShowInputBlocker();
}

// --- darkness

void Global_Canvas::FadeDim(float alpha, float seconds)
{
	// A fade still under way would pull the colour toward its own end.
	Tweens::Stop(*_globalDim);
	const Ref<engine::Tween> fade = ColorTo(*_globalDim, {0, 0, 0, alpha}, seconds);
	// The object is switched off only once it has become clear, or the fade out would not be seen.
	if(alpha == 0)
		fade->Then([this] { HideDim(); });
}

void Global_Canvas::HideDim()
{
	_globalDim->GetObject().SetActive(false);
	if(Global_InputManager::Instance)
		Global_InputManager::Instance->OnSetActiveDim(false);
}

void Global_Canvas::GlobalDimOn()
{
	++_dimRequest;
	// Active before the fade starts, so that the darkening is visible.
	_globalDim->GetObject().SetActive(true);
	if(Global_InputManager::Instance)
		Global_InputManager::Instance->OnSetActiveDim(true);
	FadeDim(1, 0.8f);
}

void Global_Canvas::GlobalDimOff()
{
	if(_dimRequest == 0)
		return engine::LogError(unmatched);
	// After two On calls the first Off only lowers the count to 1; the second reaches 0 and fades.
	if(--_dimRequest == 0)
		FadeDim(0, 0.8f);
}

void Global_Canvas::GlobalAllDimOff()
{
	// Forgets all requests, so an Off that arrives afterwards finds none and only logs.
	_dimRequest = 0;
	FadeDim(0, 1.2f);
}

void Global_Canvas::GlobalDimImmediateOff()
{
	Tweens::Stop(*_globalDim);
	_globalDim->SetColor(clear);
	HideDim();
}

void Global_Canvas::GlobalDim(float time)
{
	GlobalDimOn();
	// The time runs from the start of the darkening: with 2 seconds, 0.8 go into the fade in, 1.2
	// stay dark, and then the fade out begins. IfAlive covers a canvas that is gone by then.
	Global_AsyncDelegate::InvokeDelay(IfAlive(this, [this] { GlobalDimOff(); }), time);
}

// --- waiting for others: the sign comes up only when it takes long

void Global_Canvas::GlobalLoadingOn()
{
	// Touches are blocked at once and for every request, while the sign is started by the first
	// one alone.
	GlobalInputBlockOn();
	if(_loadingRequest++ == 0)
		_loadingRoutine = StartRoutine(ShowLoadingLater());
}

engine::Routine Global_Canvas::ShowLoadingLater()
{
	co_await engine::Seconds(0.5f);
	_loadingOverlay->SetActive(true);
}

void Global_Canvas::GlobalLoadingOff()
{
	GlobalInputBlockOff();
	// The sign stays until the last request has ended.
	if(_loadingRequest == 0 || --_loadingRequest > 0)
		return;
	// An answer within half a second stops the routine before the sign has come up.
	engine::Routines::Stop(_loadingRoutine);
	_loadingOverlay->SetActive(false);
}

// --- messages

void Global_Canvas::ShowMsg(const std::string &key) { ShowMessage(key, {1, 1, 1, 1}); }
void Global_Canvas::ShowMsgError(const std::string &key) { ShowMessage(key, {1, 0, 0, 1}); }

void Global_Canvas::ShowMsg_NotImplemented()
{
	Sound_Global::Instance->Play(Sound_Global::UI_텍스트팝업);
	ShowMsg("NOTICE_NOTIMPLEMENTED");
}

void Global_Canvas::ShowMessage(const std::string &key, Color color)
{
	_txtMsg->SetText(KeyExtension::GetText(key));
	_msgObject->SetActive(true);
	// A message may still be fading in or out; both tweens must end before the colours start again
	// from clear.
	Tweens::Stop(*_txtMsg);
	Tweens::Stop(*_msgBg);
	_txtMsg->SetColor(clear);
	_msgBg->SetColor(clear);
	ColorTo(*_txtMsg, color, 0.3f)->InRealTime();
	ColorTo(*_msgBg, {1, 1, 1, 1}, 0.3f)->InRealTime();
	// Otherwise the timer of the previous message would hide this one too early.
	engine::Routines::Stop(_showMessageRoutine);
	_showMessageRoutine = StartRoutine(HideMessageLater());
}

engine::Routine Global_Canvas::HideMessageLater()
{
	// Counted from the start of the 0.3 second fade in, and in real time, so a changed game speed
	// doesn't matter.
	co_await engine::RealSeconds(1.5f);
	ColorTo(*_txtMsg, clear, 0.3f)->InRealTime();
	ColorTo(*_msgBg, clear, 0.3f)->InRealTime();
	// Leaves the 0.3 second fade out time to finish before the object goes.
	co_await engine::RealSeconds(0.5f);
	_msgObject->SetActive(false);
}

/*
 * Carries a screen from creation to its end. OnCreate collects the animated parts of its own
 * object and makes it transparent; OnStart gives the opacity back and plays Show; Dispose plays
 * Hide. An InputBlock is held for as long as either animation runs.
 */
#include "ui/framework/ui_base.h"

#include "engine/if_alive.h"
#include "engine/template.h"
#include "engine/ui/button.h"

#include <memory>

// Here, or every screen would compile them again.
UI_Base::UI_Base() = default;
UI_Base::~UI_Base() = default;

void UI_Base::Describe(engine::Fields &fields) { fields.Optional("defaultExitButton", _defaultExitButton); }

void UI_Base::OnCreate()
{
	if(_defaultExitButton)
		_defaultExitButton->onClick.Add(this, &UI_Base::OnClickClose);
	for(const auto &component : GetObject().Components())
		if(auto *graphic = dynamic_cast<IShowHideGraphic *>(component.get()))
			_uiShowHideGraphics.push_back(graphic);
	if(_uiShowHideGraphics.empty())
		return;
	_veil = GetObject().Get<engine::OpacityGroup>();
	if(!_veil)
		_veil = &GetObject().Add<engine::OpacityGroup>();
	// The template's own opacity is kept for OnStart to restore.
	_opacity = std::exchange(_veil->opacity, 0.f);
}

void UI_Base::OnStart()
{
	if(_isDisposed)
		return; // closed again in the frame that opened it
	_isStarted = true;
	if(_veil)
		_veil->opacity = _opacity;
	_showing.emplace();
	const bool animated = !_uiShowHideGraphics.empty();
	PlayAnimation(&IShowHideGraphic::Show, IfAlive(this, [this, animated] {
		_showing.reset();
		if(animated)
			OnShowAnimationEnd();
	}));
}

void UI_Base::Dispose(std::function<void()> onEndDispose)
{
	_isDisposed = true;
	// Nobody has seen it yet, so there is nothing to hide.
	if(!_isStarted)
		return onEndDispose ? onEndDispose() : void();
	_hiding.emplace();
	// Only the release of the block depends on the screen being alive; onEndDispose is called even
	// if it has gone meanwhile.
	PlayAnimation(&IShowHideGraphic::Hide, [done = IfAlive(this, [this] { _hiding.reset(); }), onEndDispose] {
		done();
		if(onEndDispose)
			onEndDispose();
	});
}

// The end comes with the end of the last part.
void UI_Base::PlayAnimation(Step step, std::function<void()> onEndAnimation)
{
	if(_uiShowHideGraphics.empty())
		return onEndAnimation();
	// Shared by the copies of onPartEnd, which may be called long after this method has returned.
	const auto running = std::make_shared<std::size_t>(_uiShowHideGraphics.size());
	const auto onPartEnd = [running, onEndAnimation] {
		if(--*running == 0)
			onEndAnimation();
	};
	// Goes through a copy, because the last part may end at once and its callback may destroy the
	// screen along with the list.
	for(IShowHideGraphic *graphic : std::vector(_uiShowHideGraphics))
		(graphic->*step)(onPartEnd);
}

void UI_Base::OnClickClose()
{
	if(const auto close = _closeFunction)
		close();
}

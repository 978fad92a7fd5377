// What every screen has in common: it is made from its template when it opens, shows itself, and is gone once it has
// hidden itself again. Its controller (interface_base.h) sees to that.
#pragma once

#include "engine/object.h"
#include "ui/framework/input_block.h"

#include <functional>
#include <optional>
#include <vector>

namespace engine {
class Button;
class OpacityGroup;
}

// A part of a screen that comes and goes with it. Whatever happens, it tells of each end exactly once.
class IShowHideGraphic {
public:
	virtual void Show(std::function<void()> onShowComplete) = 0;
	virtual void Hide(std::function<void()> onHideComplete) = 0;

protected:
	~IShowHideGraphic() = default;
};

// A screen that overrides one of these steps calls the one here, too.
class UI_Base : public engine::Component {
public:
	UI_Base();
	~UI_Base() override;

	void Describe(engine::Fields &fields) override;
	void OnCreate() override;
	void OnEnable() override { PushKeyMap(); }
	void OnStart() override; // shows itself; whoever opened it has filled it by now
	void OnDestroy() override { PopKeyMap(); }

	// Keyboard shortcuts, see key_map.h.
	virtual void PushKeyMap() {}
	virtual void PopKeyMap() {}

	// Hides itself; the end may find the screen gone.
	virtual void Dispose(std::function<void()> onEndDispose);
	virtual void OnShowAnimationEnd() {} // only of a screen that has something to animate

	void SetCloseFunction(std::function<void()> closeFunction) { _closeFunction = std::move(closeFunction); }
	void OnClickClose();

private:
	using Step = void (IShowHideGraphic::*)(std::function<void()>);
	void PlayAnimation(Step step, std::function<void()> onEndAnimation);

	engine::Weak<engine::Button> _defaultExitButton;
	std::vector<IShowHideGraphic *> _uiShowHideGraphics; // of its own object, so they live as long as it does
	std::function<void()> _closeFunction;
	std::optional<InputBlock> _showing, _hiding;
	engine::Weak<engine::OpacityGroup> _veil; // so that nobody sees it before it shows itself
	float _opacity = 1;
	bool _isStarted = false, _isDisposed = false;
};

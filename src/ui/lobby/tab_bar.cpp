/*
 * Keeps one button of several highlighted and passes its index to the owner, on a click or by a
 * direct Choose.
 */
#include "ui/lobby/tab_bar.h"

static const engine::ComponentType<TabBar> type{"TabBar"};

void ShowChosen(engine::Button &button, bool isChosen)
{
	button.GetObject().Get<engine::Image>()->SetPicture(isChosen ? "Panel/Paper" : "Panel/Slot");
	button.GetObject().Find("Label")->Get<engine::Label>()->SetColor(isChosen ? engine::Color{0.17f, 0.13f, 0.22f, 1}
	                                                                          : engine::Color{0.81f, 0.77f, 0.86f, 1});
}

void TabBar::Init(std::function<void(int)> onChosen, int first, std::optional<Sound_Global::ID> sound)
{
	_onChosen = std::move(onChosen);
	for(int i = 0; i < static_cast<int>(tabs.size()); ++i)
		tabs[i]->onClick.Set([this, i, sound] {
			if(sound)
				Sound_Global::Instance->Play(*sound);
			Choose(i);
		});
	// Runs the callback before Init returns, and without the click sound, so whatever the callback
	// uses must be set up beforehand.
	Choose(first);
}

void TabBar::Choose(int index)
{
	for(int i = 0; i < static_cast<int>(tabs.size()); ++i)
		ShowChosen(*tabs[i], i == index);
	_onChosen(index);
}

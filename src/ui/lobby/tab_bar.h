// One of several buttons is chosen, and looks like the paper on which its page is written.
#pragma once

#include "core/sound.h"
#include "engine/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"

inline void ShowChosen(engine::Button &button, bool isChosen)
{
	button.GetObject().Get<engine::Image>()->SetPicture(isChosen ? "Panel/Paper" : "Panel/Slot");
	button.GetObject().Find("Label")->Get<engine::Label>()->SetColor(isChosen ? engine::Color{0.17f, 0.13f, 0.22f, 1}
	                                                                          : engine::Color{0.81f, 0.77f, 0.86f, 1});
}

// Tab0, Tab1 and so on.
class TabBar final : public engine::Component {
public:
	void Init(std::function<void(int)> onChosen, int first = 0, Sound_Global::ID sound = Sound_Global::UI_버튼클릭)
	{
		_onChosen = std::move(onChosen);
		for(int i = 0; i < static_cast<int>(tabs.size()); ++i)
			tabs[i]->onClick.Set([this, i, sound] {
				Sound_Global::Instance->Play(sound);
				Choose(i);
			});
		Choose(first);
	}
	void Choose(int index)
	{
		for(int i = 0; i < static_cast<int>(tabs.size()); ++i)
			ShowChosen(*tabs[i], i == index);
		_onChosen(index);
	}
	engine::Children<engine::Button> tabs{this, "Tab"};

private:
	std::function<void(int)> _onChosen;
};

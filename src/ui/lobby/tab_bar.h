// One of several buttons is chosen, and looks like the paper on which its page is written.
#pragma once

#include "core/sound.h"
#include "engine/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"

#include <optional>

void ShowChosen(engine::Button &button, bool isChosen);

// Tab0, Tab1 and so on.
class TabBar final : public engine::Component {
public:
	void Init(std::function<void(int)> onChosen, int first = 0,
	          std::optional<Sound_Global::ID> sound = Sound_Global::UI_버튼클릭);
	void Choose(int index);
	engine::Children<engine::Button> tabs{this, "Tab"};

private:
	std::function<void(int)> _onChosen;
};

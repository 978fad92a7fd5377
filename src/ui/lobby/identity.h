// How a player is seen: icon, frame and name.
#pragma once

#include "engine/template.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"

struct PlayerLeaderboardEntry;

class SubUI_Identity final : public engine::Component {
public:
	void ShowOwn();
	void Show(const PlayerLeaderboardEntry &player);

private:
	engine::Child<engine::Image> _imgIcon{this, "Icon"}, _imgFrame{this, "Frame"};
	engine::Child<engine::Label> _txtUserName{this, "Name"};
};

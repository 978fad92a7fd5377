// How a player is seen: icon, frame and name.
#pragma once

#include "engine/template.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "ui/profile/frame_light.h"

struct PlayerLeaderboardEntry;

// Put together from named children, so the objects below it must be called Icon, Frame and Name.
class SubUI_Identity final : public engine::Component {
public:
	void ShowOwn();
	void Show(const PlayerLeaderboardEntry &player);

private:
	void ShowKeys(const std::string &icon, const std::string &frame, const std::string &frameEffect);

	engine::Child<engine::Image> _imgIcon{this, "Icon"}, _imgFrame{this, "Frame"};
	engine::Child<engine::Label> _txtUserName{this, "Name"};
	// Optional, so a layout may leave Light out; the pointer is then null and has to be checked
	// before use.
	engine::Child<Graphic_ProfileFrameEffect> _frameEffect{this, "Light", engine::ChildLink::Optional};
};

// Things that rise out of a box, one after the other; a tap hurries them on.
#pragma once

#include "engine/routine.h"
#include "engine/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"

#include <deque>
#include <string>

// "CR_50" is an amount, "ICON_0007" a thing.
struct GivenThing {
	explicit GivenThing(const std::string &text);
	std::string picture, count, name;
};

class SubUI_MailRewardOpen final : public engine::Component {
public:
	void ShowOpen(const std::string &reward);

private:
	engine::Routine Reveal();
	engine::Routine UntilTapped(engine::Routine part);
	engine::Routine Rattle();
	engine::Routine Stay();

	engine::Child<engine::Object> _box{this, "Box"}, _thing{this, "Thing"};
	engine::Child<engine::Image> _imgIcon{this, "Thing/Icon"};
	engine::Child<engine::Label> _txtName{this, "Thing/Name"};
	engine::Child<engine::Button> _btnSkip{this, "Skip"};
	std::deque<std::string> _rewardQueue; // the first is being shown
	engine::RoutineHandle _part;          // of showing it, which a tap ends
};

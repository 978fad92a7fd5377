// Prints whole frames, and only what has changed of them.
#pragma once

#include "engine/drawing/stamps.h"

#include <memory>

namespace engine {

// Prints frame after frame onto the same sheet, on several threads, and leaves alone what looks as before.
class Press {
public:
	Press();
	~Press();
	// Says where it has changed, until the next frame is printed.
	const std::vector<Area> &Print(const std::vector<Stamp> &stamps, Sheet &onto);

private:
	struct Crew;
	std::unique_ptr<Crew> crew;
};

}

// Shows a sheet in a window of any size. Only what has changed is sent there; a graphics card makes it larger where
// there is one, else it is done here.
#pragma once

#include "engine/drawing/stamps.h"

#include <memory>
#include <vector>

struct SDL_Window;
union SDL_Event;

namespace engine {

class Pane {
public:
	explicit Pane(SDL_Window *window); // throws if nothing can be shown in it
	~Pane();
	Pane(const Pane &) = delete;
	Pane &operator=(const Pane &) = delete;

	// Of a sheet that was shown before, only the changed areas are read.
	void Show(const Sheet &sheet, const std::vector<Area> &changed);

	SDL_Window *const window;

private:
	struct Way;
	struct ByCard;
	struct ByHand;
	static int Watch(void *pane, SDL_Event *event);

	std::unique_ptr<Way> way;
	bool isLost = true; // what the window showed, for it was covered or has another size
	uint32_t shown = 0; // the sheet
};

}

// Whether somebody is speaking in a dialogue event, for those who must wait until it is over.
#pragma once

#include <functional>

struct Dialogue {
	static inline std::function<bool()> isShowing; // set by the screen that shows them
	static bool IsShowing() { return isShowing && isShowing(); }
};

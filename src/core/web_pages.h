// Pages on the web that belong to the game. While it has none, nobody is led there.
#pragma once

#include <string>

struct WebPage {
	static inline std::string store, forum;

	static bool IsOne(const std::string &address); // whoever names it, only what a browser shows
	static void Open(const std::string &address);
};

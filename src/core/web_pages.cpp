/*
 * Hands an address to the system's browser, and only a full http or https one.
 */
#include "core/web_pages.h"

#include <SDL_misc.h>

bool WebPage::IsOne(const std::string &address)
{
	return address.starts_with("https://") || address.starts_with("http://");
}

void WebPage::Open(const std::string &address)
{
	if(IsOne(address))
		SDL_OpenURL(address.c_str());
}

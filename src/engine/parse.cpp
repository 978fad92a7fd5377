/*
 * Reads hex colours; a missing sign, wrong length or stray character gives none.
 */
#include "engine/parse.h"

namespace engine {

std::optional<Color> ParseColor(std::string_view text)
{
	if(!text.starts_with('#') || (text.size() != 7 && text.size() != 9))
		return std::nullopt;
	unsigned value = 0;
	const char *end = text.data() + text.size();
	const auto read = std::from_chars(text.data() + 1, end, value, 16);
	if(read.ec != std::errc() || read.ptr != end)
		return std::nullopt;
	// Six digits get full opacity: #102030 becomes 0x102030ff.
	return ColorOf(text.size() == 7 ? value << 8 | 0xff : value);
}

}

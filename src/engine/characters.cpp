/*
 * Takes UTF-8 apart into characters through NextCharacter, which moves the position on, and puts
 * characters together again bit by bit.
 */
#include "engine/characters.h"

#include "engine/drawing/text.h"

namespace engine {

std::u32string ToCharacters(std::string_view text)
{
	std::u32string characters;
	characters.reserve(text.size());
	for(std::size_t at = 0; at < text.size();)
		characters += NextCharacter(text, at);
	return characters;
}

std::string ToText(std::u32string_view characters)
{
	std::string text;
	text.reserve(characters.size() * 3);
	for(const char32_t code : characters) {
		constexpr int lead[] = {0, 0xc0, 0xe0, 0xf0};
		const int more = code < 0x80 ? 0 : code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
		// U+20AC has more = 2: 0xe0 | 2 is 0xe2, then 0x82 and 0xac follow.
		text += static_cast<char>(lead[more] | code >> 6 * more);
		for(int i = more - 1; i >= 0; --i)
			text += static_cast<char>(0x80 | (code >> 6 * i & 0x3f));
	}
	return text;
}

}

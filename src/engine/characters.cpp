#include "engine/characters.h"

namespace engine {

std::u32string ToCharacters(std::string_view text)
{
	std::u32string characters;
	characters.reserve(text.size());
	for(std::size_t at = 0; at < text.size();) {
		const auto lead = static_cast<unsigned char>(text[at++]);
		const int more = lead < 0x80 ? 0 : lead >= 0xf0 ? 3 : lead >= 0xe0 ? 2 : lead >= 0xc0 ? 1 : -1;
		char32_t code = more <= 0 ? lead : lead & (0x3f >> more);
		bool sound = more >= 0;
		for(int i = 0; i < more && sound; ++i) {
			sound = at < text.size() && (text[at] & 0xc0) == 0x80;
			if(sound)
				code = code << 6 | (text[at++] & 0x3f);
		}
		characters += sound ? code : U'\ufffd';
	}
	return characters;
}

std::string ToText(std::u32string_view characters)
{
	std::string text;
	text.reserve(characters.size() * 3);
	for(const char32_t code : characters) {
		constexpr int lead[] = {0, 0xc0, 0xe0, 0xf0};
		const int more = code < 0x80 ? 0 : code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
		text += static_cast<char>(lead[more] | code >> 6 * more);
		for(int i = more - 1; i >= 0; --i)
			text += static_cast<char>(0x80 | (code >> 6 * i & 0x3f));
	}
	return text;
}

}

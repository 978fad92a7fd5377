#include "core/korean.h"

// Whether the last character is a syllable that ends in a consonant. Syllables take three bytes each.
static bool EndsInConsonant(std::string_view text)
{
	if(text.size() < 3)
		return false;
	const auto byte = [&text](std::size_t fromEnd) { return static_cast<unsigned char>(text[text.size() - fromEnd]); };
	const int code = (byte(3) & 0x0f) << 12 | (byte(2) & 0x3f) << 6 | (byte(1) & 0x3f);
	const bool isSyllable = (byte(3) & 0xf0) == 0xe0 && code >= 0xac00 && code <= 0xd7a3;
	return isSyllable && (code - 0xac00) % 28 > 0;
}

std::string_view TextConstructor::Get을or를(std::string_view str) { return EndsInConsonant(str) ? "을" : "를"; }
std::string_view TextConstructor::Get은or는(std::string_view str) { return EndsInConsonant(str) ? "은" : "는"; }
std::string_view TextConstructor::Get이or가(std::string_view str) { return EndsInConsonant(str) ? "이" : "가"; }

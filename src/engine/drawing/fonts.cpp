/*
 * Turns characters into pictures and widths, and keeps both in the one FontCase that the first
 * call of Fonts creates. Drawn replaces what no font has; then the first face with the character
 * draws it, or else the emoji font. Widths are measured once at a large size and kept, while
 * pictures are thrown away together by TrimGlyphs when they take too much room. A pointer from
 * GetGlyph is therefore good only until TrimGlyphs clears them.
 */
#include "engine/drawing/fonts.h"

#include "engine/characters.h"
#include "engine/drawing/raster.h"
#include "engine/drawing/retouch.h"
#include "engine/drawing/text.h"

#include <SDL_ttf.h>

#include <cstring>
#include <filesystem>
#include <stdexcept>
#include <unordered_map>

namespace engine {

namespace {

// Widths are measured this large and divided by it, so they are parts of the font size and hardly
// suffer from rounding to pixels.
constexpr int measuringSize = 256;
constexpr size_t mostGlyphBytes = 16 << 20;

struct FreeSurface {
	void operator()(SDL_Surface *surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

struct CloseFont {
	void operator()(TTF_Font *font) const { TTF_CloseFont(font); }
};
using Font = std::unique_ptr<TTF_Font, CloseFont>;

// The fonts of the game. The first face that has a character draws it.
class FontCase {
public:
	struct Face {
		// The measuring font keeps its size for good; the drawing one is set to whatever size the
		// next letter needs.
		Font measuring, drawing;
		int size = 0; // of the drawing one
	};

	FontCase()
	{
		if(TTF_Init() != 0)
			throw std::runtime_error(std::string("no fonts: ") + TTF_GetError());
		Open(regular, "nanum/NanumSquareRoundR.ttf", "fonts-nanum");
		Open(bold, "nanum/NanumSquareRoundB.ttf", "fonts-nanum");
		Open(spare, "nanum/NanumGothic.ttf", "fonts-nanum");
		emoji = OpenFont("noto/NotoColorEmoji.ttf", "fonts-noto-color-emoji", 109);
	}

	Face *FaceFor(char32_t code, bool isBold)
	{
		for(Face *face : {isBold ? &bold : &regular, &spare})
			if(TTF_GlyphIsProvided32(face->measuring.get(), code))
				return face;
		return nullptr;
	}

	Font emoji;
	std::unordered_map<uint32_t, float> advances;
	std::unordered_map<uint64_t, std::unique_ptr<Glyph>> glyphs;
	size_t glyphBytes = 0;

private:
	static Font OpenFont(const std::string &file, const char *package, int size)
	{
		const std::string path = "/usr/share/fonts/truetype/" + file;
		Font font(TTF_OpenFont(path.c_str(), size));
		if(!font)
			throw std::runtime_error("the font " + path + " is missing, it comes with the package " + package);
		TTF_SetFontHinting(font.get(), TTF_HINTING_LIGHT);
		return font;
	}
	static void Open(Face &face, const std::string &file, const char *package)
	{
		face.measuring = OpenFont(file, package, measuringSize);
		face.drawing = OpenFont(file, package, measuringSize);
	}

	Face regular, bold, spare;
};

FontCase &Fonts()
{
	static FontCase fonts;
	return fonts;
}

bool IsInvisible(char32_t code)
{
	// Control characters, joiners, direction marks and the variants of emoji.
	return code < ' ' || (code >= 0x200B && code <= 0x200F) || (code >= 0xFE00 && code <= 0xFE0F);
}

// Letters come white with their opacity beside them, emoji with colours that are multiplied by it already.
Sheet FromSurface(const SDL_Surface &surface, bool colored)
{
	Sheet sheet(surface.w, surface.h);
	for(int y = 0; y < surface.h; ++y) {
		const char *line = static_cast<const char *>(surface.pixels) + y * surface.pitch;
		// Row by row, as a row of the surface may be longer in memory than its pixels.
		std::memcpy(sheet.Row(y), line, surface.w * sizeof(uint32_t));
		if(!colored)
			for(int x = 0; x < surface.w; ++x)
				sheet.Row(y)[x] = (sheet.Row(y)[x] >> 24) * 0x01010101u;
	}
	return sheet;
}

std::unique_ptr<Glyph> DrawLetter(FontCase::Face &face, char32_t code, int size, int outline)
{
	// Setting the size is skipped while letters of the same size follow each other. The 0 at the
	// start makes the first letter set it.
	if(face.size != size) {
		TTF_SetFontSize(face.drawing.get(), size);
		face.size = size;
	}
	TTF_Font *font = face.drawing.get();
	const Surface surface(TTF_RenderGlyph32_Blended(font, code, {255, 255, 255, 255}));
	if(!surface)
		return nullptr;
	int left = 0, right, low, high = 0, advance;
	TTF_GlyphMetrics32(font, code, &left, &right, &low, &high, &advance);
	const int ascent = TTF_FontAscent(font);
	// The picture begins at the writing position, or where the letter reaches out to the left of it or above the line.
	Glyph glyph{FromSurface(*surface, false), std::min(0, left), -std::max(ascent, high), false};
	if(outline > 0) {
		// The outline counts in quarters of a pixel: 10 is a width of 2.5 with a margin of 4. Left
		// and top move out by the margin, so the letter itself stays in place.
		const int margin = outline / 4 + 2;
		glyph = {Grown(glyph.sheet, static_cast<float>(outline) / 4, margin), glyph.left - margin, glyph.top - margin,
		         false};
	}
	return std::make_unique<Glyph>(std::move(glyph));
}

std::unique_ptr<Glyph> DrawEmoji(char32_t code, int size)
{
	Pixels emoji(EmojiSheet(ToText({&code, 1})));
	if(emoji.Whole().Width() <= 1)
		return nullptr;
	// Size 20 gives 22 rows, of which 18 stand above the line.
	const int height = std::max(1, static_cast<int>(size * 1.1f)),
	          width = height * emoji.Whole().Width() / emoji.Whole().Height();
	Glyph glyph{Sheet(width, height), 0, -static_cast<int>(size * 0.9f), true};
	StampList stamps;
	stamps.Begin(width, height);
	stamps.Add(emoji, {{}, {static_cast<float>(width), static_cast<float>(height)}}, {}, {});
	Print(stamps.all, glyph.sheet);
	return std::make_unique<Glyph>(std::move(glyph));
}

}

// Called early, it makes a missing font fail at once and not at the first text.
void LoadFonts() { Fonts(); }

// The character to draw for this one: a box where no font has it.
static char32_t Drawn(char32_t code, bool bold)
{
	if(code == 0xA0) // a space that no line breaks at
		return ' ';
	const bool known = Fonts().FaceFor(code, bold) || TTF_GlyphIsProvided32(Fonts().emoji.get(), code);
	return known ? code : U'□';
}

float GlyphAdvance(char32_t code, bool bold)
{
	FontCase &fonts = Fonts();
	// A new entry begins at 0, which is already right for invisible characters. The lowest bit of
	// the key tells bold from regular.
	const auto [found, isNew] = fonts.advances.try_emplace(static_cast<uint32_t>(code) << 1 | bold);
	if(!isNew || IsInvisible(code))
		return found->second;
	code = Drawn(code, bold);
	// This stands when no face has the character: 298 / 256, about 1.16 of the size.
	int left, right, low, high, advance = measuringSize * 7 / 6; // of an emoji
	if(FontCase::Face *face = fonts.FaceFor(code, bold))
		TTF_GlyphMetrics32(face->measuring.get(), code, &left, &right, &low, &high, &advance);
	return found->second = static_cast<float>(advance) / measuringSize;
}

const Glyph *GetGlyph(char32_t code, bool bold, int size, int outline)
{
	if(code == ' ' || code == 0xA0 || IsInvisible(code))
		return nullptr;
	FontCase &fonts = Fonts();
	// The code takes the upper 32 bits, the outline begins at bit 16, the size at bit 1. Keys stay
	// distinct while the size is below 32768 and the outline below 65536.
	const uint64_t key = static_cast<uint64_t>(code) << 32 | static_cast<uint64_t>(outline) << 16 | size << 1 | bold;
	// A null is kept too, so a character that can't be drawn isn't tried again until the next
	// clearing.
	const auto [found, isNew] = fonts.glyphs.try_emplace(key);
	if(isNew) {
		code = Drawn(code, bold);
		if(FontCase::Face *face = fonts.FaceFor(code, bold))
			found->second = DrawLetter(*face, code, size, outline);
		else if(outline == 0)
			found->second = DrawEmoji(code, size);
		if(found->second)
			fonts.glyphBytes += found->second->sheet.Bytes() + 100;
	}
	return found->second.get();
}

void TrimGlyphs()
{
	FontCase &fonts = Fonts();
	if(fonts.glyphBytes <= mostGlyphBytes)
		return;
	fonts.glyphs.clear();
	fonts.glyphBytes = 0;
}

Sheet EmojiSheet(const std::string &emoji)
{
	// Only the first character is looked up, but the whole text is drawn. The sheet of one pixel
	// means nothing was drawn, which DrawEmoji checks for.
	const Surface surface(
	    HasEmoji(emoji) ? TTF_RenderUTF8_Blended(Fonts().emoji.get(), emoji.c_str(), {255, 255, 255, 255}) : nullptr);
	return surface ? FromSurface(*surface, true) : Sheet(1, 1);
}

bool HasEmoji(const std::string &emoji)
{
	size_t at = 0;
	return !emoji.empty() && TTF_GlyphIsProvided32(Fonts().emoji.get(), NextCharacter(emoji, at));
}

}

// Letters and emoji as pixels.
#pragma once

#include "engine/drawing/sheet.h"

#include <string>

namespace engine {

struct Glyph {
	Sheet sheet;
	int left, top; // of the sheet's upper left corner from the writing position on the base line, in pixels, y down
	bool colored;  // keeps its own colours
};

// How far the writing position moves on, for text of size 1.
float GlyphAdvance(char32_t code, bool bold);
// Null for what shows nothing. With an outline, the letter grown by that many quarters of a pixel.
// Stays valid until the next TrimGlyphs.
const Glyph *GetGlyph(char32_t code, bool bold, int size, int outline);
// Lets the glyphs go once they take up much memory; they come back as they are needed.
void TrimGlyphs();

// A whole emoji, which can be several characters joined; empty where the font has none.
Sheet EmojiSheet(const std::string &emoji);
bool HasEmoji(const std::string &emoji);

}

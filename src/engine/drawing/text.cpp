/*
 * Breaks styled text into lines, finds characters in it and notes its letters as stamps. Set
 * stores the runs and calls LayOut if anything has changed. LayOut decodes them into places, whose
 * x counts from the start of their line, and groups these into lines. MarkBefore, CharacterAt and
 * AddText read that result and get each line's upper left corner from Start, which applies the
 * alignment. Characters are counted as code points, not bytes, and y points up.
 */
#include "engine/drawing/text.h"

#include "engine/drawing/fonts.h"
#include "engine/drawing/stamps.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr float lineHeight = 1.25f;
constexpr float baseLine = 0.98f; // puts Hangul and digits into the middle of their line

float Share(AlignX align) { return static_cast<float>(align) / 2; }
float Share(AlignY align) { return static_cast<float>(align) / 2; }

}

char32_t NextCharacter(std::string_view text, size_t &at)
{
	// Past the end this gives 0, which is no continuation byte, so a character cut off there is
	// found faulty.
	const auto Byte = [&text](size_t i) { return i < text.size() ? static_cast<unsigned char>(text[i]) : 0u; };
	const unsigned lead = Byte(at++);
	if(lead < 0x80)
		return lead;
	const int more = lead >= 0xF0 && lead < 0xF5 ? 3 : lead >= 0xE0 ? 2 : lead >= 0xC2 ? 1 : 0;
	// The longer the sequence, the fewer bits its first byte carries. C3 A9 gives 3, then 3 * 64 +
	// 41 = 233.
	char32_t code = lead & (0x3F >> more);
	for(int i = 0; i < more; ++i) {
		// Only the first byte has been consumed here, so reading goes on right behind it and a
		// valid character that follows is not lost.
		if((Byte(at + i) & 0xC0) != 0x80)
			return 0xFFFD;
		code = code << 6 | (Byte(at + i) & 0x3F);
	}
	if(more == 0 || lead >= 0xF5)
		return 0xFFFD;
	at += more;
	return code;
}

Text::Text(std::string text, const TextStyle &style, float width) { Set(std::move(text), style, width); }
Text::Text(std::vector<TextRun> runs, float width) { Set(std::move(runs), width); }

void Text::Set(std::string text, const TextStyle &style, float newWidth)
{
	// Setting the same text again costs a comparison and no new layout.
	if(runs.size() == 1 && runs[0].text == text && runs[0].style == style && width == newWidth)
		return;
	runs.resize(1);
	runs[0] = {std::move(text), style};
	width = newWidth;
	LayOut();
}

void Text::Set(std::vector<TextRun> newRuns, float newWidth)
{
	if(runs == newRuns && width == newWidth)
		return;
	runs = std::move(newRuns);
	width = newWidth;
	LayOut();
}

void Text::LayOut()
{
	places.clear();
	lines.clear();
	for(size_t run = 0; run < runs.size(); ++run)
		for(size_t at = 0; at < runs[run].text.size();)
			places.push_back({NextCharacter(runs[run].text, at), static_cast<unsigned short>(run), 0});

	size = {};
	breaksWords = false;
	const auto EndLine = [this](int begin, int end) {
		float seen = 0, high = 0;
		for(int i = begin; i < end; ++i) {
			const TextStyle &style = runs[places[i].run].style;
			// Spaces at the end add nothing to the width, so they don't shift centred or right
			// aligned lines.
			if(places[i].code != ' ' && places[i].code != '\n')
				seen = places[i].x + GlyphAdvance(places[i].code, style.bold) * style.size;
			high = std::max(high, style.size);
		}
		// An empty line has no letters to measure and takes its height from the run before it, or
		// from the first.
		if(begin == end && !runs.empty())
			high = runs[begin > 0 ? places[begin - 1].run : 0].style.size;
		lines.push_back({begin, end, seen, size.y, high * lineHeight, high * baseLine});
		// The height so far is also the top of the next line, so the line has to be stored before
		// it grows.
		size = {std::max(size.x, seen), size.y + high * lineHeight};
	};

	int begin = 0, word = 0; // where the line and the last word of it begin
	float x = 0;
	for(int i = 0; i < Length(); ++i) {
		const TextStyle &style = runs[places[i].run].style;
		const char32_t code = places[i].code;
		const float advance = GlyphAdvance(code, style.bold) * style.size;
		// Spaces may hang over the edge. A line keeps at least one character, however narrow the
		// width; a width of 0 never breaks.
		if(width > 0 && code != ' ' && code != '\n' && i > begin && x + advance > width + 0.01f) {
			// Goes back to the start of the last word, or splits the word if it fills the line. At
			// width 50 with advances of 10, "ab cdef" breaks at e: c and d move from 30 and 40 to
			// 0 and 10, and e follows at 20.
			const int next = word > begin ? word : i;
			breaksWords = breaksWords || word <= begin;
			EndLine(begin, next);
			// If the line breaks right at i, that place has no x yet, so the running one is used.
			const float moved = next < i ? places[next].x : x;
			for(int j = next; j < i; ++j)
				places[j].x -= moved;
			x -= moved;
			begin = word = next;
		}
		places[i].x = x;
		x += advance;
		if(code == ' ')
			word = i + 1;
		if(code == '\n') {
			// The line break belongs to the line it ends.
			EndLine(begin, i + 1);
			begin = word = i + 1;
			x = 0;
		}
	}
	// Also closes an empty line, for empty text or after a final line break, so that a mark has
	// somewhere to stand.
	EndLine(begin, Length());
}

Vec2 Text::Start(const Line &line, const Box &area) const
{
	// The spare room is shared out by the alignment. In an area 100 high, text of height 40 with a
	// share of a half begins 30 below the top.
	return {area.min.x + (area.size.x - line.width) * Share(alignX),
	        area.min.y + area.size.y - (area.size.y - size.y) * Share(alignY) - line.top};
}

Box Text::MarkBefore(int character, const Box &area) const
{
	if(lines.empty())
		return {area.Center(), {}};
	character = std::clamp(character, 0, Length());
	auto line = lines.begin();
	// A character on a boundary belongs to the lower line; the last line takes what is left.
	while(line + 1 != lines.end() && character >= line->end)
		++line;
	float x = 0;
	if(character < line->end)
		x = places[character].x;
	else if(character > line->begin) {
		// Behind the very last character there is no place to ask, so the mark stands where that
		// one ends.
		const Place &last = places[character - 1];
		const TextStyle &style = runs[last.run].style;
		x = last.x + GlyphAdvance(last.code, style.bold) * style.size;
	}
	const Vec2 start = Start(*line, area);
	return {{start.x + x, start.y - line->height}, {0, line->height}};
}

int Text::CharacterAt(Vec2 point, const Box &area) const
{
	for(const Line &line : lines) {
		const Vec2 start = Start(line, area);
		// Lines run downwards, so the first whose lower edge is not above the point is the one;
		// points below the text fall to the last line.
		if(point.y < start.y - line.height && &line != &lines.back())
			continue;
		// The end of a line that goes on below belongs to the next line.
		const int last = &line == &lines.back() ? line.end : line.end - 1;
		for(int i = line.begin; i < last; ++i) {
			const TextStyle &style = runs[places[i].run].style;
			// Left of a letter's middle means before it, right of it means before the next.
			if(point.x < start.x + places[i].x + GlyphAdvance(places[i].code, style.bold) * style.size / 2)
				return i;
		}
		return last;
	}
	return 0;
}

void StampList::AddText(const Text &text, const Box &area, const Affine &onto, const Paint &paint, int characters)
{
	if(paint.tint.a <= 0 || paint.dissolve >= 1)
		return;
	const float scale = onto.y.Length();
	// Letters that stand upright fall on whole pixels, at a whole size: that keeps them sharp.
	const bool upright = onto.x.x > 0 && onto.y.y > 0 && std::abs(onto.x.y) + std::abs(onto.y.x) < 0.001f * scale &&
	                     std::abs(onto.x.x - onto.y.y) < 0.01f * scale;
	// A negative number shows the whole text.
	const int end = characters < 0 ? text.Length() : std::min(characters, text.Length());

	const auto DrawLetters = [&](bool outlines) {
		for(const Text::Line &line : text.lines) {
			const Vec2 start = text.Start(line, area) - Vec2{0, line.base};
			for(int i = line.begin; i < std::min(line.end, end); ++i) {
				const Text::Place &letter = text.places[i];
				const TextStyle &style = text.runs[letter.run].style;
				// The outline's width in quarters of a pixel.
				const int outline = outlines ? static_cast<int>(std::round(style.outline * scale * 4)) : 0;
				if(outlines && (outline <= 0 || style.outlineColor.a <= 0))
					continue;
				const int pixels = std::clamp(static_cast<int>(std::round(style.size * scale)), 1, 200);
				const Glyph *glyph = GetGlyph(letter.code, style.bold, pixels, std::min(outline, 200));
				if(!glyph)
					continue;
				Paint ink = paint;
				// The part is meant for a whole picture; each letter is drawn entire.
				ink.part = {{0, 0}, {1, 1}};
				// Such a glyph brings its own colours and takes only the opacity from the style.
				if(glyph->colored)
					ink.tint.a *= style.color.a;
				else
					ink.tint = paint.tint * (outlines ? style.outlineColor : style.color);
				const Vec2 at{start.x + letter.x, start.y};
				if(upright && ink.dissolve <= 0) {
					const Vec2 pixel = onto * at;
					// The glyph's offsets count from the base line with y down, so the point is
					// turned around first.
					AddCopy(glyph->sheet, static_cast<int>(std::round(pixel.x)) + glyph->left,
					        static_cast<int>(std::round(static_cast<float>(height) - pixel.y)) + glyph->top, ink);
				} else {
					// The size of one glyph pixel in units of the text, which makes up for the
					// rounding to a whole pixel size.
					const float unit = style.size / static_cast<float>(pixels);
					const Vec2 size{unit * glyph->sheet.Width(), unit * glyph->sheet.Height()};
					Add(glyph->sheet, {at + Vec2{unit * glyph->left, -unit * glyph->top - size.y}, size}, onto, ink);
				}
			}
		}
	};
	// All outlines come before all letters, so that none covers the letter next to it.
	if(std::any_of(text.runs.begin(), text.runs.end(), [](const TextRun &run) { return run.style.outline > 0; }))
		DrawLetters(true);
	DrawLetters(false);
}

Vec2 MeasureText(std::string_view text, const TextStyle &style, float width)
{
	return Text(std::string(text), style, width).Size();
}

}

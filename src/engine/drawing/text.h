// Text that has been laid out once and can be drawn many times, also in part. Counts characters, never bytes.
#pragma once

#include "engine/geometry.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct TextStyle {
	float size = 20; // from one line to the next it takes a quarter more
	Color color;
	bool bold = false;
	float outline = 0; // how far the outline reaches beyond the letters
	Color outlineColor{0, 0, 0, 1};

	bool operator==(const TextStyle &) const = default;
};

struct TextRun {
	std::string text;
	TextStyle style;

	bool operator==(const TextRun &) const = default;
};

enum class AlignX : unsigned char { Left, Center, Right };
enum class AlignY : unsigned char { Top, Middle, Bottom };

class Text {
public:
	Text() = default;
	explicit Text(std::string text, const TextStyle &style = {}, float width = 0);
	explicit Text(std::vector<TextRun> runs, float width = 0);

	// Lines break where the text does, and at spaces (inside a word only where it is too long for a line) once they
	// would grow wider than width; with a width of 0 they never do. Costs nothing when everything is as before.
	void Set(std::string text, const TextStyle &style, float width = 0);
	void Set(std::vector<TextRun> runs, float width = 0);

	// How it lies in the area it is drawn into.
	AlignX alignX = AlignX::Center;
	AlignY alignY = AlignY::Middle;

	Vec2 Size() const { return size; }                             // of all lines together
	int Length() const { return static_cast<int>(places.size()); } // in characters
	int LineCount() const { return static_cast<int>(lines.size()); }
	bool BreaksWords() const { return breaksWords; } // one was too long for a line

	// Where a writing mark stands before the given character, and the character that a point is nearest to,
	// in a text drawn into this area.
	Box MarkBefore(int character, const Box &area) const;
	int CharacterAt(Vec2 point, const Box &area) const;

private:
	friend class StampList;

	struct Place { // of one character, which may show nothing (a space, a line break)
		char32_t code;
		unsigned short run;
		float x; // from the left end of its line
	};
	struct Line {
		int begin, end;                 // characters
		float width, top, height, base; // top and base downward from the top of the text
	};
	void LayOut();
	Vec2 Start(const Line &line, const Box &area) const; // its upper left corner

	std::vector<TextRun> runs;
	float width = 0;
	Vec2 size;
	bool breaksWords = false;
	std::vector<Place> places;
	std::vector<Line> lines;
};

// The character that begins at this byte, which moves on to the next. Broken text gives replacement marks.
char32_t NextCharacter(std::string_view text, size_t &at);

// How large a text would be, without keeping it.
Vec2 MeasureText(std::string_view text, const TextStyle &style, float width = 0);

// Opens the fonts; throws with the name of what is missing. Texts and pictures do so themselves when first needed,
// so only a program that wants to end early calls this.
void LoadFonts();

}

// Text on a canvas. It may carry marks: <color=#rrggbb>, also #rrggbbaa and the names of common colours, <b> and
// <size=18>, each ended by </color>, </b>, </size>. Anything else in angle brackets is plain text.
#pragma once

#include "engine/drawing/text.h"
#include "engine/ui/graphic.h"

#include <string>

namespace engine {

class FieldValue;

void ReadField(const FieldValue &from, AlignX &to); // Left, Center, Right
void ReadField(const FieldValue &from, AlignY &to); // Top, Middle, Bottom

class Label : public Graphic {
public:
	Label() { catchesPointer = false; }
	void Describe(Fields &fields) override;
	void Draw(Painter &painter, const Paint &paint) const override;
	Vec2 PreferredSize(float width) const override;

	const std::string &GetText() const { return text; }
	void SetText(std::string value) { text = std::move(value); }

	std::u32string Characters() const; // those that show, without the marks
	// The text as it lies in its box, for writing marks.
	const Text &LaidOut() const;
	float ShownSize() const; // of its letters, after it has shrunk

	float size = 20;
	bool bold = false;
	float outline = 0;
	Color outlineColor{0, 0, 0, 1};
	AlignX alignX = AlignX::Center;
	AlignY alignY = AlignY::Middle;
	bool breaksLines = true;  // where the box ends
	bool shrinks = false;     // made smaller, down to half, where it or a word of it doesn't fit its box
	bool marked = true;       // false shows all marks as plain text
	int shownCharacters = -1; // of a text that is being typed; the rest has its place already

private:
	TextStyle Style() const;
	void LayOut(Text &to, float width, float scale) const;

	std::string text;

	// The last layout and what it was made for.
	struct Source {
		TextStyle style;
		Vec2 box;
		bool breaksLines, shrinks, marked;
		bool operator==(const Source &) const = default;
	};
	mutable Source source{};
	mutable std::string laidOutText;
	mutable Text laidOut, measured;
	mutable float shownSize = 0;
};

}

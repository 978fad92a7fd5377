/*
 * Turns a string with marks into styled runs, lays them out in the object's box and draws them.
 * Drawing and ShownSize both go through LaidOut, which keeps its result until the text, style, box
 * or layout flags change, so fields can be set freely without announcing it. PreferredSize
 * measures in a separate layout and leaves the kept one alone.
 */
#include "engine/ui/label.h"

#include "engine/characters.h"
#include "engine/parse.h"
#include "engine/template.h"

#include <algorithm>

namespace engine {

namespace {

const ComponentType<Label> type{"Label"};

const std::pair<std::string_view, unsigned> colorNames[] = {
    {"black", 0x000000ff},     {"white", 0xffffffff},   {"grey", 0x808080ff},    {"gray", 0x808080ff},
    {"silver", 0xc0c0c0ff},    {"red", 0xff0000ff},     {"maroon", 0x800000ff},  {"brown", 0xa52a2aff},
    {"orange", 0xffa500ff},    {"yellow", 0xffff00ff},  {"olive", 0x808000ff},   {"lime", 0x00ff00ff},
    {"green", 0x008000ff},     {"cyan", 0x00ffffff},    {"aqua", 0x00ffffff},    {"teal", 0x008080ff},
    {"lightblue", 0xadd8e6ff}, {"blue", 0x0000ffff},    {"navy", 0x000080ff},    {"darkblue", 0x0000a0ff},
    {"purple", 0x800080ff},    {"magenta", 0xff00ffff}, {"fuchsia", 0xff00ffff},
};

std::optional<Color> FindColor(std::string_view text)
{
	for(const auto &[name, value] : colorNames)
		if(name == text)
			return ColorOf(value);
	return ParseColor(text);
}

// What the marks that are open at one place of a text make of its style.
struct OpenMarks {
	// Stacks, so that closing an inner mark brings back the outer one's value.
	std::vector<Color> colors;
	std::vector<float> sizes;
	int bold = 0;

	// Takes the inside of a pair of angle brackets; false when it is no mark.
	bool Take(std::string_view mark)
	{
		// Without an equals sign the name is the whole mark and the value empty; the limits keep
		// substr from starting past the end.
		const std::size_t sign = std::min(mark.find('='), mark.size());
		const std::string_view name = mark.substr(0, sign), value = mark.substr(std::min(sign + 1, mark.size()));
		if(mark == "b")
			++bold;
		else if(mark == "/b")
			bold = std::max(0, bold - 1);
		else if(mark == "/color")
			colors.resize(std::max<std::size_t>(colors.size(), 1) - 1);
		else if(mark == "/size")
			sizes.resize(std::max<std::size_t>(sizes.size(), 1) - 1);
		else if(const auto color = FindColor(value); name == "color" && color)
			colors.push_back(*color);
		else if(const auto size = ParseNumber<float>(value); name == "size" && size && *size > 0)
			sizes.push_back(*size);
		else
			return false;
		return true;
	}

	TextStyle On(TextStyle base, float scale) const
	{
		if(!colors.empty())
			base.color = colors.back();
		// Sizes in marks are absolute, so they need the scale here; the base size arrives already
		// scaled.
		if(!sizes.empty())
			base.size = sizes.back() * scale;
		base.bold = base.bold || bold > 0;
		return base;
	}
};

std::vector<TextRun> ReadMarks(std::string_view text, const TextStyle &base, float scale)
{
	// There is one run from the start, so the result is never empty and an empty text still has a
	// style.
	std::vector<TextRun> runs{{"", base}};
	OpenMarks marks;
	while(!text.empty()) {
		const std::size_t begin = text.find('<');
		runs.back().text += text.substr(0, begin);
		if(begin == std::string_view::npos)
			break;
		text.remove_prefix(begin);
		const std::size_t end = text.find('>');
		// "a<b>c</b>" gives "a" in the base style and "c" in bold; the empty run after the last
		// mark is dropped at the end.
		if(end != std::string_view::npos && marks.Take(text.substr(1, end - 1))) {
			// Marks that follow each other directly would leave empty runs between them.
			if(runs.back().text.empty())
				runs.pop_back();
			runs.push_back({"", marks.On(base, scale)});
			text.remove_prefix(end + 1);
		} else {
			// Only the bracket is taken as text, and reading goes on right behind it: in "<<b>"
			// the second one still opens a mark.
			runs.back().text += '<';
			text.remove_prefix(1);
		}
	}
	if(runs.size() > 1 && runs.back().text.empty())
		runs.pop_back();
	return runs;
}

}

void ReadField(const FieldValue &from, AlignX &to)
{
	to = static_cast<AlignX>(ReadWord(from, {"Left", "Center", "Right"}));
}

void ReadField(const FieldValue &from, AlignY &to)
{
	to = static_cast<AlignY>(ReadWord(from, {"Top", "Middle", "Bottom"}));
}

void Label::Describe(Fields &fields)
{
	Graphic::Describe(fields);
	fields("text", text);
	fields("size", size);
	fields("bold", bold);
	fields("outline", outline);
	fields("outlineColor", outlineColor);
	fields("alignX", alignX);
	fields("alignY", alignY);
	fields("breaksLines", breaksLines);
	fields("shrinks", shrinks);
	fields("marked", marked);
}

std::u32string Label::Characters() const
{
	if(!marked)
		return ToCharacters(text);
	std::u32string characters;
	// Only the characters are used, so any style and scale would do.
	for(const TextRun &run : ReadMarks(text, {}, 1))
		characters += ToCharacters(run.text);
	return characters;
}

// Opacity is left out and joins in Draw, so a label that fades keeps its layout.
TextStyle Label::Style() const { return {size, color.WithAlpha(1), bold, outline, outlineColor}; }

void Label::LayOut(Text &to, float width, float scale) const
{
	TextStyle style = Style();
	style.size *= scale;
	if(marked && text.find('<') != std::string::npos)
		to.Set(ReadMarks(text, style, scale), width);
	else
		to.Set(text, style, width);
}

Vec2 Label::PreferredSize(float width) const
{
	// A width of 0 sets no limit. The size is that of the unshrunk text, whatever shrinks says.
	LayOut(measured, breaksLines ? width : 0, 1);
	return measured.Size();
}

const Text &Label::LaidOut() const
{
	const Source now{Style(), GetObject().Area().size, breaksLines, shrinks, marked};
	// The text is compared apart from the rest, so a copy of it is made only when something has
	// changed.
	if(now != source || text != laidOutText) {
		source = now;
		laidOutText = text;
		const float width = breaksLines ? source.box.x : 0;
		LayOut(laidOut, width, 1);
		shownSize = size;
		// Each round tests the layout made before and, if it doesn't fit, makes one 5% of the full
		// size smaller: 20, 19, 18 and so on to about half. The last one stays even if it is still
		// too large.
		for(float scale = 0.95f; shrinks && scale > 0.5f; scale -= 0.05f) {
			const Vec2 taken = laidOut.Size();
			// The small allowance keeps rounding from shrinking a text that just fits.
			if(taken.x <= source.box.x + 0.1f && taken.y <= source.box.y + 0.1f && !laidOut.BreaksWords())
				break;
			LayOut(laidOut, width, scale);
			shownSize = size * scale;
		}
	}
	// Set on each call, outside the comparison, because a new alignment needs no new layout.
	laidOut.alignX = alignX;
	laidOut.alignY = alignY;
	return laidOut;
}

float Label::ShownSize() const
{
	// Brings the size up to date first, as a field may have changed since the last drawing.
	LaidOut();
	return shownSize;
}

// Letters keep their colours in any light and take only the opacity over.
void Label::Draw(Painter &painter, const Paint &paint) const
{
	if(text.empty() || shownCharacters == 0)
		return;
	Paint own = paint;
	own.tint = shade.WithAlpha(shade.a * paint.tint.a);
	// The whole text is laid out and only the drawing is cut short, so letters don't move while a
	// text is being typed.
	painter.Draw(LaidOut(), GetObject().Area(), GetObject().World(), own, shownCharacters);
}

}

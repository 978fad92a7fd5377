/*
 * Turns values into text and sets them into the gaps of a format. A number is kept twice, as a
 * double and as finished text: As pads or returns the text, but N forms write the double afresh.
 * Format walks the view from brace to brace, shortening it as it goes.
 */
#include "core/format.h"

#include <charconv>
#include <cmath>

// Seven digits: the eighth tells what was lost in reckoning, as in 1.9000001.
static std::string Rounded(float number)
{
	char text[64];
	// From 1e7 on, seven digits no longer cover the whole part, so the shortest text that reads
	// back as the same float is taken.
	const auto written = std::abs(number) < 1e7f
	                         ? std::to_chars(text, std::end(text), number, std::chars_format::general, 7)
	                         : std::to_chars(text, std::end(text), number);
	return {text, written.ptr};
}

FormatValue::FormatValue(float number) : number(number), text(Rounded(number)) {}

std::string FormatValue::As(std::string_view form) const
{
	if(form.size() != 2 || form[1] < '0' || form[1] > '9')
		return text;
	const int count = form[1] - '0';
	const std::size_t sign = text.starts_with('-');
	std::string written = text;
	// The sign isn't counted as a digit: -5 as D4 gets three zeros after the minus, -0005.
	if(form[0] == 'D' && written.size() - sign < static_cast<std::size_t>(count)) {
		written.insert(sign, count + sign - written.size(), '0');
	} else if(form[0] == 'N') {
		char digits[400];
		const auto end = std::to_chars(digits, std::end(digits), number, std::chars_format::fixed, count).ptr;
		written.assign(digits, end);
		const int whole = static_cast<int>(std::min(written.find('.'), written.size()));
		// Commas go in from the right, so earlier positions stay valid: 1234567.89 gets them at 4,
		// then 1.
		for(int at = whole - 3; at > static_cast<int>(sign); at -= 3)
			written.insert(at, 1, ',');
	}
	return written;
}

std::string Format(std::string_view format, const std::vector<FormatValue> &values)
{
	std::string result;
	while(!format.empty()) {
		const std::size_t open = format.find('{');
		result += format.substr(0, open);
		if(open == std::string_view::npos)
			break;
		format.remove_prefix(open);
		std::size_t index = 0;
		const char *end = format.data() + format.size();
		const auto read = std::from_chars(format.data() + 1, end, index);
		const std::size_t close = format.find('}');
		const std::size_t after = static_cast<std::size_t>(read.ptr - format.data());
		const bool gap = read.ec == std::errc() && close != std::string_view::npos && index < values.size() &&
		                 (after == close || format[after] == ':');
		if(gap) {
			result += values[index].As(after == close ? "" : format.substr(after + 1, close - after - 1));
			format.remove_prefix(close + 1);
		} else {
			// Only the brace is consumed, so in "{{0}" the second one still opens a gap.
			result += '{';
			format.remove_prefix(1);
		}
	}
	return result;
}

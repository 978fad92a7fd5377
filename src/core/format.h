// Fills the gaps of a text: "{0}에게 {1}의 피해". {0:D4} writes a whole number with at least four digits, {0:N2} any
// number with two decimals and its thousands apart. A gap without a value, or any other brace, stays as it is written.
#pragma once

#include <concepts>
#include <string>
#include <string_view>
#include <vector>

class FormatValue {
public:
	FormatValue(std::integral auto number) : number(static_cast<double>(number)), text(std::to_string(number)) {}
	FormatValue(float number);
	FormatValue(std::string_view text) : text(text) {}
	FormatValue(const std::string &text) : text(text) {}
	FormatValue(const char *text) : text(text) {}

	std::string As(std::string_view form) const;

private:
	double number = 0;
	std::string text;
};

std::string Format(std::string_view format, const std::vector<FormatValue> &values);

template <class... Values>
requires(std::convertible_to<Values, FormatValue> &&...) std::string
    Format(std::string_view format, const Values &...values)
{
	return Format(format, std::vector<FormatValue>{FormatValue(values)...});
}

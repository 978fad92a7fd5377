// How rule values become whole numbers.
#pragma once

#include <cmath>
#include <limits>

// The way of the rules with every number: out of range is the nearest bound, no number is 0, and plus infinity is the
// lowest of all.
inline int ToWhole(float value)
{
	constexpr int lowest = std::numeric_limits<int>::min(), highest = std::numeric_limits<int>::max();
	if(value > -2147483648.f && value < 2147483648.f)
		return static_cast<int>(value); // cut toward zero
	if(std::isnan(value))
		return 0;
	return value > 0 && !std::isinf(value) ? highest : lowest;
}
inline int ToWholeUp(float value) { return ToWhole(std::ceil(value)); }

inline float Percent(int value) { return static_cast<float>(value) * 0.01f; } // as a factor
// So many percent of a whole number, cut toward zero or up to the next one: 50 percent of 20 are 10.
inline int PercentOf(int whole, int percent) { return static_cast<int>(static_cast<long long>(whole) * percent / 100); }
inline int PercentOfUp(int whole, int percent)
{
	return ToWholeUp(static_cast<float>(static_cast<long long>(whole) * percent) * 0.01f);
}
// For what counts in hundredths of the whole: one of 20 is a little less than 0.2, and 50 of them are 9.
inline int HundredthsOf(int whole, int count) { return ToWhole(Percent(whole) * static_cast<float>(count)); }

// Sums of rule values go round at the ends of their range.
inline int Sum(int a, int b) { return static_cast<int>(static_cast<unsigned>(a) + static_cast<unsigned>(b)); }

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
// So many percent of a whole number, cut toward zero: 20 percent of 50 are 10.
inline int PercentOf(int whole, int percent) { return static_cast<int>(static_cast<long long>(whole) * percent / 100); }
inline int ToWholeUp(float value) { return ToWhole(std::ceil(value)); }

// Sums of rule values go round at the ends of their range.
inline int Sum(int a, int b) { return static_cast<int>(static_cast<unsigned>(a) + static_cast<unsigned>(b)); }

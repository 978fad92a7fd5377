/*
 * Pins down how the percent functions round, with cases in which the order of multiplying changes
 * the result.
 */
#include "core/numbers.h"

#include <gtest/gtest.h>

// Rules differ in what they multiply first, and by that in what they give.
TEST(Numbers, TakePercentInThreeWays)
{
	struct Case {
		int whole, percent, exactly, upward, inHundredths, byFactor;
	};
	// 1 % of 99 is 0.99, which gives 0 or, rounded upward, 1. In the last row, 80000000 * 50 is
	// 4000000000, too much for a 32-bit int, so the product can't be formed in one.
	constexpr Case cases[] = {
	    {20, 50, 10, 10, 9, 10},
	    {50, 20, 10, 10, 10, 9},
	    {55, 20, 11, 11, 11, 10},
	    {60, 30, 18, 18, 17, 17},
	    {200, 15, 30, 30, 30, 29},
	    {99, 1, 0, 1, 0, 0},
	    {80000000, 50, 40000000, 40000000, 40000000, 40000000},
	};
	for(const Case &each : cases) {
		SCOPED_TRACE(std::to_string(each.percent) + " % of " + std::to_string(each.whole));
		EXPECT_EQ(PercentOf(each.whole, each.percent), each.exactly);
		EXPECT_EQ(PercentOfUp(each.whole, each.percent), each.upward);
		EXPECT_EQ(HundredthsOf(each.whole, each.percent), each.inHundredths);
		EXPECT_EQ(ToWhole(Percent(each.percent) * static_cast<float>(each.whole)), each.byFactor);
	}
}

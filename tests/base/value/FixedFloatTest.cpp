/*
 * Checks a number kept as a whole count of hundredths: how ints, floats and text turn into it, and
 * how it compares and calculates. Most results go through ToString in one table, while mixed
 * operators and failed parsing are checked on their own.
 */
#include "base/value/FixedFloat.h"

#include <gtest/gtest.h>

#include "core/Exception.h"

namespace sorel {
namespace {

const FixedFloat ONE_AND_A_HALF(1, 50);

TEST(FixedFloat, SumsAreExact) {
    FixedFloat sum;
    for (int i = 0; i < 10; i++) sum += 0.1f;
    EXPECT_EQ(sum.ToString(), "1.00");
    EXPECT_TRUE(sum == 1 && sum == int64_t{1} && sum == FixedFloat(1) && sum < 2 && 0 < sum);
    // Both hold at once because == has to lose the float's extra 0.009 to match 1.50, while < has
    // to keep it.
    EXPECT_TRUE(ONE_AND_A_HALF == 1.509f && ONE_AND_A_HALF < 1.509f);
    EXPECT_EQ(sum.CompareTo(ONE_AND_A_HALF), -1);
}

TEST(FixedFloat, ConvertsAndCalculates) {
    const auto changed = [](FixedFloat number, void (FixedFloat::*set)(int), int part) {
        (number.*set)(part);
        return number;
    };
    // The constructor takes its second number modulo 100, so {2, 345} is 2.45, but SetDecimal
    // carries: 2 with 150 gives 3.50. Parse reads the digits after the point as a count of
    // hundredths, so "1.5" is 1.05.
    const struct {
        FixedFloat number;
        const char* text;
    } cases[] = {
        {1.05f, "1.05"},
        {-1.05f, "-1.05"},
        {0.995f, "0.99"},
        {1.9999f, "2.00"},
        {FixedFloat::Truncated(1.05f), "1.04"},
        {{0, -5}, "-0.05"},
        {{2, 345}, "2.45"},
        {changed({-1, 50}, &FixedFloat::SetInteger, 3), "3.50"},
        {changed({-3, 20}, &FixedFloat::SetDecimal, 5), "3.05"},
        {changed(2, &FixedFloat::SetDecimal, 150), "3.50"},
        {ONE_AND_A_HALF + 2, "3.50"},
        {ONE_AND_A_HALF * 3, "4.50"},
        {ONE_AND_A_HALF * ONE_AND_A_HALF, "2.25"},
        {ONE_AND_A_HALF / 0, "0.00"},
        {ONE_AND_A_HALF / 0.5f, "3.00"},
        {ONE_AND_A_HALF + int64_t{30'000'000}, "30000001.50"},
        {FixedFloat(1) / 3, "0.33"},
        {FixedFloat::Parse("1.5"), "1.05"},
        {FixedFloat::Parse("1.123.9"), "1.23"},
        {FixedFloat::Parse("7"), "7.00"},
        {FixedFloat::Parse("-0.50"), "-0.50"},
    };
    for (const auto& c : cases) EXPECT_EQ(c.number.ToString(), c.text);
    EXPECT_EQ(3 / ONE_AND_A_HALF, 2);
    // An int on the left gives an int, so 8.99 is cut to 8.
    EXPECT_EQ(7 + FixedFloat(1, 99), 8);
    EXPECT_EQ(3.0f * ONE_AND_A_HALF, 4.5f);

    FixedFloat parsed;
    EXPECT_TRUE(FixedFloat::TryParse("12.34", parsed) && parsed.Value() == 1234);
    // A failed parse overwrites the earlier 12.34 with 0.
    EXPECT_TRUE(!FixedFloat::TryParse("abc", parsed) && parsed == 0);
    EXPECT_THROW(FixedFloat::Parse("1."), FormatException);
}

}  // namespace
}  // namespace sorel

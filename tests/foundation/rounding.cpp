/*
 * Pins the rounding functions, whose exponent names the power of ten they round to: -2 keeps two
 * decimals, 2 gives whole hundreds. The positive parts and the texts of amounts follow.
 */
#include "foundation/rounding.h"

#include "platform/system/exception.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

#include <limits>

using namespace Qt::StringLiterals;

TEST(Rounding, WorksOnTheMagnitude) {
    const struct {
        double value;
        int exponent;
        // The sign is put back after rounding, so ceil leads away from zero and floor towards it:
        // -1.2 gives -2 and -1. As a double 2.675 lies just below its decimal value and must still
        // round up.
        double round, ceil, floor;
    } cases[] = {
        {2.675, -2, 2.68, 2.68, 2.67},
        {-2.675, -2, -2.68, -2.68, -2.67},
        {0.125, -2, 0.13, 0.13, 0.12},
        {1234.5, 0, 1235, 1235, 1234},
        {1234, 2, 1200, 1300, 1200},
        {0, -2, 0, 0, 0},
        {-1.2, 0, -1, -2, -1},
        {-1.7, 0, -2, -2, -1},
        {0.3, -1, 0.3, 0.3, 0.3},
        {-0.004, -2, 0, -0.01, 0},
        {1e300, -2, 1e300, 1e300, 1e300},
        {5, 400, 0, 0, 0},
    };
    for (const auto &c : cases) {
        SCOPED_TRACE(c.value);
        EXPECT_EQ(MyRound(c.value, c.exponent), c.round);
        EXPECT_EQ(MyCeil(c.value, c.exponent), c.ceil);
        EXPECT_EQ(MyFloor(c.value, c.exponent), c.floor);
    }
}

// A grosz must never be lost to the binary form of an amount.
TEST(Rounding, LeavesWholeGroszeAlone) {
    for (int grosze = 0; grosze < 200'000; ++grosze) {
        const double amount = grosze / 100.0;
        ASSERT_EQ(MyRound(amount, -2), amount);
        ASSERT_EQ(MyCeil(amount, -2), amount);
        ASSERT_EQ(MyFloor(amount, -2), amount);
        // Half a grosz goes up even where the sum is stored too low: 1 + 0.005 lies just under
        // 1.005 and must give 1.01.
        ASSERT_EQ(MyRound(amount + 0.005, -2), (grosze + 1) / 100.0) << amount;
    }
}

TEST(Rounding, PositivePartsAndTexts) {
    // Halves go to the even neighbor here, unlike in MyRound, which turns 1234.5 into 1235.
    EXPECT_EQ(IDod(2.5), 2);
    EXPECT_EQ(IDod(3.5), 4);
    EXPECT_EQ(IDod(-3), 0);
    EXPECT_EQ(RDod(-3), 0);
    EXPECT_EQ(RDod(2.5), 2.5);
    EXPECT_THROW(IDod(1e12), Exception);
    // The first argument shifts the decimals from two: -2 shows none and 2 shows four, while 3
    // gives an empty text.
    EXPECT_EQ(FormatRounded(-2, 12.5), u"    13"_s);
    EXPECT_EQ(FormatRounded(0, 1234.565), u"1\u00A0234,57"_s);
    EXPECT_EQ(FormatRounded(2, 1), u"    1,0000"_s);
    EXPECT_EQ(FormatRounded(3, 1), QString());
    EXPECT_EQ(MyCurrToStr(Money::fromText(u"1234.5"_s), true), u"1\u00A0234,50"_s);
    EXPECT_EQ(MyCurrToStr(Money(), false), u"0,00"_s);
    // With true, a zero amount becomes an empty text.
    EXPECT_EQ(MyCurrToStr(Money(), true), QString());
}

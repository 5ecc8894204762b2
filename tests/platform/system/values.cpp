/*
 * Checks the basic values: dates as days from a zero, money as whole ten-thousandths, and the
 * conversions of Variant between kinds. Rounding and the edges of ranges matter most here, since a
 * value that does not fit must throw rather than change silently.
 */
#include "platform/system/date_time.h"
#include "platform/system/exception.h"
#include "platform/system/money.h"
#include "platform/system/variant.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

TEST(DateTime, CountsDaysFromItsZero) {
    EXPECT_EQ(encodeDate(1899, 12, 30), 0);
    // The zero is 30 December 1899, so two days have passed.
    EXPECT_EQ(encodeDate(1900, 1, 1), 2);
    EXPECT_EQ(encodeDate(2024, 2, 29), 45351);
    // A day that the target month lacks becomes its last one.
    EXPECT_EQ(addMonths(encodeDate(2024, 1, 31), 1), encodeDate(2024, 2, 29));
    EXPECT_EQ(dayOfWeek(encodeDate(2024, 9, 1)), 1); // a Sunday
    EXPECT_THROW(encodeDate(2023, 2, 29), Exception);
}

TEST(DateTime, SurvivesTheServerBothWays) {
    // Starts before day zero, so negative values with a part of a day are covered too.
    for (qint64 ticks = -3 * serverTicksPerDay - 7; ticks < 46'000 * serverTicksPerDay; ticks += 987'654'321)
        EXPECT_EQ(toServerTicks(fromServerTicks(ticks)), ticks);
    // A moment that rounds up to midnight belongs to the next day in both parts.
    const TDateTime almostMidnight = 45351 + 86'399'999.9 / 86'400'000;
    EXPECT_EQ(decodeDate(almostMidnight).month, 3);
    EXPECT_EQ(decodeTime(almostMidnight).hour, 0);
}

TEST(Money, IsExactAndRoundsHalfAwayFromZero) {
    EXPECT_EQ(Money::fromText(u"0.1"_s) + Money::fromText(u"0.2"_s), Money::fromText(u"0.3"_s));
    // This is -10000.5 ten-thousandths, and the half goes away from zero.
    EXPECT_EQ(Money::fromText(u"-1.00005"_s).tenThousandths(), -10001);
    EXPECT_EQ((Money::fromInteger(2) / Money::fromInteger(3)).toText(), u"0.6667"_s);
    EXPECT_EQ((Money::fromInteger(-2) / Money::fromInteger(3)).toText(), u"-0.6667"_s);
    EXPECT_EQ((Money::fromText(u"1.5"_s) * Money::fromText(u"1.5"_s)).toText(), u"2.25"_s);
    EXPECT_THROW(Money::fromInteger(1) / Money(), Exception);
    // Each amount fits as 9E18 ten-thousandths, but the sum of 1.8E19 exceeds 64 bits.
    EXPECT_THROW(Money::fromInteger(900'000'000'000'000) + Money::fromInteger(900'000'000'000'000),
                 Exception);
    for (const QString &text : {u""_s, u"."_s, u"1,5"_s, u"1.2.3"_s, u"x"_s})
        EXPECT_THROW(Money::fromText(text), Exception) << text.toStdString();
}

// Asks the compiler whether such a product is allowed; nothing is calculated.
template <typename Number>
constexpr bool multipliesMoney = requires(Money amount, Number number) {
    amount *number;
};
static_assert(multipliesMoney<int> && !multipliesMoney<double>, "a factor of 0.5 would be cut to 0");
// A pointer converts to bool by itself, so a plain literal must be refused at compile time.
static_assert(!std::is_constructible_v<Variant, const char *>, "the text would become true");

TEST(Variant, ConvertsBetweenKinds) {
    EXPECT_EQ(Variant(2.5).toInt(), 2); // half to even
    EXPECT_EQ(Variant(3.5).toInt(), 4);
    EXPECT_EQ(Variant(u"12"_s).toInt(), 12);
    // This is 2^53 + 1, which a double cannot hold, so the text must not be read through one.
    EXPECT_EQ(Variant(u"9007199254740993"_s).toInt64(), 9'007'199'254'740'993);
    // The number fits 64 bits, but not once it is counted in ten-thousandths.
    EXPECT_THROW(Variant(qint64(1) << 60).toMoney(), Exception);
    EXPECT_TRUE(Variant(u"true"_s).toBool());
    EXPECT_EQ(Variant().toString(), QString());
    // A whole day is written without a time.
    EXPECT_EQ(Variant::dateTime(45351).toString(), u"29.02.2024"_s);
    EXPECT_THROW(Variant(u"x"_s).toInt(), Exception);
}

/*
 * Covers TOkres, a period of years, months and days: reading and writing it as text, packing it
 * into one number, calculating with it and moving dates by it. A period of 9999 years with no
 * months or days is the one written as "W".
 */
#include "foundation/dates/okres.h"

#include "foundation/main_var.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

// GoogleTest finds this printer through the namespace of TOkres, so it stays outside an unnamed
// one. The casts matter for char-sized fields, which would print as characters.
void PrintTo(const TOkres &period, std::ostream *out) {
    *out << period.Year << 'L' << int(period.Month) << 'M' << int(period.Day) << 'D';
}

TEST(Okres, ReadsTexts) {
    const struct {
        const char16_t *text;
        TOkres period;
        // Set where reading also leaves a message. 12M and 31D are reported yet keep their values,
        // while "12" without a letter gives an empty period silently.
        bool reported = false;
    } cases[] = {
        {u"2L5M10D", {2, 5, 10}},
        {u" 2l 5 m 10 d", {2, 5, 10}},
        {u"10D", {0, 0, 10}},
        {u"w", {9999}},
        {u"5W", {9999}},
        {u"", {}},
        {u"12", {}},
        {u"12M", {0, 12}, true},
        {u"1L31D", {1, 0, 31}, true},
        {u"99999999999L", {}, true},
    };
    for (const auto &c : cases) {
        const QString text = QString::fromUtf16(c.text);
        // The global keeps its text between cases, so an earlier report would spoil the next
        // comparison.
        MainVar::mainLastError.clear();
        EXPECT_EQ(StringToOkres(text), c.period) << text.toStdString();
        EXPECT_EQ(MainVar::mainLastError, c.reported ? u"Nieprawidłowy okres: "_s + text : QString());
    }
    // The year takes the low 16 bits, the month the next byte and the day the top one: 2 + 327680
    // + 167772160 = 168099842.
    EXPECT_EQ(TOkres({2, 5, 10}).toColumn(), 2 + 5 * 0x10000 + 10 * 0x1000000);
    EXPECT_EQ(TOkres::fromColumn(TOkres({9999, 11, 30}).toColumn()), TOkres({9999, 11, 30}));
}

TEST(Okres, WritesTexts) {
    const struct {
        TOkres period;
        // Leading zero parts turn into spaces, which keeps these texts nine characters wide,
        // except for "W" and the empty period.
        const char16_t *full, *shown;
    } cases[] = {
        {{2, 5, 10}, u"02L05M10D", u" 2L 5M10D"},
        {{12, 0, 5}, u"12L00M05D", u"12L 0M 5D"},
        {{0, 5, 0}, u"   05M00D", u"    5M 0D"},
        {{0, 0, 5}, u"      05D", u"       5D"},
        {{9999}, u"W", u"W"},
        {{}, u"", u""},
    };
    for (const auto &c : cases) {
        EXPECT_EQ(OkresToString(c.period, true), QString::fromUtf16(c.full));
        EXPECT_EQ(OkresToString(c.period, false), QString::fromUtf16(c.shown));
    }
}

TEST(Okres, Counts) {
    const struct {
        TOkres period, other;
        int sign;
        // Months count 30 days: 11 months 20 days plus 15 days is 11 months 35 days, which carries
        // over to 1 year 5 days.
        TOkres result;
    } cases[] = {
        {{0, 11, 20}, {0, 0, 15}, 1, {1, 0, 5}},        {{2, 0, 0}, {0, 0, 1}, -1, {1, 11, 29}},
        {{2, 3, 4}, {1, 2, 3}, -1, {1, 1, 1}},          {{}, {1, 2, 3}, -1, {}},
        {{1, 0, 0}, {2, 0, 0}, -1, {1, 0, 0}}, // below zero: nothing changes
        {{65535, 11, 0}, {0, 1, 0}, 1, {65535, 11, 0}},
    };
    for (const auto &c : cases) {
        TOkres period = c.period;
        // A sum that does not fit changes nothing either: 65535 years 11 months plus a month would
        // need the year 65536.
        IncOkres(period, c.other, c.sign);
        EXPECT_EQ(period, c.result);
    }
    EXPECT_EQ(MultiplyOkres({2, 0, 0}, 0.75), TOkres({1, 6, 0}));
    // The answer is the number of the longer argument, not the period itself.
    EXPECT_EQ(MaxOkres({1, 0, 0}, {0, 11, 0}), 1);
    EXPECT_EQ(MaxOkres({0, 11, 0}, {1, 0, 0}), 2);
}

TEST(Okres, MovesDates) {
    // The day goes on first: January 31 plus a month is cut to February 28. With the month first
    // it would be March 1.
    EXPECT_EQ(DodajOkresDoDaty({0, 1, 1}, false, encodeDate(2023, 1, 30)), encodeDate(2023, 2, 28));
    EXPECT_EQ(DodajOkresDoDaty({1, 0, 0}, false, encodeDate(2024, 2, 29)), encodeDate(2025, 2, 28));
    EXPECT_EQ(DodajOkresDoDaty({9999}, true, 45000), 0);
    EXPECT_EQ(DodajOkresDoDaty({9999}, false, 45000), encodeDate(3000, 1, 1));
}

// What all printouts share: times, and the questions that insurance forms answer by a date.

#include "printouts/printout.h"
#include "printouts/zus_forms/boxes.h"
#include "printouts/zus_forms/care_allowance.h"

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;

TEST(PrintedTimes, DropWholeDaysOnlyOutsideTotals) {
    constexpr double hour = 1.0 / 24, minute = hour / 60;
    EXPECT_EQ(MyTimeToStr(TimeKind::ofDay, 8 * hour + 5 * minute), u"08:05"_s);
    // 1.75 days are 42 hours; a time of day keeps the 18 beyond the whole day, a total keeps them
    // all.
    EXPECT_EQ(MyTimeToStr(TimeKind::ofDay, 1.75), u"18:00"_s);
    EXPECT_EQ(MyTimeToStr(TimeKind::total, 1.75), u"42:00"_s);
    EXPECT_EQ(MyTimeToStr(TimeKind::total, 125.5 * hour), u"125:30"_s);
    // Less than a millisecond short of a day, so cutting off instead of rounding would give 23:59.
    EXPECT_EQ(MyTimeToStr(TimeKind::total, 0.999999999), u"24:00"_s); // a sum of thirds
    EXPECT_EQ(MyTimeToStr(TimeKind::total, 0), u"<nobr>--:--</nobr>"_s);
}

TEST(InsuranceForms, AskAboutAChildFromItsFourteenthBirthdayOn) {
    // Noon shows that the time of day does not shift the birthday.
    const TDateTime noon = encodeDate(2024, 6, 14) + 0.5;
    EXPECT_TRUE(isFourteen(encodeDate(2010, 6, 14), noon));
    EXPECT_FALSE(isFourteen(encodeDate(2010, 6, 15), noon));
    EXPECT_TRUE(isFourteen(encodeDate(2010, 2, 28), encodeDate(2024, 2, 29)));
    EXPECT_TRUE(isFourteen(0, noon));
}

TEST(InsuranceForms, HaveCapitalsOfEveryAlphabet) {
    EXPECT_EQ(inCapitals(u"Görlitz, ul. Łąkowa 5é"_s), u"GÖRLITZ, UL. ŁĄKOWA 5É"_s);
}

TEST(InsuranceForms, PrintNoPartOfANumberThatDoesNotFit) {
    // A digit in its box stands directly between two tags, so this counts filled boxes.
    const auto digits = [](const PageValue &boxes) { return boxes.asHtml().count(u">7<"_s); };
    EXPECT_EQ(digits(peselBoxes(u" 77777777777 "_s)), 11);
    // Ten digits are one too few for a PESEL, and none is printed. An account differs: 27 digits
    // are too many and leave no trace, but 20 are printed as they are.
    EXPECT_EQ(digits(peselBoxes(u"7777777777"_s)), 0);
    EXPECT_EQ(digits(characterBoxes(QString(27, u'7'), accountLength)), 0);
    EXPECT_EQ(digits(characterBoxes(QString(20, u'7'), accountLength)), 20);
}

/*
 * Pins down the rules for sickness cards: how days of illness are counted, which benefit an
 * absence earns, what a day of it is worth after lateness and tax, and where one card is cut into
 * several pieces. The tests call plain functions on values built in memory. Small helpers make
 * cards and a history of what went before, and split() runs the cutter and turns its pieces into
 * short strings that can be compared. Many cases stand in pairs on either side of a limit or a
 * date, so a boundary that moves by one day fails a named case.
 */
#include "benefits/sickness/base_rows.h"
#include "benefits/sickness/benefit_amounts.h"
#include "benefits/sickness/benefit_kinds.h"
#include "benefits/sickness/card_split.h"
#include "benefits/sickness/examination_reminder.h"
#include "support/print_qstring.h"
#include "support/zloty.h"

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

TDateTime on(int year, int month, int day) { return encodeDate(year, month, day); }
TDateTime march(int day) { return on(2024, 3, day); }

// Both ends of a card count, so ill(march(1), march(10)) is 10 days. Without further arguments it
// is ordinary sickness paid by the employer; tests about the insurer's days must pass another
// benefit.
CountedCard ill(TDateTime from, TDateTime to, int kind = BenefitAbsence::sickness,
                int benefit = BenefitKind::sickPay80) {
    return {.from = from, .to = to, .R_NIEOB = kind, .RIP_ZASILKU = benefit};
}

// Someone who has been ill until the day before, and of whose year the employer has paid so many days.
BenefitHistory illUntil(TDateTime end, int paidDays = 0) {
    // DNI_ZUS is the employer's limit and DniWynagrChor what has been used of it, so paidDays = 30
    // leaves 3 days. A card adjoins this history when it starts on end + 1; tests of a gap start
    // one day later or more.
    BenefitHistory before;
    before.LastDateDo = end;
    before.LastR_NIEOB = BenefitAbsence::sickness;
    before.LastRIP_ZASILKU = BenefitKind::sickPay80;
    before.DNI_ZUS = 33;
    before.DniWynagrChor = paidDays;
    before.LastChor80Date = end;
    return before;
}

struct Split {
    std::vector<QString> pieces; // "25-27/0": days and kind of benefit
    QStringList warnings;
};
// Cuts one card and renders the result. Benefits are compared by number, and the year is left out
// of the text, so a test must choose dates for which day and month are enough.
Split split(TDateTime from, TDateTime to, const BenefitHistory &before, int kind = BenefitAbsence::sickness,
            int letter = SicknessLetter::none, SplitOptions options = {}) {
    // This overwrites an index the caller may have set in options. A test that depends on the
    // index must call splitCard() itself, as the one on adjustment does.
    options.adjustmentIndex = [](TDateTime) { return 104.5; };
    const SplitCard cut =
        splitCard({.OKRES_OD = from, .OKRES_DO = to, .R_NIEOB = kind, .KC1 = letter}, before, options);
    Split shown{{}, cut.warnings};
    for (const TNoweZwolnienie &piece : cut.pieces)
        shown.pieces.push_back(u"%1.%2-%3.%4/%5"_s.arg(decodeDate(piece.OKRES_OD).day)
                                   .arg(decodeDate(piece.OKRES_OD).month)
                                   .arg(decodeDate(piece.OKRES_DO).day)
                                   .arg(decodeDate(piece.OKRES_DO).month)
                                   .arg(piece.RIP_ZASILKU));
    return shown;
}

const QString monthEnd = u": Zwolnienie na przełomie miesiąca. Wpis zostanie rozbity."_s,
              employersEnd = u": Przekroczony limit 33 dni. Zwolnienie zostanie rozbite."_s;
// The text for a limit that shortens the card. Where the limit was passed before the card began,
// the cutter gives just the first sentence and leaves the card whole, so those cases spell their
// warning out.
QString endsAt(const QString &limit) {
    return u": Przekroczony limit %1. Zwolnienie zostanie zakończone wcześniej."_s.arg(limit);
}

} // namespace

// --- Counting days

TEST(BenefitDaysRules, GapsAndIllnessesEndRuns) {
    // The year's total adds both cards, 10 + 6 = 16, while the continuous counters start again
    // after the gap of 11 to 14 March and hold the last card's 6 days.
    DayCounters days;
    const CardRuns runs = countCards({{ill(march(1), march(10)), ill(march(15), march(20))}}, days);
    EXPECT_EQ(days.DniWynagrChor, 16);
    EXPECT_EQ(days.DniCiagleChor80, 6);
    EXPECT_EQ(days.DniCiagle30, 6);
    EXPECT_EQ(runs.CiaglyDateOd, march(15));
    EXPECT_EQ(runs.LastDateKontOd, march(15));

    // A run that is broken stays so, though the cards before adjoin each other.
    days = {};
    // The card is marked as a continuation, yet it starts ten days after the previous one ended.
    // The dates decide: the run begins on 20 March and holds 2 days, not 12.
    CountedCard later = ill(march(20), march(21));
    later.KONTYNUACJA = true;
    EXPECT_EQ(countCards({{ill(march(1), march(5)), ill(march(6), march(10)), later}}, days).CiaglyDateOd,
              march(20));
    EXPECT_EQ(days.DniCiagleChor80, 2);

    // The 12 days of December belong to the old year and drop out, which leaves 1 to 5 January.
    // Care for a child and care for others go to counters of their own, and neither adds to the
    // sick pay days.
    days = {};
    countCards({{ill(on(2023, 12, 20), on(2023, 12, 31)), ill(on(2024, 1, 1), on(2024, 1, 5)),
                 ill(on(2024, 1, 6), on(2024, 1, 8), BenefitAbsence::childCare, BenefitKind::childCare),
                 ill(on(2024, 1, 9), on(2024, 1, 10), BenefitAbsence::familyCare, BenefitKind::familyCare)}},
               days);
    EXPECT_EQ(days.DniWynagrChor, 5) << "of the last card's year";
    EXPECT_EQ(days.DniOpieki, 3);
    EXPECT_EQ(days.DniOpiekiInne, 2);
}

TEST(BenefitDaysRules, AnIncapacityGoesOnWithThoseUpTo60DaysBefore) {
    // Returns the days counted before the current card, for the limits of 182 and 270 days. The
    // current card is one day long and is not in the result: 10 days of earlier illness give 10,
    // not 11.
    const auto daysBefore = [](std::vector<CountedCard> earlier, TDateTime start, int letter = 0) {
        CountedCard current = ill(start, start);
        current.KOD_CHOR1 = letter;
        DayCounters days;
        countBenefitPeriod(earlier, current, days);
        return std::pair(days.DniCiagle182, days.DniCiagle270);
    };
    const CountedCard first = ill(march(1), march(10)),
                      rehabilitation = ill(march(20), march(24), BenefitAbsence::rehabilitation),
                      child = ill(on(2024, 4, 20), on(2024, 4, 20), BenefitAbsence::childCare);
    // Rehabilitation counts towards 270 days but not towards 182: 10 days of illness and 5 of
    // rehabilitation give 10 and 15.
    EXPECT_EQ(daysBefore({first, rehabilitation}, on(2024, 4, 1)), std::pair(10, 15));
    // The illness ended on 10 March, so a start on march(11) + 60 leaves exactly 60 days between,
    // which still joins. One day more starts from nothing.
    EXPECT_EQ(daysBefore({first}, march(11) + 60), std::pair(10, 10));
    EXPECT_EQ(daysBefore({first}, march(11) + 61), std::pair(0, 0));
    // The child's card of 20 April lies less than 60 days from both neighbours, but it must not
    // serve as a bridge between the illnesses of March and 30 May.
    EXPECT_EQ(daysBefore({first, child}, on(2024, 5, 30)), std::pair(0, 0)) << "a child's illness joins none";
    // Letter B cuts off the earlier days as soon as one day lies between, here 11 March. Without a
    // gap they still count, and letter D does not cut them off at all.
    EXPECT_EQ(daysBefore({first}, march(12), SicknessLetter::B), std::pair(0, 0))
        << "pregnancy after a break";
    EXPECT_EQ(daysBefore({first}, march(11), SicknessLetter::B), std::pair(10, 10));
    EXPECT_EQ(daysBefore({first}, march(12), SicknessLetter::D), std::pair(10, 10));

    CountedCard numbered = first;
    numbered.NR_OKRESU = 2;
    EXPECT_EQ(daysBefore({numbered}, march(12)), std::pair(0, 0)) << "of another benefit period";
}

TEST(BenefitDaysRules, TheInsurerPaysOnAfterNewYearWhenTheFirmsDaysHadRunOut) {
    // A card that the insurer has paid. The cases below differ mostly in who paid the cards of the
    // year before, since that decides who pays for the present one.
    const auto insured = [](TDateTime from, TDateTime to) {
        return ill(from, to, BenefitAbsence::sickness, BenefitKind::sickness80);
    };
    const CountedCard now = ill(march(1), march(5)), inMarch = ill(on(2023, 3, 1), on(2023, 3, 10)),
                      december = ill(on(2023, 12, 21), on(2023, 12, 31)),
                      january = insured(on(2024, 1, 1), march(1) - 1);
    // The card in question starts on 1 March 2024 and follows an insurer's card that reaches back
    // to 1 January. The answer is yes if the insurer was already paying on 31 December, or had
    // paid in the old year after the firm's first days. Unpaid cards do not count for this, nor
    // does an insurer's card at the very start of the old year with the firm's days after it. A
    // single healthy day, 31 December in the last case, breaks the chain.
    const struct {
        const char *why;
        std::vector<CountedCard> earlier;
        bool isInsurers;
    } cases[] = {
        {"the firm has paid until then", {inMarch, december, january}, false},
        {"the insurer has", {inMarch, insured(on(2023, 12, 21), on(2023, 12, 31)), january}, true},
        {"a late note in May has moved the firm's days",
         {inMarch, insured(on(2023, 5, 2), on(2023, 5, 2)), december, january},
         true},
        {"nobody has paid a note in May for unpaid leave",
         {inMarch, ill(on(2023, 5, 2), on(2023, 5, 2), BenefitAbsence::sickness, BenefitKind::unpaid),
          december, january},
         false},
        {"nor one until New Year",
         {inMarch, ill(on(2023, 12, 21), on(2023, 12, 31), BenefitAbsence::sickness, BenefitKind::unpaid),
          january},
         false},
        {"another illness had gone on since the year before",
         {insured(on(2023, 1, 1), on(2023, 1, 9)), inMarch, december, january},
         false},
        {"he was well meanwhile", {insured(on(2023, 12, 21), on(2023, 12, 30)), january}, false},
    };
    for (const auto &[why, earlier, isInsurers] : cases)
        EXPECT_EQ(isInsurersSinceLastYear(earlier, now), isInsurers) << why;
}

TEST(BenefitDaysRules, TheEmployerPaysForSoManyDays) {
    // The cases sit on the dates where the limit changes: 35 days until the end of 2002, then 33,
    // and from 1 February 2009 only 14 for older employees. Age 51 already has the 14 days and age
    // 50 does not yet. The flag brings 33 back even at 55.
    const struct {
        TDateTime start;
        int age;
        bool longerForAll;
        int days;
    } cases[] = {{on(2002, 12, 31), 55, false, 35}, {on(2003, 1, 1), 55, false, 33},
                 {on(2009, 1, 31), 60, false, 33},  {on(2009, 2, 1), 51, false, 14},
                 {on(2015, 1, 1), 55, true, 33},    {on(2024, 1, 1), 50, false, 33}};
    for (const auto &[start, age, longerForAll, days] : cases)
        EXPECT_EQ(employerPaidDays(start, age, longerForAll), days) << start << " " << age;
}

TEST(BenefitDaysRules, ACardContinuesTheLastOne) {
    // Cards that adjoin each other may still differ in kind, so the three answers are checked
    // together. The first gap rule goes by date: from 31 January to 1 April is too long in 2022
    // but was short enough in 2021, while 2 January to 28 February passes in 2022 because the
    // months follow each other.
    const struct {
        const char *name;
        TDateTime last, start;
        int kind;
        Continuity expected;
    } cases[] = {
        {"the next day", on(2022, 1, 31), on(2022, 2, 1), 8, {true, true, true}},
        {"the next month", on(2022, 1, 2), on(2022, 2, 28), 0, {true, false, false}},
        {"over New Year", on(2022, 12, 5), on(2023, 1, 31), 0, {true, false, false}},
        {"too late since 2022", on(2022, 1, 31), on(2022, 4, 1), 0, {}},
        {"soon enough before", on(2021, 1, 31), on(2021, 4, 1), 0, {true, false, false}},
        {"without entitlement", on(2024, 1, 31), on(2024, 2, 1), 0, {true, true, true}},
        {"another kind before 2004", on(2004, 3, 10), on(2004, 3, 11), 5, {false, false, true}},
        {"the same kind", on(2004, 3, 10), on(2004, 3, 11), 0, {true, true, true}},
    };
    for (const auto &[name, last, start, kind, expected] : cases)
        EXPECT_EQ(continuityOf(start, kind, illUntil(last), last), expected) << name;
    EXPECT_EQ(continuityOf(march(1), 0, {}, 99999), Continuity()) << "no card yet";
    // In the table the fourth argument equals the end of the last card. Here it is earlier, 10
    // January against 20 February, and Ciagly3Mies is false although the card itself ended only
    // nine days before.
    EXPECT_FALSE(continuityOf(on(2005, 3, 1), 0, illUntil(on(2005, 2, 20)), on(2005, 1, 10)).Ciagly3Mies);
}

// --- Kinds of benefit

TEST(BenefitKinds, AnAbsenceEarnsItsBenefit) {
    // Three histories: one already on the insurer's benefit, one with 90 days of rehabilitation
    // used, and one for an employee over 50 whose illness has run since before 2022. Some are
    // changed between the checks, so the order of the lines below matters.
    BenefitHistory onBenefit = illUntil(march(10)), after90 = illUntil(march(1)),
                   over50 = illUntil(march(10));
    onBenefit.LastRIP_ZASILKU = BenefitKind::sickness80;
    after90.DniRehabilit = 90;
    over50.Prac50 = true;
    over50.CiaglyDateOd = on(2021, 12, 1);
    const TDateTime next = march(11);
    const auto first = [](int kind, TDateTime start, const BenefitHistory &before) {
        return RIPFromRN(kind, start, start, before);
    };
    // The insurer goes on paying if the new card adjoins the last one. With 11 March free, the
    // same illness falls back to the employer's sick pay.
    EXPECT_EQ(first(BenefitAbsence::sickness, next, onBenefit), BenefitKind::sickness80);
    EXPECT_EQ(first(BenefitAbsence::sickness, march(12), onBenefit), BenefitKind::sickPay80);
    EXPECT_EQ(first(BenefitAbsence::sickness100, next, onBenefit), BenefitKind::sickness100);
    EXPECT_EQ(first(BenefitAbsence::hospital, next, onBenefit), BenefitKind::sickness80);
    // Hospital earned less before 2022: the same history moved to March 2021 gives 70 instead of
    // 80.
    onBenefit.LastDateDo = on(2021, 3, 10);
    EXPECT_EQ(first(BenefitAbsence::hospital, on(2021, 3, 11), onBenefit), BenefitKind::sickness70);
    EXPECT_EQ(first(BenefitAbsence::accident, next, illUntil(march(1))), BenefitKind::accident);
    EXPECT_EQ(first(BenefitAbsence::accident, next, {}), BenefitKind::sickPay80) << "no contract";
    EXPECT_EQ(first(BenefitAbsence::rehabilitation, next, illUntil(march(1))), BenefitKind::rehabilitation90);
    // After 90 days RIPFromRN lowers rehabilitation to 75, while RIPFromRNZas keeps 90 for the
    // same history. The two functions are not interchangeable for this kind.
    EXPECT_EQ(first(BenefitAbsence::rehabilitation, next, after90), BenefitKind::rehabilitation75);
    EXPECT_EQ(RIPFromRNZas(BenefitAbsence::rehabilitation, next, after90), BenefitKind::rehabilitation90);
    EXPECT_EQ(RIPFromRNZas(BenefitAbsence::hospital, next, over50), BenefitKind::sickness80);
    // An illness from before 2022 keeps the old hospital rule while it lasts. With 33 days used
    // the rate falls to 70, but a card from 12 March no longer adjoins and is judged by the newer
    // rule.
    over50.DniWynSzpChor = 33;
    EXPECT_EQ(RIPFromRNZas(BenefitAbsence::hospital, next, over50), BenefitKind::sickness70);
    EXPECT_EQ(RIPFromRNZas(BenefitAbsence::hospital, march(12), over50), BenefitKind::sickness80)
        << "the illness of before 2022 is over";
    EXPECT_EQ(RIPFromRNZas(BenefitAbsence::hospital, next, {}), BenefitKind::sickness80) << "since 2022";

    // Pairs of absence and benefit for which both functions agree and no history is needed.
    // Several absences share a benefit, as 5 and 21 share 8, so the mapping cannot be reversed.
    // The code 99 has no benefit of its own and gives 0.
    const int others[][2] = {{4, 7},   {5, 8},   {21, 8},  {6, 9},   {7, 10},  {11, 10},
                             {16, 10}, {19, 10}, {9, 12},  {12, 12}, {10, 14}, {13, 16},
                             {15, 16}, {17, 16}, {14, 15}, {18, 17}, {20, 18}, {99, 0}};
    for (const auto &[kind, benefit] : others) {
        EXPECT_EQ(first(kind, next, {}), benefit) << kind;
        EXPECT_EQ(RIPFromRNZas(kind, next, {}), benefit) << kind;
    }
    EXPECT_TRUE(SameRN(BenefitAbsence::childCare, BenefitAbsence::withoutEntitlement, next));
    EXPECT_FALSE(SameRN(BenefitAbsence::withoutEntitlement, BenefitAbsence::sickness, next));
    EXPECT_TRUE(SameRN(BenefitAbsence::hospital, BenefitAbsence::sickness, on(2004, 6, 30)));
    EXPECT_FALSE(SameRN(BenefitAbsence::abroad, BenefitAbsence::abroad, on(2004, 6, 30)));
}

// --- Amounts

TEST(BenefitAmounts, ADayOfBenefitAndItsReduction) {
    // The employee's own percentage counts only where it is above that of the benefit: 70 leaves
    // 80 as it is, 90 replaces it. Abroad stays at 0 whatever the percentage.
    EXPECT_EQ(benefitPercent(BenefitKind::sickPay80, 70), 80);
    EXPECT_EQ(benefitPercent(BenefitKind::sickPay80, 90), 90);
    EXPECT_EQ(benefitPercent(BenefitKind::abroad, 90), 0);
    // A day is a thirtieth of the base: 3000 / 30 = 100, and 80% of that is 80. An index of 110
    // raises it to 88, and an index of 0 means no adjustment, not a benefit of nothing.
    EXPECT_EQ(dailyBenefit(zl(3000), 0, 80), zl(80));
    EXPECT_EQ(dailyBenefit(zl(3000), 110, 80), zl(88));

    // Received by 8 March the note is in time. After that the lost days run from 8 March to the
    // day of receipt, so 12 March costs 8 to 12, five days. They end sooner with the last paid
    // day: 10 March leaves three days and 5 March none.
    SickNoteWay note{.issued = march(1),
                     .received = march(12),
                     .incapacityFrom = march(1),
                     .cardFrom = march(1),
                     .lastPaidDay = march(20)};
    EXPECT_EQ(lateDays(note), 5);
    // A late day loses a quarter of its benefit: 5 x 80 x 25% = 100, so 20 days give 1600 - 100 =
    // 1500.
    EXPECT_EQ(grossBenefit(zl(80), 20, 5), zl(1500));
    EXPECT_EQ(lateReduction(zl(80), 5), zl(100));
    note.lastPaidDay = march(10); // the employment ended
    EXPECT_EQ(lateDays(note), 3);
    note.lastPaidDay = march(5);
    EXPECT_EQ(lateDays(note), 0);
    note.received = march(8);
    note.lastPaidDay = march(20);
    EXPECT_EQ(lateDays(note), 0) << "just in time";
    // The days are counted on this card alone. The grace ended before it began on 15 March, so 15
    // to 20 March are late, six days.
    note = {.issued = march(1),
            .received = march(20),
            .incapacityFrom = march(1),
            .cardFrom = march(15),
            .lastPaidDay = march(31)};
    EXPECT_EQ(lateDays(note), 6) << "the grace ran out on an earlier card";
}

TEST(BenefitAmounts, TaxFollowsTheYearAndTheBracket) {
    // The advance is optional; -1 stands for an empty result, which no tax could be mistaken for.
    // The first rate is worked out from the start date and passed on, as a caller would do it.
    const auto advance = [](TDateTime start, double gross, int bracket, bool average = false) {
        const auto tax =
            taxAdvance(start, BenefitAbsence::sickness, zl(gross), firstTaxRate(start, average), bracket);
        return tax ? tax->toDouble() : -1;
    };
    const TDateTime in2020 = on(2020, 5, 1), late2019 = on(2019, 10, 1), early2019 = on(2019, 9, 30);
    EXPECT_EQ(assessedTax(in2020, BenefitAbsence::sickness, zl(1000.40), 0.17), zl(170));
    // The base is rounded before the rate is applied: 17% of 1003 is 170.51 and gives 171, whereas
    // 17% of 1002.60 is 170.44 and would give 170.
    EXPECT_EQ(assessedTax(in2020, BenefitAbsence::sickness, zl(1002.60), 0.17), zl(171)) << "of whole units";
    EXPECT_EQ(assessedTax(in2020, BenefitAbsence::abroad, zl(1000), 0.17), Money());
    // Up to the end of 2008 the rate passed in is not used: the tax is 190 on 1000, although 0.17
    // was given.
    EXPECT_EQ(assessedTax(on(2008, 12, 31), BenefitAbsence::sickness, zl(1000), 0.17), zl(190));
    EXPECT_EQ(advance(in2020, 1000.40, 0), 170);
    EXPECT_EQ(advance(in2020, 1000, 2), 320);
    // With an unknown bracket, -1, the first rate is taken in 2020, but for 30 September 2019
    // there is no result at all. The average rate matters in late 2019 and changes nothing in
    // 2020.
    EXPECT_EQ(advance(in2020, 1000, -1), 170);
    EXPECT_EQ(advance(late2019, 1000, 0, true), 178);
    EXPECT_EQ(advance(in2020, 1000, 0, true), 170);
    EXPECT_EQ(advance(early2019, 1000, 1), 180);
    EXPECT_EQ(advance(early2019, 1000, -1), -1) << "nothing is known";
    EXPECT_EQ(advance(on(2008, 1, 1), 1000, 3), 400);
}

TEST(BenefitAmounts, MaternityIsRaisedToTheLeast) {
    MaternityMonth month{.least = zl(2000), .days = 30, .daysOfMonth = 30, .net = zl(1500), .relief = zl(46)};
    // What is missing to the least amount after net pay and relief: 2000 - 1500 - 46 = 454. For 15
    // of 30 days the least is 1000, which 1500 already exceeds, and the result is zero rather than
    // negative.
    EXPECT_EQ(maternityTopUp(month), zl(454));
    month.days = 15;
    month.relief = {};
    EXPECT_EQ(maternityTopUp(month), Money()) << "half a month is due half of it";
}

// --- Splitting

TEST(CardSplit, MonthsAndTheEmployersDaysCutACard) {
    const auto january = [](int day) { return on(2024, 1, day); };
    const auto february = [](int day) { return on(2024, 2, day); };
    // Histories with 30, 20 and 33 of the 33 days used. The cases hold references to them, so they
    // must outlive the table.
    const BenefitHistory none = illUntil(0), after30 = illUntil(on(2023, 12, 1), 30),
                         after20 = illUntil(on(2023, 12, 1), 20), after33 = illUntil(on(2023, 12, 1), 33);
    // A card is cut at the end of a month and where the employer's days run out. With 20 days
    // used, 25 to 31 January takes 7 and 1 to 6 February the last 6, so benefit 3 begins on 7
    // February. The warning about the month comes first even if the other cut is earlier. Days
    // that ran out before the card, or run out exactly on its last day, cause no cut and no
    // warning about the limit.
    const struct {
        const char *name;
        TDateTime from, to;
        const BenefitHistory &before;
        std::vector<QString> pieces;
        QStringList warnings;
    } cases[] = {
        {"one month", january(1), january(31), none, {u"1.1-31.1/0"_s}, {}},
        {"two months", january(20), february(10), none, {u"20.1-31.1/0"_s, u"1.2-10.2/0"_s}, {monthEnd}},
        {"the limit", march(1), march(10), after30, {u"1.3-3.3/0"_s, u"4.3-10.3/3"_s}, {employersEnd}},
        {"both, in the first month",
         january(25),
         february(10),
         after30,
         {u"25.1-27.1/0"_s, u"28.1-31.1/3"_s, u"1.2-10.2/3"_s},
         {monthEnd, employersEnd}},
        {"both, in the second month",
         january(25),
         february(20),
         after20,
         {u"25.1-31.1/0"_s, u"1.2-6.2/0"_s, u"7.2-20.2/3"_s},
         {monthEnd, employersEnd}},
        {"used up before", january(25), february(1), after33, {u"25.1-31.1/3"_s, u"1.2-1.2/3"_s}, {monthEnd}},
        {"used up with the card", march(1), march(3), after30, {u"1.3-3.3/0"_s}, {}},
    };
    for (const auto &[name, from, to, before, pieces, warnings] : cases) {
        const Split cut = split(from, to, before);
        EXPECT_EQ(cut.pieces, pieces) << name;
        EXPECT_EQ(cut.warnings, warnings) << name;
    }
}

TEST(CardSplit, LimitsEndABenefit) {
    // Builds a history from pairs of a member and its value. It ends on 29 February with the
    // employer's 33 days used, so a card from 1 March adjoins it and is the insurer's from its
    // first day.
    const auto after = [](auto... counters) {
        BenefitHistory before = illUntil(on(2024, 2, 29), 33);
        ((before.*counters.first = counters.second), ...);
        return before;
    };
    using H = BenefitHistory;
    const auto day = [](int last) { return u"1.3-%1.3/"_s.arg(last); };
    // The remaining days decide the last day: 180 of 182 leaves 2, 262 of 270 leaves 8, 58 of 60
    // leaves 2. Letter B takes the card out of the limit of 182 days. In the last case the 14 days
    // for other relatives were already used, which only warns, while 40 + 14 = 54 days of care in
    // all leave 6 and end the card on 6 March.
    const struct {
        const char *name;
        BenefitHistory before;
        int kind, lastDay, letter;
        QString piece;
        QStringList warnings;
    } cases[] = {
        {"182 days",
         after(std::pair(&H::DniCiagle182, 180)),
         0,
         10,
         0,
         day(2) + u'3',
         {endsAt(u"182 dni"_s)}},
        {"reached before",
         after(std::pair(&H::DniCiagle182, 183)),
         0,
         10,
         0,
         day(10) + u'3',
         {u": Przekroczony limit 182 dni."_s}},
        {"pregnancy has the longer limit",
         after(std::pair(&H::DniCiagle182, 180)),
         1,
         10,
         SicknessLetter::B,
         day(10) + u'4',
         {}},
        {"pregnancy",
         after(std::pair(&H::DniCiagle270, 262)),
         1,
         20,
         SicknessLetter::B,
         day(8) + u'4',
         {endsAt(u"270 dni"_s)}},
        {"a child",
         after(std::pair(&H::DniOpieki, 58)),
         5,
         5,
         0,
         day(2) + u'8',
         {endsAt(u"60 dni opieki nad chorym dzieckiem"_s)}},
        {"others, and care in all",
         after(std::pair(&H::DniOpieki, 40), std::pair(&H::DniOpiekiInne, 14)),
         6,
         10,
         0,
         day(6) + u'9',
         {u": Przekroczony limit 14 dni opieki nad innymi członkami rodziny."_s, endsAt(u"60 dni opieki"_s)}},
    };
    for (const auto &[name, before, kind, lastDay, letter, piece, warnings] : cases) {
        const Split cut = split(march(1), march(lastDay), before, kind, letter);
        EXPECT_EQ(cut.pieces, std::vector{piece}) << name;
        EXPECT_EQ(cut.warnings, warnings) << name;
    }

    // Since 2022 hospital is paid like any illness.
    BenefitHistory after50 = after(std::pair(&H::DniWynSzpChor, 30), std::pair(&H::Prac50, true));
    EXPECT_THAT(split(march(1), march(10), after50, BenefitAbsence::hospital).pieces,
                ElementsAre(u"1.3-10.3/3"_s));
    // Moved to 2021 so that the card still adjoins. Of the 33 hospital days 30 are used, so it
    // ends after 3 March, and the other days are dropped rather than paid at a lower rate.
    after50.LastDateDo = on(2021, 2, 28);
    const Split in2021 = split(on(2021, 3, 1), on(2021, 3, 10), after50, BenefitAbsence::hospital);
    EXPECT_THAT(in2021.pieces, ElementsAre(u"1.3-3.3/3"_s));
    EXPECT_THAT(in2021.warnings,
                ElementsAre(endsAt(
                    u"33 dni zasiłku chorobowego 80% za pobyt w szpitalu dla pracownika powyżej 50 lat"_s)));

    // The days of a card's first part count once towards the limit of its second.
    const Split twoMonths = split(on(2024, 3, 22), on(2024, 4, 20), after(std::pair(&H::DniCiagle182, 160)));
    EXPECT_THAT(twoMonths.pieces, ElementsAre(u"22.3-31.3/3"_s, u"1.4-12.4/3"_s));
    EXPECT_THAT(split(on(2024, 3, 22), on(2024, 4, 20), after(std::pair(&H::DniCiagle182, 182))).pieces,
                ElementsAre(u"22.3-31.3/3"_s))
        << "what follows a limit that is just reached is lost";
}

TEST(CardSplit, RehabilitationEarnsLessAfter90Days) {
    // Days up to the 90th get benefit 6 and later ones benefit 13, and no day is lost. This cut
    // combines with the end of the month: 85 days before give three pieces, but with 80 the 90th
    // day is 31 March, both cuts coincide and two remain.
    const auto pieces = [](TDateTime from, TDateTime to, int daysBefore) {
        BenefitHistory before = illUntil(from - 1, 33);
        before.DniRehabilit = daysBefore;
        return split(from, to, before, BenefitAbsence::rehabilitation).pieces;
    };
    EXPECT_THAT(pieces(march(1), march(20), 80), ElementsAre(u"1.3-10.3/6"_s, u"11.3-20.3/13"_s));
    EXPECT_THAT(pieces(march(1), march(20), 90), ElementsAre(u"1.3-20.3/13"_s));
    EXPECT_THAT(pieces(march(22), on(2024, 4, 20), 85),
                ElementsAre(u"22.3-26.3/6"_s, u"27.3-31.3/13"_s, u"1.4-20.4/13"_s));
    EXPECT_THAT(pieces(march(22), on(2024, 4, 20), 80), ElementsAre(u"22.3-31.3/6"_s, u"1.4-20.4/13"_s));
    EXPECT_THAT(pieces(march(22), on(2024, 4, 20), 70),
                ElementsAre(u"22.3-31.3/6"_s, u"1.4-10.4/6"_s, u"11.4-20.4/13"_s));
}

TEST(CardSplit, LongIncapacityIsToldOfAndAdjusted) {
    BenefitHistory before = illUntil(on(2024, 2, 29), 33);
    before.DniCiagle30 = 40;
    before.DniCiagle120 = 195;
    SplitOptions options{.tellsOf30Days = true, .tellsOf200Days = true};
    // Five days after 195 reach 200 exactly, and that is enough for the warning. The card from 2
    // March has four days and does not adjoin the 40 days before, so neither warning appears.
    EXPECT_THAT(split(march(1), march(5), before, 0, 0, options).warnings,
                ElementsAre(u": Przekroczony limit 30 dni."_s, u": Przekroczony limit 200 dni."_s));
    EXPECT_THAT(split(march(2), march(5), before, 0, 0, options).warnings, IsEmpty())
        << "a day's gap, 199 days";

    // A benefit has the index of the quarter in which it begins, as far as that is known.
    const auto indexes = [&before](double entered, double ofFirstQuarter) {
        const SplitCard cut = splitCard(
            {.OKRES_OD = march(20), .OKRES_DO = on(2024, 4, 5), .R_NIEOB = 3, .WSP_WALOR = entered}, before,
            {.adjustmentIndex = [=](TDateTime day) { return day < on(2024, 4, 1) ? ofFirstQuarter : 107; }});
        EXPECT_EQ(cut.warnings.last().contains(u"Zwolnienie zostanie zwaloryzowane"),
                  cut.pieces.front().WSP_WALOR > 100); // else nothing is raised
        return std::pair(cut.pieces.front().WSP_WALOR, cut.pieces.back().WSP_WALOR);
    };
    // The April piece keeps 104.5 and does not take the 107 of its own quarter, since the benefit
    // began in March. An index below 100 is stored but not announced, one entered on the card
    // comes before the table's, and the last card's 103 is carried on instead of a new one.
    EXPECT_EQ(indexes(0, 104.5), std::pair(104.5, 104.5));
    EXPECT_EQ(indexes(0, 97.87), std::pair(97.87, 97.87));
    EXPECT_EQ(indexes(0, 0), std::pair(0.0, 0.0));
    EXPECT_EQ(indexes(106, 0), std::pair(106.0, 106.0));
    before.LastWSP_WALOR = 103;
    EXPECT_EQ(indexes(0, 104.5), std::pair(103.0, 103.0));
}

TEST(CardSplit, OldSicknessWasPaidInFullFromThe91stDay) {
    // The 82 days are those from 20 October to 9 January, both included. Eight more, 10 to 17
    // January, complete 90, and benefit 4 starts on 18 January. With 90 already counted the card
    // is not cut at all.
    BenefitHistory before = illUntil(on(2005, 1, 9), 33);
    before.CiaglyFakt = true;
    before.LastChor80Date = on(2004, 10, 20);
    before.DniCiagleChor80 = 82;
    EXPECT_THAT(split(on(2005, 1, 10), on(2005, 1, 31), before).pieces,
                ElementsAre(u"10.1-17.1/3"_s, u"18.1-31.1/4"_s));
    before.DniCiagleChor80 = 90;
    EXPECT_THAT(split(on(2005, 1, 10), on(2005, 1, 31), before).pieces, ElementsAre(u"10.1-31.1/4"_s));
}

// --- What hangs on a card

TEST(BenefitDaysRules, AnExaminationIsDueAfter30Days) {
    const CountedCard latest = ill(march(1), march(20)), before = ill(on(2024, 2, 10), on(2024, 2, 29)),
                      older = ill(on(2024, 1, 1), on(2024, 2, 9));
    // The cards are given from the latest backwards, and adding stops once more than 30 days are
    // found: 20 + 20 = 40, without the 40 days of the oldest card. Without the middle card there
    // is a gap and only 20 remain.
    EXPECT_EQ(daysAwayAtOnce({{latest, before, older}}, latest), 40) << "enough is known";
    EXPECT_EQ(daysAwayAtOnce({{latest, older}}, latest), 20);
    // A maternity card does not take the adjoining illness of February into its count.
    EXPECT_EQ(daysAwayAtOnce({{latest, before}}, ill(march(1), march(20), BenefitAbsence::maternity)), 20);
    EXPECT_EQ(daysAwayAtOnce({}, latest), 0);
}

TEST(BaseRowsText, AFractionOfFullTimeMayBeWrittenAsOne) {
    EXPECT_EQ(readFraction(u"3/4"_s), 0.75);
    EXPECT_EQ(readFraction(u"1"_s), 1);
    // Text that is no number, a zero divisor and a missing part all give an empty result, so a
    // caller can tell them from a real fraction.
    for (const QString &wrong : {u"a/b"_s, u"1/0"_s, u""_s, u"1/"_s})
        EXPECT_EQ(readFraction(wrong), std::nullopt) << wrong.toStdString();
}

// What the monthly and the yearly information for the insured are made of.

#include "documents/zus_information/form_blocks.h"
#include "documents/zus_information/form_grid.h"
#include "documents/zus_information/income_of_other_years.h"
#include "documents/zus_information/insurance_title.h"
#include "documents/zus_information/teaching_periods.h"
#include "main/data.h"
#include "main/data_file.h"
#include "main/firms/current_firm.h"
#include "personnel/contracts/pay_items.h"
#include "personnel/under_contract.h"
#include "tables/editing.h"

using namespace Qt::StringLiterals;

// GoogleTest finds this through the namespace of its argument, so it can't move into the unnamed
// one below. It prints days without month or year, such as "1 to 9: 100", which is enough while
// the periods compared lie in January 2024.
void PrintTo(const TRMUAOkresyPracNauczycRec &period, std::ostream *out) {
    *out << decodeDate(period.OdDaty).day << " to " << decodeDate(period.DoDaty).day << ": "
         << period.WymiarLicz.toStdString();
}

namespace {

// The first four digits give the title, the fifth the right to a pension and the sixth the
// disability.
TEST(InsuranceTitle, IsReadDigitByDigit) {
    const QString noPension = u"osoba, która nie ma ustalonego prawa do emerytury lub renty"_s,
                  noDisability = u"osoba nieposiadająca orzeczenia o niepełnosprawności lub osoba, która "
                                 "posiada orzeczenie i nie przedłożyła go płatnikowi składek"_s;
    const QString employee = u"pracownik podlegający ubezpieczeniom społecznym i ubezpieczeniu zdrowotnemu"_s;
    // In 01101 the title is 0110 and the 1 adds the pension. In 01109 the fifth digit has no text,
    // but the separator before it stays. An unknown title, or a code shorter than four digits,
    // gives an empty text.
    const std::pair<QString, QString> cases[] = {
        {u"121100"_s, u"osoba przebywająca na urlopie wychowawczym, "_s + noPension + u", "_s + noDisability},
        {u"1240"_s, u"osoba pobierająca zasiłek macierzyński,"_s},
        {u"01109"_s, employee + u", "_s},
        {u"01101"_s, employee + u", osoba, która ma ustalone prawo do emerytury"_s},
        {u"999900"_s, {}},
        {u"011"_s, {}},
        {{}, {}},
    };
    for (const auto &[code, text] : cases)
        EXPECT_EQ(RMUARozkodujTytul(code).toStdString(), text.toStdString()) << code.toStdString();
    // Whoever adds or removes a title in the data file has to change this number as well.
    EXPECT_EQ(rowsOfDataFile(u"zus_titles.tsv"_s).size(), 107);
}

// The 100 and 50 of the same year and kind make one entry of 150, while kind F gets its own. A
// year of 0 or an amount of 0 adds no entry, so two remain, in the order they first came.
TEST(IncomeOfOtherYears, IsSummedByYearAndKind) {
    TRMUAPrzychodyArr list;
    const auto add = [&](int year, PrzychodTyp kind, int amount) {
        DodajPrzychod(list, year, kind, Money::fromInteger(amount));
    };
    add(2023, PrzychodTyp::E, 100);
    add(2023, PrzychodTyp::F, 1);
    add(2023, PrzychodTyp::E, 50);
    add(0, PrzychodTyp::E, 7);
    add(2022, PrzychodTyp::E, 0);
    ASSERT_EQ(list.size(), 2);
    EXPECT_EQ(list[0].Suma, Money::fromInteger(150));
    EXPECT_EQ(list[1].Typ, PrzychodTyp::F);
}

// --- Teachers

TDateTime january(int day) { return encodeDate(2024, 1, day); }

TRMUAOkresyPracNauczycRec taught(int from, int to, const QString &load = u"100"_s) {
    return {january(from), january(to), load, u"100"_s};
}

TEST(TeachingPeriods, LoadIsAWholePercentage) {
    // In binary floating point 29 / 100 * 100 comes out just below 29, so cutting off the fraction
    // would give 28. A denominator of 0 gives a load of 0.
    const struct {
        double numerator, denominator;
        QString load;
    } cases[] = {{1, 2, u"50"_s}, {1, 3, u"33"_s}, {29, 100, u"29"_s}, {4, 4, u"100"_s}, {4, 0, u"0"_s}};
    for (const auto &each : cases)
        EXPECT_EQ(teachingLoad(each.numerator, each.denominator), each.load) << each.numerator;
}

// A period that starts the day after another one of the same load extends it, even if a different
// entry was added in between: 1-5 grows by 6-8 and 9 to 1-9. The days 11-31 follow 3-10 directly
// but differ in load, so they stand alone, and their repetition adds nothing.
TEST(TeachingPeriods, LengthenTheOneThatTheyContinue) {
    TRMUAOkresyPracNauczycArr list;
    for (const auto &period :
         {taught(1, 5), taught(3, 10, u"50"_s), taught(6, 8), taught(9, 9), taught(11, 31), taught(11, 31)})
        DodajOkresNauczyciela(list, period);
    EXPECT_THAT(list, testing::ElementsAre(taught(1, 9), taught(3, 10, u"50"_s), taught(11, 31)));
}

TEST(TeachingPeriods, AreCutByAbsences) {
    const WholeDays sick = {january(5), january(9)}, sickAgain = {january(10), january(12)},
                    sinceLastYear = {encodeDate(2023, 12, 20), january(2)}, whole = {january(1), MAX_DATE};
    const TRMUAOkresyPracNauczycArr month = {taught(1, 31)};
    using testing::ElementsAre;
    EXPECT_EQ(withoutAbsences(month, {}), month);
    EXPECT_THAT(withoutAbsences(month, std::array{sick}), ElementsAre(taught(1, 4), taught(10, 31)));
    // The absences needn't be in order. The one from last year takes 1 and 2 January, and 5-9 and
    // 10-12 meet without a day between them, so 3-4 and 13-31 are left.
    EXPECT_THAT(withoutAbsences(month, std::array{sick, sinceLastYear, sickAgain}),
                ElementsAre(taught(3, 4), taught(13, 31)));
    // An absence without an end reaches to MAX_DATE and leaves no period at all.
    EXPECT_THAT(withoutAbsences(month, std::array{whole}), testing::IsEmpty());
}

struct Teachers : UnderContract {
    static TRMUAOkresyPracNauczycArr taughtInJanuary() {
        return UstalOkresyPracyNauczycielskiej(january(1), january(31));
    }
};

TEST_F(Teachers, AtSchoolsTeachWhenTheyAreNotAbsent) {
    conclude(january(1), january(20));
    change(*PDM->UmPracaT, {{u"Etat_licznik", 1}, {u"Etat_mianownik", 2}});
    conclude(january(21));
    // Just the numerator is set, so the full load expected from the 21st relies on this contract
    // having a denominator of 2 already.
    change(*PDM->UmPracaT, {{u"Etat_licznik", 2}});
    change(*PDM->ZatrT, {{u"Grupa_zawodowa", int(SchoolStaff::teachers)}});
    // Being a teacher isn't enough: periods appear once the unit is a school too.
    EXPECT_THAT(taughtInJanuary(), testing::IsEmpty());
    change(*DM->FirmT, {{u"Rodzaj_jednostki", int(UnitKind::school)}});
    EXPECT_THAT(taughtInJanuary(), testing::ElementsAre(taught(1, 20, u"50"_s), taught(21, 31)));

    // Writes straight into the table of absences for the current employee.
    const auto absent = [](int from, int to, bool isCancelled) {
        insertInto(u"OkresHis"_s,
                   {{u"X_IHistoria"_s, PDM->ZatrT[u"X_I"].AsInteger()},
                    {u"Od"_s, Variant::dateTime(january(from))},
                    {u"Do"_s, Variant::dateTime(january(to))},
                    {u"Status"_s, 0},
                    {u"Anuluj"_s, isCancelled}},
                   false);
    };
    // The absence of 5-9 splits the half-time period, and both parts keep their load of 50. The
    // cancelled one of 25-31 takes nothing away.
    absent(5, 9, false);
    absent(25, 31, true);
    EXPECT_THAT(taughtInJanuary(),
                testing::ElementsAre(taught(1, 4, u"50"_s), taught(10, 20, u"50"_s), taught(21, 31)));
    // Overlaps the absence already entered, which must not matter.
    absent(1, 31, false);
    EXPECT_THAT(taughtInJanuary(), testing::IsEmpty());
}

// --- The form

TEST(ZusForm, BoxPlacesItsValue) {
    // Alignment letters are trimmed before they are read, and an unknown one such as X leaves the
    // cell without an alignment. A negative gap becomes a height of 0.
    EXPECT_TRUE(RMUAPole(u"x"_s, u" c ", u"t", false).contains(u"align=center valign=top style="));
    EXPECT_TRUE(RMUAPole(u"x"_s, u"X").contains(u"<td style="));
    EXPECT_TRUE(RMUAPole(u"x"_s).contains(u">#AON#x#AOF#<"));
    EXPECT_TRUE(RMUAOdstep(-3).contains(u"height=0"));
}

TEST(ZusForm, RowsTellWhatTheyKnow) {
    // The amount has a no-break space between the thousands, so a plain space in the expected text
    // wouldn't match.
    const QString benefit =
        RMUAWierszSwiadczenia(u"331"_s, 5, Money::fromInteger(1200), january(5), january(9));
    for (const QString &part :
         {u"2024-01-05 - 2024-01-09"_s, u"Wynagrodzenie za czas niezdolności do pracy"_s, u"#AON#331#AOF#"_s,
          u"1\u00A0200,00"_s})
        EXPECT_TRUE(benefit.contains(part)) << part.toStdString();
    EXPECT_NO_THROW(RMUAWierszSwiadczenia({}, 1, {}, january(1), january(1))); // a benefit without a code

    EXPECT_TRUE(RMUAWierszPrzychodu(2023, Money::fromInteger(1)).contains(u"2023"));
    // Income without a year still gets a row, but without the words that announce one.
    EXPECT_FALSE(RMUAWierszPrzychodu(0, Money::fromInteger(1)).contains(u"Przychód za rok"));
}

} // namespace

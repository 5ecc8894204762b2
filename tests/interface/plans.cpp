/*
 * Plays a host program that fills a monthly work schedule and a leave plan for one employee, then
 * checks what is returned, stored and printed. The fixture posts the employee and her contract and
 * keeps two keys, which addPlan copies onto a plan's row. GetGrafik or GetGrafikPlanUrlopowy loads
 * a month before its days are set, and SetGrafik or ZapiszGrafikPlanUrlopowy stores them
 * afterwards.
 */
#include "interface/printed_page.h"
#include "interface/table_host.h"

using namespace Qt::StringLiterals;
using testing::AllOf;
using testing::HasSubstr;

namespace {

// Anna Nowak was hired full time on 1 January 2020.
class HostWhoPlans : public HostAtWork {
protected:
    void SetUp() override {
        HostAtWork::SetUp();
        const int employees = OpenTable(u"PRACOWNICY", false), contracts = OpenTable(u"UMOWY O PRACĘ", false);
        ASSERT_TRUE(succeeded(TableInsert(employees) &&
                              SetTableFieldAsString(employees, u"Nazwisko", u"Nowak") &&
                              SetTableFieldAsString(employees, u"Imie", u"Anna") && TablePost(employees)));
        // UmPracaBeforeInsert has to succeed first: the && chain stops at a failure and the
        // contract is then not inserted.
        ASSERT_TRUE(succeeded(UmPracaBeforeInsert(0) && TableInsert(contracts) &&
                              SetTableFieldAsDate(contracts, u"Data_zawarcia_umowy", dateOf(2020, 1, 1)) &&
                              TablePost(contracts)));
        employee = GetTableFieldAsInteger(employees, u"X_I");
        // The fixture inserts no employment itself. It reads the key of the current one after the
        // employee and the contract are posted.
        employment = GetTableFieldAsInteger(OpenTable(u"AKTUALNE ZATRUDNIENIE", false), u"X_I");
    }

    // With her on it.
    void addPlan(const dadeve_char *plansName, const dadeve_char *rowsName, int month) const {
        // The plan is posted before its row, which gets the employee's two keys but no key of the
        // plan.
        const int plans = OpenTable(plansName, false), rows = OpenTable(rowsName, false);
        ASSERT_TRUE(succeeded(TableInsert(plans) && SetTableFieldAsInteger(plans, u"Rok", 2024) &&
                              SetTableFieldAsInteger(plans, u"Mc", month) && TablePost(plans)));
        ASSERT_TRUE(succeeded(TableInsert(rows) && SetTableFieldAsInteger(rows, u"X_I_Pracownik", employee) &&
                              SetTableFieldAsInteger(rows, u"X_I_Zatr", employment) && TablePost(rows)));
    }

    // Offered by the plan; gives the template's X_I. Times are hours.
    static int addPattern(const dadeve_char *name, double from, double to) {
        // Times are stored as fractions of a day: 6 to 14 gives GWE 0.25, GWY about 0.583 and NGP
        // 8 / 24, a third of a day.
        const int templates = OpenTable(u"SZABLON HARMONOGRAMU CZASU PRACY", false),
                  offered = OpenTable(u"HCP PLANÓW PRACY", false);
        EXPECT_TRUE(succeeded(TableInsert(templates) && SetTableFieldAsString(templates, u"NAZWA", name) &&
                              SetTableFieldAsDate(templates, u"GWE", from / 24) &&
                              SetTableFieldAsDate(templates, u"GWY", to / 24) &&
                              SetTableFieldAsDate(templates, u"NGP", (to - from) / 24) &&
                              TablePost(templates)));
        const int pattern = GetTableFieldAsInteger(templates, u"X_I");
        EXPECT_TRUE(succeeded(TableInsert(offered) && SetTableFieldAsInteger(offered, u"X_I_HCP", pattern) &&
                              TablePost(offered)));
        return pattern;
    }

    int employee = 0, employment = 0;
};

// First argument of GetGrafikPrac and SetGrafikPrac. Names without a number follow on, so
// hasOwnTimes is 13 and exitTime 24; a name put in between would shift them.
enum GridCode { pattern = 12, hasOwnTimes, cardDay = 21, entry = 23, exitTime };

} // namespace

TEST_F(HostWhoPlans, HeGivesAWeekItsPattern) {
    enum { nominal = 50, minutes = 2, wholeMonth = 32 };
    addPlan(u"PLANY PRACY", u"POZYCJE PLANÓW PRACY", 5);
    const int early = addPattern(u"Ranna", 6, 14);

    // Unlike the table functions, GetGrafik reports success with 0.
    ASSERT_EQ(GetGrafik(2024, 5, 0, 0, 0, 0), 0) << lastError().toStdString();
    // Day 32 lies past the end of the month and asks for its total: 20 working days of 8 hours are
    // 160 hours, or 9600 minutes. No day is filled yet, so the figure does not depend on the
    // pattern.
    EXPECT_EQ(GetGrafikPrac(nominal, 0, wholeMonth, minutes, nullptr), 9600);
    // Monday to Friday. The last argument, 1, is the pattern's place among those offered, not its
    // key.
    for (int day = 6; day <= 10; ++day)
        SetGrafikPrac(pattern, 0, day, 0, 1);
    SetGrafik();
    EXPECT_EQ(lastError(), QString());
    // Only filled days have rows, and they hold the template's X_I instead of the place that was
    // passed.
    const QStringList days =
        onCompany(u"SELECT Dzien, X_I_HCP, X_I_Pracownik, X_I_Zatr FROM GRAFIKPDZIEN ORDER BY Dzien"_s);
    ASSERT_EQ(days.size(), 5);
    EXPECT_EQ(days.front(), u"6|%1|%2|%3"_s.arg(early).arg(employee).arg(employment));
    EXPECT_EQ(days.back(), u"10|%1|%2|%3"_s.arg(early).arg(employee).arg(employment));

    // Loads the month afresh, so that the loop reads what was stored: 1 on the five days and 0 on
    // the others.
    ASSERT_EQ(GetGrafik(2024, 5, 0, 0, 0, 0), 0);
    for (int day = 1; day <= 31; ++day)
        EXPECT_EQ(GetGrafikPrac(pattern, 0, day, 0, nullptr), day >= 6 && day <= 10) << day;
}

TEST_F(HostWhoPlans, HePrintsTheScheduleThatHeHasFilled) {
    const QString path = installation.folder() + u"/schedule.htm"_s;
    const auto print = [&](bool coloured, bool asText, bool withAbsences) {
        GetGrafikDruk(wide(path), coloured, asText, withAbsences);
        EXPECT_EQ(lastError(), QString());
        return pageIn(path);
    };
    // Needs a path without a file, or the last check fails whatever the call did.
    const auto expectRefusal = [&] {
        GetGrafikDruk(wide(path), false, true, true);
        EXPECT_EQ(lastError(), u"Nie wczytano harmonogramu czasu pracy");
        EXPECT_FALSE(QFile::exists(path));
    };
    addPlan(u"PLANY PRACY", u"POZYCJE PLANÓW PRACY", 5);
    const int plans = OpenTable(u"PLANY PRACY", false);
    ASSERT_TRUE(succeeded(TableEdit(plans) && SetTableFieldAsString(plans, u"Nazwa", u"Hala A & B") &&
                          TablePost(plans)));
    // The order counts: Rano becomes number 1 and Noc number 2.
    addPattern(u"Rano", 6, 14);
    addPattern(u"Noc", 0, 8);
    expectRefusal();

    ASSERT_EQ(GetGrafik(2024, 5, 0, 0, 0, 0), 0);
    for (int day = 6; day <= 10; ++day)
        SetGrafikPrac(pattern, 0, day, 0, 1);
    SetGrafikPrac(hasOwnTimes, 0, 10, 0, 1);
    // The time is the fraction after the whole number: 7 / 24.0 is 07:00 and 15.5 / 24 is 15:30.
    // An integer 7 / 24 would be 0, which is midnight.
    SetGrafikPrac(entry, 0, 10, 0, 1 + 7 / 24.0);
    SetGrafikPrac(exitTime, 0, 10, 0, 1 + 15.5 / 24);
    SetGrafikPrac(cardDay, 0, 10, 1, 4); // ill
    SetGrafikPrac(cardDay, 0, 13, 1, 4);
    addPlan(u"PLANY PRACY", u"POZYCJE PLANÓW PRACY", 6); // on which the table stands from now on

    // The heading still names May and Hala A & B, so the print follows the loaded schedule and not
    // the table's current row.
    const std::string text = readable(print(false, true, true));
    // The sum of 40:30 is four days of 8 hours and 8:30 on the 10th. Noc is offered but unused, so
    // the legend leaves it out until day 14 takes it below.
    EXPECT_THAT(text, AllOf(HasSubstr("Harmonogram (Hala A &amp; B) za miesiąc: maj 2024 Dzień Śr Cz Pi So"),
                            HasSubstr("30 31 Ngp Ch Wypełnienie 160:00 "),
                            HasSubstr(" Nowak Anna 1 1 1 1 Ch 1 8:30 (07:00-15:30) Ch 40:30 8:30 Legenda"),
                            HasSubstr(" Ngp 1 Rano 06:00 14:00 8:00 Ch Chorobowe ")));
    // Without absences both Ch marks go from the days, but the hours stay the same.
    EXPECT_THAT(readable(print(false, true, false)), HasSubstr(" 1 1 1 1 1 8:30 (07:00-15:30) 40:30 8:30"));
    const QString pictures = print(false, false, true), swatches = print(true, true, true);
    EXPECT_EQ(pictures.count(u"/IMAGES/hr0001.gif\""_s), 5 + 1);
    // One in the column heading, two on the ill days and one in the legend.
    EXPECT_EQ(pictures.count(u"/IMAGES/kp0003.gif\""_s), 1 + 2 + 1);
    EXPECT_EQ(swatches.count(u"background-color:#0000FF;width:16px"_s), 5 + 1); // the first of those given
    SetGrafikPrac(pattern, 0, 14, 0, 2);
    EXPECT_THAT(readable(print(false, true, false)), HasSubstr(" 2 Noc 00:00 08:00 8:00 "));

    // The prints above left a file here, which would fail the check that a refused print writes
    // none.
    QFile::remove(path);
    addPlan(u"PLANY URLOPU", u"POZYCJE PLANÓW URLOPU", 5);
    GetGrafikPlanUrlopowy(2024, 5, 0, 0, 0, 0);
    expectRefusal();
}

// 11 and 12 January 2024 are a Thursday and a Friday, the 15th a Monday. The three days are saved
// as one leave from the 11th to the 15th, with IL_DNI 3 because the weekend is not counted.
TEST_F(HostWhoPlans, HePlansALeaveOverAWeekend) {
    constexpr int annualLeave = 12;
    const int card = OpenTable(u"KARTA URLOPOWA", false);
    // The row with L set carries a limit and a start but no end, and comes back first in the
    // result below.
    ASSERT_TRUE(succeeded(TableInsert(card) && SetTableFieldAsBoolean(card, u"L", true) &&
                          SetTableFieldAsDate(card, u"OD", dateOf(2024, 1, 1)) &&
                          SetTableFieldAsInteger(card, u"LIMIT", 26) && TablePost(card)));
    addPlan(u"PLANY URLOPU", u"POZYCJE PLANÓW URLOPU", 1);
    GetGrafikPlanUrlopowy(2024, 1, 0, 0, 0, 0);
    ASSERT_EQ(lastError(), QString());
    for (const int day : {11, 12, 15})
        EXPECT_TRUE(UstawHarmonogramPlanUrlopowy(0, day, annualLeave, false, false)) << day;
    ASSERT_TRUE(succeeded(ZapiszGrafikPlanUrlopowy()));
    constexpr int planned = 1;
    EXPECT_EQ(
        onCompany(
            u"SELECT L, OD, DO, IL_DNI, STATUS, R_DNIA FROM KART_URL WHERE OD<'20250101' ORDER BY OD"_s),
        (QStringList{u"1|01.01.2024|||0|0"_s, u"0|11.01.2024|15.01.2024|3|%1|0"_s.arg(planned)}));
}

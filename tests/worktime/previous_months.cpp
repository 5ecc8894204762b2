/*
 * Tests the arrays that hold the past months of an employment, and the days, hours and periods
 * counted from them. A test stores cards, absences, leave and sickness, reads a span of months
 * with calls such as CzytajLastRok, and then looks at the arrays or asks the counting methods. The
 * arrays and the current card are shared, so each read replaces what the one before it left. In
 * the look-back arrays months run backwards: 0 is the last month read, 1 the one before it.
 */
#include "payroll/pay_list_module.h"
#include "worktime/at_work.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

// March 2024 begins on a Friday and has 21 working days.
class LookingBack : public AtWork {
protected:
    // Day numbers may run past the month's end, as the arrays have places for them: 30 February
    // reads 99. A first day after the last gives an empty list.
    static std::vector<int> pastCodes(int N, int firstDay, int lastDay) {
        std::vector<int> values;
        for (int number = firstDay; number <= lastDay; ++number)
            values.push_back(arrLastListaObecn[number][N].code());
        return values;
    }
    // The final true limits the count to the engagement in IAngazForUrl, but only once
    // mainUrlZmAng is set.
    static int march(int What, int Mode) {
        return dtmTabele->GetDaysOdDo(day(2024, 3, 1), day(2024, 3, 31), What, Mode, true);
    }
    // Each as "first last days months".
    static QStringList described(const TKpOkresArray &periods) {
        QStringList texts;
        for (const TKpOkresRecord &each : periods)
            texts += u"%1 %2 %3 %4"_s
                         .arg(toQDate(each.OdDaty).toString(u"d.M"), toQDate(each.DoDaty).toString(u"d.M"))
                         .arg(each.IlDni)
                         .arg(each.PelneMce);
        return texts;
    }
};

// One set of entries is checked three times: read from the tables, restored from a saved copy, and
// read from the buffer in memory.
TEST_F(LookingBack, ReadsTheSameFromTheDatabaseAndFromMemory) {
    takeOn(u"Kos", day(2024, 1, 31), day(2024, 3, 27));
    workMonth(2024, 3);
    putAbsence(0, day(2024, 3, 1), day(2024, 3, 1), {{u"Status", 1}});
    putAbsence(2, day(2024, 2, 29), day(2024, 2, 29));
    putLeave(rdUrlopWypoczynkowy, day(2024, 2, 27), day(2024, 2, 27));
    putLeave(rdUrlopWypoczynkowy, day(2024, 3, 4), day(2024, 3, 4), {{u"STATUS", 1}});
    putHourlyLeave(rdUrlopWypoczynkowy, day(2024, 3, 5), 240);
    putHourlyLeave(rdUrlopDodatkowy, day(2024, 3, 6), 240);
    putSickness(5, day(2024, 3, 27), day(2024, 3, 28), {{u"RIP_ZASILKU", 3}});
    dtmTabele->fillCard({2024, 3}, {.completes = false}); // as the leave's register would have
    const auto check = [] {
        // 1 March is absent and 4 March on leave (0), 2 and 3 March are a weekend (1). Leave by
        // the hour keeps the 5th a day of work (2) but turns the 6th into 15, as its kind differs.
        EXPECT_THAT(pastCodes(0, 1, 7), ElementsAre(0, 1, 1, 0, 2, 15, 2));
        EXPECT_THAT(pastCodes(0, 26, 28), ElementsAre(2, 9, 99));
        EXPECT_THAT(pastCodes(1, 27, 30), ElementsAre(0, 0, 21, 99))
            << "without a card no day is one of work";
        // The employment starts on 31 January, so the 30th reads 99, as does the place after the
        // month's last day.
        EXPECT_THAT(pastCodes(2, 30, 32), ElementsAre(99, 0, 99));
        // The 4 days are 1, 4, 6 and 27 March, which leaves 15 * 8 - 4 = 116.
        EXPECT_EQ(dtmTabele->GetHours(0, 0, 0, false), 15 * 8 - 4)
            << "of 19 days, 4 are absent or blank; 4 hours of one were leave";
        // The leave of 5 March in minutes, the RIP_ZASILKU of 28 March, kept though the employment
        // ended the day before, and -1 for a day with no absence.
        EXPECT_EQ(std::tuple(arrLastOdprac[5][0][5], +arrLastListaZUS[28][0], +arrLastListaNieob[26][0]),
                  std::tuple(240, 3, -1));
    };
    // Drops earlier messages, so that the empty string below speaks for this read alone.
    reported();
    EXPECT_TRUE(dtmTabele->CzytajLastRok(2024, 3, 720));
    EXPECT_EQ(reported(), QString());
    check();

    dtmTabele->arrKPBufor.clear();
    // Saved with an empty buffer. The resize and the two reads of April then disturb the state,
    // which gives the restore something to undo.
    dtmTabele->CopyToStored();
    dtmTabele->arrKPBufor.resize(1);
    dtmTabele->CzytajLastRok(2024, 4, 1, false, false, false, true);
    // April is now month 0 and March month 1. The sickness of 28 March shows as 9 although the
    // employment has ended; the check above has 99 there.
    EXPECT_THAT(pastCodes(1, 28, 29), ElementsAre(9, 99));
    dtmTabele->CzytajLastRok(2024, 4, 1, false, false, true);
    // With the sixth argument set, the 29th reads 0 instead of 99.
    EXPECT_THAT(pastCodes(1, 28, 29), ElementsAre(9, 0));
    dtmTabele->CopyFromStored();
    EXPECT_EQ(std::tuple(AktBufferMc, IlMiesLastLista, dtmTabele->arrKPBufor.size()), std::tuple(3, 720, 0U));
    check();

    dtmTabele->CzytajRok(2024);
    // Here the second index is the calendar month, not the months back. 1, 4 and 6 March read 18,
    // 12 and 2, where the look-back gives 0, 0 and 15.
    EXPECT_EQ(std::tuple(arrListaObecn[30][1], arrListaObecn[1][3], arrListaObecn[4][3], arrListaObecn[6][3],
                         arrListaObecn[28][3], arrListaObecn[32][3], arrNomGListaObecn[6][3]),
              std::tuple(99, 18, 12, 2, 99, 0, 480));

    dtmTabele->ReadKPToGlobalBuf(false);
    // Deleted once the buffer is filled: the last check can find the sickness of 27 March only in
    // memory.
    sql(u"DELETE FROM KART_ZAS"_s);
    // The planned leave is reported and makes the result false, yet the arrays are filled.
    EXPECT_FALSE(dtmTabele->CzytajLastRokFromBuf(2024, 3, 2, true));
    EXPECT_THAT(reported().toStdString(),
                testing::HasSubstr("Kos Anna: Karta urlopowa zawiera planowane urlopy."));
    check();
}

TEST_F(LookingBack, GivesTheNewestMonthItsCard) {
    takeOn(u"Kos", day(2024, 3, 4));
    const auto cardMonths = [] { return stored(u"SELECT MIESIAC FROM NKART_PR ORDER BY MIESIAC"_s); };
    setOptions({u"KPI"});
    read(2024, 3);
    // Only the time matters: 30 December 1899 is day zero of TDateTime.
    sql(u"UPDATE LATA_KAL SET GNOMWE='18991230 07:00'"_s);
    dtmTabele->ReadKPToGlobalBuf(false);
    EXPECT_FALSE(dtmTabele->CzytajLastRokFromBuf(2024, 3, 1, true));
    EXPECT_THAT(cardMonths(), ElementsAre(u"3"_s));
    EXPECT_THAT(pastCodes(0, 3, 9), ElementsAre(99, 2, 2, 2, 2, 2, 1));
    // 21 working days less 1 March, which lies before the employment, at 480 minutes each.
    EXPECT_THAT(stored(u"SELECT X_S FROM POZKART"_s), ElementsAre(QString::number(20 * 480)));
    EXPECT_THAT(
        stored(u"SELECT DZIEN, DATEPART(hh, GWE), DATEPART(hh, GWY) FROM KPINFO WHERE DZIEN IN (8, 9)"_s),
        ElementsAre(u"8|7|15"_s, u"9||"_s));

    editCard(2024, 4);
    // Indexed by day: 100 minutes of work on 2 April.
    arrKartaPracy[2].elements = {0, kpDniPracy, 100};
    dtmTabele->tblKartaPracy[u"DONALICZ"].SetAsBoolean(true);
    dtmTabele->tblKartaPracy->Post();
    putHourlyLeave(rdUrlopOpNadDzieck, day(2024, 4, 3), 120);
    EXPECT_TRUE(dtmTabele->CzytajLastRok(2024, 4, 0, true));
    // Without the fifth argument only the day entered by hand counts.
    EXPECT_EQ(dtmTabele->GetDays(0, kpDniPracy, 0, false), 1);
    dtmTabele->CzytajLastRok(2024, 4, 0, true, true);
    // The rest of the month is now filled in: 100 minutes on the 2nd, 480 - 120 = 360 on the 3rd,
    // and 19 full days. Easter Monday, 1 April, is free.
    EXPECT_EQ(dtmTabele->GetHours(0, kpDniPracy, 0, false), (100 + 360 + 19 * 480) / 60.0);

    dtmTabele->tblKartaPracy->CanInsert = false;
    dtmTabele->CzytajLastRok(2024, 5, 0, true, true);
    dtmTabele->tblKartaPracy->CanInsert = true;
    setOptions({u"ECP", u"KPD"});
    dtmTabele->CzytajLastRok(2024, 6, 0, true, true);
    // May has its card although the table refused inserts during that read; June, read under ECP
    // and KPD, has none.
    EXPECT_THAT(cardMonths(), ElementsAre(u"3"_s, u"4"_s, u"5"_s)) << "pay needs it, whoever computes it";
    EXPECT_FALSE(dtmTabele->InternalCzytajMiesiac);
}

TEST_F(LookingBack, TakesTotalsFromACorrectionCardAndDaysFromAnEarlierEmployment) {
    const int earlier = takeOn(u"Kos", day(2024, 2, 1), day(2024, 3, 15));
    workMonth(2024, 2);
    editCard(2024, 2);
    arrKartaPracy[1].code() = kpDniWolne;
    // Differs on purpose from the sum of the days, to show which of the two is used for a
    // correction card.
    arrKartaPracy[monthTotals][workedRow] = 600;
    dtmTabele->tblKartaPracy[u"KOREKTA"].SetAsBoolean(true);
    dtmTabele->tblKartaPracy->Post();
    workMonth(2024, 3);
    putAbsence(0, day(2024, 3, 4), day(2024, 3, 4), {{u"Status", 1}});
    putLeave(rdUrlopWypoczynkowy, day(2024, 3, 5), day(2024, 3, 5), {{u"ANULUJ", true}});
    takeOn(u"Lis", day(2024, 3, 18));
    workMonth(2024, 3);
    sql(u"UPDATE UMPRACA SET Data_zakonczenia_pracy=NULL, OkresDo=NULL"_s); // the employments keep their ends

    dtmTabele->CzytajLastRok(2024, 3, 1);
    EXPECT_FALSE(dtmTabele->DoczytajLastRok(2024, 3, 30, earlier));
    EXPECT_EQ(IlMiesLastLista, 1);
    // Sunday, the absence of the 4th, and a day of work on the 5th, since a cancelled leave does
    // not count.
    EXPECT_THAT(pastCodes(0, 3, 5), ElementsAre(1, 18, 2));
    // 1 to 15 March has 11 working days less the absence, and 18 to 31 March has 10.
    EXPECT_EQ(dtmTabele->GetHours(0, 0, 0, false), 20 * 8) << "both employments' days of March";
    // The total of 600 minutes appears on 2 February, as the 1st was made free, and gives 10
    // hours.
    EXPECT_EQ(std::pair(arrLastListaObecn[2][1][workedRow], dtmTabele->GetHours(1, 0, 0, false)),
              std::pair(600, 10.0));
}

TEST_F(LookingBack, CountsDaysAndHours) {
    takeOn(u"Kos", day(2024, 2, 12), day(2024, 3, 27));
    setOptions({u"NadgOdprac"});
    workMonth(2024, 2);
    workMonth(2024, 3);
    editCard(2024, 3);
    // 2 March is a Saturday: 4 hours of work on a free day.
    arrKartaPracy[2].elements = {0, kpDniPracy, 240, 0, 240};
    arrOdprac[4][actualOvertime50] = 90;
    arrOdprac[5][actualOvertime50] = -30;
    dtmTabele->tblKartaPracy[u"ZAPL_100"].SetAsInteger(90);
    dtmTabele->tblKartaPracy->Post();
    putSickness(0, day(2024, 3, 7), day(2024, 3, 9), {{u"RIP_ZASILKU", 1}});
    putSickness(0, day(2024, 3, 10), day(2024, 3, 11), {{u"RIP_ZASILKU", 3}});
    putHourlyLeave(rdUrlopWypoczynkowy, day(2024, 3, 12), 150);
    dtmTabele->CzytajLastRok(2024, 3, 1);

    // Rows are What, Mode, days. For 2, 0: 19 weekdays of employment less the sick 7, 8 and 11
    // March, plus the Saturday, make 17. For 4, modes 3 and 4 split the 5 sick days by RIP_ZASILKU
    // into 3 and 2; modes 5 to 8 split these again into working and free days. For 22, 28 to 31
    // March are 4 days outside the employment.
    const int inMarch[][3] = {{0, 0, 31},  {0, 1, 21},  {0, 2, 10}, {0, 3, 0},  {2, 0, 17}, {2, 2, 1},
                              {4, 0, 5},   {4, 1, 3},   {4, 3, 3},  {4, 4, 2},  {4, 5, 2},  {4, 6, 1},
                              {4, 7, 1},   {4, 8, 1},   {4, 9, 0},  {2, 3, 17}, {22, 0, 4}, {99, 1, 2},
                              {103, 2, 1}, {118, 0, 0}, {-1, 0, 0}};
    for (const auto &[What, Mode, days] : inMarch)
        EXPECT_EQ(march(What, Mode), days) << What << ' ' << Mode;
    const auto days = [](TDateTime from, TDateTime to, int What = 0, bool keepsStart = false) {
        return dtmTabele->GetDaysOdDo(from, to, What, 0, false, keepsStart);
    };
    EXPECT_EQ(days(day(2024, 2, 28), day(2024, 3, 2)), 4);
    EXPECT_EQ(days(day(2024, 3, 15), day(2024, 3, 14)) + days(day(2024, 3, 1), day(2024, 2, 20)), 0);
    // An end after the last month read counts by its day number, as if it were 10 March.
    EXPECT_EQ(days(day(2024, 3, 1), day(2024, 5, 10)), 10);
    // 1 to 11 February, the days before the employment.
    EXPECT_EQ(days(day(1990, 1, 1), day(2024, 2, 29), 99), 11) << "months that were not read count nothing";

    const auto hours = [](int What, int Mode) {
        return dtmTabele->GetHoursOdDo(day(2024, 3, 1), day(2024, 3, 31), What, Mode, false);
    };
    // 16 working days and the Saturday's 4 hours make 132; the leave of 150 minutes takes nothing
    // off. Overtime of 90 and -30 minutes gives 1 hour in all, 1.5 and -0.5 apart.
    EXPECT_THAT((std::vector{hours(0, 0), hours(1, 0), hours(1, 2), hours(3, 1), hours(4, 0), hours(102, 0),
                             hours(102, 3), hours(102, 4), hours(104, 0)}),
                ElementsAre(168, 132, 4, 0, 0, 1, 1.5, -0.5, 0));
    // 3 sick working days of 8 hours; below, the 150 minutes of leave.
    EXPECT_EQ(dtmTabele->GetHrDaysOdDo(day(2024, 3, 1), day(2024, 3, 31), 4, 0, false), 24);
    EXPECT_EQ(dtmTabele->GetHrDaysOdDo(day(2024, 3, 1), day(2024, 3, 31), 0, 55, false), 2.5);

    const TdtmTabele &module = *dtmTabele;
    // 19 and 14 are the working days inside the employment, in March and from 12 February. Month 2
    // was not read and gives 0, as does a negative month.
    EXPECT_THAT((std::vector{module.GetDays(0, 0, 2, false), module.GetDays(0, 100, 0, false),
                             module.GetDays(1, 100, 0, false), module.GetDays(2, 0, 0, false),
                             module.GetDays(-1, 0, 0, false), module._DaysPerMonth(1)}),
                ElementsAre(21, 19, 14, 0, 0, 29));
    EXPECT_THAT((std::vector{module.GetHours(0, 0, 0, false), module.GetHours(0, 100, 0, false),
                             module.GetHoursEx(0, 0, 0, 2, false), module.GetHoursEx(0, 0, 2, 2, false),
                             module.GetHoursEx(0, 0, 0, 102, false), module.GetHoursEx(0, 0, 0, 40, false),
                             module.GetHoursEx(0, 0, 0, 106, false), module.GetHrDays(0, 4, 1, false),
                             module.GetZaplHours(0, 2, false), module.GetZaplHours(0, 3, false)}),
                ElementsAre(128, 0, 132, 0, 1, 0, 0, 24, 1.5, 0));

    // Puts the global setting back when the test ends, even after a failure.
    const QScopedValueRollback byEngagement(MainVar::mainUrlZmAng, true);
    putContract(day(2024, 3, 18), day(2024, 3, 27), 1, {{u"X_IAngaz", 2}});
    dtmTabele->CzytajLastRok(2024, 3, 1);
    LDM->IAngazForUrl = 2;
    // 18 to 27 March has 8 working days; with false as the last argument the engagement is
    // ignored.
    EXPECT_EQ(std::tuple(march(2, 0), module.GetDays(0, 0, 0, true), module.GetDays(0, 0, 0, false),
                         module.GetZaplHours(0, 2, true)),
              std::tuple(8, 8, 21, 0));
}

TEST_F(LookingBack, CountsTheNormOfTheLawWithoutCards) {
    const auto days = [](int Mode) {
        return dtmTabele->GetDaysOdDo(day(2025, 11, 1), day(2025, 11, 30), 0, Mode, false);
    };
    // 20 weekdays less Tuesday 11 November make 19. Mode 7 also takes off 1 November, a holiday on
    // a Saturday.
    EXPECT_EQ(std::pair(days(6), days(7)), std::pair(19, 18));
    put(u"NKART_PR", {{u"X_I_HISTORII", employment()},
                      {u"ROK", 2020},
                      {u"MIESIAC", 2},
                      {u"X_I_KALENDARZA", putCalendar(u"Siedem", 7)}});
    // Only 2020 adds hours: January at 8 a day, having no card, and February at the 7 of its
    // card's calendar. The months of 2019 give nothing.
    EXPECT_EQ(dtmTabele->GetHoursOdDo(day(2019, 6, 1), day(2020, 2, 29), 0, 6, false), 21 * 8 + 20 * 7);
}

TEST_F(LookingBack, CutsDaysIntoPeriods) {
    takeOn(u"Kos", day(2024, 1, 1), day(2024, 6, 20));
    workMonth(2024, 3);
    putAbsence(0, day(2024, 1, 15), day(2024, 2, 14));
    putAbsence(0, day(2024, 4, 1), day(2024, 5, 31));
    putSickness(0, day(2024, 3, 8), day(2024, 3, 8), {{u"RIP_ZASILKU", 1}});
    putSickness(18, day(2024, 3, 11), day(2024, 3, 15), {{u"RIP_ZASILKU", 2}});
    putSickness(0, day(2024, 6, 10), day(2024, 6, 30), {{u"RIP_ZASILKU", 2}});
    dtmTabele->CzytajLastRok(2024, 6, 5, false, false, false, true);
    TKpOkresArray periods;
    const auto found = [&](int What, int Mode, int lastMonth = 6) {
        const TDateTime to = CardMonth{2024, lastMonth}.last();
        const int count = dtmTabele->GetOkresy(day(2023, 1, 1), to, What, Mode, periods, true);
        EXPECT_EQ(count, std::ssize(periods));
        return described(periods);
    };
    EXPECT_THAT(found(18, 0), ElementsAre(u"15.1 14.2 31 1"_s, u"1.4 31.5 61 2"_s));
    // The range cuts the second period at 30 April.
    EXPECT_THAT(found(18, 0, 4), ElementsAre(u"15.1 14.2 31 1"_s, u"1.4 30.4 30 0"_s));
    // The last sickness is entered up to 30 June but ends with the employment on the 20th.
    EXPECT_THAT(found(4, 0), ElementsAre(u"8.3 8.3 1 0"_s, u"11.3 15.3 5 0"_s, u"10.6 20.6 11 0"_s));
    // Mode 1 joins sick days across weekends: 8 March, 9 and 10 free, 11 to 15 sick, 16 and 17
    // free, 10 days in all. June, which has no card, gives no period.
    EXPECT_THAT(found(4, 1), ElementsAre(u"8.3 17.3 10 0"_s));
    EXPECT_THAT(found(150, 0, 3), ElementsAre(u"15.1 14.2 31 1"_s, u"1.3 31.3 31 0"_s));
    EXPECT_THAT(found(4, 3), ElementsAre());
    dtmTabele->GetOkresyRIP(day(2024, 3, 1), day(2024, 3, 31), 4, 0, 1, periods, false);
    EXPECT_THAT(described(periods), ElementsAre(u"8.3 8.3 1 0"_s));
    dtmTabele->GetOkresyNieob(day(2024, 3, 1), day(2024, 3, 31), 4, 0, 18, periods, false);
    EXPECT_THAT(described(periods), ElementsAre(u"11.3 15.3 5 0"_s));
}

TEST_F(LookingBack, CountsTheDaysBookedToAGroupOfOrders) {
    const int own = put(u"ZLEC", {{u"X_I_GRUPY", 3}}), other = put(u"ZLEC", {{u"X_I_GRUPY", 4}});
    const auto book = [](int card, int order, TDateTime from, TDateTime to) {
        put(u"KOSZTY", {{u"X_I_HISTORII", employment()},
                        {u"X_I_KARTY", card},
                        {u"X_I_ZLEC", order},
                        {u"OD_DATY", from},
                        {u"DO_DATY", to}});
    };
    const int marchCard = workMonth(2024, 3), april = workMonth(2024, 4);
    book(marchCard, own, day(2024, 3, 29), day(2024, 3, 29));
    book(marchCard, own, day(2024, 3, 30), day(2024, 3, 30));
    // One row over two days: it is in none of the totals below.
    book(marchCard, own, day(2024, 3, 25), day(2024, 3, 26));
    book(april, other, day(2024, 4, 2), day(2024, 4, 2));
    book(april, own, day(2024, 4, 3), day(2024, 4, 3));
    const auto days = [](int What, int Mode) {
        return dtmTabele->GetGroupZlecDaysOdDo(day(2024, 3, 1), day(2024, 5, 5), 3, What, Mode);
    };
    ExecQuery(u"DELETE FROM RODZ_KO"_s, true, 60);
    // With no row in RODZ_KO no booking counts.
    EXPECT_EQ(days(0, 0), 0);
    ExecQuery(u"INSERT INTO RODZ_KO (NAZWA, NR, X_KP) VALUES ('Karta', 1, 1)"_s, true, 60);
    // 29 and 30 March and 3 April make 3; the 30th is a Saturday, which leaves 1 free day and 2
    // worked ones.
    EXPECT_THAT((std::vector{days(0, 0), days(0, 2), days(2, 0), days(0, 3)}), ElementsAre(3, 1, 2, 0));
    EXPECT_EQ(dtmTabele->GetGroupZlecHoursOdDo(day(2024, 3, 1), day(2024, 4, 30), 3, 1, 1), 16);
    EXPECT_EQ(MiesiacKarty, 4);
}

TEST_F(LookingBack, CountsTheWorkOnStoredCards) {
    takeOn(u"Kos", day(2024, 3, 4));
    const int employee = PDM->PracownikT[u"X_I"].AsInteger();
    workMonth(2024, 3);
    change(*dtmTabele->tblKartaPracy, {}); // stores the days before the employment as such
    workMonth(2024, 4);
    // These rows come after the cards were stored, so the cards still show days of work there.
    putHourlyLeave(rdUrlopWypoczynkowy, day(2024, 3, 5), 60);
    putSickness(0, day(2024, 3, 6), day(2024, 3, 6));
    putLeave(rdEkwiwUrl, day(2024, 3, 7), day(2024, 3, 7));
    putLeave(rdUrlopWypoczynkowy, day(2024, 3, 8), day(2024, 3, 8), {{u"STATUS", 2}});
    putAbsence(0, day(2024, 3, 11), day(2024, 3, 11), {{u"Anuluj", true}});
    const TdtmTabele &module = *dtmTabele;
    // 28 is 4 to 31 March. 41 is the stored days of work, 20 in March and 21 in April, and 3 the
    // days before the employment. May has no card and gives 0.
    EXPECT_THAT((std::vector{module.GetGodzPrac(employee, 2024, 3), module.GetDniPrac(employee, 2024, 3),
                             module.GetDniZatr(employee, 2024, 3), module.GetGodzNomPrac(employee, 2024, 3),
                             module.GetAllDni(employment(), 2), module.GetAllDni(employment(), 99),
                             module.GetDniPrac(employee, 2024, 5)}),
                ElementsAre(18 * 480, 18, 28, 19 * 480, 41, 3, 0));
}

#include "foundation/expression.h"
#include "platform/system/format_date.h"
#include "worktime/at_work.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;

// March 2024 begins on a Friday.
using CardMonthRead = AtWork;

TEST_F(CardMonthRead, HasTheRowsOfTheParameters) {
    read(2024, 3);
    EXPECT_EQ(KartaRows, 4);
    const qint32 *hostsRecord = arrKartaPracy[5].elements.data();
    addCardRow({{u"NAZWA", u"Noc"}, {u"GN", true}});
    addCardRow({{u"NAZWA", u"Noc 2"}, {u"GN", true}, {u"GPU", true}});
    EXPECT_EQ(std::tuple(KartaRows, GNRow, GNUPRow, hostsRecord[-1]), std::tuple(6, 6, 0, 7));
    EXPECT_EQ(arrNazwy[1] + u'|' + arrNazwy[4], u"Godz.pracy rozliczone|Noc"_s);
    EXPECT_THAT(arrGPU, ElementsAre(false, false, false, false, false, true));

    RADOTable &parameters = *dtmTabele->tblParKartyPracy;
    EXPECT_EQ(refusalOf([&] { add(parameters, {{u"Skrot", u"X"}}); }), u"Pusta nazwa"_s);
    parameters.First();
    EXPECT_EQ(refusalOf([&] { parameters.Delete(); }), u"Składnik systemowy"_s);
    for (int rows = 5; rows < 33; ++rows)
        ExecQuery(u"INSERT INTO PARAM_KA (NAZWA) VALUES ('x')"_s, true, 60);
    parameters.Requery();
    EXPECT_EQ(refusalOf([&] { parameters.Insert(); }), u"Można wprowadzić tylko 32 składniki"_s);
    dtmTabele->WczytajParametry();
    EXPECT_EQ(KartaRows, 33);
}

TEST_F(CardMonthRead, KnowsTheDaysAndFractionsOfTheContracts) {
    takeOn(u"Kos", day(2024, 3, 4), day(2024, 3, 6), 0.5);
    putContract(day(2024, 3, 8), day(2024, 3, 9));
    putContract(day(2024, 3, 1), 0, 1, {{u"Status", 1}}); // only planned
    EXPECT_FALSE(read(2024, 3));
    EXPECT_THAT(codes(3, 10), ElementsAre(99, 0, 0, 0, 0, 0, 0, 99));
    EXPECT_THAT(std::span(arrEtat.items).subspan(2, 8), ElementsAre(.5, .5, .5, .5, 0, 1, 1, 1));
    EXPECT_EQ(arrDniNominalne[1].NGP, 480) << "the calendar covers days outside the employment too";

    putAbsence(1, day(2024, 3, 5), day(2024, 3, 5));
    putAbsence(1, day(2024, 3, 6), day(2024, 3, 6), {{u"Anuluj", true}});
    dtmTabele->CzytajUmowy(2024, 3, true, true);
    EXPECT_THAT(std::span(arrEtat.items).subspan(3, 3), ElementsAre(.5, 0, .5));

    sql(u"DELETE FROM UMPRACA"_s);
    read(2024, 2);
    EXPECT_THAT(codes(28, 30), ElementsAre(99, 99, 99));
    setEmployment({{u"EnableKP", true}});
    read(2024, 2);
    EXPECT_THAT(codes(28, 30), ElementsAre(0, 0, 99));
}

TEST_F(CardMonthRead, AveragesTheFractionsOfAYear) {
    takeOn(u"Kos", day(2024, 3, 15), 0, 0.5);
    put(u"HISTORIA", {{u"X_IPracownik", PDM->PracownikT[u"X_I"].Value()},
                      {u"Rodzaj_zatrudnienia", 0},
                      {u"Od", day(2020, 1, 1)},
                      {u"Do", day(2024, 3, 10)},
                      {u"Etat", 1}});
    double k20 = 0, k26 = 0;
    EXPECT_EQ(dtmTabele->GetAvrEtat(2024, k20, k26, false), 0.5);
    EXPECT_EQ(k26, 0);
    EXPECT_EQ(dtmTabele->GetAvrEtat(2024, k20, k26, true), 0.625);
    EXPECT_EQ(std::pair(k20, k26), std::pair(0.5, 0.75)) << "5 + 7.5 days, and 6.5 + 9.75";
}

TEST_F(CardMonthRead, ShowsAbsencesOverTheStoredDays) {
    workMonth(2024, 3);
    putAbsence(0, day(2024, 2, 20), day(2024, 3, 2));
    putLeave(rdUrlopWypoczynkowy, day(2024, 3, 7), day(2024, 3, 12));
    putSickness(1, day(2024, 3, 12), day(2024, 3, 13));
    putLeave(rdEkwiwUrl, day(2024, 3, 4), day(2024, 3, 4));
    putLeave(rdUrlopOkoliczn, day(2024, 3, 5), day(2024, 3, 5), {{u"STATUS", 2}});
    putLeave(rdUrlopOkoliczn, day(2024, 3, 6), day(2024, 3, 6), {{u"ANULUJ", true}});
    putSickness(0, day(2024, 3, 14), day(2024, 3, 14), {{u"X_ZAMIEN_NA_URLOP", true}});
    ASSERT_TRUE(read(2024, 3));
    EXPECT_THAT(codes(1, 14), ElementsAre(18, 18, 1, 2, 2, 2, 12, 12, 1, 1, 12, 5, 5, 2));
    EXPECT_THAT(minutes(workedRow, 6, 7), ElementsAre(480, 0));
    EXPECT_EQ(reported(),
              u"Nowak Anna: Chorobowe 100% pokrywa się z urlopem wypoczynkowym (%1) (Ostrzeżenie)"_s.arg(
                  dateToStr(day(2024, 3, 12))));
    dtmTabele->CzytajMiesiac(2024, 3, false, true);
    EXPECT_EQ(reported(), QString());

    // A leave that is taken back gives its days their work again.
    editCard(2024, 3);
    dtmTabele->tblKartaPracy->Post();
    sql(u"DELETE FROM KART_URL"_s);
    read(2024, 3);
    EXPECT_THAT(codes(6, 9), ElementsAre(2, 2, 2, 1));
}

TEST_F(CardMonthRead, TellsPlannedAndHourlyLeaveAndRemoteWork) {
    workMonth(2024, 3);
    editCard(2024, 3);
    arrKartaPracy[4][workedRow] = 450; // typed in: what was only filled would make room
    dtmTabele->tblKartaPracy->Post();
    putLeave(rdUrlopWypoczynkowy, day(2024, 3, 8), day(2024, 3, 9), {{u"STATUS", 1}});
    for (const int leave : {60, 90, 120})
        putHourlyLeave(rdUrlopDodatkowy, day(2024, 3, 4), leave);
    putHourlyLeave(rdUrlopWypoczynkowy, day(2024, 3, 5), 480);
    put(u"PRACA_ZDALNA", {{u"X_IZatrudnienie", employment()}, {u"PracaZdalnaOD", day(2024, 3, 30)}});
    read(2024, 3);
    EXPECT_THAT(codes(4, 9), ElementsAre(2, 12, 2, 2, 12, 1));
    EXPECT_EQ(std::tuple(arrNDUrl[4][0].godz, arrNDUrl[4][1].godz, int(arrNDUrl[5][0].rodz)),
              std::tuple(60, 120, -1));
    EXPECT_EQ(
        reported(),
        u"Pracownik Nowak Anna: W dniu 04-03-2024 suma godzin pracy i godzin urlopu przekracza nominał (Ostrzeżenie)"_s);
    EXPECT_THAT(std::span(arrPracaZdalna.items).subspan(28, 3), ElementsAre(0, 1, 1));
    dtmTabele->CzytajMiesiac(2024, 3, true);
    EXPECT_EQ(std::tuple(arrKartaPracy[9].code(), arrPlanUrl[9], arrPlanUrl[5]), std::tuple(12, true, false));

    ExecQuery(u"UPDATE FIRM SET Rodzaj_jednostki=1"_s, true, 60);
    DM->FirmT->Requery();
    setEmployment({{u"Grupa_zawodowa", 1}});
    read(2024, 3);
    EXPECT_EQ(arrKartaPracy[9].code(), 12) << "a teacher's leave takes the Saturday";
}

TEST_F(CardMonthRead, LeavesADriverHisOvertimeOnAbsentDays) {
    const auto afterSickness = [](int month) {
        editCard(2024, month);
        arrKartaPracy[4].elements = {0, kpDniPracy, 480, 30, 60};
        dtmTabele->tblKartaPracy->Post();
        putSickness(0, day(2024, month, 4), day(2024, month, 4));
        read(2024, month);
        dtmTabele->CzytajLastRok(2024, month, 0);
        EXPECT_EQ(arrLastListaObecn[4][0].elements, arrKartaPracy[4].elements);
        return std::vector(&arrKartaPracy[4][1], &arrKartaPracy[4][5]);
    };
    EXPECT_THAT(afterSickness(3), ElementsAre(4, 0, 0, 0));
    setEmployment({{u"X_IKalendarz", putCalendar(u"Kierowcy", 8, {{u"Tacho", true}})}});
    EXPECT_THAT(afterSickness(4), ElementsAre(4, 0, 0, 60));
}

TEST_F(CardMonthRead, ComputesRowsByFormulasHereAndInThePreviousMonths) {
    takeOn(u"Kos", day(2020, 1, 1), 0, 0.5);
    setEmployment({{u"X_IKalendarz", putCalendar(u"Etat", 8, {{u"ETAT", true}})}});
    const int march = workMonth(2024, 3);
    workMonth(2024, 4);
    put(u"KPWNIOSKI",
        {{u"X_I_KARTY", march}, {u"DZIEN", 4}, {u"RODZAJ", 7}, {u"STATUS", 1}, {u"IL_GODZ", 0.0625}});
    put(u"HCP", {{u"X_I_KARTY", march}, {u"DZIEN", 4}, {u"X_IHARM", 12}});
    put(u"KPODD",
        {{u"X_I_KARTY", march}, {u"DZIEN", 4}, {u"X_I_ZATR", employment()}, {u"DATA", day(2024, 3, 10)}});
    sql(u"CREATE FUNCTION dbo.klucz (@Card int, @Day int, @Par int) RETURNS int AS BEGIN "
        u"RETURN @Card * 100 + @Day + @Par END"_s);
    ExecQuery(u"INSERT INTO USERFUNCS (Nazwa, Bin) VALUES ('klucz', 0)"_s, true, 60);
    const struct {
        const char16_t *formula;
        int onCard, before;
    } cases[] = {
        {u"[0]+[1]/2+[100]", 362, 362},
        {u"day(5)+day(0)", 364, 362},
        {u"cal(3)", 240, 480},
        {u"cal(69)*10+cal(79)", 21, 21},
        {u"wni(7)+wni(8)+cal(89)", 102, 102},
        {u"cal(99)", 9999, 9999},
        {u"sf_klucz(1)", march * 100 + 5, march * 100 + 5},
        {u"[60]+[140]+day(99)+cal(7)+sf_brak(1)+2.5", 2, 2},
    };
    for (const auto &each : cases)
        addCardRow({{u"NAZWA", u"Wzór"}, {u"DEFINICJA", each.formula}});
    read(2024, 3);
    dtmTabele->CzytajLastRok(2024, 4, 1);
    int row = firstUserRow;
    for (const auto &each : cases) {
        SCOPED_TRACE(QString::fromUtf16(each.formula).toStdString());
        EXPECT_EQ(arrKartaPracy[4][row], each.onCard);
        EXPECT_EQ(arrLastListaObecn[4][1][row++], each.before);
    }
}

TEST_F(CardMonthRead, FollowsTheCalendarUntilTheCardHasDaysOfItsOwn) {
    editCard(2024, 3);
    dtmTabele->tblKartaPracy->Post();
    workMonth(2024, 4);
    setEmployment({{u"X_IKalendarz", putCalendar(u"Siedem", 7)}});
    read(2024, 3);
    EXPECT_EQ(arrDniNominalne[4].NGP, 420);
    EXPECT_TRUE(dtmTabele->JestKartaPusta(2024, 3) && dtmTabele->NieMaDniaPracy(false));
    read(2024, 4);
    EXPECT_EQ(std::pair(arrDniNominalne[4].NGP, dtmTabele->calendarInPlace.id), std::pair(480, 1));
    EXPECT_TRUE(dtmTabele->JestKartaPelna() && dtmTabele->JestDzienPracy());

    dtmTabele->tblKartaPracy->SetFilter(u"[MIESIAC]=3"_s, {});
    read(2024, 4);
    EXPECT_EQ(arrKartaPracy[4][workedRow], 480) << "a host's filter hides no days";
}

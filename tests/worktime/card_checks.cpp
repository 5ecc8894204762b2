#include "payroll/pay_component_module.h"
#include "worktime/at_work.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;

using CardChecked = AtWork;

TEST_F(CardChecked, ALeaveMeetsTripsSicknessAndItsSubstitutesAbsence) {
    const int substitute = PDM->PracownikT[u"X_I"].AsInteger();
    const int substitutesJob = employment();
    takeOn(u"Kos", day(2020, 1, 1));
    const int leave =
        putLeave(rdUrlopWypoczynkowy, day(2024, 5, 13), day(2024, 5, 15), {{u"X_IZastepca", substitute}});
    dtmTabele->tblKartUrl->Requery();
    ASSERT_TRUE(dtmTabele->tblKartUrl->Locate(u"X_I"_s, leave));

    const struct {
        double from, to;
        int status, breakFrom, breakTo;
        bool meets;
    } trips[] = {
        {14.3, 14.7, 1, 0, 0, true}, {15.3, 17, 0, 0, 0, true},  {15, 17, 1, 0, 0, false},
        {10, 13, 1, 0, 0, false},    {10, 12.9, 1, 0, 0, false}, {10, 20, 2, 0, 0, false},
        {10, 20, 1, 12, 16, false},  {10, 20, 1, 13, 16, true},
    };
    const TDateTime may = day(2024, 4, 30);
    for (const auto &each : trips) {
        sql(u"DELETE FROM DELEGACJE DELETE FROM PRZER_DELEG"_s);
        const int trip = put(u"DELEGACJE", {{u"X_I_HISTORII", employment()},
                                            {u"STATUS", each.status},
                                            {u"CZAS_OD_KP", may + each.from},
                                            {u"CZAS_DO_KP", may + each.to}});
        put(u"PRZER_DELEG",
            {{u"X_I_DELEGACJE", trip}, {u"DATA_OD", may + each.breakFrom}, {u"DATA_DO", may + each.breakTo}});
        EXPECT_EQ(dtmTabele->SprawdzDelegacje(), each.meets) << "trip " << &each - trips;
    }

    putSickness(0, may + 14, may + 14, {{u"X_ZAMIEN_NA_URLOP", true}});
    EXPECT_FALSE(dtmTabele->SprawdzZasilki());
    putSickness(0, may + 1, may + 13);
    EXPECT_TRUE(dtmTabele->SprawdzZasilki());

    putAbsence(0, may + 1, may + 31, {{u"X_IHistoria", substitutesJob}, {u"Status", 2}});
    EXPECT_FALSE(dtmTabele->SprawdzNieobZastepcy());
    const int his = putLeave(rdUrlopWypoczynkowy, may + 15, may + 20, {{u"X_I_HISTORII", substitutesJob}});
    EXPECT_TRUE(dtmTabele->SprawdzNieobZastepcy());

    PDM->PracownikT->Locate(u"X_I"_s, substitute);
    ASSERT_TRUE(dtmTabele->tblKartUrl->Locate(u"X_I"_s, his));
    QString away;
    dtmTabele->SprawdzUrlopZastepowanego(away);
    EXPECT_EQ(away, u"Kos Anna"_s);
}

TEST_F(CardChecked, AnAcceptedMonthIsClosedOnlyWhereCardsAreAccepted) {
    put(u"NKART_PR", {{u"X_I_HISTORII", employment()}, {u"ROK", 2024}, {u"MIESIAC", 3}, {u"DONALICZ", true}});
    EXPECT_TRUE(dtmTabele->CheckKPAcceptDate(day(2024, 3, 9)));
    setOptions({u"KPD"});
    EXPECT_TRUE(dtmTabele->CheckKPAcceptDate(day(2024, 4, 9)));
    EXPECT_FALSE(dtmTabele->CheckKPAcceptDate(day(2024, 3, 9)));
    EXPECT_EQ(reported(), u"Karta pracy za 2024'03 została już zaakceptowana do naliczeń"_s);
}

// Cards and formulas name the rows by their place.
TEST_F(CardChecked, ARowOfTheCardsStaysWhileThoseFromItOnAreInUse) {
    for (const QStringView name : {u"Nocne", u"Dyżur", u"Wolne"})
        addCardRow({{u"NAZWA", name.toString()}});
    RADOTable &rows = *dtmTabele->tblParKartyPracy;
    const auto refusalToDelete = [&](QStringView name) {
        rows.Locate(u"NAZWA"_s, name.toString());
        return refusalOf([&] { rows.Delete(); });
    };
    editCard(2024, 3);
    arrKartaPracy[4][firstUserRow + 1] = 60;
    dtmTabele->tblKartaPracy->Post();
    EXPECT_NE(refusalToDelete(u"Nocne"), QString()) << "its cards would show duty as work at night";
    EXPECT_NE(refusalToDelete(u"Dyżur"), QString());
    add(*MmDM->SkladnikT, {{u"Nazwa", u"Za wolne"}, {u"Kod_RSK", 1}, {u"Definicja", u"10*godz(6,0,0)"_s}});
    EXPECT_NE(refusalToDelete(u"Wolne"), QString());
    change(*MmDM->SkladnikT, {{u"Definicja", u"10*godz(102,0,0)"_s}}); // overtime
    EXPECT_EQ(refusalToDelete(u"Wolne"), QString());
    sql(u"DELETE FROM POZKART"_s);
    EXPECT_EQ(refusalToDelete(u"Nocne"), QString());
}

TEST_F(CardChecked, ProcessesProjectsAndOrdersKeepTheirDetails) {
    MainVar::mainCurDate = day(2024, 2, 15);
    RADOTable &processes = *dtmTabele->ProcesKrytT;
    processes.Reopen();
    processes.Insert();
    processes[u"Nazwa"].SetAsString(u"Piec"_s);
    add(*dtmTabele->ProcesKrytPracT, {{u"X_I_Zatr", employment()}});
    processes.Post();
    EXPECT_EQ(std::tuple(processes[u"Od"].AsDateTime(), processes[u"Do"].AsDateTime(),
                         processes[u"IlPracProces"].AsInteger()),
              std::tuple(day(2024, 2, 1), day(2024, 2, 29), 1));
    processes.Delete();
    EXPECT_THAT(stored(u"SELECT X_I FROM PROCESKRYTPRAC"_s), ElementsAre());

    add(*dtmTabele->tblProjKoszty2, {{u"NAZWA", u"Hala"}});
    EXPECT_THAT(stored(u"SELECT TYP FROM KOSZTY_PROJEKT"_s), ElementsAre(u"2"_s));

    const int order = add(*dtmTabele->tblZlec, {{u"NAZWA", u"Dach"}});
    ASSERT_TRUE(dtmTabele->SK_ZlecT->Active());
    add(*dtmTabele->SK_ZlecT, {{u"Subkonto", u"501"}});
    EXPECT_THAT(stored(u"SELECT X_I_Dzial FROM SK_ZlecT"_s), ElementsAre(QString::number(order)));
}

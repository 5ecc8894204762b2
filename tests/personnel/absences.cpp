/*
 * Checks what happens when absences are entered, changed and cancelled: the effect on seniority,
 * the refusals, the values filled in from an earlier absence, and the approval stamp. The tests
 * write through the live tables, so the program's own rules run on each Post, and then read the
 * result back from the tables or with SQL. After a successful enter the new absence is the current
 * row, and the change calls that follow act on it.
 */
#include "main/data.h"
#include "personnel/period_texts.h"
#include "personnel/seniority/dated_entries.h"
#include "personnel/staff.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

// Nowak is employed from 2020 to 2024.
class Absence : public Staff {
protected:
    void SetUp() override {
        Staff::SetUp();
        hire();
        employment = employ(day(2020, 1, 1), day(2024, 12, 31));
    }

    // Gives the text of the refusal, which is empty when the absence was accepted.
    static QString enter(TDateTime from, TDateTime to, int kind = 0) {
        return refusalOf([&] {
            add(*PDM->OkresZatrT, {{u"Rodzaj_nieobecnosci", kind}, {u"Od", from}, {u"Do", to}});
        });
    }

    // As stored, and as counted.
    static QString seniority() {
        return periodText(PDM->ZatrT[u"Okres_do_stazu"]) + u' ' +
               periodText(PDM->seniorityOn(0)->Okres[stazStaz]);
    }

    int employment = 0;
};

} // namespace

// The employment lasts five full years, so June 2021 leaves 4/11/0 and May to July leave 4/9/0. An
// absence with Status 2, a cancelled one and a deleted one give their time back and no longer
// block their days, which is why the overlapping periods below are accepted in turn.
TEST_F(Absence, ReducesSeniorityAndTakesItsDaysOnlyWhileInForce) {
    ASSERT_EQ(enter(day(2021, 6, 1), day(2021, 6, 30)), u"");
    EXPECT_EQ(seniority(), u"4/11/0 4/11/0");
    EXPECT_EQ(enter(day(2021, 5, 1), day(2021, 7, 31)),
              u"Nieobecność pokrywa się z innym okresem nieobecności");
    change(*PDM->OkresZatrT, {{u"Status", 2}});
    EXPECT_EQ(seniority(), u"5/0/0 5/0/0");

    ASSERT_EQ(enter(day(2021, 5, 1), day(2021, 7, 31)), u"");
    EXPECT_EQ(seniority(), u"4/9/0 4/9/0");
    change(*PDM->OkresZatrT, {{u"Anuluj", true}});
    EXPECT_EQ(seniority(), u"5/0/0 5/0/0");

    ASSERT_EQ(enter(day(2021, 7, 1), day(2021, 7, 31)), u"");
    PDM->OkresZatrT->Delete();
    EXPECT_EQ(seniority(), u"5/0/0 5/0/0");

    ASSERT_EQ(enter(day(2022, 1, 1), day(2022, 1, 31), 4), u"");
    // The firm's setting affects only absences entered after it: the one from 2022 keeps 0|0, the
    // one from 2023 gets 1|1.
    change(*DM->FirmT, {{u"NiePomnStazWych", true}});
    ASSERT_EQ(enter(day(2023, 1, 1), day(2023, 2, 28), 4), u"");
    EXPECT_THAT(
        stored(
            u"SELECT Pomn_staz_staz, Pomn_staz_stanow FROM OkresHis WHERE Rodzaj_nieobecnosci=4 ORDER BY Od"_s),
        ElementsAre(u"0|0"_s, u"1|1"_s));
}

TEST_F(Absence, IsRefusedWhereItDoesNotFit) {
    ExecQuery(
        u"INSERT INTO KART_ZAS (X_I, X_I_HISTORII, OKRES_OD, OKRES_DO) VALUES (1, %1, '20220301', '20220310')"_s
            .arg(employment),
        false, 60);
    // Sharing a single day, 10 March, with the benefit card is enough for a refusal.
    EXPECT_EQ(enter(day(2022, 3, 10), day(2022, 3, 20)),
              u"Nieobecność pokrywa się z wpisem w karcie zasiłkowej");
    EXPECT_EQ(enter(day(2024, 12, 1), day(2025, 1, 1)),
              u"Data nie mieści się w okresie zatrudnienia (01-01-2020 - 31-12-2024)");
    EXPECT_EQ(enter(day(2022, 12, 1), day(2023, 1, 1), 1), u"Urlop wychowawczy jest na przełomie roku");
    EXPECT_EQ(refusalOf([] { add(*PDM->OkresZatrT, {}); }), u"Nieokreślona data początkowa lub końcowa");

    // Nor may the employment's start then move past it.
    ASSERT_EQ(enter(day(2020, 2, 1), day(2020, 2, 10)), u"");
    // Passes on the days that the employment would lose, from the old start to the day before the
    // new one. A move to 1 February loses only January, but a move to 2 February also loses the
    // first day of the absence.
    const auto startMoves = [](TDateTime from, TDateTime to) {
        return refusalOf([&] { umpracabefpostCheckConnectedTables(to - 1, from); });
    };
    EXPECT_EQ(startMoves(day(2020, 1, 1), day(2020, 2, 1)), u"");
    EXPECT_EQ(startMoves(day(2020, 1, 1), day(2020, 2, 2)), u"Operation aborted");
    // The start moves back by four days, so no day is lost and there is nothing to clash with.
    EXPECT_EQ(startMoves(day(2020, 2, 8), day(2020, 2, 4)), u"");

    hire(u"Bez", u"Umowy");
    EXPECT_EQ(enter(day(2022, 1, 1), day(2022, 1, 2)),
              u"Przed wpisaniem nieobecności należy zatrudnić pracownika");
}

// An absence continues the last one only if it starts the very next day: 1 January follows 31
// December, but 2 April leaves a gap of one day after 31 March. The base of 2500 is carried over
// in either case, even to the absence of another kind.
TEST_F(Absence, ForParentsContinuesTheLastOne) {
    ASSERT_EQ(enter(day(2021, 10, 1), day(2021, 12, 31), 1), u"");
    change(*PDM->OkresZatrT, {{u"Podst_ER_wych", 2500}});
    ASSERT_EQ(enter(day(2022, 1, 1), day(2022, 3, 31), 1), u"");
    ASSERT_EQ(enter(day(2022, 4, 2), day(2022, 4, 30), 1), u"");
    ASSERT_EQ(enter(day(2022, 5, 1), day(2022, 5, 31)), u"");
    EXPECT_THAT(
        stored(u"SELECT Kontynuacja, KTU, Podstawa_prawna, Podst_ER_wych FROM OkresHis ORDER BY Od"_s),
        ElementsAre(u"0|1|art.186 KP|2500"_s, u"1|1|art.186 KP|2500"_s, u"0|1|art.186 KP|2500"_s,
                    u"0||art.174 KP|2500"_s));
}

TEST_F(Absence, IsStampedByWhoeverDecidesOnTheRequest) {
    // The calls build on each other, since each changes the same row. The date must be set exactly
    // when there is an approver.
    const auto stampAfter = [](Values values) {
        change(*PDM->OkresZatrT, values);
        const QString approver = PDM->OkresZatrT[u"Zatwierdzil_wniosek"].AsString();
        EXPECT_EQ(PDM->OkresZatrT[u"Data_zatw"].IsNull(), approver.isEmpty());
        return approver;
    };
    ExecQuery(u"UPDATE USERS SET Nazwisko=''"_s, true, 60);
    ASSERT_EQ(enter(day(2021, 6, 1), day(2021, 6, 30)), u"");
    ExecQuery(u"UPDATE USERS SET Nazwisko='Lis', Imie='Ewa'"_s, true, 60);
    EXPECT_EQ(stampAfter({{u"Na_wniosek_prac", true}}), u"ADMIN");
    EXPECT_EQ(stampAfter({{u"Status", 1}}), u"");
    EXPECT_EQ(stampAfter({{u"Status", 2}}), u"Lis Ewa");
    {
        // For a user of this group the change of status leaves the earlier stamp alone, whereas
        // the same change above cleared it.
        const QScopedValueRollback group(MainVar::mainUserRightsName, u"Użytkownicy WWW"_s);
        EXPECT_EQ(stampAfter({{u"Status", 1}}), u"Lis Ewa");
    }
    // Another kind of absence needs a new decision, so both the stamp and the status are reset.
    EXPECT_EQ(stampAfter({{u"Rodzaj_nieobecnosci", 2}}), u"");
    EXPECT_EQ(PDM->OkresZatrT[u"Status"].AsInteger(), 0);
}

// Medical examinations and disability.

#include "hr/administration_module.h"
#include "personnel/staff.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {
class Health : public Staff {};
} // namespace

// Adding and deleting kinds is aborted for every row tried. "Podstawowe" may not even be edited,
// while the kind with Tag 7 takes a new name but no new Tag.
TEST_F(Health, UsersOnlyRenameTheKindsOfExaminations) {
    const ModuleTable kinds = BDM->RodzajeBadanT;
    kinds->Reopen();
    EXPECT_EQ(refusalOf([&] { kinds->Insert(); }), u"Operation aborted"_s);
    EXPECT_EQ(refusalOf([&] { kinds->Delete(); }), u"Operation aborted"_s);
    EXPECT_EQ(refusalOf([&] { kinds->Edit(); }), u"Nie wolno zmieniać badań \"Podstawowe\""_s);
    kinds->Locate(u"Tag"_s, 7);
    EXPECT_EQ(refusalOf([&] { change(*kinds, {{u"Tag", 8}}); }), u"Nie wolno zmieniać wartości tego pola"_s);
    change(*kinds, {{u"Nazwa", u"U psychiatry"_s}});

    hire();
    // Opened after the renaming, so that the examination added next shows the user's name for kind
    // 7.
    PDM->BadaniaT->ForceReopen();
    add(*PDM->BadaniaT, {{u"Rodzaj", 7}});
    EXPECT_EQ(PDM->BadaniaT[u"Rodzaj"].DisplayText(), u"U psychiatry"_s);

    // A host finds an empty register as it is; other programs get the kinds that every company has.
    const QString rows = u"SELECT Nazwa, Tag FROM RODZBADAN ORDER BY X_I"_s;
    ExecQuery(u"DELETE FROM RODZBADAN"_s, false, 60);
    // The guard restores mainDLL at the end of the test, even after the plain assignment further
    // down.
    const QScopedValueRollback library(MainVar::mainDLL, true);
    kinds->ForceReopen();
    EXPECT_THAT(stored(rows), ElementsAre());
    MainVar::mainDLL = false;
    // The second round finds the register already filled and must not add the eight kinds again.
    for (const int time : {1, 2}) {
        kinds->ForceReopen();
        EXPECT_THAT(stored(rows), ElementsAre(u"Podstawowe|0"_s, u"Psychologiczne|1"_s, u"Psychiatryczne|7"_s,
                                              u"Kierowcy|2"_s, u"Sanepid|3"_s, u"Wysokościowe|4"_s,
                                              u"Broń|6"_s, u"Inne|5"_s))
            << time;
    }
    EXPECT_EQ(kinds->RecordCount(), 8);
}

TEST_F(Health, ANewSetOfHazardsHasNoExposure) {
    const ModuleTable sets = BDM->ZestawBadanT;
    add(*sets, {{u"B_nazwa", u"Hala"_s}});
    // These exposure times start as midnight, a stored zero, and not as null; B_promwidz_czas is
    // the counterexample that stays null.
    for (const QStringView hazard : {u"B_halas_czas", u"B_pyl3_czas", u"B_czynnchem6_czas"}) {
        EXPECT_FALSE(sets->FieldByName(hazard).IsNull());
        EXPECT_EQ(timeOf(sets->FieldByName(hazard).AsDateTime()), 0);
    }
    EXPECT_TRUE(sets[u"B_promwidz_czas"].IsNull());
}

TEST_F(Health, APositionNamesTheHazardsThatItsHolderIsExaminedFor) {
    // The current date is set to the first day of the position inserted below, so the position is
    // in force when the examination is added.
    MainVar::mainCurDate = day(2024, 3, 1);
    const int employee = hire(), hall = add(*BDM->ZestawBadanT, {{u"B_nazwa", u"Hala"_s}}),
              welder = add(*BDM->StanowiskaT, {{u"Nazwa", u"Spawacz"_s}, {u"X_IZestawBadan", hall}});
    ExecQuery(u"INSERT INTO UMPRACA (X_IPracownik, OkresOd, X_IStanowiska, X_Sym, Status) "
              u"VALUES (%1, '20240301', %2, 0, 0)"_s.arg(employee)
                  .arg(welder),
              false, 60);
    // No set is given, so the one found must come from the position: employee to welder to hall.
    add(*PDM->BadaniaT, {});
    EXPECT_EQ(PDM->BadaniaT[u"X_IZestawBadan"].AsInteger(), hall);
    // The day before the position begins has no set, which is reported as 0.
    EXPECT_EQ(BDM->DajZestawBadanWgAktualnegoStanowiska(day(2024, 2, 29)), 0);
}

TEST_F(Health, ADisabilityHasItsPeriodInOrder) {
    hire();
    const ModuleTable decisions = BDM->NiepelnosprawnoscT;
    // The dates are entered the wrong way round, and the earlier one, 31 March, must end up as the
    // start.
    add(*decisions, {{u"Okres_od", day(2024, 5, 1)}, {u"Okres_do", day(2024, 3, 31)}});
    EXPECT_EQ(decisions[u"Okres_od"].AsDateTime(), day(2024, 3, 31));
    EXPECT_EQ(decisions[u"Stopien_niepelnosprawn"].DisplayText(), u"brak"_s);
}

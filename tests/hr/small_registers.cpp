/*
 * These tests cover small registers of the personnel department: employers, signatories of tax
 * forms, number series, events, earlier employment and deleted employees. Most add rows through
 * the module's tables and read them back with SQL, so they see what the tables fill in or change
 * on their own. The employer test also changes global settings and checks that the open tables
 * follow. The final test needs no database and picks an insurance registration from a list of
 * documents.
 */
#include "hr/administration_module.h"
#include "hr/registers/title_in_force.h"
#include "interface/r_api_modules.h"
#include "main/data.h"
#include "personnel/civil_contracts/number_layout.h"
#include "personnel/staff.h"
#include "platform/system/format_number.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

class HrRegisters : public Staff {};

} // namespace

TEST_F(HrRegisters, ThereIsOneMainEmployer) {
    // The second employer marked FM below takes the mark away from this one. The APT mark is
    // separate and stays.
    add(*BDM->PracodawcyT, {{u"Pracodawca", u"Huta"}, {u"FM", true}, {u"APT", true}});
    const int agency = BDM->PracodawcyT[u"X_I"].AsInteger();
    hire();
    add(*BDM->PracodawcyT, {{u"Pracodawca", u"Kopalnia"}, {u"FM", true}});
    EXPECT_THAT(stored(u"SELECT Pracodawca, FM FROM PRACODAWCY ORDER BY X_I"_s),
                ElementsAre(u"Huta|0"_s, u"Kopalnia|1"_s));
    // Clearing the mark in the other row must not move the table away from the employer just
    // added.
    EXPECT_EQ(BDM->PracodawcyT[u"Pracodawca"].AsString(), u"Kopalnia");
    // The next key belongs to Kopalnia, which has no APT mark, and -1 belongs to nobody.
    EXPECT_TRUE(BDM->PracodawcaAPT(agency) && !BDM->PracodawcaAPT(agency + 1) && !BDM->PracodawcaAPT(-1));
    // A host can't answer the question whether everybody changes his employer.
    EXPECT_THAT(stored(u"SELECT COUNT(*) FROM PRACOWNK WHERE X_IPracodawcy=%1"_s.arg(agency + 1)),
                ElementsAre(u"0"_s));
}

TEST_F(HrRegisters, SwitchingTheEmployerShowsHisRows) {
    ExecQuery(u"INSERT INTO PRACODAWCY (Pracodawca) VALUES ('Huta'), ('Kopalnia')"_s, false, 60);
    const QStringList employers = stored(u"SELECT X_I FROM PRACODAWCY ORDER BY X_I"_s);
    // The tables are closed before the settings change, so they are opened again under the new
    // ones.
    RApi::CloseDaneXTables();
    const QScopedValueRollback asFirms(MainVar::mainPracAsFirm, true),
        upkeepIsDue(MainVar::ForceCreate, true);
    // These two get no new value here. They are remembered because SetMainPcdIde changes them, and
    // later tests need the old ones.
    const QScopedValueRollback context(MainVar::mainPcdIde);
    const QScopedValueRollback mainFirm(MainVar::mainPcdMainFirm);
    const RADOTable &groups = *BDM->GrupaT, &employees = *PDM->PracownikT;
    const auto shown = [&] { return std::pair(employees.RecordCount(), groups.RecordCount()); };

    PDM->PracownikT->Reopen();
    for (const QString &employer : employers) {
        RApi::SetMainPcdIde(employer.toInt(), false);
        ASSERT_EQ(MainVar::mainLastError, u"");
        hire(u"Nowak", u"Anna");
        add(*BDM->GrupaT, {{u"Nazwa", employer}});
        // Each employer sees the one employee and the one group added under him, although the rows
        // of the earlier employer are still in the database.
        EXPECT_EQ(shown(), std::pair(1, 1));
    }
    // Switching must end this open edit, which is checked after the switch.
    PDM->PracownikT->Edit();
    // Key 0 stands for all employers together, so both employees and both groups appear.
    RApi::SetMainPcdIde(0, false);
    EXPECT_EQ(shown(), std::pair(2, 2));
    EXPECT_TRUE(MainVar::mainPcdMainFirm && !employees.Editing());
    // With true as the second argument the employer becomes the current one, but the tables go on
    // showing the rows of both.
    RApi::SetMainPcdIde(employers[0].toInt(), true);
    EXPECT_EQ(shown(), std::pair(2, 2));
    // An unknown employer is reported, and the one chosen before stays in force.
    RApi::SetMainPcdIde(987, false);
    EXPECT_TRUE(MainVar::mainLastError.contains(u"Brak pracodawcy"));
    EXPECT_EQ(MainVar::mainPcdIde, employers[0].toInt());

    // What a host has open is not in the way, and what he has asked for isn't done again.
    BDM->LkPracodawcyT->SetFilter(u"[Pracodawca]='Huta'"_s);
    // The filter leaves only Huta visible, while the switch below goes to Kopalnia and must still
    // find it.
    BDM->LkPracodawcyT->SetFiltered(true);
    // This query inserts a group before it selects. If switching ran it again, there would be four
    // groups and not the expected three: two from the loop and C.
    EXPECT_NE(
        RApi::OpenQuery(u"INSERT INTO GRUPY (Nazwa) VALUES ('C') SELECT X_I, X_IPCD FROM GRUPY"_s, false), 0);
    RApi::SetMainPcdIde(employers[1].toInt(), false);
    EXPECT_EQ(MainVar::mainPcdIde, employers[1].toInt());
    EXPECT_THAT(stored(u"SELECT COUNT(*) FROM GRUPY"_s), ElementsAre(u"3"_s));
}

TEST_F(HrRegisters, TaxFormsAreSignedByTheUserTheBranchOrTheFirm) {
    // Each source of a signature gets its own surname, so the result tells which one was used.
    ExecQuery(u"UPDATE FIRM SET Imie_os_PIT='Jan', Nazwisko_os_PIT='Firmowy', Stanowisko_os_PIT='prezes', "
              u"Nazwisko_os_reprez='Reprezentant'"_s,
              true, 60);
    // All users get the same surname, so it doesn't matter who is logged in.
    ExecQuery(u"UPDATE USERS SET Nazwisko='Wilk'"_s, true, 60);
    DM->FirmT->Requery();
    hire();
    // The branch has a first name but no surname yet, which is not enough for it to sign.
    const int branch = add(*BDM->OddzialT, {{u"Nazwa", u"Gdynia"}, {u"Imie_os_PIT", u"Ewa"}});
    change(*PDM->ZatrT, {{u"X_IOddzial", branch}});
    const auto surname = [](bool forMany) {
        QString text;
        BDM->ImieNazwiskoPIT(1, forMany, text);
        return text;
    };
    const QScopedValueRollback branches(MainVar::mainExDzial, true);
    EXPECT_EQ(surname(false), u"Firmowy"); // the branch names nobody in full
    ExecQuery(u"UPDATE DZIAL SET Nazwisko_os_PIT='Morska' WHERE X_I=%1"_s.arg(branch), false, 60);
    EXPECT_EQ(surname(false), u"Morska");
    // For many people at once the branch is passed over and the firm signs, as they needn't share
    // one.
    EXPECT_EQ(surname(true), u"Firmowy");
    // This setting puts the user before the branch, which still has its surname.
    change(*DM->FirmT, {{u"User_PIT", true}});
    EXPECT_EQ(surname(false), u"Wilk");

    QString text = u"?"_s;
    // For 3 the text is left as it came in, so a caller must give it a sensible value first.
    BDM->ImieNazwiskoPITOsobaReprezentujaca(3, false, text);
    EXPECT_EQ(text, u"?");
    BDM->ImieNazwiskoPITOsobaReprezentujaca(1, false, text);
    EXPECT_EQ(text, u"Reprezentant");
}

TEST_F(HrRegisters, NewCompaniesHaveTheUsualNumberSeries) {
    // Opening the empty registers is what fills them with the usual rows.
    BDM->RejestrPracT->Reopen();
    BDM->RejestrUZT->Reopen();
    EXPECT_THAT(stored(u"SELECT Nazwa, Uklad_numeru, Pierwszy FROM RejestrPrac"_s),
                ElementsAre(u"Podstawowy|#|1"_s));
    EXPECT_THAT(stored(u"SELECT Nazwa, Uklad_numeru FROM RejestrUZ ORDER BY X_I"_s),
                ElementsAre(u"Umowy zlecenia|#/RR/Zlec"_s, u"Umowy o dzieło|#/RR/Dzieło"_s));
    EXPECT_EQ(BDM->RejestrUZT->RecordCount(), 2);
    BDM->RejestrUZT->Last();
    // The year and month are put into the layout first, turning RR into 24. The number then
    // replaces the #, so 12 gives 12/24/Dzieło.
    const QString layout = layoutOn(BDM->RejestrUZT[u"Uklad_numeru"].AsString(), 2024, 5);
    EXPECT_EQ(formatFloat(layout, 12), u"12/24/Dzieło");
}

TEST_F(HrRegisters, AnEventBeginsWithTheDescriptionOfItsKind) {
    const int kind = add(*BDM->tblZdarzenia, {{u"Nazwa", u"Jubileusz"}, {u"Opis", u"dyplom"}});
    hire();
    add(*BDM->tblEwidZdarz, {{u"X_IZdarzenia", kind}});
    // The kind is given again together with a text of its own, and the kind's description must not
    // replace that text.
    change(*BDM->tblEwidZdarz, {{u"Opis", u"kwiaty"}, {u"X_IZdarzenia", kind}});
    EXPECT_THAT(stored(u"SELECT Opis FROM EWID_ZDARZ"_s), ElementsAre(u"kwiaty"_s));
    // A new event starts with the kind's description, whatever was written in the earlier one.
    add(*BDM->tblEwidZdarz, {{u"X_IZdarzenia", kind}});
    EXPECT_EQ(BDM->tblEwidZdarz[u"Opis"].AsString(), u"dyplom");
}

TEST_F(HrRegisters, ContractsOfTheHistoryBelongToTheRowOnDisplay) {
    hire();
    const auto employedBefore = [](QStringView name, int year) {
        return add(
            *PDM->HistoriaT,
            {{u"Nazwa_zakladu", name.toString()}, {u"Od", day(year, 1, 1)}, {u"Do", day(year, 12, 31)}});
    };
    const int first = employedBefore(u"Huta", 2010);
    employedBefore(u"Kopalnia", 2012);
    BDM->HistZatrT->ForceReopen();
    // The row for 2010 is chosen although the one for 2012 was added later, so the contract can't
    // simply belong to the newest.
    ASSERT_TRUE(BDM->HistZatrT->Locate(u"X_I"_s, first));
    add(*BDM->UmPracaHistZatrT, {{u"Etat_licznik", 4.0}});
    const ModuleTable contract = BDM->UmPracaHistZatrT;
    EXPECT_EQ(contract[u"X_IAktZatrudnienie"].AsInteger(), first);
    EXPECT_EQ(contract[u"OkresOd"].AsDateTime(), day(2010, 1, 1));
    // Only the numerator 4 was entered. The denominator 8 is filled in, and 4 / 8 gives the
    // fraction 0.5 below.
    EXPECT_EQ(contract[u"Wymiar"].AsString(), u"4 / 8");
    EXPECT_EQ(contract[u"Etat"].AsFloat(), 0.5);
}

TEST_F(HrRegisters, DeletedEmployeesAreOnlyShown) {
    hire();
    // Delete ends in an abort even though it has done its work, so callers must expect the
    // exception.
    EXPECT_THROW(PDM->PracownikT->Delete(), AbortException); // he is only marked
    BDM->PracKoszT->ForceReopen();
    EXPECT_EQ(BDM->PracKoszT[u"Nazwisko_Imie"].AsString(), u"Nowak Anna");
    EXPECT_THROW(BDM->PracKoszT->Edit(), AbortException);
    EXPECT_THROW(BDM->PracKoszT->Delete(), AbortException);
}

TEST(TitleInForce, PrefersTheTitleAndTheKindAskedFor) {
    // The first and last documents leave their kind at its default, which shows as 0 in the
    // results. The third one ends the title 011000 on 1 July.
    const ZusDocument documents[] = {
        {.title = u"011000"_s, .registered = encodeDate(2024, 1, 1)},
        {.kind = zusZZA, .title = u"041100"_s, .registered = encodeDate(2024, 3, 1)},
        {.kind = zusZWUA, .title = u"011000"_s, .deregistered = encodeDate(2024, 7, 1)},
        {.title = u"041100"_s, .registered = encodeDate(2024, 8, 1)},
    };
    const auto found = [&](const QString &title, int month, std::optional<int> kind = std::nullopt) {
        const TDateTime from = encodeDate(2024, month, 1);
        // The period is a whole month: for June it runs from the 1st to the 30th.
        const auto registration = registrationUnder(title, kind, documents, from, addMonths(from, 1) - 1);
        return registration ? u"%1/%2"_s.arg(registration->title).arg(registration->kind) : QString();
    };
    EXPECT_EQ(found(u"011000"_s, 6), u"011000/0");
    // No document has this title, so the latest registration in force is taken, that of March and
    // not that of January.
    EXPECT_EQ(found(u"3000"_s, 6), u"041100/1");
    EXPECT_EQ(found(u"011000"_s, 7), u"041100/1"); // a deregistration ends nobody else's title
    // Two registrations share this title by September, and the later one, of August, wins. Asking
    // for its kind brings back the one of March.
    EXPECT_EQ(found(u"041100"_s, 9), u"041100/0");
    EXPECT_EQ(found(u"041100"_s, 9, zusZZA), u"041100/1");
    // No registration of this title or kind is in force in September, so the search falls back to
    // the latest one.
    EXPECT_EQ(found(u"011000"_s, 9, zusZWUA), u"041100/0");
    // Nothing was registered before 2024, so there is nothing to fall back to.
    EXPECT_EQ(registrationUnder(u"3000"_s, std::nullopt, documents, encodeDate(2023, 1, 1),
                                encodeDate(2023, 12, 31)),
              std::nullopt);
}

#include "hr/administration_module.h"
#include "interface/r_api_recruitment.h"
#include "main/data.h"
#include "personnel/registers/training_intervals.h"
#include "personnel/staff.h"
#include "support/zloty.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class EmployeeRegisters : public Staff {
protected:
    static int declare(int kind, TDateTime on, double rate, int status = 0) {
        return add(*PDM->PPKT,
                   {{u"Rodzaj", kind}, {u"Data_dekl", on}, {u"Proc_PPK", rate}, {u"Status", status}});
    }
    static double basicRateIn(int year, int month) {
        return PDM->GetPPK(0, day(year, month, 1), day(year, month, 28)).toDouble();
    }
    static TDateTime dueAfter(TDateTime course, int stage, int kind = 1) {
        add(*PDM->KursyBHPT, {{u"Data_kursu", course}, {u"Rodzaj_kursu", stage}, {u"Typ_kursu", kind}});
        return PDM->KursyBHPT[u"Termin_kursu"].AsDateTime();
    }
};

TEST_F(EmployeeRegisters, TheLastApprovedDeclarationGivesThePPKRate) {
    change(*DM->FirmT, {{u"PPK_Dod", 1.0}});
    ExecQuery(u"INSERT INTO FIELDHIST (X_TableName, X_FieldName, X_IRec, [Do], [Value]) "
              u"VALUES ('FIRM', 'PPK_Dod', 1, '20211231', '0,5')"_s,
              false, 60);
    hire();
    declare(0, day(2021, 2, 15), 2);
    declare(1, day(2021, 5, 2), 1, 1);
    declare(2, day(2021, 12, 5), 7);
    declare(0, day(2021, 12, 20), 0.5);
    declare(2, day(2022, 6, 1), 2);

    EXPECT_THAT((std::vector{basicRateIn(2021, 2), basicRateIn(2021, 3), basicRateIn(2021, 12),
                             basicRateIn(2022, 1), basicRateIn(2022, 7)}),
                ElementsAre(0, 2, 2, 0.5, 0));
    EXPECT_EQ(PDM->GetPPK(0, day(2021, 12, 4), day(2021, 12, 5)), zl(2));
    EXPECT_EQ(PDM->GetPPK(0, day(2021, 12, 5), day(2021, 12, 6)), Money()) << "resigned on that day";
    EXPECT_EQ(PDM->GetPPK(0, day(2021, 3, 1), day(2021, 3, 1)), Money());
    EXPECT_EQ(PDM->GetPPK(3, day(2021, 3, 1), day(2021, 3, 31)), Money());
    EXPECT_THAT(stored(u"SELECT Proc_PPK_Zakl, Zatwierdzil_wniosek FROM PPK ORDER BY X_I"_s),
                ElementsAre(u"0,5|ADMIN"_s, u"0,5|"_s, u"0,5|ADMIN"_s, u"0,5|ADMIN"_s, u"1|ADMIN"_s));
    hire(u"Kot");
    EXPECT_EQ(basicRateIn(2021, 3), 0);
}

TEST_F(EmployeeRegisters, PPKDeclarationsKeepTheirLimitsAndOrder) {
    hire();
    const QString basicRate = u"Podstawowa składka PPK musi zawierać się w zakresie 0.5% - 2.0%"_s;
    EXPECT_EQ(refusalOf([] { declare(0, day(2021, 1, 1), 0.4); }), basicRate);
    EXPECT_EQ(refusalOf([] { declare(0, day(2021, 1, 1), 2.1); }), basicRate);
    EXPECT_EQ(refusalOf([] {
                  add(*PDM->PPKT, {{u"Proc_PPK_Dod", 2.1}});
              }),
              u"Dodatkowa składka PPK nie może być większa niż 2.0%"_s);
    EXPECT_EQ(refusalOf([] {
                  add(*PDM->PPKT, {{u"Proc_PPK_Zakl", 2.6}});
              }),
              u"Dodatkowa składka PPK pracodawcy nie może być większa niż 2.5%"_s);

    declare(0, day(2021, 1, 1), 0);
    const int second = declare(1, day(2021, 3, 1), 1);
    declare(1, day(2021, 5, 1), 1);
    declare(1, day(2021, 9, 1), 1);
    EXPECT_EQ(refusalOf([] { declare(1, day(2021, 8, 1), 1); }),
              u"Data obowiązywania nie może być mniejsza od daty ostatniego wpisu"_s);
    const auto moveSecondTo = [&](TDateTime date) {
        PDM->PPKT->Locate(u"X_I"_s, second);
        return refusalOf([&] { change(*PDM->PPKT, {{u"Data_dekl", date}}); });
    };
    EXPECT_EQ(moveSecondTo(day(2020, 12, 1)),
              u"Data obowiązywania nie może być mniejsza od daty poprzedniego wpisu"_s);
    EXPECT_EQ(moveSecondTo(day(2021, 6, 1)),
              u"Data obowiązywania nie może być większa od daty następnego wpisu"_s);
    EXPECT_EQ(moveSecondTo(day(2021, 5, 9)), QString());
}

TEST(TrainingIntervals, ByTheContract) {
    const struct {
        ContractedWork work;
        int afterInitial, afterLater;
    } cases[] = {
        {{}, 12, 72},
        {{.managing = true}, 6, 72},
        {{.manual = true}, 12, 36},
        {{.managing = true, .manual = true, .inSpecialConditions = true}, 6, 12},
        {{.inSpecialConditions = true}, 12, 72},
    };
    for (const auto &[work, afterInitial, afterLater] : cases) {
        EXPECT_EQ(monthsToNextTraining(safetyKindOf(work, true), true), afterInitial);
        EXPECT_EQ(monthsToNextTraining(safetyKindOf(work, false), false), afterLater);
    }
    EXPECT_EQ(monthsToNextTraining(7, false), std::nullopt);
}

TEST_F(EmployeeRegisters, TheNextSafetyCourseIsDueByPositionOrKindOfCourse) {
    hire();
    add(*PDM->KursyBHPT, {{u"Data_kursu", day(2019, 1, 31)}});
    add(*PDM->KursyBHPT, {{u"Data_kursu", day(2019, 2, 28)}});
    EXPECT_THAT(stored(u"SELECT Rodzaj_kursu, Termin_kursu FROM KURSYBHP ORDER BY X_I"_s),
                ElementsAre(u"0|31-01-2020"_s, u"2|28-02-2025"_s));

    const int manager = add(*BDM->StanowiskaT, {{u"Nazwa", u"Kierownik"}, {u"RodzajBHP", 1}});
    const int labourer = add(*BDM->StanowiskaT, {{u"Nazwa", u"Tokarz"}, {u"RodzajBHP", 2}});
    ExecQuery(
        u"INSERT INTO UMPRACA (X_IAktZatrudnienie, X_Sym, Status, Data_zawarcia_umowy, OkresOd, OkresDo, "
        u"X_IStanowiska) VALUES (:Z, 0, 0, '20200101', '20200101', '20211231', :First), "
        u"(:Z, 0, 0, '20220101', '20220101', NULL, :Second), (:Z, 0, 1, '20220201', '20220201', NULL, :First)"_s,
        {{u"Z"_s, PDM->ZatrT[u"X_I"].Value()}, {u"First"_s, manager}, {u"Second"_s, labourer}}, false, 60);
    EXPECT_EQ(dueAfter(day(2022, 3, 10), 2), day(2025, 3, 10));
    EXPECT_EQ(dueAfter(day(2021, 3, 10), 0), day(2021, 9, 10));
    EXPECT_EQ(dueAfter(day(2019, 3, 10), 1), day(2024, 3, 10)); // before any contract: the first
    EXPECT_EQ(PDM->KursyBHPT[u"Rodzaj_kursu"].DisplayText(), u"szkolenie podstawowe"_s);
    EXPECT_EQ(PDM->KursyBHPT->CodeTexts(u"Rodzaj_kursu"_s)->Texts.size(), 2);
    EXPECT_TRUE(PDM->CheckBHPStanowiska(day(2022, 3, 10)));
    EXPECT_EQ(BDM->LkStanowiskaT[u"X_I"].AsInteger(), labourer);

    add(*BDM->KursyBHPRodzajT, {{u"Nazwa", u"BHP"}});
    const int firstAid = add(*BDM->KursyBHPRodzajT,
                             {{u"Nazwa", u"Pomoc"}, {u"waznosc_sw", 1 + 2 * 65536}, {u"waznosc_so", 9999}});
    EXPECT_EQ(dueAfter(day(2022, 3, 10), 0, firstAid), day(2023, 5, 10));
    EXPECT_EQ(dueAfter(day(2022, 3, 10), 2, firstAid), 0);
    EXPECT_EQ(dueAfter(day(2022, 3, 10), 2, firstAid + 1), day(2022, 3, 10));
}

TEST_F(EmployeeRegisters, TheInstructionFollowsTheCourse) {
    hire();
    add(*PDM->KursyBHPT, {{u"Data_kursu", day(2022, 3, 10)},
                          {u"Instr_stan_od", day(2022, 3, 12)},
                          {u"Instr_stan_do", day(2022, 3, 14)}});
    const struct {
        QStringView field;
        Variant value;
        QStringView refusal;
    } cases[] = {
        {u"Instr_stan_od", day(2022, 3, 9),
         u"Data instruktażu od nie może być wcześniejsza od daty kursu (10-03-2022)"},
        {u"Instr_stan_od", day(2022, 3, 15),
         u"Data instruktażu od nie może być późniejsza od daty instruktażu do (14-03-2022)"},
        {u"Instr_stan_do", day(2022, 3, 9),
         u"Data instruktażu do nie może być wcześniejsza od daty kursu (10-03-2022)"},
        {u"Instr_stan_do", day(2022, 3, 11),
         u"Data instruktażu do nie może być wcześniejsza od daty instruktażu od (12-03-2022)"},
        {u"Instr_stan_od", {}, u""},
    };
    for (const auto &each : cases)
        EXPECT_EQ(refusalOf([&] {
                      change(*PDM->KursyBHPT, {{each.field, each.value}});
                  }),
                  each.refusal.toString());
}

TEST_F(EmployeeRegisters, PensionsComeFromAndGoWithTheInsuranceRow) {
    const int pensioner = hire(u"Kot");
    change(*PDM->UbezpieczeniaT, {{u"Numer_emerytury_renty", u"E/1"}});
    hire();
    PDM->EmeryturyT->Close();
    ExecQuery(u"DROP TABLE EMERYTURY"_s, false, 60);
    const QScopedValueRollback upkeepDue(MainVar::ForceCreate, true);
    PDM->EmeryturyT->Reopen(true);
    PDM->EmeryturyT->ForceReopen();
    add(*PDM->EmeryturyT, {{u"Numer_emerytury_renty", u"R/2"}});
    const QString numbers = u"SELECT Numer_emerytury_renty FROM EMERYTURY ORDER BY X_I"_s;
    EXPECT_THAT(stored(numbers), ElementsAre(u"E/1"_s, u"R/2"_s));

    PDM->PracownikT->Locate(u"X_I"_s, pensioner);
    PDM->EmeryturyT->Insert();
    PDM->EmeryturyT[u"Rezygnacja"].SetText(u"Nie"_s);
    EXPECT_EQ(PDM->EmeryturyT[u"Rezygnacja"].DisplayText(), u"X"_s);
    PDM->EmeryturyT->Post();
    PDM->EmeryturyT->ResetFilter(u"Rezygnacja=1"_s, {});
    PDM->UbezpieczeniaT->Delete();
    EXPECT_THAT(stored(numbers), ElementsAre(u"R/2"_s));
}

TEST_F(EmployeeRegisters, OlderCarsAndExaminationsAreUpgraded) {
    PDM->SamochodT->Close();
    PDM->BadaniaT->Close();
    ExecQuery(u"DROP TABLE Samochod "
              u"CREATE TABLE Samochod (X_IPracownik int NOT NULL PRIMARY KEY, Nr_rejestracyjny varchar(8), "
              u"Marka varchar(20), Pojemnosc_skokowa smallint, Termin_bad_techn datetime) "
              u"ALTER TABLE Badania DROP COLUMN Data_skierow"_s,
              false, 60);
    ExecQuery(u"INSERT INTO Samochod (X_IPracownik, Marka) VALUES (1, 'Syrena'), (2, NULL) "
              u"INSERT INTO Badania (X_IPracownik, Data_badan) VALUES (1, '20200304')"_s,
              false, 60);
    const QScopedValueRollback upkeepDue(MainVar::ForceCreate, true);
    PDM->SamochodT->Reopen();
    PDM->BadaniaT->Reopen();
    ExecQuery(u"INSERT INTO Samochod (X_IPracownik, Marka) VALUES (1, 'Nysa')"_s, false, 60);
    EXPECT_THAT(stored(u"SELECT Marka FROM Samochod ORDER BY X_I"_s), ElementsAre(u"Syrena"_s, u"Nysa"_s));
    EXPECT_THAT(stored(u"SELECT Data_skierow FROM Badania"_s), ElementsAre(u"04-03-2020"_s));
}

TEST_F(EmployeeRegisters, ACandidateHasAStageAndRowsOfHisOwn) {
    const int employee = hire();
    const int position = add(*BDM->StanowiskaT, {{u"Nazwa", u"Tokarz"}});
    EXPECT_EQ(refusalOf([] {
                  add(*PDM->RekrutT, {{u"Nazwisko", u"Kot"}, {u"Imie", u"Jan"}});
              }),
              u"Nieokreślone stanowisko"_s);
    const int candidate =
        add(*PDM->RekrutT, {{u"Nazwisko", u"Kot"}, {u"Imie", u"Jan"}, {u"X_IStanowisko", position}});
    change(*PDM->RekrutT, {{u"Ocena", 4.5}});
    EXPECT_THAT(stored(u"SELECT X_I_REKRUT FROM REKRETAP"_s), ElementsAre(QString::number(candidate)));

    RApi::PrepareRekrutDetails(true);
    add(*PDM->PracDaneT, {{u"Imie_ojca", u"Adam"}});
    add(*PDM->AdresT, {{u"M_Ulica", u"Długa"}});
    const QString owners = u"SELECT X_IPracownik, X_IRekrut, Plec FROM PracDane ORDER BY X_IPracownik"_s;
    const QString ofEmployee = u"%1||0"_s.arg(employee);
    hire(u"Lis", u"Ewa"); // must not take the candidate's rows for hers
    EXPECT_THAT(stored(owners), ElementsAre(u"-%1|%1|1"_s.arg(candidate), ofEmployee));

    PDM->RekrutT->Delete();
    EXPECT_THAT(stored(owners), ElementsAre(ofEmployee));
    EXPECT_THAT(stored(u"SELECT X_IPracownik FROM ADRES WHERE X_IPracownik<0"_s), IsEmpty());
    EXPECT_THAT(stored(u"SELECT X_I FROM REKRETAP"_s), IsEmpty());
    EXPECT_TRUE(BDM->RekrEtapyT->IsEmpty());

    add(*PDM->RekrutT, {{u"Nazwisko", u"Sowa"}, {u"Imie", u"Ida"}, {u"X_IStanowisko", position}});
    add(*PDM->PracDaneT, {{u"Imie_ojca", u"Jan"}});

    RApi::PrepareRekrutDetails(false);
    PDM->PracownikT->Locate(u"X_I"_s, employee);
    EXPECT_EQ(PDM->PracDaneT[u"X_IPracownik"].AsInteger(), employee);
    EXPECT_EQ(std::ranges::count(PDM->RekrutT->MasterDetail, PDM->AdresT->Name,
                                 [](const TMasterDetail &entry) { return entry.DTable->Name; }),
              0);
    PDM->RekrutT->Delete(); // while the tables show the employees' rows
    EXPECT_THAT(stored(owners), ElementsAre(ofEmployee));
}

} // namespace

// What other rules ask about the current employee and his employment.

#include "hr/administration_module.h"
#include "interface/r_api_employments.h"
#include "main/data.h"
#include "payroll/pay_list_module.h"
#include "personnel/staff.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using namespace MainVar;

using EmploymentQuestions = Staff;

TEST_F(EmploymentQuestions, OptionsComeFromTheNearestUnitWithSettingsOfItsOwn) {
    enum Level { team = -1, department = 0, branch = 1 };
    const auto unit = [](Level level, bool own, bool ECP) {
        ExecQuery(
            u"INSERT INTO Dzial (X_J, Strukt, Indywidualne, ECP) SELECT COUNT(*)+1, :Level, :Own, :ECP FROM Dzial"_s,
            {{u"Level"_s, int(level)}, {u"Own"_s, own}, {u"ECP"_s, ECP}}, false, 60);
        return stored(u"SELECT MAX(X_I) FROM Dzial"_s).front().toInt();
    };
    const int ownTeam = unit(team, true, false), plainTeam = unit(team, false, false);
    const int ownDepartment = unit(department, true, true), plainDepartment = unit(department, false, true);
    const int ownBranch = unit(branch, true, false);
    for (RADOTable *lookup : {BDM->LkZespolT, PDM->LkDzialT, BDM->LkOddzialT})
        lookup->Requery();
    change(*DM->FirmT, {{u"ECP", true}});
    hire();

    const struct {
        int team, department, branch;
        bool structure, ECP;
    } cases[] = {
        {ownTeam, ownDepartment, ownBranch, true, false},
        {ownTeam, ownDepartment, ownBranch, false, true},
        {plainTeam, ownDepartment, ownBranch, true, true},
        {plainTeam, plainDepartment, ownBranch, true, false},
        {plainTeam, plainDepartment, ownBranch, false, true},
        {0, 999, 0, true, true},
    };
    for (const auto &row : cases) {
        SCOPED_TRACE(&row - cases);
        const QScopedValueRollback structure(mainExDzial, row.structure);
        change(*PDM->ZatrT,
               {{u"X_IZespol", row.team}, {u"X_IDzial", row.department}, {u"X_IOddzial", row.branch}});
        EXPECT_EQ(PDM->GetZatrIndParams(u"ECP"), row.ECP);
    }

    const QScopedValueRollback structure(mainExDzial, true);
    change(*PDM->ZatrT, {{u"X_IZespol", ownTeam}});
    BDM->LkZespolT->SetFilter(u"X_I=0"_s, {});
    EXPECT_FALSE(PDM->GetZatrIndParams(u"ECP")) << "behind a host's filter";
}

TEST_F(EmploymentQuestions, EntriesOutsideTheEmploymentGetAWarning) {
    const auto warning = [](TDateTime from, TDateTime to) {
        mainLastError.clear();
        PDM->ValidateZatr(from, to);
        return mainLastError.section(u" (Ostrzeżenie"_s, 0, 0);
    };
    hire();
    employ(day(2020, 1, 1));
    EXPECT_EQ(warning(day(2019, 12, 31), 0),
              u"Pracownik Nowak Anna : Wpis wykracza poza okres zatrudnienia (01-01-2020 - >>)"_s);
    employ(day(2020, 1, 1), day(2020, 12, 31));
    EXPECT_EQ(warning(day(2020, 1, 1), day(2020, 12, 31)) + warning(day(2020, 6, 1), 0), QString());
    EXPECT_EQ(warning(day(2020, 12, 31), day(2021, 1, 1)),
              u"Pracownik Nowak Anna : Wpis wykracza poza okres zatrudnienia (01-01-2020 - 31-12-2020)"_s);
    EXPECT_EQ(warning(day(2021, 1, 1), day(2021, 1, 2)),
              u"Pracownik Nowak Anna : Wpis poza okresem zatrudnienia (01-01-2020 - 31-12-2020)"_s);
    RApi::SetDontValidateZatr(true);
    EXPECT_EQ(warning(day(2021, 1, 1), day(2021, 1, 2)), QString());

    EXPECT_EQ(PDM->GetAktZatr(1, day(2020, 3, 31)), 3);
    EXPECT_EQ(PDM->GetHistZatr(stazUrlop, 0, day(2024, 1, 1)), 1);
}

TEST_F(EmploymentQuestions, APayAgreementBeginsWithItsFirstContractRow) {
    hire();
    ExecQuery(
        u"INSERT INTO UMPRACA (X_IAktZatrudnienie, X_Sym, Typ_umowy, X_IAngaz, Data_zawarcia_umowy, OkresOd, "
        u"OkresDo, Data_zmiany_warunkow, Data_obowiaz_nowych_war) VALUES "
        u"(:Z, 0, 0, 1, '20200101', '20200101', '20200229', NULL, NULL), "
        u"(:Z, 0, 1, 2, '20200101', '20200301', '20200430', '20200220', NULL), "
        u"(:Z, 0, 1, 2, '20200101', '20200501', '20200630', '20200420', '20200501'), "
        u"(:Z, 0, 1, 3, '20200101', '20200701', NULL, '20200620', '20200701')"_s,
        {{u"Z"_s, PDM->ZatrT[u"X_I"].Value()}}, false, 60);
    LDM->TmpUmPracaT->Requery();
    EXPECT_EQ(PDM->AngazChanged(day(2019, 1, 1), day(2019, 1, 31)), 0);
    EXPECT_EQ(PDM->AngazChanged(day(2020, 2, 1), day(2020, 2, 29)), 0);
    EXPECT_EQ(PDM->AngazChanged(day(2020, 6, 1), day(2020, 6, 30)), day(2020, 2, 20));
    EXPECT_EQ(PDM->AngazChanged(day(2020, 6, 1), day(2020, 7, 1)), day(2020, 7, 1));
}

TEST_F(EmploymentQuestions, AgeSexDisabilityAndPension) {
    EXPECT_FALSE(PDM->PlecPracownika()) << "there is nobody";
    hire(u"Kowalski", u"Jan");
    EXPECT_TRUE(PDM->PlecPracownika());
    const int employee = hire();
    EXPECT_FALSE(PDM->PlecPracownika());

    change(*PDM->PracDaneT, {{u"Data_urodzenia", day(1960, 3, 1)}});
    const struct {
        TDateTime on;
        int mode;
        bool dayBefore;
        int age, otherAge;
    } cases[] = {
        {day(1960, 2, 29), 0, true, 0, 0},    {day(2020, 1, 1), 0, false, 60, 60},
        {day(2020, 3, 31), 1, false, 59, 60}, {day(2020, 4, 1), 1, false, 60, 61},
        {day(2020, 3, 1), 1, true, 60, 61},   {day(2020, 2, 29), 2, true, 59, 59},
        {day(2020, 3, 1), 2, false, 60, 60},
    };
    for (const auto &row : cases) {
        SCOPED_TRACE(&row - cases);
        EXPECT_EQ(PDM->WiekPracownika(row.on, row.mode, row.dayBefore), row.age);
        EXPECT_EQ(PDM->WiekPracownika2(row.on, row.mode, row.dayBefore), row.otherAge);
    }

    ExecQuery(
        u"INSERT INTO Niepelno (X_IPracownik, Stopien_niepelnosprawn, Okres_od, Okres_do) VALUES "
        u"(:E, 2, '20210101', NULL), (:E, 3, '20200101', '20201231') "
        u"INSERT INTO EMERYTURY (X_IPracownik, Data_emerytury_renty_OD, Rezygnacja) VALUES (:E, '20200101', 1)"_s,
        {{u"E"_s, employee}}, false, 60);
    BDM->NiepelnosprawnoscT->Requery();
    PDM->EmeryturyT->Requery();
    EXPECT_EQ(PDM->GetStopienNiepelnospr(day(2019, 1, 1), day(2019, 12, 31)), 0);
    EXPECT_EQ(PDM->GetStopienNiepelnospr(day(2020, 12, 31), day(2021, 1, 31)), 3);
    EXPECT_EQ(PDM->GetStopienNiepelnospr(day(2030, 1, 1), day(2030, 1, 31)), 2);
    EXPECT_FALSE(PDM->UlgaDlaEmerytow(day(2020, 2, 29)));
    EXPECT_TRUE(PDM->UlgaDlaEmerytow(day(2020, 3, 1)));
}

TEST_F(EmploymentQuestions, FeaturesKeepTheirValuesInANewLayout) {
    const auto define = [](int place, bool ofEmployees = true) {
        ExecQuery(u"INSERT INTO Cechy (X_J, Nazwa, Cecha_pracownicza) VALUES (:Place, 'C', :Own)"_s,
                  {{u"Place"_s, place}, {u"Own"_s, ofEmployees}}, false, 60);
        return stored(u"SELECT MAX(X_I) FROM Cechy"_s).front().toInt();
    };
    hire();
    const int height = define(5);
    PDM->SetCechyItems();
    change(*PDM->PracDaneT, {{u"X_IWarCechy01", 77}});
    const int other = define(1, false), shoes = define(2);
    PDM->SetCechyItems();
    EXPECT_THAT(stored(u"SELECT X_SkladnikCount, X_ICechy01, X_IWarCechy01, X_ICechy02 FROM PracDane"_s),
                testing::ElementsAre(u"2|%1|0|%2"_s.arg(shoes).arg(height)));
    EXPECT_EQ(PDM->OdczytajWarCechy(height), 77);
    EXPECT_EQ(PDM->OdczytajWarCechy(other), 0);

    for (int place = 10; place < 29; ++place)
        define(place);
    EXPECT_EQ(refusalOf([] { PDM->SetCechyItems(); }), u"Za dużo składników w cechach pracowniczych"_s);
    EXPECT_THAT(stored(u"SELECT X_SkladnikCount FROM PracDane"_s), testing::ElementsAre(u"20"_s));
}

#pragma once

#include "personnel/tables/personnel_codes.h"

namespace tables {

// Fields that the components of the personnel module have beside the columns of their tables.

// Employees and employments name their place in the organisation by the same columns.
// clang-format off
#define PLACEMENT_NAMES \
    {.name = u"Dzial", .label = u"Dział", .lookup = u"X_IDzial -> LkDzialT.Nazwa"}, \
    {.name = u"Oddzial", .label = u"Oddział", .lookup = u"X_IOddzial -> BDM.LkOddzialT.Nazwa"}, \
    {.name = u"Zespol", .label = u"Zespół", .lookup = u"X_IZespol -> BDM.LkZespolT.Nazwa"}, \
    {.name = u"Jednostka", .lookup = u"X_IJednostka -> BDM.LkJednostkaT.Nazwa"}, \
    {.name = u"Stanowisko", .lookup = u"X_IStanowisko -> BDM.LkStanowiskaT.Nazwa"}, \
    {.name = u"Pracodawca", .lookup = u"X_IPracodawcy -> BDM.LkPracodawcyT.Pracodawca"}, \
    {.name = u"Kalendarz", .lookup = u"X_IKalendarz -> dtmTabele.tblLkKalendarz.NAZWA"}
// clang-format on

constexpr List<Field> employeeFields = {
    {.name = u"Nazwisko_Imie",
     .size = 70,
     .label = u"Nazwisko i imię",
     .readOnly = true,
     .origin = u"[Nazwisko]+' '+[Imie]"},
    {.name = u"WOd",
     .type = Type::date,
     .origin = u"case when [ZOd] is null then [Data_zatrudnienia] else case when [Data_zatrudnienia] is not "
               u"null then dbo.fn_Min_Date([ZOd],[Data_zatrudnienia]) else [ZOd] end end"},
    {.name = u"WDo",
     .type = Type::date,
     .origin = u"cast (case when ([Data_zatrudnienia] is not null) and ([Data_zwolnienia] is null) then null "
               u"else dbo.fn_Max_Date([ZDo],[Data_zwolnienia]) end as datetime)"},
    PLACEMENT_NAMES,
    {.name = u"Grupa", .lookup = u"X_IGrupa -> BDM.GrupaT.Nazwa"},
    {.name = u"Przelozony",
     .size = 50,
     .label = u"Przełożony",
     .origin = u"select top 1 (A.[Nazwisko] + ' ' + A.[Imie]) from PRACOWNK A with (nolock) where "
               u"A.[X_I]=PRACOWNK.[X_IPrzelozony]"},
    {.name = u"Rejestr", .lookup = u"X_IRejestr -> BDM.RejestrPracT.Nazwa"},
};

constexpr List<Field> currentEmploymentFields = {
    {.name = u"Nazwa_zakladu", .size = 30, .label = u"Nazwa zakładu"},
    {.name = u"WOd",
     .type = Type::date,
     .origin = u"case when [ZOd] is null then [Od] else case when [Od] is not null then "
               u"dbo.fn_Min_Date([ZOd],[Od]) else [ZOd] end end"},
    {.name = u"WDo",
     .type = Type::date,
     .origin = u"cast (case when ([Od] is not null) and ([Do] is null) then null else "
               u"dbo.fn_Max_Date([ZDo],[Do]) end as datetime)"},
    PLACEMENT_NAMES,
    {.name = u"X_JDzial", .lookup = u"X_IDzial -> LkDzialT.X_J"},
    {.name = u"X_JOddzial", .lookup = u"X_IOddzial -> BDM.LkOddzialT.X_J"},
    {.name = u"X_JZespol", .lookup = u"X_IZespol -> BDM.LkZespolT.X_J"},
    {.name = u"Przelozony",
     .label = u"Przełożony",
     .lookup = u"X_IPrzelozony -> LDM.LkPracownikT.Nazwisko_Imie"},
    {.name = u"ZatrPol", .lookup = u"X_IZatrPol -> BDM.ZatrPolT.AzNazwa"},
};

constexpr List<Field> allEmploymentFields = {
    {.name = u"Nazwisko", .lookup = u"X_IPracownik -> LDM.LkPracownikT.Nazwisko"},
    {.name = u"Imie", .label = u"Imię", .lookup = u"X_IPracownik -> LDM.LkPracownikT.Imie"},
    {.name = u"Nazwisko_Imie",
     .size = 70,
     .label = u"Nazwisko i imię",
     .lookup = u"X_IPracownik -> LDM.LkPracownikT.Nazwisko_Imie"},
    {.name = u"Identyfikator", .lookup = u"X_IPracownik -> LDM.LkPracownikT.Identyfikator"},
    {.name = u"X_JPracodawcy", .lookup = u"X_IPracodawcy -> BDM.LkPracodawcyT.X_J"},
    {.name = u"X_IGrupa",
     .type = Type::integer,
     .origin = u"select top 1 PRACOWNK.[X_IGRUPA] from PRACOWNK where [X_IPracownik]=PRACOWNK.[X_I]"},
};

constexpr List<Field> earlierEmploymentFields = {
    {.name = u"Wlasny", .size = 1, .origin = u"case when AzNazwa>'' then 'X' else '' end"},
    // They hold nothing: windows take the modes of the other ways of ending from them.
    {.name = u"Tryb_zakonczenia_pracy_2",
     .type = Type::smallint,
     .codes = specialCaseModes,
     .origin = u"(0)"},
    {.name = u"Tryb_zakonczenia_pracy_3", .type = Type::smallint, .codes = expiryModes, .origin = u"(0)"},
};

constexpr List<Field> personalDataFields = {
    {.name = u"KrajW", .lookup = u"X_IKrajW -> DM.KrajT.Nazwa"},
    {.name = u"##Nazwa", .count = 20, .lookup = u"X_ICechy## -> BDM.CechyT.Nazwa"},
    {.name = u"##Wartosc", .count = 20, .lookup = u"X_IWarCechy## -> BDM.LK_CechyWarT.WARTOSC"},
};

// clang-format off
#define COUNTRY(kind) \
    {.name = u"" kind "_Kraj", .label = u"" kind " Kraj", .lookup = u"X_I_" kind "_Kraj -> DM.KrajT.Nazwa"}
// clang-format on

// clang-format off
#define HOUSE_AND_FLAT(kind) \
    {.name = u"" kind "_Nr_domu_lokalu", .size = 17, .label = u"" kind " Nr domu/lokalu", .readOnly = true, \
     .origin = u"case when " kind "_Nr_lokalu>'' then " kind "_Nr_domu+'/'+" kind "_Nr_lokalu " \
               u"else " kind "_Nr_domu end"}
// clang-format on

constexpr List<Field> addressFields = {
    COUNTRY("M"), COUNTRY("Z"),        COUNTRY("K"),        COUNTRY("W"),
    COUNTRY("P"), HOUSE_AND_FLAT("Z"), HOUSE_AND_FLAT("M"), HOUSE_AND_FLAT("K"),
};

// Contracts of current and of earlier employments.
// clang-format off
#define CONTRACT_SUMMARY \
    {.name = u"Wymiar", .size = 10, .readOnly = true, \
     .origin = u"cast(etat_licznik as varchar(8))+'/'+cast(etat_mianownik as varchar(8))"}, \
    {.name = u"Etat", .type = Type::real, \
     .origin = u"case when etat_mianownik=0 then 0 else etat_licznik/etat_mianownik end"}, \
    {.name = u"Rodzaj_pracy", .size = 50, .label = u"Zawód", .lookup = u"X_IZawod -> DM.ZawodT.Nazwa"}, \
    {.name = u"Dzial", .size = 50, .label = u"Dział", .lookup = u"X_IDzial -> LkDzialT.Nazwa"}, \
    {.name = u"Okres", .type = Type::integer, .calculated = true}, \
    {.name = u"Rodzaj_pracy_stanowisko", .size = 100, .label = u"Rodzaj pracy/stanowisko", .calculated = true}
// clang-format on

constexpr List<Field> employmentContractFields = {
    CONTRACT_SUMMARY,
    {.name = u"Od", .type = Type::date, .label = u"Data zawarcia", .calculated = true},
    {.name = u"Do", .type = Type::date, .label = u"Data zakończenia", .calculated = true},
    {.name = u"Pelny_etat",
     .type = Type::boolean,
     .label = u"Pełny etat",
     .readOnly = true,
     .origin = u"cast((case when etat_licznik=etat_mianownik then 1 else 0 end) as bit)"},
    {.name = u"Niepelny_etat",
     .type = Type::boolean,
     .label = u"Niepełny etat",
     .readOnly = true,
     .origin = u"cast((case when etat_licznik<etat_mianownik then 1 else 0 end) as bit)"},
    // They hold nothing: windows take the modes of the other ways of ending from them.
    {.name = u"Tryb_wypow_um_2", .type = Type::smallint, .codes = specialCaseModes, .origin = u"(0)"},
    {.name = u"Tryb_wypow_um_3", .type = Type::smallint, .codes = expiryModes, .origin = u"(0)"},
    {.name = u"Tryb_wypow_um_4", .type = Type::smallint, .codes = {u" "}, .origin = u"(0)"},
    {.name = u"Kod_zawodu", .label = u"Kod zawodu", .lookup = u"X_IZawod -> DM.ZawodT.Kod_cyfrowy"},
    {.name = u"Stanowisko", .lookup = u"X_IStanowiska -> BDM.LkStanowiskaT.Nazwa"},
    {.name = u"Nazwa_stanowiska",
     .label = u"Nazwa stanowiska",
     .lookup = u"X_IStanowiska -> BDM.LkStanowiskaT.NazwaUmowa"},
    {.name = u"Angaz", .label = u"Angaż", .lookup = u"X_IAngaz -> MmDM.AngazT.Nazwa"},
    {.name = u"Rejestr", .lookup = u"X_IRejestr -> BDM.RejestrUZT.Nazwa"},
    {.name = u"Kraj", .size = 30, .lookup = u"X_IKraj -> JDM.KrajedocT.PANSTWO"},
    {.name = u"Waluta", .size = 15, .lookup = u"X_IWaluta -> JDM.WalutyT.NAZWA"},
    {.name = u"X_##Nazwa", .count = 20, .lookup = u"X_ISkl## -> MmDM.TmpSkladnikT.Nazwa"},
    {.name = u"X_##Opis", .size = 255, .count = 20, .lookup = u"X_ISkl## -> MmDM.TmpSkladnikT.Opis"},
};

constexpr List<Field> earlierContractFields = {
    CONTRACT_SUMMARY,
    {.name = u"Stanowisko", .size = 50, .lookup = u"X_IStanowiska -> BDM.LkStanowiskaT.Nazwa"},
    {.name = u"Calc_Praca_w_szczeg_warunkach", .size = 200, .calculated = true},
};

// clang-format off
#define WORK_PERIOD_AND_OCCUPATION \
    {.name = u"OkresOd", .type = Type::date, .readOnly = true, .origin = u"[Data_rozpoczecia_pracy]"}, \
    {.name = u"OkresDo", .type = Type::date, .readOnly = true, .origin = u"[Data_zakonczenia_pracy]"}, \
    {.name = u"Okres", .type = Type::integer, .calculated = true}, \
    {.name = u"Zawod", .lookup = u"X_IZawod -> DM.ZawodT.Nazwa"}, \
    {.name = u"Kod_zawodu", .lookup = u"X_IZawod -> DM.ZawodT.Kod_cyfrowy"}
// clang-format on

// E, R, C, W: the contract bears pension, disability, sickness and accident insurance.
// clang-format off
#define CIVIL_CONTRACT_FIELDS \
    WORK_PERIOD_AND_OCCUPATION, \
    {.name = u"E, R, C, W", .type = Type::boolean, .calculated = true}, \
    {.name = u"Rejestr", .lookup = u"X_IRejestr -> BDM.RejestrUZT.Nazwa"}, \
    {.name = u"Nr_RodzKoszt", \
     .lookup = u"X_IRejestr -> BDM.RejestrUZT.X_IRodzKoszt"}, \
    {.name = u"Zlecenie", .lookup = u"X_IZlec -> dtmTabele.tblZlec.NAZWA"}
// clang-format on

// clang-format off
#define PAYING_LIST(number, position, payDay) \
    {.name = number, .lookup = u"X_ILista -> LDM.LkListaT.Numer"}, \
    {.name = position, .type = Type::integer, .lookup = u"X_IPozList -> LDM.LkPozListT.X_Lp"}, \
    {.name = payDay, .type = Type::date, .lookup = u"X_ILista -> LDM.LkListaT.Data_wyplaty"}
// clang-format on

constexpr List<Field> mandateFields = {
    CIVIL_CONTRACT_FIELDS,
    {.name = u"Kraj", .size = 30, .lookup = u"X_IKraj -> JDM.KrajedocT.PANSTWO"},
    {.name = u"Aneks_do_umowy",
     .size = 50,
     .label = u"Aneks do umowy",
     .origin = u"select top 1 (CASE WHEN A.[Numer] IS NULL THEN '' ELSE A.[Numer] END + ' z dnia "
               u"'+CONVERT(varchar(10),A.[Data_zawarcia_umowy],105)) from UMZLEC A with (nolock) where "
               u"A.[X_I]=UMZLEC.[X_IUmowy]"},
};

constexpr List<Field> specificWorkFields = {
    CIVIL_CONTRACT_FIELDS,
    PAYING_LIST(u"Numer_listy", u"Numer_pozycji_listy", u"Data_wyplaty_listy"),
};

constexpr List<Field> appointmentFields = {
    WORK_PERIOD_AND_OCCUPATION,
    PAYING_LIST(u"Numer_listy", u"Numer_pozycji_listy", u"Data_wyplaty_listy"),
};

constexpr List<Field> mandateInstalmentFields = {
    PAYING_LIST(u"Lista", u"Pozycja_listy", u"Data"),
    {.name = u"Od", .lookup = u"X_ILista -> LDM.LkListaT.Od"},
    {.name = u"Do", .lookup = u"X_ILista -> LDM.LkListaT.Do"},
};

constexpr List<Field> specificWorkInstalmentFields = {PAYING_LIST(u"Lista", u"Pozycja_listy", u"Data")};

constexpr List<Field> departmentFields = {
    {.name = u"Kierownik", .size = 50, .lookup = u"X_IPracownika -> LDM.LkPracownikT.Nazwisko_Imie"},
    {.name = u"Kraj", .lookup = u"X_I_Kraj -> DM.KrajT.Nazwa"},
    {.name = u"Skladnik", .lookup = u"X_ISkladnik -> MmDM.TmpSkladnikT.Nazwa"},
};

constexpr List<Field> staffingFields = {
    {.name = u"Nazwa", .lookup = u"X_IStanowiska -> BDM.LkStanowiskaT.Nazwa"},
    {.name = u"Oddzial", .lookup = u"X_IOddzialu2 -> BDM.LkOddzialT.Nazwa"},
    {.name = u"Zespol", .lookup = u"X_IZespolu -> BDM.LkZespolT.Nazwa"},
    {.name = u"Vacat", .type = Type::boolean, .calculated = true},
};

constexpr List<Field> examinationFields = {
    {.name = u"Od", .type = Type::date, .origin = u"[Data_badan]"},
    {.name = u"Do", .type = Type::date, .origin = u"[Termin_badan]"},
    {.name = u"ZestawBadan", .lookup = u"X_IZestawBadan -> BDM.ZestawBadanT.B_nazwa"},
    {.name = u"OpisBadan", .size = 1024, .lookup = u"X_IZestawBadan -> BDM.ZestawBadanT.B_opis"},
};

constexpr List<Field> safetyTrainingFields = {
    {.name = u"Od", .type = Type::date, .origin = u"[Data_kursu]"},
    {.name = u"Do", .type = Type::date, .origin = u"[Termin_kursu]"},
    {.name = u"Typ_Nazwa", .lookup = u"Typ_kursu -> BDM.KursyBHPRodzajT.Nazwa"},
    {.name = u"Waznosc_SW", .lookup = u"Typ_kursu -> BDM.KursyBHPRodzajT.waznosc_sw"},
    {.name = u"Waznosc_SO", .lookup = u"Typ_kursu -> BDM.KursyBHPRodzajT.waznosc_so"},
};

constexpr List<Field> insuranceFields = {
    {.name = u"Oddzial_ZUS", .lookup = u"X_IOddzialZUS -> DM.tblZusy.NAZWA"},
    {.name = u"Oddzial_ZUS_Pelna_nazwa", .lookup = u"X_IOddzialZUS -> DM.tblZusy.PELNANAZWA"},
    {.name = u"Oddzial_ZUS_Adres", .lookup = u"X_IOddzialZUS -> DM.tblZusy.ADRES"},
    {.name = u"Oddzial_ZUS_Kod", .lookup = u"X_IOddzialZUS -> DM.tblZusy.KOD"},
};

constexpr List<Field> accountFields = {
    {.name = u"Bank_1", .label = u"Bank 1", .lookup = u"X_IBank1 -> DM.LkBankT.Nazwa"},
    {.name = u"Bank_2", .label = u"Bank 2", .lookup = u"X_IBank2 -> DM.LkBankT.Nazwa"},
    {.name = u"Lk1, Lk2", .size = 2, .calculated = true},
};

constexpr List<Field> taxOfficeFields = {
    {.name = u"Urzad_Skarbowy", .size = 30, .lookup = u"X_IUrzadSkarbowy -> DM.LkUrzSkarbT.Nazwa"},
    {.name = u"USNazwa1", .size = 54, .lookup = u"X_IUrzadSkarbowy -> DM.LkUrzSkarbT.Nazwa_1"},
    {.name = u"USNazwa2", .lookup = u"X_IUrzadSkarbowy -> DM.LkUrzSkarbT.Nazwa_2"},
    {.name = u"USKod", .size = 4, .lookup = u"X_IUrzadSkarbowy -> DM.LkUrzSkarbT.Kod"},
    {.name = u"Kraj", .size = 30, .lookup = u"X_IKraj -> JDM.KrajedocT.PANSTWO"},
};

} // namespace tables

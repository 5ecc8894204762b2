/*
 * Describes extra fields that rows show beside their stored columns, as constant lists and as
 * macros for groups that recur. A lookup takes the value of the key field in the row, finds the
 * row with it in the named component, and shows that row's result field. A component with a
 * prefix, such as LDM.LkPracownikT, belongs to another module; one without stands in the
 * administration module's own list. Some keys are lookups themselves, so one value may pass
 * through two components. Fields, components and results are linked by text alone, so the compiler
 * does not notice a renamed one.
 */
#pragma once

#include "hr/tables/hr_codes.h"

namespace tables {

// Fields that the components of the HR module have beside the columns of their tables.

// clang-format off
#define PAID_ON_LIST \
    {.name = u"LK_NR_LISTY_P", .label = u"Nr listy płac", \
     .lookup = {.key = u"X_I_LISTY", .component = u"LDM.LkListaT", .result = u"Numer"}}, \
    {.name = u"LK_DATA_WYPL", .label = u"Data wypłaty", \
     .lookup = {.key = u"X_I_LISTY", .component = u"LDM.LkListaT", .result = u"Data_wyplaty"}}, \
    {.name = u"LK_ZAMK", .label = u"Lista zamknięta", \
     .lookup = {.key = u"X_I_LISTY", .component = u"LDM.LkListaT", .result = u"Zamknieta"}}, \
    {.name = u"LK_POZ_L", .label = u"Poz.na liście", \
     .lookup = {.key = u"X_I_POZ_LISTY", .component = u"LDM.LkPozListT", .result = u"X_Lp"}}

// The number must be a string literal, as it is joined to its neighbours: FAMILY_MEMBER("2") gives
// the field CzlonekRodziny2, labelled "Członek rodziny 2", with the key X_ICr2. A bare 2 would not
// compile.
#define FAMILY_MEMBER(number) \
    {.name = u"CzlonekRodziny" number, .label = u"Członek rodziny " number, \
     .lookup = {.key = u"X_ICr" number, .component = u"LkDzieciT", .result = u"Nazwisko_Imie"}}

// Both entries go by the same key, X_ICechy#, so a feature's name and its Cecha_pracownicza come
// from one row of CechyT. The count of 3 has to agree with the uses of FEATURE_VALUE beside it.
#define FEATURES \
    {.name = u"NazwaCechy#", .count = 3, \
     .lookup = {.key = u"X_ICechy#", .component = u"CechyT", .result = u"Nazwa"}}, \
    {.name = u"CechaPrac#", .count = 3, \
     .lookup = {.key = u"X_ICechy#", .component = u"CechyT", .result = u"Cecha_pracownicza"}}

// The value has a key of its own: FEATURE_VALUE("2") looks up X_IWarCechy2 and not X_ICechy2.
// Nothing in this lookup checks that the value belongs to the feature of the same number.
#define FEATURE_VALUE(number) \
    {.name = u"WarCechy" number, .label = u"Wartość cechy " number, \
     .lookup = {.key = u"X_IWarCechy" number, .component = u"LK_CechyWarT", .result = u"WARTOSC"}}

// Fetches the three unit keys from the employee's row, for tables that store only the employee.
// The argument is the name of the key column as a plain literal; the empty u"" before it makes the
// joined text UTF-16, as the other names are.
#define UNIT_KEYS_OF(employee) \
    {.name = u"X_IOddzial", \
     .lookup = {.key = u"" employee, .component = u"LDM.LkPracownikT", .result = u"X_IOddzial"}}, \
    {.name = u"X_IDzial", \
     .lookup = {.key = u"" employee, .component = u"LDM.LkPracownikT", .result = u"X_IDzial"}}, \
    {.name = u"X_IZespol", \
     .lookup = {.key = u"" employee, .component = u"LDM.LkPracownikT", .result = u"X_IZespol"}}

// Needs X_IOddzial, X_IDzial and X_IZespol in the same row. They are either columns of the table
// or come from UNIT_KEYS_OF, and in the second case each name takes two lookups: employee to unit
// key, then unit key to name.
#define UNIT_NAMES \
    {.name = u"Oddzial", .label = u"Oddział", \
     .lookup = {.key = u"X_IOddzial", .component = u"LkOddzialT", .result = u"Nazwa"}}, \
    {.name = u"Dzial", .label = u"Dział", \
     .lookup = {.key = u"X_IDzial", .component = u"PDM.LkDzialT", .result = u"Nazwa"}}, \
    {.name = u"Zespol", .label = u"Zespół", \
     .lookup = {.key = u"X_IZespol", .component = u"LkZespolT", .result = u"Nazwa"}}

// The server supplies the name, as the rows are sorted by it.
#define ADDRESSEE_IN(table) \
    {.name = u"NazwiskoImie", .size = 70, .readOnly = true, \
     .origin = u"select top 1 (A.[Nazwisko]+' '+A.[Imie]) from PRACOWNK A with (nolock) where " \
               u"A.[X_I]=" table ".[X_I_PRAC]"}, \
    UNIT_KEYS_OF("X_I_PRAC"), UNIT_NAMES

// Takes date, title and text from one row, found by X_I_KOM. The argument names the component as a
// plain literal, so the same three fields can serve different sources; that source must have
// fields called DataKom, Tytul and Tresc.
#define TEXT_FROM(from) \
    {.name = u"DataKom", .label = u"Data", \
     .lookup = {.key = u"X_I_KOM", .component = u"" from, .result = u"DataKom"}}, \
    {.name = u"Tytul", .label = u"Tytuł", \
     .lookup = {.key = u"X_I_KOM", .component = u"" from, .result = u"Tytul"}}, \
    {.name = u"Tresc", .label = u"Treść", \
     .lookup = {.key = u"X_I_KOM", .component = u"" from, .result = u"Tresc"}}
// clang-format on

constexpr Field unitManager = {
    .name = u"Kierownik",
    .size = 50,
    .lookup = {.key = u"X_IPracownika", .component = u"LDM.LkPracownikT", .result = u"Nazwisko_Imie"}};

// Shared by the two lists of posts below, so a change here reaches both. It reads StanowiskaT,
// while most other lists here take the position's name from LkStanowiskaT.
constexpr Field positionOfPost = {
    .name = u"Nazwa", .lookup = {.key = u"X_IStanowiska", .component = u"StanowiskaT", .result = u"Nazwa"}};

// It has neither a key nor a column behind it, so the components with these lists have to compute
// it for each row.
constexpr Field postIsVacant = {.name = u"Vacat", .type = Type::boolean, .calculated = true};

// Needs X_IZakres in the row. In consentFields that key is a lookup itself, while processingFields
// adds none and relies on the table's column.
constexpr Field dataScope = {
    .name = u"Zakres", .lookup = {.key = u"X_IZakres", .component = u"RodoZakresT", .result = u"Nazwa"}};

// Goes by X_IPodmiotu, which the table itself must have, as no list here supplies it.
constexpr Field dataRecipient = {
    .name = u"Podmiot", .lookup = {.key = u"X_IPodmiotu", .component = u"RodoPodmiotyT", .result = u"Nazwa"}};

// For posts seen from a branch: department and team are shown, the branch is not. The keys are
// X_IDzialu and X_IZespolu, spelt differently from those that UNIT_NAMES expects, so that macro
// can't stand in here.
constexpr List<Field> branchPostFields = {
    positionOfPost,
    postIsVacant,
    {.name = u"Dzial", .lookup = {.key = u"X_IDzialu", .component = u"PDM.LkDzialT", .result = u"Nazwa"}},
    {.name = u"Zespol", .lookup = {.key = u"X_IZespolu", .component = u"LkZespolT", .result = u"Nazwa"}},
};

// The counterpart for a team, showing branch and department instead. It reads X_IOddzialu2 and
// X_IDzialu2; the department key of branchPostFields has no 2, so the two lists are not
// interchangeable even where a field has the same name.
constexpr List<Field> teamPostFields = {
    positionOfPost,
    postIsVacant,
    {.name = u"Oddzial", .lookup = {.key = u"X_IOddzialu2", .component = u"LkOddzialT", .result = u"Nazwa"}},
    {.name = u"Dzial", .lookup = {.key = u"X_IDzialu2", .component = u"PDM.LkDzialT", .result = u"Nazwa"}},
};

// Only the key X_I_SymbKonta is needed in the row; a renamed symbol therefore shows its new name
// wherever it is used.
constexpr List<Field> accountSymbolFields = {
    {.name = u"Nazwa", .lookup = {.key = u"X_I_SymbKonta", .component = u"SymboleKontT", .result = u"Nazwa"}},
};

// Name and numeric code of the occupation share the key X_IZawodu, so they can't come from
// different occupations. Kod_cyfrowy has to be a text field, as leading zeros would be lost in a
// number.
constexpr List<Field> positionFields = {
    {.name = u"Zawod",
     .size = 150,
     .lookup = {.key = u"X_IZawodu", .component = u"DM.ZawodT", .result = u"Nazwa"}},
    {.name = u"Kod_cyfrowy",
     .size = 10,
     .lookup = {.key = u"X_IZawodu", .component = u"DM.ZawodT", .result = u"Kod_cyfrowy"}},
    {.name = u"ZestawBadan",
     .lookup = {.key = u"X_IZestawBadan", .component = u"ZestawBadanT", .result = u"B_nazwa"}},
};

// These are all the fields of the memory table VacatT, which has no database columns to add to
// them; hence the types and sizes. IZawodu must stay even where only Zawod is shown, being its
// key. Zawod holds 50 characters here but 150 in positionFields, though both read the same result.
constexpr List<Field> vacancyFields = {
    {.name = u"IStanowiska", .type = Type::integer},
    {.name = u"IZawodu", .type = Type::integer},
    {.name = u"Stanowisko", .size = 100},
    {.name = u"Etat", .type = Type::real},
    {.name = u"Zawod",
     .size = 50,
     .lookup = {.key = u"IZawodu", .component = u"DM.ZawodT", .result = u"Nazwa"}},
};

// Both values come from the item of equipment by X_IWyposazenia. equipmentRecordFields looks up
// Nieruchomosc in the same way, so a change of that result in WyposazT touches both lists.
constexpr List<Field> entitlementFields = {
    {.name = u"Wyposaz", .lookup = {.key = u"X_IWyposazenia", .component = u"WyposazT", .result = u"Nazwa"}},
    {.name = u"Nieruchomosc",
     .lookup = {.key = u"X_IWyposazenia", .component = u"WyposazT", .result = u"Nieruchomosc"}},
};

// Templates name these fields by their labels, as in #WYP_Wartość_razem#.
constexpr List<Field> equipmentRecordFields = {
    {.name = u"Wyposazenie",
     .label = u"Wyposażenie",
     .lookup = {.key = u"X_IWyposazenia", .component = u"WyposazT", .result = u"Nazwa"}},
    {.name = u"Nieruchomosc",
     .lookup = {.key = u"X_IWyposazenia", .component = u"WyposazT", .result = u"Nieruchomosc"}},
    {.name = u"Jednostka",
     .codes = unitsOfMeasure,
     .lookup = {.key = u"X_IWyposazenia", .component = u"WyposazT", .result = u"Jedn_miary"}},
    {.name = u"Stanowisko",
     .size = 50,
     .lookup = {.key = u"X_IStanowiska", .component = u"LkStanowiskaT", .result = u"Nazwa"}},
    FEATURES,
    FEATURE_VALUE("1"),
    FEATURE_VALUE("2"),
    FEATURE_VALUE("3"),
    {.name = u"Wartosc", .type = Type::currency, .label = u"Wartość", .calculated = true},
    {.name = u"Wartosc_dost", .type = Type::currency, .calculated = true},
    {.name = u"_Ilosc", .type = Type::integer, .calculated = true},
    {.name = u"_Wartosc", .type = Type::currency, .calculated = true},
    {.name = u"Wartosc_ekw", .type = Type::currency, .calculated = true},
    {.name = u"Okres_uzytkowania_mce",
     .type = Type::integer,
     .label = u"Il.m-cy użytkowania",
     .calculated = true},
    {.name = u"Uzytkow_rzeczywiste_mce",
     .type = Type::integer,
     .label = u"Il.m-cy rzeczywist.użytkow.",
     .calculated = true},
    {.name = u"Ekwiwalent_miesieczny",
     .type = Type::currency,
     .label = u"Ekwiwalent miesięczny",
     .calculated = true},
    {.name = u"Wartosc_razem", .type = Type::currency, .label = u"Wartość razem", .calculated = true},
};

// The second entry stands for 50 fields. The ## in its name and in its key marks the place of the
// number, so each name goes with the key of the same number; the table must have keys for all 50.
constexpr List<Field> calculationDataFields = {
    {.name = u"GrupaDN",
     .size = 30,
     .lookup = {.key = u"X_IGrupaDN", .component = u"MmDM.GrupaDNT", .result = u"Nazwa"}},
    {.name = u"##Nazwa",
     .count = 50,
     .lookup = {.key = u"X_ISkl##", .component = u"MmDM.TmpSkladnikT", .result = u"Nazwa"}},
};

// With the macros expanded these are 17 fields: 4 of the pay list, 4 of the kind of benefit, 5
// family members, 3 of the income bracket and a calculated one. The row itself supplies X_I_LISTY,
// X_I_POZ_LISTY, X_I_SWIADCZ, X_ICr1 to X_ICr5 and X_IDochody.
constexpr List<Field> socialBenefitFields = {
    PAID_ON_LIST,
    {.name = u"NAZWA",
     .lookup = {.key = u"X_I_SWIADCZ", .component = u"Rodzaj_swiadczeniaT", .result = u"NAZWA"}},
    {.name = u"Opis",
     .label = u"Opis świadczenia",
     .lookup = {.key = u"X_I_SWIADCZ", .component = u"Rodzaj_swiadczeniaT", .result = u"OPIS"}},
    {.name = u"CzyDochody",
     .lookup = {.key = u"X_I_SWIADCZ", .component = u"Rodzaj_swiadczeniaT", .result = u"Dochod"}},
    {.name = u"CzyRodzina",
     .lookup = {.key = u"X_I_SWIADCZ", .component = u"Rodzaj_swiadczeniaT", .result = u"Rodzina"}},
    FAMILY_MEMBER("1"),
    FAMILY_MEMBER("2"),
    FAMILY_MEMBER("3"),
    FAMILY_MEMBER("4"),
    FAMILY_MEMBER("5"),
    {.name = u"Dochody", .lookup = {.key = u"X_IDochody", .component = u"Doch_swiadczT", .result = u"Nazwa"}},
    {.name = u"DochodOd",
     .label = u"DochódOd",
     .lookup = {.key = u"X_IDochody", .component = u"Doch_swiadczT", .result = u"Od"}},
    {.name = u"DochodDo",
     .label = u"DochódDo",
     .lookup = {.key = u"X_IDochody", .component = u"Doch_swiadczT", .result = u"Do"}},
    {.name = u"Z", .type = Type::boolean, .calculated = true},
};

// Only the first two are lookups; the other five are calculated and stay without a value unless
// the component computes them. The occupation's key is X_IZawod here, not X_IZawodu as in
// positionFields.
constexpr List<Field> contractHistoryFields = {
    {.name = u"Stanowisko",
     .size = 50,
     .lookup = {.key = u"X_IStanowiska", .component = u"LkStanowiskaT", .result = u"Nazwa"}},
    {.name = u"Rodzaj_pracy",
     .size = 50,
     .lookup = {.key = u"X_IZawod", .component = u"DM.ZawodT", .result = u"Nazwa"}},
    {.name = u"Wymiar", .size = 10, .calculated = true},
    {.name = u"Etat", .type = Type::real, .calculated = true},
    {.name = u"Okres", .type = Type::integer, .calculated = true},
    {.name = u"Rodzaj_pracy_stanowisko", .size = 58, .calculated = true},
    {.name = u"Calc_Praca_w_szczeg_warunkach", .size = 40, .calculated = true},
};

// The last three use the keys and components of UNIT_NAMES but take X_J instead of Nazwa. The
// position's key is X_IStanowisko, without the final a of contractHistoryFields.
constexpr List<Field> employmentLookupFields = {
    {.name = u"Kalendarz",
     .lookup = {.key = u"X_IKalendarz", .component = u"dtmTabele.tblLkKalendarz", .result = u"NAZWA"}},
    {.name = u"Stanowisko",
     .lookup = {.key = u"X_IStanowisko", .component = u"LkStanowiskaT", .result = u"Nazwa"}},
    {.name = u"X_JOddzial", .lookup = {.key = u"X_IOddzial", .component = u"LkOddzialT", .result = u"X_J"}},
    {.name = u"X_JDzial", .lookup = {.key = u"X_IDzial", .component = u"PDM.LkDzialT", .result = u"X_J"}},
    {.name = u"X_JZespol", .lookup = {.key = u"X_IZespol", .component = u"LkZespolT", .result = u"X_J"}},
};

// Three sources meet in a row: the employee by X_I_Pracownik, the employment by X_I_Zatr, and the
// units by keys that the row must hold itself, since UNIT_KEYS_OF is not used. The superior is
// read from the same component as the employee, by a key of its own.
constexpr List<Field> plannedEmployeeFields = {
    {.name = u"Nazwisko",
     .label = u"Nazwisko i imię",
     .lookup = {.key = u"X_I_Pracownik", .component = u"LDM.LkPracownikT", .result = u"Nazwisko_Imie"}},
    {.name = u"Kalendarz", .lookup = {.key = u"X_I_Zatr", .component = u"LkZatrT", .result = u"Kalendarz"}},
    {.name = u"Zatrudnienie", .lookup = {.key = u"X_I_Zatr", .component = u"LkZatrT", .result = u"AzNazwa"}},
    {.name = u"Stanowisko", .lookup = {.key = u"X_I_Zatr", .component = u"LkZatrT", .result = u"Stanowisko"}},
    UNIT_NAMES,
    {.name = u"Przelozony",
     .label = u"Przełożony",
     .lookup = {.key = u"X_IPrzelozony", .component = u"LDM.LkPracownikT", .result = u"Nazwisko_Imie"}},
};

// All four come from one template row by X_I_HCP, so another key changes them together. GWe and
// GWy differ in case from their results GWE and GWY.
constexpr List<Field> plannedTemplateFields = {
    {.name = u"Nazwa",
     .lookup = {.key = u"X_I_HCP", .component = u"dtmTabele.tblHCPTempl", .result = u"NAZWA"}},
    {.name = u"NGP", .lookup = {.key = u"X_I_HCP", .component = u"dtmTabele.tblHCPTempl", .result = u"NGP"}},
    {.name = u"GWe", .lookup = {.key = u"X_I_HCP", .component = u"dtmTabele.tblHCPTempl", .result = u"GWE"}},
    {.name = u"GWy", .lookup = {.key = u"X_I_HCP", .component = u"dtmTabele.tblHCPTempl", .result = u"GWY"}},
};

// X_ISzkolenia points to a kind of training here, in RodzajeSzkolenT. In trainingCardFields the
// key of the same name points to a training in SzkoleniaT, so the two must not be mixed up.
constexpr List<Field> requiredTrainingFields = {
    {.name = u"Nazwa",
     .lookup = {.key = u"X_ISzkolenia", .component = u"RodzajeSzkolenT", .result = u"Nazwa"}},
    {.name = u"PrzyslugujePo",
     .lookup = {.key = u"X_ISzkolenia", .component = u"RodzajeSzkolenT", .result = u"PrzyslugujePo"}},
    {.name = u"Okres",
     .lookup = {.key = u"X_ISzkolenia", .component = u"RodzajeSzkolenT", .result = u"Okres"}},
};

// Okres is calculated here, as text of up to 30 characters, whereas in requiredTrainingFields a
// field of that name is a lookup. The kind, the group and the organiser each have their own key.
constexpr List<Field> trainingFields = {
    {.name = u"Okres", .size = 30, .calculated = true},
    {.name = u"RodzSzkol",
     .lookup = {.key = u"X_IRodzSzkol", .component = u"RodzajeSzkolenT", .result = u"Nazwa"}},
    {.name = u"Grupa", .lookup = {.key = u"X_IGrupa", .component = u"GrupaT", .result = u"Nazwa"}},
    {.name = u"Organizator",
     .lookup = {.key = u"X_IOrganizator", .component = u"KDM.LkKontrT", .result = u"Skrot"}},
};

// All eight come from the training by the single key X_ISzkolenia. RodzSzkol and Grupa are names
// and not keys: they are called as in trainingFields, where each is a lookup in turn. Planowane
// needs trainingStates again here to show its code as words.
constexpr List<Field> trainingCardFields = {
    {.name = u"Nazwa", .lookup = {.key = u"X_ISzkolenia", .component = u"SzkoleniaT", .result = u"Nazwa"}},
    {.name = u"Od", .lookup = {.key = u"X_ISzkolenia", .component = u"SzkoleniaT", .result = u"Od"}},
    {.name = u"Do", .lookup = {.key = u"X_ISzkolenia", .component = u"SzkoleniaT", .result = u"Do"}},
    {.name = u"RodzSzkol",
     .lookup = {.key = u"X_ISzkolenia", .component = u"SzkoleniaT", .result = u"RodzSzkol"}},
    {.name = u"Wynik_max",
     .lookup = {.key = u"X_ISzkolenia", .component = u"SzkoleniaT", .result = u"Wynik_max"}},
    {.name = u"Termin_zadania",
     .lookup = {.key = u"X_ISzkolenia", .component = u"SzkoleniaT", .result = u"Termin_zadania"}},
    {.name = u"Grupa", .lookup = {.key = u"X_ISzkolenia", .component = u"SzkoleniaT", .result = u"Grupa"}},
    {.name = u"Planowane",
     .codes = trainingStates,
     .lookup = {.key = u"X_ISzkolenia", .component = u"SzkoleniaT", .result = u"Planowane"}},
};

// The position takes two steps: X_IPracownika gives X_IStanowisko from the employee's row, and
// that key gives the name. The unit keys are fetched too, but without UNIT_NAMES, so the list
// offers no unit names.
constexpr List<Field> participantFields = {
    {.name = u"Nazwisko",
     .lookup = {.key = u"X_IPracownika", .component = u"LDM.LkPracownikT", .result = u"Nazwisko_Imie"}},
    {.name = u"X_IStanowisko",
     .lookup = {.key = u"X_IPracownika", .component = u"LDM.LkPracownikT", .result = u"X_IStanowisko"}},
    {.name = u"Stanowisko",
     .lookup = {.key = u"X_IStanowisko", .component = u"LkStanowiskaT", .result = u"Nazwa"}},
    UNIT_KEYS_OF("X_IPracownika"),
};

// Name and description are read by X_I_KWAL, the key's spelling in the tables that use this list.
constexpr List<Field> qualificationFields = {
    {.name = u"NAZWA", .lookup = {.key = u"X_I_KWAL", .component = u"KwalifikacjeT", .result = u"NAZWA"}},
    {.name = u"OPIS", .lookup = {.key = u"X_I_KWAL", .component = u"KwalifikacjeT", .result = u"OPIS"}},
};

// Same component and results as in qualificationFields, but the key is X_IKwalifikacji, which is
// why there are two lists. The description is also called Opis here, not OPIS.
constexpr List<Field> gradeFields = {
    {.name = u"NAZWA",
     .lookup = {.key = u"X_IKwalifikacji", .component = u"KwalifikacjeT", .result = u"NAZWA"}},
    {.name = u"Opis",
     .lookup = {.key = u"X_IKwalifikacji", .component = u"KwalifikacjeT", .result = u"OPIS"}},
};

// Two keys into the same component, so either person can be set without the other, and both may be
// the same employee.
constexpr List<Field> stageFields = {
    {.name = u"Prowadzacy1",
     .label = u"Prowadzący 1",
     .lookup = {.key = u"X_IProwadzacy1", .component = u"LDM.LkPracownikT", .result = u"Nazwisko_Imie"}},
    {.name = u"Prowadzacy2",
     .label = u"Prowadzący 2",
     .lookup = {.key = u"X_IProwadzacy2", .component = u"LDM.LkPracownikT", .result = u"Nazwisko_Imie"}},
};

// The employee, the recipient and the scope hang on three independent keys, X_IPracownika,
// X_IPodmiotu and X_IZakres, which the table has to hold.
constexpr List<Field> processingFields = {
    {.name = u"NazwiskoImie",
     .lookup = {.key = u"X_IPracownika", .component = u"LDM.LkPracownikT", .result = u"Nazwisko_Imie"}},
    dataRecipient,
    dataScope,
};

// X_I_KOM leads to the consent, which gives the texts and X_IZakres; that key then leads to the
// scope's name and description. Without the X_IZakres entry the last two would have no key, unless
// the table had such a column.
constexpr List<Field> consentFields = {
    TEXT_FROM("ZgodyT"),
    {.name = u"X_IZakres", .lookup = {.key = u"X_I_KOM", .component = u"ZgodyT", .result = u"X_IZakres"}},
    dataScope,
    {.name = u"Opis_zakr",
     .label = u"Opis zakresu",
     .lookup = {.key = u"X_IZakres", .component = u"RodoZakresT", .result = u"Opis"}},
};

} // namespace tables

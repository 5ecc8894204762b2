/*
 * Declares, as compile-time constants, the tables behind awards, social fund benefits, tax
 * deductions, calculation data and periodic components, together with the extra fields each one
 * shows. Components refer to one another by text: a lookup such as "X_I_SWIADCZ ->
 * Rodzaj_swiadczeniaT.NAZWA" takes a key column of the row, finds the matching row in the named
 * component and reads one field there. Masters tie detail rows to the current employee
 * (PDM.PracownikS) or the current employment (PDM.ZatrS). Because these links are string literals,
 * renaming a component or column means changing each string that mentions it.
 */
#pragma once

#include "tables/description/table_data.h"

// What the pay computation takes from this module: data, awards, deductions and the social fund.

namespace tables::administration {

// clang-format off
#define PAID_ON_LIST \
    {.name = u"LK_NR_LISTY_P", .label = u"Nr listy płac", .lookup = u"X_I_LISTY -> LDM.LkListaT.Numer"}, \
    {.name = u"LK_DATA_WYPL", .label = u"Data wypłaty", \
     .lookup = u"X_I_LISTY -> LDM.LkListaT.Data_wyplaty"}, \
    {.name = u"LK_ZAMK", .label = u"Lista zamknięta", .lookup = u"X_I_LISTY -> LDM.LkListaT.Zamknieta"}, \
    {.name = u"LK_POZ_L", .label = u"Poz.na liście", .lookup = u"X_I_POZ_LISTY -> LDM.LkPozListT.X_Lp"}

// The argument must be a quoted literal, because it is joined to its neighbours by literal
// concatenation; a bare 1 would not compile. FAMILY_MEMBER("1") gives the name CzlonekRodziny1 and
// the key X_ICr1, so each number used needs its own X_ICr column in the table.
#define FAMILY_MEMBER(number) \
    {.name = u"CzlonekRodziny" number, .label = u"Członek rodziny " number, \
     .lookup = u"X_ICr" number " -> LkDzieciT.Nazwisko_Imie"}
// clang-format on

constexpr List<Field> calculationDataFields = {
    {.name = u"GrupaDN", .lookup = u"X_IGrupaDN -> MmDM.GrupaDNT.Nazwa"},
    {.name = u"##Nazwa", .count = 50, .lookup = u"X_ISkl## -> MmDM.TmpSkladnikT.Nazwa"},
};

// PAID_ON_LIST expands to four entries here, so the table needs both X_I_LISTY and X_I_POZ_LISTY.
// The remaining lookups lean on three components declared below: the kind of benefit through
// X_I_SWIADCZ, the income threshold through X_IDochody, and up to five family members, each
// through a separate key.
constexpr List<Field> socialBenefitFields = {
    PAID_ON_LIST,
    {.name = u"NAZWA", .lookup = u"X_I_SWIADCZ -> Rodzaj_swiadczeniaT.NAZWA"},
    {.name = u"Opis", .label = u"Opis świadczenia", .lookup = u"X_I_SWIADCZ -> Rodzaj_swiadczeniaT.OPIS"},
    {.name = u"CzyDochody", .lookup = u"X_I_SWIADCZ -> Rodzaj_swiadczeniaT.Dochod"},
    {.name = u"CzyRodzina", .lookup = u"X_I_SWIADCZ -> Rodzaj_swiadczeniaT.Rodzina"},
    FAMILY_MEMBER("1"),
    FAMILY_MEMBER("2"),
    FAMILY_MEMBER("3"),
    FAMILY_MEMBER("4"),
    FAMILY_MEMBER("5"),
    {.name = u"Dochody", .lookup = u"X_IDochody -> Doch_swiadczT.Nazwa"},
    {.name = u"DochodOd", .label = u"DochódOd", .lookup = u"X_IDochody -> Doch_swiadczT.Od"},
    {.name = u"DochodDo", .label = u"DochódDo", .lookup = u"X_IDochody -> Doch_swiadczT.Do"},
    {.name = u"Z", .type = Type::boolean, .calculated = true},
};

// The field list is just the shared macro, so a change to PAID_ON_LIST alters awards and social
// benefits together. Rows hang on the employee, not on one employment.
constexpr Component NagrodyT = {.name = u"NagrodyT",
                                .table = u"Nagrody",
                                .outwardName = u"KARY I NAGRODY",
                                .details = u"Ewidencja kar i nagród",
                                .master = {.source = u"PDM.PracownikS", .column = u"X_IPracownik"},
                                .fields = {PAID_ON_LIST},
                                .confirmDelete = true,
                                .confirmPost = true};

// Rows are chosen by the parameter :IPrac and not by a master link, so the parameter needs a value
// before the table is read. Only the two listed columns are named for fetching; code that needs
// another one must add it here.
constexpr Component TmpPOdliczT = {.name = u"TmpPOdliczT",
                                   .table = u"PODLICZ",
                                   .details = u"Tabela pomocnicza",
                                   .filter = u"[X_I_PRAC]=:IPrac",
                                   .columns = u"X_I_PRAC, GLOBAL"};

// Has no master, so the thresholds are common to all employees. Nazwa, Od and Do are read from
// here by socialBenefitFields.
constexpr Component Doch_swiadczT = {.name = u"Doch_swiadczT",
                                     .table = u"DOCH_SWIAD",
                                     .outwardName = u"PROGI DOCHODÓW ZFŚS",
                                     .details = u"Biblioteka progów dochodów ZFŚS",
                                     .confirmDelete = true};

// Nazwisko_Imie is built by an SQL expression, hence read-only: Nazwisko "ABC" and Imie "XYZ" give
// "ABC XYZ". It belongs in the field list with its origin, not among the columns. The master
// limits the rows to the current employee's family, which also limits what the CzlonekRodziny
// lookups can find.
constexpr Component LkDzieciT = {
    .name = u"LkDzieciT",
    .table = u"DZIECI",
    .details = u"Członkowie rodziny (lookup)",
    .master = {.source = u"PDM.PracownikS", .column = u"X_IPracownik"},
    .columns = u"X_I, X_IPracownik, Imie, Nazwisko",
    .fields = {{.name = u"Nazwisko_Imie", .size = 80, .readOnly = true, .origin = u"[Nazwisko]+' '+[Imie]"}}};

// Follows the employment while LkDzieciT follows the employee, so the family names resolve only
// when both masters stand on the same person.
constexpr Component Kart_swiadczeniaT = {.name = u"Kart_swiadczeniaT",
                                         .table = u"KART_SWIAD",
                                         .outwardName = u"EWIDENCJA ZFŚS",
                                         .details = u"Ewidencja świadczeń z ZFŚS",
                                         .master = {.source = u"PDM.ZatrS", .column = u"X_I_HISTORII"},
                                         .fields = socialBenefitFields,
                                         .confirmDelete = true,
                                         .confirmPost = true};

// Benefit rows show Dochod and Rodzina from here under other names, CzyDochody and CzyRodzina; a
// search for one spelling will not find the other.
constexpr Component Rodzaj_swiadczeniaT = {.name = u"Rodzaj_swiadczeniaT",
                                           .table = u"RODZ_SWIAD",
                                           .outwardName = u"RODZAJE ZFŚS",
                                           .details = u"Biblioteka rodzajów ZFŚS",
                                           .confirmDelete = true};

// The master column and the secondary key are both X_I_HISTORII, so they have to change together.
// POZOSTALO is calculated and therefore is not a column to look for in the Odlicz table.
constexpr Component OdliczT = {.name = u"OdliczT",
                               .table = u"Odlicz",
                               .outwardName = u"ODLICZENIA OD PODATKU",
                               .details = u"Odliczenia od podatku aktualnego ztarudnienia",
                               .master = {.source = u"PDM.ZatrS", .column = u"X_I_HISTORII"},
                               .fields = {{.name = u"POZOSTALO", .type = Type::currency, .calculated = true}},
                               .secondaryKey = u"X_I_HISTORII"};

// The order begins with the master column, then goes by date, and X_I settles ties: two rows of
// one employment with the same OdDaty come out in X_I order. In the field list, one entry with a
// count of 50 covers a numbered series, and the ## has to appear in both the name and the key so
// that each name goes with its own X_ISkl column.
constexpr Component DoNaliczT = {.name = u"DoNaliczT",
                                 .table = u"Donalicz",
                                 .outwardName = u"DANE DO NALICZEŃ",
                                 .details = u"Dane do naliczeń",
                                 .order = u"X_IAktZatrudnienie;OdDaty;X_I",
                                 .master = {.source = u"PDM.ZatrS", .column = u"X_IAktZatrudnienie"},
                                 .fields = calculationDataFields,
                                 .confirmDelete = true};

// The source is spelled out because this name has no final T to swap for S, the pattern seen in
// pairs such as GrafikPPlanyT and GrafikPPlanyS. The employment key is called X_IHistoria here,
// while other details of PDM.ZatrS use X_I_HISTORII or X_IAktZatrudnienie.
constexpr Component tblSkladOkr = {
    .name = u"tblSkladOkr",
    .table = u"SKLAD_OKR",
    .outwardName = u"SKŁADNIKI OKRESOWE",
    .details = u"Składniki okresowe",
    .source = u"dsSkladOkr",
    .master = {.source = u"PDM.ZatrS", .column = u"X_IHistoria"},
    .fields = {{.name = u"Nazwa", .size = 30, .lookup = u"X_ISkladnik -> MmDM.TmpSkladnikT.Nazwa"}},
    .confirmDelete = true};

} // namespace tables::administration

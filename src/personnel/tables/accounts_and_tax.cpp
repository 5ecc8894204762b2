/*
 * Describes three tables as constant data: an employee's bank accounts, his tax office, and the
 * settings for his tax. Each description gives the columns with their types, sizes, labels,
 * defaults and coded values, and one unique index on the column that says whose row it is, so an
 * owner has at most one row in each table. An entry whose name lists several columns, separated by
 * commas, gives them all the same properties. The object at the end passes the three descriptions
 * on together.
 */
#include "personnel/tables/personnel_codes.h"
#include "tables/description/table_data.h"

namespace tables {

// Both accounts lie side by side in the employee's single row, with columns numbered 1 and 2, so a
// third account would need new columns and not another row. The table has no key of its own; the
// unique index on X_IPracownik is what tells the rows apart and refuses a second one. Text columns
// name only a size and leave the type at its default.
constexpr Table employeeAccounts = {
    .name = u"Rachunki",
    .hasKey = false,
    .columns =
        {
            {.name = u"X_IPracownik, X_IBank1, X_IBank2", .type = Type::integer},
            {.name = u"Nr_rachunku_1", .size = 40, .label = u"Nr rachunku 1"},
            {.name = u"Nr_rachunku_2", .size = 40, .label = u"Nr rachunku 2"},
            {.name = u"Odbiorca_11, Odbiorca_12, Odbiorca_21, Odbiorca_22", .size = 54},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_IPracownik", .unique = true}},
};

// The codes of Rozliczenie_PIT carry their numbers with them, so the order of the list is free:
// the first entry is stored as 3, not as 0 or 1. Changing a number would give another meaning to
// rows already stored. A default is written as text even for a number, as for X_IKraj.
constexpr Table employeeTaxOffices = {
    .name = u"US",
    .hasKey = false,
    .columns =
        {
            {.name = u"X_IPracownik, X_IUrzadSkarbowy", .type = Type::integer},
            {.name = u"Rozliczenie_PIT",
             .type = Type::smallint,
             .codes = {{3, u"brak"},
                       {1, u"informacja o dochodach PIT-11"},
                       {2, u"obliczenie podatku PIT-40"}}},
            {.name = u"PIT_R, PIT_8C, PIT_8S, IFT_1, IdNIP, T1, Rezydent", .type = Type::boolean},
            {.name = u"X_IKraj", .type = Type::integer, .defaultValue = u"0"},
            {.name = u"IdZagr", .type = Type::boolean},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_IPracownik", .unique = true}},
};

// With GLOBAL set they hold for all employments of the employee, in place of each employment's own.
constexpr Table taxSettings = {
    .name = u"PODLICZ",
    .hasKey = false,
    .columns =
        {
            {.name = u"X_I_PRAC", .type = Type::integer},
            {.name = u"DATA", .type = Type::date, .label = u"Data"},
            {.name = u"OPIS", .size = 50, .label = u"Opis"},
            {.name = u"KWOTA", .type = Type::currency, .label = u"Kwota"},
            {.name = u"Koszty_uzyskania",
             .type = Type::smallint,
             .label = u"Koszty uzyskania",
             .codes = earningCosts},
            {.name = u"Ulga_podatkowa",
             .type = Type::smallint,
             .label = u"Ulga podatkowa",
             .codes = taxReliefs},
            {.name = u"Obnizenie_progu", .type = Type::boolean, .label = u"Obniżenie progu"},
            {.name = u"Podwyzszenie_progu", .type = Type::boolean, .label = u"Podwyższenie progu"},
            {.name = u"GLOBAL", .type = Type::boolean, .label = u"Globalny"},
            {.name = u"P40ROK", .type = Type::integer, .label = u"Rok rozl.PIT-40"},
            {.name = u"P40KWOTA", .type = Type::currency, .label = u"Kwota rozl.PIT-40"},
            {.name = u"P40I_POZ_L", .type = Type::integer, .label = u"X_P40I_POZ_L", .tag = claimMark},
            {.name = u"P40M_K",
             .type = Type::smallint,
             .label = u"Mies.rozl.PIT-40",
             .codes = {u"III", u"IV"}},
            {.name = u"Kwota_progu", .type = Type::currency, .label = u"Kwota progu"},
            {.name = u"RyczaltWgProgu", .type = Type::boolean, .label = u"Ryczałt wg progu"},
            {.name = u"KosztyWieleZatr", .type = Type::boolean, .label = u"Koszty z wielu zatr."},
            {.name = u"Koszty_50", .type = Type::currency, .label = u"Koszty 50% kwota"},
            {.name = u"PITZero26", .type = Type::boolean, .label = u"Ulga dla os.26 lat"},
            {.name = u"SrPodat", .type = Type::boolean},
            {.name = u"PrzychZwol26", .type = Type::currency},
            {.name = u"PITZeroInne", .type = Type::boolean, .label = u"Ulga dla emer."},
            {.name = u"UlgaKlSr",
             .type = Type::boolean,
             .defaultValue = u"1",
             .label = u"Ulga dla klasy średniej"},
            {.name = u"PITZero_152", .type = Type::boolean, .label = u"Ulga art.21.1.152"},
            {.name = u"PITZero_153", .type = Type::boolean, .label = u"Ulga art.21.1.153"},
            {.name = u"PITZero_154", .type = Type::boolean},
            {.name = u"NoPodUmZl", .type = Type::boolean, .label = u"Zaniech.pod.um.cyw.praw."},
            {.name = u"PodPor", .type = Type::boolean, .label = u"Podat.met,porówn."},
            {.name = u"PodPorZ", .type = Type::boolean, .label = u"Podat.met,porówn.um.zlec."},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_PRAC", .unique = true}},
};

// A table added above has to be named here as well, or this object doesn't register it. The
// descriptions are constexpr and therefore complete before any constructor runs, so this one can
// use them in whatever order the program's source files are initialised.
const Registration accountAndTaxTables{employeeAccounts, employeeTaxOffices, taxSettings};

} // namespace tables

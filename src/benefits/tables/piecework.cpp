/*
 * Describes piecework: the kinds with their rates, the entries made for a period, and the
 * positions of each entry. A position points to its entry through X_I_AKORD and to its kind
 * through X_I_RODZAJ, so it joins the other two tables.
 */
#include "benefits/tables/piecework_units.h"

namespace tables {

// The texts of PREC are steps of a tenth each, the third being 0,001. DEF_STAWKA and DEF_ILOSC are
// texts of up to 100 characters, unlike STAWKA, so don't read them as plain amounts.
constexpr Table pieceworkKinds = {
    .name = u"RODZ_AK",
    .database = Database::either,
    .columns =
        {
            {.name = u"NAZWA", .size = 50},
            {.name = u"STAWKA", .type = Type::currency},
            {.name = u"RODZAJ", .type = Type::smallint, .label = u"J.m.", .codes = pieceworkUnits},
            {.name = u"X_J, X_I_ZLEC", .type = Type::integer},
            {.name = u"PREC", .type = Type::smallint, .codes = {u"0,1", u"0,01", u"0,001", u"0,0001"}},
            {.name = u"X_I_RODZKOSZT", .type = Type::integer}, // NR of the kind of cost, not its X_I
            {.name = u"WSP", .type = Type::real},
            {.name = u"X_KWOTA", .type = Type::boolean},
            {.name = u"DEF_STAWKA, DEF_ILOSC", .size = 100},
        },
};

// The index finds the entries of one X_I_HISTORII in the order of their start dates.
constexpr Table pieceworkEntries = {
    .name = u"AKORD",
    .columns =
        {
            {.name = u"X_I", .type = Type::integer}, // its positions are stored before the entry
            {.name = u"X_I_HISTORII", .type = Type::integer},
            {.name = u"OD, DO", .type = Type::date},
            {.name = u"KWOTA", .type = Type::currency},
            {.name = u"WYPL_NA_KOL", .type = Type::boolean, .label = u"Wypł.na kol.liście"},
            {.name = u"X_I_ZLEC, X_I_DZIAL, X_I_ODDZIAL, X_I_ZESPOL, X_P", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_HISTORII;OD"}},
};

// The marks of the pay list are here and not in the entry, so positions of one entry can be taken
// by different lists. STAWKA and WSP exist here as well as in the kind, which lets a position
// differ from it. ILOSC shares the entry of STAWKA and is therefore stored as currency, though it
// is a quantity.
constexpr Table pieceworkPositions = {
    .name = u"POZ_AKOR",
    .columns =
        {
            {.name = u"X_I_AKORD, X_I_RODZAJ", .type = Type::integer},
            {.name = u"ILOSC, STAWKA", .type = Type::currency},
            {.name = u"WSP", .type = Type::real},
            {.name = u"KWOTA", .type = Type::currency},
            {.name = u"UWAGI", .size = 50},
            {.name = u"X_I_POZLISTY, X_I_LISTY", .type = Type::integer, .tag = claimMark},
            {.name = u"X_I_ZLEC, X_I_DZIAL, X_I_ODDZIAL", .type = Type::integer},
            {.name = u"X_I_ZESPOL", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_AKORD"}},
};

const Registration pieceworkTables{pieceworkKinds, pieceworkEntries, pieceworkPositions};

} // namespace tables

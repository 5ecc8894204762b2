/*
 * Describes garnishments of an employee's pay and the sums settled against them, where a
 * settlement points to its garnishment through X_I_KOMOR.
 */
#include "tables/description/table_data.h"

namespace tables {

// The leading zero keeps the order right even when the texts are sorted as text: 02 comes before
// 10, while a bare 2 would come after it.
constexpr List<Code> precedences = {u"01", u"02", u"03", u"04", u"05", u"06", u"07", u"08", u"09", u"10",
                                    u"11", u"12", u"13", u"14", u"15", u"16", u"17", u"18", u"19", u"20"};

// The index gives an employee's garnishments by precedence first and start date second, so one
// with 01 from May comes before one with 02 from March.
constexpr Table garnishments = {
    .name = u"KOMOR",
    .columns =
        {
            {.name = u"X_I, X_I_PRACOWNIK, X_I_KOMORNIK", .type = Type::integer},
            {.name = u"RODZAJ", .type = Type::smallint, .codes = {u"pozostałe", u"alimenty"}},
            {.name = u"OD, DO", .type = Type::date},
            {.name = u"KWOTA", .type = Type::currency},
            {.name = u"PROCENT", .type = Type::real, .label = u"Proc.wynagr."},
            {.name = u"OPIS", .size = 100},
            {.name = u"POZOSTALO", .type = Type::currency, .label = u"Saldo"},
            {.name = u"KOLEJNOSC", .type = Type::smallint, .label = u"K", .codes = precedences},
            {.name = u"ZAWIESZ_OD, ZAWIESZ_DO", .type = Type::date},
            {.name = u"TAG, X_P", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_PRACOWNIK;KOLEJNOSC;OD"}},
};

// Don't add KWOTAZUS to KWOTA, which contains it: with a KWOTA of 500 and a KWOTAZUS of 200, the
// other 300 came from elsewhere than benefits. The -1 in X_I_POZLISTY is no key, so test for it
// before looking up a position.
constexpr Table garnishmentSettlements = {
    .name = u"POZ_KOM",
    .columns =
        {
            {.name = u"X_I_KOMOR", .type = Type::integer},
            {.name = u"X_I_POZLISTY", .type = Type::integer, .tag = claimMark}, // -1: entered by hand
            {.name = u"X_I_LISTY", .type = Type::integer, .tag = claimMark},
            {.name = u"KWOTA", .type = Type::currency},
            {.name = u"KWOTAZUS", .type = Type::currency}, // the part of KWOTA taken from benefits
            {.name = u"DATA_ZAPL", .type = Type::date},
            {.name = u"KOR", .type = Type::boolean},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_KOMOR"}},
};

const Registration garnishmentTables{garnishments, garnishmentSettlements};

} // namespace tables

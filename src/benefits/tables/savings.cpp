/*
 * Describes an employee's savings with the firm and the operations on them. An operation points to
 * its savings through X_I_WKLAD, and the index on that column and the date gives the operations of
 * one savings row in the order in which they took place.
 */
#include "tables/description/table_data.h"

namespace tables {

// SALDO has the tag here but not in the operations, so code that goes by the tag treats the two
// balances differently.
constexpr Table savings = {
    .name = u"WKLADY",
    .columns =
        {
            {.name = u"X_I, X_I_HISTORII", .type = Type::integer},
            {.name = u"RODZAJ", .type = Type::smallint, .codes = {u"KZP", u"Fundusz mieszkaniowy", u"Inne"}},
            {.name = u"DATA", .type = Type::date},
            {.name = u"WKLAD", .type = Type::currency},
            {.name = u"DATA_LIKW", .type = Type::date, .label = u"Data likwidacji"},
            {.name = u"OPIS", .size = 100},
            {.name = u"UWAGI", .size = 255},
            {.name = u"SALDO", .type = Type::currency, .tag = claimMark},
            {.name = u"ZAW_OD, ZAW_DO", .type = Type::date},
            {.name = u"X_P", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_HISTORII;DATA"}},
};

// Increases and reductions have a column each, so the change made by a row is KWOTAPLUS less
// KWOTAMINUS: 100 and 30 make 70.
constexpr Table savingsOperations = {
    .name = u"POZ_WKLAD",
    .columns =
        {
            {.name = u"X_I_WKLAD", .type = Type::integer},
            {.name = u"RODZAJ", .type = Type::smallint, .codes = {u"auto", u"zwiększenie", u"redukcja"}},
            {.name = u"KWOTAPLUS, KWOTAMINUS", .type = Type::currency},
            {.name = u"X_I_POZ_L, X_I_L", .type = Type::integer, .tag = claimMark},
            {.name = u"X_DATA_OPER", .type = Type::date, .label = u"Data operacji"},
            {.name = u"SALDO", .type = Type::currency},
            {.name = u"OPIS", .size = 100},
            {.name = u"WKOL", .type = Type::boolean, .label = u"Wypł.na kol.liście"},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_WKLAD;X_DATA_OPER"}},
};

const Registration savingsTables{savings, savingsOperations};

} // namespace tables

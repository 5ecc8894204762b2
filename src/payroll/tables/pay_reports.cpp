#include "tables/description/table_data.h"

namespace tables {

// The n-th row stands for the n-th bit of a component's Kod_WZB; so do pay cards for Kod_WKW and cost
// statements for Kod_WZK.
constexpr Table summaries = {
    .name = u"ZBIOROWA",
    .database = Database::either,
    .columns =
        {
            {.name = u"Nazwa", .size = 50},
            {.name = u"Wg#", .type = Type::boolean, .count = 3},
            {.name = u"Podzial", .size = 2, .label = u"Podział"},
            {.name = u"Pomin_puste", .type = Type::boolean, .label = u"Pomiń puste"},
            {.name = u"Inne", .type = Type::smallint},
            {.name = u"Pokazywac", .type = Type::boolean, .label = u"A"},
            {.name = u"Forma", .type = Type::smallint},
            {.name = u"Kolejnosc", .type = Type::smallint, .label = u"Kolejność"},
            {.name = u"Il_kolumn", .type = Type::smallint, .label = u"Il.kolumn"},
            {.name = u"Wys_wiersza", .type = Type::smallint, .label = u"Wys.wiersza"},
            {.name = u"Stopka", .type = Type::memo},
        },
};

// With RODZAJ 0, IDE is a pay component; so it is in the items of pay cards and cost statements.
constexpr Table summaryItems = {
    .name = u"POZZBIOR",
    .database = Database::either,
    .columns =
        {
            {.name = u"X_I_ZB", .type = Type::integer},
            {.name = u"RODZAJ", .type = Type::smallint},
            {.name = u"IDE", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_X_I_ZB", .columns = u"X_I_ZB"}},
};

constexpr Table payCards = {
    .name = u"WYNAGR",
    .database = Database::either,
    .columns =
        {
            {.name = u"Nazwa", .size = 30},
            {.name = u"Pokazywac", .type = Type::boolean, .label = u"A"},
            {.name = u"Forma, Kolejnosc, Il_kolumn", .type = Type::smallint},
        },
};

constexpr Table payCardItems = {
    .name = u"POZWYN",
    .database = Database::either,
    .columns =
        {
            {.name = u"X_I_KW", .type = Type::integer},
            {.name = u"RODZAJ", .type = Type::smallint},
            {.name = u"IDE", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_X_I_KW", .columns = u"X_I_KW"}},
};

constexpr Table costStatements = {
    .name = u"ZESTKOSZ",
    .database = Database::either,
    .columns =
        {
            {.name = u"Nazwa", .size = 50},
            {.name = u"X_I", .type = Type::integer},
            {.name = u"Wg#", .type = Type::boolean, .count = 3},
            {.name = u"Podzial", .size = 1},
            {.name = u"Pomin_puste", .type = Type::boolean},
            {.name = u"Inne", .type = Type::smallint},
            {.name = u"Pokazywac", .type = Type::boolean, .label = u"A"},
            {.name = u"Il_kolumn", .type = Type::smallint},
        },
};

constexpr Table costStatementItems = {
    .name = u"POZZKOSZ",
    .database = Database::either,
    .columns =
        {
            {.name = u"X_I_ZK", .type = Type::integer},
            {.name = u"RODZAJ", .type = Type::smallint},
            {.name = u"IDE", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_X_I_ZK", .columns = u"X_I_ZK"}},
};

const Registration payReportTables{summaries,    summaryItems,   payCards,
                                   payCardItems, costStatements, costStatementItems};

} // namespace tables

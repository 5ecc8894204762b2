#include "tables/description/table_data.h"

namespace tables {

constexpr Table bonusKinds = {
    .name = u"GRUPYPREMII",
    .database = Database::either,
    .columns =
        {
            {.name = u"X_I", .type = Type::identity},
            {.name = u"Nazwa", .size = 30},
            {.name = u"IL_Wierszy", .type = Type::smallint},
            {.name = u"IL_Kolumn", .type = Type::smallint},
            // What picks the column and the row: a pay component, or -1 for the grade category.
            {.name = u"X_X", .type = Type::integer},
            {.name = u"X_Y", .type = Type::integer},
        },
};

constexpr Table bonusPeriods = {
    .name = u"TABELEPREMII",
    .database = Database::either,
    .columns =
        {
            {.name = u"X_I", .type = Type::integer}, // its cells are stored before the table
            {.name = u"X_IPremii", .type = Type::integer},
            {.name = u"Od", .type = Type::date},
            {.name = u"Do", .type = Type::date},
        },
};

constexpr Table bonusCells = {
    .name = u"TabPremiiWKol",
    .database = Database::either,
    .columns =
        {
            {.name = u"X_I", .type = Type::identity},
            {.name = u"pozX", .type = Type::integer},
            {.name = u"pozY", .type = Type::integer},
            {.name = u"wartosc", .type = Type::currency},
            {.name = u"X_ITabPremii", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_X_ITabPremii", .columns = u"X_ITabPremii"}},
};

const Registration bonusTables{bonusKinds, bonusPeriods, bonusCells};

} // namespace tables

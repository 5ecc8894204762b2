#include "tables/description/table_data.h"

namespace tables {

constexpr Table bonusKinds = {
    .name = u"GRUPYPREMII",
    .database = Database::either,
    .columns =
        {
            {.name = u"Nazwa", .size = 30},
            {.name = u"IL_Wierszy, IL_Kolumn", .type = Type::smallint},
            // What picks the column and the row: a pay component, or -1 for the grade category.
            {.name = u"X_X, X_Y", .type = Type::integer},
        },
};

constexpr Table bonusPeriods = {
    .name = u"TABELEPREMII",
    .database = Database::either,
    .columns =
        {
            {.name = u"X_I", .type = Type::integer}, // its cells are stored before the table
            {.name = u"X_IPremii", .type = Type::integer},
            {.name = u"Od, Do", .type = Type::date},
        },
};

constexpr Table bonusCells = {
    .name = u"TabPremiiWKol",
    .database = Database::either,
    .columns =
        {
            {.name = u"pozX, pozY", .type = Type::integer},
            {.name = u"wartosc", .type = Type::currency},
            {.name = u"X_ITabPremii", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_X_ITabPremii", .columns = u"X_ITabPremii"}},
};

const Registration bonusTables{bonusKinds, bonusPeriods, bonusCells};

} // namespace tables

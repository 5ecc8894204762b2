#include "tables/description/table_data.h"

namespace tables {

// Courses and schools share both tables: X_Typ is 0 for a course, 1 for a school.
constexpr Table courseKinds = {
    .name = u"RODZKURS",
    .columns =
        {
            {.name = u"Nazwa", .size = 30},
            {.name = u"X_Typ", .type = Type::smallint},
        },
};

constexpr Table courses = {
    .name = u"KURSY",
    .columns =
        {
            {.name = u"X_IPracownik, X_IRodzaj", .type = Type::integer},
            {.name = u"Od, Do", .type = Type::date},
            {.name = u"Opis", .size = 100},
            {.name = u"Nazwa", .size = 50},
            {.name = u"X_Typ", .type = Type::smallint},
        },
    .indexes = {{.name = u"IX_X_IPracownik", .columns = u"X_IPracownik"}},
};

const Registration courseTables{courseKinds, courses};

} // namespace tables

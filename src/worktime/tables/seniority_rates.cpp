#include "tables/description/table_data.h"

namespace tables {

// A company has its own copy by the setting StLocal, not by the switch for its other definitions.
constexpr Table seniorityRates = {
    .name = u"Staze",
    .database = Database::either,
    .columns =
        {
            {.name = u"NAZWA", .size = 30, .label = u"Nazwa"},
            {.name = u"RODZAJ",
             .type = Type::smallint,
             .codes = {u"aktualne zatrudnienie", u"historia zatrudnienia", u"wszystko"}},
            {.name = u"CO, JAK", .type = Type::smallint},
            {.name = u"OD_DATY, DO_DATY", .type = Type::date},
            {.name = u"SHARP, CIAGLY", .type = Type::boolean},
            // Bands: first and last year (0: open), percentage, every how many years it is added (0: once).
            {.name = u"OD#", .type = Type::smallint, .count = 6},
            {.name = u"DO#", .type = Type::smallint, .count = 6},
            {.name = u"PROCENT#", .type = Type::real, .count = 6},
            {.name = u"CO_ILE#", .type = Type::smallint, .count = 6},
        },
};

const Registration seniorityRateTables{seniorityRates};

} // namespace tables

/*
 * Describes the table of leave requests made for a child, and registers it for the rest of the
 * program.
 */
#include "tables/description/common_codes.h"

namespace tables {

// WYMIAR and RODZAJ_ZAS store the very number that their text shows, so 80 means 80%. A new code
// needs its number written out, because its place in the list says nothing here.
constexpr Table childcareRequests = {
    .name = u"DZIECI_WNIOSKIURL",
    .columns =
        {
            {.name = u"X_I_DZIECKA", .type = Type::integer},
            {.name = u"DATA_WNIOSKU, DATA_OD, DATA_DO", .type = Type::date},
            {.name = u"RODZAJ_URL", .type = Type::smallint, .codes = {u"ojcowski", u"rodzicielski"}},
            {.name = u"STATUS", .type = Type::smallint, .codes = approvalStates},
            {.name = u"WYMIAR",
             .type = Type::smallint,
             .codes = {{32, u"32"}, {34, u"34"}, {64, u"64"}, {68, u"68"}}},
            {.name = u"RODZAJ_ZAS",
             .type = Type::smallint,
             .codes = {{100, u"100%"}, {80, u"80%"}, {60, u"60%"}}},
            {.name = u"PODSTAWA_PRAWNA", .size = 20},
            {.name = u"ZAS_AUTO", .type = Type::boolean}, // the request makes its benefit cards
        },
    .indexes = {{.name = u"IX_X_I_DZIECKA", .columns = u"X_I_DZIECKA"}},
};

const Registration childcareRequestTables{childcareRequests};

} // namespace tables

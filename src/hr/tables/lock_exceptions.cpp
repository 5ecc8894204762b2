#include "tables/description/table_data.h"

namespace tables {

// From FromDate to ToDate the user may change what is dated DateOpen or later, despite the monthly lock.
constexpr Table lockExceptions = {
    .name = u"EWIDEXCEPT",
    .database = Database::common,
    .columns =
        {
            {.name = u"X_IUser", .type = Type::integer},
            {.name = u"Rodzaj", .type = Type::smallint},
            {.name = u"FromDate", .type = Type::date, .label = u"Od daty"},
            {.name = u"ToDate", .type = Type::date, .label = u"Do daty"},
            {.name = u"DateOpen", .type = Type::date, .label = u"Data otw."},
            {.name = u"Opis", .size = 255},
        },
};

const Registration lockExceptionTables{lockExceptions};

} // namespace tables

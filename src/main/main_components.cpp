#include "tables/table_data.h"

namespace tables {

constexpr Module mainModule = {
    .name = u"DM",
    .className = u"TDM",
    .unit = u"Data",
    .position = 1,
    .components =
        {
            {.name = u"BankT",
             .table = u"BANK",
             .outwardName = u"BANKI",
             .details = u"Biblioteka banków",
             .staticCursor = true,
             .confirmDelete = true},
        },
};
const Registration mainComponents{mainModule};

} // namespace tables

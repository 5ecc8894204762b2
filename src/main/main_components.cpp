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
            {.name = u"BankAccT",
             .table = u"BANKACC",
             .outwardName = u"RACHUNKI BANKOWE",
             .details = u"Rachunki bankowe firmy",
             .source = u"BankAccS",
             .master = {.source = u"FirmS", .column = u"X_IFirma"},
             .fields =
                 {
                     {.name = u"Bank",
                      .lookup = {.key = u"X_IBank", .component = u"LkBankT", .result = u"Nazwa"}},
                     {.name = u"Lk", .size = 2, .calculated = true},
                 },
             .staticCursor = true,
             .confirmDelete = true},
        },
};
const Registration mainComponents{mainModule};

} // namespace tables

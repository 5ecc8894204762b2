#include "tables/description/table_data.h"

namespace tables {

constexpr Table taxOffices = {
    .name = u"URZSKARB",
    .database = Database::common,
    .columns =
        {
            {.name = u"X_IBank, X_P", .type = Type::integer},
            {.name = u"Nazwa", .size = 40},
            {.name = u"Nazwa_1", .size = 80},
            {.name = u"Nazwa_2", .size = 54},
            {.name = u"Konto_brutto_Wn", .size = 30},
            {.name = u"CIT, VAT, PIT, INNE, DJB", .size = 50},
            {.name = u"Domyslny", .type = Type::smallint, .codes = {u"CIT", u"VAT", u"PIT", u"INNE"}},
            {.name = u"Kierunkowy", .size = 10},
            {.name = u"Bezposredni, Fax, Centrala, Wew", .type = Type::memo},
            {.name = u"Kod", .size = 10},
        },
};

constexpr Table insuranceOffices = {
    .name = u"ZUSY",
    .database = Database::common,
    .columns =
        {
            {.name = u"X_P", .type = Type::integer},
            {.name = u"NAZWA", .size = 50, .label = u"Nazwa"},
            {.name = u"KOD", .size = 10, .label = u"Kod"},
            {.name = u"PELNANAZWA", .type = Type::memo, .label = u"Pełna nazwa"},
            {.name = u"ADRES", .type = Type::memo, .label = u"Adres"},
        },
};

constexpr Table interestRates = {
    .name = u"Odsetki",
    .database = Database::common,
    .columns =
        {
            {.name = u"Od, Do", .type = Type::date},
            {.name = u"Wartosc", .type = Type::currency},
        },
};

const Registration officeTables{taxOffices, insuranceOffices, interestRates};

} // namespace tables

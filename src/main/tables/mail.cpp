#include "tables/description/table_data.h"
#include "tables/left_on_server.h"

namespace tables {

constexpr Table addressBook = {
    .name = u"MAILBOOK",
    .columns =
        {
            {.name = u"X_P", .type = Type::integer, .defaultValue = u"0"},
            {.name = u"X_IREC", .type = Type::integer, .label = u"@IRekordu"},
            {.name = u"RODZAJ",
             .type = Type::smallint,
             .label = u"Rodzaj",
             .codes = {u"Firma", u"Właściciel", u"Pracownik", u"Własny"}},
            {.name = u"NAZWA", .size = 71, .label = u"Nazwa"}, // surname, blank and first name of an employee
            {.name = u"ADRES", .size = 50, .label = u"E-mail"},
        },
};

constexpr Table outgoingMail = {
    .name = u"MAILBOX",
    .columns =
        {
            {.name = u"X_I, X_P", .type = Type::integer},
            {.name = u"Adres", .size = 255},
            {.name = u"AdresDW", .size = 255, .label = u"Adres DW"},
            {.name = u"Temat", .size = 255},
            {.name = u"Opis", .type = Type::memo},
            {.name = u"DataCzas", .type = Type::dateTime, .label = u"Data i czas"},
            {.name = u"File1", .size = 30, .label = u"Plik 1"},
            {.name = u"File2", .size = 30, .label = u"Plik 2"},
            {.name = u"File3", .size = 30, .label = u"Plik 3"},
            {.name = u"File4", .size = 30, .label = u"Plik 4"},
            {.name = u"File5", .size = 30, .label = u"Plik 5"},
            {.name = u"Zal1, Zal2, Zal3, Zal4, Zal5", .type = Type::picture, .tag = leftOnServerMark},
        },
};

const Registration mailTables{addressBook, outgoingMail};

} // namespace tables

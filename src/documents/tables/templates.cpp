#include "tables/description/table_data.h"

namespace tables {

constexpr Table documents = {
    .name = u"DOKUMENTY",
    .database = Database::either,
    .columns =
        {
            {.name = u"Dokument", .size = 100},
            {.name = u"Makieta", .size = 100}, // the active template
            {.name = u"Opis", .size = 100},
            {.name = u"X_NrDokumentu", .type = Type::integer},
            {.name = u"Systemowy", .type = Type::boolean},
            {.name = u"X_P", .type = Type::integer},
            {.name = u"X_Okna", .size = 255},            // the windows that offer it
            {.name = u"X_Index", .type = Type::integer}, // its place in the list of document objects
            {.name = u"AutoTranslate", .type = Type::boolean, .label = u"X_AutoTranslate"},
        },
};

constexpr Table templates = {
    .name = u"MAKIETY",
    .database = Database::either,
    .columns =
        {
            {.name = u"NAZWA", .size = 100}, // begins with the document's number in four digits
            {.name = u"MAKIETA", .type = Type::wideMemo},
        },
};

const Registration templateTables{documents, templates};

} // namespace tables

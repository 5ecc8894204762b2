#include "tables/description/common_codes.h"

namespace tables {

constexpr Table listDefinitions = {
    .name = u"DEFLIST",
    .database = Database::either,
    .columns =
        {
            {.name = u"X_J", .type = Type::integer},
            {.name = u"Nazwa", .size = 50},
            {.name = u"X_EnhSkl", .type = Type::boolean}, // X_Indeks counts 99 component slots, not 50
            {.name = u"X_Indeks", .type = Type::bytes, .size = 200}, // the slots in column order, a byte each
            {.name = u"X_ISys###", .type = Type::integer, .count = 100},
            {.name = u"X_ISkl##", .type = Type::integer, .count = 99},
            {.name = u"X_DBL", .type = Type::boolean},
            {.name = u"X_MAIN", .type = Type::boolean, .label = u"X_Podstawowa"},
            {.name = u"X_NOPOTR, X_NOKART, X_NOKASA, AOZ, Aktywna", .type = Type::boolean},
            {.name = u"X_IAngaz", .type = Type::smallint, .codes = engagements},
            {.name = u"X_IGrupaDN", .type = Type::integer},
            {.name = u"X_RodzOpod",
             .type = Type::smallint,
             .codes = {u"Nieokreslony", u"Umowa o pracę", u"Umowy cywilnoprawne", u"Prawa autorskie",
                       u"Inne źródła"}},
            {.name = u"X_TylkoAlim, X_NiestNetto", .type = Type::boolean},
            {.name = u"X_NiestNettoISkladnik", .type = Type::integer},
            {.name = u"Indywid",
             .type = Type::boolean}, // printed with the settings below instead of the program's
            {.name = u"Il_kol, Forma", .type = Type::smallint},
            {.name = u"Zaw_wiersz, LND", .type = Type::boolean},
            {.name = u"X_P", .type = Type::integer},
        },
};

// A firm without a row here may use every definition.
constexpr Table definitionsOfFirms = {
    .name = u"DEFFIRM",
    .database = Database::either,
    .columns =
        {
            {.name = u"X_IFirma, X_IDefinicja", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_X_IFirma", .columns = u"X_IFirma"}},
};

const Registration listDefinitionTables{listDefinitions, definitionsOfFirms};

} // namespace tables

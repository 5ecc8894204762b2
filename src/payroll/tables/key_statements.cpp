#include "tables/description/table_data.h"

namespace tables {

constexpr Table keyStatements = {
    .name = u"KLUCZE",
    .database = Database::either,
    .columns =
        {
            {.name = u"Nazwa", .size = 30},
            {.name = u"Wg#", .type = Type::boolean, .count = 5},
            {.name = u"Podzial", .type = Type::smallint},
            {.name = u"Pomin_puste", .type = Type::boolean},
            {.name = u"Inne", .type = Type::smallint},
            {.name = u"Pokazywac", .type = Type::boolean},
            {.name = u"Orientacja, Forma_wydruku, Ilosc_kolumn_tabeli, Ilosc_kolumn", .type = Type::smallint},
            {.name = u"Szerokosc_opisu", .type = Type::smallint},
            {.name = u"Naglowki", .type = Type::boolean},
            {.name = u"Stopka", .type = Type::memo},
            {.name = u"Drukuj_sumy_czesciowe, Klucz_kazdy_wiersz", .type = Type::boolean},
            {.name = u"Nie_drukuj_id_i_lzatr", .type = Type::boolean},
        },
};

constexpr Table keyStatementColumns = {
    .name = u"POZKLUCZ",
    .database = Database::either,
    .columns =
        {
            {.name = u"X_I", .type = Type::identity, .readOnly = true},
            {.name = u"X_I_DEFKLUCZ, X_I_SKL, X_I_SYS, X_I_ANG, X_I_DAN", .type = Type::integer},
            {.name = u"X_I_DNI", .type = Type::smallint},  // a kind of day, or 100 + a kind of benefit
            {.name = u"X_I_GODZ", .type = Type::smallint}, // an hour column of the card; 127: nominal hours
            {.name = u"X_KAD_TABLE, X_KAD_POLE", .size = 50},
            {.name = u"X_KAD_RODZAJ", .type = Type::smallint},
            {.name = u"X_P_KLUCZ", .type = Type::boolean},
            {.name = u"X_OD, X_DO", .size = 50},
            {.name = u"X_EXT, X_WIDTH", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_X_I_DEFKLUCZ", .columns = u"X_I_DEFKLUCZ"}},
};

constexpr Table keyStatementRights = {
    .name = u"UPRZEST",
    .database = Database::either,
    .columns =
        {
            {.name = u"X_I_ZEST", .type = Type::integer},
            {.name = u"RODZAJ", .type = Type::smallint},
            {.name = u"X_I_GRUPY", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_X_I_ZEST", .columns = u"X_I_ZEST"}},
};

constexpr Table keyStatementFilters = {
    .name = u"FLTKLUCZ",
    .database = Database::either,
    .columns =
        {
            {.name = u"X_I", .type = Type::integer}, // its conditions are stored before the filter
            {.name = u"X_I_DEFKLUCZ", .type = Type::integer},
            {.name = u"TABLENAME", .size = 30}, // an outward name
            {.name = u"FILTER", .size = 255},
        },
    .indexes = {{.name = u"IX_X_I_DEFKLUCZ", .columns = u"X_I_DEFKLUCZ"}},
};

constexpr Table keyStatementConditions = {
    .name = u"CODEFLTKLUCZ",
    .database = Database::either,
    .columns =
        {
            {.name = u"X_IFiltr", .type = Type::integer},
            {.name = u"Pole", .size = 30},
            {.name = u"Op", .size = 2},
            {.name = u"Wart", .size = 50},
            {.name = u"Op2", .size = 3}, // joins it to the condition before
        },
    .indexes = {{.name = u"IX_X_IFiltr", .columns = u"X_IFiltr"}},
};

const Registration keyStatementTables{keyStatements, keyStatementColumns, keyStatementRights,
                                      keyStatementFilters, keyStatementConditions};

} // namespace tables

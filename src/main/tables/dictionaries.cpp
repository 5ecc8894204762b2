#include "tables/description/table_data.h"

namespace tables {

constexpr Table countries = {
    .name = u"Kraje",
    .database = Database::common,
    .columns =
        {
            {.name = u"Kod", .size = 2},
            {.name = u"Nazwa", .size = 40},
        },
};

constexpr Table occupations = {
    .name = u"Zawod",
    .database = Database::common,
    .columns =
        {
            {.name = u"Kod_cyfrowy", .size = 10, .label = u"Kod cyfrowy"},
            {.name = u"Nazwa", .size = 100},
            {.name = u"X_P", .type = Type::integer},
            {.name = u"X_Sys", .type = Type::boolean},
        },
};

constexpr Table occupationClasses = {
    .name = u"KlasZawodow",
    .database = Database::common,
    .columns =
        {
            {.name = u"Nazwa", .size = 200},
            {.name = u"kod", .size = 10},
        },
};

constexpr Table places = {
    .name = u"MSC",
    .database = Database::common,
    .columns =
        {
            {.name = u"IGMN", .size = 7, .label = u"Kod GUS gminy"},
            {.name = u"NMSC", .size = 60, .label = u"Miejscowość"},
            {.name = u"RM", .size = 2},
        },
    .indexes = {{.name = u"IX_1", .columns = u"NMSC"}},
};

constexpr Table communes = {
    .name = u"GMN",
    .hasKey = false,
    .database = Database::common,
    .columns =
        {
            {.name = u"IGMN", .size = 7},
            {.name = u"IPOW", .size = 4},
            {.name = u"NGMN", .size = 40},
            {.name = u"PFIX, SFIX, MIGM"},
        },
    .indexes = {{.name = u"IX_1", .columns = u"IGMN"}},
};

constexpr Table districts = {
    .name = u"POW",
    .hasKey = false,
    .database = Database::common,
    .columns =
        {
            {.name = u"IPOW", .size = 4},
            {.name = u"IWOJ", .size = 2},
            {.name = u"NPOW", .size = 40},
            {.name = u"ZIGR"},
            {.name = u"Tag", .type = Type::integer, .defaultValue = u"0"},
        },
};

constexpr Table regions = {
    .name = u"WOJ",
    .hasKey = false,
    .database = Database::common,
    .columns =
        {
            {.name = u"IWOJ", .size = 2},
            {.name = u"NWOJ", .size = 30},
        },
    .indexes = {{.name = u"IX_1", .columns = u"IWOJ"}},
};

constexpr Table comboHints = {
    .name = u"FRC",
    .database = Database::common,
    .columns =
        {
            {.name = u"TABLENAME", .size = 50},
            {.name = u"VALUE", .size = 255},
        },
    .indexes = {{.name = u"IX_TABLENAME", .columns = u"TABLENAME"}},
};

constexpr Table versions = {
    .name = u"VERSION",
    .database = Database::common,
    .columns =
        {
            {.name = u"VER_MAJOR, VER_MINOR, VER_COMPILE", .type = Type::integer},
            {.name = u"DATE", .type = Type::dateTime},
            {.name = u"EXEFILE", .type = Type::picture},
            {.name = u"HELP", .type = Type::boolean},
        },
};

constexpr Table helpPages = {
    .name = u"HELPSEARCH",
    .database = Database::common,
    .columns =
        {
            {.name = u"Link, Title", .size = 255},
            {.name = u"Htm", .type = Type::memo},
        },
};

constexpr Table savedFilters = {
    .name = u"FILTERS",
    .database = Database::common,
    .columns =
        {
            {.name = u"TableName, Nazwa", .size = 50},
            {.name = u"Filter", .type = Type::memo, .label = u"Filtr"},
        },
};

const Registration dictionaryTables{countries, occupations, occupationClasses, places,
                                    communes,  districts,   regions,           comboHints,
                                    versions,  helpPages,   savedFilters};

} // namespace tables

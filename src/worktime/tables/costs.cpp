#include "tables/description/table_data.h"

namespace tables {

constexpr Table orders = {
    .name = u"ZLEC",
    .columns =
        {
            {.name = u"NAZWA", .size = 30},
            {.name = u"SUBKONTO"},
            {.name = u"X_J", .type = Type::integer},
            {.name = u"OPIS", .size = 200},
            {.name = u"X_P, X_I_GRUPY", .type = Type::integer},
            {.name = u"AKTYWNE", .type = Type::boolean},
            {.name = u"Nr", .type = Type::integer},
        },
};

constexpr Table orderGroups = {
    .name = u"GRUPZLEC",
    .columns =
        {
            {.name = u"Nazwa", .size = 30},
        },
};

constexpr Table orderAccountSymbols = {
    .name = u"SK_ZlecT",
    .columns =
        {
            {.name = u"Subkonto", .size = 50},
            // The order, in spite of the name.
            {.name = u"X_I_Dzial, X_I_SymbKonta", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_Dzial"}},
};

// Three independent lists of projects, told apart by TYP (1 to 3).
constexpr Table projects = {
    .name = u"KOSZTY_PROJEKT",
    .columns =
        {
            {.name = u"NAZWA", .size = 30},
            {.name = u"SUBKONTO"},
            {.name = u"OPIS", .size = 200},
            {.name = u"AKTYWNE", .type = Type::boolean},
            {.name = u"TYP", .type = Type::smallint},
            {.name = u"NR", .type = Type::integer},
        },
};

constexpr List<Code> allocationMethods = {
    u"koszty stałe",    u"według godzin pracy", u"według kwoty",        u"procentowo",
    u"proporcjonalnie", u"według dni zlecenia", u"według godzin okresu"};

// NR is the kind's place in the order of X_I, and the number in the names of its columns below.
constexpr Table costKinds = {
    .name = u"RODZ_KO",
    .database = Database::common,
    .columns =
        {
            {.name = u"NAZWA", .size = 30, .label = u"Nazwa"},
            {.name = u"RODZAJ", .type = Type::smallint, .codes = allocationMethods},
            {.name = u"X_KP", .type = Type::boolean},
            {.name = u"NR", .type = Type::smallint},
            {.name = u"X_AK", .type = Type::boolean},
            {.name = u"SUBKONTO", .size = 30, .label = u"Subkonto"},
            {.name = u"TYP_DNI",
             .type = Type::smallint,
             .codes = {u"każdy dzień", u"dni urlopu", u"dni wynagr. chorobowego", u"dni zasiłku"}},
            {.name = u"X_IRODZAJ", .type = Type::integer, .label = u"Rodz.proporcj."},
        },
};

// clang-format off
#define COST_PLACE \
    {.name = u"X_I_DZIALU, X_I_ZLEC, X_I_ODDZIALU, X_I_ZESPOLU, X_I_JEDNOSTKI", .type = Type::integer}, \
    {.name = u"X_I_PROJ_1, X_I_PROJ_2, X_I_PROJ_3", .type = Type::integer}, \
    {.name = u"X_I_PRACODAWCY", .type = Type::integer}
// clang-format on

// The keys by which an employment's pay is split over cost places.
constexpr Table costRecords = {
    .name = u"KOSZTY",
    .columns =
        {
            {.name = u"X_P, X_I_HISTORII", .type = Type::integer},
            {.name = u"OD_DATY, DO_DATY", .type = Type::date},
            COST_PLACE,
            // Minutes, amount and percentage for each kind of cost.
            {.name = u"GP#", .type = Type::integer, .count = 16},
            {.name = u"KWOTA#", .type = Type::currency, .count = 16},
            {.name = u"PROCENT#", .type = Type::real, .count = 16},
            // What made the row: work card, piecework, contract of mandate or for a specific work.
            {.name = u"X_I_KARTY, X_I_AKORDU, X_I_UZ, X_I_UD, TAG", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_HISTORII;OD_DATY"}},
};

// The split of one pay-list position.
constexpr Table costStructure = {
    .name = u"POZKOSZT",
    .columns =
        {
            {.name = u"X_P, X_I_POZL", .type = Type::integer},
            COST_PLACE,
            // X_I of the cost kind, not its method.
            {.name = u"RODZAJ", .type = Type::smallint},
            {.name = u"KWOTA", .type = Type::currency},
            {.name = u"KOREKTA", .type = Type::boolean, .label = u"Korekta"},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_POZL"}},
};

constexpr Table fixedCostKeys = {
    .name = u"FKoszty",
    .columns =
        {
            {.name = u"OD_DATY, DO_DATY", .type = Type::date},
            // Order, department, branch and team. Only the first eight kinds of cost can have them.
            {.name = u"X_I_Z#", .type = Type::integer, .count = 8},
            {.name = u"X_I_D#", .type = Type::integer, .count = 8},
            {.name = u"X_I_O#", .type = Type::integer, .count = 8},
            {.name = u"X_I_ZS#", .type = Type::integer, .count = 8},
        },
};

const Registration costTables{orders,    orderGroups, orderAccountSymbols, projects,
                              costKinds, costRecords, costStructure,       fixedCostKeys};

} // namespace tables

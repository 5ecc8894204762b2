/*
 * Describes the RmlDM module as constant data and registers it during static initialisation. The
 * module's name and its components' names must stay equal to those that TemplateComponents asks
 * for, as they are matched by text.
 */
#include "tables/description/table_data.h"

namespace tables {

constexpr Module templateModule = {
    .name = u"RmlDM",
    .className = u"TRmlDM",
    .unit = u"RmlData",
    .position = 13,
    .components =
        {
            {.name = u"MakietyT", .table = u"DOKUMENTY", .confirmDelete = true},
            {.name = u"MakT", .table = u"MAKIETY"},
        },
    .memoryTables =
        {
            {.name = u"DMakietyT",
             .fields =
                 {
                     {.name = u"Makieta, Opis", .size = 100},
                     {.name = u"Standardowa", .size = 1},
                     {.name = u"Aktywna, Menu", .type = Type::boolean},
                 }},
        },
};

const Registration templateComponents{templateModule};

} // namespace tables

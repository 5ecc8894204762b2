#include "tables/description/table_data.h"

namespace tables {

constexpr Table earlierValues = {
    .name = u"FIELDHIST",
    .columns =
        {
            {.name = u"X_TableName, X_FieldName", .size = 30},
            {.name = u"X_Group, X_IRec, X_Trans", .type = Type::integer},
            {.name = u"Od, Do", .type = Type::date},
            {.name = u"Value", .size = 256},
            {.name = u"X_Master", .type = Type::integer},
            {.name = u"X_IPCD", .type = Type::integer, .defaultValue = u"0"},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_TableName;X_FieldName;X_IRec;Od;Do"},
                {.name = u"IX_2", .columns = u"X_TableName;X_FieldName;X_IRec"},
                {.name = u"IX_3", .columns = u"X_IRec;X_TableName"},
                {.name = u"IX_4", .columns = u"X_Trans"}},
};

constexpr Table plannedChanges = {
    .name = u"FIELDFTR",
    .columns =
        {
            {.name = u"X_I",
             .type = Type::integer}, // given before the post, so that its fields can be stored with it
            {.name = u"X_TableName", .size = 30},
            {.name = u"X_Group, X_IRec, X_Trans, X_Master", .type = Type::integer},
            {.name = u"Data", .type = Type::date},
            {.name = u"Status", .type = Type::smallint},
            {.name = u"Grupa", .size = 30},
        },
};

constexpr Table plannedValues = {
    .name = u"POZFIELDFTR",
    .columns =
        {
            {.name = u"X_IMaster", .type = Type::integer},
            {.name = u"X_FieldName", .size = 30},
            {.name = u"Value", .size = 256},
            {.name = u"X_DisplayLabel", .size = 30},
        },
    .stamps = false,
};

const Registration fieldHistoryTables{earlierValues, plannedChanges, plannedValues};

} // namespace tables

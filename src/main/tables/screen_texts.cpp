#include "main/lang_data.h"
#include "tables/description/table_data.h"

namespace tables {

constexpr Table controls = {
    .name = u"CONTROLS",
    .database = Database::common,
    .columns =
        {
            {.name = u"FormName", .size = 50},
            {.name = u"Name", .size = 80},
            {.name = u"CType"},
            {.name = u"New", .type = Type::boolean},
            {.name = u"Order", .type = Type::integer},
            {.name = u"Parent", .size = 80},
            {.name = u"L, T, W, H", .type = Type::integer},
            {.name = u"Caption", .size = 80},
            {.name = u"FName, Text", .size = 50},
            {.name = u"Enabled, ReadOnly", .type = Type::boolean},
            {.name = u"_Visible", .type = Type::boolean, .defaultValue = u"1"},
            {.name = u"Visible", .type = Type::boolean},
            {.name = u"Tag", .type = Type::integer},
            {.name = u"Ext", .type = Type::memo},
            {.name = u"W_L, W_T, W_W, W_H", .type = Type::integer},
            {.name = u"W_Parent", .size = 35},
            {.name = u"W_Visible", .type = Type::boolean},
            {.name = u"W_Order", .type = Type::integer},
            {.name = u"Modul", .size = 50},
        },
};

constexpr Table controlVisibility = {
    .name = u"V_CONTROLS",
    .database = Database::common,
    .columns =
        {
            {.name = u"FormName", .size = 50},
            {.name = u"Name", .size = 80},
            {.name = u"FName", .size = 50},
            {.name = u"X_IUserGroup", .type = Type::integer},
            {.name = u"GroupName", .size = 30},
            {.name = u"Visible", .type = Type::boolean},
        },
};

constexpr Table labelCaptions = {
    .name = u"LABELINIT",
    .database = Database::common,
    .columns =
        {
            {.name = u"SECTION", .size = 50},
            {.name = u"KEY", .size = 80},
            {.name = u"VALUE", .size = 255},
        },
};

constexpr Table menuUse = {
    .name = u"MENUINIT",
    .database = Database::common,
    .columns =
        {
            {.name = u"CAPTION", .size = 50},
            {.name = u"HANDLE, CLICKS, USER_IDE", .type = Type::integer},
            {.name = u"LAST_CLICK_DATE"},
        },
};

// Kept in the database for other programs of the family; nothing here reads or writes their rows.
constexpr Table editChanges = {
    .name = u"DBEDITINIT",
    .database = Database::common,
    .columns = {},
};

constexpr Table images = {
    .name = u"IMAGEINIT",
    .database = Database::common,
    .columns = {},
};

constexpr Table windowRegister = {
    .name = u"LFREG",
    .database = Database::common,
    .columns = {},
    .stamps = false,
};

constexpr Table columnAttributes = {
    .name = u"USERCOLATTR",
    .database = Database::common,
    .columns = {},
};

constexpr Table documentLanguages = {
    .name = u"DOCLANG",
    .database = Database::common,
    .columns =
        {
            {.name = u"X_IUSER, X_IDOC", .type = Type::integer},
            {.name = u"DOCNAZWA", .size = 100},
            {.name = u"X_ILANG", .type = Type::smallint, .codes = JezykVal},
        },
};

constexpr List<Field> translationColumns = {
    {.name = u"FORMNAME", .size = 50},
    {.name = u"CONTROLNAME", .size = 100},
    {.name = u"ORIGIN", .type = Type::memo, .label = u"Tekst oryginalny"},
    {.name = u"NATIVE", .type = Type::memo, .label = u"Tekst przetłumaczony"},
    {.name = u"CHANGED", .type = Type::boolean, .label = u"Z"},
    {.name = u"GOOGLED, DONTTRANS", .type = Type::boolean},
};
constexpr List<Index> translationIndexes = {{.name = u"IX_1", .columns = u"FORMNAME;CONTROLNAME"}};

constexpr Table translation(QStringView name) {
    return {.name = name,
            .database = Database::common,
            .columns = translationColumns,
            .indexes = translationIndexes};
}
constexpr Table translations[] = {
    translation(u"LANGINIT_EN"), translation(u"LANGINIT_DE"), translation(u"LANGINIT_FR"),
    translation(u"LANGINIT_RU"), translation(u"LANGINIT_CZ"), translation(u"LANGINIT_TEMP"),
};
const Registration translationTables{translations};

const Registration screenTextTables{controls,       controlVisibility, labelCaptions,
                                    menuUse,        editChanges,       images,
                                    windowRegister, columnAttributes,  documentLanguages};

} // namespace tables

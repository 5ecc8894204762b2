/*
 * Describes stored SQL statements with their groups, access rights and actions. Rights and actions
 * name their statement in X_I_ZEST, which is indexed in both. All four tables are marked
 * Database::either, and they should stay alike in this, since their rows refer to one another.
 */
#include "tables/description/table_data.h"

namespace tables {

// RODZAJ defaults to 0, "Menu Zestawienia", so a statement meant for the start window needs 1 or 2
// stored explicitly.
constexpr Table storedStatements = {
    .name = u"ZESTAWIENIASQL",
    .database = Database::either,
    .columns =
        {
            {.name = u"NAZWA", .size = 50},
            {.name = u"ZAPYTANIE", .type = Type::memo},
            {.name = u"TYTUL", .size = 200},
            {.name = u"ORIENT", .type = Type::smallint},
            {.name = u"RAMKI, DATA", .type = Type::boolean},
            {.name = u"X_IMAKIETA, X_IGRUPA", .type = Type::integer},
            {.name = u"X_AUTOCOLS", .type = Type::boolean},
            {.name = u"RODZAJ",
             .type = Type::smallint,
             .defaultValue = u"0",
             .codes = {{0, u"Menu Zestawienia"}, {1, u"Okno startowe"}, {2, u"Wszędzie"}}},
            {.name = u"ICON", .type = Type::picture},
            {.name = u"WIZZ", .type = Type::memo},
            {.name = u"CHANGED", .type = Type::boolean},
        },
};

constexpr Table statementGroups = {
    .name = u"GRUPAZEST",
    .database = Database::either,
    .columns =
        {
            {.name = u"Nazwa", .size = 50},
        },
};

constexpr Table statementRights = {
    .name = u"UPRZESTSQL",
    .database = Database::either,
    .columns =
        {
            {.name = u"X_I_ZEST", .type = Type::integer},
            {.name = u"RODZAJ", .type = Type::smallint},
            {.name = u"X_I_GRUPY", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_X_I_ZEST", .columns = u"X_I_ZEST"}},
};

// Three columns for field names stand beside three for values, and the suffix pairs them:
// FIELDNAME2 goes with VALUE2. The values are memos because they may outgrow the 30 characters of
// a name. KEY is a reserved word in several SQL dialects, so queries written by hand have to quote
// it.
constexpr Table statementActions = {
    .name = u"ACTZEST",
    .database = Database::either,
    .columns =
        {
            {.name = u"X_I_ZEST", .type = Type::integer},
            {.name = u"NAZWA", .size = 50},
            {.name = u"CONDITION", .type = Type::memo},
            {.name = u"TABLENAME, KEY, FIELDNAME, FIELDNAME2, FIELDNAME3", .size = 30},
            {.name = u"VALUE, VALUE2, VALUE3", .type = Type::memo},
        },
    .indexes = {{.name = u"IX_X_I_ZEST", .columns = u"X_I_ZEST"}},
};

const Registration statementTables{storedStatements, statementGroups, statementRights, statementActions};

} // namespace tables

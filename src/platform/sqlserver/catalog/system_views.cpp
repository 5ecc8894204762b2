/*
 * Describes the server's system views as read-only tables whose source is a SELECT over the
 * catalogue's records. Each view is a row in views: a FROM text and one or two lists of columns,
 * each column with its T-SQL type and an SQL expression. systemView finds the row and joins these
 * into a Table that reads like a stored one. Of the names that begin with $, only $types is
 * replaced here; the others stay in the source text. The expressions must fit the FROM text they
 * are paired with, aliases included, as nothing checks this before SQLite reads it.
 */
#include "platform/sqlserver/catalog/system_views.h"

#include "platform/sqlserver/catalog/records.h"
#include "platform/sqlserver/catalog/type_facts.h"

#include <QByteArrayList>

#include <span>

using namespace Qt::StringLiterals;

namespace sqlserver {

namespace {

// The type is what a reader of the view is told; systemView also takes from it whether the column
// is a text and needs a collation.
constexpr SqlType bit{ado::Type::Bit}, tiny{ado::Type::TinyInt}, small{ado::Type::SmallInt},
    whole{ado::Type::Int}, big{ado::Type::BigInt}, moment{ado::Type::DateTime},
    sysname{ado::Type::NVarChar, 128}, code{ado::Type::Char, 2}, word{ado::Type::NVarChar, 60},
    definition{ado::Type::NVarCharMax};

struct ViewColumn {
    const char *name;
    SqlType type;
    // SQL that gives the column's value. Left out, it is the name itself, so {"name", sysname}
    // reads the record's own column "name".
    const char *value = name;
};

// A char(2) comes with its blank: "U" becomes "U ", while "PK" stays as it is.
constexpr const char *paddedType = "substr(type || ' ', 1, 2)";
// Defaults, "D", have no branch of their own and fall to the ELSE, as would a type added without
// one.
constexpr const char *typeInWords =
    "CASE type WHEN 'U' THEN 'USER_TABLE' WHEN 'V' THEN 'VIEW' WHEN 'P' THEN 'SQL_STORED_PROCEDURE' "
    "WHEN 'FN' THEN 'SQL_SCALAR_FUNCTION' WHEN 'TF' THEN 'SQL_TABLE_VALUED_FUNCTION' WHEN 'TR' THEN "
    "'SQL_TRIGGER' "
    "WHEN 'PK' THEN 'PRIMARY_KEY_CONSTRAINT' WHEN 'UQ' THEN 'UNIQUE_CONSTRAINT' ELSE 'DEFAULT_CONSTRAINT' "
    "END";

// A table without a clustered index is listed as index 0, its heap.
constexpr const char *indexesAndHeaps =
    "(SELECT object, id, name, is_unique, is_primary, constraint_id FROM $indexes UNION ALL "
    "SELECT o.id, 0, NULL, 0, 0, 0 FROM $objects o "
    "WHERE type = 'U' AND NOT EXISTS (SELECT 1 FROM $indexes i WHERE i.object = o.id AND i.id = 1))";
// Fixed rows, as no users are kept. The id 1 of dbo is the one that uid and the permissions below
// refer to.
constexpr const char *principals =
    "(SELECT 0 AS id, 'public' AS name, 'R' AS type UNION ALL SELECT 1, 'dbo', 'S' "
    "UNION ALL SELECT 2, 'guest', 'S' UNION ALL SELECT 16384, 'db_owner', 'R')";

// For a key, type says just "K " while xtype tells PK from UQ. The records hold one date, so
// crdate and refdate are the same.
constexpr ViewColumn oldObjects[] = {
    {"name", sysname},
    {"id", whole},
    {"xtype", code, paddedType},
    {"uid", small, "1"},
    {"status", whole, "0"},
    {"parent_obj", whole, "parent"},
    {"crdate", moment, "created"},
    {"type", code, "CASE WHEN type IN ('PK', 'UQ') THEN 'K ' ELSE substr(type || ' ', 1, 2) END"},
    {"refdate", moment, "created"},
    {"category", whole, "0"},
};
// status adds up flags: 8 for a nullable column, 128 for an identity. prec is the number of digits
// where there are any, -1 for a "max" type, whose bytes are negative, else the size, with NULL in
// place of 0.
constexpr ViewColumn oldColumns[] = {
    {"name", sysname},
    {"id", whole, "object"},
    {"xtype", tiny, "type_code"},
    {"xusertype", small, "type_code"},
    {"length", small, "bytes"},
    {"xprec", tiny, "digits"},
    {"xscale", tiny, "decimals"},
    {"colid", small, "id"},
    {"colstat", small, "is_identity"},
    {"cdefault", whole, "default_id"},
    {"colorder", small, "id"},
    {"status", tiny, "8 * nullable + 128 * is_identity"},
    {"prec", small, "CASE WHEN digits > 0 THEN digits WHEN bytes < 0 THEN -1 ELSE nullif(size, 0) END"},
    {"scale", whole, "CASE WHEN digits > 0 THEN decimals END"},
    {"iscomputed", whole, "0"},
    {"isnullable", whole, "nullable"},
    {"collation", sysname},
};
// The flags are 2 for unique, 16 for clustered, 2048 for a primary key and 4096 for a UNIQUE
// constraint. A clustered primary key gives 2 + 16 + 2048 = 2066, a UNIQUE constraint with id 2
// gives 2 + 4096 = 4098, and a heap 0.
constexpr ViewColumn oldIndexes[] = {
    {"id", whole, "object"},
    {"status", whole,
     "2 * is_unique + 16 * (id = 1) + 2048 * is_primary + 4096 * (constraint_id > 0 AND NOT is_primary)"},
    {"indid", small, "id"},
    {"name", sysname},
};
// An included column is no part of the key: NOT included is then 0 and makes keyno 0, whatever its
// place.
constexpr ViewColumn oldIndexKeys[] = {
    {"id", whole, "object"},
    {"indid", small, "index_id"},
    {"colid", small, "column_id"},
    {"keyno", small, "place * NOT included"},
};
// A text is never split over rows, so the one row of an object is number 1.
constexpr ViewColumn oldComments[] = {
    {"id", whole}, {"colid", small, "1"}, {"text", definition, "definition"}};
constexpr ViewColumn oldTypes[] = {
    {"name", sysname}, {"xtype", tiny, "code"}, {"xusertype", small, "code"}, {"length", small, "bytes"}};
// json_each gives a row for each member of a JSON object: its key is the database's name, its
// value the id.
constexpr ViewColumn oldDatabases[] = {{"name", sysname, "key"}, {"dbid", small, "value"}};
constexpr ViewColumn oldUsers[] = {
    {"uid", small, "id"}, {"name", sysname}, {"issqlrole", whole, "type = 'R'"}};

// Shared by all sys views that are a choice of objects; they differ in their WHERE. The schema_id
// 1 is dbo's in sys.schemas.
constexpr ViewColumn objects[] = {
    {"name", sysname},
    {"object_id", whole, "id"},
    {"schema_id", whole, "1"},
    {"parent_object_id", whole, "parent"},
    {"type", code, paddedType},
    {"type_desc", word, typeInWords},
    {"create_date", moment, "created"},
    {"modify_date", moment, "created"},
    {"is_ms_shipped", bit, "0"},
};
// Goes behind the columns of objects. The column is found from the default's side, by the
// default_id it holds. Both tables have an id, so the outer one must be written o.id, and the
// view's FROM must name $objects o.
constexpr ViewColumn ofDefaults[] = {
    {"parent_column_id", whole,
     "(SELECT c.id FROM $columns c WHERE c.object = parent AND default_id = o.id)"},
    {"definition", definition},
};
// sys.identity_columns starts with these too, so a column added here appears in both.
constexpr ViewColumn columns[] = {
    {"object_id", whole, "object"},
    {"name", sysname},
    {"column_id", whole, "id"},
    {"system_type_id", tiny, "type_code"},
    {"user_type_id", whole, "type_code"},
    {"max_length", small, "bytes"},
    {"precision", tiny, "digits"},
    {"scale", tiny, "decimals"},
    {"collation_name", sysname, "collation"},
    {"is_nullable", bit, "nullable"},
    {"is_identity", bit},
    {"is_computed", bit, "0"},
    {"default_object_id", whole, "default_id"},
};
// Needs the alias c in the view's FROM. A table without a row in $counters has NULL as its last
// value.
constexpr ViewColumn ofIdentities[] = {
    {"seed_value", big, "seed"},
    {"increment_value", big, "increment"},
    {"last_value", big, "(SELECT last FROM $counters n WHERE n.object = c.object)"},
};
// min with two arguments picks the smaller: 0 stays the heap, 1 the clustered index, and an id of
// 2 or more gives 2. A constraint that isn't the primary key is a UNIQUE one.
constexpr ViewColumn indexes[] = {
    {"object_id", whole, "object"},
    {"name", sysname},
    {"index_id", whole, "id"},
    {"type", tiny, "min(id, 2)"},
    {"type_desc", word, "CASE id WHEN 0 THEN 'HEAP' WHEN 1 THEN 'CLUSTERED' ELSE 'NONCLUSTERED' END"},
    {"is_unique", bit},
    {"is_primary_key", bit, "is_primary"},
    {"is_unique_constraint", bit, "constraint_id > 0 AND NOT is_primary"},
    {"is_disabled", bit, "0"},
};
// index_column_id numbers included columns along with the others; key_ordinal is 0 for them.
constexpr ViewColumn indexColumns[] = {
    {"object_id", whole, "object"},
    {"index_id", whole},
    {"index_column_id", whole, "place"},
    {"column_id", whole},
    {"key_ordinal", tiny, "place * NOT included"},
    {"is_descending_key", bit, "descending"},
    {"is_included_column", bit, "included"},
};
// Defaults hold a definition too, so the view's FROM leaves out type D.
constexpr ViewColumn modules[] = {{"object_id", whole, "id"}, {"definition", definition}};
constexpr ViewColumn typeColumns[] = {
    {"name", sysname},
    {"system_type_id", tiny, "code"},
    {"user_type_id", whole, "code"},
    {"max_length", small, "bytes"},
    {"is_user_defined", bit, "0"},
};
constexpr ViewColumn schemas[] = {
    {"name", sysname}, {"schema_id", whole, "id"}, {"principal_id", whole, "id"}};
// The collation is written out here and must stay the same as databaseCollation.
constexpr ViewColumn databases[] = {
    {"name", sysname, "key"},
    {"database_id", whole, "value"},
    {"collation_name", sysname, "'Polish_CI_AS'"},
    {"is_auto_close_on", bit, "0"},
    {"state", tiny, "0"},
    {"state_desc", word, "'ONLINE'"},
};
constexpr ViewColumn databasePrincipals[] = {
    {"name", sysname},
    {"principal_id", whole, "id"},
    {"type", {ado::Type::Char, 1}},
    {"type_desc", word, "CASE type WHEN 'R' THEN 'DATABASE_ROLE' ELSE 'SQL_USER' END"},
};
// Who can open the folder owns its databases: the one row is dbo's leave to connect, and nothing is denied.
constexpr ViewColumn databasePermissions[] = {
    {"class", tiny, "0"},
    {"class_desc", word, "'DATABASE'"},
    {"major_id", whole, "0"},
    {"minor_id", whole, "0"},
    {"grantee_principal_id", whole, "1"},
    {"grantor_principal_id", whole, "1"},
    {"type", {ado::Type::Char, 4}, "'CO  '"},
    {"permission_name", sysname, "'CONNECT'"},
    {"state", {ado::Type::Char, 1}, "'G'"},
    {"state_desc", word, "'GRANT'"},
};

// Begins each INFORMATION_SCHEMA view but ROUTINES. Such a view must call $objects t, because a
// joined $columns or $indexes has a name as well.
constexpr ViewColumn standardTable[] = {
    {"TABLE_CATALOG", sysname, "$database"},
    {"TABLE_SCHEMA", sysname, "'dbo'"},
    {"TABLE_NAME", sysname, "t.name"},
};
// The view lets in only U and V, so ELSE can mean a view.
constexpr ViewColumn ofStandardTables[] = {
    {"TABLE_TYPE", {ado::Type::VarChar, 10}, "CASE type WHEN 'U' THEN 'BASE TABLE' ELSE 'VIEW' END"},
};
constexpr ViewColumn ofStandardViews[] = {{"VIEW_DEFINITION", definition, "definition"}};
// The position is counted, since ids keep gaps after a dropped column: ids 1, 3 and 4 become 1, 2
// and 3. For the length, the digits are asked first, so that numbers get NULL; then come "max" as
// -1, a given size, and last the fixed limits of the old large types. Precision leaves out bit and
// the date types although they have digits, and scale leaves out float and real as well.
constexpr ViewColumn ofStandardColumns[] = {
    {"COLUMN_NAME", sysname, "c.name"},
    {"ORDINAL_POSITION", whole,
     "(SELECT count(*) FROM $columns b WHERE b.object = c.object AND b.id <= c.id)"},
    {"COLUMN_DEFAULT",
     {ado::Type::NVarChar, 4000},
     "(SELECT d.definition FROM $objects d WHERE d.id = default_id)"},
    {"IS_NULLABLE", {ado::Type::VarChar, 3}, "CASE WHEN nullable THEN 'YES' ELSE 'NO' END"},
    {"DATA_TYPE", sysname, "type_name"},
    {"CHARACTER_MAXIMUM_LENGTH", whole,
     "CASE WHEN digits > 0 THEN NULL WHEN bytes < 0 THEN -1 WHEN size > 0 THEN size "
     "WHEN type_name = 'ntext' THEN 1073741823 ELSE 2147483647 END"},
    {"NUMERIC_PRECISION", tiny,
     "CASE WHEN type_name NOT IN ('bit', 'datetime', 'smalldatetime') THEN nullif(digits, 0) END"},
    {"NUMERIC_SCALE", whole,
     "CASE WHEN digits > 0 AND type_name NOT IN ('bit', 'datetime', 'smalldatetime', 'float', 'real') THEN "
     "decimals END"},
    {"COLLATION_NAME", sysname, "collation"},
};
// The view's FROM keeps only indexes with a constraint, so one that isn't primary is UNIQUE.
constexpr ViewColumn ofStandardConstraints[] = {
    {"CONSTRAINT_NAME", sysname, "i.name"},
    {"CONSTRAINT_TYPE",
     {ado::Type::VarChar, 11},
     "CASE WHEN is_primary THEN 'PRIMARY KEY' ELSE 'UNIQUE' END"},
};
// Here three joined tables have a name: t.name is the table's, i.name the key's and c.name the
// column's.
constexpr ViewColumn ofStandardKeyColumns[] = {
    {"CONSTRAINT_NAME", sysname, "i.name"},
    {"COLUMN_NAME", sysname, "c.name"},
    {"ORDINAL_POSITION", whole, "place"},
};
// Reads $objects alone and without an alias, hence its own list instead of the shared start. Both
// FN and TF count as functions.
constexpr ViewColumn standardRoutines[] = {
    {"SPECIFIC_NAME", sysname, "name"},
    {"ROUTINE_CATALOG", sysname, "$database"},
    {"ROUTINE_SCHEMA", sysname, "'dbo'"},
    {"ROUTINE_NAME", sysname, "name"},
    {"ROUTINE_TYPE", word, "CASE type WHEN 'P' THEN 'PROCEDURE' ELSE 'FUNCTION' END"},
    {"ROUTINE_DEFINITION", definition, "definition"},
};

// from is all that follows FROM, a WHERE or joins included. more comes after columns, for views
// that add to a shared list.
struct View {
    QStringView schema, name; // those in dbo are in sys as well
    const char *from;
    std::span<const ViewColumn> columns, more = {};
};

constexpr QStringView standard = u"INFORMATION_SCHEMA";

// New view: its columns above, a row here.
constexpr View views[] = {
    {u"dbo", u"sysobjects", "$objects", oldObjects},
    {u"dbo", u"syscolumns", "$columns", oldColumns},
    {u"dbo", u"sysindexes", indexesAndHeaps, oldIndexes},
    {u"dbo", u"sysindexkeys", "$index_columns", oldIndexKeys},
    {u"dbo", u"syscomments", "$objects WHERE definition NOT NULL", oldComments},
    {u"dbo", u"systypes", "$types", oldTypes},
    {u"dbo", u"sysdatabases", "json_each(ids_of_databases())", oldDatabases},
    {u"dbo", u"sysusers", principals, oldUsers},
    {u"sys", u"objects", "$objects", objects},
    {u"sys", u"all_objects", "$objects", objects},
    {u"sys", u"tables", "$objects WHERE type = 'U'", objects},
    {u"sys", u"views", "$objects WHERE type = 'V'", objects},
    {u"sys", u"procedures", "$objects WHERE type = 'P'", objects},
    {u"sys", u"key_constraints", "$objects WHERE type IN ('PK', 'UQ')", objects},
    {u"sys", u"default_constraints", "$objects o WHERE type = 'D'", objects, ofDefaults},
    {u"sys", u"columns", "$columns", columns},
    {u"sys", u"all_columns", "$columns", columns},
    {u"sys", u"identity_columns", "$columns c WHERE is_identity", columns, ofIdentities},
    {u"sys", u"indexes", indexesAndHeaps, indexes},
    {u"sys", u"index_columns", "$index_columns", indexColumns},
    {u"sys", u"sql_modules", "$objects WHERE definition NOT NULL AND type <> 'D'", modules},
    {u"sys", u"types", "$types", typeColumns},
    {u"sys", u"schemas",
     "(SELECT 1 AS id, 'dbo' AS name UNION ALL SELECT 3, 'INFORMATION_SCHEMA' UNION ALL SELECT 4, 'sys')",
     schemas},
    {u"sys", u"databases", "json_each(ids_of_databases())", databases},
    {u"sys", u"database_principals", principals, databasePrincipals},
    {u"sys", u"database_permissions", "(SELECT 1)", databasePermissions},
    {standard, u"TABLES", "$objects t WHERE type IN ('U', 'V')", standardTable, ofStandardTables},
    {standard, u"VIEWS", "$objects t WHERE type = 'V'", standardTable, ofStandardViews},
    {standard, u"COLUMNS", "$objects t JOIN $columns c ON c.object = t.id", standardTable, ofStandardColumns},
    {standard, u"TABLE_CONSTRAINTS", "$objects t JOIN $indexes i ON i.object = t.id WHERE constraint_id > 0",
     standardTable, ofStandardConstraints},
    {standard, u"KEY_COLUMN_USAGE",
     "$objects t JOIN $indexes i ON i.object = t.id JOIN $index_columns k ON k.object = t.id AND index_id = "
     "i.id "
     "JOIN $columns c ON c.object = t.id AND c.id = column_id WHERE constraint_id > 0",
     standardTable, ofStandardKeyColumns},
    {standard, u"ROUTINES", "$objects WHERE type IN ('P', 'FN', 'TF')", standardRoutines},
};

// Makes the rows of $types from the program's own list of types, as one SELECT for each. A type
// whose bytes are 0 has no fixed length and is listed with its greatest: 17 for numeric, 8000 for
// the rest.
QByteArray typeRows() {
    QStringList rows;
    for (const TypeFacts &facts : allTypes())
        if (facts.bytes >= 0) // "max" is a size, not a type
            rows += u"SELECT '%1' AS name, %2 AS code, %3 AS bytes"_s.arg(facts.name)
                        .arg(facts.code)
                        .arg(facts.bytes > 0                    ? facts.bytes
                             : facts.type == ado::Type::Numeric ? 17
                                                                : 8000);
    return '(' + rows.join(u" UNION ALL "_s).toUtf8() + ')';
}

// "sysobjects", "dbo.sysobjects" and "sys.sysobjects" all mean the same view. One in sys or
// INFORMATION_SCHEMA is found only with its schema written, so a plain "objects" is not taken for
// sys.objects.
bool isMeant(const View &view, const ObjectName &name) {
    return sameName(view.name, name.name) &&
           (sameName(view.schema, name.schema) ||
            (view.schema == u"dbo" && (name.schema.isEmpty() || sameName(name.schema, u"sys"))));
}

} // namespace

// The database stays empty, as the views are the same in each one.
std::vector<ObjectName> systemViewNames() {
    std::vector<ObjectName> names;
    for (const View &view : views)
        names.push_back({.schema = view.schema.toString(), .name = view.name.toString()});
    return names;
}

// Answers nothing for a name that isn't a system view. The database is left empty in the result.
std::optional<Table> systemView(const ObjectName &name) {
    const auto *view = std::ranges::find_if(views, [&](const View &one) { return isMeant(one, name); });
    if (view == std::end(views))
        return {};
    // The id comes from the place in views: the first is -1, the second -2. A row put in between
    // shifts the ids of those after it.
    Table table{.id = -1 - int(view - views),
                .schema = view->schema.toString(),
                .name = view->name.toString(),
                .writable = false};
    QByteArrayList values;
    // Both lists run through one count, so the column ids go on from 1 without a gap.
    for (const std::span<const ViewColumn> list : {view->columns, view->more})
        for (const ViewColumn &column : list) {
            const bool text = storageOf(column.type.type) == ado::Storage::Text;
            table.columns.push_back({.name = QString::fromLatin1(column.name),
                                     .type = column.type,
                                     .collation = text ? databaseCollation.toString() : QString(),
                                     .id = ++table.lastColumnId});
            // The parentheses make COLLATE apply to the whole expression; in "a || b COLLATE PL"
            // it would belong to b alone. The name is given anew, as the expression's own would
            // not be the view's.
            values += "("_qba + column.value + (text ? ") COLLATE PL AS " : ") AS ") +
                      quotedName(table.columns.back().name);
        }
    const QByteArray from = view->from;
    // $types is replaced only where it is the whole FROM text; a view that joined it or added a
    // WHERE would keep the bare name. The outer parentheses let the SELECT stand after FROM like a
    // table.
    table.source = "(SELECT " + values.join(',') + " FROM " + (from == "$types" ? typeRows() : from) + ')';
    return table;
}

} // namespace sqlserver

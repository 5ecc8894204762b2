/*
 * Brings the columns and indexes of a stored table in line with its registered description. The
 * routines look the description up by TableName, through descriptionOf or columnOf, and hand the
 * change itself to the RADOTable. A table or column that isn't described raises an exception.
 */
#include "tables/description/upkeep.h"

#include "foundation/main_var.h"
#include "platform/ado/ado_query.h"
#include "platform/system/finally.h"
#include "tables/description/component_data.h"
#include "tables/description/create_sql.h"
#include "tables/description/declared_fields.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"
#include "tables/steps_left_behind.h"

using namespace Qt::StringLiterals;

namespace upkeep {

namespace {

const tables::Table &descriptionOf(const RADOTable &table) {
    const tables::Table *description = tables::findTable(table.TableName);
    if (!description)
        throw Exception(u"The table %1 is not described"_s.arg(table.TableName));
    return *description;
}

// Returns a copy, as the list it searches ends with this function.
tables::Field columnOf(const RADOTable &table, QStringView name) {
    const std::vector<tables::Field> columns = tables::columnsOf(descriptionOf(table));
    const tables::Field *column = tables::findField(columns, name);
    if (!column)
        throw Exception(u"The column %1 of %2 is not described"_s.arg(name, table.TableName));
    return *column;
}

// A default value or a boolean makes the column NOT NULL; required plays no part here.
bool allowsNull(const tables::Field &column) {
    return column.defaultValue.isEmpty() && column.type != tables::Type::boolean;
}

} // namespace

bool addColumn(RADOTable &table, QStringView name) {
    const tables::Field column = columnOf(table, name);
    return table.CreateField(column.name.toString(), fieldTypeOf(column.type), sizeOf(column),
                             allowsNull(column), column.defaultValue.toInt(), false);
}

void addColumns(RADOTable &table, std::initializer_list<QStringView> names) {
    for (QStringView name : names)
        addColumn(table, name);
}

void addColumns(RADOTable &table) {
    if (MainVar::NoCreate || table.NoLocalCreate)
        return;
    // One that refuses is asked for each column, and what is wrong with it the opening itself tells.
    std::unique_ptr<TADOQuery> stored;
    rado::succeeds([&] {
        // The condition is never true: the answer carries the columns without rows, and one query
        // replaces a question for each column.
        stored = selectRows(databaseOf(table), u"SELECT * FROM %1 WHERE 1=0"_s.arg(table.TableName));
    });
    for (const tables::Field &column : tables::columnsOf(descriptionOf(table)))
        if (!stored || !stored->FindField(column.name))
            addColumn(table, column.name);
}

// FieldLength counts bytes, the description characters, and a wide character takes two bytes: 40
// bytes of a wide column hold 20 characters, too few for a size of 50.
bool isTooShort(RADOTable &table, QStringView name) {
    const tables::Field column = columnOf(table, name);
    const int bytes = table.FieldLength(name.toString()); // -1 for a column without limit
    const bool wide = table.FieldType(name.toString()) == TFieldType::WideString;
    return bytes > 0 && bytes / (wide ? 2 : 1) < sizeOf(column);
}

bool widen(RADOTable &table, QStringView name) { return isTooShort(table, name) && retype(table, name); }

// Passes on the described size even where the stored column is longer; widen asks first whether it
// is too short.
bool retype(RADOTable &table, QStringView name) {
    const tables::Field column = columnOf(table, name);
    // A column that somebody made wide would lose every letter outside the code page.
    const bool staysWide =
        column.type == tables::Type::string && table.FieldType(name.toString()) == TFieldType::WideString;
    return table.AlterField(name.toString(), staysWide ? TFieldType::WideString : fieldTypeOf(column.type),
                            sizeOf(column), allowsNull(column), 0, false);
}

// The key columns keep their ";", while the included ones go over with commas: u"A;B" becomes
// u"A,B".
void addIndexes(RADOTable &table) {
    for (const tables::Index &index : descriptionOf(table).indexes)
        table.CreateIndex(index.name.toString(), index.unique, index.columns.toString(),
                          index.include.toString().replace(u';', u','));
}

void withoutIndexes(RADOTable &table, const std::function<void()> &change) {
    QStringList statements;
    // An index is noted when DropIndex reports success, so one that wasn't there isn't created
    // afterwards. The statement follows the description, not what the server had.
    for (const tables::Index &index : descriptionOf(table).indexes)
        if (table.DropIndex(index.name.toString()))
            statements += tables::createIndex(table.TableName, index);
    // Must stand before change(): its destructor runs the statements also when change() throws.
    const Finally createAgain([&] {
        for (const QString &statement : statements)
            table._ExecSQL(statement);
    });
    change();
}

} // namespace upkeep

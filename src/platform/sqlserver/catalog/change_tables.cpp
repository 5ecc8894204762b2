/*
 * Creates, drops and reshapes tables. A change to a column edits the Table description first,
 * checks it against the old one and the rows, and then has SqliteTable bring the stored table into
 * line. Indexes refer to columns by position in Table::columns, so a dropped column shifts them.
 * Identity counters are kept apart from the other records and are set or cleared here as well.
 */
#include "platform/sqlserver/catalog/database_catalog.h"
#include "platform/sqlserver/catalog/sqlite_table.h"
#include "platform/sqlserver/catalog/table_rules.h"
#include "platform/sqlserver/catalog/type_facts.h"
#include "platform/sqlserver/functions/convert.h"

using namespace Qt::StringLiterals;

namespace sqlserver {

namespace {

int placeOfAltered(const Table &table, const QString &column, const QString &verb) {
    const int place = table.columnAt(column);
    if (place < 0)
        fail(Error::AlterUnknownColumn, {verb, column, table.name});
    return place;
}

// Takes the position in Table::columns, not the column's id, and looks at key columns and included
// ones alike.
bool covers(const Index &index, int place) {
    return std::ranges::count(index.columns, place, &IndexColumn::column) ||
           std::ranges::count(index.included, place);
}

[[noreturn]] void failAsDependent(const Index &index, const Column &column) {
    fail(Error::DependsOnColumn, {index.constraint ? u"object"_s : u"index"_s, index.name, column.name});
}

// Whether every value stays as it is stored.
bool onlyWidens(const SqlType &from, const SqlType &to) {
    using enum ado::Type;
    // varchar(10) to varchar(20) passes. varchar(20) to varchar(10) does not, nor varchar to
    // nvarchar, nor any change of a type outside these three.
    const bool varying = to.type == VarChar || to.type == NVarChar || to.type == VarBinary;
    return from == to || (varying && from.type == to.type && from.size <= to.size);
}

// A default lets its column change in size, an index only grow.
void checkDependents(const Table &table, int place, const SqlType &type, bool nullable) {
    const Column &column = table.columns[size_t(place)];
    if (column.defaultId != 0 && column.type.type != type.type)
        fail(Error::DependsOnColumn, {u"object"_s, column.defaultName, column.name});
    // A primary key also refuses a column that would become nullable, even when its type stays the
    // same.
    for (const Index &index : table.indexes)
        if (covers(index, place) && (!onlyWidens(column.type, type) || (index.primary && nullable)))
            failAsDependent(index, column);
}

// Builds the SQL call that converts a stored value: the column's name, the old type's number, the
// new type's number, then the new size and scale, so a target of size 10 and scale 0 ends in
// ",10,0)".
QByteArray converted(const Column &column, const SqlType &to) {
    QByteArray call = "convert_column(" + quotedName(column.name);
    for (int argument : {typeNumber(column.type), int(to.type), to.size, to.scale})
        call += ',' + QByteArray::number(argument);
    return call + ')';
}

// Numbers the rows that are there, in the order in which they lie.
void addIdentityColumn(DatabaseCatalog &database, const Table &old, const Table &table) {
    const Column &column = table.columns.back();
    SqliteTable rows(database.store, database.schema, table);
    // With seed 100 and increment 10, three rows get 100 + (1 - 1) * 10 = 100, then 110 and 120.
    rows.addColumn(old, QByteArray::number(column.seed) + " + (row_number() OVER (" + rows.rowOrder() +
                            ") - 1) * " + QByteArray::number(column.increment));
    // The last number given is the one farthest in the direction of counting: the largest for a
    // positive increment, the smallest for a negative one. After 100, 110 and 120 the counter is
    // 120, and the next insert gets 130.
    Statement last = database.store.prepare((column.increment > 0 ? "SELECT max(" : "SELECT min(") +
                                            quotedName(column.name) + ") FROM " + table.source);
    last.step();
    // Without rows the aggregate is NULL. The counter is then cleared, and numbering starts at the
    // seed.
    database.records.setCounter(table.id, last.isNull(0) ? std::nullopt : std::optional(last.integer(0)));
}

} // namespace

void Catalog::createTable(const ObjectName &name, const std::vector<Column> &columns,
                          const std::vector<TableConstraint> &constraints) {
    change(name.database, [&](DatabaseCatalog &database) {
        database.checkFree(name);
        Table table{.id = database.records.newObjectId(),
                    .name = name.name,
                    .created = QDateTime::currentDateTime(),
                    .source = sqliteSource(database.schema, name.name)};
        for (const Column &column : columns)
            appendColumn(database, table, column);
        // Columns of a primary key become NOT NULL before the table is created and recorded. A
        // name that matches no column is skipped here and goes on to appendKey.
        for (const TableConstraint &key : constraints) {
            for (const auto &[column, descending] : key.columns)
                if (const int place = table.columnAt(column); key.primary && place >= 0)
                    table.columns[size_t(place)].nullable = false;
            appendKey(database, table, key);
        }
        SqliteTable(store, database.schema, table).create();
        database.records.addTable(table);
    });
}

void Catalog::dropTable(const ObjectName &name) {
    change(name.database, [&](DatabaseCatalog &database) {
        const int id = database.objectToDrop(name, u"table"_s).id;
        // The description may still have to be read from the records, so the stored table is
        // dropped before they are removed.
        SqliteTable(store, database.schema, *database.table(id)).drop();
        database.records.remove(id);
        // Records::remove leaves counters alone, so the table's own is cleared separately.
        database.records.setCounter(id, std::nullopt);
    });
}

void Catalog::addColumn(const ObjectName &name, const Column &column, const QByteArray &fill) {
    changeTable(name, [&](DatabaseCatalog &database, Table &table) {
        const Table old = table;
        appendColumn(database, table, column);
        // An identity column numbers the existing rows itself, so fill is not used for it.
        if (column.identity)
            return addIdentityColumn(database, old, table);
        SqliteTable rows(store, database.schema, table);
        // No fill and a literal NULL count alike. A NOT NULL column may still go without a value
        // as long as the table has no rows.
        const bool unfilled = fill.isEmpty() || fill == "NULL";
        if (!column.nullable && unfilled && rows.hasRow())
            fail(Error::AlterAddNotNull, {column.name, table.name});
        rows.addColumn(old, unfilled ? "NULL"_qba : fill);
    });
}

void Catalog::alterColumn(const ObjectName &name, const QString &columnName, const SqlType &type,
                          bool nullable, const QString &collation) {
    changeTable(name, [&](DatabaseCatalog &database, Table &table) {
        const Table old = table;
        const int place = placeOfAltered(table, columnName, u"ALTER"_s);
        const Column &was = old.columns[size_t(place)];
        Column &column = table.columns[size_t(place)];
        column.type = type;
        // An identity column stays NOT NULL whatever was asked. The checks below get this
        // corrected value, so an identity column in a primary key is not refused for its
        // nullability.
        column.nullable = nullable && !column.identity;
        column.collation = collationOf(type, collation);
        checkDependents(old, place, type, column.nullable);
        if (column.identity)
            checkIdentityType(column);

        SqliteTable rows(store, database.schema, table);
        // Looks for NULLs while the rows are still untouched, so the error comes before any
        // rebuild.
        if (was.nullable && !column.nullable && rows.hasRow("WHERE " + quotedName(was.name) + " IS NULL"))
            fail(Error::NullNotAllowed, {was.name, database.name + u".dbo."_s + table.name, u"UPDATE"_s});
        // The list starts with as many empty entries as there are columns before this one, which
        // puts the expression at index place: for place 2 it is the third entry. If only the
        // nullability differs, the rows are rebuilt without conversion; if a varying type merely
        // grows, they are not rebuilt.
        if (!onlyWidens(was.type, type))
            rows.rebuild(old, QByteArrayList(place) << converted(was, type));
        else if (was.nullable != column.nullable)
            rows.rebuild(old);
    });
}

void Catalog::dropColumn(const ObjectName &name, const QString &columnName) {
    changeTable(name, [&](DatabaseCatalog &database, Table &table) {
        const Table old = table;
        const int place = placeOfAltered(table, columnName, u"DROP"_s);
        // Refers to the old description, so it stays valid after the erase below.
        const Column &column = old.columns[size_t(place)];
        if (table.columns.size() == 1)
            fail(Error::DropOnlyColumn, {column.name, table.name});
        if (column.defaultId != 0)
            fail(Error::DependsOnColumn, {u"object"_s, column.defaultName, column.name});
        for (Index &index : table.indexes) {
            if (covers(index, place))
                failAsDependent(index, column);
            // The comparison counts as 1 or 0, so positions behind the dropped column move down by
            // one: dropping place 1 turns 3 into 2 and leaves 0 as it is.
            for (IndexColumn &key : index.columns)
                key.column -= key.column > place;
            for (int &included : index.included)
                included -= included > place;
        }
        table.columns.erase(table.columns.begin() + place);
        SqliteTable(store, database.schema, table).rebuild(old);
        if (column.identity)
            database.records.setCounter(table.id, std::nullopt);
    });
}

} // namespace sqlserver

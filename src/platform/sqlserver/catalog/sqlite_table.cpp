/*
 * Writes and runs the SQL that keeps a table's rows in SQLite as the server would. The description
 * given to SqliteTable is the wanted state, and a second one, old, says what lies there now;
 * rebuild moves the rows from one to the other. Changes that SQLite can't make in place, above all
 * to a key that is the row number, go through rebuild. The refusal texts follow the same rules as
 * the indexes made here, so a change to one needs the other. Work stopped halfway can leave a
 * table dropped or without indexes, so it must run within a write.
 */
#include "platform/sqlserver/catalog/sqlite_table.h"

#include "platform/sqlserver/store/store.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace sqlserver {

namespace {

constexpr QLatin1StringView tablePrefix("dbo.");

// A primary key of the identity column alone is SQLite's row number, and needs no index. No other column may
// be that: SQLite would number a NULL where the server refuses it.
bool isRowNumber(const Table &table, const Index &index) {
    const Column &first = table.columns[size_t(index.columns.front().column)];
    return index.primary && index.columns.size() == 1 && first.identity &&
           storageOf(first.type.type) == ado::Storage::Integer;
}

// To the server two NULLs are duplicates, to SQLite they are not: such a key gets a second index that sees a
// value in NULL's place.
bool needsNullGuard(const Table &table, const Index &index) {
    return index.unique && std::ranges::any_of(index.columns, [&](const IndexColumn &one) {
               return table.columns[size_t(one.column)].nullable;
           });
}

// Made of ids alone, such as "$index.5.2", so renaming a table or an index leaves it valid.
QString indexName(const Table &table, const Index &index) {
    return u"$index.%1.%2"_s.arg(table.id).arg(index.id);
}
QString nullGuardName(const Table &table, const Index &index) {
    return indexName(table, index) + u".nulls"_s;
}

// Joins what write gives for each key column, in key order. The callers differ only in that
// function, which keeps index, check and message on the same columns.
template <typename Write>
QByteArray keyList(const Table &table, const Index &index, const char *separator, Write write) {
    QByteArrayList parts;
    for (const IndexColumn &one : index.columns)
        parts += write(table.columns[size_t(one.column)], one.descending);
    return parts.join(separator);
}

QByteArray inOrder(const Column &column, bool descending) {
    return quotedName(column.name) + (descending ? " DESC" : "");
}

QByteArray neverNull(const Column &column, bool) {
    const bool text = storageOf(column.type.type) == ado::Storage::Text;
    return "ifnull(" + quotedName(column.name) + (text ? ",0) COLLATE PL" : ",'')");
}

QByteArray inMessage(const Table &table, const Column &column) {
    return (tablePrefix + table.name + u'.' + column.name).toUtf8();
}

} // namespace

QByteArray sqliteSource(const QByteArray &schema, const QString &table) {
    return schema + '.' + quotedName(tablePrefix + table);
}

bool keyIsRowNumber(const Table &table) { return table.key() && isRowNumber(table, *table.key()); }

QString tableOfSqliteName(const QByteArray &name) { return QString::fromUtf8(name.mid(tablePrefix.size())); }

QByteArray refusalOf(const Table &table, const Column &column) {
    return "NOT NULL constraint failed: " + inMessage(table, column);
}

// Must match SQLite's message to the letter. A plain key is told by its columns, "dbo.T.a,
// dbo.T.b"; an index on expressions, as the null guard is, by its name.
QByteArray refusalOf(const Table &table, const Index &index) {
    const auto named = [&](const Column &column, bool) { return inMessage(table, column); };
    return "UNIQUE constraint failed: " + (needsNullGuard(table, index)
                                               ? "index '" + nullGuardName(table, index).toUtf8() + '\''
                                               : keyList(table, index, ", ", named));
}

QByteArray SqliteTable::definitionOf(const Column &column) const {
    const QByteArray name = quotedName(column.name);
    // SQLite takes a column as its row number only if the type is written INTEGER in full; the INT
    // of the other columns would not do.
    if (column.identity && keyIsRowNumber(table))
        return name + " INTEGER PRIMARY KEY";
    // The order must be that of ado::Storage, whose value is the place in this list.
    constexpr const char *declarations[] = {" INT", " REAL", " TEXT COLLATE PL", " BLOB"}; // by ado::Storage
    return name + declarations[size_t(storageOf(column.type.type))] + (column.nullable ? "" : " NOT NULL");
}

void SqliteTable::create() {
    QByteArrayList definitions;
    for (const Column &column : table.columns)
        definitions += definitionOf(column);
    store.run("CREATE TABLE " + table.source + '(' + definitions.join(',') + ')');
    for (const Index &index : table.indexes)
        createIndex(index);
}

void SqliteTable::createIndex(const Index &index) {
    const auto make = [&](bool unique, const QString &name, const QByteArray &columns) {
        // SQLite wants the database before the index's name; the table after ON stands without it.
        store.run((unique ? "CREATE UNIQUE INDEX " : "CREATE INDEX ") + schema + '.' + quotedName(name) +
                  " ON " + quotedName(tablePrefix + table.name) + '(' + columns + ')');
    };
    if (isRowNumber(table, index))
        return;
    const bool guarded = needsNullGuard(table, index);
    // With a guard the plain index stays for lookups and sorting but is no longer unique; the
    // guard alone refuses duplicates.
    make(index.unique && !guarded, indexName(table, index), keyList(table, index, ",", inOrder));
    if (guarded)
        make(true, nullGuardName(table, index), keyList(table, index, ",", neverNull));
}

void SqliteTable::drop() { store.run("DROP TABLE " + table.source); }

// By way of a copy: SQLite's own RENAME reads the schema of all tables several times over.
void SqliteTable::rebuild(const Table &old, const QByteArrayList &values) {
    SqliteTable before(store, schema, old);
    if (!before.hasRow()) {
        before.drop();
        return create();
    }
    QByteArrayList selected;
    for (const Column &column : table.columns) {
        QByteArray value = values.value(selected.size());
        if (value.isEmpty())
            value = quotedName(std::ranges::find(old.columns, column.id, &Column::id)->name);
        // Naming the copy's columns by id keeps them apart whatever the real names are. Their
        // order is that of table.columns, which the later SELECT * relies on.
        selected += value + " AS \"$" + QByteArray::number(column.id) + '"';
    }
    // The copy is filled in the old table's order, so its own row numbers record that order for
    // the way back.
    store.run("CREATE TABLE temp.\"$rows\" AS SELECT " + selected.join(',') + " FROM " + old.source + ' ' +
              before.rowOrder());
    // The old table goes first, for the new one often has the same name and its indexes the same
    // ids. Until the INSERT the rows exist only in the copy.
    before.drop();
    create();
    store.run("INSERT INTO " + table.source + " SELECT * FROM temp.\"$rows\" ORDER BY _rowid_");
    store.run("DROP TABLE temp.\"$rows\"");
}

// SQLite adds a column with one value for all rows without touching them, but then reads the schema of all
// tables again: an empty table is quicker made anew.
void SqliteTable::addColumn(const Table &old, const QByteArray &fill) {
    bool whole = false;
    // Only whole numbers and NULL take the short way: "0" does, "1.5" or an expression leads to
    // the rebuild.
    fill.toLongLong(&whole);
    if ((whole || fill == "NULL") && hasRow())
        return store.run("ALTER TABLE " + table.source + " ADD " + definitionOf(table.columns.back()) +
                         " DEFAULT " + fill);
    // An empty value means the old column of that id: with two old columns the list is "", "" and
    // the fill.
    rebuild(old, QByteArrayList(qsizetype(old.columns.size())) << fill);
}

// A row number can only be declared with the table. The description must already list the new
// index, as the rebuild makes what is listed there.
void SqliteTable::addIndex(const Table &old, const Index &index) {
    if (isRowNumber(table, index))
        rebuild(old);
    else
        createIndex(index);
}

// Asks the old description, which still has the index. The guard may not exist, hence IF EXISTS.
void SqliteTable::dropIndex(const Table &old, const Index &index) {
    if (isRowNumber(old, index))
        return rebuild(old);
    for (const QString &name : {indexName(old, index), nullGuardName(old, index)})
        store.run("DROP INDEX IF EXISTS " + schema + '.' + quotedName(name));
}

// A row number key stays, being part of the table itself. The pointers lead into table.indexes, so
// the change must leave the description alone. On an answer other than null, that key and those
// after it are still without their indexes.
const Index *SqliteTable::changeWithoutKeys(const std::function<void()> &change) {
    std::vector<const Index *> keys;
    for (const Index &index : table.indexes)
        if (index.unique && !isRowNumber(table, index))
            keys.push_back(&index);
    for (const Index *key : keys)
        dropIndex(table, *key);
    change();
    for (const Index *key : keys) {
        // Checked before the index is made, so that the broken key can be named instead of SQLite
        // refusing the index.
        if (hasDuplicates(*key))
            return key;
        createIndex(*key);
    }
    return nullptr;
}

bool SqliteTable::hasRow(const QByteArray &clauses) {
    return store.prepare("SELECT 1 FROM " + table.source + ' ' + clauses + " LIMIT 1").step();
}

// GROUP BY puts NULLs into one group, just as the server counts them as duplicates, so this needs
// no guard.
bool SqliteTable::hasDuplicates(const Index &index) {
    const auto named = [](const Column &column, bool) { return quotedName(column.name); };
    return hasRow("GROUP BY " + keyList(table, index, ",", named) + " HAVING count(*) > 1");
}

// The clustered index gives the order; a table without one keeps the order of SQLite's row
// numbers.
QByteArray SqliteTable::rowOrder() const {
    const auto clustered = std::ranges::find(table.indexes, true, &Index::clustered);
    return "ORDER BY " +
           (clustered == table.indexes.end() ? "_rowid_"_qba : keyList(table, *clustered, ",", inOrder));
}

} // namespace sqlserver

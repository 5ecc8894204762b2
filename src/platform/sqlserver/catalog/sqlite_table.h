#pragma once

#include "platform/sqlserver/catalog/schema.h"

#include <QByteArrayList>

#include <functional>

namespace sqlserver {

class Store;

// A table T lies in SQLite as "dbo.T", which none of SQLite's or the catalogue's own names can be.
QByteArray sqliteSource(const QByteArray &schema, const QString &table);
bool keyIsRowNumber(const Table &table);
QString tableOfSqliteName(const QByteArray &name);

// What SQLite says when a row breaks this column's NOT NULL, or this unique index.
QByteArray refusalOf(const Table &table, const Column &column);
QByteArray refusalOf(const Table &table, const Index &index);

// The SQLite table and indexes that hold a table's rows. To be used within the store's work.
class SqliteTable {
public:
    SqliteTable(Store &store, const QByteArray &schema, const Table &table)
        : store(store), schema(schema), table(table) {}

    void create();
    void drop();
    // Makes it anew from the rows of what it was. values: SQLite text for each column; none: the old column
    // of the same id.
    void rebuild(const Table &old, const QByteArrayList &values = {});

    // The table's last column, with this value in all rows; the columns before it are those of the old one.
    void addColumn(const Table &old, const QByteArray &fill);
    void addIndex(const Table &old, const Index &index);
    void dropIndex(const Table &old, const Index &index);

    // Looks for duplicates only after the change. Answers the first key that has any: then take all back.
    const Index *changeWithoutKeys(const std::function<void()> &change);

    bool hasRow(const QByteArray &clauses = {}); // what follows FROM
    bool hasDuplicates(const Index &index);
    QByteArray rowOrder() const; // "ORDER BY ...": as the server keeps the rows

private:
    QByteArray definitionOf(const Column &column) const;
    void createIndex(const Index &index);

    Store &store;
    const QByteArray &schema;
    const Table &table;
};

} // namespace sqlserver

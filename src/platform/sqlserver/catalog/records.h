#pragma once

#include "platform/sqlserver/catalog/schema.h"
#include "platform/sqlserver/store/store.h"

#include <optional>

namespace sqlserver {

inline constexpr QStringView databaseCollation = u"Polish_CI_AS";

// The catalogue's own tables in one database: $objects, $columns, $indexes, $index_columns and $counters.
// They are made with the first object. To be used within the store's work.
class Records {
public:
    Records(Store &store, QByteArray schema) : store(store), schema(std::move(schema)) {}

    void createTables();
    // Puts the tables in for "$objects" and so on; empty stand-ins where they don't exist yet.
    QByteArray resolve(QByteArray sql, bool exist = true) const;

    std::optional<CatalogObject> object(const QString &name);
    std::optional<CatalogObject> object(int id);
    void readTable(Table &table); // its columns and indexes, by its id

    int newObjectId();
    void add(const CatalogObject &object);
    void addColumns(int object, const std::vector<Column> &columns);
    void addTable(const Table &table); // with its keys and defaults
    void rename(const CatalogObject &object, const QString &name);
    void remove(int object); // with all that belongs to it, but for its counter

    std::optional<qint64> counter(int object); // the last identity value of a table
    void setCounter(int object, std::optional<qint64> last);

private:
    Statement statement(const char *sql, std::initializer_list<Value> values = {});
    std::optional<CatalogObject> firstObject(Statement found);
    void readIndexes(Table &table);
    void addIndex(const Table &table, const Index &index);

    Store &store;
    QByteArray schema;
};

} // namespace sqlserver

#pragma once

#include "platform/sqlserver/catalog/schema.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>

namespace sqlserver {

class DatabaseCatalog;
class FunctionCall;
class Store;
struct RefusedRow;

// What the databases hold, as this session sees it. Kept in the same files and transactions as the data.
//
// Looking up: inside Store::read() or write(). What is returned never changes; ask again in the next
// read and the answer shows what others did meanwhile, at the price of reading one number a database.
//
// Changing: each operation is one Store::write() and throws the server's errors.
class Catalog {
public:
    explicit Catalog(Store &store);
    ~Catalog();
    Catalog(const Catalog &) = delete;

    std::shared_ptr<const Table> table(const ObjectName &name); // null: none; system views too
    std::shared_ptr<const Module> module(const ObjectName &name);
    // For the metadata functions. Keys and defaults are objects too.
    using Object = CatalogObject;
    std::optional<Object> object(const ObjectName &name);
    std::optional<Object> object(const QString &database, int id);
    std::optional<int> databaseId(const QString &name); // may change when databases are created or dropped
    std::optional<QString> databaseName(int id);
    // Grows whenever anything about the database's objects changed: what was compiled against a lower number
    // must be compiled again.
    qint64 version(const QString &database);

    // Every database compares texts in the one Polish order, whatever collation is asked for.
    void createDatabase(const QString &name, const QString &collation);
    void dropDatabase(const QString &name);

    struct TableConstraint {
        QString name; // given by the server when empty
        bool primary = false;
        bool clustered = false;
        std::vector<std::pair<QString, bool>> columns; // true: descending
    };
    void createTable(const ObjectName &name, const std::vector<Column> &columns,
                     const std::vector<TableConstraint> &constraints);
    void dropTable(const ObjectName &name);
    void truncateTable(const ObjectName &name); // the identity starts anew

    // fill: SQLite text of the value that existing rows get, already of the column's type; empty: NULL.
    void addColumn(const ObjectName &table, const Column &column, const QByteArray &fill);
    // Converts the stored values.
    void alterColumn(const ObjectName &table, const QString &column, const SqlType &type, bool nullable,
                     const QString &collation = {});
    void dropColumn(const ObjectName &table, const QString &column);

    void addConstraint(const ObjectName &table, const TableConstraint &constraint);
    void addDefault(const ObjectName &table, const QString &column, const QString &text, const QString &name);
    void dropConstraint(const ObjectName &table, const QString &name); // keys and defaults

    struct NewIndex {
        QString name;
        bool unique = false, clustered = false;
        std::vector<std::pair<QString, bool>> columns; // true: descending
        std::vector<QString> included;
    };
    void createIndex(const ObjectName &table, const NewIndex &index);
    void dropIndex(const ObjectName &table, const QString &name);

    // columns: of a view, for syscolumns and its like.
    void createModule(const ObjectName &name, Module::Kind kind, const QString &text,
                      const std::vector<Column> &columns = {});
    void alterModule(const ObjectName &name, Module::Kind kind, const QString &text,
                     const std::vector<Column> &columns = {});
    void dropModule(const ObjectName &name, Module::Kind kind);

    // sp_rename: "T" or "T.C" or "T.I", kind "OBJECT", "COLUMN", "INDEX" or empty.
    void rename(const QString &database, const QString &oldName, const QString &newName, const QString &kind);

    // Runs an UPDATE as one Store::write(). SQLite checks keys after each row, the server when all are
    // changed: "SET N = N + 1" breaks no key.
    void updateRows(const std::function<void()> &update);

    // Identity values. An INSERT writes next_identity(<table id>) into the column, or, under IDENTITY_INSERT,
    // keep_identity(<table id>, value), both registered with SQLite; lastIdentity() is what they last gave.
    // Its counter is read for the first row, and stored when insertRows() ends.
    void insertRows(const std::function<void()> &insert);
    std::optional<qint64> lastIdentity() const;
    std::optional<qint64>
    currentIdentity(const ObjectName &table); // IDENT_CURRENT; none without such a column

private:
    DatabaseCatalog &open(const QString &database); // within work; throws UnknownDatabase
    DatabaseCatalog *tryOpen(const QString &database);
    void change(const QString &database, const std::function<void(DatabaseCatalog &)> &work);
    // work gets a copy of the table to change and changes the SQLite table; the copy is then recorded.
    void changeTable(const ObjectName &name, const std::function<void(DatabaseCatalog &, Table &)> &work);

    void giveIdentity(FunctionCall &call);
    void explain(const RefusedRow &row);

    Store &store;
    std::map<QString, std::unique_ptr<DatabaseCatalog>> databases; // by folded name
    std::optional<qint64> lastGiven;
    struct IdentityCounter {
        DatabaseCatalog *database;
        std::shared_ptr<const Table> table;
        std::optional<qint64> last;
        bool moved = false;
    };
    std::optional<IdentityCounter> counting;       // of the table into which rows are being inserted
    std::shared_ptr<const Table> refusedDuplicate; // by the last statement
};

} // namespace sqlserver

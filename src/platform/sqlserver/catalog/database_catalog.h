#pragma once

#include "platform/sqlserver/catalog/records.h"

#include <QHash>

namespace sqlserver {

// The objects of one database, kept in memory for as long as its stamp stays the same. The stamp is a random
// number in the file's header that every change replaces: a count could come back to a value that was seen in
// a transaction which was then rolled back. To be used within the store's work.
class DatabaseCatalog {
public:
    DatabaseCatalog(Store &store, const QString &database);

    void refresh();
    void beginChange();
    void endChange();
    qint64 version() const { return changes; }

    std::optional<CatalogObject> object(const ObjectName &name);
    std::optional<CatalogObject> object(int id);
    std::shared_ptr<const Table> table(const ObjectName &name); // system views too
    std::shared_ptr<const Table> table(int id);
    std::shared_ptr<const Module> module(const ObjectName &name);

    void checkFree(const ObjectName &name); // throws unless a new object may have it
    // Throws the server's words for a DROP unless the object is of that kind: "table", "view" ...
    CatalogObject objectToDrop(const ObjectName &name, const QString &kind);

    Store &store;
    QString name;
    const QByteArray schema;
    Records records;

private:
    void forget(qint64 newStamp);

    const QByteArray askForStamp;
    quint64 epoch = 0, tenure = 0; // of the store, when the stamp was read
    std::optional<qint64> stamp;   // 0: the database has no records yet
    qint64 changes = 0;
    QHash<QString, std::optional<CatalogObject>> objects; // by folded name
    QHash<int, std::shared_ptr<const Table>> tables;
    QHash<int, std::shared_ptr<const Module>> modules;
};

QString typeOf(Module::Kind kind);   // as in sysobjects
QString kindOf(const QString &type); // as in messages and after DROP

} // namespace sqlserver

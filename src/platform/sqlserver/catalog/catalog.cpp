/*
 * Answers questions about the objects of all databases and carries out changes to them, through
 * one DatabaseCatalog per database that is made on first use. Lookups run inside Store::read() and
 * give nothing when the database is unknown, whereas changes run inside Store::write() and throw.
 * Both go through open(), which refreshes the database's catalog before it is used. The
 * constructor also registers the SQL functions that need the catalog.
 */
#include "platform/sqlserver/catalog/catalog.h"

#include "platform/sqlserver/catalog/database_catalog.h"
#include "platform/sqlserver/store/folder.h"
#include "platform/system/exception.h"

#include <QJsonDocument>
#include <QJsonObject>

namespace sqlserver {

namespace {

// master is 1 and tempdb 2; the server has two more of its own before the users' begin.
int databaseIdAt(qsizetype place) { return int(place < 2 ? place + 1 : place + 3); }

} // namespace

Catalog::Catalog(Store &store) : store(store) {
    store.explainRefusalsWith([this](const RefusedRow &row) { explain(row); });
    store.addFunction(
        "next_identity", 1, [this](FunctionCall &call) { giveIdentity(call); }, false);
    store.addFunction(
        "keep_identity", 2, [this](FunctionCall &call) { giveIdentity(call); }, false);
    const auto idsOfDatabases = [&store](FunctionCall &call) {
        QJsonObject ids;
        // The size before each insertion is the place of the name, so four databases get 1, 2, 5
        // and 6. This must stay the numbering of databaseId(), which counts places in the same
        // list.
        for (const QString &name : store.databases())
            ids.insert(name, databaseIdAt(ids.size()));
        call.giveText(QByteArrayView(QJsonDocument(ids).toJson(QJsonDocument::Compact)));
    };
    store.addFunction("ids_of_databases", 0, idsOfDatabases, false);
}

// The handler holds a pointer to this object, so the store must let go of it before the object is
// gone.
Catalog::~Catalog() { store.explainRefusalsWith({}); }

DatabaseCatalog &Catalog::open(const QString &database) {
    const QString key = foldedName(database);
    auto found = databases.find(key);
    if (found == databases.end())
        found = databases.emplace(key, std::make_unique<DatabaseCatalog>(store, database)).first;
    // Runs for a catalog that was already open too, or it would go on answering from what it read
    // earlier.
    found->second->refresh();
    return *found->second;
}

DatabaseCatalog *Catalog::tryOpen(const QString &database) {
    try {
        return &open(database);
    } catch (const DatabaseError &error) {
        // Only an unknown database turns into null; any other error goes on to the caller.
        if (error.nativeCode != int(Error::UnknownDatabase))
            throw;
        return nullptr;
    }
}

std::shared_ptr<const Table> Catalog::table(const ObjectName &name) {
    // Opening and looking up share one read, so the refreshed catalog and the answer belong to the
    // same state of the store.
    return store.read([&] {
        DatabaseCatalog *database = tryOpen(name.database);
        return database ? database->table(name) : nullptr;
    });
}

std::shared_ptr<const Module> Catalog::module(const ObjectName &name) {
    return store.read([&] {
        DatabaseCatalog *database = tryOpen(name.database);
        return database ? database->module(name) : nullptr;
    });
}

std::optional<Catalog::Object> Catalog::object(const ObjectName &name) {
    return store.read([&] {
        DatabaseCatalog *database = tryOpen(name.database);
        return database ? database->object(name) : std::nullopt;
    });
}

std::optional<Catalog::Object> Catalog::object(const QString &name, int id) {
    return store.read([&] {
        DatabaseCatalog *database = tryOpen(name);
        return database ? database->object(id) : std::nullopt;
    });
}

qint64 Catalog::version(const QString &name) {
    return store.read([&] {
        DatabaseCatalog *database = tryOpen(name);
        // An unknown database gives the highest number there is, so whatever was compiled against
        // a real version counts as outdated.
        return database ? database->version() : std::numeric_limits<qint64>::max();
    });
}

std::optional<int> Catalog::databaseId(const QString &name) {
    const QStringList names = store.databases();
    // The id follows from the place in the list: a database at place 3 has id 6, and gets 5 once
    // the one at place 2 is gone.
    for (qsizetype place = 0; place < names.size(); ++place)
        if (foldedName(names[place]) == foldedName(name))
            return databaseIdAt(place);
    return {};
}

std::optional<QString> Catalog::databaseName(int id) {
    const QStringList names = store.databases();
    // No place yields 3 or 4, so these ids find nothing, like any beyond the end of the list.
    for (qsizetype place = 0; place < names.size(); ++place)
        if (databaseIdAt(place) == id)
            return names[place];
    return {};
}

void Catalog::createDatabase(const QString &name, const QString &) { store.createDatabase(name); }
void Catalog::dropDatabase(const QString &name) { store.dropDatabase(name); }

void Catalog::change(const QString &name, const std::function<void(DatabaseCatalog &)> &work) {
    store.write([&] {
        // Opened inside the write, so that the work starts from the current state. If the work
        // throws, endChange() is skipped and the exception leaves through Store::write().
        DatabaseCatalog &database = open(name);
        database.beginChange();
        work(database);
        database.endChange();
    });
}

void Catalog::changeTable(const ObjectName &name,
                          const std::function<void(DatabaseCatalog &, Table &)> &work) {
    change(name.database, [&](DatabaseCatalog &database) {
        const std::shared_ptr<const Table> found = database.table(name);
        // A system view or another table that can't be written to gets the same error as a missing
        // one.
        if (!found || !found->writable)
            fail(Error::UnknownAlterObject, {name.name});
        // Others may still hold the table that was found, so the work changes a copy.
        Table table = *found;
        work(database, table);
        // Comes after the work, so a failure there leaves the records alone. The old record is
        // found by the copy's id, which the work therefore must not change.
        database.records.remove(table.id);
        database.records.addTable(table);
    });
}

} // namespace sqlserver

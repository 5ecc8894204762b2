/*
 * Answers lookups of one database's objects from memory and fills the gaps from its records. A
 * lookup by name finds the object first and then its table or module by id; names without an
 * object may still be system views. refresh() empties the caches when the stamp in the file
 * differs from the remembered one. A change to the records belongs between beginChange(), which
 * locks and creates the record tables if needed, and endChange(), which writes a new stamp.
 */
#include "platform/sqlserver/catalog/database_catalog.h"

#include "platform/sqlserver/catalog/sqlite_table.h"
#include "platform/sqlserver/catalog/system_views.h"
#include "platform/sqlserver/store/folder.h"

#include <QRandomGenerator>

namespace sqlserver {

namespace {

// Ties the type code kept in the records to the word used in messages. module is empty for a
// table, which is how module() tells that an object has no text to offer.
struct ObjectKind {
    QStringView type, word;
    std::optional<Module::Kind> module = {};
};

constexpr ObjectKind objectKinds[] = {
    {u"U", u"table"},
    {u"V", u"view", Module::Kind::View},
    {u"P", u"procedure", Module::Kind::Procedure},
    {u"FN", u"function", Module::Kind::ScalarFunction},
    {u"TF", u"function", Module::Kind::TableFunction},
    {u"TR", u"trigger", Module::Kind::Trigger},
};

// Codes outside the list, such as the PK, UQ and D that Records writes, count as constraints.
const ObjectKind &objectKindOf(QStringView type) {
    static constexpr ObjectKind constraint = {u"", u"constraint"};
    const auto *found = std::ranges::find(objectKinds, type, &ObjectKind::type);
    return found == std::end(objectKinds) ? constraint : *found;
}

// dbo is the only schema of users' objects.
bool isInDbo(const ObjectName &name) { return name.schema.isEmpty() || sameName(name.schema, u"dbo"); }

} // namespace

QString typeOf(Module::Kind kind) {
    // A new Module::Kind needs its row in objectKinds, as the search result is used straight away.
    return std::ranges::find(objectKinds, kind, &ObjectKind::module)->type.toString();
}

QString kindOf(const QString &type) { return objectKindOf(type).word.toString(); }

DatabaseCatalog::DatabaseCatalog(Store &store, const QString &database)
    : store(store), name(database), schema(store.schema(database)), records(store, schema),
      askForStamp("PRAGMA " + schema + ".user_version") {}

void DatabaseCatalog::refresh() {
    // The stamp is read again only when both numbers have moved on since the last time.
    if (epoch == store.epoch() || tenure == store.tenure())
        return;
    name = store.databaseName(name);
    Statement header = store.prepare(askForStamp);
    header.step();
    const qint64 found = header.integer(0);
    header.reset();
    // An empty stamp differs from any number, so the first refresh gets here even when the file
    // holds 0.
    if (found != stamp) {
        // SQLite notices a new schema only when it runs a statement, and would compile the next against the
        // old.
        store.run("SELECT 1 FROM " + schema + ".sqlite_schema LIMIT 1");
        forget(found);
    }
    epoch = store.epoch();
    tenure = store.tenureOf(name);
}

void DatabaseCatalog::forget(qint64 newStamp) {
    stamp = newStamp;
    // Lets a holder of an older version() see that its descriptions may be out of date.
    ++changes;
    objects.clear();
    tables.clear();
    modules.clear();
}

void DatabaseCatalog::beginChange() {
    store.lockForWriting(name);
    // 0 is SQLite's user_version for a new file, so this is the first change and the record tables
    // have yet to be made.
    if (stamp == 0)
        records.createTables();
}

void DatabaseCatalog::endChange() {
    // Starts at 1 because 0 would say that there are no records; the upper bound keeps it within
    // the 32 bits of user_version.
    const int next = QRandomGenerator::system()->bounded(1, std::numeric_limits<int>::max());
    store.run(askForStamp + '=' + QByteArray::number(next));
    forget(next);
}

std::optional<CatalogObject> DatabaseCatalog::object(const ObjectName &wanted) {
    if (stamp == 0 || !isInDbo(wanted))
        return {};
    const QString key = foldedName(wanted.name);
    const auto known = objects.constFind(key);
    // A name that was not found is remembered too, as an empty entry, and is not looked up again
    // until forget().
    return known != objects.cend() ? *known : *objects.insert(key, records.object(wanted.name));
}

std::optional<CatalogObject> DatabaseCatalog::object(int id) {
    return stamp == 0 ? std::nullopt : records.object(id);
}

std::shared_ptr<const Table> DatabaseCatalog::table(const ObjectName &wanted) {
    // An object in dbo hides a system view of the same name. If it is not a table the result is
    // empty, and no system view is tried.
    if (const std::optional<CatalogObject> found = object(wanted))
        return table(found->id);
    std::optional<Table> view = systemView(wanted);
    if (!view)
        return {};
    view->database = name;
    // The view's SQL names record tables by placeholder; before the first change they become empty
    // selections. The database name goes in as a literal with its quotes doubled: it's becomes
    // 'it''s'.
    view->source = records.resolve(view->source, stamp != 0)
                       .replace("$database", '\'' + name.toUtf8().replace('\'', "''") + '\'');
    return std::make_shared<const Table>(std::move(*view));
}

std::shared_ptr<const Table> DatabaseCatalog::table(int id) {
    if (const auto known = tables.constFind(id); known != tables.cend())
        return *known;
    const std::optional<CatalogObject> found = object(id);
    if (!found || found->type != u"U")
        return {};
    Table table{.id = id,
                .database = name,
                .schema = found->schema,
                .name = found->name,
                .created = found->created,
                .source = sqliteSource(schema, found->name)};
    records.readTable(table);
    return *tables.insert(id, std::make_shared<const Table>(std::move(table)));
}

std::shared_ptr<const Module> DatabaseCatalog::module(const ObjectName &wanted) {
    const std::optional<CatalogObject> found = object(wanted);
    const std::optional<Module::Kind> kind = found ? objectKindOf(found->type).module : std::nullopt;
    if (!kind)
        return {};
    // The entry is created empty on the first request and filled through the reference.
    std::shared_ptr<const Module> &module = modules[found->id];
    if (!module)
        module = std::make_shared<const Module>(
            Module{found->id, *kind, name, found->schema, found->name, found->text, found->created});
    return module;
}

void DatabaseCatalog::checkFree(const ObjectName &wanted) {
    if (!isInDbo(wanted))
        fail(Error::NoSuchSchema, {wanted.schema});
    // Goes past the cache to the records themselves, so the record tables must exist: call it
    // after beginChange().
    if (records.object(wanted.name))
        fail(Error::ObjectExists, {wanted.name});
}

CatalogObject DatabaseCatalog::objectToDrop(const ObjectName &wanted, const QString &kind) {
    const std::optional<CatalogObject> found = object(wanted);
    if (!found)
        fail(Error::CannotDrop, {kind, wanted.name});
    if (const QString actual = kindOf(found->type); actual != kind)
        fail(Error::DropOtherKind, {kind.toUpper(), wanted.name, actual, actual.toUpper()});
    return *found;
}

} // namespace sqlserver

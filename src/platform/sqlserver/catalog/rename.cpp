/*
 * Renames an object, a column or an index, whichever the given name and kind fit. A whole object
 * is tried first; else the last part is looked up in the table that the parts before it name,
 * among the columns and then the indexes. Tables and columns are rebuilt in SQLite under the new
 * name, while an index changes only in the table's description. All of it runs in one write.
 */
#include "platform/sqlserver/catalog/database_catalog.h"
#include "platform/sqlserver/catalog/sqlite_table.h"
#include "platform/sqlserver/catalog/table_rules.h"

using namespace Qt::StringLiterals;

namespace sqlserver {

namespace {

// From "T", "dbo.T" or "database.dbo.T".
ObjectName objectNamed(const QString &database, const QStringList &parts) {
    return {database, parts.value(parts.size() - 2), parts.value(parts.size() - 1)};
}

// The object's own id is let through, so a new name that finds the object itself is no clash.
void checkFreeOrOwn(DatabaseCatalog &database, const QString &name, int id) {
    if (const std::optional<CatalogObject> other = database.object({.name = name}); other && other->id != id)
        fail(Error::RenameToTaken, {name, u"object"_s});
}

void renameObject(DatabaseCatalog &database, const CatalogObject &object, const QString &name) {
    checkFreeOrOwn(database, name, object.id);
    // Fetched before the record changes: rebuild reads the rows from the old source, such as
    // "dbo.Old", and puts them into "dbo.New". An object that is no table has no rows to move and
    // is done with its record.
    const std::shared_ptr<const Table> old = database.table(object.id);
    database.records.rename(object, name);
    if (!old)
        return;
    Table table = *old;
    table.name = name;
    table.source = sqliteSource(database.schema, name);
    SqliteTable(database.store, database.schema, table).rebuild(*old);
}

// Finding the column itself is no clash, so "id" can become "ID". The rebuild matches columns by
// id, not by name, and so finds the old values; indexes refer to columns by place and stay right.
void renameColumn(DatabaseCatalog &database, Table &table, int place, const QString &name) {
    if (const int other = table.columnAt(name); other >= 0 && other != place)
        fail(Error::RenameToTaken, {name, u"COLUMN"_s});
    const Table old = table;
    table.columns[size_t(place)].name = name;
    SqliteTable(database.store, database.schema, table).rebuild(old);
}

void renameIndex(DatabaseCatalog &database, Table &table, Index &index, const QString &name) {
    if (const auto other = findIndex(table, name); other != table.indexes.end() && other->id != index.id)
        fail(Error::RenameToTaken, {name, u"INDEX"_s});
    // A constraint is an object too, so its name must be free among the objects as well as among
    // the table's indexes.
    if (index.constraint)
        checkFreeOrOwn(database, name, index.constraintId);
    // SQLite's index is named after the ids of table and index, so nothing changes there.
    index.name = name;
}

} // namespace

void Catalog::rename(const QString &databaseName, const QString &oldName, const QString &newName,
                     const QString &kind) {
    const QStringList parts = partsOfName(oldName);
    // An empty kind fits whatever is found; otherwise a find of another kind is passed over.
    const auto mayBe = [&](QStringView one) { return kind.isEmpty() || sameName(kind, one); };
    const auto unknown = [&] { fail(Error::RenameUnknown, {kind.isEmpty() ? u"(null)"_s : kind}); };
    if (parts.isEmpty() || newName.isEmpty())
        unknown();

    store.write([&] {
        const std::optional<Object> whole = object(objectNamed(databaseName, parts));
        if (whole && mayBe(u"OBJECT"))
            return change(databaseName,
                          [&](DatabaseCatalog &database) { renameObject(database, *whole, newName); });

        // For "dbo.T.c" the owner is "dbo.T" and the last part is the column or index.
        const ObjectName owner = objectNamed(databaseName, parts.first(parts.size() - 1));
        if (!table(owner))
            unknown();
        changeTable(owner, [&](DatabaseCatalog &database, Table &table) {
            if (const int place = table.columnAt(parts.last()); place >= 0 && mayBe(u"COLUMN"))
                return renameColumn(database, table, place, newName);
            const auto index = findIndex(table, parts.last());
            if (index == table.indexes.end() || !mayBe(u"INDEX"))
                unknown();
            renameIndex(database, table, *index, newName);
        });
    });
}

} // namespace sqlserver

/*
 * Creates, alters and drops views, procedures, functions and triggers by writing their text and
 * columns to the catalog's records. Each method runs inside change(), and creating and altering
 * both end in record().
 */
#include "platform/sqlserver/catalog/database_catalog.h"
#include "platform/sqlserver/catalog/table_rules.h"

namespace sqlserver {

namespace {

// Numbers the columns from 1 in their given order, whatever ids they came with. A column of
// unknown type is recorded as int, and the collation is worked out from the type that results.
void record(DatabaseCatalog &database, const CatalogObject &module, const std::vector<Column> &columns) {
    std::vector<Column> described;
    for (const Column &column : columns) {
        const SqlType type = column.type.type == ado::Type::Unknown ? SqlType{ado::Type::Int} : column.type;
        described.push_back({.name = column.name,
                             .type = type,
                             .nullable = column.nullable,
                             .collation = collationOf(type, column.collation),
                             .id = int(described.size()) + 1});
    }
    database.records.add(module);
    database.records.addColumns(module.id, described);
}

} // namespace

void Catalog::createModule(const ObjectName &name, Module::Kind kind, const QString &text,
                           const std::vector<Column> &columns) {
    change(name.database, [&](DatabaseCatalog &database) {
        database.checkFree(name);
        record(database,
               {.id = database.records.newObjectId(),
                .name = name.name,
                .type = typeOf(kind),
                .text = text,
                .created = QDateTime::currentDateTime()},
               columns);
    });
}

void Catalog::alterModule(const ObjectName &name, Module::Kind kind, const QString &text,
                          const std::vector<Column> &columns) {
    change(name.database, [&](DatabaseCatalog &database) {
        std::optional<CatalogObject> module = database.object(name);
        if (!module)
            fail(Error::InvalidObject, {name.name});
        if (module->type != typeOf(kind))
            fail(Error::AlterOtherKind, {name.name});
        module->text = text;
        // Takes the old columns along, so that record() can add new ones under the same object id.
        // The copy in module keeps the id, name and creation time.
        database.records.remove(module->id);
        record(database, *module, columns);
    });
}

void Catalog::dropModule(const ObjectName &name, Module::Kind kind) {
    change(name.database, [&](DatabaseCatalog &database) {
        // Both kinds of function share the word "function", so either drops the other; alterModule
        // compares the type codes and tells them apart.
        database.records.remove(database.objectToDrop(name, kindOf(typeOf(kind))).id);
    });
}

} // namespace sqlserver

/*
 * Adds and drops keys, defaults and indexes of an existing table. The work runs inside
 * changeTable, which hands over the database's catalog and a Table to edit. Where an index comes
 * or goes, the description is copied as it was, then edited, and both go to SqliteTable, which
 * changes the stored table to match.
 */
#include "platform/sqlserver/catalog/database_catalog.h"
#include "platform/sqlserver/catalog/sqlite_table.h"
#include "platform/sqlserver/catalog/table_rules.h"

using namespace Qt::StringLiterals;

namespace sqlserver {

namespace {

void buildIndex(DatabaseCatalog &database, const Table &old, const Table &table, const Index &index) {
    SqliteTable rows(database.store, database.schema, table);
    // Rows already stored are checked first, so duplicates end in the server's own error and not
    // in one from SQLite.
    if (index.unique && rows.hasDuplicates(index))
        fail(Error::DuplicatesInNewIndex, {u"dbo."_s + table.name, index.name});
    rows.addIndex(old, index);
}

void removeIndex(DatabaseCatalog &database, Table &table, std::vector<Index>::iterator index) {
    const Table old = table;
    // erase() destroys the element that the iterator refers to, so the index is copied out for
    // dropIndex.
    const Index removed = *index;
    table.indexes.erase(index);
    SqliteTable(database.store, database.schema, table).dropIndex(old, removed);
}

} // namespace

void Catalog::addConstraint(const ObjectName &name, const TableConstraint &constraint) {
    changeTable(name, [&](DatabaseCatalog &database, Table &table) {
        // Has to be copied before the next line, where appendKey adds the key to table while the
        // arguments are evaluated.
        const Table old = table;
        buildIndex(database, old, table, appendKey(database, table, constraint));
    });
}

void Catalog::addDefault(const ObjectName &name, const QString &column, const QString &text,
                         const QString &constraint) {
    changeTable(name, [&](DatabaseCatalog &database, Table &table) {
        const int place = table.columnAt(column);
        if (place < 0)
            fail(Error::InvalidColumn, {column});
        setDefault(database, table, table.columns[size_t(place)], text, constraint);
    });
}

void Catalog::dropConstraint(const ObjectName &name, const QString &constraint) {
    changeTable(name, [&](DatabaseCatalog &database, Table &table) {
        // A plain index of this name is passed over and ends in NotAConstraint below, unless a
        // default bears the name.
        if (const auto key = findIndex(table, constraint); key != table.indexes.end() && key->constraint)
            return removeIndex(database, table, key);
        const auto column = std::ranges::find_if(table.columns, [&](const Column &one) {
            return one.defaultId != 0 && sameName(one.defaultName, constraint);
        });
        if (column == table.columns.end())
            fail(Error::NotAConstraint, {constraint});
        // Zero stands for no default: Records::addTable writes a default's object for nonzero ids
        // only.
        column->defaultId = 0;
    });
}

void Catalog::createIndex(const ObjectName &name, const NewIndex &index) {
    changeTable(name, [&](DatabaseCatalog &database, Table &table) {
        const Table old = table;
        buildIndex(database, old, table, appendIndex(table, index));
    });
}

void Catalog::dropIndex(const ObjectName &name, const QString &indexName) {
    const QString fullName = name.name + u'.' + indexName;
    // A missing table is reported like a missing index, under both names, such as Orders.ByDate.
    if (!table(name))
        fail(Error::CannotDrop, {u"index"_s, fullName});
    changeTable(name, [&](DatabaseCatalog &database, Table &table) {
        const auto index = findIndex(table, indexName);
        if (index == table.indexes.end())
            fail(Error::CannotDrop, {u"index"_s, fullName});
        if (index->constraint)
            fail(Error::IndexOfConstraint, {fullName, index->primary ? u"PRIMARY KEY"_s : u"UNIQUE KEY"_s});
        removeIndex(database, table, index);
    });
}

} // namespace sqlserver

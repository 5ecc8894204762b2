/*
 * Turns SQLite's refusal of a row into the server's own error, by comparing its message with the
 * text that each column and unique index of the table would give. A duplicate also leaves its
 * table in refusedDuplicate, which tells updateRows that a second try is worthwhile.
 */
#include "platform/sqlserver/catalog/catalog.h"

#include "platform/sqlserver/catalog/database_catalog.h"
#include "platform/sqlserver/catalog/sqlite_table.h"
#include "platform/system/exception.h"

using namespace Qt::StringLiterals;

namespace sqlserver {

namespace {

[[noreturn]] void failAsDuplicate(const Table &table, const Index &index) {
    const QString name = u"dbo."_s + table.name;
    if (index.constraint)
        fail(Error::ConstraintViolation,
             {index.primary ? u"PRIMARY KEY"_s : u"UNIQUE KEY"_s, index.name, name});
    fail(Error::DuplicateKeyRow, {name, index.name});
}

} // namespace

void Catalog::explain(const RefusedRow &row) {
    const std::shared_ptr<const Table> refusing =
        table({.database = row.database, .name = tableOfSqliteName(row.table)});
    if (!refusing)
        return;
    // Whole messages are compared. If none matches, this returns without an error.
    for (const Column &column : refusing->columns)
        if (row.reason == refusalOf(*refusing, column))
            fail(Error::NullNotAllowed, {column.name, row.database + u".dbo."_s + refusing->name,
                                         row.inserting ? u"INSERT"_s : u"UPDATE"_s});
    for (const Index &index : refusing->indexes)
        if (index.unique && row.reason == refusalOf(*refusing, index)) {
            refusedDuplicate = refusing;
            failAsDuplicate(*refusing, index);
        }
}

// An update that meets a duplicate runs once more, without the unique indexes, which are then built anew.
void Catalog::updateRows(const std::function<void()> &update) {
    // Cleared first, so that a duplicate met in earlier work is not taken for one of this update.
    refusedDuplicate = nullptr;
    try {
        return store.write(std::cref(update));
    } catch (const DatabaseError &) {
        if (!refusedDuplicate)
            throw;
    }
    const ObjectName name{.database = refusedDuplicate->database, .name = refusedDuplicate->name};
    // SQLite checks a key row by row: adding 1 to the keys 1 and 2 can make a second 2 on the way,
    // though 2 and 3 are unique in the end.
    store.write([&] {
        const std::shared_ptr<const Table> updated = table(name);
        if (!updated)
            return update();
        SqliteTable rows(store, open(name.database).schema, *updated);
        // The failure has to leave from within the write, since the broken key's index has not
        // been made again.
        if (const Index *broken = rows.changeWithoutKeys(update))
            failAsDuplicate(*updated, *broken);
    });
}

} // namespace sqlserver

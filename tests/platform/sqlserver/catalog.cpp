/*
 * Tests the catalogue of databases, tables and indexes together with the SQLite store beneath it.
 * Two stores over one folder, each with its own catalogue, play two connections, so a change made
 * through one can be looked up through the other. Tables are made through the catalogue, and the
 * source it gives for a table is then put into SQL that the store runs. Names are asked for in
 * another case than they were created in, as lookups must ignore it.
 */
#include "platform/sqlserver/catalog/catalog.h"

#include "platform/sqlserver/catalog/system_views.h"
#include "platform/sqlserver/error_number.h"
#include "platform/sqlserver/store/store.h"
#include "support/print_qstring.h"
#include "support/temporary_server.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;
using namespace sqlserver;

namespace {

const Column key = {.name = u"X_I"_s, .type = {ado::Type::Int}, .identity = true};
const Column title = {.name = u"Tytuł"_s, .type = {ado::Type::VarChar, 10}};
// The column is written x_i on purpose, while the table declares X_I.
const Catalog::TableConstraint primaryKey = {
    .primary = true, .clustered = true, .columns = {{u"x_i"_s, false}}};

ObjectName inFirm(const QString &name, const QString &schema = u"dbo"_s) { return {u"firm"_s, schema, name}; }

// The members depend on each other in this order: the stores need the server's folder and each
// catalogue needs its store.
struct Catalogue : testing::Test {
    Catalogue() { catalog.createDatabase(u"Firm"_s, {}); }

    TemporaryServer server;
    Store store{server.folder()}, otherStore{server.folder()};
    Catalog catalog{store}, other{otherStore};
};

TEST_F(Catalogue, ShowsWhatOthersChangeAndForgetsWhatWasRolledBack) {
    // Asked before the table exists, so that the other catalogue has an answer that it must not
    // repeat later.
    EXPECT_FALSE(other.table(inFirm(u"T"_s)));
    const qint64 before = other.version(u"firm"_s);
    catalog.createTable(inFirm(u"T"_s), {key}, {primaryKey});
    EXPECT_GT(other.version(u"firm"_s), before);

    store.begin();
    catalog.addColumn(inFirm(u"t"_s), title, {});
    // Inside the transaction its own catalogue sees the new column, second and so at index 1,
    // while the other connection still has one column.
    EXPECT_EQ(catalog.table(inFirm(u"t"_s))->columnAt(u"TYTUŁ"), 1);
    EXPECT_EQ(other.table(inFirm(u"t"_s))->columns.size(), 1u);
    store.rollback();

    // Had the catalogue kept the column that was rolled back, the table would now show a wrong
    // list; N must come right from the other's change.
    other.addColumn(inFirm(u"t"_s), {.name = u"N"_s, .type = {ado::Type::Money}}, {});
    const auto table = catalog.table(inFirm(u"t"_s));
    EXPECT_EQ(table->columns.back().name, u"N"_s);
    // The name comes as it was given at creation, not as asked for.
    EXPECT_EQ(table->database, u"Firm"_s);
    // Throws if the source doesn't lead to the changed table in this store.
    store.run("SELECT N FROM " + table->source);

    other.dropDatabase(u"firm"_s);
    EXPECT_FALSE(catalog.table(inFirm(u"t"_s)));
}

TEST_F(Catalogue, NumbersRowsAndNamesTheKeyThatRefusesOne) {
    // The same rules must hold for a lasting table and for a temporary one.
    for (const ObjectName &name : {inFirm(u"T"_s), ObjectName{.database = u"tempdb"_s, .name = u"#T"_s}}) {
        catalog.createTable(name, {key, title}, {primaryKey});
        catalog.createIndex(name, {.name = u"IX"_s, .unique = true, .columns = {{title.name, false}}});
        const auto table = catalog.table(name);
        qint64 rowCount = 0;
        const auto insert = [&](QByteArray values) {
            // The identity functions take the table's id, which is known only after creation, so #
            // stands for it in the values.
            values.replace('#', QByteArray::number(table->id));
            const auto run = [&] {
                store.run("INSERT INTO " + table->source + " VALUES " + values);
                // Read right after the INSERT, before insertRows does anything more that could
                // change the count.
                rowCount = store.rowsChanged();
            };
            return errorNumberOf([&] { store.write([&] { catalog.insertRows(run); }); });
        };
        // The first row gets 1, the second keeps the 7 it brings, and the third goes on from there
        // with 8.
        EXPECT_EQ(insert("(next_identity(#), 'ą'), (keep_identity(#, 7), NULL), (next_identity(#), 'b')"), 0);
        EXPECT_EQ(rowCount, 3);
        EXPECT_EQ(catalog.lastIdentity(), 8);
        EXPECT_EQ(insert("(keep_identity(#, 7), 'c')"), int(Error::ConstraintViolation));
        // 'Ą ' equals the stored 'ą', as case and trailing blanks don't count. The key's number is
        // new, so it is the unique index that refuses the row.
        EXPECT_EQ(insert("(next_identity(#), 'Ą ')"), int(Error::DuplicateKeyRow));
        // SQLite's own unique indexes allow many NULLs; here a second one is a duplicate.
        EXPECT_EQ(insert("(next_identity(#), NULL)"), int(Error::DuplicateKeyRow));
    }
}

TEST_F(Catalogue, EverySystemViewCanBeReadBeforeAndAfterTheFirstObject) {
    // The first turn reads the views while the database has no table, the second when it has A. A
    // view that can't be read throws and so fails the test.
    for (const QString &table : {u"A"_s, u"B"_s}) {
        for (const ObjectName &name : systemViewNames())
            store.read(
                [&] { store.run("SELECT * FROM " + catalog.table(inFirm(name.name, name.schema))->source); });
        catalog.createTable(inFirm(table), {key, title}, {primaryKey});
    }
}

// Each opening of a table asks so, in a database of hundreds.
TEST_F(Catalogue, AskingForOneTableReadsNoOthers) {
    catalog.createTable(inFirm(u"T"_s), {key, title}, {primaryKey});
    // abs(random()) gives an id that isn't known when the statement is planned, so the plan can't
    // rest on a constant.
    const std::pair<ObjectName, const char *> questions[] = {
        {inFirm(u"sysobjects"_s), "name = 'T'"},
        {inFirm(u"sysobjects"_s), "id = abs(random())"},
        {inFirm(u"syscolumns"_s), "id = abs(random()) AND name = 'X'"},
        {inFirm(u"sysindexes"_s), "id = 5 AND name = 'X'"},
        {inFirm(u"columns"_s, u"information_schema"_s), "TABLE_NAME = 'T' AND COLUMN_NAME = 'X'"},
    };
    for (const auto &[view, condition] : questions)
        store.read([&] {
            Statement plan = store.prepare("EXPLAIN QUERY PLAN SELECT * FROM " + catalog.table(view)->source +
                                           " WHERE " + condition);
            // Column 3 of SQLite's query plan is its description. SCAN there means that all rows
            // are walked through; SEARCH goes by an index. Scans of a subquery's result are
            // allowed.
            while (plan.step())
                EXPECT_FALSE(plan.text(3).startsWith(u"SCAN") && !plan.text(3).contains(u"subquery"))
                    << condition << ": " << plan.bytes(3).data();
        });
}

} // namespace

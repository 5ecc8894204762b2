/*
 * Checks each row of the function table against the lookup by name, then has SQLite run it in a
 * real store.
 */
#include "platform/sqlserver/functions/function_table.h"
#include "platform/sqlserver/catalog/catalog.h"
#include "platform/sqlserver/store/store.h"
#include "support/temporary_server.h"

#include <gtest/gtest.h>

using namespace sqlserver;

TEST(FunctionTable, EveryRowIsFoundAndHasABodyThatBearsNull) {
    const TemporaryServer server;
    Store store(server.folder());
    Catalog catalog(store);
    const Settings settings;
    registerFunctions(store, catalog, settings);
    for (const Function &function : allFunctions()) {
        SCOPED_TRACE(function.sqliteName);
        const std::span<const Function> found = findFunctions(function.name);
        // Addresses are compared, so the lookup must return this very row and not just another of
        // the same name.
        EXPECT_TRUE(&function >= found.data() && &function < found.data() + found.size());
        // With two arguments and withType set, this makes NULL,NULL,NULL.
        const QByteArrayList nulls(function.arguments.size() + function.traits.withType, "NULL");
        EXPECT_NO_THROW(store.read(
            [&] { store.run("SELECT " + QByteArray(function.sqliteName) + '(' + nulls.join(',') + ')'); }));
    }
}

/*
 * Chooses the connection through which a statement reaches a given database as part of the current
 * work. The common database and the connected company's use their ordinary connections. Any other
 * gets a separate connection with its own transaction, committed after the common one.
 */
#include "main/user_definitions/joined_databases.h"

#include "foundation/connection_strings.h"
#include "foundation/sql_helpers.h"
#include "main/data.h"
#include "tables/rows_by_sql.h"
#include "tables/transaction.h"

#include <map>

namespace {

// Another firm's database takes no part in the open transaction. It gets one of its own that ends with it.
TADOConnection &inOtherFirm(const QString &database) {
    using Connections = std::map<QString, TADOConnection>;
    // The callbacks below own the map, so it goes away with them and the next transaction starts a
    // new one. A returned connection must not be kept longer than that.
    static std::weak_ptr<Connections> known;
    auto connections = known.lock();
    if (!connections) {
        known = connections = std::make_shared<Connections>();
        afterCommit(commonDatabase, [connections] {
            for (auto &[name, connection] : *connections)
                connection.CommitTrans();
        });
        afterAllOrNothing([connections] { connections->clear(); }); // what wasn't committed is taken back
    }
    const auto [found, isNew] = connections->try_emplace(database);
    TADOConnection &connection = found->second;
    if (isNew) {
        connection.ConnectionString = administrativeConnectionString(database);
        connection.BeginTrans();
    }
    return connection;
}

} // namespace

TADOConnection &joinedConnection(const QString &database) {
    if (database == commonDatabaseName())
        return *sqlConnection(commonDatabase);
    TADOConnection *company = sqlConnection(companyDatabase);
    // Tested first, so that the company's name is asked for only while a company is connected.
    const bool isConnected = company && company->Connected();
    return isConnected && database == companyDatabaseName(DM->LastConnectedIde) ? *company
                                                                                : inOtherFirm(database);
}

/*
 * Gives tests a temporary server and points the session's two global connections at its databases.
 * The order of the members matters: the names come before the server built from them, and the
 * rollbacks come last, so the globals get their former pointers back before the connections are
 * destroyed.
 */
#pragma once

#include "foundation/main_var.h"
#include "platform/ado/ado_connection.h"
#include "support/temporary_server.h"
#include "tables/description/create_sql.h"

#include <gtest/gtest.h>

#include <QScopedValueRollback>

// The two databases of a session, both empty. The common one is connected, the company's is not yet.
class SessionDatabases : public testing::Test {
protected:
    SessionDatabases() {
        common.ConnectionString = server.connectionString(commonName);
        company.ConnectionString = server.connectionString(companyName);
        common.Open();
    }

    void createCommonTable(QStringView name) {
        // The result of findTable is dereferenced unchecked, so the name must be one of a
        // described table.
        common.Execute(tables::createWithRows(*tables::findTable(name)));
    }

    const QString commonName = QStringLiteral("KADRY_bin"), companyName = QStringLiteral("KADRY_dane_7");
    const TemporaryServer server{{commonName, companyName}};
    TADOConnection common, company;
    QScopedValueRollback<TADOConnection *> bin{MainVar::mainBinConnection, &common};
    QScopedValueRollback<TADOConnection *> daneX{MainVar::mainDaneXConnection, &company};
};

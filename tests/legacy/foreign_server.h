#pragma once

#include "legacy/sql/other_server.h"
#include "platform/ado/providers.h"

// No DB2 or Oracle can be had for tests. While this lives, the library works on a stand-in for one of that
// kind (2 or 3): it refuses whatever only SQL Server takes, turns the rest back into T-SQL, and runs it on
// the embedded server. Connection strings lead to the databases in a folder: their prefix is "Kadry", as an
// Installation's is.
class ForeignInstallation {
public:
    ForeignInstallation(int databaseKind, const QString &folder);
    ~ForeignInstallation();

private:
    const int kind;
    ado::SessionOpener former;
};

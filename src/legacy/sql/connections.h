#pragma once

#include "foundation/sql_dialect.h"
#include "platform/ado/connection_string.h"

// 1 SQL Server, 2 DB2, 3 Oracle
const SqlDialect &dialectOfKind(int databaseKind);

bool LocalSQLServer(); // mainSQLServer names this computer

// The ODBC connection strings that say what the OLE DB ones do.
QString db2Settings(const ado::ConnectionString &settings);
QString oracleSettings(const ado::ConnectionString &settings);

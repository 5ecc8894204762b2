#include "main/connections.h"

#include "foundation/connection_strings.h"
#include "foundation/main_var.h"
#include "foundation/sql_dialect.h"
#include "foundation/window_message_numbers.h"
#include "main/data.h"
#include "main/kept_for_company.h"
#include "main/r_data.h"
#include "main/server_facts.h"
#include "platform/system/window_messages.h"
#include "tables/rows_by_sql.h"
#include "tables/select/lookup_queries.h"
#include "tables/user_defined/user_fields.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

void createIfMissing(TADOConnection *&connection, TComponent *owner, const QString &name) {
    if (connection)
        return;
    connection = new TADOConnection(owner);
    connection->Name = name;
    connection->CommandTimeout = 120;
    connection->ConnectionTimeout = 30;
}

std::unique_ptr<ado::Session> openSessionOfFirm(const QString &connectionString, int timeout) {
    if (connectionString.isEmpty())
        throw DatabaseError(u"Żadna firma nie jest podłączona"_s);
    return ado::openSession(connectionString, timeout);
}

void pointAt(TADOConnection &connection, const QString &database) {
    connection.Close();
    connection.ConnectionString = standingConnectionString(database);
}

void closeDataSets(TADOConnection *connection) {
    // Closing one may close others, so the list is read again each time.
    for (int left = connection ? connection->DataSetCount() : 0; left > 0 && connection->DataSetCount() > 0;
         --left)
        connection->DataSets(0)->Close();
}

void closeAndFree(TADOConnection *&connection, int &transactionCount) {
    if (!connection)
        return;
    try {
        connection->Close();
    } catch (const Exception &) {
        // It goes all the same, and so must the other one.
    }
    delete std::exchange(connection, nullptr);
    transactionCount = 0;
}

} // namespace

void Connections::CreateConnections() {
    createIfMissing(mainBinConnection, this, u"BinConnection"_s);
    createIfMissing(mainDaneXConnection, this, u"DaneXConnection"_s);
    mainDaneXConnection->OpenSession = openSessionOfFirm;
}

// False when a second try is pointless.
bool Connections::tryFirstConnection() {
    try {
        mainBinConnection->Open();
        return true;
    } catch (const Exception &error) {
        mainDatabaseError = error.message();
    }
    if (!mainService.isEmpty())
        return false;
    if (!mainDatabaseError.contains(u"Serwer SQL nie istnieje lub odmówiono do niego dostępu"))
        return true;
    if (sendWindowMessage(MainFormHandle, serverUnreachableMessage) == -1) {
        EndProgram(mainDatabaseError);
        throw AbortException();
    }
    return false;
}

bool Connections::ConnectBinToSQLServer() {
    CreateConnections();
    RADOTable::forgetLocksLeftBehind();
    try {
        pointAt(*mainBinConnection, commonDatabaseName());
    } catch (const Exception &error) { // the settings name no server, or none that can be
        mainDatabaseError = error.message();
        return false;
    }
    if (!tryFirstConnection())
        return false;
    try {
        mainBinConnection->Open();
        connectAllQueries();
        CheckServerSettings();
        CheckUserFields();
        CheckDeniedSelect(true);
        MakeBinQueries();
        MakeDatabaseAutoCloseOff(commonDatabaseName());
        if (mainDLL) {
            DM->CreateStoredProc();
            DM->CreateViews();
            DM->CreateFunctions();
        }
        return true;
    } catch (const Exception &error) {
        mainDatabaseError = error.message();
        return false;
    }
}

// Each query's table must exist before it opens; a database of an older version may lack some.
void Connections::MakeBinQueries() {
    prepareLookupQuery(LookupQuery::refreshCounter, this);
    VerT->CreateTable(true);
    prepareLookupQuery(LookupQuery::tableVersion, this);
    if (RDM)
        RDM->TbRightsT->CreateField(u"W"_s, TFieldType::Boolean, 0, false, 0, false);
    prepareLookupQuery(LookupQuery::loggedTable, this);
    HighT->CreateTable(true);
    prepareLookupQuery(LookupQuery::selectedRow, this);
    ComboInitT->CreateTable(true);
    prepareLookupQuery(LookupQuery::codeTexts, this);
    ReadColumnLengths(true);
}

bool Connections::ConnectDaneXToSQLServer(int n) {
    if (!mainDaneXConnection)
        return false;
    ++companyConnections;
    try {
        pointAt(*mainDaneXConnection, companyDatabaseName(n));
        mainDaneXConnection->Open();
        CheckDeniedSelect(false);
        ReadColumnLengths(false);
        MakeDatabaseAutoCloseOff(companyDatabaseName(n));
    } catch (const Exception &error) {
        mainDatabaseError = error.message();
        return false;
    }
    LastConnectedIde = n;
    try {
        DM->updateCompanyObjects(n);
    } catch (const Exception &) {
        // The company can be used all the same, and the next connection tries again.
    }
    return true;
}

void Connections::CloseConnections() {
    freeLookupQueries();
    closeAndFree(mainDaneXConnection, DaneXTransCount);
    RADOTable::forgetLocksLeftBehind();
    closeAndFree(mainBinConnection, BinTransCount);
}

void Connections::_CloseBinTables() { closeDataSets(mainBinConnection); }
void Connections::_CloseDaneXTables() { closeDataSets(mainDaneXConnection); }

bool Connections::IsRoleMember(const QString &s, bool _Bin) {
    if (!sqlDialect().can.serverObjects || ServerInfo.contains(u" 8.0"))
        return true;
    try {
        const auto answer = selectRows(WhichDatabase(_Bin), u"select IS_MEMBER (:Role)"_s, {{u"Role"_s, s}});
        return !answer->IsEmpty() && answer->Fields().front()->AsInteger() == 1;
    } catch (const Exception &) {
        return false;
    }
}

void Connections::EndProgram(const QString &reason) {
    CloseConnections();
    mainLastError = reason;
}

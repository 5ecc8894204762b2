#include "main/company_databases.h"

#include "foundation/connection_strings.h"
#include "foundation/messages.h"
#include "foundation/sql_dialect.h"
#include "foundation/sql_helpers.h"
#include "foundation/trace.h"
#include "main/script_file.h"
#include "platform/system/finally.h"
#include "platform/system/machine.h"
#include "tables/rado_edit_support.h"

using namespace Qt::StringLiterals;

namespace {

struct AdministrativeConnection : TADOConnection {
    explicit AdministrativeConnection(const QString &database) {
        ConnectionString = administrativeConnectionString(database);
        CommandTimeout = 300;
    }
};

void runIgnoringErrors(const QString &statement) {
    try {
        runScript(sqlDialect().serverDatabase(), statement);
    } catch (const Exception &error) {
        WriteDebugLine(statement + u": "_s + error.message());
    }
}

// None when the server could not be asked.
std::optional<bool> hasCompanyDatabase(int firm) {
    try {
        return databaseExists(companyDatabaseName(firm));
    } catch (const Exception &) {
        return std::nullopt;
    }
}

std::optional<QString> companyScript() {
    for (const auto &[neighbour, name] :
         {std::pair(programFile(), u"create_dane.txt"_s),
          {libraryFile(), u"create_dane.txt"_s},
          {libraryFile(), u"dadeve/create_dane.txt"_s}}) // where it is installed
        if (auto script = scriptBeside(neighbour, name))
            return script;
    return std::nullopt;
}

} // namespace

bool databaseExists(const QString &name) {
    AdministrativeConnection server(sqlDialect().serverDatabase());
    TADOQuery query;
    query.SetConnection(&server);
    query.CommandTimeout = server.CommandTimeout;
    query.SetSQL(u"select db_id(:Name) as dbname"_s);
    query.Parameters.ParamByName(u"Name").Value = name;
    query.Open();
    return !query.FieldByName(u"dbname").IsNull();
}

void createDatabase(const QString &name) {
    try {
        runScript(sqlDialect().serverDatabase(),
                  u"CREATE DATABASE %1 COLLATE Polish_CI_AS"_s.arg(bracketed(name)));
    } catch (const Exception &) {
        if (!databaseExists(name))
            throw;
    }
}

bool holdsEmployees(const QString &name) {
    if (!databaseExists(name))
        return false;
    AdministrativeConnection company(name);
    TADOQuery query;
    query.SetConnection(&company);
    query.SetSQL(u"IF object_id('dbo.PRACOWNK') IS NULL SELECT 0 ELSE SELECT COUNT(*) FROM dbo.PRACOWNK"_s);
    query.Open();
    return query.Fields().front()->AsInteger() > 0;
}

void runScript(const QString &database, const QString &script) {
    AdministrativeConnection(database).Execute(script);
}

void CompanyDatabases::CreateDaneX(int Num) {
    const QString name = companyDatabaseName(Num);
    try {
        createDatabase(name);
        if (!scriptOfNewDatabases.isEmpty())
            return runScript(name, scriptOfNewDatabases);
        if (const std::optional<QString> script = companyScript())
            return runScript(name, *script);
    } catch (const Exception &error) {
        WriteDebugLine(name + u": "_s + error.message());
        throw Exception(u"Błąd utworzenia bazy danych dla firmy (Ide=%1)"_s.arg(Num));
    }
    ErrorMsg(u"Brak pliku inicjującego bazę danych (create_dane.txt)"_s);
}

bool CompanyDatabases::DaneXExists(int Num) { return hasCompanyDatabase(Num).value_or(false); }

void CompanyDatabases::DropDaneX(int Num) {
    const QString name = bracketed(companyDatabaseName(Num));
    runIgnoringErrors(u"ALTER DATABASE %1 SET SINGLE_USER WITH ROLLBACK IMMEDIATE"_s.arg(name));
    runIgnoringErrors(u"DROP DATABASE %1"_s.arg(name));
}

void CompanyDatabases::CheckFirmsIfDane() {
    FirmT->DisableLFormBM();
    const Finally reattach([this] { FirmT->EnableLFormBM(); });
    const auto quiet = rado::eventsOff(*FirmT);
    for (FirmT->First(); !FirmT->Eof();) {
        if (hasCompanyDatabase(FirmT[u"X_I"].AsInteger()) == false)
            FirmT->Delete();
        else
            FirmT->Next();
    }
}

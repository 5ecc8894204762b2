#include "main/company_databases.h"

#include "foundation/connection_strings.h"
#include "foundation/messages.h"
#include "foundation/sql_dialect.h"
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

std::optional<Variant> askAdministration(const QString &database, const SqlDialect::Question &question) {
    AdministrativeConnection server(database);
    TADOQuery query;
    query.SetConnection(&server);
    query.CommandTimeout = server.CommandTimeout;
    query.SetSQL(question.sql);
    query.Parameters.SetValues(question.parameters);
    query.Open();
    return query.IsEmpty() ? std::nullopt : std::optional(query.Fields().front()->Value());
}

// None when the server could not be asked.
std::optional<bool> hasCompanyDatabase(int firm) {
    try {
        return databaseExists(companyDatabaseName(firm));
    } catch (const Exception &) {
        return std::nullopt;
    }
}

std::optional<QString> companyScript(const QString &name) {
    for (const auto &[neighbour, path] : {std::pair(programFile(), name),
                                          {libraryFile(), name},
                                          {libraryFile(), u"dadeve/"_s + name}}) // where it is installed
        if (auto script = scriptBeside(neighbour, path))
            return script;
    return std::nullopt;
}

void fillCompanyDatabase(const QString &database, const QString &script) {
    AdministrativeConnection company(database);
    for (const QString &statement : sqlDialect().statementsOf(script))
        company.Execute(statement);
}

} // namespace

bool databaseExists(const QString &name) {
    const auto known = askAdministration(sqlDialect().databaseToAsk(name), sqlDialect().databaseNamed(name));
    return known && !known->isNull();
}

void createDatabase(const QString &name) {
    for (const auto &[sql, failure] : sqlDialect().createDatabase(name))
        try {
            runScript(sqlDialect().serverDatabase(), sql);
        } catch (const Exception &) {
            if (!failure.isEmpty())
                ErrorMsg(failure);
            if (!failure.isEmpty() || !databaseExists(name))
                throw;
        }
}

bool holdsEmployees(const QString &name) {
    const QString employees = u"PRACOWNK"_s;
    return databaseExists(name) && askAdministration(name, sqlDialect().tableNamed(employees)) &&
           askAdministration(name, {u"SELECT COUNT(*) FROM "_s + employees, {}})->toInt() > 0;
}

void runScript(const QString &database, const QString &script) {
    AdministrativeConnection(database).Execute(script);
}

void CompanyDatabases::CreateDaneX(int Num) {
    const QString name = companyDatabaseName(Num),
                  scriptName = sqlDialect().settings.companyScript.toString();
    try {
        createDatabase(name);
        if (!scriptOfNewDatabases.isEmpty())
            return fillCompanyDatabase(name, scriptOfNewDatabases);
        if (const std::optional<QString> script = companyScript(scriptName))
            return fillCompanyDatabase(name, *script);
    } catch (const Exception &error) {
        WriteDebugLine(name + u": "_s + error.message());
        throw Exception(u"Błąd utworzenia bazy danych dla firmy (Ide=%1)\r\n(%2)"_s.arg(QString::number(Num),
                                                                                        error.message()));
    }
    ErrorMsg(u"Brak pliku inicjującego bazę danych (%1)"_s.arg(scriptName));
}

bool CompanyDatabases::DaneXExists(int Num) { return hasCompanyDatabase(Num).value_or(false); }

void CompanyDatabases::DropDaneX(int Num) {
    for (const QString &statement : sqlDialect().dropDatabase(companyDatabaseName(Num)))
        runIgnoringErrors(statement);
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

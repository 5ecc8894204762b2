#include "worktime/work_context.h"

#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "personnel/personnel_module.h"
#include "platform/system/window_messages.h"
#include "tables/select/rado_statements.h"

using namespace Qt::StringLiterals;

namespace worktime {

namespace {

const TPDM &personnel() {
    if (!PDM)
        throw Exception(u"Brak modułu danych PData"_s);
    return *PDM;
}

} // namespace

int employment() { return personnel().ZatrT[u"X_I"].AsInteger(); }

int employmentCalendar() { return personnel().ZatrT[u"X_IKalendarz"].AsInteger(); }

bool hasOption(QStringView name) { return employment() != 0 && PDM->GetZatrIndParams(name); }

QString employeeName() { return personnel().PracownikT[u"Nazwisko_Imie"].AsString(); }

std::unique_ptr<TADOQuery> selectRows(const QString &sql, const SqlParameters &parameters) {
    auto rows = ParseSQL(sql, parameters, false, rado::statementTimeout);
    if (!rows->Active())
        throw DatabaseError(u"The database is not connected"_s);
    return rows;
}

Variant selectValue(const QString &sql, const SqlParameters &parameters) {
    return rado::firstValue(sql, parameters, false).value_or(Variant());
}

void execute(const QString &sql, const SqlParameters &parameters) {
    ExecQuery(sql, parameters, false, rado::statementTimeout);
}

void insertRow(const RADOTable &table, SqlParameters columns) {
    columns.emplace_back(u"X_F7"_s, MainVar::mainUserIde);
    columns.emplace_back(u"X_F7DataCzas"_s, Variant::dateTime(now()));
    if (MainVar::mainPracAsFirm && MainVar::mainPcdIde > 0 && table.FindField(u"X_IPCD"))
        columns.emplace_back(u"X_IPCD"_s, MainVar::mainPcdIde);
    QStringList names;
    for (const auto &[name, value] : columns)
        names += name;
    execute(
        u"INSERT INTO %1 ([%2]) VALUES (:%3)"_s.arg(table.TableName, names.join(u"], ["), names.join(u", :")),
        columns);
}

int updateRow(const RADOTable &table, int key, SqlParameters columns) {
    columns.emplace_back(u"X_F6"_s, MainVar::mainUserIde);
    columns.emplace_back(u"X_F6DataCzas"_s, Variant::dateTime(now()));
    QStringList changes;
    for (const auto &[name, value] : columns)
        changes += u"[%1]=:%1"_s.arg(name);
    columns.emplace_back(u"Key"_s, key);
    return ExecQuery(u"UPDATE %1 SET %2 WHERE %3=:Key"_s.arg(table.TableName, changes.join(u", "),
                                                             bracketed(table.PrimaryKeyField)),
                     columns, false, rado::statementTimeout);
}

void showChanges(RADOTable &table) {
    table.SetRef(false);
    if (table.Active())
        table._Requery(false, true, false);
}

void requeryWith(RADOTable &table, const SqlParameters &parameters) {
    table.Reopen();
    table.CheckBrowseMode(); // a row that is being entered belongs to the former values
    table.Parameters.SetValues(parameters);
    table.Requery();
    table.First();
}

void refuse(const QString &reason) {
    ErrorMsg(reason);
    throw AbortException();
}

qint64 tellWindow(const RADOTable &table, int message) {
    return sendWindowMessage(table._LFormHandle, message);
}

} // namespace worktime

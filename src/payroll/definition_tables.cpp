#include "payroll/definition_tables.h"

#include "foundation/lib_general.h"
#include "main/data.h"
#include "platform/system/window_messages.h"
#include "tables/select/rado_statements.h"

using namespace Qt::StringLiterals;

void placeDefinitions(RADOTable &table, RADOTable *first) {
    if (DM)
        DM->MakeLocalTable(table, first);
}

int storedRowCount(RADOTable &table) {
    return rado::firstValue(u"SELECT COUNT(*) FROM "_s + bracketed(table.TableName), {}, table._Bin)->toInt();
}

void insertRow(RADOTable &table, const SqlParameters &columns) {
    QStringList names, places;
    for (const auto &[name, value] : columns) {
        names += bracketed(name);
        places += u':' + name;
    }
    ExecQuery(u"INSERT INTO %1 (%2) VALUES (%3)"_s.arg(bracketed(table.TableName), names.join(u','),
                                                       places.join(u',')),
              columns, table._Bin, table.CommandTimeout);
}

void showChanges(RADOTable &table) {
    table.SetRef(false);
    if (table.Active())
        table._Requery(false, true, true);
}

void changeRows(RADOTable &table, const QString &statement, const SqlParameters &parameters) {
    if (ExecQuery(statement, parameters, table._Bin, table.CommandTimeout) != 0)
        showChanges(table);
}

void deleteRowsOfMaster(RADOTable &detail) {
    detail.Reopen();
    changeRows(detail, u"DELETE FROM %1 WHERE [%2]=:Master"_s.arg(detail.TableName, detail.DetailFields),
               {{u"Master"_s, detail.MasterTable()->FieldByName(detail.MasterFields).Value()}});
}

void storeFirstRows(RADOTable &table, int count, const std::function<SqlParameters(int number)> &row) {
    if (table.PermissionDeny() || storedRowCount(table) > 0)
        return;
    inTransaction(table._Bin, [&] {
        if (storedRowCount(table) > 0) // another program was quicker
            return;
        for (int number = 1; number <= count; ++number)
            insertRow(table, row(number));
    });
    showChanges(table);
}

void limitToBits(RADOTable &table, int most, QStringView ofWhat) {
    table.BeforeInsert = [&table, most, ofWhat](TDataSet &) {
        if (storedRowCount(table) >= most)
            Lib::RaiseException(u"Możesz wprowadzić tylko %1 %2"_s.arg(QString::number(most), ofWhat));
    };
    table.BeforeDelete = refuseSilently;
}

void refuseSilently(TDataSet &) { throw AbortException(); }

TDataSetNotifyEvent tellsWindow(RADOTable &table, int message) {
    return [&table, message](TDataSet &) { sendWindowMessage(table._LFormHandle, message); };
}

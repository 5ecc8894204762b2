#include "payroll/definition_tables.h"

#include "foundation/lib_general.h"
#include "main/data.h"
#include "platform/system/window_messages.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

void placeDefinitions(RADOTable &table, RADOTable *first) {
    if (DM)
        DM->MakeLocalTable(table, first);
}

int storedRowCount(RADOTable &table) {
    return selectValue(databaseOf(table), u"SELECT COUNT(*) FROM "_s + bracketed(table.TableName)).toInt();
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
            insertUnstamped(table, row(number));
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

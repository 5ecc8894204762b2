// The order column X_J: making room for a row that was inserted or moved.

#include "platform/ado/ado_connection.h"
#include "platform/system/finally.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"
#include "tables/select/rado_sql.h"
#include "tables/select/rado_statements.h"
#include "tables/transaction.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

// For a new row that was given the place after the last one: another program may have taken the same since.
// Two at one place do less harm than an error, which would say that the row is not stored.
int moveToEndWhenTaken(const RADOTable &table, int ide) {
    const bool isStored = !sqlConnection(table._Bin)->InTransaction();
    try {
        return changeUncounted(
            databaseOf(table),
            u"UPDATE %1 SET [X_J]=(SELECT MAX(A.[X_J]) FROM %1 A)+1 WHERE [X_I]=:Row AND "
            u"EXISTS (SELECT 1 FROM %1 B WHERE B.[X_J]=%1.[X_J] AND B.[X_I]<>%1.[X_I])"_s.arg(
                rado::nameInSql(table)),
            {{u"Row"_s, ide}});
    } catch (const Exception &) {
        if (!isStored)
            throw;
        return 0;
    }
}

} // namespace

void RADOTable::UpdateJ() { renumberAround(currentIde(), integerOf(u"X_J")); }

// Makes room for row I at place J. Not under a filter of rights: hidden rows could not be moved.
void RADOTable::renumberAround(int I, int J) {
    if (CheckingJIndex || !FindField(u"X_J"))
        return;
    const bool heldOnly =
        InMemory || LockType == TLockType::BatchOptimistic || TableName.isEmpty() || !FindField(u"X_I");
    const int from = DoUpdateJAfterInsert ? BeforeInsertJ + 1 : J;
    int moved = 0;
    if (!DoUpdateJAfterInsert && !DoUpdateJAfterEdit) {
        if (InsertState && J == BeforeInsertJ + 1 && !heldOnly && !rado::inTransactionOfBoth())
            moved = moveToEndWhenTaken(*this, I);
    } else if (RFilter.isEmpty()) {
        if (heldOnly)
            return renumberHeldRows(I, from);
        moved = renumberOnServer(I, J, from);
    }
    if (moved == 0)
        return;
    SetRef(true);
    requeryByCounter(true);
}

// Row I is put back to its place as well. Another program that inserted at the same place a moment ago has
// pushed it on together with the row that stood there, and the two would stay side by side.
int RADOTable::renumberOnServer(int I, int J, int From) {
    QStringList conditions = {u"(([X_I]<>:PlacedRow AND COALESCE([X_J],0)>=:FirstMoved) OR "
                              u"([X_I]=:PlacedRow AND [X_J]<>:Place))"_s};
    if (const QString employer = employerCondition(); !employer.isEmpty())
        conditions += u'(' + employer + u')';
    const QString own = rado::wherePart(LPQuery);
    TADOQuery &update = derivedQuery(
        u"UPDATE %1 SET [X_J]=CASE WHEN [X_I]=:PlacedRow THEN :Place ELSE COALESCE([X_J],0)+1 END %2 %3"_s
            .arg(rado::nameInSql(*this), own.isEmpty() ? u"WHERE"_s : own + u" AND"_s,
                 conditions.join(u" AND ")),
        Connection());
    update.Parameters.ParamByName(u"PlacedRow").Value = I;
    update.Parameters.ParamByName(u"Place").Value = J;
    update.Parameters.ParamByName(u"FirstMoved").Value = From;
    return update.ExecSQL();
}

// For rows that no statement can reach.
void RADOTable::renumberHeldRows(int I, int From) {
    DisableLFormAll({}, {});
    const Finally window([this] { EnableLFormAll(); });
    SetSort(u"X_I"_s); // rows that moved while they are walked would be met twice
    const Finally sort([this] { RestoreSort(); });
    const QScopedValueRollback renumbering(UpdatingJ, true);
    TField &order = FieldByName(u"X_J");
    for (Last(); !Bof(); Prior()) {
        if (order.AsInteger() < From || currentIde() == I)
            continue;
        Edit();
        order.SetAsInteger(order.AsInteger() + 1);
        Post();
    }
}

#pragma once

#include "tables/rows_by_sql.h"

class RADOTable;
class TDataSet;

// What the statements have in common that tables run beside their own SELECT.
namespace rado {

// The number under which the common database's lists keep a table: 0 for its own, else the current company's.
int firmOf(bool Bin);

// The rows of :Name and :Firm in such a list. What happens to a common table holds for the copies that firms
// keep under its name as well.
inline const QString ownRows =
    QStringLiteral(" WHERE ([X_TABLENAME]=:Name) AND (:Firm=0 OR [X_FIRMIDE]=:Firm)");

// Locks, identifiers, counters and the like, in capitals: any edit writes them, also a refused one.
bool isBookkeeping(const QString &table);

// The table's name as its statements write it. Users may have called a table of theirs "PLAN" or "INDEX".
QString nameInSql(const RADOTable &table);

// Counters wait for the end of a transaction. CommitTrans raises them; this does after any other end.
void raiseWaitingCounters();

// Of the current row; null where an older database lacks the column.
Variant valueIn(const TDataSet &rows, QStringView column);

} // namespace rado

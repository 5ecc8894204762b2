#include "tables/marked_rows.h"

#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"
#include "tables/select/rado_statements.h"

using namespace Qt::StringLiterals;

void refuseRowsMarkedByOthers(RADOTable &table) {
    table.AroundWrite = [&table](const std::function<void()> &writeRow) {
        if (table.State() == TDataSetState::Edit && !table.PFilter.isEmpty() &&
            !findValue(databaseOf(table),
                       u"SELECT [X_I] FROM %1 WHERE [X_I]=:Key AND (%2)"_s.arg(rado::nameInSql(table),
                                                                               table.PFilter),
                       {{u"Key"_s, table[u"X_I"].AsInteger()}}))
            throw DatabaseError(u"Bieżący wiersz został usunięty."_s);
        writeRow();
    };
}

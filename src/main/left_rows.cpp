#include "main/left_rows.h"

#include "foundation/sql_helpers.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

bool deleteRowsLeftBy(int owner, QStringView owners, std::span<const OwnedRows> rows) {
    const QString number = QString::number(owner);
    if (owner <= 0 || findValue(commonDatabase, u"SELECT [X_I] FROM %1 WHERE [X_I]=%2"_s.arg(owners, number)))
        return false; // 0 stands for all of them
    for (const auto &[table, condition] : rows)
        if (TableExists(table.toString(), commonDatabase)) // an older database may lack it
            changeRows(commonDatabase,
                       u"DELETE FROM %1 WHERE %2"_s.arg(table, condition.toString().arg(number)));
    return true;
}

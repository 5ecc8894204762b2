/*
 * Finds out whether a table's rights filter hides a row that meets a condition, and throws if so.
 * The overload for keys turns them into a condition, and both overloads of requireVisible get
 * their answer from isVisible.
 */
#include "documents/engine/counted_rows.h"

#include "platform/system/joined_numbers.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"
#include "tables/select/decoded_columns.h"

using namespace Qt::StringLiterals;

// A table without a filter is answered without a query; otherwise one hidden row is enough for
// false.
bool isVisible(const RADOTable &table, const QString &condition, const SqlParameters &values) {
    // CASE, as a condition that is unknown hides the row too.
    return table.RFilter.isEmpty() ||
           !findValue(databaseOf(table),
                      u"SELECT TOP 1 1 FROM %1 WHERE (%2) AND CASE WHEN (%3) THEN 0 ELSE 1 END=1"_s.arg(
                          bracketed(table.TableName), condition, rado::rightsCondition(table)),
                      values);
}

void requireVisible(const RADOTable &table, const QString &condition, const SqlParameters &values) {
    if (!isVisible(table, condition, values))
        throw Exception(
            u"Dokument byłby niekompletny, ponieważ nie masz pełnych praw do przeglądania tabeli %1"_s.arg(
                table._OutTableName));
}

void requireVisible(const RADOTable &table, std::span<const int> keys) {
    // An empty list would give "IN ()", which is no valid SQL.
    if (table.RFilter.isEmpty() || keys.empty())
        return;
    requireVisible(table, u"[X_I] IN (%1)"_s.arg(joinedNumbers(keys)));
}

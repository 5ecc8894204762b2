#include "tables/user_defined/failing_expressions.h"

#include "platform/ado/column_type.h"
#include "platform/ado/query_text.h"
#include "tables/rado_table.h"

#include <set>

using namespace Qt::StringLiterals;

namespace rado {

namespace {

std::set<const RADOTable *> &tablesWithFailing() {
    static std::set<const RADOTable *> tables;
    return tables;
}

} // namespace

std::unique_ptr<ado::Recordset> readWithoutExpressions(RADOTable &table, const QString &select,
                                                       std::vector<ado::Parameter> values,
                                                       const ado::Recordset *held) {
    TADOConnection &connection = *table.Connection();
    auto results = connection.Session().execute(ado::readQueryText(select).text, values,
                                                {.timeoutSeconds = table.CommandTimeout,
                                                 .keyColumns = table.LockType != TLockType::ReadOnly,
                                                 .writes = &connection.Writes()});
    ado::Result &rows = results.front();
    if (!held || held->columns() != rows.columns) {
        table.FieldDefs.Clear();
        for (const ado::Column &column : rows.columns)
            if (!column.hidden)
                table.FieldDefs.Add(column.name, fieldTypeOf(column), column.size,
                                    !column.nullable && !column.identity);
    }
    return std::make_unique<ado::Recordset>(
        std::move(rows.columns), std::move(rows.rows),
        ado::Server{&connection.Session(), table.CommandTimeout, &connection.Writes()});
}

void warnOfExpressions(RADOTable &table, const QString &reason) {
    if (tablesWithFailing().insert(&table).second)
        table.WarningMsg(
            u"Pola obliczane użytkownika pominięto w tabeli %1: %2"_s.arg(table._OutTableName, reason), {});
}

void expressionsWork(const RADOTable &table) {
    if (!tablesWithFailing().empty())
        tablesWithFailing().erase(&table);
}

} // namespace rado

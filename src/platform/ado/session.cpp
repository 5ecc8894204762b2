/*
 * Plain T-SQL defaults for two virtual methods: each sends its query through execute and reads the
 * answer through a RowSet, so a provider that overrides neither still serves insertRow.
 */
#include "platform/ado/session.h"

#include "platform/ado/bracketed_name.h"
#include "platform/ado/row_set.h"

using namespace Qt::StringLiterals;

namespace ado {

Variant Session::insertNumbered(const Column &, const QString &insert, std::span<Parameter> parameters,
                                const ExecuteOptions &options) {
    // SCOPE_IDENTITY() sees only its own scope, so it travels in one batch with the INSERT; a
    // result without rows, such as the INSERT's count, is passed over.
    for (const Result &result : execute(insert + u"; SELECT SCOPE_IDENTITY()"_s, parameters, options))
        if (result.rows && result.rows->rowCount() == 1)
            return RowSet(result.columns, result.rows).value(0, 0).toInt64();
    return {};
}

std::shared_ptr<const Session::Defaults> Session::columnDefaults(const Column &table,
                                                                 const ExecuteOptions &options) {
    // INFORMATION_SCHEMA describes a single database, so a table elsewhere needs the prefix, as in
    // [Sales].INFORMATION_SCHEMA.COLUMNS.
    const QString database =
        table.baseDatabase.isEmpty() ? QString() : bracketedName(table.baseDatabase) + u'.';
    Parameter name{Type::NVarChar, table.baseTable};
    const auto results =
        execute(u"SELECT COLUMN_NAME, COLUMN_DEFAULT FROM %1INFORMATION_SCHEMA.COLUMNS "
                u"WHERE TABLE_SCHEMA='dbo' AND TABLE_NAME=? AND COLUMN_DEFAULT IS NOT NULL"_s.arg(database),
                {&name, 1}, options);
    auto defaults = std::make_shared<Defaults>();
    // An empty hash, not a null pointer: callers dereference it unchecked.
    if (results.empty() || !results.front().rows)
        return defaults;
    const RowSet listed(results.front().columns, results.front().rows);
    for (RowSet::Version row = 0; row < results.front().rows->rowCount(); ++row)
        defaults->insert(listed.value(row, 0).toString(), listed.value(row, 1).toString());
    return defaults;
}

} // namespace ado

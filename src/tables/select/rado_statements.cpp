/*
 * Small helpers for the statements that tables run beside their own SELECT: they settle the
 * company number and the spelling of a table's name, recognise the housekeeping lists, and read a
 * column that may be absent.
 */
#include "tables/select/rado_statements.h"

#include "foundation/main_var.h"
#include "platform/ado/ado_query.h"
#include "platform/ado/plain_name.h"
#include "tables/rado_table.h"

namespace rado {

int firmOf(bool Bin) { return Bin ? 0 : MainVar::mainFirmaIde; }

// The comparison is exact, so a caller has to pass the name in capitals: "locks" isn't found.
bool isBookkeeping(const QString &table) {
    constexpr QStringView lists[] = {u"LOCKS", u"NEXTI", u"REFS", u"VERS", u"DLLMESSAGE"};
    return std::ranges::count(lists, table) > 0;
}

QString nameInSql(const RADOTable &table) {
    return ado::isPlainName(table.TableName) ? table.TableName : bracketed(table.TableName);
}

Variant valueIn(const TDataSet &rows, QStringView column) {
    const TField *field = rows.FindField(column);
    return field ? field->Value() : Variant();
}

} // namespace rado

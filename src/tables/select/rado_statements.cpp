#include "tables/select/rado_statements.h"

#include "foundation/main_var.h"
#include "platform/ado/ado_query.h"
#include "platform/ado/plain_name.h"
#include "tables/rado_table.h"

using namespace Qt::StringLiterals;

namespace rado {

int firmOf(bool Bin) { return Bin ? 0 : MainVar::mainFirmaIde; }

bool isBookkeeping(const QString &table) {
    constexpr QStringView lists[] = {u"LOCKS", u"NEXTI", u"REFS", u"VERS", u"DLLMESSAGE"};
    return std::ranges::count(lists, table) > 0;
}

QString nameInSql(const RADOTable &table) {
    return ado::isPlainName(table.TableName) ? table.TableName : bracketed(table.TableName);
}

std::optional<Variant> firstValue(const QString &SQL, const SqlParameters &Parameters, bool Bin,
                                  int Timeout) {
    const auto query = ParseSQL(SQL, Parameters, Bin, Timeout);
    if (!query->Active())
        throw DatabaseError(u"The database is not connected"_s);
    return query->IsEmpty() ? std::nullopt : std::optional(query->Fields().front()->Value());
}

Variant valueIn(const TDataSet &rows, QStringView column) {
    const TField *field = rows.FindField(column);
    return field ? field->Value() : Variant();
}

std::vector<int> firstColumn(const QString &SQL, const SqlParameters &Parameters, bool Bin) {
    std::vector<int> numbers;
    const auto rows = ParseSQL(SQL, Parameters, Bin, statementTimeout);
    for (; !rows->Eof(); rows->Next())
        numbers.push_back(rows->Fields().front()->AsInteger());
    return numbers;
}

} // namespace rado

#include "main/siblings/sibling_rows.h"

#include "foundation/not_null_fields.h"
#include "tables/select/rado_statements.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace siblings {

namespace {

std::unique_ptr<TADOQuery> prepareQuery(TADOConnection &sibling, const QString &SQL,
                                        const SqlParameters &Parameters) {
    auto query = std::make_unique<TADOQuery>();
    query->SetConnection(&sibling);
    query->SetSQL(SQL);
    query->Parameters.SetValues(Parameters);
    return query;
}

// Joined is AND or OR.
std::unique_ptr<TADOQuery> rowsWith(TADOConnection &sibling, const SharedRow &row, QStringView joined) {
    SqlParameters values = {{u"Ide"_s, row.ide}, {u"Name"_s, row.name}};
    QString named = u"[Nazwa]=:Name"_s;
    if (row.firm != 0) {
        named = u"([X_IFirma]=:Firm AND [Nazwa]=:Name)"_s;
        values.emplace_back(u"Firm"_s, row.firm);
    }
    return openQuery(sibling,
                     u"SELECT * FROM %1 WITH (NOLOCK) WHERE [X_I]=:Ide %2 %3"_s.arg(row.table, joined, named),
                     values);
}

} // namespace

std::unique_ptr<TADOQuery> openQuery(TADOConnection &sibling, const QString &SQL,
                                     const SqlParameters &Parameters) {
    auto query = prepareQuery(sibling, SQL, Parameters);
    query->Open();
    return query;
}

std::unique_ptr<TADOQuery> findRow(TADOConnection &sibling, const SharedRow &row) {
    return rowsWith(sibling, row, u"AND");
}

std::unique_ptr<TADOQuery> beginWriting(TADOConnection &sibling, const SharedRow &row, bool isNew) {
    auto found = findRow(sibling, row);
    if (!found->IsEmpty())
        found->Edit();
    else if (isNew && rowsWith(sibling, row, u"OR")->IsEmpty())
        found->Insert();
    else
        found.reset();
    return found;
}

void copyFields(const TDataSet &from, TDataSet &row, const std::vector<QStringView> &except) {
    for (const TField *field : from.Fields()) {
        const auto isField = [&](QStringView name) {
            return name.compare(field->FieldName, Qt::CaseInsensitive) == 0;
        };
        if (TField *there = row.FindField(field->FieldName); there && std::ranges::none_of(except, isField))
            there->SetValue(field->Value());
    }
}

void postRow(TADOQuery &row, const QString &table) {
    CheckNotNullFields(row, table);
    row.Post();
    SetTableRef(table, *row.Connection());
}

} // namespace siblings

void SetTableRef(const QString &TableName, TADOConnection &Connection) {
    const SqlParameters everyFirm = {{u"Name"_s, TableName}, {u"Firm"_s, 0}};
    const auto run = [&](const QString &SQL) {
        return siblings::prepareQuery(Connection, SQL, everyFirm)->ExecSQL();
    };
    if (run(u"UPDATE REFS SET [X_LASTREF]=[X_LASTREF]+1"_s + rado::ownRows) == 0)
        run(u"INSERT INTO REFS ([X_TABLENAME], [X_LASTREF], [X_FIRMIDE]) VALUES (:Name, 0, :Firm)"_s);
}

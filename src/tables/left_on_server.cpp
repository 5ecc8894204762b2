#include "tables/left_on_server.h"

#include "platform/dataset/content_on_server.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

QByteArray fetched(const TField &field) {
    const auto *table = isLeftOnServer(field) ? dynamic_cast<const RADOTable *>(field.DataSet()) : nullptr;
    if (!table || table->State() == TDataSetState::Insert)
        return {};
    return selectValue(databaseOf(*table),
                       u"SELECT %1 FROM %2 WHERE [X_I]=:Row"_s.arg(bracketed(field.FieldName),
                                                                   bracketed(table->TableName)),
                       {{u"Row"_s, (*table)[u"X_I"].AsInteger()}})
        .toBytes();
}

const bool isKnownToFields = (contentOnServer = fetched, true);

} // namespace

bool isLeftOnServer(const TField &field) { return field.Tag & leftOnServerMark; }

QString presenceOf(const TField &field) { return u"SUBSTRING(%1, 1, 0)"_s.arg(bracketed(field.FieldName)); }

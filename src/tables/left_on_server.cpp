#include "tables/left_on_server.h"

#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

QByteArray RADOTable::contentOnServer(const TField &field) const {
    if (!isLeftOnServer(field) || State() == TDataSetState::Insert)
        return {};
    return selectValue(
               databaseOf(*this),
               u"SELECT %1 FROM %2 WHERE [X_I]=:Row"_s.arg(bracketed(field.FieldName), bracketed(TableName)),
               {{u"Row"_s, (*this)[u"X_I"].AsInteger()}})
        .toBytes();
}

bool isLeftOnServer(const TField &field) { return field.Tag & leftOnServerMark; }

QString presenceOf(const TField &field) { return u"SUBSTRING(%1, 1, 0)"_s.arg(bracketed(field.FieldName)); }

#include "tables/left_on_server.h"

#include "tables/rado_table.h"
#include "tables/row_by_key.h"

using namespace Qt::StringLiterals;

QByteArray RADOTable::contentOnServer(const TField &field) const {
    if (!isLeftOnServer(field) || State() == TDataSetState::Insert)
        return {};
    return valueByKey(databaseOf(*this),
                      u"SELECT %1 FROM %2"_s.arg(bracketed(field.FieldName), bracketed(TableName)),
                      (*this)[u"X_I"].AsInteger())
        .toBytes();
}

bool isLeftOnServer(const TField &field) { return field.Tag & leftOnServerMark; }

QString presenceOf(const TField &field) { return u"SUBSTRING(%1, 1, 0)"_s.arg(bracketed(field.FieldName)); }

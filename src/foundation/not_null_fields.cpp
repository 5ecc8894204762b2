#include "foundation/not_null_fields.h"

#include "foundation/sql_helpers.h"
#include "platform/ado/ado_query.h"

using namespace Qt::StringLiterals;

namespace {

bool canBeFilled(const TField &field) {
    const TFieldType type = field.DataType();
    return field.FieldKind == TFieldKind::Data && !field.ReadOnly &&
           (type == TFieldType::Integer || type == TFieldType::SmallInt || type == TFieldType::Word ||
            type == TFieldType::Boolean);
}

} // namespace

void CheckNotNullFields(TADODataSet &dataSet, const QString &tableName) {
    TADOQuery column;
    column.SetConnection(dataSet.Connection());
    column.SetSQL(NativeQuery(u"SELECT COLUMNPROPERTY(OBJECT_ID(:TableName),:FieldName,'AllowsNull')"_s));
    column.Parameters.ParamByName(u"TableName").Value = tableName;
    for (TField *field : dataSet.Fields()) {
        if (!canBeFilled(*field) || !field->IsNull())
            continue;
        column.Close();
        column.Parameters.ParamByName(u"FieldName").Value = field->FieldName;
        column.Open();
        if (column.Fields().front()->AsInteger() == 0)
            field->SetValue(field->DataType() == TFieldType::Boolean ? Variant(false) : Variant(0));
    }
}

/*
 * Fills empty number and Boolean fields of the current row where the database says that their
 * column refuses null. For each candidate the SQL dialect supplies a question about the column,
 * and a 0 in the first field of the answer means that null is refused.
 */
#include "foundation/not_null_fields.h"

#include "foundation/sql_dialect.h"
#include "platform/ado/ado_query.h"

namespace {

bool canBeFilled(const TField &field) {
    const TFieldType type = field.DataType();
    return field.FieldKind == TFieldKind::Data && !field.ReadOnly &&
           (type == TFieldType::Integer || type == TFieldType::SmallInt || type == TFieldType::Word ||
            type == TFieldType::Boolean);
}

} // namespace

void CheckNotNullFields(TADODataSet &dataSet, const QString &tableName) {
    TADOQuery answer;
    answer.SetConnection(dataSet.Connection());
    for (TField *field : dataSet.Fields()) {
        if (!canBeFilled(*field) || !field->IsNull())
            continue;
        const auto [sql, parameters] = sqlDialect().allowsNull(tableName, field->FieldName);
        // Questions that differ only in their parameters reuse the text already set.
        if (answer.SQL() != sql)
            answer.SetSQL(sql);
        answer.Close();
        answer.Parameters.SetValues(parameters);
        answer.Open();
        if (answer.Fields().front()->AsInteger() == 0)
            field->SetValue(field->DataType() == TFieldType::Boolean ? Variant(false) : Variant(0));
    }
}

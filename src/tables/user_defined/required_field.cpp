/*
 * Writes the message and the SQL condition for a required field, and answers that condition from
 * the table's fields without asking the server. emptyFieldCondition and the pattern in
 * isFieldEmpty describe one shape, so a change to either must be made in both.
 */
#include "tables/user_defined/required_field.h"

#include "tables/description/user_references.h"
#include "tables/rado_table.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

QString rado::requiredFieldMessage(const QString &field) {
    return u"Pole \"%1\" jest wymagane."_s.arg(field);
}

QString rado::emptyFieldCondition(const QString &field, bool isDate) {
    return u"SELECT 1 WHERE {%1} = '%2' "_s.arg(field, isDate ? u"30.12.1899"_s : QString());
}

std::optional<bool> rado::isFieldEmpty(RADOTable &table, const QString &condition) {
    static const QRegularExpression asked(
        uR"(^\s*SELECT\s+1\s+WHERE\s*\{[^{}$#%&^]+\}\s*=\s*'(30\.12\.1899)?'\s*$)"_s,
        QRegularExpression::CaseInsensitiveOption);
    if (!asked.match(condition).hasMatch())
        return std::nullopt;
    const auto fields = fieldsReferredTo(table, condition);
    // The size is tested first, since front() needs an element.
    if (fields.size() != 1 || fields.front()->DataType() == TFieldType::Boolean) // unticked is an answer
        return std::nullopt;
    const TField &field = *fields.front();
    const bool isDay = field.DataType() == TFieldType::Date || field.DataType() == TFieldType::DateTime;
    // A number 0 has a text and so counts as filled, while a date of value 0 counts as empty.
    return field.IsNull() || field.AsString().isEmpty() || (isDay && field.AsDateTime() == 0);
}

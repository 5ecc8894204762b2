/*
 * Asks the server whether a user's condition holds for a table's row, and writes values into
 * fields. A condition has its references expanded by ParseUserObject first; a value passes through
 * converted before SetValue.
 */
#include "tables/user_questions.h"

#include "tables/rado_table.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace rado {
namespace {

Variant converted(TFieldType type, const Variant &value) {
    // Null is returned before the type is looked at, so it clears a field of whatever type.
    if (value.isNull())
        return {};
    if (isTextType(type) || isMemoType(type))
        return value.toString();
    switch (type) {
    case TFieldType::Integer:
    case TFieldType::SmallInt:
        return value.toInt();
    case TFieldType::Float:
        return value.toDouble();
    case TFieldType::Currency:
        return value.toMoney();
    case TFieldType::Boolean:
        return value.toBool();
    case TFieldType::Date:
    case TFieldType::Time:
    case TFieldType::DateTime:
        return Variant::dateTime(value.toDateTime());
    default:
        return value;
    }
}

} // namespace

bool isWholeStatement(const QString &definition) {
    return definition.contains(u"select", Qt::CaseInsensitive);
}

bool userConditionHolds(RADOTable &table, const QString &condition, bool Bin, int Timeout) {
    const QString expanded = table.ParseUserObject(condition, false);
    // "1 = 1" is sent as "select 1 where 1 = 1". A "select" that comes in with an expanded value
    // doesn't suppress the prefix.
    return firstValue(isWholeStatement(condition) ? expanded : u"select 1 where "_s + expanded, {}, Bin,
                      Timeout)
        .has_value();
}

void storeUserValue(TField &field, const Variant &value) {
    // ReadOnly is restored on leaving, also when SetValue throws.
    const QScopedValueRollback writable(field.ReadOnly, false);
    field.SetValue(converted(field.DataType(), value));
}

} // namespace rado

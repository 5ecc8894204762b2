#pragma once

#include <QString>

#include <optional>

class RADOTable;

// People can make a field required: a trigger then refuses to store a row in which it is empty.
namespace rado {

QString requiredFieldMessage(const QString &field); // also what tells it from triggers that users write
// Of a date field, "empty" is day 0.
QString emptyFieldCondition(const QString &field, bool isDate);
// What the server would say of such a condition, had it read a missing number otherwise than 0: none has been
// entered, while 0 is an amount. No answer for any other condition.
std::optional<bool> isFieldEmpty(RADOTable &table, const QString &condition);

} // namespace rado

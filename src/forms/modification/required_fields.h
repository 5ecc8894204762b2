#pragma once

#include <QString>

// A user can make a field required: a trigger then refuses to store a row of that table in which it is empty.
bool isFieldRequired(const QString &table, const QString &field);
// Nothing happens when it is so already. Of a date field, "empty" is day 0.
void requireField(const QString &table, const QString &field, bool isRequired, bool isDate);

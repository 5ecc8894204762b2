#pragma once

#include <QStringList>

#include <functional>

// Rights, filters and other definitions know a users' field by its name. When that changes, they follow: else
// the field would be open to groups that were barred from it. To be called in allOrNothing.
void followNewFieldName(const QStringList &outwardTables, const QString &former, const QString &name);
// Texts in which users name a field of the table, as "{TABLE.Field}".
void followNewTableInTexts(const QString &former, const QString &name, bool common);
// Those templates of papers that hold the text.
void changeTemplates(const QString &named, bool common,
                     const std::function<QString(const QString &)> &change);

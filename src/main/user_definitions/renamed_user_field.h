#pragma once

#include <QString>

// A users' field has its column in the databases of all firms, and rights, filters and other definitions know
// it by its name. When that changes, they follow: else the field would begin anew, empty and open to groups
// that were barred from it. To be called in allOrNothing.
void followNewFieldName(const QString &outwardTable, const QString &former, const QString &name,
                        bool isColumn);
// Texts in which users name a field of the table, as "{TABLE.Field}".
void followNewTableInTexts(const QString &former, const QString &name, bool common);

#pragma once

#include "tables/scratch_company.h"

// Rows changed the way the modules' rules change them.

inline void assign(RADOTable &table, const SqlParameters &values) {
    for (const auto &[name, value] : values)
        table.FieldByName(name).SetValue(value);
}

inline void insert(RADOTable &table, const SqlParameters &values) {
    table.Insert();
    assign(table, values);
    table.Post();
}

inline void change(RADOTable &table, const SqlParameters &values) {
    table.Edit();
    assign(table, values);
    table.Post();
}

inline const QString silentAbort = QStringLiteral("Operation aborted");

// A lock of user 5 "Żaneta" in firm 1.
inline void lockByOther(const QString &table, int key) {
    ExecQuery(QStringLiteral("INSERT INTO LOCKS (X_IDE, X_TABLENAME, X_IUSER, X_USER, X_FIRMIDE) VALUES "
                             "(:Key, :Name, 5, 'Żaneta', 1)"),
              {{QStringLiteral("Key"), key}, {QStringLiteral("Name"), table}}, true, 60);
}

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

// By a statement: a new row of that table, past every component.
inline void insertInto(const QString &table, const SqlParameters &values, bool bin) {
    QStringList columns, places;
    for (const auto &[name, value] : values) {
        columns += bracketed(name);
        places += u':' + name;
    }
    ExecQuery(
        QStringLiteral("INSERT INTO %1 (%2) VALUES (%3)").arg(table, columns.join(u','), places.join(u',')),
        values, bin, 60);
}

inline const QString silentAbort = QStringLiteral("Operation aborted");

// A lock of user 5 "Żaneta" in firm 1.
inline void lockByOther(const QString &table, int key) {
    ExecQuery(QStringLiteral("INSERT INTO LOCKS (X_IDE, X_TABLENAME, X_IUSER, X_USER, X_FIRMIDE) VALUES "
                             "(:Key, :Name, 5, 'Żaneta', 1)"),
              {{QStringLiteral("Key"), key}, {QStringLiteral("Name"), table}}, true, 60);
}

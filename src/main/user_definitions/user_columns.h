#pragma once

#include <QStringList>

#include <optional>

// A change of a users' field whose values stand in a column.
struct ChangedUserColumn {
    struct Form {
        int code = 0; // FIELDTYPE
        int size = 0; // of texts
        bool operator==(const Form &) const = default;
    };

    QString outwardTable;
    QString former, name;
    std::optional<Form> form; // none: it stays as it is
};

// Renames and converts the column in every database that has its table, also those of firms that aren't
// connected: all of it is kept or taken back with the allOrNothing that is open. Refuses the change when a
// stored value would lose something by it. Gives the other registers that show the column: their definitions
// have followed.
QStringList changeUserColumn(const ChangedUserColumn &change);

// The database's name of the table that people know by this one; empty when there is none.
QString tableBehind(const QString &outwardName);
// Also where no register shows it.
bool isColumnOfSystem(const QString &table, const QString &column);

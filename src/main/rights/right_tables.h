#pragma once

#include <QStringList>

// The outward names of the tables on which groups have rights: the system's, then those that users defined.
// No other table is ever restricted.
QStringList RightTables();
bool CheckPlaceRTb(QStringView Name); // it is one of them, to the letter

// The names of all users' tables, anew from their definitions. Without a firm no such table has a component,
// and yet its rights must outlive the edit of a group.
void listTablesOfUsers();
void RegisterTableOfUser(const QString &outwardName);

// Whoever writes to that table of the database could give himself rights, so it takes the right to change the
// groups: its texts are run as SQL, by this library or by its hosts, or it says whose supervisor a user is,
// or who may write into closed registers.
bool decidesRights(QStringView tableName);

// Without these rows nobody could connect, programs would miss each other's changes, and nobody could tell
// what users have done: only ADMIN writes them.
bool onlyAdministratorWrites(QStringView tableName);

namespace rights {

// The built-in groups. The first two are never restricted and never edited.
inline constexpr QStringView administrators = u"Administratorzy", servers = u"Serwery ZUD",
                             sqlAdministrators = u"Administratorzy SQL", webUsers = u"Użytkownicy WWW";

// Which rows of a table a group sees: column F of TBRIGHTS. Only the condition in FILTR takes effect.
enum VisibleRows { allRows = 0, filteredRows = 1, noRows = 2 };
inline constexpr QStringView noRowsCondition = u"[X_I]<0";

} // namespace rights

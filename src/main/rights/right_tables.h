#pragma once

#include <QStringView>

#include <span>

// The outward names of the tables on which groups have rights. No other table is ever restricted.
std::span<const QStringView> RightTables();
bool CheckPlaceRTb(QStringView Name); // it is one of them, to the letter

namespace rights {

// The built-in groups. The first two are never restricted and never edited.
inline constexpr QStringView administrators = u"Administratorzy", servers = u"Serwery ZUD",
                             sqlAdministrators = u"Administratorzy SQL", webUsers = u"Użytkownicy WWW";

// Which rows of a table a group sees: column F of TBRIGHTS. Only the condition in FILTR takes effect.
enum VisibleRows { allRows = 0, filteredRows = 1, noRows = 2 };
inline constexpr QStringView noRowsCondition = u"[X_I]<0";

} // namespace rights

#pragma once

#include <QByteArrayView>

struct sqlite3;

namespace sqlserver {

// The one order of texts, on the server and in the client's rows: letter case and trailing blanks don't
// count; signs come before digits, digits before letters, and a letter with a mark follows its plain one.

int compareTexts(QByteArrayView a, QByteArrayView b); // UTF-8; -1, 0 or 1

// A character's place in that order. Only the two cases of one letter share a place.
quint32 weightOf(char32_t character);

// Makes the order known to a connection as the collation PL.
void registerCollation(sqlite3 *connection);

} // namespace sqlserver

#pragma once

#include <QStringList>

namespace ado {

// An SQL text as a session takes it: "?" in place of each ":Name", and the names in the order of their
// places.
struct QueryText {
    QString text;
    QStringList names;
    QStringList distinctNames; // letter case ignored
};

// A colon inside quotes, brackets or a comment, and a double one, is none of a parameter.
QueryText readQueryText(const QString &sql);
// The same for texts that are likely to come again.
QueryText knownQueryText(const QString &sql);

// The place behind the quoted text, bracketed name or comment that begins at start; start when none does.
qsizetype passageEnd(QStringView sql, qsizetype start);

} // namespace ado

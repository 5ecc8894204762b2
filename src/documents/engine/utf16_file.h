#pragma once

#include <QStringList>

// Texts of documents in files: UTF-16 with a byte-order mark, lines that end in CR LF.

void writeUtf16File(const QString &path, const QStringList &lines); // throws
QStringList readUtf16File(const QString &path);                     // empty for a file that can't be read

QStringList templateLines(QString text);
inline QString templateText(const QStringList &lines) { return lines.join(QStringLiteral("\r\n")); }

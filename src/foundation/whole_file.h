#pragma once

#include <QByteArray>
#include <QString>

// Files that are read or written in one go. A failure throws and names the file.

QByteArray readWholeFile(const QString &path);
void writeWholeFile(const QString &path, const QByteArray &content); // in place of what it held

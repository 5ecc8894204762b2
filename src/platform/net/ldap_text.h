#pragma once

#include <QString>

// Directories keep texts as UTF-8, without an ending zero.
inline QString UTF8ToStringLen(const char *P, qsizetype Len) { return QString::fromUtf8(P, Len); }
inline QByteArray StringToUTF8Len(const QString &P) { return P.toUtf8(); }

#pragma once

#include <QByteArray>
#include <QString>

// The 8-bit form of stored texts. All 256 byte values survive the way there and back, NUL and the five values
// without a letter included: scrambled passwords use every one of them.
QString fromCodePage1250(QByteArrayView bytes);
QByteArray toCodePage1250(QStringView text); // "?" for a character that the code page lacks
bool fitsCodePage1250(QStringView text);

#pragma once

#include <QByteArray>
#include <QString>

// Forms in which texts are stored or sent: scrambled secrets, mail headers, random names.

// The scrambler of stored passwords. It has no key and hides a text only from a casual look. The result uses
// all 256 characters of code page 1250, NUL included.
QString CodeString(const QString &text);
QString DecodeString(const QString &scrambled);
QString DecodeAnsiString(QByteArrayView scrambled);
// Throws for a letter outside code page 1250: stored, it would be a question mark, which anybody can type.
void checkPasswordLetters(const QString &password);

// The same with random characters between, so that a text's length doesn't show: about "length" characters
// long.
QString CodeStringEx(const QString &text, int length);
QString DecodeStringEx(const QString &scrambled);

// Sum of the bytes; each that can't be printed counts 1.
int GetCrc(QByteArrayView bytes);

// For mail headers: each Polish letter becomes an encoded word of its own.
QString WindowsTo8859_2Str(const QString &text);
QString WindowsTo1250_2Str(const QString &text);
// Plain ASCII: every other character becomes "=?ZVQ?Q?=" + its number + "?=".
QString WindowsToZVQStr(const QString &text);

QString RandomString();    // eight capitals from A to Y
QString RandomStringDec(); // eight digits

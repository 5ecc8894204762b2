#pragma once

#include <QString>

// Routines for texts. Positions count from 1, and 0 means "not found".
// "Any case" compares the letters a to z without regard to case; Polish letters must be the same.

namespace Lib {

// The form in which names of users, tables and user fields are compared: only a to z and the nine Polish
// letters change.
QString PLUpperCase(const QString &text);
// The first occurrence, in any case, replaced.
QString StrExchange(const QString &text, const QString &old, const QString &replacement);
QString ChangeStr(const QString &text, QChar from, QChar to);

} // namespace Lib

// Every occurrence in any case replaced, up to the last one that is written exactly so; those behind it stay.
QString MyStrExchange(const QString &text, const QString &old, const QString &replacement);

QString FillStrWithChar(const QString &text, QChar filler); // as long as the text
QString FillSpace(const QString &text, int length);         // cut, or blanks behind
QString FillLeftSpace(const QString &text, int length);     // cut, or blanks in front
QString DeleteLeftSpaces(const QString &text);
QString DeleteLastBackslash(const QString &text);

// The text of a memo field, empty for any other field. With replace set, every carriage return becomes
// lineBreak and every line feed goes.
QString MemoTextToStr(const QString &text, bool replace, const QString &lineBreak);

// Polish endings after a number: "wiersz" or "wierszy"; "pozycja" becomes "pozycję", "pozycje" or "pozycji".
// Only the last digit counts, so 12 gives "pozycje".
QString SetKoncowka_az(const QString &word, int count);
QString SetKoncowka_e(const QString &word, int count);

// With nbsp set, a text that is not found is looked for again with "&nbsp;" for its blanks.
int MyPos(int from, const QString &part, const QString &text, bool nbsp);
// The last occurrence; the search ends at a gap of more than 8192 characters.
int LastPos(const QString &part, const QString &text);

// The first place at or behind "from" (both from 0) where the part stands in any case, -1 for none.
qsizetype indexOfAnyCase(const QString &text, const QString &part, qsizetype from = 0);

#pragma once

#include <QString>
#include <QStringList>

#include <vector>

class TField;

// Small integers that people read and enter as words: for OnGetText and OnSetText of the fields. The words
// stand for 0, 1, 2 ...; the forms with values name the integers themselves. A null field is empty, a value
// without a word shows "<błędna wartość>", a word that isn't listed exactly so leaves the field as it was.
void SmallIntGetText(const TField &field, QString &text, const QStringList &words);
void SmallIntSetText(TField &field, const QString &text, const QStringList &words);
void ExtSmallIntGetText(const TField &field, QString &text, const QStringList &words,
                        const std::vector<int> &values);
void ExtSmallIntSetText(TField &field, const QString &text, const QStringList &words,
                        const std::vector<int> &values);

// A Boolean as a mark or nothing. The tick is one in the font of symbols.
inline constexpr QStringView crossMark = u"X", tickMark = u"ü";
void showAsMark(TField &field, QStringView mark = crossMark);
void editAsMark(TField &field, QStringView mark = crossMark); // any text sets it

// Shows a period that a column keeps as an integer.
void DisplayOkresField(const TField &field, QString &text);

// Stores a text in a memo field; an empty one clears it.
void WriteMemoField(const QString &text, TField &field);

/*
 * Converts between field values and the text that people see or type: integers to words from a
 * list, Booleans to a mark, periods and memos. The word functions work by the place in the list,
 * and both ways of reading end in showWord, which deals with null and with places outside the
 * list.
 */
#include "foundation/code_fields.h"

#include "foundation/dates/okres.h"
#include "platform/dataset/field.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

void showWord(const TField &field, QString &text, const QStringList &words, qsizetype place) {
    if (field.IsNull())
        text.clear();
    else
        text = place >= 0 && place < words.size() ? words[place] : u"<błędna wartość>"_s;
}

} // namespace

void SmallIntGetText(const TField &field, QString &text, const QStringList &words) {
    showWord(field, text, words, field.AsInteger());
}

void SmallIntSetText(TField &field, const QString &text, const QStringList &words) {
    if (const qsizetype place = words.indexOf(text); place >= 0)
        field.SetAsInteger(int(place));
}

void ExtSmallIntGetText(const TField &field, QString &text, const QStringList &words,
                        const std::vector<int> &values) {
    // The place of the value becomes the place of the word: with values {10, 20} a field of 20
    // shows words[1]. Of equal values the first counts, and -1 makes showWord give its error text.
    const auto found = std::ranges::find(values, field.AsInteger());
    showWord(field, text, words, found == values.end() ? -1 : found - values.begin());
}

void ExtSmallIntSetText(TField &field, const QString &text, const QStringList &words,
                        const std::vector<int> &values) {
    const qsizetype place = words.indexOf(text);
    // A word beyond the end of the values has no integer to store and changes nothing.
    if (place >= 0 && place < qsizetype(values.size()))
        field.SetAsInteger(values[size_t(place)]);
}

void DisplayOkresField(const TField &field, QString &text) {
    text = OkresToString(TOkres::fromColumn(field.AsInteger()), false);
}

void WriteMemoField(const QString &text, TField &field) {
    if (text.isEmpty())
        field.Clear();
    else
        field.SetAsString(text);
}

void showAsMark(TField &field, QStringView mark) {
    // The handler outlives this call, so it keeps its own QString instead of the view.
    field.OnGetText = [mark = mark.toString()](TField &sender, QString &text, bool) {
        text = sender.AsBoolean() ? mark : QString();
    };
}

void editAsMark(TField &field, QStringView mark) {
    showAsMark(field, mark);
    field.OnSetText = [](TField &sender, const QString &text) { sender.SetAsBoolean(!text.isEmpty()); };
}

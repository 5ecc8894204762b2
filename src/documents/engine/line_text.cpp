/*
 * Holds a line in which each value put in is represented by a short mark, while the value itself
 * waits in a list. Searches therefore see the template's own text and never the content of a
 * value. The list only grows, which keeps the numbers in older marks valid. At the end written
 * puts the values back in the form the reader needs.
 */
#include "documents/engine/line_text.h"

#include "documents/engine/html.h"
#include "foundation/lib_general.h"

namespace {

// A mark is a character that no text holds, and the value's number in two letters of a script without
// capitals.
constexpr QChar markBegin(0xFDD0);
constexpr char16_t firstLetter = 0x4E00;
constexpr int letters = 20000;
constexpr qsizetype markLength = 3;

// The number is split by 20000: 20001 becomes the letters at 1 and 1, and numberOf reckons 1 *
// 20000 + 1.
QString mark(int number) {
    return QString() + markBegin + QChar(char16_t(firstLetter + number / letters)) +
           QChar(char16_t(firstLetter + number % letters));
}

size_t numberOf(QStringView mark) {
    return size_t((mark[1].unicode() - firstLetter) * letters + mark[2].unicode() - firstLetter);
}

} // namespace

// A mark character from outside would point to a value that doesn't exist.
LineText::LineText(QString line) : own(std::move(line)) { own.remove(markBegin); }

qsizetype LineText::replace(qsizetype at, qsizetype length, const TagText &value) {
    if (value.text.isEmpty()) {
        own.remove(at, length);
        return at;
    }
    // The number is the index that the value gets in the next line.
    own.replace(at, length, mark(int(values.size())));
    values.push_back(value);
    return at + markLength;
}

void LineText::replaceAll(const QString &part, const TagText &value) {
    // The search goes on behind the mark, so a value that contains the part itself causes no
    // endless loop.
    for (qsizetype at = own.indexOf(part); at >= 0; at = own.indexOf(part, at))
        at = replace(at, part.size(), value);
}

void LineText::remove(const QString &part) { own.remove(part); }

bool LineText::hasMarks(QStringView part) { return part.contains(markBegin); }

QString LineText::written(QStringView part, Form form) const {
    QString result;
    for (qsizetype at = 0; at < part.size();) {
        const qsizetype next = part.indexOf(markBegin, at);
        result += part.sliced(at, (next < 0 ? part.size() : next) - at);
        if (next < 0 || part.size() - next < markLength) // a condition without its quotation mark may cut one
            break;
        const TagText &value = values[numberOf(part.sliced(next, markLength))];
        // Only values are adapted to the form; the template's own text is copied as it stands.
        result += form == Form::statement                 ? DoubleAsterisks(value.text)
                  : form == Form::page && !value.isMarkup ? ::html(value.text)
                                                          : value.text;
        at = next + markLength;
    }
    return result;
}

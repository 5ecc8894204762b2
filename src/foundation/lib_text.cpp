/*
 * Searches, replaces, pads and folds text. Searching in any case works on copies in capitals,
 * where one character always becomes exactly one, so a position found in the copy is valid in the
 * original; StrExchange and MyStrExchange rest on that. MyPos and LastPos count from 1, while
 * indexOfAnyCase counts from 0 like Qt.
 */
#include "foundation/lib_text.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// Anything outside a to z comes back as it is, so "ą" and "Ą" stay different in any-case searches.
QChar upperLetter(QChar c) { return c >= u'a' && c <= u'z' ? QChar(c.unicode() - u'a' + u'A') : c; }

QString upperPlain(QString text) {
    std::ranges::transform(text, text.begin(), upperLetter);
    return text;
}

} // namespace

QString Lib::PLUpperCase(const QString &text) {
    // Both texts must keep the same order, since a letter's place in the first picks its capital
    // from the second.
    static constexpr QStringView small = u"óąćęłńśźż", capital = u"ÓĄĆĘŁŃŚŹŻ";
    QString upper = text;
    std::ranges::transform(upper, upper.begin(), [](QChar c) {
        // Plain ASCII can't be among the Polish letters, so it skips the search.
        const qsizetype letter = c.unicode() < 0x80 ? -1 : small.indexOf(c);
        return letter < 0 ? upperLetter(c) : capital[letter];
    });
    return upper;
}

QString Lib::StrExchange(const QString &text, const QString &old, const QString &replacement) {
    const qsizetype found = indexOfAnyCase(text, old);
    // The length of old fits the original text, because folding keeps lengths. An empty old gives
    // -1, and the text stays as it is.
    return found < 0 ? text : QString(text).replace(found, old.size(), replacement);
}

QString Lib::ChangeStr(const QString &text, QChar from, QChar to) { return QString(text).replace(from, to); }

qsizetype indexOfAnyCase(const QString &text, const QString &part, qsizetype from) {
    return part.isEmpty() ? -1 : upperPlain(text).indexOf(upperPlain(part), from);
}

QString MyStrExchange(const QString &text, const QString &old, const QString &replacement) {
    const qsizetype lastExact = old.isEmpty() ? -1 : text.lastIndexOf(old);
    if (lastExact < 0)
        return text;
    const QString upperText = upperPlain(text), upperOld = upperPlain(old);
    QString result;
    qsizetype done = 0;
    // With "Ab ab AB", old "ab" and replacement "x", the last exact match is at 3. The places 0
    // and 3 are replaced, then done is 5 and the rest is kept: "x x AB". While done hasn't passed
    // lastExact a match is certain, so found is never -1.
    while (done <= lastExact) {
        const qsizetype found = upperText.indexOf(upperOld, done);
        result += QStringView(text).mid(done, found - done);
        result += replacement;
        done = found + old.size();
    }
    return result += QStringView(text).mid(done);
}

QString FillStrWithChar(const QString &text, QChar filler) { return QString(text.size(), filler); }

QString FillSpace(const QString &text, int length) {
    return text.leftJustified(std::max(length, 0), u' ', true);
}

QString FillLeftSpace(const QString &text, int length) {
    // Too long a text loses its end here as well, not its front: "abc" in 2 is "ab". A negative
    // length counts as 0.
    return text.rightJustified(std::max(length, 0), u' ', true);
}

QString DeleteLeftSpaces(const QString &text) {
    qsizetype blanks = 0;
    while (blanks < text.size() && text[blanks] == u' ')
        ++blanks;
    return text.mid(blanks);
}

QString DeleteLastBackslash(const QString &text) {
    qsizetype length = text.size();
    // Takes every backslash at the end, not just one; "C:\" becomes "C:".
    while (length > 0 && text[length - 1] == u'\\')
        --length;
    return text.left(length);
}

QString MemoTextToStr(const QString &text, bool replace, const QString &lineBreak) {
    if (!replace)
        return text;
    QString result;
    // A pair of "\r\n" gives one lineBreak, while a "\n" that stands alone vanishes and joins its
    // lines.
    for (const QChar c : text)
        if (c == u'\r')
            result += lineBreak;
        else if (c != u'\n')
            result += c;
    return result;
}

QString SetKoncowka_az(const QString &word, int count) { return count == 1 ? word : word + u'y'; }

QString SetKoncowka_e(const QString &word, int count) {
    const int lastDigit = count % 10;
    // The test for 1 looks at the whole number, so 21 ends like 5, in "i", while 22 ends in "e".
    const QChar ending = count == 1 ? u'ę' : lastDigit >= 2 && lastDigit <= 4 ? u'e' : u'i';
    // The limit keeps an empty word from being shortened below nothing.
    return word.chopped(std::min<qsizetype>(word.size(), 1)) + ending;
}

int MyPos(int from, const QString &part, const QString &text, bool nbsp) {
    if (part.isEmpty())
        return 0;
    // A start below 1 counts as 1, and Qt's -1 becomes 0 by the addition.
    const int found = int(text.indexOf(part, std::max(from, 1) - 1)) + 1;
    if (found > 0 || !nbsp || !part.contains(u' '))
        return found;
    // Passing false ends the recursion after one more try. All blanks are exchanged at once, so a
    // text that mixes both forms isn't found. The match is then longer than part, which matters to
    // callers that skip by its length.
    return MyPos(from, QString(part).replace(u" "_s, u"&nbsp;"_s), text, false);
}

int LastPos(const QString &part, const QString &text) {
    constexpr qsizetype longestGap = 8192;
    if (part.isEmpty())
        return 0;
    qsizetype found = text.indexOf(part), last = -1;
    while (found >= 0) {
        last = found;
        // Starting one character on finds overlapping matches too: "aa" in "aaa" gives 2. The next
        // match must lie wholly within the window; the first search has no such limit.
        const qsizetype next = QStringView(text).mid(last + 1, longestGap).indexOf(part);
        found = next < 0 ? -1 : last + 1 + next;
    }
    return int(last) + 1;
}

/*
 * Filters, replaces and inflects short texts, mostly in one step over QString. The character tests
 * double as predicates for one shared filter, and the line-break helpers call one another.
 * RemoveChar edits the text it is given; the other routines leave theirs alone and return a
 * result.
 */
#include "foundation/my_lib_text.h"

#include "platform/system/regional_formats.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

template <typename Keep>
QString filtered(const QString &text, Keep keep) {
    QString kept;
    std::ranges::copy_if(text, std::back_inserter(kept), keep);
    return kept;
}

// A negative count never passes, as % keeps its sign: -12 % 10 is -2. The teens do pass, so a
// caller that treats them differently has to exclude them itself.
bool hasFewForm(int count) { return count % 10 >= 2 && count % 10 <= 4; }

// chopped() needs a length that the text really has, so an empty word loses 0 characters and stays
// empty.
QString withoutLast(const QString &word) { return word.chopped(std::min<qsizetype>(word.size(), 1)); }

} // namespace

// Wider than 0 to 9: a superscript two passes as well, so digits found this way need not convert
// with toInt().
bool IsDigit(QChar c) { return c.isLetterOrNumber() && !c.isLetter(); }
bool IsNumberChar(QChar c) { return IsDigit(c) || c == u'-' || c == regionalFormats().decimalSeparator; }
bool HasLetters(const QString &text) {
    return std::ranges::any_of(text, [](QChar c) { return c.isLetter(); });
}
bool HasSpecialChars(const QString &text) { return text.contains(u','); }

QString OnlyDigits(const QString &text) { return filtered(text, IsDigit); }
QString OnlyNumber(const QString &text) {
    // Neither the place nor the number of the signs is checked: "1-2-3" comes back whole.
    const QString number = filtered(text, IsNumberChar);
    return number.isEmpty() ? u"0"_s : number;
}
QString RemoveNonAlphaNumeric(const QString &text) {
    return filtered(text, [](QChar c) { return c.isLetterOrNumber(); });
}
QString AlphaNumericOnly(const QString &text) {
    return filtered(text, [](QChar c) { return c.isLetterOrNumber() || c == u'_'; });
}

QChar WindowsToNoPolish(QChar c) {
    // The index found in one string reads the other, so a new letter goes into both at the same
    // place. "ż" stands at 8 and gives "z".
    static constexpr QStringView polish = u"ąćęłńóśźżĄĆĘŁŃÓŚŹŻ", plain = u"acelnoszzACELNOSZZ";
    const qsizetype letter = polish.indexOf(c);
    return letter < 0 ? c : plain[letter];
}
QString WindowsToNoPolishStr(const QString &text) {
    QString plain = text;
    std::ranges::transform(plain, plain.begin(), WindowsToNoPolish);
    return plain;
}

QString FillZero(const QString &text, int length) {
    // With true a longer text is cut at its end: "12345" to 3 gives "123", while "7" gives "007".
    return text.rightJustified(std::max(length, 0), u'0', true);
}
QString NbspString(int count) { return u"&nbsp;"_s.repeated(count); }
QString DeleteLeftZeroes(const QString &text) {
    // For nothing but zeros the search stops at the end, so "000" gives an empty text and not "0".
    const auto *first = std::ranges::find_if(text, [](QChar c) { return c != u'0'; });
    return text.sliced(first - text.begin());
}
QString StrLeft(const QString &text, int count) { return text.left(std::max(count, 0)); }
QString WithoutChar(const QString &text, QChar c) { return QString(text).remove(c); }
QString RemoveChar(QString &text, QChar c) { return text.remove(c); }
QString NoSpace(const QString &text) { return WithoutChar(text, u' '); }
int PosFrom(int from, const QString &part, const QString &text) { return MyPos(from, part, text, false); }

QString ReplaceCrLf(const QString &text, const QString &replacement) {
    return QString(text).replace(u"\r\n"_s, replacement);
}
QString RestoreCrLf(const QString &text, const QString &replacement) {
    // Replacing an empty text would put a line break around every character, so that case returns
    // the text unchanged.
    return replacement.isEmpty() ? text : QString(text).replace(replacement, u"\r\n"_s);
}
QString CrLfToSpace(const QString &text) { return MemoTextToStr(text, true, u" "_s); }
QString CrLfToBr(const QString &text) { return ReplaceCrLf(text, u"<br>"_s); }

QString NrDomuLokalu(const QString &house, const QString &flat) {
    return flat.isEmpty() ? house : house + u'/' + flat;
}

QString MyLib::BoolToStr(bool value) { return value ? u"Tak"_s : u"Nie"_s; }

bool StrToBool(const QString &text) {
    static constexpr QStringView yes[] = {u"tak", u"true", u"t", u"yes", u"y", u"1"};
    return std::ranges::find(yes, text.toLower()) != std::end(yes);
}

QString GetListValue(const QString &list, const QString &key) {
    qsizetype begin = 0;
    for (qsizetype end; (end = list.indexOf(u'|', begin)) >= 0; begin = end + 1) {
        const QStringView item = QStringView(list).sliced(begin, end - begin);
        const qsizetype equals = item.indexOf(u'=');
        // The first "=" divides, so "a=b=c|" gives "b=c" for "a". Case matters, an item without
        // "=" is skipped, and the first of two equal keys wins.
        if (equals >= 0 && item.first(equals) == key)
            return item.sliced(equals + 1).toString();
    }
    return {};
}

QString SetKoncowka_a(const QString &word, int count) {
    const QString stem = withoutLast(word);
    return count == 1 ? stem + u'ę' : hasFewForm(count) ? stem + u'y' : stem;
}
QString SetKoncowka_ta(const QString &word, int count) {
    const QString stem = withoutLast(word);
    return count == 1 ? stem + u'a' : hasFewForm(count) ? stem + u'y' : stem;
}
QString SetKoncowka_ow(const QString &word, int count) {
    if (count == 1)
        return word;
    // The range holds back 12 to 14, whose last digit alone would give "dokumenty"; 22 still takes
    // that form.
    return word + (hasFewForm(count) && !(count >= 10 && count <= 20) ? u"y"_s : u"ów"_s);
}

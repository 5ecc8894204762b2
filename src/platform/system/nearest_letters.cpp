#include "platform/system/nearest_letters.h"

#include "platform/system/code_page_1250.h"

#include <algorithm>
#include <optional>

namespace {

// Small letters that are no plain one with a mark, and signs. Those of other scripts are written as in the
// passports of the people who come to work here: Ukrainian ones for Cyrillic. Each letter is spelled alike at
// every place of a word, so that a search for a part of it finds the whole.
struct Spelling {
    char16_t letter;
    QStringView latin;
};
constexpr Spelling spellings[] = {
    {u'ı', u"i"},  {u'ø', u"o"},    {u'ħ', u"h"},  {u'ŧ', u"t"}, {u'ŋ', u"n"},  {u'æ', u"ae"}, {u'œ', u"oe"},
    {u'ð', u"d"},  {u'þ', u"th"},   {u'ə', u"e"},  {u'−', u"-"}, {u'‐', u"-"},  {u'⁄', u"/"},  {u'ʼ', u"'"},

    {u'а', u"a"},  {u'б', u"b"},    {u'в', u"v"},  {u'г', u"h"}, {u'ґ', u"g"},  {u'д', u"d"},  {u'е', u"e"},
    {u'є', u"ie"}, {u'ж', u"zh"},   {u'з', u"z"},  {u'и', u"y"}, {u'і', u"i"},  {u'ї', u"i"},  {u'й', u"i"},
    {u'к', u"k"},  {u'л', u"l"},    {u'м', u"m"},  {u'н', u"n"}, {u'о', u"o"},  {u'п', u"p"},  {u'р', u"r"},
    {u'с', u"s"},  {u'т', u"t"},    {u'у', u"u"},  {u'ф', u"f"}, {u'х', u"kh"}, {u'ц', u"ts"}, {u'ч', u"ch"},
    {u'ш', u"sh"}, {u'щ', u"shch"}, {u'ъ', u""},   {u'ы', u"y"}, {u'ь', u""},   {u'э', u"e"},  {u'ю', u"iu"},
    {u'я', u"ia"},

    {u'α', u"a"},  {u'β', u"v"},    {u'γ', u"g"},  {u'δ', u"d"}, {u'ε', u"e"},  {u'ζ', u"z"},  {u'η', u"i"},
    {u'θ', u"th"}, {u'ι', u"i"},    {u'κ', u"k"},  {u'λ', u"l"}, {u'μ', u"m"},  {u'ν', u"n"},  {u'ξ', u"x"},
    {u'ο', u"o"},  {u'π', u"p"},    {u'ρ', u"r"},  {u'σ', u"s"}, {u'ς', u"s"},  {u'τ', u"t"},  {u'υ', u"u"},
    {u'φ', u"f"},  {u'χ', u"ch"},   {u'ψ', u"ps"}, {u'ω', u"o"},
};

bool fits(QChar letter) { return fitsCodePage1250(QStringView(&letter, 1)); }

// Nothing when code page 1250 has no letters for it.
std::optional<QString> spelled(QChar letter) {
    if (fits(letter))
        return letter;
    if (letter.isMark() || letter.category() == QChar::Other_Format) // not seen by itself
        return QString();
    const auto found = std::ranges::find(spellings, letter.toLower().unicode(), &Spelling::letter);
    if (found != std::end(spellings)) {
        QString latin = found->latin.toString();
        if (letter.isUpper() && !latin.isEmpty())
            latin[0] = latin[0].toUpper();
        return latin;
    }
    const QString parts = letter.decomposition();
    if (parts.isEmpty())
        return {};
    QString latin;
    for (const QChar part : parts) {
        const std::optional<QString> next = spelled(part);
        if (!next)
            return {};
        latin += *next;
    }
    return latin;
}

QString withNearestLetters(const QString &text, std::optional<QChar> forOthers) {
    if (fitsCodePage1250(text))
        return text;
    const QString composed = text.normalized(QString::NormalizationForm_C);
    const auto isUpper = [&](qsizetype at) {
        return at >= 0 && at < composed.size() && composed[at].isUpper();
    };
    QString fitted;
    for (qsizetype at = 0; at < composed.size(); ++at) {
        const QChar letter = composed[at], before = at > 0 ? composed[at - 1] : u' ';
        QString latin = spelled(letter).value_or(forOthers.value_or(letter));
        if (isUpper(at) && (isUpper(at - 1) || isUpper(at + 1))) // "ШЕВЧЕНКО"
            latin = latin.toUpper();
        if (before.isDigit() && latin.contains(u'/') && !fits(letter)) // "2½"
            fitted += u' ';
        fitted += latin;
    }
    return fitted;
}

} // namespace

QString nearestLetters(const QString &text) { return withNearestLetters(text, {}); }

QString nearestInCodePage1250(const QString &text) { return withNearestLetters(text, u'?'); }

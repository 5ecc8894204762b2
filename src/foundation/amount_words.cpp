/*
 * Turns an amount kept in ten-thousandths into Polish words, either as a short name for each digit
 * or as full numerals. CurrToWords takes the sign off, picks the form from the mode bits and puts
 * "minus" back in front. The full form rounds to grosze, splits the złote into groups of three
 * digits and gives each group a numeral and a matching noun form. Its table entries end with a
 * blank unless they are empty, so pieces can simply be joined.
 */
#include "foundation/amount_words.h"

#include "platform/system/exception.h"
#include "platform/system/format_number.h"

using namespace Qt::StringLiterals;

namespace {

constexpr const char16_t *hundreds[] = {u"",           u"sto ",        u"dwieście ", u"trzysta ",
                                        u"czterysta ", u"pięćset ",    u"sześćset ", u"siedemset ",
                                        u"osiemset ",  u"dziewięćset "};
constexpr const char16_t *tens[] = {u"",
                                    u"dziesięć ",
                                    u"dwadzieścia ",
                                    u"trzydzieści ",
                                    u"czterdzieści ",
                                    u"pięćdziesiąt ",
                                    u"sześćdziesiąt ",
                                    u"siedemdziesiąt ",
                                    u"osiemdziesiąt ",
                                    u"dziewięćdziesiąt "};
constexpr const char16_t *teens[] = {u"dziesięć ",    u"jedenaście ",    u"dwanaście ",  u"trzynaście ",
                                     u"czternaście ", u"piętnaście ",    u"szesnaście ", u"siedemnaście ",
                                     u"osiemnaście ", u"dziewiętnaście "};
constexpr const char16_t *units[] = {u"",      u"jeden ", u"dwa ",    u"trzy ",  u"cztery ",
                                     u"pięć ", u"sześć ", u"siedem ", u"osiem ", u"dziewięć "};
constexpr const char16_t *digitShorts[] = {u"*zer", u"*jed", u"*dwa", u"*trz", u"*czt",
                                           u"*pię", u"*sze", u"*sie", u"*osi", u"*dzi"};

// A noun after 1, after 2 to 4, after the rest.
struct Noun {
    const char16_t *one, *few, *many;
};
constexpr Noun billions = {u"miliard ", u"miliardy ", u"miliardów "};
constexpr Noun millions = {u"milion ", u"miliony ", u"milionów "};
constexpr Noun thousands = {u"tysiąc ", u"tysiące ", u"tysięcy "};
constexpr Noun zlote = {u"złoty ", u"złote ", u"złotych "};
constexpr Noun grosze = {u"grosz ", u"grosze ", u"groszy "};

// The last two digits pick the form: 22 gives "złote", 12 is a teen and gives "złotych", and so
// does 21, because the singular is for exactly 1.
QString counted(qint64 count, const Noun &noun) {
    if (count == 1)
        return QString::fromUtf16(noun.one);
    const int unit = count % 10;
    const bool teen = count / 10 % 10 == 1;
    return QString::fromUtf16(unit >= 2 && unit <= 4 && !teen ? noun.few : noun.many);
}

// A number below 1000; nothing for 0.
QString words(int number) {
    // The tables are indexed without a check, so the number has to lie between 0 and 999.
    QString text = QString::fromUtf16(hundreds[number / 100]);
    const int ten = number / 10 % 10, unit = number % 10;
    // 10 to 19 are single words: 115 takes "sto " and teens[5], and no unit follows.
    if (ten == 1)
        return text + QString::fromUtf16(teens[unit]);
    return text + QString::fromUtf16(tens[ten]) + QString::fromUtf16(units[unit]);
}

// An empty group drops its noun too: 1,000,005 has no thousands and must not say "tysięcy".
QString wordsWith(int number, const Noun &noun) {
    return number == 0 ? QString() : words(number) + counted(number, noun);
}

QString inFull(qint64 totalGrosze, bool withCurrency) {
    if (totalGrosze == 0)
        return withCurrency ? u"zero złotych"_s : u"zero"_s;
    const qint64 whole = totalGrosze / 100;
    const int rest = int(totalGrosze % 100);
    QString text = wordsWith(int(whole / 1'000'000'000), billions) +
                   wordsWith(int(whole / 1'000'000 % 1000), millions) +
                   wordsWith(int(whole / 1000 % 1000), thousands) + words(int(whole % 1000));
    // This form ends in the fraction, so there is no trailing blank to cut: 0.05 gives just
    // "05/100".
    if (!withCurrency)
        return text + u"%1/100"_s.arg(rest, 2, 10, QChar(u'0'));
    if (whole > 0)
        text += counted(whole, zlote);
    text += wordsWith(rest, grosze);
    // The total isn't 0 here, so the text ends in a noun with its blank.
    return text.chopped(1);
}

// Cut to whole grosze, not rounded, and without a leading zero: "*jed*5/100" for 1.0599.
QString digitByDigit(quint64 tenThousandths) {
    QString text;
    for (const QChar digit : QString::number(tenThousandths / Money::scale))
        text += QString::fromUtf16(digitShorts[digit.digitValue()]);
    return text + u"*%1/100"_s.arg(tenThousandths / 100 % 100);
}

} // namespace

QString CurrToWords(quint8 mode, Money amount) {
    const qint64 count = amount.tenThousandths();
    // Negated as unsigned, since the lowest qint64 has no positive counterpart.
    const quint64 magnitude = count < 0 ? 0 - quint64(count) : quint64(count);
    QString text;
    if (count != 0 && !(mode & amountInFull)) {
        text = digitByDigit(magnitude);
    } else {
        // Rounded before anything is taken from it, so that 1.995 is two złote in every word.
        const qint64 totalGrosze = qint64((magnitude + 50) / 100);
        // 10^14 grosze are 10^12 złote; below that the number of billions stays under 1000, as
        // words needs.
        if (totalGrosze >= 100'000'000'000'000)
            throw Exception(u"Nie można określić słownej reprezentacji liczby: "_s + currToStr(amount) +
                            u"\r\nPodana liczba jest za duża lub zawiera niedozwolone znaki"_s);
        text = inFull(totalGrosze, mode & amountWithCurrency);
        // -0.0049 rounds to 0 and returns here, so that no "minus zero" comes out.
        if (totalGrosze == 0)
            return text;
    }
    return count < 0 ? u"minus "_s + text : text;
}

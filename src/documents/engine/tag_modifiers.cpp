/*
 * Changes a tag's value by the modifier that stands directly behind it in the template, and
 * converts between texts and amounts. modifiedTag picks the modifier and reports how many
 * characters it takes up, so that the caller can replace them along with the tag; sums run over
 * the values that a loop has gathered.
 */
#include "documents/engine/tag_modifiers.h"

#include "documents/engine/html.h"
#include "foundation/amount_words.h"
#include "platform/system/format_date.h"
#include "platform/system/format_number.h"

using namespace Qt::StringLiterals;

namespace {

QString withoutMarkup(const QString &text) {
    QString result;
    bool inside = false;
    // Text after an unclosed bracket is dropped, and so is a lone closing one.
    for (const QChar c : text) {
        if (c == u'<')
            inside = true;
        else if (c == u'>')
            inside = false;
        else if (!inside)
            result += c;
    }
    return result;
}

TagText capitals(const TagText &value) {
    // toUpper on markup would change the names of tags and entities too.
    return value.isMarkup ? TagText::markup(capitalsInMarkup(value.text)) : value.text.toUpper();
}

TagText absolute(const TagText &value) {
    const auto amount = readAmount(value.text);
    // The sign goes, but the amount is also written anew with two decimals; what is no amount
    // comes back unchanged.
    return amount ? TagText(currencyText(*amount < Money() ? -*amount : *amount)) : value;
}

TagText character(QStringView number, const QString &text) {
    // Places count from 1: for "ABC", $Znak[2] gives "B", while 0, 4 or a word gives a hard space,
    // as markup so that it isn't escaped.
    const int place = number.toInt(); // 0 for what is no number
    return place >= 1 && place <= text.size() ? TagText(QString(text[place - 1]))
                                              : TagText::markup(u"&nbsp;"_s);
}

} // namespace

std::optional<Money> readAmount(QString text) {
    text.remove(regionalFormats().thousandSeparator);
    return readCurrency(text);
}

QString currencyText(Money amount) { return formatAmount(amount, 2); }
QString dateText(TDateTime date) { return date == 0 ? QString() : dateToStr(date); }

QString AmountInWords(QString text) {
    const auto amount = readAmount(withoutMarkup(text.remove(u" zł"_s)));
    return amount ? CurrToWords(amountWithCurrency | amountInFull, *amount) : QString();
}

Money SumLoopValues(const std::vector<TagText> &values) {
    Money sum;
    for (const TagText &value : values)
        sum += readAmount(value.text).value_or(Money());
    return sum;
}

ModifiedTag modifiedTag(QStringView behind, const TagText &value, const std::vector<TagText> &loopValues) {
    const auto sum = [&] { return currencyText(SumLoopValues(loopValues)); };
    // A longer one before the one that it begins with.
    static constexpr QStringView sumInWords = u"$Suma$Słownie", inWords = u"$Słownie",
                                 inCapitals = u"$Dużymi", withoutSign = u"$Abs", sumOfLoop = u"$Suma",
                                 letter = u"$Znak[";
    if (behind.startsWith(sumInWords))
        return {AmountInWords(sum()), sumInWords.size()};
    if (behind.startsWith(inWords))
        return {AmountInWords(value.text), inWords.size()};
    if (behind.startsWith(inCapitals))
        return {capitals(value), inCapitals.size()};
    if (behind.startsWith(withoutSign))
        return {absolute(value), withoutSign.size()};
    if (behind.startsWith(sumOfLoop))
        return {sum(), sumOfLoop.size()};
    // "$Znak[12]" has its closing bracket at 8: the two characters from 6 are the number, and nine
    // belong to the modifier. Without that bracket the text stays in the line, with length 0.
    if (const qsizetype end = behind.indexOf(u']'); behind.startsWith(letter) && end >= 0)
        return {character(behind.sliced(letter.size(), end - letter.size()), value.text), end + 1};
    return {value, 0};
}

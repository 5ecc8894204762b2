/*
 * Turns amounts, texts and dates into the content of table cells, and puts a blank or a row of
 * dots where there is no value. Amounts are tested for 0 directly. Dates and amounts in words are
 * tested as texts, by comparing them with what 0 gives in the same format.
 */
#include "documents/trips/trip_cells.h"

#include "documents/engine/html.h"
#include "documents/engine/tag_modifiers.h"
#include "foundation/amount_words.h"
#include "platform/system/format_date.h"
#include "platform/system/format_number.h"

using namespace Qt::StringLiterals;

namespace {

// Room for a number, for an amount or a date, and for an amount in words.
enum DotsFor { dotsForNumber = 4, dotsForAmount = 8, dotsForWords = 16 };

// Returned as markup, so that the entities are not escaped. Dots are one more than the width: 4
// gives five dots.
TagText empty(WhenEmpty mode, DotsFor width) {
    return TagText::markup(mode == blankCell ? u"&nbsp;"_s : u".&nbsp"_s.repeated(width) + u'.');
}

} // namespace

TagText FormatKwotaCell(Money Amount, WhenEmpty Mode) {
    return Amount == Money() ? empty(Mode, dotsForAmount) : currencyText(Amount);
}

TagText FormatCurrCell(Money Amount, WhenEmpty Mode) {
    return Amount == Money() ? empty(Mode, dotsForAmount) : currToStr(Amount);
}

TagText FormatTextCell(const QString &Text, WhenEmpty Mode) {
    if (Text.isEmpty() || (Mode == dottedCell && Text == u"0"))
        return empty(Mode, dotsForNumber);
    if (Text == dateToStr(0))
        return empty(Mode, dotsForAmount);
    // Works only while wordsCell passes the same first argument, 0, to CurrToWords; in another
    // style the words for zero would not match.
    if (Text == CurrToWords(0, {}))
        return empty(Mode, dotsForWords);
    return Text;
}

TagText dateCell(TDateTime date) { return FormatTextCell(dateToStr(date)); }

TagText wordsCell(Money amount, WhenEmpty mode) { return FormatTextCell(CurrToWords(0, amount), mode); }

TagText indentedLines(const QString &text) {
    // Escapes first and indents after, or the added spaces would be escaped as well.
    return TagText::markup(html(text).replace(u"<br>"_s, u"<BR>&nbsp;&nbsp;&nbsp;&nbsp;"_s));
}

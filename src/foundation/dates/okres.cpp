/*
 * Reads, writes and calculates with periods of years, months and days. As months differ in length,
 * each calculation picks its own measure of a month: the mean one when adding, 31 days when
 * multiplying or comparing. Only reading reports errors to the user; IncOkres drops an impossible
 * result silently.
 */
#include "foundation/dates/okres.h"

#include "foundation/messages.h"
#include "platform/system/format_text.h"

#include <cmath>
#include <limits>

using namespace Qt::StringLiterals;

namespace {

// Takes the number in front of a letter, and both out of the text. Nothing for what is no number.
std::optional<int> takeNumber(QString &text, QChar letter) {
    // Without the letter the part counts as 0 and the text stays whole. From "5M2L" the years
    // would be "5M2", which is no number, so a wrong order is noticed.
    const qsizetype end = text.indexOf(letter);
    const QString number = text.left(end < 0 ? 0 : end);
    text.remove(0, end + 1);
    bool ok = true;
    const int value = number.isEmpty() ? 0 : number.toInt(&ok);
    return ok ? std::optional(value) : std::nullopt;
}

// Division cuts towards zero, so -14 months become -1 year and -2 months. IncOkres settles the
// negative rest at its end.
void carryMonths(int &years, int &months) {
    years += months / 12;
    months %= 12;
}

// The check of the length is needed for "W", which has no places 3 and 6.
void blankZero(QString &text, qsizetype at) {
    if (text.size() > at && text[at] == u'0')
        text[at] = u' ';
}

} // namespace

TOkres StringToOkres(const QString &text) {
    const QString upper = text.toUpper();
    if (upper.contains(u'W'))
        return {.Year = TOkres::endless};
    QString rest;
    for (const QChar c : upper)
        if ((c >= u'0' && c <= u'9') || c == u'L' || c == u'M' || c == u'D')
            rest += c;
    // Must run in this order, as each call removes its part from rest: "2L5M10D" leaves "5M10D",
    // then "10D".
    const std::optional<int> years = takeNumber(rest, u'L'), months = takeNumber(rest, u'M'),
                             days = takeNumber(rest, u'D');
    if (!years || !months || !days || *months > 11 || *days > 30)
        ErrorMsg(u"Nieprawidłowy okres: "_s + text);
    return {quint16(years.value_or(0)), quint8(months.value_or(0)), quint8(days.value_or(0))};
}

// 2 years and 10 days give "02L00M10D" in full and " 2L 0M10D" for display. An empty period gives
// an empty text in both.
QString OkresToString(TOkres period, bool full) {
    if (period.isEmpty())
        return {};
    QString text;
    if (period.Year == TOkres::endless)
        text = u"W"_s;
    else if (period.Year > 0)
        text = formatText(u"%2.2dL%2.2dM%2.2dD"_s, {period.Year, period.Month, period.Day});
    else if (period.Month > 0)
        text = formatText(u"   %2.2dM%2.2dD"_s, {period.Month, period.Day});
    else
        text = formatText(u"      %2.2dD"_s, {period.Day});
    if (full)
        return text;
    for (const QString &zero : {u"00L"_s, u"00M"_s, u"00D"_s})
        if (const qsizetype at = text.indexOf(zero); at >= 0)
            text[at] = u' ';
    // By place, not by number: from 100 years on, the places hold something else.
    for (const qsizetype place : {0, 3, 6})
        blankZero(text, place);
    return text;
}

void IncOkres(TOkres &period, TOkres other, int sign) {
    if (period.isEmpty() && sign < 0)
        return;
    int years = period.Year + sign * other.Year;
    int months = period.Month + sign * other.Month;
    int days = period.Day + sign * other.Day;
    carryMonths(years, months);
    // 20 and 15 days make 35, which is 1 mean month; 30 days are taken off and 5 stay.
    const int wholeMonths = int(days / _SredniaIloscDniWMiesiacu);
    months += wholeMonths;
    carryMonths(years, months);
    days -= int(std::nearbyint(wholeMonths * _SredniaIloscDniWMiesiacu));
    // Days borrow before months, as that may push the months below zero. 1 year, 2 months, 5 days
    // less 3 months, 10 days stands at 1, -1, -5 and ends as 10 months, 25 days.
    if (days < 0) {
        days += 30;
        --months;
    }
    if (months < 0) {
        months += 12;
        --years;
    }
    if (years < 0 || years > std::numeric_limits<quint16>::max())
        return;
    period = {quint16(years), quint8(months), quint8(days)};
}

TOkres MultiplyOkres(TOkres period, double factor) {
    // A year is 12 months of 31 days here, 372, so a factor of 1 changes nothing. Half a year's
    // worth, 186, gives exactly 6 months.
    const int days = int(std::nearbyint((period.Year * 372 + period.Month * 31 + period.Day) * factor));
    const int months = days / 31;
    return {quint16(months / 12), quint8(months % 12), quint8(days % 31)};
}

int MaxOkres(TOkres period1, TOkres period2) {
    const auto days = [](TOkres period) { return period.Year * 366 + period.Month * 31 + period.Day; };
    return days(period2) > days(period1) ? 2 : 1;
}

// Days first: 30 January and 1 month and 1 day is the end of February, not the first of March.
TDateTime DodajOkresDoDaty(TOkres period, bool maxToZero, TDateTime date) {
    if (period.Year == TOkres::endless)
        return maxToZero ? 0 : encodeDate(3000, 1, 1);
    // Years come last: 30 January 2023 and 1 year, 1 month passes 28 February 2023 and ends on 28
    // February 2024, not on the 29th.
    return addMonths(addMonths(date + period.Day, period.Month), period.Year * 12);
}

#include "platform/system/format_date.h"

#include "platform/system/exception.h"

#include <QStringList>

#include <algorithm>
#include <array>

using namespace Qt::StringLiterals;

namespace {

QString padded(int number, qsizetype digits) { return QString::number(number).rightJustified(digits, u'0'); }

std::array<QChar, 3> orderOf(const QString &shortDate) {
    std::array<QChar, 3> order{};
    qsizetype found = 0;
    for (QChar c : shortDate.toLower())
        if (u"dmy"_s.contains(c) && std::ranges::find(order, c) == order.end() && found < 3)
            order[found++] = c;
    return order;
}

int fullYear(int year) {
    const int first = decodeDate(today()).year - 50;
    const int candidate = first / 100 * 100 + year;
    return candidate < first ? candidate + 100 : candidate;
}

// The numbers between the separators; empty when anything else is in the text.
QList<int> numbersIn(QStringView text, QStringView separators) {
    QList<int> numbers;
    bool inNumber = false;
    for (QChar c : text) {
        if (c >= u'0' && c <= u'9') {
            if (!inNumber)
                numbers << 0;
            inNumber = true;
            numbers.last() = std::min(numbers.last() * 10 + (c.unicode() - u'0'), 99'999);
        } else if (separators.contains(c) && inNumber) {
            inNumber = false;
        } else {
            return {};
        }
    }
    return inNumber ? numbers : QList<int>();
}

TDateTime orThrow(std::optional<TDateTime> moment, QStringView text, const QString &kind,
                  const QString &pattern) {
    if (!moment)
        throw Exception(u"'%1' is not a valid %2 (%3)"_s.arg(text, kind, pattern));
    return *moment;
}

} // namespace

QString formatDateTime(QStringView pattern, TDateTime moment, const RegionalFormats &formats) {
    const DateParts date = decodeDate(moment);
    const TimeParts time = decodeTime(moment);
    QString text;
    bool afterHour = false;
    for (qsizetype at = 0; at < pattern.size();) {
        const QChar letter = pattern[at].toLower();
        qsizetype end = at + 1;
        if (letter == u'\'' || letter == u'"') {
            end = pattern.indexOf(letter, at + 1);
            end = end < 0 ? pattern.size() : end;
            text += pattern.sliced(at + 1, end - at - 1);
            at = end + 1;
            continue;
        }
        while (end < pattern.size() && pattern[end].toLower() == letter)
            ++end;
        const qsizetype count = end - at;
        if (letter == u'd')
            text += padded(date.day, count);
        else if (letter == u'm')
            text += padded(afterHour ? time.minute : date.month, count);
        else if (letter == u'y')
            text += count > 2 ? padded(date.year, 4) : padded(date.year % 100, 2);
        else if (letter == u'h')
            text += padded(time.hour, count);
        else if (letter == u'n')
            text += padded(time.minute, count);
        else if (letter == u's')
            text += padded(time.second, count);
        else if (letter == u'/' || letter == u':')
            text += QString(count, letter == u'/' ? formats.dateSeparator : formats.timeSeparator);
        else
            text += pattern.sliced(at, count);
        if (letter.isLetter())
            afterHour = letter == u'h';
        at = end;
    }
    return text;
}

QString dateToStr(TDateTime date, const RegionalFormats &formats) {
    return formatDateTime(formats.shortDate, date, formats);
}

QString timeToStr(TDateTime time, const RegionalFormats &formats) {
    return formatDateTime(formats.longTime, time, formats);
}

QString dateTimeToStr(TDateTime moment, const RegionalFormats &formats) {
    const QString date = dateToStr(moment, formats);
    return timeOf(moment) == 0 ? date : date + u' ' + timeToStr(moment, formats);
}

std::optional<TDateTime> readDate(QStringView text, const RegionalFormats &formats) {
    const QList<int> numbers = numbersIn(text.trimmed(), u".-/"_s + formats.dateSeparator);
    if (numbers.size() != 3)
        return {};
    const auto order = orderOf(formats.shortDate);
    const auto part = [&](QChar letter) {
        const auto place = std::ranges::find(order, letter) - order.begin();
        return place < 3 ? numbers[place] : 0;
    };
    const int year = part(u'y');
    const QDate date(year < 100 ? fullYear(year) : year, part(u'm'), part(u'd'));
    return date.isValid() && date.year() <= 9999 ? std::optional(fromQDate(date)) : std::nullopt;
}

std::optional<TDateTime> readTime(QStringView text, const RegionalFormats &formats) {
    QList<int> numbers = numbersIn(text.trimmed(), QStringView(&formats.timeSeparator, 1));
    if (numbers.size() != 2 && numbers.size() != 3)
        return {};
    numbers << 0;
    if (!QTime::isValid(numbers[0], numbers[1], numbers[2]))
        return {};
    return encodeTime(numbers[0], numbers[1], numbers[2]);
}

std::optional<TDateTime> readDateTime(QStringView text, const RegionalFormats &formats) {
    const QStringView trimmed = text.trimmed();
    const qsizetype blank = trimmed.indexOf(u' ');
    if (blank < 0)
        return trimmed.contains(formats.timeSeparator) ? readTime(trimmed, formats)
                                                       : readDate(trimmed, formats);
    const auto date = readDate(trimmed.first(blank), formats);
    const auto time = readTime(trimmed.sliced(blank), formats);
    return date && time ? std::optional(joinDateTime(*date, *time)) : std::nullopt;
}

TDateTime strToDate(QStringView text, const RegionalFormats &formats) {
    return orThrow(readDate(text, formats), text, u"date"_s, formats.shortDate);
}

TDateTime strToTime(QStringView text, const RegionalFormats &formats) {
    return orThrow(readTime(text, formats), text, u"time"_s, formats.longTime);
}

TDateTime strToDateTime(QStringView text, const RegionalFormats &formats) {
    return orThrow(readDateTime(text, formats), text, u"date and time"_s,
                   formats.shortDate + u", "_s + formats.longTime);
}

QString monthName(int month) {
    static const QStringList names = {u"styczeń"_s,  u"luty"_s,        u"marzec"_s,   u"kwiecień"_s,
                                      u"maj"_s,      u"czerwiec"_s,    u"lipiec"_s,   u"sierpień"_s,
                                      u"wrzesień"_s, u"październik"_s, u"listopad"_s, u"grudzień"_s};
    return names.value(month - 1);
}

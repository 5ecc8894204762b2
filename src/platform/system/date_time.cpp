/*
 * Converts between a day count held as a double and calendar parts, QDate and whole server ticks.
 * The whole part of the double is the day, and the size of the fraction is the time of day, even
 * before day 0: -1.25 is 06:00 on day -1, not 18:00 on the day before it. split() and joined()
 * carry this rule for most functions here. Ticks instead run evenly forward in time, so their
 * conversions have to translate.
 */
#include "platform/system/date_time.h"

#include "platform/system/exception.h"

#include <QDateTime>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>

namespace {

constexpr qint64 julianDayOfZero = 2415019; // 30 December 1899
constexpr qint64 millisecondsPerDay = 86'400'000;
constexpr qint64 serverZero = 2; // 1 January 1900
constexpr double mostDays = 1e9; // far beyond the year 9999, and its ticks still fit 64 bits

// Whole milliseconds since day 0 began, so that 23:59:59.9999 counts as the next day's start everywhere
// alike.
struct Split {
    qint64 day, milliseconds;
};

Split split(TDateTime moment) {
    const double whole = std::trunc(moment);
    Split parts{qint64(whole), std::llround(std::abs(moment - whole) * millisecondsPerDay)};
    // Rounding can reach a full day, which no clock time can show, so it moves on to midnight of
    // the next day.
    if (parts.milliseconds == millisecondsPerDay)
        parts = {parts.day + 1, 0};
    return parts;
}

// Below zero the fraction is subtracted, so day -1 and 0.25 give -1.25.
TDateTime joined(qint64 day, double timeFraction) {
    return day < 0 ? day - timeFraction : day + timeFraction;
}

// Payroll takes dates apart hundreds of times for a position. QDate finds year, month and day one by one.
constexpr qint64 dayCount(int year, int month, int day) {
    using namespace std::chrono;
    constexpr sys_days dayZero = std::chrono::year(1899) / 12 / 30;
    return (sys_days(std::chrono::year(year) / month / day) - dayZero).count();
}

bool isUsualMonth(int year, int month) { return year >= 1 && year <= 9999 && month >= 1 && month <= 12; }

} // namespace

TDateTime encodeDate(int year, int month, int day) {
    // The month is tested first, so that daysInMonth() is asked about real months only.
    if (!isUsualMonth(year, month) || day < 1 || day > daysInMonth(year, month))
        throw Exception(QStringLiteral("Invalid argument to date encode"));
    return double(dayCount(year, month, day));
}

TDateTime encodeTime(int hour, int minute, int second, int millisecond) {
    if (!QTime::isValid(hour, minute, second, millisecond))
        throw Exception(QStringLiteral("Invalid argument to time encode"));
    // The time as a share of the day: 18:00 is 64,800,000 of 86,400,000 milliseconds, or 0.75.
    return double(((hour * 60 + minute) * 60 + second) * qint64(1000) + millisecond) / millisecondsPerDay;
}

DateParts decodeDate(TDateTime moment) {
    const qint64 day = split(moment).day;
    if (day < dayCount(1, 1, 1) || day > dayCount(9999, 12, 31)) {
        const QDate date = toQDate(moment);
        return {date.year(), date.month(), date.day()};
    }
    // std::chrono counts days from 1970, so that date's own day number is taken off first. Days
    // outside the years 1 to 9999 have gone to QDate above.
    const std::chrono::year_month_day date(
        std::chrono::sys_days(std::chrono::days(day - dayCount(1970, 1, 1))));
    return {int(date.year()), int(unsigned(date.month())), int(unsigned(date.day()))};
}

TimeParts decodeTime(TDateTime moment) {
    // Fits an int and stays below a full day thanks to split(), so the hour is at most 23.
    int rest = int(split(moment).milliseconds);
    TimeParts time;
    time.millisecond = rest % 1000;
    rest /= 1000;
    time.second = rest % 60;
    rest /= 60;
    time.minute = rest % 60;
    time.hour = rest / 60;
    return time;
}

TDateTime dateOf(TDateTime moment) { return std::trunc(moment); }
TDateTime timeOf(TDateTime moment) { return std::abs(moment - std::trunc(moment)); }
TDateTime joinDateTime(TDateTime date, TDateTime time) { return joined(qint64(dateOf(date)), timeOf(time)); }

// QDateTime would have the system look for another time zone each time, and every row that is written asks.
TDateTime now() {
    using namespace std::chrono;
    const auto moment = time_point_cast<milliseconds>(system_clock::now());
    const std::time_t second = system_clock::to_time_t(floor<seconds>(moment));
    std::tm local{};
    localtime_r(&second, &local);
    // tm counts years from 1900 and months from 0. A leap second may come as 60, which
    // encodeTime() would refuse, so it is held at 59.
    return encodeDate(local.tm_year + 1900, local.tm_mon + 1, local.tm_mday) +
           encodeTime(local.tm_hour, local.tm_min, std::min(local.tm_sec, 59),
                      int((moment.time_since_epoch() % seconds(1)).count()));
}

TDateTime today() { return dateOf(now()); }

TDateTime addMonths(TDateTime moment, int months) {
    // QDate shortens the day where the month is too short: 31 January plus one month is the last
    // day of February. The time is put back afterwards.
    return joinDateTime(fromQDate(toQDate(moment).addMonths(months)), timeOf(moment));
}

int daysInMonth(int year, int month) {
    // QDate answers 0 for a month that doesn't exist, such as 13.
    if (!isUsualMonth(year, month))
        return QDate(year, month, 1).daysInMonth();
    return int(unsigned((std::chrono::year(year) / month / std::chrono::last).day()));
}
// QDate counts Monday as 1 and Sunday as 7; here Sunday becomes 1 and Saturday 7.
int dayOfWeek(TDateTime moment) { return toQDate(moment).dayOfWeek() % 7 + 1; }

QDate toQDate(TDateTime moment) { return QDate::fromJulianDay(julianDayOfZero + split(moment).day); }
TDateTime fromQDate(QDate date) { return double(date.toJulianDay() - julianDayOfZero); }

qint64 toServerTicks(TDateTime moment) {
    // Written as a negation so that NaN, for which every comparison is false, is refused too.
    if (!(std::abs(moment) < mostDays))
        throw Exception(QStringLiteral("Invalid date and time"));
    const double whole = std::trunc(moment);
    const qint64 ticks = std::llround(std::abs(moment - whole) * serverTicksPerDay);
    // The time is added for negative days as well: -1.25 becomes three days before the server's
    // zero plus a quarter day.
    return (qint64(whole) - serverZero) * serverTicksPerDay + ticks;
}

TDateTime fromServerTicks(qint64 ticks) {
    qint64 day = ticks / serverTicksPerDay, rest = ticks % serverTicksPerDay;
    // Division rounds towards zero, so a negative rest borrows a day. A quarter day before the
    // server's zero becomes day -1 with three quarters, which gives 1.75.
    if (rest < 0) {
        --day;
        rest += serverTicksPerDay;
    }
    return joined(day + serverZero, double(rest) / serverTicksPerDay);
}

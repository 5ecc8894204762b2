/*
 * Gives the database the server's date functions. Moments come and go as ticks, an integer that
 * grows with time; the calendar work is done on QDate and the rest by arithmetic. Functions that
 * take a date part look its word up first and then follow one of two ways: years, quarters and
 * months have no fixed length and are counted in months, the other units in milliseconds.
 * addDateFunctions() is the way in, and the functions that depend on the session read its settings
 * at the time of the call.
 */
#include "platform/sqlserver/functions/function_bodies.h"
#include "platform/sqlserver/functions/moment_text.h"
#include "platform/sqlserver/functions/ticks.h"
#include "platform/sqlserver/store/store.h"

#include <QDateTime>

#include <algorithm>
#include <utility>

using namespace Qt::StringLiterals;

namespace sqlserver {

namespace {

enum class Unit {
    Year,
    Quarter,
    Month,
    DayOfYear,
    Day,
    Week,
    IsoWeek,
    Weekday,
    Hour,
    Minute,
    Second,
    Millisecond
};

// Several words stand for one unit, and letter case doesn't count. "m" and "mm" are months;
// minutes are "mi" and "n".
constexpr std::pair<QByteArrayView, Unit> unitNames[] = {
    {"day", Unit::Day},
    {"dd", Unit::Day},
    {"d", Unit::Day},
    {"month", Unit::Month},
    {"mm", Unit::Month},
    {"m", Unit::Month},
    {"year", Unit::Year},
    {"yyyy", Unit::Year},
    {"yy", Unit::Year},
    {"hour", Unit::Hour},
    {"hh", Unit::Hour},
    {"minute", Unit::Minute},
    {"mi", Unit::Minute},
    {"n", Unit::Minute},
    {"second", Unit::Second},
    {"ss", Unit::Second},
    {"s", Unit::Second},
    {"millisecond", Unit::Millisecond},
    {"ms", Unit::Millisecond},
    {"quarter", Unit::Quarter},
    {"qq", Unit::Quarter},
    {"q", Unit::Quarter},
    {"week", Unit::Week},
    {"wk", Unit::Week},
    {"ww", Unit::Week},
    {"weekday", Unit::Weekday},
    {"dw", Unit::Weekday},
    {"w", Unit::Weekday},
    {"dayofyear", Unit::DayOfYear},
    {"dy", Unit::DayOfYear},
    {"y", Unit::DayOfYear},
    {"iso_week", Unit::IsoWeek},
    {"isowk", Unit::IsoWeek},
    {"isoww", Unit::IsoWeek},
};

// The date part is argument 0 in the functions that call this. The function's name serves only the
// error message.
Unit unitOf(const FunctionCall &call, QStringView function) {
    const QByteArrayView word = call.bytes(0);
    for (const auto &[name, unit] : unitNames)
        if (word.compare(name, Qt::CaseInsensitive) == 0)
            return unit;
    fail(Error::UnknownDatePart, {call.text(0), function.toString()});
}

// 0 for the units that are a fixed time.
int monthsIn(Unit unit) {
    return unit == Unit::Year ? 12 : unit == Unit::Quarter ? 3 : unit == Unit::Month ? 1 : 0;
}

// Day, day of year and weekday all count as one day. Years, quarters and months would end up there
// too, so callers have to ask monthsIn() first.
qint64 millisecondsIn(Unit unit) {
    constexpr qint64 day = 86'400'000;
    switch (unit) {
    case Unit::Millisecond:
        return 1;
    case Unit::Second:
        return 1000;
    case Unit::Minute:
        return 60'000;
    case Unit::Hour:
        return 3'600'000;
    case Unit::Week:
    case Unit::IsoWeek:
        return 7 * day;
    default:
        return day;
    }
}

[[noreturn]] void failBeyondCalendar() { fail(Error::DateArithmeticOverflow, {u"datetime"_s}); }

qint64 withinCalendar(qint64 ticks) {
    if (!fitsDateTime(ticks))
        failBeyondCalendar();
    return ticks;
}

qint64 plusMonths(qint64 ticks, qint64 months) {
    // No two dates from year 1 to 9999 lie further apart, and within this bound the number can be
    // narrowed to int for addMonths().
    if (std::abs(months) > 12 * 9999)
        failBeyondCalendar();
    // A day that the new month lacks becomes its last one: 31 January plus one month is 28 or 29
    // February. The time of day is not part of the QDate and is added back.
    return withinCalendar(ticksOfDate(dateOfTicks(ticks).addMonths(int(months))) + ticksSinceMidnight(ticks));
}

void dateAdd(FunctionCall &call) {
    const Unit unit = unitOf(call, u"dateadd");
    const qint64 count = call.integer(1), ticks = call.integer(2);
    // With a count of 32 bits the products below stay within 64: even 2147483648 weeks are about
    // 1.3e18 milliseconds.
    if (!std::in_range<qint32>(count))
        failBeyondCalendar();
    call.giveInteger(monthsIn(unit)
                         ? plusMonths(ticks, count * monthsIn(unit))
                         : withinCalendar(ticks + ticksOfMilliseconds(count * millisecondsIn(unit))));
}

// Which unit since some zero the moment lies in. Weeks begin on Sunday here, whatever DATEFIRST says.
qint64 ordinal(Unit unit, qint64 ticks) {
    if (monthsIn(unit)) {
        const QDate date = dateOfTicks(ticks);
        // Numbers the months without a gap, then groups them. December 2023 is 24287 and January
        // 2024 is 24288; divided by 12 they give 2023 and 2024, by 3 the quarters 8095 and 8096.
        return (date.year() * 12 + date.month() - 1) / monthsIn(unit);
    }
    // The added day makes the Sunday before tick 0 the start of week 0. An ISO week is not shifted
    // and so begins on Monday.
    if (unit == Unit::Week)
        ticks += serverTicksPerDay; // tick 0 is a Monday
    // Rounded down and not towards zero, or the units on both sides of tick 0 would share the
    // number 0 and a border would be missed.
    return dividedDown(millisecondsOfTicks(ticks), millisecondsIn(unit));
}

// Counts the borders crossed: from 31 December to 1 January is a year.
void dateDiff(FunctionCall &call) {
    const Unit unit = unitOf(call, u"datediff");
    // The second moment minus the first, so the count is negative if they come in reverse order.
    const qint64 count = ordinal(unit, call.integer(2)) - ordinal(unit, call.integer(1));
    // The result is an int on the server. In milliseconds that is enough for somewhat less than 25
    // days.
    if (!std::in_range<qint32>(count))
        fail(Error::DateDiffOverflow);
    call.giveInteger(count);
}

int partOf(Unit unit, qint64 ticks, int firstWeekday) {
    const QDate date = dateOfTicks(ticks);
    // Monday is 1 and Sunday 7, as in Qt. If weeks begin on Sunday, a Sunday gives 0 and a Monday
    // (1 - 7 + 7) % 7 = 1.
    const auto daysIntoWeek = [&](QDate day) { return (day.dayOfWeek() - firstWeekday + 7) % 7; };
    switch (unit) {
    case Unit::Year:
        return date.year();
    case Unit::Quarter:
        return (date.month() + 2) / 3;
    case Unit::Month:
        return date.month();
    case Unit::DayOfYear:
        return date.dayOfYear();
    case Unit::Day:
        return date.day();
    case Unit::Week:
        // 1 January lies in week 1, and the number grows at each first weekday. In 2023 it was a
        // Sunday: with weeks from Monday, 2 January gives (1 + 6) / 7 + 1 = 2; with weeks from
        // Sunday, week 2 begins on 8 January.
        return (date.dayOfYear() - 1 + daysIntoWeek(QDate(date.year(), 1, 1))) / 7 + 1;
    case Unit::IsoWeek:
        // The ISO number ignores the first weekday, and the days around New Year can belong to a
        // week of the neighbouring year.
        return date.weekNumber();
    case Unit::Weekday:
        return daysIntoWeek(date) + 1;
    case Unit::Hour:
        return timeOfTicks(ticks).hour();
    case Unit::Minute:
        return timeOfTicks(ticks).minute();
    case Unit::Second:
        return timeOfTicks(ticks).second();
    case Unit::Millisecond:
        break;
    }
    return timeOfTicks(ticks).msec();
}

QString nameOfPart(Unit unit, qint64 ticks, int firstWeekday) {
    if (unit == Unit::Month)
        return QString::fromLatin1(englishMonthName(dateOfTicks(ticks).month()));
    if (unit == Unit::Weekday)
        return dateOfTicks(ticks).toString(u"dddd"); // in English on every machine
    return QString::number(partOf(unit, ticks, firstWeekday));
}

void dateFromParts(FunctionCall &call) {
    // One body serves both the call with a date alone and the one with a time. Parts that are left
    // out count as 0, which makes the time midnight.
    const auto part = [&](int argument) { return int(integerOr(call, argument, 0)); };
    const QDate date(part(0), part(1), part(2));
    const QTime time(part(3), part(4), part(5), part(6));
    if (!date.isValid() || !time.isValid() || date.year() < 1753 || date.year() > 9999)
        fail(Error::DateFromParts, {call.argumentCount() > 3 ? u"datetime"_s : u"date"_s});
    call.giveInteger(withinCalendar(ticksOfDate(date) + ticksOfMilliseconds(time.msecsSinceStartOfDay())));
}

void endOfMonth(FunctionCall &call) {
    // The month is changed first, and the days to its end are counted there: 15 February 2024 gets
    // 29 - 15 = 14 days more. Only the date is turned back into ticks, so the time of day is
    // dropped.
    const QDate date = dateOfTicks(plusMonths(call.integer(0), integerOr(call, 1, 0)));
    call.giveInteger(ticksOfDate(date.addDays(date.daysInMonth() - date.day())));
}

// Takes the date and the clock time as the moment shows them, so the ticks carry no zone: local
// time for getdate, UTC for getutcdate.
void giveMoment(FunctionCall &call, const QDateTime &moment) {
    call.giveInteger(ticksOfDate(moment.date()) + ticksOfMilliseconds(moment.time().msecsSinceStartOfDay()));
}

constexpr StrictFunction dateFunctionRows[] = {
    {"date_from_parts", dateFromParts},
    {"dateadd", dateAdd},
    {"datediff", dateDiff},
    {"day_of", [](FunctionCall &call) { call.giveInteger(dateOfTicks(call.integer(0)).day()); }},
    {"eomonth", endOfMonth},
    {"getdate", [](FunctionCall &call) { giveMoment(call, QDateTime::currentDateTime()); }},
    {"getutcdate", [](FunctionCall &call) { giveMoment(call, QDateTime::currentDateTimeUtc()); }},
    {"month_of", [](FunctionCall &call) { call.giveInteger(dateOfTicks(call.integer(0)).month()); }},
    {"year_of", [](FunctionCall &call) { call.giveInteger(dateOfTicks(call.integer(0)).year()); }},
};

} // namespace

// The functions below keep a reference to the settings, not a copy. A changed first weekday or
// date order counts from the next call on, and the settings must live as long as the functions can
// be called.
void addDateFunctions(Store &store, const Settings &settings) {
    addStrictFunctions(store, dateFunctionRows);
    addStrictFunction(store, "datepart", [&settings](FunctionCall &call) {
        call.giveInteger(partOf(unitOf(call, u"datepart"), call.integer(1), settings.firstWeekday));
    });
    addStrictFunction(store, "datename", [&settings](FunctionCall &call) {
        call.giveText(nameOfPart(unitOf(call, u"datename"), call.integer(1), settings.firstWeekday));
    });
    store.addFunction("isdate", 1, [&settings](FunctionCall &call) {
        const QByteArrayView text = call.bytes(0).trimmed();
        // An empty text is no date, whatever readMoment() makes of it. A date that can be read but
        // lies out of range gives 0 too.
        call.giveInteger(!text.isEmpty() &&
                         readMoment(text, settings.dateOrder).outcome == ReadMoment::Outcome::Read);
    });
}

} // namespace sqlserver

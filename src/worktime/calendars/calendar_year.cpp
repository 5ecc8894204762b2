#include "worktime/calendars/calendar_year.h"

#include "foundation/rounding.h"
#include "platform/dataset/dataset.h"
#include "worktime/calendars/holidays.h"

namespace {

constexpr NumberedFromOne<QStringView, 12> monthColumns = {
    {u"STYCZEN", u"LUTY", u"MARZEC", u"KWIECIEN", u"MAJ", u"CZERWIEC", u"LIPIEC", u"SIERPIEN", u"WRZESIEN",
     u"PAZDZIERNIK", u"LISTOPAD", u"GRUDZIEN"}};

constexpr int anyLeapYear = 2000; // February's column has room for 29 days

} // namespace

CalendarYear CalendarYear::statutory(int year, int minutesOfDay) {
    CalendarYear made;
    for (int month = 1; month <= 12; ++month)
        made.months[month] = dayValues(daysInMonth(year, month), [&](int day) {
            const int kind = statutoryKind(encodeDate(year, month, day));
            return kind == workingDay ? minutesOfDay : kind;
        });
    return made;
}

CalendarYear CalendarYear::inRow(const TDataSet &row) {
    CalendarYear read;
    for (int month = 1; month <= 12; ++month)
        read.months[month] = dayValuesFrom(row.FieldByName(monthColumns[month]).AsBytes());
    return read;
}

SqlParameters CalendarYear::columns() const {
    SqlParameters values;
    for (int month = 1; month <= 12; ++month)
        values.emplace_back(monthColumns[month].toString(),
                            storedDayValues(months[month], daysInMonth(anyLeapYear, month)));
    return values;
}

double CalendarYear::equivalentFactor() const {
    qsizetype workingDays = 0;
    for (const TMs &month : months.items)
        workingDays += std::ranges::count_if(month.items, [](int value) { return workMinutesOf(value) > 0; });
    return MyRound(double(workingDays) / 12, -2);
}

#include "personnel/seniority/period_length.h"

#include "foundation/main_var.h"
#include "platform/system/exception.h"

#include <algorithm>

using namespace Qt::StringLiterals;

OddDays oddDaysInForce() { return MainVar::mainNewCountOkres ? OddDays::inLastMonth : OddDays::inFirstMonth; }

TOkres coCountOkres(TDateTime DataOd, TDateTime DataDo, OddDays rule) {
    if (DataDo < DataOd)
        return {};
    const TDateTime dayAfter = dateOf(DataDo) + 1;
    const DateParts start = decodeDate(DataOd), end = decodeDate(dayAfter);
    int months = (end.year - start.year) * 12 + end.month - start.month, days = end.day - start.day;
    if (days < 0) {
        if (--months < 0)
            throw Exception(u"coCountOkres: Błąd wyliczenia okresu"_s);
        days = rule == OddDays::inFirstMonth ? days + daysInMonth(start.year, start.month)
                                             : int(dayAfter - addMonths(dateOf(DataOd), months));
    }
    return {quint16(months / 12), quint8(months % 12), quint8(days)};
}

int coCountOkresLength(TDateTime DataOd, TDateTime DataDo) { return std::max(int(DataDo - DataOd), 0); }

TDateTime coCountDzien(TDateTime PDate, TOkres Okres) {
    const DateParts start = decodeDate(PDate);
    const TDateTime month = addMonths(encodeDate(start.year, start.month, 1), Okres.Year * 12 + Okres.Month);
    return month + (start.day - 1) + Okres.Day;
}

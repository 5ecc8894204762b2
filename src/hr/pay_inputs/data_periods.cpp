#include "hr/pay_inputs/data_periods.h"

#include "foundation/lib_general.h"
#include "payroll/lists/wage_month.h"
#include "platform/system/format_date.h"
#include "worktime/cards/card_month.h"

using namespace Qt::StringLiterals;

namespace {

TDateTime firstStartBehind(const DataPeriod &previous) { return previous.from + 2; }

} // namespace

TDateTime startBehind(const DataPeriod &previous, TDateTime today) {
    if (previous.to != 0)
        return dateOf(previous.to) + 1;
    return previous.from == 0 ? dateOf(today) : std::max(dateOf(firstStartBehind(previous)), dateOf(today));
}

void checkStart(TDateTime from, const DataPeriod &previous) {
    const bool isBehindEnd = previous.to != 0 && from > previous.to; // also that of a single day
    if (previous.from != 0 && from < firstStartBehind(previous) && !isBehindEnd)
        Lib::RaiseException(u"Data początkowa mniejsza od początkowej z ostatniego wpisu. Wpisz np. "_s +
                            dateToStr(firstStartBehind(previous)));
    if (previous.to != 0 && from <= previous.to)
        Lib::RaiseException(u"Data początkowa mniejsza od końcowej z ostatniego wpisu. Wpisz np. "_s +
                            dateToStr(previous.to + 1));
}

void checkEnd(const DataPeriod &period) {
    if (period.to != 0 && period.to < period.from)
        Lib::RaiseException(u"Data końcowa mniejsza od początkowej. Wpisz np. "_s +
                            dateToStr(period.from + 1));
}

DataPeriod nextPeriodicMonth(TDateTime lastEnd, TDateTime employedFrom, TDateTime today) {
    const TDateTime earliest = std::max(employedFrom, wageMonth(today).first());
    const TDateTime from =
        lastEnd >= earliest ? lastEnd + 1 : std::max(employedFrom, CardMonth::of(earliest).first());
    return {from, CardMonth::of(from).last()};
}

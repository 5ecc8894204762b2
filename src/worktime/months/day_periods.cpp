/*
 * Joins buffered days into unbroken periods. The three public methods share collectPeriods and
 * differ only in the extra test on a day; the walk goes from oldest to newest, so the last period
 * in the list is the one that may still be open. The month buffers must be filled before a call.
 */
#include "worktime/months/day_periods.h"

#include "foundation/dates/okres.h"
#include "personnel/personnel_module.h"
#include "worktime/months/buffered_days.h"

#include <cmath>

namespace {

constexpr int anyDayCodeAsked = 150;

void endPeriod(TKpOkresRecord &period, TDateTime last) {
    period.DoDaty = last;
    // Both ends count: 1 to 31 March are 30 days apart, so 31.
    period.IlDni = int(dateOf(last) - period.OdDaty) + 1;
}

// From the first whole month to the last, in mean months.
int fullMonthsOf(const TKpOkresRecord &period) {
    constexpr int shortestMonth = 28;
    if (period.IlDni < shortestMonth)
        return 0;
    // A start on the 1st keeps its own month, and a later one moves to the next; the end is
    // treated likewise. For 1 January to 31 March of a common year the dates are 89 days apart,
    // 2.9 mean months, cut to 2, and the added one makes 3.
    const TDateTime first = CardMonth::of(period.OdDaty - 1).plus(1).first();
    const TDateTime last = CardMonth::of(period.DoDaty + 1).first() - 1;
    return int(std::abs(last - first) / _SredniaIloscDniWMiesiacu) + 1;
}

template <typename Test>
int collectPeriods(TDateTime from, TDateTime to, int What, int Mode, TKpOkresArray &periods, bool keepsStart,
                   Test hasBenefit) {
    periods.clear();
    bool open = false;
    walkBufferedRange(keepsStart ? from : notBeforeEmployment(from), to, [&](BufferedDay day) {
        // Leaving before the state is touched lets a period run across the skipped days: with Mode
        // 1, a code on Friday and on Monday makes one period of 4 calendar days.
        if (isDayCode(What) && !isAmong(Mode, day.nominal().NDP))
            return;
        const bool belongs = What == kpNominalne ? isWorkingKind(day.nominal().NDP)
                             : What == anyDayCodeAsked
                                 ? isDayCode(day.code())
                                 : isDayCode(What) && day.code() == What && hasBenefit(day);
        if (belongs && !open)
            periods.push_back({.OdDaty = day.date()});
        if (!belongs && open) {
            endPeriod(periods.back(), day.date() - 1);
            periods.back().PelneMce = fullMonthsOf(periods.back());
        }
        open = belongs;
    });
    if (open) {
        // Sickness and days outside the employment may begin after its end.
        const TDateTime end = PDM->ZatrT[u"Do"].AsDateTime();
        // With a range to 30 June and an employment to 20 June, a period from 10 June ends on the
        // 20th, but one from 25 June on the 30th.
        endPeriod(periods.back(), end >= periods.back().OdDaty && end <= to ? end : to);
    }
    return int(periods.size());
}

} // namespace

int DayPeriods::GetOkresy(TDateTime DateOd, TDateTime DateDo, int What, int Mode, TKpOkresArray &Okresy,
                          bool Mode2) {
    return collectPeriods(DateOd, DateDo, What, Mode, Okresy, Mode2, [](BufferedDay) { return true; });
}

// The benefit code is compared only when What is a day code; for 0 and 150 it has no effect.
int DayPeriods::GetOkresyRIP(TDateTime DateOd, TDateTime DateDo, int What, int Mode, int RIP,
                             TKpOkresArray &Okresy, bool Mode2) {
    return collectPeriods(DateOd, DateDo, What, Mode, Okresy, Mode2,
                          [&](BufferedDay day) { return day.benefit() == RIP; });
}

int DayPeriods::GetOkresyNieob(TDateTime DateOd, TDateTime DateDo, int What, int Mode, int Nieob,
                               TKpOkresArray &Okresy, bool Mode2) {
    return collectPeriods(DateOd, DateDo, What, Mode, Okresy, Mode2,
                          [&](BufferedDay day) { return arrLastListaNieob[day.day][day.N] == Nieob; });
}

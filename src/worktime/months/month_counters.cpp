/*
 * Answers questions about one buffered month by walking its days and adding up a value for those
 * that match. The day counters and the hour counters share one loop, which filters by engagement,
 * and differ in the value they hand to it. Minutes are added as whole numbers and divided by 60
 * once at the end.
 */
#include "worktime/months/month_counters.h"

#include "worktime/months/buffered_days.h"

namespace {

// All 31 days: those that a month lacks are outside the employment.
template <typename Value>
int sumOfMonth(int month, bool ofEngagement, Value value) {
    const int engagement = countedEngagement(ofEngagement);
    int sum = 0;
    // The test of the month in the loop condition keeps an unread month from being indexed; its
    // sum stays 0.
    for (BufferedDay day = {1, month}; day.day <= mostDaysOfMonth && isBuffered(month); ++day.day)
        sum += day.isOf(engagement) ? value(day) : 0;
    return sum;
}

bool isAskedInMonth(BufferedDay day, int What, int Mode) {
    if (What == kpNominalne)
        return isWorkingKind(day.nominal().NDP);
    if (What == kpNominalneUmowa)
        return isWorkingKind(day.nominal().NDP) && day.code() != kpDniNieobjUm;
    return isDayCode(What) && day.code() == What && isAmong(Mode, day.nominal().NDP);
}

} // namespace

int MonthCounters::GetDays(int Month, int What, int Mode, bool Url) {
    return sumOfMonth(Month, Url, [&](BufferedDay day) { return int(isAskedInMonth(day, What, Mode)); });
}

double MonthCounters::GetHrDays(int Month, int What, int Mode, bool Url) {
    const auto nominal = [&](BufferedDay day) {
        return isAskedInMonth(day, What, Mode) ? day.nominal().NGP : 0;
    };
    return sumOfMonth(Month, Url, nominal) / 60.0;
}

double MonthCounters::GetHours(int Month, int What, int Mode, bool Url) {
    // For What 0 the caller's Mode is ignored and working days are taken.
    return GetHoursEx(Month, What, What == kpNominalne ? workingDays : Mode, workedRow, Url);
}

double MonthCounters::GetHoursEx(int Month, int What, int Mode, int Hr, bool Url) {
    if (Hr < workedRow || What == kpNominalneUmowa)
        return 0;
    const auto minutes = [&](BufferedDay day) {
        const bool asked = What == kpNominalne ? Mode != freeDays && isAmong(Mode, day.nominal().NDP)
                                               : isAskedInMonth(day, What, Mode);
        if (!asked)
            return 0;
        // Hr 103 reads kind 3 of the actual time, a smaller number the card row itself.
        return Hr > actualTimePositions ? day.actualTime(Hr - actualTimePositions) : day.cardRow(Hr);
    };
    return sumOfMonth(Month, Url, minutes) / 60.0;
}

double MonthCounters::GetZaplHours(int Month, int What, bool Url) {
    // Paid overtime is held by month, not by day, so the engagement of the 1st decides for the
    // whole month.
    if (!isBuffered(Month) || What < 1 || What > 2 || !BufferedDay{1, Month}.isOf(countedEngagement(Url)))
        return 0;
    return arrLastZapl[Month][What - 1] / 60.0;
}

int MonthCounters::_DaysPerMonth(int Ile) { return bufferedMonth(Ile).days(); }

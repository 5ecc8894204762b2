#pragma once

#include "worktime/months/month_buffers.h"

// Looking at the days of the previous months.

struct BufferedDay {
    int day = 0, N = 0;

    TDateTime date() const { return bufferedMonth(N).day(day); }
    int code() const { return arrLastListaObecn[day][N].code(); }
    const NominalDay &nominal() const { return arrLastNomListaObecn[day][N]; }
    int benefit() const { return arrLastListaZUS[day][N]; }
    // Both give 0 for a number that the day does not have.
    int cardRow(int row) const { return arrLastListaObecn[day][N].valueOrZero(row); }
    int actualTime(int kind) const { return PastActualTimes::has(kind) ? arrLastOdprac[day][N][kind] : 0; }
    bool isOnlyPlanned() const { return code() == kpNominalne && arrLastPlan[day][N]; } // its absence
    bool isOf(int engagement) const { return engagement == 0 || arrLastAng[day][N] == engagement; }
};

// The usual Mode of the counters.
enum DayKinds { allDays = 0, workingDays = 1, freeDays = 2 };
constexpr bool isAmong(int kinds, int nominalKind) {
    return kinds == allDays || (kinds == workingDays && isWorkingKind(nominalKind)) ||
           (kinds == freeDays && isFreeKind(nominalKind));
}

constexpr bool isDayCode(int What) { return What >= kpDniWolne && What <= kpDniNieobjUm; }

// With Url, the engagement that the pay list is being computed for; 0 stands for all.
int countedEngagement(bool Url);

// The start of a range, but not before the month in which the current employment began.
TDateTime notBeforeEmployment(TDateTime from);

// Oldest first, and only months that are buffered. A date after the newest month stands for that day of the
// newest.
template <typename Visit>
void walkBufferedRange(TDateTime from, TDateTime to, Visit visit) {
    const DateParts first = decodeDate(from), last = decodeDate(to);
    const int oldest = bufferIndexOf({first.year, first.month}),
              newest = bufferIndexOf({last.year, last.month});
    for (int N = std::min(oldest, IlMiesLastLista); N >= newest && isBuffered(N); --N) {
        const int end = std::min(N == newest ? last.day : mostDaysOfMonth, bufferedMonth(N).days());
        for (int day = N == oldest ? first.day : 1; day <= end; ++day)
            visit(BufferedDay{day, N});
    }
}

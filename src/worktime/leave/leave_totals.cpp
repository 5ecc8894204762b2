/*
 * Answers questions about the leave card: what was taken in a year or between two dates, what is
 * left on a day and what was carried into a year. Sums skip rejected rows, and some add what the
 * certificates of earlier employers say. Questions about a balance first call provideLimits, so
 * merely asking may store limits that were lacking; then the last row up to the day gives the
 * answer. Days come either from the days counted in the rows or from minutes divided by GetUrlMod,
 * and the two can differ.
 */
#include "worktime/leave/leave_totals.h"

#include "worktime/calendars/day_length.h"
#include "worktime/calendars/durations.h"
#include "worktime/leave/limit_year.h"
#include "worktime/leave/stored_leave.h"
#include "worktime/worktime_module.h"

#include <cmath>
#include <ranges>
#include <set>

namespace {

// The type of the sum is what valueOf returns, so a function that returns int adds whole numbers.
// It isn't called for rejected rows.
template <typename ValueOfRow>
auto sumOfLeaveRows(const std::vector<LeaveRow> &rows, ValueOfRow valueOf) {
    decltype(valueOf(LeaveRow())) sum = 0;
    for (const LeaveRow &row : rows)
        sum += row.rejected ? 0 : valueOf(row);
    return sum;
}

template <typename ValueOfRow>
auto sumOfLeaveRows(WholeDays starts, ValueOfRow valueOf) {
    return sumOfLeaveRows(readLeaveRows(starts), valueOf);
}

WholeDays partOfYear(int year, TDateTime from, TDateTime to) {
    return daysOfYear(year).within(WholeDays::between(from, to));
}

// Of the day's year up to the day, and the last one before that year.
std::vector<LeaveRow> balanceUpTo(LeaveKind pool, TDateTime day, LimitNeed need = LimitNeed::card) {
    // provideLimits may replace the rows with those of the whole card, so kind and date have to be
    // filtered after it, not before.
    std::vector<LeaveRow> rows = readBalance(pool, day);
    dtmTabele->provideLimits(rows, pool, decodeDate(day).year, need);
    std::erase_if(rows,
                  [&](const LeaveRow &row) { return poolOf(row.kind) != pool || row.from > dateOf(day); });
    return rows;
}

double hoursLeftOfPool(LeaveKind pool, TDateTime upTo, LimitNeed need) {
    const std::vector<LeaveRow> rows = balanceUpTo(pool, upTo, need);
    return rows.empty() ? 0 : rows.back().left.minutes / 60.0;
}

// Takes the balance on 31 December of the year before and divides it by the day length at its last
// row: 4800 minutes at 8 hours are 10 days. No rows give 0.
double daysCarriedInto(int year, LeaveKind pool) {
    const std::vector<LeaveRow> rows = balanceUpTo(pool, daysOfYear(year).from - 1);
    return rows.empty() ? 0 : rows.back().left.minutes / 60.0 / GetUrlMod(rows.back().from);
}

// Turns the carried days back into hours at the day length of 1 December of the new year. Ten days
// carried into a year with a day of 4 hours are 40 hours, whatever they were before.
double hoursCarriedInto(int year, LeaveKind pool) {
    const double days = daysCarriedInto(year, pool);
    return days == 0 ? 0 : days * GetUrlMod(encodeDate(year, 12, 1));
}

template <typename ValueOfJob>
double sumOfEarlierJobs(int year, ValueOfJob valueOf) {
    double sum = 0;
    // Goes from the last job backwards and stops at the first that ended before the year, which
    // relies on the jobs being ordered by their end. Jobs that ended later are passed over.
    for (const std::vector<EarlierJob> jobs = readEarlierJobs();
         const EarlierJob &job : jobs | std::views::reverse) {
        const int ended = decodeDate(job.to).year;
        if (ended < year)
            break;
        if (ended == year)
            sum += valueOf(job);
    }
    return sum;
}

// Each job is rounded before adding: 1.4 and 1.4 days give 2, not 3.
double earlierDaysOnDemand(int year) {
    return sumOfEarlierJobs(year, [](const EarlierJob &job) { return std::rint(job.daysOnDemand); });
}

} // namespace

// --- Taken in a year

int LeaveTotals::_GetGodzUrl(int RDnia, int YearZ, TDateTime OdDaty, TDateTime DoDaty) {
    // The last day of the leave is held against DoDaty, so leave from 30 June to 2 July doesn't
    // count up to 30 June. With DoDaty 0 there is no such limit.
    return sumOfLeaveRows(partOfYear(YearZ, OdDaty, 0), [&](const LeaveRow &row) {
        return row.kind == RDnia && (DoDaty <= 0 || row.to <= DoDaty) ? row.taken.minutes : 0;
    });
}

double LeaveTotals::_GetDniUrl(int RDnia, int YearZ, TDateTime OdDaty, TDateTime DoDaty) {
    // Here DoDaty bounds the first day of the leave, not its last. Days follow from minutes, so
    // 600 minutes at a day of 8 hours are 1.25.
    return sumOfLeaveRows(partOfYear(YearZ, OdDaty, DoDaty), [&](const LeaveRow &row) {
        return row.kind == RDnia && row.taken.minutes != 0 ? row.taken.minutes / 60.0 / GetUrlMod(row.from)
                                                           : 0;
    });
}

// Adds the days as the rows have them, so leave by the hour, which takes minutes and no day, adds
// nothing.
double LeaveTotals::__GetDniUrl(int RDnia, int YearZ, TDateTime OdDaty, TDateTime DoDaty) {
    return sumOfLeaveRows(partOfYear(YearZ, OdDaty, DoDaty),
                          [&](const LeaveRow &row) { return row.kind == RDnia ? row.taken.days : 0; });
}

// The row with the key IRec is left out, so a caller can ask what the other rows take.
int LeaveTotals::___GetDniUrl(int RDnia, int YearZ, int IRec) {
    return sumOfLeaveRows(daysOfYear(YearZ), [&](const LeaveRow &row) {
        return row.kind == RDnia && row.key != IRec ? row.taken.days : 0;
    });
}

double LeaveTotals::GetGodzUrlWyp(int YearZ, TDateTime OdDaty, TDateTime DoDaty) {
    return _GetGodzUrl(rdUrlopWypoczynkowy, YearZ, OdDaty, DoDaty) / 60.0;
}

double LeaveTotals::GetDniUrlWyp(int YearZ, TDateTime OdDaty, TDateTime DoDaty) {
    return _GetDniUrl(rdUrlopWypoczynkowy, YearZ, OdDaty, DoDaty);
}

double LeaveTotals::GetGodzEkwiwUrl(int YearZ, TDateTime OdDaty, TDateTime DoDaty) {
    return _GetGodzUrl(rdEkwiwUrl, YearZ, OdDaty, DoDaty) / 60.0;
}

double LeaveTotals::GetDniEkwiwUrl(int YearZ, TDateTime OdDaty, TDateTime DoDaty) {
    return _GetDniUrl(rdEkwiwUrl, YearZ, OdDaty, DoDaty);
}

double LeaveTotals::GetGodzUrlNDzieck(int YearZ, TDateTime OdDaty, TDateTime DoDaty) {
    return _GetGodzUrl(rdUrlopOpNadDzieck, YearZ, OdDaty, DoDaty) / 60.0;
}

double LeaveTotals::GetGodzUrlDod(int YearZ) {
    return (_GetGodzUrl(rdUrlopDodatkowy, YearZ, 0, 0) + _GetGodzUrl(rdEkwiwUrlDod, YearZ, 0, 0)) / 60.0;
}

int LeaveTotals::GetDniUrlDod(int YearZ) {
    return ___GetDniUrl(rdUrlopDodatkowy, YearZ, 0) + ___GetDniUrl(rdEkwiwUrlDod, YearZ, 0);
}

double LeaveTotals::GetGodzUrlChor(int YearZ, bool Hist, TDateTime OdDaty, TDateTime DoDaty) {
    // Days of earlier jobs have no minutes of their own. They are rounded to whole days and
    // converted by DZIEN of the calendar, which is reopened for each job.
    const auto minutesOf = [](const EarlierJob &job) {
        dtmTabele->tblLkKalendarz->Reopen();
        return minutesOfHours(std::rint(job.daysOnDemand) * dtmTabele->tblLkKalendarz[u"DZIEN"].AsFloat());
    };
    // sumOfEarlierJobs returns a double, which makes the whole sum one, so dividing by 60 keeps
    // the fraction: 90 minutes are 1.5 hours.
    return ((Hist ? sumOfEarlierJobs(YearZ, minutesOf) : 0) +
            _GetGodzUrl(rdUrlopWypChor, YearZ, OdDaty, DoDaty)) /
           60;
}

double LeaveTotals::GetDniUrlChor(int YearZ, bool Hist, TDateTime OdDaty, TDateTime DoDaty,
                                  bool Przelicznik) {
    // Przelicznik chooses how days are counted: 240 minutes by the hour at a day of 8 hours are
    // 0.5 with it and 0 without.
    return (Hist ? earlierDaysOnDemand(YearZ) : 0) +
           (Przelicznik ? _GetDniUrl : __GetDniUrl)(rdUrlopWypChor, YearZ, OdDaty, DoDaty);
}

// A part-timer's day is a day, however short. Only leave by the hour is a part of one.
int LeaveTotals::daysOnDemandOf(int year) {
    // Rounding comes after adding, so two leaves of 2 hours at a day of 8 make 0.5 and then 1 day,
    // not 2.
    return daysRoundedUp(earlierDaysOnDemand(year) +
                         sumOfLeaveRows(daysOfYear(year), [](const LeaveRow &row) {
                             return row.kind != rdUrlopWypChor ? 0.0
                                    : row.givenMinutes ? row.taken.minutes / 60.0 / GetUrlMod(row.from)
                                                       : row.taken.days;
                         }));
}

double LeaveTotals::_GetDniUrlChor(int YearZ, int IRec, bool Hist) {
    return (Hist ? earlierDaysOnDemand(YearZ) : 0) + ___GetDniUrl(rdUrlopWypChor, YearZ, IRec);
}

double LeaveTotals::GetGodzUrlWypLim(int YearZ) { return GetGodzUrlChor(YearZ, false, 0, 0); }

// Fractions are cut off only after adding: 10.5 and 10.5 give 21.
int LeaveTotals::GetNadgHist(int YearZ) {
    return int(sumOfEarlierJobs(YearZ, [](const EarlierJob &job) { return job.overtime; }));
}

// Rounds each job by itself, while GetUrlNDzieckHistF keeps the fractions.
int LeaveTotals::GetUrlNDzieckHist(int YearZ) {
    return int(sumOfEarlierJobs(YearZ, [](const EarlierJob &job) { return std::rint(job.childcareDays); }));
}

double LeaveTotals::GetUrlNDzieckHistF(int YearZ) {
    return sumOfEarlierJobs(YearZ, [](const EarlierJob &job) { return job.childcareDays; });
}

// --- Taken between two dates

int LeaveTotals::GetDniUrlKalend(int Rodzaj, TDateTime OdDaty, TDateTime DoDaty) {
    // Reads from the beginning because leave that started before OdDaty may reach into the range.
    // Calendar days in common are counted, days off included: leave from 28 January to 3 February
    // has 3 days in February. Rodzaj is the kind plus 1, and 0 stands for every kind.
    return sumOfLeaveRows({0, dateOf(DoDaty)}, [&](const LeaveRow &row) {
        const WholeDays shared = WholeDays{row.from, row.to}.within({OdDaty, DoDaty});
        const bool counts = (Rodzaj == 0 || Rodzaj == row.kind + 1) && !row.isLimit;
        return counts && !shared.isEmpty() ? int(shared.to - shared.from + 1) : 0;
    });
}

// Looks only at rows with given minutes that lie within one day. The unit of the result depends on
// RodzDnia: -1 gives the number of different days, a kind gives hours rounded to whole ones. Two
// leaves of 120 minutes on one day are thus 1 or 4.
int LeaveTotals::GetArrNDUrlDaysOdDo(TDateTime DateOd, TDateTime DateDo, bool, int RodzDnia) {
    constexpr int everyKind = -1;
    std::set<TDateTime> days;
    int minutes = 0;
    for (const LeaveRow &row : readLeaveRows({dateOf(DateOd), dateOf(DateDo)}))
        if (row.givenMinutes && row.from == row.to && !row.isLimit && !row.rejected &&
            (RodzDnia == everyKind ? !isCashEquivalent(row.kind) : row.kind == RodzDnia)) {
            days.insert(row.from);
            minutes += row.taken.minutes;
        }
    return RodzDnia == everyKind ? int(days.size()) : int(std::lrint(minutes / 60.0));
}

// --- Left

double LeaveTotals::GetGodzUrlWypPoz(TDateTime, TDateTime DateDo) {
    return hoursLeftOfPool(rdUrlopWypoczynkowy, DateDo, LimitNeed::card);
}

double LeaveTotals::GetGodzUrlDodPoz(TDateTime, TDateTime DateDo, LimitNeed need) {
    return hoursLeftOfPool(rdUrlopDodatkowy, DateDo, need);
}

double LeaveTotals::GetGodzUrlNDzieckPoz(TDateTime, TDateTime DateDo, LimitNeed need) {
    return hoursLeftOfPool(rdUrlopOpNadDzieck, DateDo, need);
}

double LeaveTotals::GetGodzUrlWypPozMinimum(TDateTime DateOd, TDateTime DateDo, LimitNeed need) {
    std::optional<int> least;
    // Rows up to DateOd overwrite the value, so it ends up as the balance on that day; later rows
    // can only lower it. With 80 hours on DateOd, then 40 and, after a new limit, 200, the result
    // is 40.
    for (const LeaveRow &row : balanceUpTo(rdUrlopWypoczynkowy, DateDo, need))
        if (!least || row.from <= dateOf(DateOd) || row.left.minutes < *least)
            least = row.left.minutes;
    return least.value_or(0) / 60.0;
}

double LeaveTotals::GetLimitUrlopuNaDzien(int RDnia, TDateTime NaDzien, bool OdejmijWykorzystane,
                                          bool TylkoZalegly) {
    const int year = decodeDate(NaDzien).year;
    // Starts from the first row of the card, as the result is built from limits and leave and not
    // from a stored balance. Corrections and forgiven debts therefore don't show in it.
    std::vector<LeaveRow> rows = readLeaveRows({0, dateOf(NaDzien)});
    dtmTabele->provideLimits(rows, RDnia, year, LimitNeed::card);
    const int minutes = sumOfLeaveRows(rows, [&](const LeaveRow &row) {
        // RDnia must be the kind that holds the balance: rdUrlopWypChor would match no row, as its
        // rows belong to rdUrlopWypoczynkowy.
        if (poolOf(row.kind) != RDnia || row.from > dateOf(NaDzien))
            return 0;
        // With TylkoZalegly only limits of earlier years are added, yet leave of the current year
        // is still taken off if asked for: 160 hours of earlier limits less 120 taken leave 40.
        // More taken than granted gives 0.
        if (row.isLimit)
            return !TylkoZalegly || row.year() < year ? row.limit.minutes : 0;
        return OdejmijWykorzystane ? -row.taken.minutes : 0;
    });
    return std::max(minutes, 0) / 60.0;
}

// The two dates aren't used; the year alone decides.
double LeaveTotals::GetPrzenGodzUrl(int Rok, TDateTime, TDateTime) {
    return hoursCarriedInto(Rok, rdUrlopWypoczynkowy);
}

double LeaveTotals::GetPrzenDniUrl(int Rok, TDateTime, TDateTime) {
    return daysCarriedInto(Rok, rdUrlopWypoczynkowy);
}

double LeaveTotals::GetPrzenGodzUrlDod(int Rok) { return hoursCarriedInto(Rok, rdUrlopDodatkowy); }

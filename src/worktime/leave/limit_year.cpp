/*
 * Counts months, days and lost time in one year of an employment, for the calculations of the
 * single kinds of limit. The months of earlier employers are laid out first, without overlap; the
 * months here and the shares of leave build on them. Absences are found by asking for the code of
 * one day after another.
 */
#include "worktime/leave/limit_year.h"

#include "foundation/rounding.h"

#include <cmath>

int LimitYear::monthsEmployed() const {
    const WholeDays span = employed();
    if (span.isEmpty())
        return 0;
    const std::vector<MonthSpan> elsewhere = monthsElsewhere();
    // A job that ended on 10 March takes March, so an employment from 20 March to December has 12
    // + 1 - 4 = 9 months.
    const int first = std::max(decodeDate(span.from).month, elsewhere.empty() ? 1 : elsewhere.back().end);
    return decodeDate(span.to).month + 1 - first;
}

std::vector<LimitYear::MonthSpan> LimitYear::monthsElsewhere() const {
    std::vector<MonthSpan> spans;
    int next = 1;
    for (const EarlierJob &job : jobs)
        if (days().contains(job.to)) {
            // The end is exclusive. Jobs from January to 10 March and from 15 March to May give
            // {1, 4} and {4, 6}; one wholly inside a month already taken gives an empty span.
            const int first = std::max(next, decodeDate(std::max(job.from, days().from)).month);
            next = std::max(next, decodeDate(job.to).month + 1);
            spans.push_back({first, next});
        }
    return spans;
}

double LimitYear::takenElsewhere(double EarlierJob::*ofKind) const {
    double taken = 0;
    for (const EarlierJob &job : jobs)
        taken += days().contains(job.to) && !job.throughAgency ? job.*ofKind : 0;
    return taken;
}

// With 20 days a year, full time and January to March elsewhere, 60 / 12 = 5 days join 15 own
// ones. If 7 were taken there, 13 are left and due; if 4.5, the rest is 16 but 15 are due.
LimitYear::Share LimitYear::shareOf(int own, int daysAYear, int mostTogether, double taken) const {
    int withEarlier = own;
    for (const auto &[first, end] : monthsElsewhere()) {
        double twelfths = 0;
        for (int month = first; month < end; ++month)
            twelfths += daysRoundedUp(daysAYear * fractionWithEarlier.in(month));
        withEarlier += daysRoundedUp(twelfths / 12);
    }
    withEarlier = std::min(withEarlier, mostTogether);
    // Of what he took there a part of a day may have been left from the year before.
    return {own, withEarlier, std::max(daysRoundedUp(withEarlier - taken), 0)};
}

int LimitYear::codeOn(TDateTime day) const {
    return days().contains(day) ? codeOfDay(decodeDate(day)) : kpNominalne;
}

int LimitYear::countDays(WholeDays among, const std::function<bool(int)> &counts) const {
    int count = 0;
    for (TDateTime day = among.from; day <= among.to; ++day)
        count += counts(codeOn(day));
    return count;
}

LimitYear::LostTime LimitYear::timeLost(const std::function<bool(int)> &isLost) const {
    LostTime lost;
    for (CardMonth month = {year, 1}; month.year == year; month = month.plus(1)) {
        const WholeDays whole = WholeDays::ofMonths(month, month);
        const bool isFirstOrLast = whole.contains(employment.from) || whole.contains(employment.to);
        const int absent = countDays(whole, isLost);
        // Days outside the employment complete a month but don't count as absence: hired on 16
        // April and absent to its end, 15 + 15 days lose April whole, as 30 days. With 14 absent,
        // just those 14 are added to otherDays.
        const int outside =
            isFirstOrLast ? countDays(whole, [](int code) { return code == kpDniNieobjUm; }) : 0;
        if (absent + outside == month.days()) {
            ++lost.wholeMonths;
            lost.daysOfWholeMonths += month.days();
        } else {
            lost.otherDays += absent;
        }
    }
    return lost;
}

bool LimitYear::earnsNoLeave(int code) const {
    return code == kpUrlopBezpl || code == kpSlWojsk || code == kpNieobNieuspr ||
           (code == kpUrlopWych && codeOn(days().from) == kpUrlopWych);
}

// Rounding has to come first: ceil alone would make 6 of 5.00000000000001.
int daysRoundedUp(double days) { return int(std::ceil(MyRound(days, -10))); }

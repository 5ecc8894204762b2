#pragma once

#include "payroll/sums/position_selection.h"
#include "payroll/system_fields/leave/opening_balance.h"
#include "payroll/system_fields/leave/reference_periods.h"

#include <optional>

class TCompiler;
struct TSourceData;

// How one kind of average counts the time of a month. card is its place among the buffered months.
struct TimeOfMonths {
    std::function<double(int card)> worked, nominal;
    std::function<double(const MonthTakenOver &)> takenOver;
};

enum class AverageOf {
    annualLeave,
    unusedLeave,
    agencyLeaveDays, // by the calendar alone: neither absence nor a change of terms moves its months
};

struct CountedMonths {
    double worked = 0, nominal = 0;
    int withTime = 0; // of them; others lie outside the employment
    double payTakenOver = 0, hoursTakenOver = 0;
    std::optional<DayRange> cards; // whose pay lists count; none when every month was taken over
};

// Gathers the months over which leave pay is averaged. While it lives, sums over pay lists pass over the
// months that it left out; however the computation ends, none of that stays for the next employee.
class LeaveAveraging {
public:
    LeaveAveraging(TCompiler &compiler, AverageOf average);
    LeaveAveraging(const LeaveAveraging &) = delete;
    ~LeaveAveraging();

    // Until endPeriod the sums also go by the dates by which this period goes. A period by the calendar keeps
    // the months left out that the period before it has found.
    CountedMonths count(const ReferencePeriod &period, MonthWindow own, const LeaveOpeningBalance *balance,
                        const TimeOfMonths &time, AverageOfSpan &explained, std::array<bool, 12> &takenOver);
    void endPeriod();

private:
    void beginPeriod(int PodstUrlMode);
    int MWOffset(CardMonth month);

    TCompiler &compiler;
    const AverageOf average;
    const CardMonth countsFrom; // back
    TDateTime termsSince = 0;
};

// The part of the month's work that wasn't paid by a salary in the place of piecework, or the other way
// round.
double partPaidAsNow(CardMonth month, const TSourceData &source);
double salaryBeforePiecework(const TSourceData &source); // for full time; 0: none, or no piecework
bool hasPieceworkInWageMonth(const TSourceData &source);

// With a hint while the month's own list is still to be stored.
QString ofThisMonthAlone(const TSourceData &source, const QString &average);

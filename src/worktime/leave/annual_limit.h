#pragma once

#include "worktime/leave/limit_figures.h"
#include "worktime/leave/limit_year.h"

// The mean fraction of full time in the months of a year that earn leave, and what rounding up each stretch
// of it adds to 20 and to 26 days. Where months are lost between them, the whole is rounded up once.
struct MeanFraction {
    double value = 1, gain20 = 0, gain26 = 0;
    bool roundsOnce = false;
    NumberedFromOne<double, 12> months; // 0: nobody has said it

    double in(int month) const { return months[month] > 0 ? months[month] : value; }
};

// All that an employee's annual leave of a year depends on. What few employees need is asked only for them.
struct AnnualLeaveFacts : LimitYear {
    int schoolYears = 0;
    TDateTime firstEmployed = MAX_DATE;
    MeanFraction fraction, fractionWithEarlier;
    bool outworker = false, apprentice = false, isUnder18 = false; // all year
    bool agencyWorker = false;
    int accrualMonths = 12;
    bool accruesInHours = false; // a first job earns exact twelfths

    std::function<TOkres(TDateTime)> workSeniorityOn; // without school and traineeships
    std::function<TOkres(TDateTime)> seniorityOn;
    std::function<TDateTime(TOkres)> dayOfSeniority; // 0: never
    std::function<double()> monthsEarnedLastYear;    // by an outworker
    std::function<int()> daysCarriedOver;            // from an agency worker's earlier periods
};

struct AnnualLimits {
    std::vector<DueLimit> rows;
    TWyjLim figures;
    QString explanation; // "KEY=value|" for each figure; a row has as much of it as was known by then
};

// 20 days, from 10 years of seniority 26, in proportion to the months worked and the working time, less what
// earlier employers granted. A threshold within the year gives a second row; a first job a row for each
// month.
AnnualLimits annualLimits(const AnnualLeaveFacts &facts);

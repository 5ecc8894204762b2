#pragma once

#include "worktime/leave/limit_figures.h"
#include "worktime/leave/limit_year.h"

// All that an employee's annual leave of a year depends on. What few employees need is asked only for them.
struct AnnualLeaveFacts : LimitYear {
    int schoolYears = 0;
    TDateTime firstEmployed = MAX_DATE;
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

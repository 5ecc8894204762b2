#pragma once

#include "payroll/system_fields/leave/leave_averaging.h"
#include "payroll/system_fields/leave/leave_base.h"

// What a unit of leave, an hour or a day, is worth by the pay of earlier months and by what the contract
// gives for the wage month. Explained in UW.
class UnitAverage {
public:
    UnitAverage(TCompiler &compiler, AverageOf average, ssklOps mode);

    struct Rules {
        TimeOfMonths time;
        double nominalTime = 0; // of the wage month
        DayRange contractDays;
        bool takesBalance = true; // months from before the system stand in for their lists
    };
    // Rounded after each period: rounding the sum once can differ in the last digit.
    double ofPeriods(const Rules &rules);
    double timeIn(std::initializer_list<AveragedSpan> spans) const;

    const LeaveBase base;

private:
    double ofPeriod(const ReferencePeriod &period, const Rules &rules);
    double ofWageMonth(const Rules &rules);

    const TSourceData &source;
    TUW &explained;
    const AverageOf average;
    LeaveAveraging averaging;
    const LeaveOpeningBalance balance;
};

double perUnitOfTime(double pay, double time); // 0 without any time
bool isAnySettled(const TCompiler &compiler, std::initializer_list<int> quantities);

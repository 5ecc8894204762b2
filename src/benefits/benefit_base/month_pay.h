#pragma once

// What a month's pay adds to the base of a benefit, and how absence changes it. Nothing here knows a table.

// On working days; leave is paid leave.
struct MonthTime {
    int N = 0, DP = 0, DU = 0, DNN = 0; // days: due, worked, on leave, absent without excuse
    // The same in hours. HL counts also leave for a part of a day, on which the employee worked.
    double H = 0, HP = 0, HU = 0, HL = 0, HNN = 0;

    int DPU() const { return DP + DU; }
};

// The firm's choice.
struct PayRules {
    bool ChorGodz = true;   // supplements by hours, not by days
    bool ObnChorNN = false; // unexcused absence lowers also what is paid in full
};

struct PaidAmounts {
    double Q = 0;        // enters as it was paid
    double R = 0, W = 0; // in full: of contracts, and nominal amounts of pay lists
    double U = 0;        // by the days worked
    double Y = 0;        // by the days worked or on leave
    double V = 0, X = 0; // in full, less the days on leave: like R and W
};

// As the explanation of the month names them.
struct CountedPay {
    double A1 = 0, A2 = 0;
    double A3 = 0, A3U = 0, A7 = 0, A7U = 0; // before and after they were supplemented
    double A4 = 0, A4P = 0, A4UP = 0;        // before and after leave, and the difference
    double A1234 = 0;
};
CountedPay countPay(const PaidAmounts &paid, const MonthTime &time, const PayRules &rules);
double perDayWorkedOrOnLeave(double pay, const MonthTime &time, const PayRules &rules);

// The percentage by which contributions lower the base: that which was really charged on its pay.
struct ContributionPercent {
    double E = 0, S = 0; // by the law: pension and disability, and sickness
    double of(double pay, double contributions, bool rounds) const;
};

// Time within the months of a longer period, in hours or days as the firm has it.
struct PeriodTime {
    double due = 0, worked = 0, leave = 0, longLeave = 0, absent = 0;
};
struct PeriodPay {
    double asPaid = 0, perDayWorked = 0, nominal = 0, perDayWorkedOrOnLeave = 0,
           perDayWorkedOrOnLongLeave = 0;
    bool needsTime() const {
        return perDayWorked > 0 || perDayWorkedOrOnLeave > 0 || perDayWorkedOrOnLongLeave > 0;
    }
    double supplemented(const PeriodTime &time) const;
};

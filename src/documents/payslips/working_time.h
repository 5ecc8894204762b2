#pragma once

#include "documents/values/payslip_lines.h"
#include "payroll/sums/position_selection.h"

// What the firm has chosen for payslips ("Wydruki plac").
struct PayslipSettings {
    bool DP = false, GP = false, DPG = false; // days, hours, hours of kinds of days
    bool UP = false;                          // without the leave that is left
    bool SLD = false;                         // balances

    bool showTime() const { return DP || GP || DPG; }
    static PayslipSettings read();
};

// Hours that a position pays apart from the work card, where employees work their overtime off.
struct OvertimeToPay {
    double at50 = 0, at100 = 0;
    // Of the current employment, by the card of the list's last month.
    static OvertimeToPay of(int position, TDateTime listEnd);
    OvertimeToPay &operator+=(const OvertimeToPay &other);
};

// Days and hours of the current employment, from its work cards.
PayslipSums workingTime(const DayRange &period, const PayslipSettings &settings, const OvertimeToPay &paid);

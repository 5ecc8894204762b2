#pragma once

#include "payroll/sums/position_selection.h"

// For which months a payslip from the employee's file is printed. A list counts by its card or by its
// payment, and that is chosen apart for what was paid and for the income.
struct FilePayslipOptions {
    int mainPasekRokKartOd = 0, mainPasekMcKartOd = 0, mainPasekRokKartDo = 0, mainPasekMcKartDo = 0;
    int mainPasekRokWyplOd = 0, mainPasekMcWyplOd = 0, mainPasekRokWyplDo = 0, mainPasekMcWyplDo = 0;
    bool mainPasekWgKartoteki = false; // what was paid counts by the card
    bool mainPasekWgWyplaty = false;   // income counts by the payment

    // Both throw for months that weren't chosen, and for a last one before the first.
    DayRange cards() const;
    DayRange payments() const;
};

FilePayslipOptions filePayslipOptions();

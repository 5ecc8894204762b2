#pragma once

#include "payroll/calculator/pay_calculator.h"
#include "platform/system/date_time.h"

// A calculator with the rates that are in force on that day, and the firm's own. A message tells when no
// parameter set covers the day. Making one asks the server; copying one does not.
TKalkulatorPlacowy calculatorFor(TDateTime day);
inline TKalkulatorPlacowy calculatorForToday() { return calculatorFor(today()); }

Money accidentRateToday(); // the firm's on the program's date, else the statutory one

#pragma once

#include "payroll/calculator/pay_calculator.h"
#include "platform/system/date_time.h"

// A calculator with the rates of the parameter set that holds on that day, and the firm's own. Without such a
// set it has those of the last one, after a message. Making one asks the server; copying one does not.
TKalkulatorPlacowy calculatorFor(TDateTime day);
inline TKalkulatorPlacowy calculatorForToday() { return calculatorFor(today()); }

Money accidentRateToday(); // the firm's on the program's date, else the statutory one

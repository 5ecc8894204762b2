#pragma once

#include "payroll/built_ins/periods.h"

// Outside pay lists a formula is computed for the current employment contract.
namespace formulaPeriods {

TDateTime contractPeriodStart();
Days contractWork(); // from the first to the last day of work; an open end lies far ahead

} // namespace formulaPeriods

#pragma once

#include "payroll/components/component_definition.h"
#include "personnel/pay_answers/component_average.h"

struct ComponentReduction;
struct SlotCodes;
struct TSourceData;

// Absences lower the minimum wage as they lower a salary, by the measures that the field's options choose.
ComponentDefinition minimumAsSalary();
// What a month must pay at least, by what they leave of that; the top-up (TDodWyr) makes up for the rest.
// Without codes each day counts by the month's average of the part of full time.
double minimumPay(const TSourceData &month, double partOfFullTime, const ComponentReduction &reduction,
                  const CodeOfDay &codeOf);
// Awards, or extra work, don't count there.
bool countsTowardsMinimumPay(const SlotCodes &codes);

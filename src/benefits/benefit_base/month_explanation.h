#pragma once

#include "benefits/benefit_base/pay_before_incapacity.h"

// The figures of a month of the base as pairs of key and value: "NDP=21|DP=20|". Programs that show them rely
// on the order.
QString explanationOf(const MonthTime &time, const PayOfMonth &pay, const CountedPay &counted,
                      const BaseCodes &codes, double inBase);

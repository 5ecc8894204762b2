#pragma once

#include "payroll/sums/component_condition.h"
#include "payroll/sums/position_sums.h"
#include "worktime/cards/card_month.h"

#include <span>

// By how many percent contributions lower the base of benefits: as they were really charged on the pay that
// enters it.

// On monthly pay, leave pay and top-ups.
inline constexpr ComponentCondition paidMonthly = {kodWPC, warCustom, 1};
double contributionPercent(std::span<const int> employments, CardMonth month,
                           const ComponentCondition &counted = paidMonthly);
// On pay for quarters, half-years and years.
double contributionPercentOfPeriods(int employment, CardMonth month);

// --- What such sums share

extern const TIdeArray leavePayFields;
TIdeArray topUpFields();
DayRange daysOfBaseMonth(CardMonth month);
Money parameterOf(CardMonth month, QStringView name);

// A sum that a rule refuses, as for a month without a contract, is 0. One that the database fails is an
// error.
double orNothing(const std::function<Money()> &sum);

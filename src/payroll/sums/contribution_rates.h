#pragma once

#include "payroll/sums/contribution_sums.h"

// In force on the first day of the month.
ContributionRates contributionRatesOf(int year, int month);

Money percentOf(Money amount, double percent); // in whole grosze

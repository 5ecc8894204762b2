#pragma once

#include "documents/zus_information/monthly_contributions.h"
#include "documents/zus_information/reported_absences.h"
#include "documents/zus_information/reported_month.h"

// The code of a benefit in that year: since 2013 the leaves of parents have codes of their own.
QString benefitCodeIn(int year, const ReportedBenefit &benefit);

// What was paid for absences in the month, and why no contributions were due: a row of the form for each.
// Cards may name the month by the information's identifier.
QString absenceRows(const ReportedMonth &month, const MonthlyContributions &paid);

#pragma once

#include "documents/zus_information/childcare_contributions.h"
#include "documents/zus_information/reported_month.h"

// What a month's contributions depend on beside its pay: rates, the firm's choices, and leave for childcare.
MonthlyTerms monthlyTerms(const ReportedMonth &report);

ChildcareLeave childcareLeave(const ReportedMonth &report); // the first of the month
ChildcareBases childcareBases(const ReportedMonth &report); // tells the user when one is missing

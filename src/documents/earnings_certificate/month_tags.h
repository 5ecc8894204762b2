#pragma once

#include "documents/earnings_certificate/earnings_months.h"

class BuiltInDocument;

// Whether its template has a loop over "Zaświadczenie", whose tags begin with "ZSW".
bool showsMonths(const BuiltInDocument &document);
// Gives that loop a pass for each month.
void setMonthTags(std::vector<EarningsMonth> months);

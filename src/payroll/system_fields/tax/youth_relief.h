#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

class TCompiler;
struct TSourceData;

// Those under 26 pay no tax on what they earn by work, up to a yearly amount. Since 2022 others don't either:
// pensioners who go on working, those who return from abroad, and parents of four.

// The employee is one of them on the day of payment, and wants it.
bool paysNoTax(const TSourceData &position, TDateTime paid);
double yearlyExemption(TDateTime paid);
// Of the year's income, elsewhere too, when it is so much on the employee's other positions; and what that
// leaves of the exemption.
Money exemptSoFar(const TSourceData &source, TDateTime paid, Money onOtherPositions);
double exemptionLeft(const TSourceData &source, TDateTime paid, Money onOtherPositions);

// The list has a field for the exempt income, and the position gets the relief or a similar one.
bool isExemptionOnList(const TCompiler &compiler);
// The position's exempt income; 0 for employees without the relief.
double GetPrzychodZwol26(TCompiler &compiler);
bool addsTaxedPayToExempt(TCompiler &compiler);   // by a correction, as the exemption has ended or is used up
double exemptInEarlierYears(TCompiler &compiler); // of it, where a correction includes pay of such years

// Since 2022 the maternity benefit is exempt, too. It bears no contributions and has no costs, so the rules
// of those ask only for the exempt pay. Where the yearly amount ends, the benefit goes first.
double exemptMaternityBenefit(const TCompiler &compiler, double exempt); // its part in so much
double exemptPay(const TCompiler &compiler);
bool isMaternityExempt(const TSourceData &position); // within the yearly amount

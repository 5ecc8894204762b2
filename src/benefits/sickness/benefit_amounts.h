#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

#include <optional>

// What a benefit card pays. Nothing here knows a table.

// Of the base. The firm's percentage of sick pay counts from 80 to 100, else it is 80.
int benefitPercent(int RIP_ZASILKU, int Proc_chor);

// For a day. An index above 100 raises the base.
Money dailyBenefit(Money base, double WSP_WALOR, double percent);

// A sick note that reaches the employer more than 7 days after its issue costs a quarter of the benefit for
// the days until then, but not for the first 7 of the incapacity.
struct SickNoteWay {
    TDateTime issued = 0, received = 0;
    TDateTime incapacityFrom = 0; // earlier than the card when that was split from another one
    TDateTime cardFrom = 0, lastPaidDay = 0;
};
int lateDays(const SickNoteWay &note);
Money lateReduction(Money daily, int lateDays);
Money grossBenefit(Money daily, int days, int lateDays);

// Of the first tax bracket, as a fraction of the income. It fell during 2019: until the end of that year
// employees could choose the average.
bool mayBeTaxedByAverage(TDateTime start);
double firstTaxRate(TDateTime start, bool byAverage);
// Benefits from abroad are not taxed here. The advance depends on the bracket of the position that pays; 0:
// none does yet. It is empty for an unknown bracket.
Money assessedTax(TDateTime start, int R_NIEOB, Money gross, double firstRate);
std::optional<Money> taxAdvance(TDateTime start, int R_NIEOB, Money gross, double firstRate, int bracket);

// Raises the net benefit of a month of maternity to the least one.
struct MaternityMonth {
    Money least; // for the whole month
    int days = 0, daysOfMonth = 0;
    Money net, other;      // the benefit itself, and what else was paid
    Money relief;          // up to the tax
    Money paidBefore = {}; // to raise it, on other cards
};
Money maternityTopUp(const MaternityMonth &month);

#pragma once

struct SlotCodes;
struct TSourceData;

// What a month must pay at least, by its absences; the top-up (TDodWyr) makes up for the rest.
double minimumPay(const TSourceData &month, double benefitDays, double partOfFullTime);
// Awards, or extra work, don't count there.
bool countsTowardsMinimumPay(const SlotCodes &codes);

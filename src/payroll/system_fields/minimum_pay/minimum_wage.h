#pragma once

struct SlotCodes;
struct TSourceData;

// What a month must pay at least, by its absences; the top-up (TDodWyr) makes up for the rest.
double minimumPay(const TSourceData &month, double benefitDays, double partOfFullTime);
// How often a component counts there. What isn't in the bases and is taken out all the same counts as -1.
int timesInMinimumPay(const SlotCodes &codes);

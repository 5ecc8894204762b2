#pragma once

#include "worktime/cards/card_month.h"

#include <vector>

class RADOTable;

// What an employee has worked under that enters the base of a benefit, beside the current employment.

struct EarlierEmployments {
    std::vector<int> keys; // the latest first
    TDateTime start = 0;   // of the earliest, or of the current one
    std::vector<int> withCurrent() const;
};
EarlierEmployments continuedEmployments();

// The civil contracts of the current employment that were in force on the day, those that they have followed
// without a break, and those that are marked to count.
std::vector<int> countedContracts(RADOTable &contracts, TDateTime day);

// Since when its mandates have insured him against sickness without a break. Behind the day when they don't.
TDateTime insuredByMandatesSince(TDateTime day);

// Working time that was reduced in an epidemic: its months are taken out of the base, and older ones count.
struct ReducedTime {
    CardMonth first, last;
    int months() const { return first.exists() ? last.serial() - first.serial() + 1 : 0; }
};
ReducedTime reducedTime();

#pragma once

#include "platform/system/money.h"
#include "worktime/cards/contract_days.h"

struct TSourceData;

// Flat sums and equivalents that the employment gets in its wage period, beside its pay. The oldest first.
struct FlatSum {
    enum Kind : int { car = 2 }; // of the others, see fieldLists::flatSumsByKind
    int kind = 0;
    WholeDays inForce;
    int engineClass = 0;
    double quantity = 0; // of a car: kilometres
    Money amount;
};

// Cancelled ones are left out.
struct FlatSums {
    std::vector<FlatSum> inPeriod;
    bool hasCar = false; // also one of another period

    // Kept for the position that is being computed.
    static std::shared_ptr<const FlatSums> of(const TSourceData &source);
};

#pragma once

#include <vector>

// A card's overtime while a position of a pay list claims it.
struct TKartaPracyBufor {
    int I = 0;
    int ZAPL_50 = 0, ZAPL_100 = 0, ODD_50 = 0, ODD_100 = 0;
    int I_POZLIST = 0;
    bool WYPL_NA_KL = false, WYPL_KOREKTA = false, CHANGED = false;
};

// Overtime on its way from the cards to a pay list.
class PaidOvertime {
public:
    std::vector<TKartaPracyBufor> arrKPBufor;
};

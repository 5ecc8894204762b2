#pragma once

#include "payroll/positions/position_computation.h"

// Acts on all positions of a list.
class ListRecalculation : public virtual PayListComponents {
public:
    // FromCursor: only the current position and those after it, in the table's order.
    void pzlstPrzeliczWszystkichZListy(pwzlOps mode, bool FromCursor, bool ShowProgres, bool ShowInfo);
    void SrvPrzeliczWszystkichZListy(int IdListy); // of that list, for callers without a window
    void pzlstUsunWszystkichZListy();

    int PrzeliczHandle = 0; // the window that hears of progress; an answer above 0 stops
};

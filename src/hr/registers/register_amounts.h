#pragma once

#include "payroll/interpreter/code_conditions.h"
#include "platform/system/date_time.h"
#include "platform/system/money.h"

// What the pay computation takes from periodic components, the social fund, awards and penalties.
// Not built yet: no entry counts, so each gives 0.
class RegisterAmounts {
public:
    Money SkladnikOkresowy(int /*ISkladnik*/, int /*IZatrudnienie*/, TDateTime /*OdDaty*/,
                           TDateTime /*DoDaty*/) {
        return {};
    }
    Money SkladnikOkresowyWgKodu(kodOps, warOps, int /*value*/, int /*IZatrudnienie*/, TDateTime /*OdDaty*/,
                                 TDateTime /*DoDaty*/, bool /*Przyzn*/) {
        return {};
    }
    Money GetZFSS(TDateTime /*OkresOd*/, TDateTime /*OkresDo*/, int /*IPozListy*/, int /*IListy*/,
                  int /*What*/) {
        return {};
    }
    Money GetSumKaryNagrody(TDateTime /*DataOd*/, TDateTime /*DataDo*/, int /*IPozListy*/, int /*IListy*/,
                            int /*Mode*/) {
        return {};
    }

    // A computation begins with Get, the post of its position stores with Put what it has claimed, and Clear
    // gives free what a position claims.
    void GetZFSSToBufor() {}
    void PutBuforToZFSS() {}
    void ClearZFSS(int /*IPozL*/) {}
    void GetNagrToBufor() {}
    void PutBuforToNagr() {}
    void ClearNagr(int /*IPozL*/) {}
};

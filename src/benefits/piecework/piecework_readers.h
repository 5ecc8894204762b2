#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

// The amounts and quantities of piecework that a position takes.
// Not built yet: no entry counts, so each gives 0.
class PieceworkReaders {
public:
    Money GetAkord(TDateTime /*OkresOd*/, TDateTime /*OkresDo*/, int /*IPozListy*/, int /*IListy*/,
                   int /*What*/) {
        return {};
    }
    Money GetIlAkord(TDateTime /*OkresOd*/, TDateTime /*OkresDo*/, int /*IPozListy*/, int /*IListy*/,
                     int /*What*/) {
        return {};
    }

    void GetAkordToBufor() {} // see BenefitBuffer
    void PutBuforToAkord() {}
    void ClearAkord(int /*IPozL*/) {}
};

#pragma once

#include "platform/system/money.h"

#include <vector>

// Pay of a month that its contributions don't tell of: what belongs to another year, and what was paid beside
// sickness.
enum class PrzychodTyp : char16_t {
    E = u'E', // of another year, in the base of pension and disability contributions
    F = u'F', // of another year, in the base of sickness and accident contributions
    G = u'G', // of this year, paid for sickness: in no base of pension contributions
    H = u'H', // the same of another year
};

struct TRMUAPrzychodyRec {
    int Rok = 0;
    PrzychodTyp Typ;
    Money Suma;
};
using TRMUAPrzychodyArr = std::vector<TRMUAPrzychodyRec>;

// One entry for each year and kind, in the order in which they came. Neither year nor amount may be 0.
void DodajPrzychod(TRMUAPrzychodyArr &Lista, int Rok, PrzychodTyp Typ, Money Suma);

#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"
#include "worktime/cards/day_values.h"

// A day of posting abroad: the currency and the daily allowance of the country.
struct TDelDay {
    int IWaluty = 0;
    Money Kwota;
};
inline NumberedFromOne<TDelDay, mostDaysOfMonth> arrDelDays;

// Contracts of the current employment that are worked in another country.
class WorkAbroad {
public:
    // Fills arrDelDays and counts its days; a day of absence is none. True when such a contract meets the
    // month. In a firm that posts nobody it changes nothing.
    static bool GetDelDays(int Rok, int Mc, int &IlDni);

    // The currency of the latest terms in force between the dates; IAngaz 0 is any engagement.
    static int GetIWaluty(TDateTime OdDaty, TDateTime DoDaty, int IAngaz);
};

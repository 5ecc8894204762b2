#pragma once

#include "hr/trips_components.h"

#include <map>

class ExchangeRates : public virtual TripsComponents {
public:
    // The average rate of a currency (a row of WALUTY) on the last working day up to Dat, or with wczoraj
    // before it. 1 without a currency. A missing rate is 0, and is reported once, after info, until rates are
    // asked anew.
    //
    // Not built yet: the central bank's table is not fetched, so only rates that were entered count.
    double PobierzKursWaluty(TDateTime Dat, bool wczoraj, int X_I_Waluty, const QString &info);
    void forgetExchangeRates() { lista_kursow.clear(); } // somebody may have entered or corrected one since

private:
    std::map<std::pair<int, TDateTime>, double> lista_kursow;
};

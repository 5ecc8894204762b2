#pragma once

#include "hr/trips_components.h"

// Currencies and destination countries.
class TripLibraries : public virtual TripsComponents {
public:
    TripLibraries();

    // The place of a currency (a row of WALUTY) in the list of codes; null for none and an unknown one.
    Variant currencyNumber(int X_I_Waluty) const;
    // X_I_WALUTY of a row that also keeps that number.
    void followCurrency(TField &currency, TField &number) const;
};

#pragma once

#include "hr/trips/exchange_rates.h"
#include "hr/trips/trip_amounts.h"
#include "hr/trips_components.h"

inline class TJDM *JDM = nullptr;

// Business trips and exchange rates.
class TJDM final : public virtual TripsComponents, public TripAmounts, public ExchangeRates {
    GlobalInstance<TJDM> instance{JDM, this};
};

#pragma once

#include "tables/rado_table.h"
#include "tables/table_module.h"

inline constexpr int plannedTrip = 0, approvedTrip = 1, rejectedTrip = 2; // STATUS of DELEGACJE
inline constexpr int closedBill = 1, approvedBill = 2;                    // STATUS_RACH

// The components of the business-trip module by name. Every topic of the module inherits it virtually.
class TripsComponents : public TableModule {
public:
    const ModuleTable DelegacjeT = table(u"DelegacjeT");
    const ModuleTable PozDelegacjeT = table(u"PozDelegacjeT");
    const ModuleTable WydDelegacjeT = table(u"WydDelegacjeT");
    const ModuleTable PrzerDelegacjeT = table(u"PrzerDelegacjeT");
    const ModuleTable CzasDelegacjeT = table(u"CzasDelegacjeT");
    const ModuleTable WalutyT = table(u"WalutyT");
    const ModuleTable WalpozT = table(u"WalpozT");
    const ModuleTable KrajedocT = table(u"KrajedocT");
    const ModuleTable RodzSamochT = table(u"RodzSamochT");
    const ModuleTable TrasyDelT = table(u"TrasyDelT");
    const ModuleTable BiblWydDelT = table(u"BiblWydDelT");
    const ModuleTable RejestrDT = table(u"RejestrDT");

    TDataSource *const DelegacjeS = source(u"DelegacjeS");
    TDataSource *const WalutyS = source(u"WalutyS");

    TADOQuery *const qryDelegacji = query(u"qryDelegacji");

protected:
    TripsComponents();
};

#pragma once

#include "hr/trips/late_trips.h"
#include "hr/trips_components.h"
#include "payroll/positions/paid_entries.h"

#include <map>

// A trip as a position sees it. DATA is the day of its bill, KWOTA what it costs in all.
struct TDelegBufor : claims::PaidEntry {
    TDateTime CZAS_OD = 0, CZAS_DO = 0;
    int STATUS_RACH = 0;
    TDateTime payable = 0;        // since when: it is approved, and there was time to account for it
    bool wasPaidHere = false;     // by the position, as it is stored
    std::map<int, Money> amounts; // by What; counts of days too
    bool isRejected = false;
    bool isAccountedFor = true; // its legs, bills or costs are entered
    bool lacksRate = false, wasAskedFor = false, isReported = false;

    bool isChosen(int Mode, TDateTime from, TDateTime to) const;
    // A list for pay up to that day is too early for it: it isn't over, or there is still time to account for
    // it.
    bool isOpen(TDateTime lastDay, TDateTime paid) const;
    void passOver();
};

// What a pay list takes of business trips: a computation begins with Get, the post of its position stores
// with Put what it has claimed, and Clear gives free what a position claims.
class TripAmounts : public virtual TripsComponents {
public:
    void GetDelegToBufor();
    std::vector<TDelegBufor> tripsPaidBy(int position) const;
    std::vector<TDelegBufor> tripsLeftFor(int position) const; // of the current employment, and those
    // Of the trips that meet the period (Mode 0), whose approved bill is of that period (1) or that end in it
    // (2). So are those of earlier periods that came too late for their list, once their bill is approved.
    // The position claims them, whatever What adds up. One that was rejected is not paid, and one that is
    // open or lacks an exchange rate has to wait.
    Money GetSumDelegacji(TDateTime DataOd, TDateTime DataDo, int IPozListy, int IListy, int Mode, int What);
    void PutBuforToDeleg();
    void ClearDeleg(int IPozL);

    std::vector<TDelegBufor> arrDelegBufor;

private:
    claims::PaidEntries paidTrips() const;
    bool isLate(const TDelegBufor &trip, int Mode, TDateTime from);

    TripListBefore listBefore;
};

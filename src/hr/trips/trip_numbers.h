#pragma once

#include "hr/trips_components.h"

class RADOTable;

// The registers of trips (RejestrDT), and the numbers that they give.
//
// Not built yet: trips get no numbers.
class TripNumbers : public virtual TripsComponents {
public:
    // Gives the trip being edited its register's layout and, unless it stays in its series, the next number.
    void FirstAndLastNr(RADOTable & /*DataSet*/) {}

    void rememberNumber() {}     // before an edit
    void replaceTakenNumber() {} // before a post: by the first free one, with an information
};

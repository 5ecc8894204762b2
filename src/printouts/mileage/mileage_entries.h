#pragma once

#include "platform/system/money.h"

#include <span>
#include <vector>

// A leg of a business trip, as a record of mileage lists it.
struct MileageEntry {
    QString departureDate, departureTime, from, to, arrivalDate, arrivalTime, purpose;
    QString vehicle; // its plates or the ticket, and the means of transport
    Money kilometres, ratePerKilometre, cost;
};
using MileageEntries = std::span<const MileageEntry>;

struct Mileage {
    Money kilometres, cost;
};
Mileage sumOf(MileageEntries entries);

// Runs of neighbours with one vehicle. Letter case doesn't count, as it doesn't for the server that sorted
// them.
std::vector<MileageEntries> byVehicle(MileageEntries entries);

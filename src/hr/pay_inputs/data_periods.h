#pragma once

#include "platform/system/date_time.h"

// From when to when a row of the data for calculations, or of the periodic components, is in force. An end
// of 0 is open.
struct DataPeriod {
    TDateTime from = 0, to = 0;
    friend bool operator==(const DataPeriod &, const DataPeriod &) = default;
};

// Data for calculations: the first day of a new row. A row that is still open when the next one begins must
// have at least two days, or its own end would be lost.
TDateTime startBehind(const DataPeriod &previous, TDateTime today);
void checkStart(TDateTime from, const DataPeriod &previous); // throws
void checkEnd(const DataPeriod &period);                     // throws

// Periodic components are entered month by month, until the 10th still for the month before.
DataPeriod nextPeriodicMonth(TDateTime lastEnd, TDateTime employedFrom, TDateTime today);

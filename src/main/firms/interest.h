#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

#include <span>

// Statutory interest for late payment. The delay begins on the day after the due day and includes the day of
// payment.

struct TOdsetki {
    int firstDay = 0, lastDay = 0;
    Money percentAYear;
};

int OdsetkiDni(TDateTime Termin, TDateTime Data); // days of delay; 0 when a date is empty

// Where rates overlap the later one of the list holds; days without a rate cost nothing.
Money interestFor(Money amount, TDateTime due, TDateTime paid, std::span<const TOdsetki> rates);

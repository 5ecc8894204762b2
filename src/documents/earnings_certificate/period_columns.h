#pragma once

#include "worktime/months/day_periods.h"

// Periods of absence, side by side in the four cells of one row.
struct PeriodColumns {
    QString start, end, days, kind; // markup
};

void WierszeOkresow(PeriodColumns &columns, const TKpOkresArray &periods, const QString &KindText);

#pragma once

#include "platform/system/date_time.h"

#include <QString>

// Periods of absence, side by side in the four cells of one row.
struct PeriodColumns {
    QString start, end, days, kind; // markup
};

// Adds the periods of a day code from the months that the caller has read.
void WierszeOkresow(PeriodColumns &columns, int What, const QString &KindText, TDateTime PeriodStart,
                    TDateTime PeriodEnd);

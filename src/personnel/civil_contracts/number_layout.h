#pragma once

#include "platform/system/date_time.h"

#include <QString>

#include <span>

// How a register numbers its documents: contracts, pay lists, trips. A layout is a mask of numbers in which
// RR or RRRR stands for the year and M or MM for the month: "RR/0000" gives "24/0001".

// The layout as a mask for formatFloat. Only the first year and the first month count, and none within
// quotes.
QString layoutOn(QString layout, int year, int month);
inline QString layoutOn(const QString &layout, TDateTime date) {
    const DateParts parts = decodeDate(date);
    return layoutOn(layout, parts.year, parts.month);
}

struct FreeNumbers {
    int FirstNr = 1; // the first gap
    int LastNr = 1;  // behind the greatest
};
// Of a series that starts at `first`; the taken numbers ascend.
FreeNumbers freeNumbers(std::span<const int> taken, int first);
